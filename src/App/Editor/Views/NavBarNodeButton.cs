using System.Numerics;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework.Navigation;

/// <summary>Leads to one place of the editor.</summary>
public sealed class NavBarNodeButton : MoxarisButton
{
    /// <summary>Little enough that the look editor's eighth place is seen in part, which tells that there are more.</summary>
    private const float Air = 20;

    private static readonly Vector2 besideNothing = new(0, -15.5f), belowIcon = new(0, -28);

    [Authored] public Text _text = null!;
    [Authored] public Text _heading = null!;
    [Authored] public Image _icon = null!;
    [Authored] public Node _notificationObj = null!;

    private Action? command;

    public void Initialize(NavBarNodeButtonData nodeButtonData)
    {
        _text.Content = nodeButtonData.displayName;
        _icon.Sprite = nodeButtonData.icon;
        _heading.Content = nodeButtonData.heading ?? "";
        var hasHeading = _heading.Node.IsActive = _heading.Content.Length > 0;
        _icon.Enabled = !hasHeading && nodeButtonData.icon.IsAlive();
        _text.Rect.AnchoredPosition = hasHeading || _icon.Enabled ? belowIcon : besideNothing;
        var width = Math.Max(_text.PreferredWidth, _heading.PreferredWidth);
        // A few share the bar; many keep their size and scroll.
        new Area(Node, StyleSheet.Light).Sized(Math.Max(width + Air, StyleSheet.Touch), Node.Rect!.Size.Y).Stretched();
        _notificationObj.IsActive = nodeButtonData.showNotification;
        command = nodeButtonData.clickCommand;
        onClick.Add(InvokeCommand);
    }

    public void Dispose() => onClick.Remove(InvokeCommand);

    public void InvokeCommand() => command?.Invoke();
}

using Moxaris.Engine.Device;
using Moxaris.Engine.Input;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>Opens the link that is pressed in a text, or just beside the line that it stands in.</summary>
public sealed class LinkClicker : Component, IPointerClick
{
    private const float Reach = 12;

    [Authored] public Text label = null!;

    public string? LastClickedLink { get; private set; }

    public void OnPointerClick(PointerEvent e)
    {
        var place = label.Node.ToLocalPoint(e.Position.WithZ()).Xy();
        if ((label.LinkAt(place) ?? label.LinkAt(place with { Y = place.Y - Reach })
            ?? label.LinkAt(place with { Y = place.Y + Reach })) is not { } link) return;
        LastClickedLink = link;
        if (link.Length > 0) Browser.Open(link);
    }
}

/*
 * Holds the texts of tooltips and the popups that show them. TooltipPopupWidget looks its texts up
 * by name in a TooltipDataList, tracks whether the pointer is down on it, and on release hides and
 * tells its listeners. StoreTooltipPopupWidget goes at a press, and InfoWidget puts its title in
 * place and leaves the timing to the base Show.
 */
using Moxaris.Engine.Input;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>What a tooltip says about one thing.</summary>
public readonly record struct TooltipData(string Name, string MessageText, string ConfirmText)
{
    public override string ToString() => $"(Name: {Name}, MessageText: {MessageText}, ConfirmText: {ConfirmText})";
}

public sealed class TooltipDataList : Component
{
    [Authored] public List<TooltipData> tooltipList = [];
}

/// <summary>Explains something for as long as the finger stays on it.</summary>
public class TooltipPopupWidget : PopupWidget, IPointerDown, IPointerUp
{
    [Authored] public Text MessageText = null!, ConfirmText = null!;
    [Authored] public TooltipDataList TooltipDataList = null!;

    private bool pointerDown;

    [Authored] public Listeners onButtonDown { get; private set; } = new();

    [Authored] public Listeners onButtonUp { get; private set; } = new();

    public bool Pressed() => pointerDown;

    public void SetMessageText(string value) => MessageText.Content = value;

    public void SetConfirmText(string value) => ConfirmText.Content = value.ToUpperInvariant();

    public void SetTooltipData(string key)
    {
        // Names match whatever their case, and the first match wins, so a later entry whose name
        // differs only in case is never reached.
        if (TooltipDataList.tooltipList.FindIndex(data => string.Equals(data.Name, key, StringComparison.OrdinalIgnoreCase)) is >= 0 and var at)
        {
            SetMessageText(TooltipDataList.tooltipList[at].MessageText);
            SetConfirmText(TooltipDataList.tooltipList[at].ConfirmText);
            return;
        }
        // An unknown key is reported and not thrown: the caller goes on, the texts stay as they
        // were and the popup is switched off.
        CrashReporter.LogHandledException(new KeyNotFoundException($"There is no tooltip \"{key}\"."));
        Node.IsActive = false;
    }

    public virtual void OnPointerDown(PointerEvent e)
    {
        pointerDown = true;
        onButtonDown.Invoke();
    }

    public virtual void OnPointerUp(PointerEvent e)
    {
        pointerDown = false;
        Node.IsActive = false;
        // Listeners run last, when Pressed is already false and the node has been switched off.
        onButtonUp.Invoke();
    }
}

public sealed class StoreTooltipPopupWidget : PopupWidget, IPointerDown
{
    public void OnPointerDown(PointerEvent e) => Hide();
}

/// <summary>A short word that goes by itself.</summary>
public sealed class InfoWidget : PopupWidget
{
    [Authored] public string Title = "";
    [Authored] public Text _title = null!;

    public override void Show(float seconds = 0)
    {
        _title.Content = Title;
        base.Show(seconds);
    }
}

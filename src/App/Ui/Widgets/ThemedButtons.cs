/*
 * Gives buttons their colours and a red dot each time they are enabled. The colour fields are
 * copied to the graphics in OnEnabled alone, so a change to one shows at the next enabling.
 */
using Moxaris.Engine.Input;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>A button that takes its colours whenever it appears.</summary>
public class TheamedMoxarisButton : MoxarisButton
{
    [Authored] public Graphic? _background;
    [Authored] public Graphic? _icon;
    [Authored] public Text? _text;
    [Authored] public Color BackgroundColor = Color.White;
    [Authored] public Color IconColor = Color.White;
    [Authored] public Color TextColor = Color.White;

    protected override void OnEnabled()
    {
        if (_background != null) _background.Color = BackgroundColor;
        if (_icon != null) _icon.Color = IconColor;
        if (_text != null) _text.Color = TextColor;
        base.OnEnabled();
    }
}

/// <summary>Can show that there is something new. Pressing it takes the dot away.</summary>
public sealed class TheamedButtonWithRedDot : TheamedMoxarisButton
{
    [Authored] public Graphic? _redDot;

    public void ShowRedDot() => SetDot(true);

    public void HideRedDot() => SetDot(false);

    public override void OnPointerClick(PointerEvent e)
    {
        // Goes before the base call, so that a click handler run by it can show the dot again.
        HideRedDot();
        base.OnPointerClick(e);
    }

    protected override void OnEnabled()
    {
        // Enabling clears the dot, so ShowRedDot has to be called after the button was enabled.
        HideRedDot();
        base.OnEnabled();
    }

    private void SetDot(bool value)
    {
        if (_redDot != null) _redDot.Node.IsActive = value;
    }
}

/// <summary>
/// Unlike the button above it takes both graphics for granted: one that is not set throws when it
/// is enabled.
/// </summary>
public class TheamedFloatingButton : FloatingButton
{
    [Authored] public Graphic _background = null!;
    [Authored] public Graphic _icon = null!;
    [Authored] public Color BackgroundColor = Color.White;
    [Authored] public Color IconColor = Color.White;

    protected override void OnEnabled()
    {
        (_background.Color, _icon.Color) = (BackgroundColor, IconColor);
        base.OnEnabled();
    }
}

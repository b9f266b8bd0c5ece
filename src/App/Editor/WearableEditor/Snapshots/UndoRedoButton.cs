/*
 * Wraps an icon button that turns to its disabled colour and can't be clicked while there is no
 * step to take. The extension method builds it in an Area and takes the colours from there;
 * afterwards Toggle sets colour and clickability together.
 */
using Moxaris.UI.Widgets;

namespace Moxaris.CustomWearables.View;

/// <summary>Shows whether there is a step to take.</summary>
public sealed class UndoRedoButton : Component
{
    [Authored] public MoxarisButton button = null!;
    [Authored] public Graphic icon = null!;
    [Authored] public Color activeColor = Color.White;
    [Authored] public Color disabledColor = new(0.5f, 0.5f, 0.5f);

    public event Action? Clicked;

    public void Toggle(bool active) => (icon.Color, button.Interactable) = (active ? activeColor : disabledColor, active);

    /// <summary>
    /// True shows the button and false hides it.
    /// </summary>
    public void Hide(bool visible) => button.Node.IsActive = visible;

    protected override void OnCreated() => button.Clicked.Add(() => Clicked?.Invoke());
}

public static class UndoRedoTemplates
{
    public static UndoRedoButton UndoRedoButton(this Area area, string name, string symbol)
    {
        var button = area.IconButton(name, symbol);
        button.CountsEachClick = true;
        var colors = area.Colors;
        // Button and icon must both be set here, since OnCreated and Toggle use them without a
        // null check.
        return button.Node.Add<UndoRedoButton>(set =>
        {
            (set.button, set.icon) = (button, button.Node.GetBelow<Icon>(includeInactive: true)!);
            (set.activeColor, set.disabledColor) = (colors.Text, colors.Disabled);
        });
    }
}

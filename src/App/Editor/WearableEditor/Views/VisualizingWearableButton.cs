/*
 * Builds a toggle button with an eye icon and keeps its look in step with its state. Make puts the
 * graphics together and attaches the component. After that each click flips IsSelected, whose
 * setter repaints, and then Clicked passes on the new value.
 */
using Moxaris.Engine.Input;
using Moxaris.UI.Widgets;

namespace Moxaris.CustomWearables.View;

/// <summary>An eye: while it is open, there is nothing to see but what one works on.</summary>
public sealed class VisualizingWearableButton : Component
{
    [Authored] public MoxarisButton button = null!;
    [Authored] public Graphic icon = null!;
    [Authored] public Graphic selectedBackground = null!;
    [Authored] public Color selectedColor, unselectedColor;

    public event Action<bool>? Clicked;

    /// <summary>
    /// Setting this repaints but doesn't raise Clicked, so code can change the state without its
    /// listeners hearing of it.
    /// </summary>
    public bool IsSelected
    {
        get;
        set
        {
            field = value;
            (icon.Color, selectedBackground.Enabled) = (value ? selectedColor : unselectedColor, value);
        }
    }

    public static VisualizingWearableButton Make(Area area, string name)
    {
        Panel ground = null!, open = null!;
        Icon icon = null!;
        var button = area.AnimatedButton(name, StyleSheet.Touch, StyleSheet.Touch, group =>
        {
            ground = group.Box("Ground", group.Colors.Floating, StyleSheet.Touch / 2, group.Colors.Shadow);
            open = group.Box("Open", group.Colors.Accent, StyleSheet.Touch / 2);
            (ground.IsHitTarget, open.IsHitTarget) = (false, false);
            ground.Rect.Fill();
            open.Rect.Fill();
            icon = group.Icon("Icon", "visibility");
        }).PressedAtLast(Key.Escape);
        // OnCreated paints and subscribes through these fields, so they have to be filled before
        // it runs.
        return button.Node.Add<VisualizingWearableButton>(set =>
        {
            set.button = button;
            set.icon = icon;
            set.selectedBackground = open;
            set.selectedColor = area.Colors.OnAccent;
            set.unselectedColor = area.Colors.Text;
        });
    }

    protected override void OnCreated()
    {
        // Goes through the setter for the colours, though the value is false already.
        IsSelected = false;
        button.Clicked.Add(() =>
        {
            // Flips first, so the first click reports true.
            IsSelected = !IsSelected;
            Clicked?.Invoke(IsSelected);
        });
    }
}

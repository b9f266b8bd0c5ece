using Moxaris.UI.Widgets;

namespace Moxaris.CustomWearables.View;

/// <summary>An eye: while it is open, there is nothing to see but what one works on.</summary>
public sealed class VisualizingWearableButton : Component
{
    [Authored] public MoxarisButton button = null!;
    [Authored] public Graphic icon = null!;
    [Authored] public Graphic selectedBackground = null!;
    [Authored] public Color selectedColor, unselectedColor;

    private bool isSelected;

    public event Action<bool>? Clicked;

    protected override void OnCreated()
    {
        button.Clicked.Add(() =>
        {
            isSelected = !isSelected;
            Show();
            Clicked?.Invoke(isSelected);
        });
        Show();
    }

    private void Show() => (icon.Color, selectedBackground.Enabled) = (isSelected ? selectedColor : unselectedColor, isSelected);
}

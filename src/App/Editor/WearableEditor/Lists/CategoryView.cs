/*
 * Shows one category name as a chip: Bind writes the name and fits the width to it, and
 * NotifyItemSelected later swaps the colours of ground and ink.
 */
using Moxaris.Engine.Text;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.CustomWearables.View;

/// <summary>A chip as wide as its name.</summary>
public sealed class CategoryView : SelectableItemView<string>
{
    [Authored] public Button button = null!;
    [Authored] public Graphic background = null!;
    [Authored] public Text label = null!;
    [Authored] public Color selectedColor, unselectedColor;
    [Authored] public Color selectedInk, unselectedInk;
    [Authored] public float sideMargins = 8;

    public override void Bind(string item, int viewIndex)
    {
        base.Bind(item, viewIndex);
        (Node.Name, label.Content) = (item, item);
        Show(isSelected: false);
        // Comes after the label has its text, since the width is measured from it: a label 50 wide
        // with margins of 14 gives 50 + 28 = 78.
        RectTransform.SetSize(0, label.PreferredWidth + 2 * sideMargins);
    }

    public override void NotifyItemSelected(string? selectedItem) => Show(selectedItem == Item);

    protected override void OnCreated() => button.Clicked.Add(OnClicked);

    private void Show(bool isSelected) =>
        (background.Color, label.Color) = isSelected ? (selectedColor, selectedInk) : (unselectedColor, unselectedInk);
}

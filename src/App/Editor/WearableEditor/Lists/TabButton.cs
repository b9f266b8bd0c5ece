/*
 * Turns a click on its button into a Clicked event that carries its tab, and shows itself selected
 * when it is told that this tab is the chosen one; a click alone changes nothing here.
 */
using Moxaris.UI.ViewableCollections;

namespace Moxaris.CustomWearables.View;

/// <summary>Stands for one page of a panel. An <see cref="ItemViewSingleSelectionGroup{T}"/> holds all of them.</summary>
public abstract class TabButton<T> : Component, ISelectableItemView<T>
{
    [Authored] public Button button = null!;
    [Authored] public Graphic image = null!;
    [Authored] public Node selectedBackground = null!;
    [Authored] public T tab = default!;
    [Authored] public Color selectedColor, unselectedColor;

    public event Action<T>? Clicked;

    /// <summary>
    /// A value that no button holds, such as Tab.None in the pattern editor, leaves them all
    /// unselected.
    /// </summary>
    public void NotifyItemSelected(T? selectedItem) => SetSelected(EqualityComparer<T>.Default.Equals(tab, selectedItem));

    public void SetSelected(bool selected) => (selectedBackground.IsActive, image.Color) = (selected, selected ? selectedColor : unselectedColor);

    protected override void OnCreated() => button.Clicked.Add(() => Clicked?.Invoke(tab));
}

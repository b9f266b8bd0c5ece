using System.Globalization;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>A label that can be chosen, with an icon and a count where wanted.</summary>
public sealed class Chip : Component, ISelectable
{
    [Authored] public string ToggleName = "";
    [Authored] public Text _label = null!;

    /// <summary>Its parent is the badge.</summary>
    [Authored] public Text _count = null!;
    [Authored] public Graphic _selectedBackground = null!;
    [Authored] public Image _icon = null!;

    private Sprite? sprite, selectedSprite;

    public string Label => _label.Content;

    public bool IsIconEnabled
    {
        get => _icon.Node.IsActive;
        set => _icon.Node.IsActive = value;
    }

    public bool IsCountEnabled
    {
        get => _count.Node.Parent!.IsActive;
        set => _count.Node.Parent!.IsActive = value;
    }

    public bool IsSelected
    {
        get => _selectedBackground.Node.IsActive;
        set
        {
            _selectedBackground.Node.IsActive = value;
            ShowSprite();
        }
    }

    public void SetLabel(string text) => _label.Content = text;

    public void SetCount(int amount) => _count.Content = amount.ToString(CultureInfo.InvariantCulture);

    public void SetWaitingCount() => _count.Content = "...";

    /// <summary>A chosen chip may have an icon of its own.</summary>
    public void SetSprite(Sprite? sprite, Sprite? selectedSprite = null)
    {
        (this.sprite, this.selectedSprite) = (sprite, selectedSprite);
        ShowSprite();
    }

    public void ChangeSelectionStatus() => IsSelected = !IsSelected;

    private void ShowSprite() => _icon.Sprite = IsSelected ? selectedSprite ?? sprite : sprite;
}

/// <summary>What a chip of a row is about.</summary>
public sealed class ToggleConfig : DataAsset
{
    public string ToggleName { get; init; } = "";

    public string Label { get; init; } = "";

    public Sprite? Icon { get; init; }

    public Sprite? SelectedIcon { get; init; }
}

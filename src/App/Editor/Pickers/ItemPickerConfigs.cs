using System.Numerics;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework.ItemPicker;

/// <summary>The buttons in front of the items: none of them, a new one, or both.</summary>
public sealed class ItemPickerCtaConfig(CTAButtonType ctaType, ItemPickerCtaConfig.NoneSelectedAsyncDelegate? noneSelectedDelegate, Action? createNewAction,
    NoneOrNewCTAController? horizontalLayoutCtaOverride = null, NoneOrNewCTAController? gridLayoutCtaOverride = null)
{
    /// <summary>True when nothing is chosen now; false when nothing changed.</summary>
    public delegate Task<bool> NoneSelectedAsyncDelegate(CancellationToken cancellationToken);

    public CTAButtonType CtaType => ctaType;

    public Action? CreateNewAction => createNewAction;

    public NoneSelectedAsyncDelegate? NoneSelectedAsync => noneSelectedDelegate;

    /// <summary>Takes the place of the picker's own buttons in a row or column.</summary>
    public NoneOrNewCTAController? HorizontalLayoutCtaOverride => horizontalLayoutCtaOverride;

    public NoneOrNewCTAController? GridLayoutCtaOverride => gridLayoutCtaOverride;
}

/// <summary>Both layouts of a source. Each picker takes the one of its own kind.</summary>
public sealed class ItemPickerLayoutConfig
{
    public HorizontalOrVerticalLayoutConfig horizontalOrVerticalLayoutConfig = new();
    public GridLayoutConfig gridLayoutConfig = new();
}

public abstract class LayoutConfigBase
{
    public Padding padding = new(StyleSheet.Margin, StyleSheet.Margin, 0, 0);
}

public sealed class HorizontalOrVerticalLayoutConfig : LayoutConfigBase
{
    public float spacing = 8;
}

public sealed class GridLayoutConfig : LayoutConfigBase
{
    public Vector2 spacing = new(8, 8);
    public int columnCount = 4;

    /// <summary>For what the step shows above its items in the drawer of an editor.</summary>
    public float roomAbove;
    public Vector2 cellSize = new(88, 96);

    public GridLayoutConfig() => padding = new(StyleSheet.Margin, StyleSheet.Margin, StyleSheet.Gap, StyleSheet.Margin);
}

/// <summary>What a shown cell is bound to.</summary>
public class ItemPickerCellData
{
    public Action? OnClicked { get; set; }
}

/*
 * Shows the shapes a piece can take and the regions of the chosen one, and passes clicks on as
 * events. In SplitEditorView, Initialize builds the region group and hooks up the clicks once,
 * whether OnCreated or a setter comes first. SplitView draws a piece as a thumbnail; as its Split
 * is edited in place, it compares the ElementId on each update and loads another picture when that
 * has changed.
 */
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Utils;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.CustomWearables.View;

/// <summary>The shapes that a piece can have, and its regions.</summary>
public sealed class SplitEditorView : Component, ISplitEditorView
{
    [Authored] public ItemView<Region> regionViewTemplate = null!;
    [Authored] public RegionEditorView regionEditorView = null!;
    [Authored] public CollectionView regionsCollectionView = null!;
    [Authored] public UgcwCategorizedIds elementsView = null!;

    private readonly SingleCategoryItems<string> categorizedElementIds = new();
    private SingleSelectionGroupViewFromTemplate<Region>? regions;

    public event Action<string>? ElementIdClicked;

    public event Action<Region>? RegionClicked;

    public IRegionEditorView RegionEditorView => regionEditorView;

    /// <summary>
    /// Builds the group on first use, so regions can be set before OnCreated has run.
    /// </summary>
    private SingleSelectionGroupViewFromTemplate<Region> Regions
    {
        get
        {
            Initialize();
            return regions!;
        }
    }

    public void SetAvailableElementIds(IEnumerable<string> elementIds)
    {
        Initialize();
        categorizedElementIds.SetItems(elementIds);
        elementsView.SetItems(categorizedElementIds);
    }

    public void SetSelectedElementId(string? elementId, bool doFocus) => elementsView.SetSelectedItem(elementId, doFocus);

    public void SetAvailableRegions(IEnumerable<Region> regions)
    {
        Regions.ViewableCollection.Clear();
        Regions.ViewableCollection.AddRange(regions);
    }

    public void SetSelectedRegion(Region? region, bool doFocus)
    {
        Regions.SelectedItem = region;
        if (doFocus) Regions.FocusSelectedItem(smoothTransition: false);
    }

    protected override void OnCreated() => Initialize();

    /// <summary>
    /// Reads the field, not the property, so that a group never used isn't built just to be
    /// disposed of.
    /// </summary>
    protected override void OnReleased() => regions?.Dispose();

    private void Initialize()
    {
        // A second run would add the handlers again, and each click would then be reported twice.
        if (regions != null) return;
        regionsCollectionView.RefreshTraits();
        regions = new(regionsCollectionView, regionViewTemplate);
        regions.ItemClicked += region => RegionClicked?.Invoke(region);
        elementsView.ItemClicked += id =>
        {
            if (id != null) ElementIdClicked?.Invoke(id);
        };
    }
}

/// <summary>A piece of the garment, in the shape that it has at the moment.</summary>
public sealed class SplitView : ThumbnailView<Split>
{
    private string? shownElementId;

    public override void Bind(Split item, int viewIndex)
    {
        // Noted at binding, so that OnUpdate doesn't take a newly bound piece for one that has
        // changed shape.
        shownElementId = item.ElementId;
        base.Bind(item, viewIndex);
    }

    protected override Task<Ref<Texture>> LoadThumbnailAsync(Split item) => Designing!.ElementThumbnailsProvider.LoadAssetAsync(item.ElementId);

    /// <summary>
    /// Two pieces may have the same shape and content and still be different pieces, so only the
    /// object itself counts.
    /// </summary>
    protected override bool IsSame(Split item, Split? other) => ReferenceEquals(item, other);

    // The piece itself is edited, so it may look different from one frame to the next.
    protected override void OnUpdate()
    {
        if (Item == null || Item.ElementId == shownElementId) return;
        // Noted before loading starts; otherwise each update during the load would start another
        // one.
        shownElementId = Item.ElementId;
        ShowThumbnailAsync(Item).Forget();
    }
}

/*
 * Shows one garment as a cell and builds that cell. Binding shows the placeholder and starts a
 * load; the loaded UgcTemplate goes through ShowTemplate, which sets picture, placeholder and
 * marks together. Layout is handled apart from content: ShowLayout moves the one picture between
 * two places and fades the two groups that belong to them. TemplateCell builds the nodes and fills
 * the authored fields that the view's methods rely on.
 */
using Moxaris.Assets;
using Moxaris.Engine.Assets;
using Moxaris.Models;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;

namespace Moxaris.CustomWearables.View;

/// <summary>A garment to begin with. It looks a little different alone in a carousel and among many in a grid.</summary>
public sealed class UgcTemplateView : ItemView<IResourceLocation>
{
    [Authored] public MoxarisButton button = null!;
    [Authored] public Image icon = null!;
    [Authored] public Node placeHolder = null!;
    [Authored] public RectTransform carouselIconTransform = null!, gridIconTransform = null!;
    [Authored] public CanvasGroup carouselGroup = null!, gridGroup = null!;

    /// <summary>Say that the garment comes in pieces.</summary>
    [Authored] public Node carouselGenerativeIcon = null!, gridGenerativeIcon = null!;

    /// <summary>
    /// Made by the first ShowLayout, because the two places are authored fields and aren't there
    /// yet when the view is constructed.
    /// </summary>
    private RtInterpolation? places;
    /// <summary>
    /// The view owns this reference: ShowTemplate disposes of it when another takes its place, and
    /// Unbind replaces it with an empty one.
    /// </summary>
    private Ref<UgcTemplate> template;

    public event Action<Ref<UgcTemplate>>? Clicked;

    /// <summary>Given by the gallery.</summary>
    public SpriteCache? SpriteCache { get; set; }

    /// <summary>
    /// SpriteCache has to be set before the load ends, since ShowTemplate asks it for the picture
    /// only at that moment. Unbind clears it, so it must be given again for the next binding.
    /// </summary>
    public override void Bind(IResourceLocation item, int viewIndex)
    {
        base.Bind(item, viewIndex);
        Node.Name = UgcTemplate.IdOf(item.PrimaryKey);
        ShowTemplate(default);
        LoadAsync(item).Forget();
    }

    public override void Unbind()
    {
        base.Unbind();
        SpriteCache = null;
        ShowTemplate(default);
    }

    public override void SetCollectionView(CollectionView collectionView)
    {
        base.SetCollectionView(collectionView);
        ShowLayout(collectionView.Layout is GridLayout ? 1 : 0);
    }

    /// <summary>
    /// Follows the transition as a share of the grid. A quarter of the way from grid to carousel
    /// gives 1 - 0.25 = 0.75, so the grid group has alpha 0.75 and the carousel group 0.25.
    /// </summary>
    public override void OnCollectionViewTransitionUpdate(IViewableCollection collection, CollectionView from, CollectionView to, float linearLerp, float evaluatedLerp) =>
        ShowLayout(from.Layout is GridLayout ? 1 - evaluatedLerp : evaluatedLerp);

    protected override void OnCreated() => button.Clicked.Add(() =>
    {
        if (template.IsAlive) Clicked?.Invoke(template);
    });

    private async Task LoadAsync(IResourceLocation location)
    {
        // Taken before the wait, so it belongs to this item. If the cell was bound anew meanwhile,
        // the late result is disposed of instead of covering the newer garment.
        var binding = GetBindingCancellationToken();
        var loaded = await ServiceManager.GetService<IAssetsService>(this)!.LoadAssetAsync<UgcTemplate>(location);
        if (binding.IsCancellationRequested) loaded.Dispose();
        else if (loaded.IsAlive) ShowTemplate(loaded);
        else Log.Error($"[{nameof(UgcTemplateView)}] Could not load UgcTemplate from location {location.PrimaryKey}");
    }

    private void ShowTemplate(Ref<UgcTemplate> shown)
    {
        template.Dispose();
        template = shown;
        icon.Sprite = SpriteCache?.GetSprite(shown.Item?.Icon);
        (icon.Node.IsActive, placeHolder.IsActive) = (shown.IsAlive, !shown.IsAlive);
        carouselGenerativeIcon.IsActive = gridGenerativeIcon.IsActive = shown.Item is { } known && !known.IsBasic();
    }

    /// <param name="grid">1 among many, 0 alone.</param>
    private void ShowLayout(float grid)
    {
        places ??= new(carouselIconTransform, gridIconTransform);
        places.ApplyInterpolation(grid, icon.Rect);
        (carouselGroup.Alpha, gridGroup.Alpha) = (1 - grid, grid);
    }
}

public static class TemplateCells
{
    public static UgcTemplateView TemplateCell(this Area area, string name, float width, float height)
    {
        const float Wide = 12, Narrow = 10;
        var cell = area.Free(name);
        cell.Node.IsActive = false;
        cell.Rect.SizeDelta = new(width, height);
        cell.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (area.Colors.Raised, StyleSheet.CardCorner));
        var (alone, among) = (cell.Free("Alone"), cell.Free("Among"));
        var (alonePlace, amongPlace) = (alone.Free("Place"), among.Free("Place"));
        // Both groups cover the whole cell, and their places lie inside them. In a cell 120 wide,
        // the picture gets 120 - 2 * 12 = 96 in the carousel and 120 - 2 * 10 = 100 in the grid.
        foreach (var (place, inset) in (ReadOnlySpan<(Area, float)>)[(alone, 0), (among, 0), (alonePlace, Wide), (amongPlace, Narrow)]) place.Rect.Fill(inset, inset, inset, inset);
        // Belongs to the cell and to neither group, so it stays opaque while the groups fade. It
        // lets taps through to the button.
        var picture = cell.Free("Picture").Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
        var waiting = cell.Icon("Waiting", "checkroom", area.Colors.Line, 48);
        var button = cell.Node.Add<MoxarisButton>();
        return cell.Node.Add<UgcTemplateView>(set =>
        {
            (set.button, set.icon, set.placeHolder) = (button, picture, waiting.Node);
            (set.carouselIconTransform, set.gridIconTransform) = (alonePlace.Rect, amongPlace.Rect);
            (set.carouselGroup, set.gridGroup) = (alone.Node.Add<CanvasGroup>(), among.Node.Add<CanvasGroup>());
            (set.carouselGenerativeIcon, set.gridGenerativeIcon) = (alone.Mark("Pieces", "layers").Node, among.Mark("Pieces", "layers").Node);
        });
    }
}

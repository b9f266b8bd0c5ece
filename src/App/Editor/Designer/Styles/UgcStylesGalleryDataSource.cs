/*
 * Feeds the gallery of kept styles to an item picker and raises StyleSelected when one is chosen.
 * Initialize hands over the repository and renderer, then InitializeAndGetCountAsync loads the
 * list that the index-based methods read. Cells render their thumbnails through a cache keyed by
 * style id, and the selected cell raises the event once its picture is there. A second cell type
 * adds a text label.
 */
using System.Numerics;
using Moxaris.Components.Api.CloudSave;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Text;

namespace Moxaris.Customization.Designer;

/// <summary>The styles that the user keeps. Who opens them sees the first one on the cloth at once.</summary>
public sealed class UgcStylesGalleryDataSource : ScriptableItemPickerDataSource
{
    public GenericItemPickerCellView _cellView = null!;

    private IDataRepository<Style> styles = null!;
    private StyleThumbnailRenderer renderer = null!;
    private KeptRefs<Texture> pictures = new();
    private SpriteCache sprites = new(maxSize: 0);
    private List<Style> listed = [];
    private int selected;

    public event Action<Style>? StyleSelected;

    public void Initialize(IDataRepository<Style> styleDataRepo, StyleThumbnailRenderer thumbnailRenderer)
    {
        // Frees the pictures and sprites of an earlier use. The disposed caches are then replaced
        // by new ones.
        Dispose();
        (styles, renderer, pictures, sprites) = (styleDataRepo, thumbnailRenderer, new(), new(maxSize: 0));
    }

    public override void Dispose()
    {
        sprites.Dispose();
        pictures.Dispose();
        (listed, selected) = ([], 0);
    }

    public override ItemPickerCtaConfig? GetCtaConfig() => null;

    /// <summary>
    /// An empty list reports None, because index 0 would point at nothing.
    /// </summary>
    public override int GetCurrentSelectedIndex() => listed.Count > 0 ? selected : ItemIndex.None;

    public override async Task<int> InitializeAndGetCountAsync()
    {
        (listed, selected) = (await styles.GetAllAsync(), 0);
        // An empty result can also mean that the cloud wasn't reached. The check may throw then,
        // so that this doesn't pass for a user without styles.
        if (listed.Count == 0) CloudSaveApiDataRepository.ThrowIfOutOfReach();
        return listed.Count;
    }

    public override ItemPickerCellView GetCellTemplate(int index) => _cellView;

    public override Vector2 GetCellSize(int index) => _layoutConfig.gridLayoutConfig.cellSize;

    public override async Task<bool> InitializeCellViewAsync(ItemPickerCellView view, int index, bool isSelected, CancellationToken cancellationToken)
    {
        // Taken before the await, since Initialize or Dispose can replace these fields while the
        // picture renders.
        var (style, cell, cache) = (listed[index], (GenericItemPickerCellView)view, sprites);
        var id = style.Id;
        Texture? picture;
        try
        {
            picture = await pictures.GetAsync(id, () => renderer.RenderStyleThumbnailAsync(style));
        }
        catch (Exception exception)
        {
            // A failed thumbnail costs its own cell; the exception goes no further than the log.
            CrashReporter.LogError($"UgcStylesGallery's GetDataForIndexAsync with index {index} & id {id} can't be retrieved: {exception}");
            return false;
        }
        // A cancelled cell is left unchanged and doesn't announce its style.
        if (picture == null || cancellationToken.IsCancellationRequested) return false;
        // Another one may have been chosen since.
        if (index == selected) StyleSelected?.Invoke(style);
        (cell.Index, cell.Node.Name, cell.thumbnail.Sprite) = (index, id, cache.GetSprite(picture));
        cell.SetIsEditable(false);
        cell.SetDebuggingAssetLabel(id);
        return true;
    }

    public override Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken)
    {
        if (!wasSelected)
        {
            // Set before the event, so that handlers reading the index get the new one. If cell 0
            // is still rendering when 3 is clicked, 0 no longer matches and stays silent.
            selected = index;
            StyleSelected?.Invoke(listed[index]);
        }
        return Task.FromResult(true);
    }

    public override void DisposeCellViewAsync(ItemPickerCellView view, int index) => view.Dispose();
}

/// <summary>A cell that also has a name.</summary>
public sealed class StyleItemPickerCellView : GenericItemPickerCellView
{
    [Authored] public Text _label = null!;

    public void SetLabel(string? text) => _label.Content = text ?? "";

    public override void OnDispose()
    {
        base.OnDispose();
        SetLabel("");
    }
}

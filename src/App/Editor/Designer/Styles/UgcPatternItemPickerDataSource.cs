/*
 * Feeds the pattern row of an item picker. SetFilters starts the list with the ids of the chosen
 * content categories and notes whether the user's own patterns are wanted;
 * InitializeAndGetCountAsync then fetches those and puts them in front. The first ownCount entries
 * of displayedIds are the user's own, and listing again or removing a pattern relies on that.
 * Presses are passed to the controller, which may refuse them. Thumbnails are kept by pattern id
 * until they are forgotten or the source is disposed.
 */
using System.Numerics;
using Moxaris.Components.Api.CloudSave;
using Moxaris.Components.Avatars.Context;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Service;
using Moxaris.UiDataProviders.Patterns;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>The row of patterns: those of the chosen categories, the user's own first.</summary>
public sealed class UgcPatternItemPickerDataSource(IStyleAssetsService styleAssets, ICustomPatternService customPatterns,
    PatternUiDataProviderFromAssetService? provider, IPatternPickerController controller, ItemPickerLayoutConfig layoutConfig,
    GenericItemPickerCellView cellViewTemplate, NoneOrNewCTAController overrideCtaTemplate) : IItemPickerDataSource, IDisposable
{
    private readonly KeptRefs<Sprite> thumbnails = new();
    private List<string> displayedIds = [];

    /// <summary>How many of them are the user's own.</summary>
    private int ownCount;
    private string? selectedPatternId;
    /// <summary>
    /// Set by SetFilters and read twice in a listing, before and after the wait, because the
    /// filters can change in between.
    /// </summary>
    private bool hasCustomPatterns;

    private static PatternCache Adjusted => CustomizationContext.CurrentCustomizableWearable.PatternCache;

    public void SetSelectedPatternId(string? patternId) => selectedPatternId = patternId;

    /// <summary>The user's own come with the next listing.</summary>
    public void SetFilters(IEnumerable<string> filters)
    {
        (displayedIds, ownCount, hasCustomPatterns) = ([], 0, false);
        // Without a provider there are no content categories, and just the user's own patterns can
        // be listed.
        var categories = provider?.CategorizedIds;
        foreach (var filter in filters)
        {
            if (filter == CustomPatternCategories.MyPatterns) hasCustomPatterns = true;
            else if (categories != null) displayedIds.AddRange(categories[filter]);
        }
    }

    public ItemPickerCtaConfig? GetCtaConfig() =>
        new(CTAButtonType.NoneAndNewCTA, OnNoneSelected, controller.OnCreatePatternRequested, horizontalLayoutCtaOverride: overrideCtaTemplate);

    public ItemPickerLayoutConfig? GetLayoutConfig() => layoutConfig;

    /// <summary>The filter may hide it.</summary>
    public int GetCurrentSelectedIndex() =>
        string.IsNullOrEmpty(selectedPatternId) ? ItemIndex.None
        : displayedIds.IndexOf(selectedPatternId) is >= 0 and var index ? index : ItemIndex.Unlisted;

    /// <summary>
    /// Replaces the first ownCount ids and keeps the rest, so that repeated listings don't pile up.
    /// With [a, b, x, y], ownCount 2 and a fetched [c, a, b], the result is [c, a, b, x, y] and
    /// ownCount 3.
    /// </summary>
    public async Task<int> InitializeAndGetCountAsync()
    {
        if (!hasCustomPatterns) return displayedIds.Count;
        List<string> own;
        try
        {
            own = await customPatterns.GetNewestFirstAsync();
            // An empty answer may just mean that the storage can't be reached. The exception then
            // ends in the catch below if there are other patterns to show, and otherwise goes to
            // the caller.
            if (own.Count == 0) CloudSaveApiDataRepository.ThrowIfOutOfReach();
            // Clothes keep what was deleted.
            if (CustomPatternNameFactory.IsId(selectedPatternId) && !own.Contains(selectedPatternId)) own.Insert(0, selectedPatternId);
        }
        catch (Exception exception) when (displayedIds.Count > 0)
        {
            // The others come with the app, so they are there in any case.
            CrashReporter.LogHandledException(exception);
            return displayedIds.Count;
        }
        // The user may have chosen other categories meanwhile.
        if (!hasCustomPatterns) return displayedIds.Count;
        (displayedIds, ownCount) = ([.. own, .. displayedIds.Skip(ownCount)], own.Count);
        return displayedIds.Count;
    }

    public ItemPickerCellView GetCellTemplate(int index) => cellViewTemplate;

    public Vector2 GetCellSize(int index) => StyleCells.Size;

    public async Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken)
    {
        var id = displayedIds[index];
        if (wasSelected)
        {
            // A second press on the selected pattern asks for its editor.
            controller.OnPatternEditRequested(id);
            return true;
        }
        // The id is taken over after the controller agrees, so a refusal keeps the old selection.
        if (!await controller.OnPatternSelectedAsync(id)) return false;
        selectedPatternId = id;
        return true;
    }

    public async Task<bool> InitializeCellViewAsync(ItemPickerCellView view, int index, bool isSelected, CancellationToken cancellationToken)
    {
        if (view is not GenericItemPickerCellView cell) return false;
        var id = displayedIds[index];
        (cell.Index, cell.Node.Name, cell.thumbnail.Color) = (index, id, Color.White);
        cell.SetIsEditable(controller.HasPatternEditor);
        cell.SetDebuggingAssetLabel(id);
        var picture = await GetThumbnailForIndexAsync(index);
        // Checked after the wait, so that a late picture isn't put into a cell whose request was
        // cancelled.
        if (picture == null || cancellationToken.IsCancellationRequested) return false;
        cell.thumbnail.Sprite = picture;
        return true;
    }

    public void DisposeCellViewAsync(ItemPickerCellView view, int index) => view.Dispose();

    public Task<Sprite?> GetThumbnailForIndexAsync(int index)
    {
        // The id is read before the loading starts, so a list that changes meanwhile can't swap
        // the picture.
        var id = displayedIds[index];
        return thumbnails.GetAsync(id, async () => PictureCache<string>.SpriteOf(await styleAssets.LoadPictureAsync(id, customPatterns, Adjusted)));
    }

    public void RemovePattern(string customPatternId)
    {
        // The count has to fall with the list; otherwise the next listing would skip one entry too
        // many and lose a content pattern.
        if (displayedIds.Remove(customPatternId)) ownCount--;
        ForgetPicture(customPatternId);
    }

    /// <summary>It may have other colours by now.</summary>
    public void ForgetPicture(string patternId) => thumbnails.Forget(patternId);

    public void Dispose() => thumbnails.Dispose();

    private async Task<bool> OnNoneSelected(CancellationToken cancellationToken)
    {
        // A null id tells the controller to take the pattern off.
        if (!await controller.OnPatternSelectedAsync(null)) return false;
        if (!cancellationToken.IsCancellationRequested) selectedPatternId = null;
        return true;
    }
}

/// <summary>Categories of patterns besides those of the content.</summary>
public static class CustomPatternCategories
{
    /// <summary>
    /// SetFilters compares filters with this name before it looks into the content categories, so
    /// it needs no entry there.
    /// </summary>
    public const string MyPatterns = "My Patterns";
}

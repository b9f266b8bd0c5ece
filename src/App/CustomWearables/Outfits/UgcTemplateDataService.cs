using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Components.Shaders;
using Moxaris.Models;

namespace Moxaris.CustomWearables.Outfits;

/// <summary>Knows what the templates of the catalogues are. Null when there is no such thing.</summary>
public interface IUgcTemplateDataService
{
    /// <param name="templateId">With or without the ending of its address.</param>
    Task<UgcTemplateData?> FetchTemplateDataAsync(string? templateId);

    /// <inheritdoc cref="FetchTemplateDataAsync"/>
    Task<UgcTemplateSplitData?> FetchSplitDataAsync(int splitIndex, string? templateId);

    Task<UgcTemplateElementData?> FetchElementDataAsync(string? elementId);
}

/// <summary>
/// Remembers what it found, and looks again for what it didn't: more catalogues may be there by then. Pieces that exist but
/// can't be had now cost the whole answer, as nobody could tell it from one for a template without them.
/// </summary>
public sealed class UgcTemplateDataService(IAssetsService assetsService) : IUgcTemplateDataService
{
    private readonly KeptAnswers<string, UgcTemplateData?> templates = new(template => template != null);
    private readonly KeptAnswers<(string TemplateId, int Index), UgcTemplateSplitData?> splits = new(split => split != null);
    private readonly KeptAnswers<string, UgcTemplateElementData?> elements = new(element => element != null);

    public Task<UgcTemplateData?> FetchTemplateDataAsync(string? templateId) => TryFetchAsync(templateId, FindTemplateAsync);

    public Task<UgcTemplateSplitData?> FetchSplitDataAsync(int splitIndex, string? templateId) =>
        TryFetchAsync(templateId, id => FindSplitAsync(splitIndex, id));

    public Task<UgcTemplateElementData?> FetchElementDataAsync(string? elementId) => TryFetchAsync(elementId, FindElementAsync);

    private Task<UgcTemplateData?> FindTemplateAsync(string templateId)
    {
        var id = UgcTemplate.AddressOf(templateId);
        return templates.Get(id, FetchAsync);

        async Task<UgcTemplateData?> FetchAsync()
        {
            using var reference = await LoadAsync<UgcTemplate>(id);
            if (reference.Item.OrNull() is not { } template) return null;
            var pieces = await Task.WhenAll(Enumerable.Range(0, template.IsBasic() ? 1 : template.ElementsPerSplit.Count)
                .Select(split => FindSplitAsync(split, id)));
            return new(id, template.Slot, template.Subcategory, template.IsBasic(),
                template.CollisionData.ToOutfitCollisionData(), pieces.OfType<UgcTemplateSplitData>());
        }
    }

    private Task<UgcTemplateSplitData?> FindSplitAsync(int splitIndex, string templateId)
    {
        var id = UgcTemplate.AddressOf(templateId);
        return splits.Get((id, splitIndex), FetchAsync);

        async Task<UgcTemplateSplitData?> FetchAsync()
        {
            using var reference = await LoadAsync<UgcTemplate>(id);
            if (reference.Item.OrNull() is not { } template) return null;
            return new(splitIndex, (await Task.WhenAll(template.GetElementIdsForSplit(splitIndex).Select(FindElementAsync))).OfType<UgcTemplateElementData>());
        }
    }

    private Task<UgcTemplateElementData?> FindElementAsync(string elementId) => elements.Get(elementId, async () =>
    {
        using var element = await LoadAsync<ElementContainer>(elementId);
        if (element.Item.OrNull() is not { } found) return null;
        return new(elementId, found.AvailableRegions, MoxarisShaders.PluroShader!.Version)
        {
            RegionNames = found.RegionNames, PieceName = found.PieceName, Fronts = found.Fronts,
        };
    });

    // Any id may be asked for, so what isn't there is no failure.
    private async Task<Ref<T>> LoadAsync<T>(string id) where T : class
    {
        if (await assetsService.LoadResourceLocationsAsync(id, typeof(T)) is not [{ } location, ..]) return default;
        var loaded = await assetsService.LoadAssetAsync<T>(location);
        return loaded.IsAlive ? loaded : throw new IOException($"{id} can't be loaded now.");
    }

    private static async Task<T?> TryFetchAsync<T>(string? id, Func<string, Task<T?>> fetch) where T : class
    {
        if (string.IsNullOrEmpty(id)) return null;
        try
        {
            return await fetch(id);
        }
        catch (Exception exception)
        {
            CrashReporter.LogError($"[{nameof(UgcTemplateDataService)}] failed to fetch data with ID \"{id}\".\n{exception}");
            return null;
        }
    }
}

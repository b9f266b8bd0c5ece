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

/// <summary>Remembers what it found, and looks again for what it didn't: more catalogues may be there by then.</summary>
public sealed class UgcTemplateDataService(IAssetsService assetsService) : IUgcTemplateDataService
{
    private readonly Dictionary<string, Task<UgcTemplateData?>> templateDataCache = [];
    private readonly Dictionary<string, Task<UgcTemplateSplitData?>> splitDataCache = [];
    private readonly Dictionary<string, Task<UgcTemplateElementData?>> elementDataCache = [];

    public async Task<UgcTemplateData?> FetchTemplateDataAsync(string? templateId)
    {
        if (string.IsNullOrEmpty(templateId)) return null;
        var id = UgcTemplate.AddressOf(templateId);
        return await CachedFetchDataAsync(id, FetchAsync, templateDataCache);

        async Task<UgcTemplateData?> FetchAsync()
        {
            using var reference = await LoadAsync<UgcTemplate>(id);
            if (reference.Item.OrNull() is not { } template) return null;
            var splits = await Task.WhenAll(Enumerable.Range(0, template.IsBasic() ? 1 : template.ElementsPerSplit.Count).Select(split => FetchSplitDataAsync(split, id)));
            return new(id, template.Slot, template.Subcategory, template.IsBasic(), template.CollisionData.ToOutfitCollisionData(), splits.OfType<UgcTemplateSplitData>());
        }
    }

    public async Task<UgcTemplateSplitData?> FetchSplitDataAsync(int splitIndex, string? templateId)
    {
        if (string.IsNullOrEmpty(templateId)) return null;
        var id = UgcTemplate.AddressOf(templateId);
        return await CachedFetchDataAsync($"{id}_split-{splitIndex}", FetchAsync, splitDataCache);

        async Task<UgcTemplateSplitData?> FetchAsync()
        {
            using var reference = await LoadAsync<UgcTemplate>(id);
            if (reference.Item.OrNull() is not { } template) return null;
            return new(splitIndex, (await Task.WhenAll(template.ElementIds(splitIndex).Select(FetchElementDataAsync))).OfType<UgcTemplateElementData>());
        }
    }

    public async Task<UgcTemplateElementData?> FetchElementDataAsync(string? elementId)
    {
        if (string.IsNullOrEmpty(elementId)) return null;
        return await CachedFetchDataAsync(elementId, FetchAsync, elementDataCache);

        async Task<UgcTemplateElementData?> FetchAsync()
        {
            using var element = await LoadAsync<ElementContainer>(elementId);
            return element.Item.OrNull() is { } found ? new(elementId, found.AvailableRegions, MoxarisShaders.PluroShader!.Version) : null;
        }
    }

    // Any id may be asked for, so what isn't there is no failure.
    private async Task<Ref<T>> LoadAsync<T>(string id) where T : class =>
        await assetsService.LoadResourceLocationsAsync(id, typeof(T)) is [{ } location, ..] ? await assetsService.LoadAssetAsync<T>(location) : default;

    private static async Task<T?> CachedFetchDataAsync<T>(string dataId, Func<Task<T?>> fetch, Dictionary<string, Task<T?>> cache) where T : class
    {
        if (!cache.TryGetValue(dataId, out var fetching)) cache[dataId] = fetching = TryFetchAsync();
        var data = await fetching;
        if (data == null && cache.GetValueOrDefault(dataId) == fetching) cache.Remove(dataId);
        return data;

        async Task<T?> TryFetchAsync()
        {
            try
            {
                return await fetch();
            }
            catch (Exception exception)
            {
                CrashReporter.LogError($"[{nameof(UgcTemplateDataService)}] failed to fetch data with ID \"{dataId}\".\n{exception}");
                return null;
            }
        }
    }
}

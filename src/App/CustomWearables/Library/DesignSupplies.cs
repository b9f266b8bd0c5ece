using Moxaris.Assets;
using Moxaris.Models;
using Moxaris.Refs;
using Moxaris.Utils;

namespace Moxaris.CustomWearables.Service;

/// <summary>
/// All that clothes can be designed with. It is loaded behind the first screen, one thing after the other, and from then on it is there at
/// once, also without the network. What couldn't be had then is asked for again when somebody begins to design.
/// </summary>
public sealed class DesignSupplies(
    IAssetsService assets, IStyleAssetsService styleAssets, IAssetsProvider<UgcTemplate> templates, IAssetsProvider<ElementContainer> elements) : IDisposable
{
    private readonly Dictionary<string, Ref> kept = [];
    private Task gathering = Task.CompletedTask;
    private bool isOver, isMissingSome;

    /// <summary>Nothing is missing.</summary>
    public bool IsComplete { get; private set; }

    /// <summary>Ends when everything is there, or can't be had now. Then the next call goes on.</summary>
    public Task GatherAsync() => gathering.IsCompleted ? gathering = CrashReporter.GuardAsync(LoadAllAsync) : gathering;

    public void Dispose()
    {
        isOver = true;
        foreach (var asset in kept.Values) asset.Dispose();
        kept.Clear();
    }

    private async Task LoadAllAsync()
    {
        if (AddressablesCatalogService.Instance is { } catalogs) await catalogs.LoadMissingAsync();
        await styleAssets.RefreshAsync();
        isMissingSome = false;
        IsComplete = await KeepAllAsync(styleAssets.MaterialsProvider, hasThumbnails: false)
            && await KeepAllAsync(StyleTextures.Patterns(assets), hasThumbnails: true)
            && await KeepAllAsync(templates, hasThumbnails: false) && await KeepAllAsync(elements, hasThumbnails: true) && !isMissingSome;
    }

    /// <summary>What can't be had alone is left out. False when there is no use in going on.</summary>
    private async Task<bool> KeepAllAsync<T>(IAssetsProvider<T> family, bool hasThumbnails) where T : class
    {
        foreach (var location in await family.LoadAllResourceLocationsAsync())
        {
            if (await KeepAsync<T>(location.PrimaryKey) && (!hasThumbnails || await KeepAsync<Texture>(location.PrimaryKey + "_thumbnail"))) continue;
            isMissingSome = true;
            if (isOver || !await ConnectionChecker.CheckForInternetConnection()) return false;
        }
        return true;
    }

    /// <summary>False when it can't be had.</summary>
    private async Task<bool> KeepAsync<T>(string id) where T : class
    {
        if (kept.ContainsKey(id)) return true;
        // What somebody waits for goes first.
        await OperationQueue.EnqueueAsync(OperationCost.Low);
        if (isOver) return false;
        var asset = await assets.LoadAssetAsync<T>(id);
        if (asset.IsAlive && !isOver) kept[id] = asset;
        else asset.Dispose();
        return asset.IsAlive;
    }
}

namespace Moxaris.Components.Avatars;

/// <summary>
/// What the avatar wears. Each change runs the processors first; changes of one wearable wait for each other, those of
/// different ones run side by side.
/// </summary>
internal sealed class BodyMoxariOutfitManager : IDisposable
{
    private readonly BodyMoxari moxari;
    private readonly HashSet<OutfitAsset> outfitAssets = new(ReferenceEqualityComparer.Instance);
    private readonly HashSet<IOutfitAssetProcessor> outfitAssetProcessors = [];
    private readonly Dictionary<OutfitAsset, Completion> assetLocks = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<OutfitAsset, List<MoxariComponent>> assetComponents = new(ReferenceEqualityComparer.Instance);

    public BodyMoxariOutfitManager(BodyMoxari moxari) => this.moxari = moxari;

    public IReadOnlyCollection<OutfitAsset> OutfitAssets => outfitAssets;

    public Task AddOutfitAssetAsync(OutfitAsset asset) => ChangeAsync(asset, isWorn: false, processor => processor.ProcessAddedAssetAsync(asset), () =>
    {
        moxari.Avatar.Wear(asset.Recipe);
        outfitAssets.Add(asset);
    });

    public Task RemoveOutfitAssetAsync(OutfitAsset asset) => ChangeAsync(asset, isWorn: true, processor => processor.ProcessRemovedAssetAsync(asset), () =>
    {
        // Another wearable may have taken the place meanwhile.
        moxari.Avatar.TakeOff(asset.Recipe);
        outfitAssets.Remove(asset);
    });

    public void AddOutfitAssetProcessor(IOutfitAssetProcessor processor) => outfitAssetProcessors.Add(processor);

    public void RemoveOutfitAssetProcessor(IOutfitAssetProcessor processor) => outfitAssetProcessors.Remove(processor);

    /// <summary>Removes what wearables brought that are off now, and adds what new ones bring.</summary>
    /// <param name="built">What the body was built with. Only that has its bones.</param>
    public void RefreshAssetComponents(OutfitAsset[] built)
    {
        foreach (var asset in assetComponents.Keys.Except(built).ToArray())
            if (assetComponents.Remove(asset, out var components)) moxari.Components?.Remove(components, notify: true);
        foreach (var asset in built)
        {
            if (asset.ComponentCreators is not { Length: > 0 } creators || assetComponents.ContainsKey(asset)) continue;
            var components = assetComponents[asset] = [];
            foreach (var creator in creators)
                if (creator?.CreateComponent() is { } component && moxari.Components?.Add(component, notify: true) == true) components.Add(component);
        }
    }

    public void Dispose()
    {
        outfitAssets.Clear();
        outfitAssetProcessors.Clear();
    }

    private async Task ChangeAsync(OutfitAsset asset, bool isWorn, Func<IOutfitAssetProcessor, Task> process, Action change)
    {
        while (assetLocks.TryGetValue(asset, out var busy)) await busy;
        var own = assetLocks[asset] = new();
        try
        {
            if (outfitAssets.Contains(asset) != isWorn) return;
            await Task.WhenAll(outfitAssetProcessors.Select(process).ToArray());
            if (moxari.IsDisposed) return;
            change();
            moxari.SetBodyAvatarDirty();
        }
        finally
        {
            assetLocks.Remove(asset);
            own.TrySetResult();
        }
    }
}

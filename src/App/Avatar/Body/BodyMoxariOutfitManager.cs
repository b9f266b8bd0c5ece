using Moxaris.Engine.Loop;
using Moxaris.Utils;

namespace Moxaris.Components.Avatars;

/// <summary>
/// What the avatar wears. Each change runs the processors first; changes of one wearable wait for each other, those of
/// different ones run side by side.
/// </summary>
internal sealed class BodyMoxariOutfitManager : IDisposable
{
    private readonly BodyMoxari _moxari;
    private readonly TrackedHashSet<OutfitAsset> _outfitAssets = new(ReferenceEqualityComparer.Instance);
    private readonly HashSet<IOutfitAssetProcessor> _outfitAssetProcessors = [];
    private readonly Dictionary<OutfitAsset, Completion> _assetLocks = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<OutfitAsset, List<MoxariComponent>> _assetComponents = new(ReferenceEqualityComparer.Instance);

    public BodyMoxariOutfitManager(BodyMoxari moxari)
    {
        _moxari = moxari;
        _outfitAssets.BeginTracking();
    }

    public IReadOnlyCollection<OutfitAsset> OutfitAssets => _outfitAssets;

    public Task AddOutfitAssetAsync(OutfitAsset asset) => ChangeAsync(asset, isWorn: false, processor => processor.ProcessAddedAssetAsync(asset), () =>
    {
        _moxari.Avatar.Wear(asset.Recipe);
        _outfitAssets.Add(asset);
    });

    public Task RemoveOutfitAssetAsync(OutfitAsset asset) => ChangeAsync(asset, isWorn: true, processor => processor.ProcessRemovedAssetAsync(asset), () =>
    {
        // Another wearable may have taken the place meanwhile.
        _moxari.Avatar.TakeOff(asset.Recipe);
        _outfitAssets.Remove(asset);
    });

    public void AddOutfitAssetProcessor(IOutfitAssetProcessor processor) => _outfitAssetProcessors.Add(processor);

    public void RemoveOutfitAssetProcessor(IOutfitAssetProcessor processor) => _outfitAssetProcessors.Remove(processor);

    /// <summary>Removes what wearables brought that are off now, and adds what new ones bring.</summary>
    public void RefreshAssetComponents()
    {
        _outfitAssets.FinishTracking();
        foreach (var asset in _outfitAssets.RemovedItems)
            if (_assetComponents.Remove(asset, out var components)) _moxari.Components?.Remove(components, notify: true);
        foreach (var asset in _outfitAssets.AddedItems)
        {
            if (asset.ComponentCreators is not { Length: > 0 } creators) continue;
            var components = _assetComponents[asset] = [];
            foreach (var creator in creators)
                if (creator?.CreateComponent() is { } component && _moxari.Components?.Add(component, notify: true) == true) components.Add(component);
        }
        _outfitAssets.BeginTracking();
    }

    public void Dispose()
    {
        _outfitAssets.Clear();
        _outfitAssetProcessors.Clear();
    }

    private async Task ChangeAsync(OutfitAsset asset, bool isWorn, Func<IOutfitAssetProcessor, Task> process, Action change)
    {
        while (_assetLocks.TryGetValue(asset, out var busy)) await busy;
        var own = _assetLocks[asset] = new();
        try
        {
            if (_outfitAssets.Contains(asset) != isWorn) return;
            await Task.WhenAll(_outfitAssetProcessors.Select(process).ToArray());
            if (_moxari.IsDisposed) return;
            change();
            _moxari.SetBodyAvatarDirty();
        }
        finally
        {
            _assetLocks.Remove(asset);
            own.TrySetResult();
        }
    }
}

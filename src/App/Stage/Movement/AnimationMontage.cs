/*
 * Turns a movement's metadata into loaded clips, in separate lists for the avatar, dolls and
 * cameras. GetMontage groups the addresses by type, orders each group, and hands the montage to
 * LoadAnimationsToReference, which sets its references once all three lists have loaded.
 * IAnimationLoader loads whole lists itself and leaves the single clip to its implementer. The
 * montage holds the references until Dispose, so its clips are to be used before that.
 */
using Moxaris.Assets;
using Moxaris.Components.Animations.Model;
using Moxaris.Engine.Animation;

namespace Moxaris.Stage;

/// <summary>The clips of a movement, in the order in which they play. Those of dolls and cameras come along.</summary>
public sealed class AnimationMontage : IDisposable
{
    public List<string> MoxariAssetAddresses { get; set; } = [];

    public List<string> DollAssetAddresses { get; set; } = [];

    public List<string> CameraAssetAddresses { get; set; } = [];

    public Ref<List<AnimationClip>> MoxariAnimations { get; set; }

    public Ref<List<AnimationClip>> DollAnimations { get; set; }

    public Ref<List<AnimationClip>> CameraAnimations { get; set; }

    public void Dispose()
    {
        MoxariAnimations.Dispose();
        DollAnimations.Dispose();
        CameraAnimations.Dispose();
    }
}

public interface IAnimationLoader
{
    /// <summary>Those that can't be loaded are left out.</summary>
    async Task<Ref<List<AnimationClip>>> LoadAnimationClips(IReadOnlyList<string> assetAddresses)
    {
        var clips = await Task.WhenAll(assetAddresses.Select(LoadAnimationClip));
        // WhenAll keeps the order of the addresses, whichever clip arrives first. OfType then
        // drops the nulls and closes the gap: if b fails, a, b, c become a, c, so an index here
        // needn't match one in the address list.
        return CreateRef.FromDependentResource(clips.Select(clip => clip.Item).OfType<AnimationClip>().ToList(), clips.Select(clip => (Ref)clip));
    }

    Task<Ref<AnimationClip>> LoadAnimationClip(string assetAddress);
}

public sealed class AddressablesAnimationLoader(IAssetsService service) : IAnimationLoader
{
    public async Task<Ref<AnimationClip>> LoadAnimationClip(string assetAddress)
    {
        var clip = await service.LoadAssetAsync<AnimationClip>(assetAddress);
        if (clip.Item != null) return clip;
        CrashReporter.LogWarning("[AnimationLoader] Removed an empty animation ref that failed to load.");
        // This reference isn't passed on, so it is released here. The default one returned instead
        // has a null Item, which LoadAnimationClips filters out.
        clip.Dispose();
        return default;
    }
}

public static class MontageUtils
{
    /// <summary>The caller disposes it.</summary>
    public static async Task<AnimationMontage> GetMontage(IAnimationLoader loader, AnimationCollectionMetadata collectionMetadata)
    {
        var addresses = GetAssetAddressesByType(collectionMetadata);
        var montage = new AnimationMontage
        {
            MoxariAssetAddresses = GetOrderedAssetAddresses(AnimationType.Moxari, addresses),
            DollAssetAddresses = GetOrderedAssetAddresses(AnimationType.Doll, addresses),
            CameraAssetAddresses = GetOrderedAssetAddresses(AnimationType.Camera, addresses),
        };
        await LoadAnimationsToReference(loader, montage);
        return montage;
    }

    public static async Task LoadAnimationsToReference(IAnimationLoader loader, AnimationMontage montage)
    {
        var clips = await Task.WhenAll(loader.LoadAnimationClips(montage.MoxariAssetAddresses),
            loader.LoadAnimationClips(montage.DollAssetAddresses), loader.LoadAnimationClips(montage.CameraAssetAddresses));
        (montage.MoxariAnimations, montage.DollAnimations, montage.CameraAnimations) = (clips[0], clips[1], clips[2]);
    }

    /// <summary>Each address with its place among those of its kind.</summary>
    public static ILookup<AnimationType, (string Address, int Place)> GetAssetAddressesByType(AnimationCollectionMetadata collectionMetadata)
    {
        var addresses = collectionMetadata.AssetAddressesInUse!.Split(',');
        // The three sequences run in parallel, and the types set the count. Addresses "a,b,c" with
        // types Moxari, Camera, Moxari and numbers 0, 0, 1 give Moxari (a, 0), (c, 1) and Camera
        // (b, 0).
        return collectionMetadata.AnimationType!.Select((type, i) => (type, Entry: (addresses[i], collectionMetadata.MontageNumber![i])))
            .ToLookup(entry => entry.type, entry => entry.Entry);
    }

    /// <summary>Of two with the same place, the later comes first.</summary>
    public static List<string> GetOrderedAssetAddresses(AnimationType type, ILookup<AnimationType, (string Address, int Place)> addresses)
    {
        var ordered = new List<string>();
        // Entries come in metadata order, and a place may be at most the number already inserted.
        // With a at 0, b at 1 and c at 1, the result is a, c, b. A type without entries gives an
        // empty list.
        foreach (var (address, place) in addresses[type]) ordered.Insert(place, address);
        return ordered;
    }
}

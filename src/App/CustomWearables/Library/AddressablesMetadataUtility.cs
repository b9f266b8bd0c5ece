/*
 * Turns the groups of a library into metadata whose references are resolved to locations. A group
 * resolves its own thumbnail, then calls itself for its child groups and resolves its assets, so
 * the result has the same tree shape.
 */
using Moxaris.Assets;
using Moxaris.Engine.Assets;

namespace Moxaris.AssetsService;

/// <summary>Finds what the libraries of the catalogues name. What isn't there has no location.</summary>
public static class AddressablesMetadataUtility
{
    public static async Task<IAssetGroupMetadata> CreateAssetGroupMetadataAsync(IAssetsService assets, AddressableGroupMetadata metadata)
    {
        var thumbnail = await LoadResourceLocationAsync(assets, metadata.thumbnail);
        // A missing list counts as empty, and OfType drops null entries. Siblings are resolved
        // side by side, but WhenAll keeps their order.
        var children = await Task.WhenAll((metadata.children ?? []).OfType<AddressableGroupMetadata>()
            .Select(child => CreateAssetGroupMetadataAsync(assets, child)));
        var members = await Task.WhenAll((metadata.assets ?? []).OfType<AddressableMetadata>().Select(asset => CreateAssetMetadataAsync(assets, asset)));
        return new AssetGroupMetadata(metadata.displayName, thumbnail, children, members);
    }

    public static async Task<IAssetMetadata> CreateAssetMetadataAsync(IAssetsService assets, AddressableMetadata metadata) =>
        new AssetMetadata(metadata.displayName, await LoadResourceLocationAsync(assets, metadata.thumbnail),
            await LoadResourceLocationAsync(assets, metadata.asset));

    /// <summary>
    /// Of several locations the first counts; null stands for no reference as well as for nothing
    /// found.
    /// </summary>
    public static async Task<IResourceLocation?> LoadResourceLocationAsync(IAssetsService assets, AssetReference? reference) =>
        reference == null ? null : (await assets.LoadResourceLocationsAsync(reference)).FirstOrDefault();
}

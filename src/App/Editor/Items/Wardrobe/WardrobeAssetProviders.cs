/*
 * Gathers the clothes that the wardrobe can offer, from the content tables, the user's own designs
 * or the asset catalogues. Ready-made pieces are wrapped as preset assets and designs as UGC
 * assets, so callers handle both as WardrobeAsset. Nothing is kept here: each call asks the
 * services again, and WardrobeAssetManager is what holds on to the result.
 */
using Moxaris.Accounts;
using Moxaris.Assets;
using Moxaris.Closet;
using Moxaris.Content;
using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.WardrobeAssets;

public interface IWardrobeAssetProvider
{
    Task<List<WardrobeAsset>> GetAvailableWardrobeAssets();
}

/// <summary>The user's designs.</summary>
public interface IUgcWardrobeAssetProvider
{
    Task<List<WardrobeAsset>> GetAvailableWardrobeAssets(List<WardrobeAsset> availablePresetAssets);
}

/// <summary>The ready-made clothes that the user may see.</summary>
public sealed class MoxarisCmsWardrobeAssetProvider(IAvatarPresetWearableMetadataProvider wearables) : IWardrobeAssetProvider
{
    /// <summary>
    /// Pieces of the NFT domain are marked as such; NFTs that the user doesn't own are not asked
    /// for.
    /// </summary>
    public async Task<List<WardrobeAsset>> GetAvailableWardrobeAssets() =>
        [.. (await wearables.GetAllAvailableAndOwnedAssetsAsync(showNonOwnedNfts: false))
            .Select(piece => new WardrobeAssetFromPresetAssetMetadata(piece, piece.Domain == CmsAssetDomain.NFT))];
}

/// <summary>Those whose template is there, the latest first.</summary>
public sealed class MoxarisCmsUgcWardrobeAssetProvider(
    IWearableService wearables, IAvatarUgcWearableTemplateMetadataProvider templates, IAccountService? account = null) : IUgcWardrobeAssetProvider
{
    public async Task<List<WardrobeAsset>> GetAvailableWardrobeAssets(List<WardrobeAsset> availablePresetAssets)
    {
        // Both requests are started before either is awaited, so they run side by side. After
        // WhenAll, reading Result doesn't block.
        var (closet, known) = (GetClosetUgcWardrobeAssets(), templates.GetAllAvailableUgcwAssetsMetadataAsync(showNonOwnedNfts: false));
        await Task.WhenAll(closet, known);
        // A design stays when some template's address contains its base name, with case respected:
        // "shirt_01" fits "unified/shirt_01_a" but not "Shirt_01". Designs without a base name are
        // dropped, and the order of the closet is kept.
        return
        [
            .. closet.Result.Where(design => design.Wearable.BaseAssetName is { } name
                && known.Result.Exists(template => template.AssetAddress?.Contains(name, StringComparison.Ordinal) == true)),
        ];
    }

    public async Task<List<WardrobeAssetFromUgcWearable>> GetClosetUgcWardrobeAssets()
    {
        var (owned, user) = (await wearables.GetAllOwnedWearablesAsync(), account == null ? null : await account.GetUserId());
        // Without an account service each design counts as editable; with one, only those that the
        // current user created.
        return
        [
            .. owned.OrderByDescending(wearable => wearable.LastModified).Select(wearable =>
                new WardrobeAssetFromUgcWearable(wearable, isNft: false) { IsEditable = account == null || wearable.CreatedBy == user }),
        ];
    }
}

/// <summary>All clothes of the catalogues, also those that the content tables don't list. For developers.</summary>
public sealed class WardrobeAssetsFromAddressablesProvider(IAssetsService assets) : IWardrobeAssetProvider
{
    /// <summary>
    /// A piece with several of the labels can turn up more than once, hence Distinct. There is no
    /// metadata here, so the key serves as address, id and display name, and the subcategory is
    /// derived from it.
    /// </summary>
    public async Task<List<WardrobeAsset>> GetAvailableWardrobeAssets() =>
    [
        .. (await assets.LoadResourceLocationsAsync<AssetContainer>(["male", "female", "unified"], MergingMode.Union)).Select(location => location.PrimaryKey)
            .Distinct().Order(StringComparer.Ordinal).Select(name => new WardrobeAssetFromPresetAssetMetadata(
                new() { AssetAddress = name, Guid = name, DisplayName = name, Subcategory = WardrobeSubcategoryExtensions.FromAssetName(name) }, isNft: false)),
    ];
}

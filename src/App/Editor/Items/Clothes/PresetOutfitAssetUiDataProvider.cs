/*
 * Serves ready-made clothes as UI items, together with two narrower variants for NFT pieces and
 * for claimed rewards. ListAsync supplies the metadata records, IdOf and CategoryOf give each its
 * key and group, and LoadAsync turns one record into an item with its thumbnail. The variants
 * replace only the list and the group, and share the loading. A lookup by guid searches the listed
 * Records first, so the ids should be listed before it.
 */
using Moxaris.Assets;
using Moxaris.Content;
using Moxaris.Models;
using Moxaris.Service.Rewards;
using Moxaris.UiDataProviders.Base;

namespace Moxaris.UiDataProviders.Outfits;

/// <summary>All ready-made clothes that the user may see.</summary>
public interface IPresetOutfitAssetUiDataProvider : IAssetUiDataProvider<OutfitAssetUiData>;

/// <summary>Those that the user bought.</summary>
public interface INFTPresetOutfitAssetUiDataProvider : IPresetOutfitAssetUiDataProvider;

/// <summary>Rewards that the user claimed.</summary>
public interface IUserUnlockablesUiDataProvider : IAssetUiDataProvider<OutfitAssetUiData>;

/// <inheritdoc cref="IPresetOutfitAssetUiDataProvider"/>
public class PresetOutfitAssetUiDataProvider(IAssetsService assets, IAvatarPresetWearableMetadataProvider wearables, IRewardsService? rewards = null)
    : RecordUiDataProvider<AvatarPresetWearableMetadata, OutfitAssetUiData>, IPresetOutfitAssetUiDataProvider
{
    /// <summary>Rewards that are still to be earned. They are listed all the same.</summary>
    public List<AvatarPresetWearableMetadata>? UnlockablesNotOwned { get; set; }

    /// <summary>
    /// Lets a subclass query the same metadata source without capturing its own constructor
    /// parameter a second time.
    /// </summary>
    protected IAvatarPresetWearableMetadataProvider Wearables => wearables;

    /// <summary>Whether an item belongs to the content record with that guid. Once the ids are listed.</summary>
    public bool HasGuid(string guid) => Records.Values.Any(piece => piece.Guid == guid);

    /// <summary>
    /// Translates the guid to the asset address under which the piece is listed, because
    /// GetDataAsync knows only addresses. A piece found only in the wider list is built anew by
    /// each call and wrapped in its own ref. An unknown guid is logged and gives an empty ref, so
    /// callers have to check for an item.
    /// </summary>
    public async Task<Ref<OutfitAssetUiData>> GetDataAsyncFromGuid(string guid)
    {
        if (HasGuid(guid)) return await GetDataAsync(Records.First(piece => piece.Value.Guid == guid).Key);
        // What is still to be earned isn't in the user's list.
        if ((await wearables.GetAllAvailableAndOwnedAssetsAsync(true)).Find(piece => piece.Guid == guid) is { } open
            && await LoadAsync(open.AssetAddress ?? "", open) is { } item)
            return CreateRef.FromDisposable(item);
        CrashReporter.LogError($"Could not find guid: {guid}");
        return default;
    }

    /// <summary>
    /// Returns the whole list and notes the unearned part beside it. With rewards A, B and C of
    /// which B is claimed, A and C stay open; if the list holds A and D, UnlockablesNotOwned
    /// becomes just A, and both are still returned.
    /// </summary>
    protected override async Task<List<AvatarPresetWearableMetadata>> ListAsync()
    {
        var shown = await wearables.GetAllAvailableAndOwnedAssetsAsync(false);
        if (rewards == null) return shown;
        var open = (await rewards.FetchAllRewards()).ToHashSet();
        foreach (var claimed in await wearables.GetAllUnlockablesAvailableAsync()) open.Remove(claimed.Guid ?? "");
        // FindAll makes a new list each time, and UserOutfitUiDataProvider compares it by
        // reference, so listing again also makes that provider join its ids again.
        UnlockablesNotOwned = shown.FindAll(piece => piece.Guid != null && open.Contains(piece.Guid));
        return shown;
    }

    protected override string? IdOf(AvatarPresetWearableMetadata piece) => piece.AssetAddress;

    protected override string CategoryOf(AvatarPresetWearableMetadata piece) => piece.Subcategory.ToString();

    /// <summary>
    /// The id doubles as the address of the thumbnail. Hair and facial hair are the only kinds
    /// marked editable.
    /// </summary>
    protected override async Task<OutfitAssetUiData?> LoadAsync(string id, AvatarPresetWearableMetadata piece) => new(
        piece.DisplayName ?? "", id, piece.Domain == CmsAssetDomain.NFT, piece.WarehouseCmsAssetAddress,
        isEditable: piece.Subcategory is WardrobeSubcategory.hair or WardrobeSubcategory.facialHair, await assets.LoadThumbnailAsync(id));
}

/// <inheritdoc cref="INFTPresetOutfitAssetUiDataProvider"/>
public sealed class NFTPresetOutfitAssetUiDataProvider(IAssetsService assets, IAvatarPresetWearableMetadataProvider wearables)
    : PresetOutfitAssetUiDataProvider(assets, wearables), INFTPresetOutfitAssetUiDataProvider
{
    public const string Category = "Purchased";

    /// <summary>
    /// No rewards service is passed to the base class, so its list comes back before any reward is
    /// fetched and UnlockablesNotOwned isn't filled here.
    /// </summary>
    protected override async Task<List<AvatarPresetWearableMetadata>> ListAsync() =>
        (await base.ListAsync()).FindAll(piece => piece.Domain == CmsAssetDomain.NFT);

    protected override string CategoryOf(AvatarPresetWearableMetadata piece) => Category;
}

/// <inheritdoc cref="IUserUnlockablesUiDataProvider"/>
public sealed class UserUnlockablesUiDataProvider(IAssetsService assets, IAvatarPresetWearableMetadataProvider wearables)
    : PresetOutfitAssetUiDataProvider(assets, wearables), IUserUnlockablesUiDataProvider
{
    public const string Category = "Unlockables";

    protected override Task<List<AvatarPresetWearableMetadata>> ListAsync() => Wearables.GetAllUnlockablesAvailableAsync();

    protected override string CategoryOf(AvatarPresetWearableMetadata piece) => Category;
}

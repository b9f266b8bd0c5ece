using Moxaris.Closet;
using Moxaris.Content;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Files;
using Moxaris.Models;

namespace Moxaris.UI.Behaviours;

/// <summary>A bought piece, and what can be designed from it. They are known by the address of the piece.</summary>
/// <param name="templateAsset">Empty when there is none.</param>
[Stored("new item")]
public record struct NewItemAvailableMetadata(AvatarPresetWearableMetadata staticAsset, AvatarUgcWearableTemplateMetadata templateAsset);

public static class NewItemAvailableHelper
{
    /// <summary>The pieces that are kept under this name. None when there is something else.</summary>
    public static List<NewItemAvailableMetadata> DeserializeNewItemAvailableState(string stateName) =>
        ServiceManager.TryGet<MoxarisAppStateManager>()?.GetState<List<NewItemAvailableMetadata>>(stateName) ?? [];
}

/// <summary>Knows which bought pieces the user hasn't been shown yet. Buying happens outside the app.</summary>
public sealed class NewNftAvailabilityService(
    IAvatarPresetWearableMetadataProvider presetWearableMetadataProvider, IAvatarUgcWearableTemplateMetadataProvider ugcWearableTemplateMetadataProvider,
    MoxarisAppStateManager states, IClosetService? closet = null)
{
    // All that were there when the user was last told.
    private List<NewItemAvailableMetadata> bought = [];

    private static HashSet<string?> KnownAddresses =>
        [.. NewItemAvailableHelper.DeserializeNewItemAvailableState(StateNames.OwnedNFTItems).Select(item => item.staticAsset.AssetAddress)];

    /// <summary>All bought pieces, also those without a template. None after a failure.</summary>
    public async Task<List<NewItemAvailableMetadata>> GetAllNftItems()
    {
        try
        {
            var pieces = presetWearableMetadataProvider.GetAllAvailableAndOwnedAssetsAsync(showNonOwnedNfts: false);
            var templates = ugcWearableTemplateMetadataProvider.GetAllAvailableUgcwAssetsMetadataAsync(showNonOwnedNfts: false);
            await Task.WhenAll(pieces, templates);
            return
            [
                .. pieces.Result.Where(piece => piece.Domain == CmsAssetDomain.NFT)
                    .Select(piece => new NewItemAvailableMetadata(piece,
                        templates.Result.Find(template => template.ParentAssetGuids?.Contains(piece.Guid!) == true))),
            ];
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return [];
        }
    }

    public async Task<bool> AreNewItemsAvailable()
    {
        var known = KnownAddresses;
        return (await GetAllNftItems()).Exists(item => !known.Contains(item.staticAsset.AssetAddress));
    }

    /// <summary>Hands the new pieces from which something can be designed to the screen that presents them. False when there are none.</summary>
    public async Task<bool> FindItemsToPresent()
    {
        closet?.Forget();
        var before = bought.Count;
        bought = await GetAllNftItems();
        // It belongs to a later group, so the constructor can't have it.
        if (bought.Count > before && ServiceManager.TryGet<IUgcTemplatesProvider>() is { IsInitialized: true } templates) templates.InitializeAsync().Forget();
        var known = KnownAddresses;
        var items = bought.FindAll(item => !string.IsNullOrEmpty(item.templateAsset.AssetAddress) && !known.Contains(item.staticAsset.AssetAddress));
        if (items.Count > 0) states.SetState(StateNames.NewNFTItems, items);
        return items.Count > 0;
    }

    /// <summary>The user has seen them, for good.</summary>
    public void KeepAsKnown()
    {
        var presented = NewItemAvailableHelper.DeserializeNewItemAvailableState(StateNames.NewNFTItems);
        states.RemoveState(StateNames.NewNFTItems);
        states.SetPermanentState<List<NewItemAvailableMetadata>>(StateNames.OwnedNFTItems,
            [.. NewItemAvailableHelper.DeserializeNewItemAvailableState(StateNames.OwnedNFTItems)
                .Concat(bought).Concat(presented).DistinctBy(item => item.staticAsset.AssetAddress)]);
    }
}

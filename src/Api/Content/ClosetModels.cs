/*
 * Describes a closet's contents and the moves that change them. Reading gives a ClosetItemResponse
 * with separate lists for NFTs, wearables and things. Writing sends a ClosetUpdate, whose entries
 * pair an operation with a ClosetItem or a ClosetUpdateThings. The NFT and wearable classes serve
 * in both directions, so a change to them affects requests and replies alike.
 */
using System.Runtime.Serialization;
using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

public class ClosetItemResponse(
    List<ClosetItemNFT>? nfts = null, List<ClosetItemWearable>? wearables = null, List<ClosetItemThings>? things = null) : ApiModel<ClosetItemResponse>
{
    public List<ClosetItemNFT>? Nfts { get; set; } = nfts;
    public List<ClosetItemWearable>? Wearables { get; set; } = wearables;
    public List<ClosetItemThings>? Things { get; set; } = things;
}

public class ClosetItemNFT(
    string? nftId = null, string? nftSerialNumber = null, string? guid = null, ClosetItemNFT.WalletEnum? wallet = null) : ApiModel<ClosetItemNFT>
{
    public string? NftId { get; set; } = nftId;
    public string? NftSerialNumber { get; set; } = nftSerialNumber;
    public string? Guid { get; set; } = guid;
    public WalletEnum? Wallet { get; set; } = wallet;
    /// <summary>
    /// Callers can read this but not set it, so it stays null on an NFT built for a ClosetUpdate.
    /// </summary>
    public decimal? Updated { get; private set; }

    public enum WalletEnum
    {
        [EnumMember(Value = "flow")] Flow = 1,
    }
}

public class ClosetItemWearable(
    string? wearableId = null, string? fullAssetName = null, string? createdBy = null) : ApiModel<ClosetItemWearable>
{
    public decimal? Updated { get; private set; }
    /// <summary>
    /// Text here, while Asset.WearableId is a nullable decimal; comparing the two needs a
    /// conversion.
    /// </summary>
    public string? WearableId { get; set; } = wearableId;
    public string? FullAssetName { get; set; } = fullAssetName;
    public string? CreatedBy { get; set; } = createdBy;
}

public class ClosetItemThings(
    string? thingId = null, string? latestVersionId = null, string? latestMatchingVersionId = null) : ApiModel<ClosetItemThings>
{
    public string? ThingId { get; set; } = thingId;
    public string? LatestVersionId { get; set; } = latestVersionId;
    public string? LatestMatchingVersionId { get; set; } = latestMatchingVersionId;
}

public class ClosetUpdate(List<ClosetUpdateClosetUpdates>? closetUpdates = null) : ApiModel<ClosetUpdate>
{
    public List<ClosetUpdateClosetUpdates>? ClosetUpdates { get; set; } = closetUpdates;
}

/// <summary>Moves one item or one thing into the closet or out of it.</summary>
public class ClosetUpdateClosetUpdates(
    ClosetUpdateClosetUpdates.OpEnum? op = null, ClosetItem? item = null, ClosetUpdateThings? things = null) : ApiModel<ClosetUpdateClosetUpdates>
{
    /// <summary>
    /// Gives the direction: Deposit puts in, Withdraw takes out. It has no default, so a caller
    /// that leaves it out sends a move with no direction.
    /// </summary>
    public OpEnum? Op { get; set; } = op;
    /// <summary>
    /// For an NFT or a wearable; a thing goes into Things instead.
    /// </summary>
    public ClosetItem? Item { get; set; } = item;
    public ClosetUpdateThings? Things { get; set; } = things;

    public enum OpEnum
    {
        [EnumMember(Value = "deposit")] Deposit = 1,
        [EnumMember(Value = "withdraw")] Withdraw,
    }
}

public class ClosetItem(ClosetItemNFT? nfts = null, ClosetItemWearable? wearables = null) : ApiModel<ClosetItem>
{
    /// <summary>
    /// Holds a single NFT despite the plural name, unlike the list of the same name in
    /// ClosetItemResponse.
    /// </summary>
    public ClosetItemNFT? Nfts { get; set; } = nfts;
    public ClosetItemWearable? Wearables { get; set; } = wearables;
}

/// <summary>
/// Names a thing by its id alone, without the version ids that ClosetItemThings reports.
/// </summary>
public class ClosetUpdateThings(string? thingId = null) : ApiModel<ClosetUpdateThings>
{
    public string? ThingId { get; set; } = thingId;
}

using Moxaris.Models;
using Newtonsoft.Json;

namespace Moxaris.Components.Animations.Model;

public enum AnimationType { Moxari = 0, Doll = 1, Camera = 2 }

/// <summary>Animations of the avatar, a doll and the camera that play together. The lists run beside each other.</summary>
[JsonConverter(typeof(ContentRecordConverter))]
public sealed record AnimationCollectionMetadata(
    [Column("collection")] string? Collection,
    [Column("asset_name_from_link")] string[]? AssetName,
    [Column("animation_type_from_link")] AnimationType[]? AnimationType,
    [Column("asset_address_from_link")] string[]? AssetAddress,
    [Column("asset_addresses_in_use")] string? AssetAddressesInUse,
    [Column("order_montagenum_from_link")] int[]? MontageNumber,
    [Column("cms_tags_from_link")] string[]? CmsTags,
    [Column("thumbnailassetid")] string[]? ThumbnailAssetID,
    [Column("thumbnailfullname")] string? ThumbnailFullName,
    [Column("guid", "Guid")] string? Guid,
    [Column("final_usage")] string? FinalUsage,
    [Column("order_", "Order")] int Order,
    [Column("snaptoground")] string[]? SnapToGround);

/// <summary>Collections that somebody made without the tables.</summary>
public sealed class LocalAnimationCollections : DataAsset
{
    public List<AnimationCollectionMetadata> CollectionMetadata { get; set; } = [];
}

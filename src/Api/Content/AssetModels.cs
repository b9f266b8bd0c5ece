/*
 * Carries one catalogue asset in three shapes: Asset as the back end returns it, AssetCreate as
 * the body of CreateAsset and AssetUpdate as the body of UpdateAsset. They share the descriptive
 * properties and differ in identity: Asset exposes a Guid that callers can only read, AssetCreate
 * has none and AssetUpdate takes one through Required. Optional constructor parameters flow into
 * the properties through their initializers. No shape inherits from another, so a property meant
 * for all three has to be added to each by hand.
 */
using System.Runtime.Serialization;
using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

/// <summary>
/// The parameters are optional, so new Asset() compiles, but a null assetName then reaches
/// Required.
/// </summary>
public class Asset(
    string? assetName = null, string? displayName = null, string? collectionId = null, decimal? partnerCollectionId = null,
    string? collectionName = null, string? collectionDescription = null, decimal? editionId = null, string? editionName = null,
    string? editionDescription = null, string? editionStatus = null, decimal? wearableId = null, string? celebrity = null,
    string? designSlot = null, string? publisher = null, string? trademark = null, decimal? editionPublishTime = null,
    decimal? partnerEditionId = null, decimal? seriesId = null, decimal? partnerSeriesId = null, string? seriesName = null,
    string? seriesDescription = null, bool? available = null, string? rarity = null, string? category = null, List<string>? tags = null,
    string? locationAt = null, string? description = null, decimal? price = null, Asset.GenderEnum? gender = null,
    string? iconThumbnailUrl = null) : ApiModel<Asset>
{
    /// <summary>
    /// The private setter keeps calling code from assigning an identity. To change this asset, copy
    /// the value into AssetUpdate.Guid.
    /// </summary>
    public string? Guid { get; private set; }
    /// <summary>
    /// A nullable number rather than a date type; it has no constructor parameter and starts as
    /// null.
    /// </summary>
    public decimal? Created { get; private set; }
    public decimal? LastModified { get; private set; }
    /// <summary>
    /// Required turns the nullable parameter into a non-nullable property. It runs at construction,
    /// so a later assignment through the setter does not pass through it.
    /// </summary>
    public string AssetName { get; set; } = Required(assetName);
    public string? DisplayName { get; set; } = displayName;
    /// <summary>
    /// Text here, although GetAssetsByFilter takes its collectionId as a decimal, so passing a
    /// value from one to the other needs a conversion.
    /// </summary>
    public string? CollectionId { get; set; } = collectionId;
    public decimal? PartnerCollectionId { get; set; } = partnerCollectionId;
    public string? CollectionName { get; set; } = collectionName;
    public string? CollectionDescription { get; set; } = collectionDescription;
    public decimal? EditionId { get; set; } = editionId;
    public string? EditionName { get; set; } = editionName;
    public string? EditionDescription { get; set; } = editionDescription;
    public string? EditionStatus { get; set; } = editionStatus;
    public decimal? WearableId { get; set; } = wearableId;
    public string? Celebrity { get; set; } = celebrity;
    public string? DesignSlot { get; set; } = designSlot;
    public string? Publisher { get; set; } = publisher;
    public string? Trademark { get; set; } = trademark;
    public decimal? EditionPublishTime { get; set; } = editionPublishTime;
    public decimal? PartnerEditionId { get; set; } = partnerEditionId;
    public decimal? SeriesId { get; set; } = seriesId;
    public decimal? PartnerSeriesId { get; set; } = partnerSeriesId;
    public string? SeriesName { get; set; } = seriesName;
    public string? SeriesDescription { get; set; } = seriesDescription;
    /// <summary>
    /// Null is distinct from false: it says that no value was given.
    /// </summary>
    public bool? Available { get; set; } = available;
    public string? Rarity { get; set; } = rarity;
    public string? Category { get; set; } = category;
    /// <summary>
    /// Keeps the list that was passed in without copying it, so a later change to the caller's list
    /// shows here too.
    /// </summary>
    public List<string>? Tags { get; set; } = tags;
    public string? LocationAt { get; set; } = locationAt;
    public string? Description { get; set; } = description;
    public decimal? Price { get; set; } = price;
    public GenderEnum? Gender { get; set; } = gender;
    public string? IconThumbnailUrl { get; set; } = iconThumbnailUrl;

    /// <summary>
    /// A different type from AssetCreate.GenderEnum and AssetUpdate.GenderEnum, although the
    /// members agree. Copying a value between shapes takes a cast: Asset.GenderEnum.Female is 2,
    /// and 2 is Female in the other two as well.
    /// </summary>
    public enum GenderEnum
    {
        /// <summary>
        /// Counting starts at 1, so Female is 2, Unisex is 3 and the default value 0 has no name.
        /// The EnumMember text is what a converter that honours the attribute writes in place of
        /// the C# name.
        /// </summary>
        [EnumMember(Value = "male")] Male = 1,
        [EnumMember(Value = "female")] Female,
        [EnumMember(Value = "unisex")] Unisex,
    }
}

/// <summary>
/// Takes the same parameters in the same order as Asset, but offers no Guid, Created or
/// LastModified. CreateAsset returns an Asset, and those are read from there.
/// </summary>
public class AssetCreate(
    string? assetName = null, string? displayName = null, string? collectionId = null, decimal? partnerCollectionId = null,
    string? collectionName = null, string? collectionDescription = null, decimal? editionId = null, string? editionName = null,
    string? editionDescription = null, string? editionStatus = null, decimal? wearableId = null, string? celebrity = null,
    string? designSlot = null, string? publisher = null, string? trademark = null, decimal? editionPublishTime = null,
    decimal? partnerEditionId = null, decimal? seriesId = null, decimal? partnerSeriesId = null, string? seriesName = null,
    string? seriesDescription = null, bool? available = null, string? rarity = null, string? category = null, List<string>? tags = null,
    string? locationAt = null, string? description = null, decimal? price = null, AssetCreate.GenderEnum? gender = null,
    string? iconThumbnailUrl = null) : ApiModel<AssetCreate>
{
    public string AssetName { get; set; } = Required(assetName);
    public string? DisplayName { get; set; } = displayName;
    public string? CollectionId { get; set; } = collectionId;
    public decimal? PartnerCollectionId { get; set; } = partnerCollectionId;
    public string? CollectionName { get; set; } = collectionName;
    public string? CollectionDescription { get; set; } = collectionDescription;
    public decimal? EditionId { get; set; } = editionId;
    public string? EditionName { get; set; } = editionName;
    public string? EditionDescription { get; set; } = editionDescription;
    public string? EditionStatus { get; set; } = editionStatus;
    public decimal? WearableId { get; set; } = wearableId;
    public string? Celebrity { get; set; } = celebrity;
    public string? DesignSlot { get; set; } = designSlot;
    public string? Publisher { get; set; } = publisher;
    public string? Trademark { get; set; } = trademark;
    public decimal? EditionPublishTime { get; set; } = editionPublishTime;
    public decimal? PartnerEditionId { get; set; } = partnerEditionId;
    public decimal? SeriesId { get; set; } = seriesId;
    public decimal? PartnerSeriesId { get; set; } = partnerSeriesId;
    public string? SeriesName { get; set; } = seriesName;
    public string? SeriesDescription { get; set; } = seriesDescription;
    public bool? Available { get; set; } = available;
    public string? Rarity { get; set; } = rarity;
    public string? Category { get; set; } = category;
    /// <summary>
    /// Filling this from an existing asset's Tags leaves both objects with one list; pass a new
    /// list if they are to change separately.
    /// </summary>
    public List<string>? Tags { get; set; } = tags;
    public string? LocationAt { get; set; } = locationAt;
    public string? Description { get; set; } = description;
    public decimal? Price { get; set; } = price;
    public GenderEnum? Gender { get; set; } = gender;
    public string? IconThumbnailUrl { get; set; } = iconThumbnailUrl;

    public enum GenderEnum
    {
        /// <summary>
        /// Keep the numbers equal to those in Asset.GenderEnum. Casts go by number, so a member
        /// inserted before Unisex in one enum would give 3 another meaning there.
        /// </summary>
        [EnumMember(Value = "male")] Male = 1,
        [EnumMember(Value = "female")] Female,
        [EnumMember(Value = "unisex")] Unisex,
    }
}

/// <summary>
/// Here guid comes first, which shifts the other parameters by one. With the arguments "a", "b",
/// AssetCreate sets AssetName to "a" and DisplayName to "b", while AssetUpdate sets Guid to "a" and
/// AssetName to "b". Both compile, so named arguments are the surer choice.
/// </summary>
public class AssetUpdate(
    string? guid = null, string? assetName = null, string? displayName = null, string? collectionId = null,
    decimal? partnerCollectionId = null, string? collectionName = null, string? collectionDescription = null, decimal? editionId = null,
    string? editionName = null, string? editionDescription = null, string? editionStatus = null, decimal? wearableId = null,
    string? celebrity = null, string? designSlot = null, string? publisher = null, string? trademark = null,
    decimal? editionPublishTime = null, decimal? partnerEditionId = null, decimal? seriesId = null, decimal? partnerSeriesId = null,
    string? seriesName = null, string? seriesDescription = null, bool? available = null, string? rarity = null, string? category = null,
    List<string>? tags = null, string? locationAt = null, string? description = null, decimal? price = null,
    AssetUpdate.GenderEnum? gender = null, string? iconThumbnailUrl = null) : ApiModel<AssetUpdate>
{
    /// <summary>
    /// Names the asset to change, since the route PUT /asset has no placeholder for it. AssetName,
    /// mandatory in the other two shapes, may be null in this one.
    /// </summary>
    public string Guid { get; set; } = Required(guid);
    public string? AssetName { get; set; } = assetName;
    public string? DisplayName { get; set; } = displayName;
    public string? CollectionId { get; set; } = collectionId;
    public decimal? PartnerCollectionId { get; set; } = partnerCollectionId;
    public string? CollectionName { get; set; } = collectionName;
    public string? CollectionDescription { get; set; } = collectionDescription;
    public decimal? EditionId { get; set; } = editionId;
    public string? EditionName { get; set; } = editionName;
    public string? EditionDescription { get; set; } = editionDescription;
    public string? EditionStatus { get; set; } = editionStatus;
    public decimal? WearableId { get; set; } = wearableId;
    public string? Celebrity { get; set; } = celebrity;
    public string? DesignSlot { get; set; } = designSlot;
    public string? Publisher { get; set; } = publisher;
    public string? Trademark { get; set; } = trademark;
    public decimal? EditionPublishTime { get; set; } = editionPublishTime;
    public decimal? PartnerEditionId { get; set; } = partnerEditionId;
    public decimal? SeriesId { get; set; } = seriesId;
    public decimal? PartnerSeriesId { get; set; } = partnerSeriesId;
    public string? SeriesName { get; set; } = seriesName;
    public string? SeriesDescription { get; set; } = seriesDescription;
    public bool? Available { get; set; } = available;
    public string? Rarity { get; set; } = rarity;
    public string? Category { get; set; } = category;
    public List<string>? Tags { get; set; } = tags;
    public string? LocationAt { get; set; } = locationAt;
    public string? Description { get; set; } = description;
    public decimal? Price { get; set; } = price;
    public GenderEnum? Gender { get; set; } = gender;
    public string? IconThumbnailUrl { get; set; } = iconThumbnailUrl;

    public enum GenderEnum
    {
        /// <summary>
        /// Avatar.GenderEnum also runs from 1 to 3, but its 3 is Nonbinary and not Unisex, so
        /// convert between avatar and asset genders by name, not by cast.
        /// </summary>
        [EnumMember(Value = "male")] Male = 1,
        [EnumMember(Value = "female")] Female,
        [EnumMember(Value = "unisex")] Unisex,
    }
}

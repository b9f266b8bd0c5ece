/*
 * Describes the arguments of the graph operations as classes with public fields, which Json.NET
 * reads and writes under their own names, so renaming a field changes the request. Most searches
 * nest a BaseSearchInput for paging beside optional filters and a sort order, while the airdrop
 * and drop searches hold their cursor and page size directly. A nullable field left alone is null,
 * but a plain number or enumeration left alone is 0 or the member numbered 0. The enumerations
 * serve the answer types as well, so a change to one can affect both directions.
 */
using System.ComponentModel.DataAnnotations;
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;

namespace Moxaris.Api.Graph;

/// <summary>What operations take, and the enumerations. What the back end can't do without is marked; nothing here checks it.</summary>
public static partial class ConsumerTypes
{
    public class GetUserProfile { public string? prefUsername, sub; }
    public class UpsertUserProfileInput
    {
        /// <summary>
        /// Required belongs to idempotencyKey alone, as the declaration before it ends at the
        /// semicolon. By convention such a key is new for each action and repeated on a retry; the
        /// caller has to supply it.
        /// </summary>
        public string? bio, partnerID, email, firstName, flowAddress; [Required] public string? idempotencyKey;
        public string? lastName, legalFirstName, legalLastName, phoneNumber, prefUsername; public bool? setDollName;
        /// <summary>
        /// The social names are nested here but flat in UserProfile, so taking them over from a
        /// profile means copying field by field.
        /// </summary>
        public SocialAccounts? socialAccounts; public string? sub;
    }
    public class SocialAccounts { public string? depop, instagram, tiktok, twitter; }
    /// <summary>
    /// The @ only lets a C# keyword serve as a name: the field is called base, and is written so in
    /// JSON.
    /// </summary>
    public class SearchNfTsInput { [Required] public BaseSearchInput? @base; public NftFilters? filters; public NftSortType? sortBy; }
    public class BaseSearchInput { [Required] public PaginationInput? pagination; }
    public class PaginationInput
    {
        /// <summary>
        /// Neither direction nor limit can show that it was forgotten: an unset direction is LEFT,
        /// the member numbered 0, and an unset limit is 0. The cursor is untyped, like leftCursor
        /// and rightCursor in the answers' Pagination.
        /// </summary>
        [Required] public object? cursor; [Required] public CursorDirection direction; [Required] public int limit;
    }
    public class NftFilters
    {
        /// <summary>
        /// The flow id lists have nullable elements here, while AirdropFilters and
        /// NftListingsFilters take byEditionFlowIDs as a List of plain int. One list can't be
        /// passed to both; it has to be converted.
        /// </summary>
        public List<int?>? byEditionFlowIDs, byFlowID; public List<string>? byID; public NftStatus? byNFTStatus;
        public List<string>? byOwnerPartnerID, byOwnerFlowAddress;
    }
    public class SearchExperiencesInput { [Required] public BaseSearchInput? @base; public ExperienceFilters? filters; }
    public class ExperienceFilters
    {
        /// <summary>
        /// The statuses are those of builds, not ExperienceStatus, whose names differ.
        /// </summary>
        public List<string>? byExperienceIDs, byOwnerIDs; public List<ExperienceBuildStatus?>? byStatuses; public bool? withBuilds;
    }
    public class SearchLocationsInput { [Required] public BaseSearchInput? @base; public LocationFilters? filters; }
    public class LocationFilters { public string? byClientID; public List<string>? byIDs; }
    /// <summary>
    /// Has no BaseSearchInput and so no cursor: limit is the only bound on the count. Required
    /// applies to both limit and radius, as they share one declaration, and either one is 0 when
    /// not set.
    /// </summary>
    public class SearchLocationExperiencesInput { public CoordinatesInput? currentLocation; [Required] public int limit, radius; }
    /// <summary>
    /// Coordinates left unset are 0 and 0, which is also a real place, so a missing position can't
    /// be told from that one.
    /// </summary>
    public class CoordinatesInput { [Required] public double latitude, longitude; }
    public class SearchExperienceBuildsInput { [Required] public BaseSearchInput? @base; public ExperienceBuildsFilters? filters; }
    public class ExperienceBuildsFilters
    {
        public ExperienceBuildStatus? byBuildStatus; public string? byExperienceID; public List<string>? byIDs;
        /// <summary>
        /// Has three states: null leaves the filter unset, which differs from false.
        /// </summary>
        public bool? byStoredInS3;
    }
    /// <summary>
    /// The status is plain text, so the compiler doesn't hold it to ExperienceBuildStatus, the type
    /// that Build.status is read into.
    /// </summary>
    public class UpsertExperienceBuildInput { public string? description, id, status; }
    public class RegisterLocationInput { [Required] public CoordinatesInput? coordinates; [Required] public string? name; }
    public class DeleteLocationInput { [Required] public string? locationId; }
    public class AirdropFilters
    {
        public AirdropStatus? byAirdropStatus; public List<int>? byEditionFlowIDs; public List<string>? byIDs;
        public List<int>? byNFTFlowIDs; public string? byOwnerAddress, byReceiverAddress;
    }
    /// <summary>
    /// This and the next four inputs have the same shape but are separate types, one for each
    /// operation, so one can't be passed in place of another. Their answers each hold a signature.
    /// </summary>
    public class AuthorizeAirdropClaimInput { [Required] public string? signable; }
    public class AuthorizeBuyItemInput { [Required] public string? signable; }
    public class AuthorizeCancelNftListingInput { [Required] public string? signable; }
    public class AuthorizeReservationInput { [Required] public string? signable; }
    public class AuthorizeSellItemInput { [Required] public string? signable; }
    /// <summary>
    /// Takes the resourceFlowID of an NFTListing, not its text id or its nftFlowID. Left unset it
    /// is 0.
    /// </summary>
    public class CancelNftListingInput { [Required] public string? idempotencyKey; [Required] public int resourceFlowID; }
    public class CleanUpDeletedUserProfileInput { public string? sub; }
    public class CollectionFilters { public List<string>? byCollectionIDs, byCreatorIDs; public List<int>? byFlowIDs; }
    /// <summary>
    /// The names are singular, but both fields are lists.
    /// </summary>
    public class DropEditionFilters { public List<string>? byCollectionID, byID; }
    public class DropFilters
    {
        public string? byCreatorID; public List<DropStatus>? byDropStatuses; public List<string>? byID;
        public List<PlatformStatus>? byPlatformStatuses; public List<string>? notIDs;
    }
    public class MarketplaceEditionFilters
    {
        /// <summary>
        /// Slots, genres, rarities and types are lists of text, although enumerations for them
        /// stand below. ToString on a member gives its name, for example EDITION_RARITY_RARE.
        /// </summary>
        public List<int?>? byCollectionFlowIDs; public List<string>? byDesignSlots, byIDs, byOneOfGenres, byRarities, byTypes;
    }
    public class NftListingsFilters
    {
        public List<int>? byEditionFlowIDs; public List<string>? byEditionIDs, byIDs; public List<int?>? byNFTFlowIDs;
        /// <summary>
        /// One seller can be asked for, but several can be named in notSellerAddresses, which is a
        /// list.
        /// </summary>
        public string? bySellerAddress; public bool? isNotDeleted; public List<string>? notSellerAddresses;
    }
    public class RegisterExperienceInput { public string? description; [Required] public string? name; }
    public class ReserveAirdropInput { [Required] public int editionFlowID; [Required] public string? idempotencyKey; }
    public class ReserveNftInput { [Required] public int editionFlowID; [Required] public string? idempotencyKey; }
    public class SearchAirdropsInput
    {
        /// <summary>
        /// Pages with a cursor and a size of its own, and no direction. The answer's PageInfo has
        /// the matching single nextCursor.
        /// </summary>
        public object? cursor; public AirdropFilters? filters; public int? pageSize; public AirdropSortType? sortBy;
    }
    public class SearchCollectionsInput { public CollectionFilters? filters; }
    public class SearchDropEditionsInput { public DropEditionFilters? filters; }
    public class SearchDropsInput { public object? cursor; public DropFilters? filters; public int? pageSize; public DropSortType? sortBy; }
    public class SearchEditionsFilters { public string? byCreatorID; public List<int>? byFlowIDs; public SaleStatus? bySaleStatus; }
    public class SearchEditionsInput
    {
        [Required] public BaseSearchInput? @base; public SearchEditionsFilters? filters; public bool? isSaleStatsRequired;
    }
    public class SearchMarketplaceEditionsInput
    {
        [Required] public BaseSearchInput? @base; public MarketplaceEditionFilters? filters; public MarketplaceEditionSortType? sortBy;
    }
    public class SearchNftListingsInput
    {
        [Required] public BaseSearchInput? @base; public NftListingsFilters? filters; public NftListingsSortType? sortBy;
    }
    public class SearchQueuesInput { [Required] public string? typeId, typeName; }
    /// <summary>
    /// Only the id is marked as required; the name, which RegisterExperienceInput requires, is
    /// optional for an update.
    /// </summary>
    public class UpdateExperienceInput { public string? description; [Required] public string? id; public string? name; }
    public class UpdateReservationInput
    {
        /// <summary>
        /// The edition's flow id is text here but an int in ReserveNftInput, so 42 there has to
        /// become "42" here. The NFT's flow id stays an int.
        /// </summary>
        [Required] public string? editionFlowID; [Required] public int nftFlowID; [Required] public string? transactionID, userSub;
    }
    public class UploadExperienceInput { [Required] public string? id; }
    public class UpsertCreatorInput { public string? businessEmail, businessName; [Required] public string? userID; }
    public class UpsertCreatorsInput { public List<UpsertCreatorInput>? upsertCreators; }

    /// <summary>
    /// StringEnumConverter writes a member's name, not its number, so members can be reordered
    /// without changing the JSON, but not renamed. When reading, it throws on a name that isn't
    /// listed.
    /// </summary>
    [JsonConverter(typeof(StringEnumConverter))] public enum AirdropSortType { CREATED_AT_ASC, CREATED_AT_DESC }
    [JsonConverter(typeof(StringEnumConverter))] public enum AirdropStatus { ACTIVE, ALL, CLAIMABLE, DELETED }
    /// <summary>
    /// NIL is 1 and ENVIRONMENT is 0, so a CollectionImage whose type was never filled in says
    /// ENVIRONMENT, not NIL.
    /// </summary>
    [JsonConverter(typeof(StringEnumConverter))] public enum CollectionImageType { ENVIRONMENT, NIL }
    [JsonConverter(typeof(StringEnumConverter))] public enum CursorDirection { LEFT, RIGHT }
    [JsonConverter(typeof(StringEnumConverter))] public enum DropSortType { CREATED_AT_ASC, CREATED_AT_DESC, START_TIME_ASC, START_TIME_DESC }
    [JsonConverter(typeof(StringEnumConverter))] public enum DropStatus { ALL, CURRENT, FEATURED, RETIRED, UPCOMING }
    /// <summary>
    /// NIL stands in alphabetical order and is number 10; the default value is the bracelet.
    /// EditionMetadata keeps the slot nullable, so there a missing slot is null.
    /// </summary>
    [JsonConverter(typeof(StringEnumConverter))] public enum EditionDesignSlot
    {
        EDITION_DESIGN_SLOT_BRACELET, EDITION_DESIGN_SLOT_DRESS, EDITION_DESIGN_SLOT_EARRINGS, EDITION_DESIGN_SLOT_GLASSES,
        EDITION_DESIGN_SLOT_HAT, EDITION_DESIGN_SLOT_HELMET, EDITION_DESIGN_SLOT_HOODIE, EDITION_DESIGN_SLOT_JACKET,
        EDITION_DESIGN_SLOT_MASK, EDITION_DESIGN_SLOT_NECKLACE, EDITION_DESIGN_SLOT_NIL, EDITION_DESIGN_SLOT_PANTS,
        EDITION_DESIGN_SLOT_RING, EDITION_DESIGN_SLOT_SANDALS, EDITION_DESIGN_SLOT_SHIRT, EDITION_DESIGN_SLOT_SHOES,
        EDITION_DESIGN_SLOT_SHORTS, EDITION_DESIGN_SLOT_SKIRT, EDITION_DESIGN_SLOT_WATCH,
    }
    [JsonConverter(typeof(StringEnumConverter))] public enum EditionGenre
    {
        EDITION_GENRE_MUSICAL_ARTIST, EDITION_GENRE_NIL, EDITION_GENRE_VIDEO_GAME,
    }
    /// <summary>
    /// The member numbered 0 is CONTAINER, so an EditionImage without a type reads as that.
    /// </summary>
    [JsonConverter(typeof(StringEnumConverter))] public enum EditionImageType
    {
        EDITION_IMAGE_TYPE_CONTAINER, EDITION_IMAGE_TYPE_HERO, EDITION_IMAGE_TYPE_MANNEQUIN_FULL, EDITION_IMAGE_TYPE_MANNEQUIN_ZOOM,
        EDITION_IMAGE_TYPE_NIL, EDITION_IMAGE_TYPE_WEARABLE,
    }
    [JsonConverter(typeof(StringEnumConverter))] public enum EditionRarity
    {
        EDITION_RARITY_COMMON, EDITION_RARITY_EPIC, EDITION_RARITY_LEGENDARY, EDITION_RARITY_NIL, EDITION_RARITY_RARE,
        EDITION_RARITY_STANDARD, EDITION_RARITY_UNIQUE,
    }
    [JsonConverter(typeof(StringEnumConverter))] public enum EditionType
    {
        EDITION_TYPE_AVATAR_NIL, EDITION_TYPE_AVATAR_STATUE, EDITION_TYPE_AVATAR_WEARABLE,
    }
    /// <summary>
    /// Here NIL is number 0, so an EditionVideo without a type does read as NIL.
    /// </summary>
    [JsonConverter(typeof(StringEnumConverter))] public enum EditionVideoType { EDITION_VIDEO_TYPE_NIL, EDITION_VIDEO_TYPE_UNBOXING }
    /// <summary>
    /// UNDERREVIEW is one word here and UNDER_REVIEW in ExperienceStatus. The names go into the
    /// JSON as they stand, so neither can be used for the other.
    /// </summary>
    [JsonConverter(typeof(StringEnumConverter))] public enum ExperienceBuildStatus { ALL, APPROVED, CANCELLED, PUBLISHED, REJECTED, UNDERREVIEW }
    [JsonConverter(typeof(StringEnumConverter))] public enum ExperienceStatus { ALL, PUBLISHED, UNDER_REVIEW }
    /// <summary>
    /// The serial number can only be sorted upwards here, and under another name than in
    /// NftSortType, which has SERIAL_NUMBER_ASC and SERIAL_NUMBER_DESC.
    /// </summary>
    [JsonConverter(typeof(StringEnumConverter))] public enum MarketplaceEditionSortType
    {
        CREATED_AT_ASC, CREATED_AT_DESC, NEWEST_NFT_LISTING_ASC, NEWEST_NFT_LISTING_DESC, NFT_SERIAL_NUMBER_ASC, PRICE_ASC,
        PRICE_DESC, UPDATED_AT_ASC, UPDATED_AT_DESC,
    }
    [JsonConverter(typeof(StringEnumConverter))] public enum NftListingsSortType
    {
        CREATED_AT_ASC, CREATED_AT_DESC, PRICE_ASC, PRICE_DESC, UPDATED_AT_ASC, UPDATED_AT_DESC,
    }
    [JsonConverter(typeof(StringEnumConverter))] public enum NftSortType
    {
        CREATED_AT_ASC, CREATED_AT_DESC, PRICE_ASC, PRICE_DESC, SERIAL_NUMBER_ASC, SERIAL_NUMBER_DESC, UPDATED_AT_ASC,
        UPDATED_AT_DESC,
    }
    [JsonConverter(typeof(StringEnumConverter))] public enum NftStatus { ACTIVE, ALL, BURNED }
    [JsonConverter(typeof(StringEnumConverter))] public enum PlatformStatus { ALL, DRAFT, PUBLISHED }
    [JsonConverter(typeof(StringEnumConverter))] public enum SaleStatus { ALL, CREATED, FOR_SALE, SOLD_OUT }
}

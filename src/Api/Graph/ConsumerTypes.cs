/*
 * Models the objects in the graph answers as classes with public fields, filled by name, so the
 * odd spellings have to stay. The wrappers in Answers.cs each hold one of these types, and the
 * types nest, as an NFT holds an Edition, which holds a Collection. GraphQL returns only the
 * fields a query asks for, so null can mean that a field wasn't requested as well as that it has
 * no value. Plain int, double, bool and enumeration fields can't show this: they stay 0, false or
 * the member numbered 0.
 */
namespace Moxaris.Api.Graph;

/// <summary>
/// The schema of the consumer back end, names and spellings included. Here is what it answers; a value of no known type is an
/// object, which nothing interprets. ConsumerTypes.Inputs.cs has what it is asked with.
/// </summary>
public static partial class ConsumerTypes
{
    public class UserProfile
    {
        /// <summary>
        /// Under Json.NET's default settings, text that looks like a date becomes a DateTime in an
        /// object field, and a whole number a long. Check the type before casting.
        /// </summary>
        public string? bio; public object? createdAt;
        /// <summary>
        /// Spelled firstname and lastname here, but firstName and lastName in UserPublicProfile and
        /// UpsertUserProfileInput. Mind this when copying between them.
        /// </summary>
        public string? partnerID, depop, dollName, email, firstname, flowAddress, moxarisID, id, instagram, lastname;
        public string? legalFirstName, legalLastName, phoneNumber, prefUsername, profileImageUrl, tiktok, twitter, username;
    }
    /// <summary>
    /// Not a subset of UserProfile: it adds creator and sub, so neither type can stand in for the
    /// other.
    /// </summary>
    public class UserPublicProfile
    {
        public string? bio; public object? createdAt; public Creator? creator;
        public string? firstName, flowAddress, id, instagram, lastName, prefUsername, profileImageUrl, sub, tiktok, twitter;
    }
    /// <summary>
    /// These names use underscores, unlike the other types, and match the JSON only as they are.
    /// </summary>
    public class Creator { public string? id, name, owner_id, owner_sub_id, pref_username; }
    public class SearchNFTsResponse { public int? count; public List<NFT>? nfts; public Pagination? pagination; }
    /// <summary>
    /// An NFT has a text id and a numeric flowID, and NftFilters takes them in separate lists, byID
    /// and byFlowID.
    /// </summary>
    public class NFT
    {
        public Edition? edition; public int editionFlowID, flowID; public string? id; public NFTOwner? owner;
        public string? ownerAddress; public object? price; public int serialNumber;
    }
    public class NFTOwner { public string? partnerID, flowAddress, moxarisID, id, prefUsername, profileImageUrl, username; }
    /// <summary>
    /// Holds a cursor for each side, in line with CursorDirection's LEFT and RIGHT. PageInfo has
    /// only the next one.
    /// </summary>
    public class Pagination { public object? leftCursor, rightCursor; }
    public class PageInfo { public object? nextCursor; }
    public class Edition
    {
        /// <summary>
        /// The ids stand beside the nested objects, so a query that asks for creatorID alone leaves
        /// creator null while the id is filled.
        /// </summary>
        public Collection? collection; public int collectionFlowID; public Creator? creator; public string? creatorID, dropEditionID;
        public int flowID; public string? id; public EditionMetadata? metadata; public string? name, platformStatus;
        /// <summary>
        /// False when not requested, so retired is only meaningful if the query asked for it. The
        /// size is nullable and does show its absence.
        /// </summary>
        public bool retired; public EditionSalesStats? salesStats; public int? size;
    }
    public class EditionMetadata
    {
        /// <summary>
        /// Slot, rarity and type are nullable, so null (nothing received) stays apart from the NIL
        /// members (received as such).
        /// </summary>
        public string? artist, avatarWearableSKU, celebrity, description; public EditionDesignSlot? designSlot;
        public List<string>? genres; public List<EditionImage>? images; public bool? isAllowedInUsersCountry;
        public string? publisher; public EditionRarity? rarity; public bool? remixRights, sellRemixRights, sellRights;
        public string? trademark; public EditionType? type; public List<EditionVideo>? videos;
    }
    public class EditionImage { public EditionImageType type; public string? url; }
    public class EditionVideo { public EditionVideoType type; public object? url; public int? videoLength; }
    /// <summary>
    /// The prices are untyped while the counts are ints, where 0 can mean none or not requested.
    /// </summary>
    public class EditionSalesStats { public object? maxPrice, minPrice; public int numForClaim, numForSale; public object? startTime; }
    public class Collection
    {
        public Creator? creator; public string? creatorID; public int editionsActive, flowID; public string? id;
        public CollectionMetadata? metadata; public string? name; public bool open; public string? platformStatus;
        public Series? series; public int seriesFlowID;
    }
    public class CollectionMetadata { public string? description; public List<CollectionImage>? images; }
    public class CollectionImage { public CollectionImageType type; public string? url; }
    public class Series { public bool active; public int collectionsOpen, flowID; public string? id, name; }
    public class SearchExperiencesResponse { public List<Experience>? experiences; public Pagination? pagination; }
    public class Experience
    {
        /// <summary>
        /// An Experience can carry clientSecret and devClientSecret, so don't write the whole
        /// object to a log.
        /// </summary>
        public string? appClientId; public List<Build>? builds; public string? clientSecret; public object? createdAt;
        /// <summary>
        /// This pagination is the experience's own, apart from the one in SearchExperiencesResponse
        /// that pages the experiences.
        /// </summary>
        public string? description, devClientSecret, id, name, ownerId; public Pagination? pagination; public object? updatedAt;
        public string? version;
    }
    /// <summary>
    /// Refers to its experience by id only; BuildExperience pairs the two objects where both are
    /// wanted.
    /// </summary>
    public class Build
    {
        public object? createdAt; public string? description, experienceId, id, reviewerId, s3Url;
        public ExperienceBuildStatus? status; public object? updatedAt;
    }
    public class SearchExperienceBuildsResponse { public List<BuildExperience>? builds; public Pagination? pagination; }
    public class BuildExperience { public Build? build; public Experience? experience; }
    public class UpsertExperienceBuildResponse { public Build? build; public string? presignedUrl; }
    /// <summary>
    /// Has no Pagination, although SearchLocationsInput asks for one, so this answer yields no
    /// cursor for a further page.
    /// </summary>
    public class SearchLocationsResponse { public List<Location>? locations; }
    public class Location
    {
        public CoordinatesType? coordinates; public object? createdAt; public string? id, name; public object? updatedAt;
    }
    /// <summary>
    /// Has the same fields as CoordinatesInput but is a separate type, so an answer's position has
    /// to be copied to be sent again.
    /// </summary>
    public class CoordinatesType { public double latitude, longitude; }
    public class SearchLocationExperiencesResponse { public List<LocationExperience>? locationExperiences; }
    public class LocationExperience { public Experience? experience; public Location? location; }
    public class RegisterLocationResponse { public string? locationId; }
    public class DeleteLocationResponse { public string? locationId; }
    /// <summary>
    /// Lists the operations that read, each under the field name and with the type of its result. A
    /// wrapper in Answers.cs uses the same name and type: searchNFTs is a SearchNFTsResponse in
    /// both.
    /// </summary>
    public class Query
    {
        public bool? NoOp; public GetAllCollectionsResponse? getAllCollections; public GetAllGenresResponse? getAllGenres;
        public UserProfile? getMyProfile; public UserPublicProfile? getUserProfile; public SearchAirdropsResponse? searchAirdrops;
        public SearchCollectionsResponse? searchCollections; public SearchDropEditionsResponse? searchDropEditions;
        public SearchDropsResponse? searchDrops; public SearchEditionsResponse? searchEditions;
        public SearchExperienceBuildsResponse? searchExperienceBuilds; public SearchExperiencesResponse? searchExperiences;
        public SearchLocationExperiencesResponse? searchLocationExperiences; public SearchLocationsResponse? searchLocations;
        public SearchMarketplaceEditionsResponse? searchMarketplaceEditions; public SearchNFTListingsResponse? searchNFTListings;
        public SearchNFTsResponse? searchNFTs; public SearchQueuesResponse? searchQueues;
    }
    /// <summary>
    /// The counterpart of Query for operations that change something. Some results have no response
    /// class of their own: upsertCreators is a bare list, and the two user operations that return a
    /// profile give a UserProfile directly.
    /// </summary>
    public class Mutation
    {
        public bool? NoOp; public AuthorizeAirdropClaimResponse? authorizeAirdropClaim;
        public AuthorizeBuyItemResponse? authorizeBuyItem; public AuthorizeCancelNFTListingResponse? authorizeCancelNFTListing;
        public AuthorizeReservationResponse? authorizeReservation; public AuthorizeSellItemResponse? authorizeSellItem;
        public CancelNFTListingResponse? cancelNFTListing; public UserProfile? cleanUpDeletedUserProfile;
        public DeleteLocationResponse? deleteLocation; public RegisterExperienceResponse? registerExperience;
        public RegisterLocationResponse? registerLocation; public ReserveAirdropResponse? reserveAirdrop;
        public ReserveNFTResponse? reserveNFT; public UpdateExperienceResponse? updateExperience;
        public UpdateReservationResponse? updateReservation; public UploadExperienceResponse? uploadExperience;
        public List<Creator>? upsertCreators; public UpsertExperienceBuildResponse? upsertExperienceBuild;
        public UserProfile? upsertUserProfile;
    }
    public class Airdrop
    {
        /// <summary>
        /// The capital in OwnerAddress is part of the name, unlike NFT.ownerAddress. Since claimed
        /// is nullable, null has to be handled apart from false.
        /// </summary>
        public string? OwnerAddress; public bool? claimed; public object? createdAt, deletedAt; public int editionFlowID;
        public string? id; public NFT? nft; public int nftFlowID; public string? receiverAddress; public object? updatedAt;
    }
    public class AuthorizeAirdropClaimResponse { public string? signature; }
    public class AuthorizeBuyItemResponse { public string? signature; }
    public class AuthorizeCancelNFTListingResponse { public string? signature; }
    public class AuthorizeReservationResponse { public string? signature; }
    public class AuthorizeSellItemResponse { public string? signature; }
    /// <summary>
    /// False when the field is missing too, so request it before relying on it.
    /// </summary>
    public class CancelNFTListingResponse { public bool success; }
    public class CountSummary { public int? count; }
    public class Drop
    {
        public object? createdAt; public Creator? creator; public string? creatorId, description;
        public List<DropEdition>? dropEditions; public object? endTime; public string? id, imageURL, platformStatus;
        public object? startTime; public string? title; public object? updatedAt;
    }
    public class DropEdition
    {
        /// <summary>
        /// Two ids: id is the drop edition's own and editionId that of the edition inside it.
        /// </summary>
        public string? dropId; public object? dropPrice; public Edition? edition; public string? editionId, id;
        public int remainingClaimCount, remainingCount, remainingSaleCount;
    }
    public class GetAllCollectionsResponse { public List<Collection>? collections; }
    public class GetAllGenresResponse { public List<string>? genres; }
    public class MarketplaceEdition { public Edition? edition; public string? id; public MarketplaceEditionStats? stats; }
    public class MarketplaceEditionStats { public object? minPrice; public int minSerialNumber, numForSale; }
    public class NFTListing
    {
        /// <summary>
        /// The price is text here, whereas NFT.price and MarketplaceEditionStats.minPrice are
        /// untyped, so comparing them takes a conversion.
        /// </summary>
        public int editionFlowID; public string? id; public NFT? nft; public int nftFlowID; public string? price;
        /// <summary>
        /// The number that CancelNftListingInput takes to name the listing.
        /// </summary>
        public int resourceFlowID; public string? sellerAddress;
    }
    public class Queue
    {
        public object? createdAt, endTime; public string? id; public object? preQueueStartTime, startTime;
        public string? typeId, typeName; public object? updatedAt; public string? waitingRoomId;
    }
    public class RegisterExperienceResponse { public string? experienceId; }
    public class ReserveAirdropResponse { public int nftFlowID; }
    /// <summary>
    /// The nftFlowID fits UpdateReservationInput.nftFlowID, which is also an int.
    /// </summary>
    public class ReserveNFTResponse { public int listingResourceFlowID, nftFlowID; }
    public class ReservedUsername { public string? id, phoneNumber, username; }
    /// <summary>
    /// The untyped nextCursor in pageInfo fits the cursor of SearchAirdropsInput as it is, without
    /// conversion.
    /// </summary>
    public class SearchAirdropsResponse { public List<Airdrop>? airdrops; public int? count; public PageInfo? pageInfo; }
    public class SearchCollectionsResponse { public List<Collection>? collections; }
    public class SearchDropEditionsResponse { public List<DropEdition>? dropEditions; }
    public class SearchDropsResponse { public List<Drop>? drops; public PageInfo? pageInfo; }
    public class SearchEditionsResponse { public int? count; public List<Edition>? editions; public Pagination? pagination; }
    public class SearchMarketplaceEditionsResponse
    {
        public int? count; public List<MarketplaceEdition>? marketplaceEditions; public Pagination? pagination;
    }
    /// <summary>
    /// Count has a capital here, while the other search answers that have one spell it count.
    /// </summary>
    public class SearchNFTListingsResponse { public int? Count; public List<NFTListing>? nftListings; public Pagination? pagination; }
    public class SearchQueuesResponse { public List<Queue>? queues; }
    public class SeriesMetadata { public string? description; }
    public class UpdateExperienceResponse { public Experience? experience; }
    /// <summary>
    /// Text here but an int in UpdateReservationInput, so comparing the two takes a conversion.
    /// </summary>
    public class UpdateReservationResponse { public string? nftFlowID; }
    public class UploadExperienceResponse { public string? url; }
}

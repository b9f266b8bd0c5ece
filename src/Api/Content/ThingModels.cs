/*
 * Describes things and their versions: a Thing is an id with a creator, and the name, status,
 * protocols and review details belong to its ThingVersion records. Separate request and reply
 * classes serve creating, listing and updating. All properties are nullable and none goes through
 * Required, so constructing these objects does not check that ids are present. Callers have to do
 * that themselves.
 */
using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

public class Thing(string? thingId = null, string? creatorId = null) : ApiModel<Thing>
{
    public string? ThingId { get; set; } = thingId;
    public string? CreatorId { get; set; } = creatorId;
}

public class ThingCreateResponse(string? thingId = null) : ApiModel<ThingCreateResponse>
{
    public string? ThingId { get; set; } = thingId;
}

public class ThingGetResponse(List<Thing>? things = null) : ApiModel<ThingGetResponse>
{
    public List<Thing>? Things { get; set; } = things;
}

public class ThingVersion(
    string? id = null, string? thingId = null, string? status = null, long? sdkVersion = null, List<string>? protocolIds = null,
    string? name = null, string? description = null, string? iconUrl = null, string? cmsId = null, string? reviewerId = null,
    string? reviewerComment = null, string? s3Key = null, string? fullSdkVersion = null, decimal? createdAt = null,
    decimal? lastModifiedAt = null, string? version = null) : ApiModel<ThingVersion>
{
    /// <summary>
    /// Identifies this version, while ThingId identifies the thing that it belongs to, so several
    /// versions can share one ThingId.
    /// </summary>
    public string? Id { get; set; } = id;
    public string? ThingId { get; set; } = thingId;
    /// <summary>
    /// Plain text and not an enum, so the compiler does not catch a misspelt status.
    /// </summary>
    public string? Status { get; set; } = status;
    /// <summary>
    /// A whole number here but a decimal in ThingVersionUpdate. Going from long to decimal is
    /// implicit; going back needs a cast that drops any fraction, so 12.7 would become 12.
    /// </summary>
    public long? SdkVersion { get; set; } = sdkVersion;
    public List<string>? ProtocolIds { get; set; } = protocolIds;
    public string? Name { get; set; } = name;
    public string? Description { get; set; } = description;
    public string? IconUrl { get; set; } = iconUrl;
    public string? CmsId { get; set; } = cmsId;
    public string? ReviewerId { get; set; } = reviewerId;
    public string? ReviewerComment { get; set; } = reviewerComment;
    public string? S3Key { get; set; } = s3Key;
    public string? FullSdkVersion { get; set; } = fullSdkVersion;
    public decimal? CreatedAt { get; set; } = createdAt;
    public decimal? LastModifiedAt { get; set; } = lastModifiedAt;
    public string? Version { get; set; } = version;
}

public class ThingVersionCreate(
    string? thingId = null, string? name = null, string? description = null, bool? isNewAsset = null) : ApiModel<ThingVersionCreate>
{
    public string? ThingId { get; set; } = thingId;
    public string? Name { get; set; } = name;
    public string? Description { get; set; } = description;
    /// <summary>
    /// Null is a third state beside true and false, for a caller that does not say.
    /// </summary>
    public bool? IsNewAsset { get; set; } = isNewAsset;
}

public class ThingVersionCreateResponse(string? id = null, string? presignedUrl = null) : ApiModel<ThingVersionCreateResponse>
{
    public string? Id { get; set; } = id;
    /// <summary>
    /// Arrives with the reply because ThingVersionCreate has no property for file content.
    /// </summary>
    public string? PresignedUrl { get; set; } = presignedUrl;
}

public class ThingVersionGetResponse(List<ThingVersion>? things = null) : ApiModel<ThingVersionGetResponse>
{
    /// <summary>
    /// Despite its name, this holds ThingVersion records; ThingGetResponse.Things is the list of
    /// Thing objects.
    /// </summary>
    public List<ThingVersion>? Things { get; set; } = things;
}

public class ThingVersionUpdate(
    string? id = null, string? thingId = null, string? status = null, decimal? sdkVersion = null, List<string>? protocolIds = null,
    string? iconUrl = null, string? cmsId = null, string? reviewerId = null, string? reviewerComment = null, string? s3Url = null)
    : ApiModel<ThingVersionUpdate>
{
    /// <summary>
    /// The update route carries the thing's id alone, so the id of the version has to travel in the
    /// body.
    /// </summary>
    public string? Id { get; set; } = id;
    public string? ThingId { get; set; } = thingId;
    public string? Status { get; set; } = status;
    public decimal? SdkVersion { get; set; } = sdkVersion;
    public List<string>? ProtocolIds { get; set; } = protocolIds;
    public string? IconUrl { get; set; } = iconUrl;
    public string? CmsId { get; set; } = cmsId;
    public string? ReviewerId { get; set; } = reviewerId;
    public string? ReviewerComment { get; set; } = reviewerComment;
    /// <summary>
    /// The update has S3Url where ThingVersion has S3Key. They are separate properties, and nothing
    /// here converts one into the other.
    /// </summary>
    public string? S3Url { get; set; } = s3Url;
}

public class ThingVersionUpdateResponse(string? message = null) : ApiModel<ThingVersionUpdateResponse>
{
    public string? Message { get; set; } = message;
}

/*
 * Carries a saved look as the back end returns it, the bodies that create and change one, and two
 * kinds of list. Look holds the full record, including owner, status and times. LookCreate and
 * LookUpdate have neither owner nor status, so those cannot be set through them.
 */
using System.Runtime.Serialization;
using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

public class Look(
    string? userId = null, string? animationId = null, string? dollDefinition = null, string? sceneId = null,
    string? avatarDefinition = null, string? thumbnail = null, string? videoClip = null, Look.StatusEnum? status = null,
    decimal? exportedAt = null) : ApiModel<Look>
{
    public string? LookId { get; private set; }
    public string? UserId { get; set; } = userId;
    public decimal? Created { get; private set; }
    public decimal? LastModified { get; private set; }
    public string? AnimationId { get; set; } = animationId;
    public string? DollDefinition { get; set; } = dollDefinition;
    public string? SceneId { get; set; } = sceneId;
    public string? AvatarDefinition { get; set; } = avatarDefinition;
    public string? Thumbnail { get; set; } = thumbnail;
    public string? VideoClip { get; set; } = videoClip;
    /// <summary>
    /// Leaving status out and passing null both give Draft, which is 2, and not Default, which is
    /// 1. The fallback works at construction, so assigning null later keeps null.
    /// </summary>
    public StatusEnum? Status { get; set; } = status ?? StatusEnum.Draft;
    public decimal? ExportedAt { get; set; } = exportedAt;

    public enum StatusEnum
    {
        [EnumMember(Value = "default")] Default = 1,
        [EnumMember(Value = "draft")] Draft,
        [EnumMember(Value = "published")] Published,
    }
}

public class LookCreate(
    string? animationId = null, string? dollDefinition = null, string? sceneId = null, string? avatarDefinition = null,
    string? thumbnail = null, string? videoClip = null) : ApiModel<LookCreate>
{
    /// <summary>
    /// Animation, scene and avatar definition are mandatory for a new look; the outfit, thumbnail
    /// and video may be null. LookUpdate accepts null for all of these.
    /// </summary>
    public string AnimationId { get; set; } = Required(animationId);
    public string? DollDefinition { get; set; } = dollDefinition;
    public string SceneId { get; set; } = Required(sceneId);
    public string AvatarDefinition { get; set; } = Required(avatarDefinition);
    public string? Thumbnail { get; set; } = thumbnail;
    public string? VideoClip { get; set; } = videoClip;
}

public class LookList(List<Look>? looks = null) : ApiModel<LookList>
{
    /// <summary>
    /// Required here, whereas LookListPagination.Looks may be null and needs a check before it is
    /// looped over.
    /// </summary>
    public List<Look> Looks { get; set; } = Required(looks);
}

public class LookListPagination(List<Look>? looks = null, string? nextCursor = null) : ApiModel<LookListPagination>
{
    public List<Look>? Looks { get; set; } = looks;
    /// <summary>Absent or empty on the last page.</summary>
    public string? NextCursor { get; set; } = nextCursor;
}

/// <summary>
/// The look is named by the lookId in the route, as this body has no id. Unlike in Look, exportedAt
/// stands before thumbnail in the parameters, so positional arguments do not carry over.
/// </summary>
public class LookUpdate(
    string? animationId = null, string? dollDefinition = null, string? sceneId = null, string? avatarDefinition = null,
    decimal? exportedAt = null, string? thumbnail = null, string? videoClip = null) : ApiModel<LookUpdate>
{
    public string? AnimationId { get; set; } = animationId;
    public string? DollDefinition { get; set; } = dollDefinition;
    public string? SceneId { get; set; } = sceneId;
    public string? AvatarDefinition { get; set; } = avatarDefinition;
    public decimal? ExportedAt { get; set; } = exportedAt;
    public string? Thumbnail { get; set; } = thumbnail;
    public string? VideoClip { get; set; } = videoClip;
}

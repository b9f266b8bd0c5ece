using Moxaris.Services.Model;
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;

namespace Moxaris.Looks;

/// <summary>
/// A saved look: somebody as they dressed, with the movement and the scene that they are shown in. An empty one stands
/// for none. Times are seconds since 1970; addresses have no scheme, or are local paths.
/// </summary>
[method: JsonConstructor]
public record struct LookData(
    string? Id, string? UserId, decimal? CreatedAt, decimal? LastModified, decimal? ExportedAt, string? AvatarDefinition, string? AnimationId,
    string? SceneId, string? DollDefinition, string? ThumbnailUrl, string? VideoUrl, string? AvatarUrl,
    [property: JsonConverter(typeof(StringEnumConverter))] Look.StatusEnum Status)
{
    /// <summary>A draft of somebody who does nothing in particular, nowhere in particular.</summary>
    public LookData(string? avatarDefinition)
        : this(null, null, null, null, null, avatarDefinition, null, null, null, null, null, null, Look.StatusEnum.Draft) { }

    public static explicit operator LookData(Look look) => new(
        look.LookId, look.UserId, look.Created, look.LastModified, look.ExportedAt, look.AvatarDefinition, look.AnimationId, look.SceneId, look.DollDefinition,
        look.Thumbnail, look.VideoClip, null, look.Status ?? Look.StatusEnum.Draft);

    /// <summary>The same person does the same in the same place.</summary>
    public readonly bool LooksLike(LookData other) =>
        AvatarDefinition == other.AvatarDefinition && (AnimationId ?? "") == (other.AnimationId ?? "") && (SceneId ?? "") == (other.SceneId ?? "");

    /// <exception cref="InvalidDataException">It has no avatar.</exception>
    public readonly LookCreate ToLookCreate() =>
        new(AnimationId ?? "", DollDefinition ?? "", SceneId ?? "", AvatarDefinition, thumbnail: ThumbnailUrl ?? "", videoClip: VideoUrl ?? "");

    public readonly LookUpdate ToLookUpdate() =>
        new(AnimationId ?? "", DollDefinition ?? "", SceneId ?? "", AvatarDefinition, thumbnail: ThumbnailUrl ?? "", videoClip: VideoUrl ?? "");
}

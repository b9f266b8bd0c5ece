/*
 * Declares the calls that create, read, change and delete avatars, with Avatar serving as both
 * request body and reply. The avatar's id travels in the route, because callers cannot set it on
 * the body. UpdateAvatar returns a number, not the changed avatar.
 */
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>The avatars that a user has stored.</summary>
public partial interface IAvatarApi : IApiAccessor
{
    [Operation("POST /avatar")]
    Avatar? CreateAvatar(Avatar? body);

    [Operation("DELETE /avatar/{avatarId}")]
    InlineResponse200? DeleteAvatar(string? avatarId);

    [Operation("GET /avatar/{avatarId}")]
    Avatar? GetAvatar(string? avatarId);

    [Operation("GET /avatar?userId")]
    List<Avatar>? GetAvatars(string? userId = null);

    [Operation("PATCH /avatar/{avatarId}?userId")]
    decimal? UpdateAvatar(Avatar? body, string? avatarId, string? userId = null);
}

/// <inheritdoc cref="IAvatarApi"/>
public partial class AvatarApi(Configuration? configuration = null) : RestApi(configuration), IAvatarApi;

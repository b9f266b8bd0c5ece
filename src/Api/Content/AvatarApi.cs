using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>The avatars that a user has stored.</summary>
public interface IAvatarApi : IApiAccessor
{
    Avatar? CreateAvatar(Avatar? body);
    ApiResponse<Avatar> CreateAvatarWithHttpInfo(Avatar? body);
    Task<Avatar?> CreateAvatarAsync(Avatar? body);
    Task<ApiResponse<Avatar>> CreateAvatarAsyncWithHttpInfo(Avatar? body);

    InlineResponse200? DeleteAvatar(string? avatarId);
    ApiResponse<InlineResponse200> DeleteAvatarWithHttpInfo(string? avatarId);
    Task<InlineResponse200?> DeleteAvatarAsync(string? avatarId);
    Task<ApiResponse<InlineResponse200>> DeleteAvatarAsyncWithHttpInfo(string? avatarId);

    Avatar? GetAvatar(string? avatarId);
    ApiResponse<Avatar> GetAvatarWithHttpInfo(string? avatarId);
    Task<Avatar?> GetAvatarAsync(string? avatarId);
    Task<ApiResponse<Avatar>> GetAvatarAsyncWithHttpInfo(string? avatarId);

    List<Avatar>? GetAvatars(string? userId = null);
    ApiResponse<List<Avatar>> GetAvatarsWithHttpInfo(string? userId = null);
    Task<List<Avatar>?> GetAvatarsAsync(string? userId = null);
    Task<ApiResponse<List<Avatar>>> GetAvatarsAsyncWithHttpInfo(string? userId = null);

    decimal? UpdateAvatar(Avatar? body, string? avatarId, string? userId = null);
    ApiResponse<decimal?> UpdateAvatarWithHttpInfo(Avatar? body, string? avatarId, string? userId = null);
    Task<decimal?> UpdateAvatarAsync(Avatar? body, string? avatarId, string? userId = null);
    Task<ApiResponse<decimal?>> UpdateAvatarAsyncWithHttpInfo(Avatar? body, string? avatarId, string? userId = null);
}

/// <inheritdoc cref="IAvatarApi"/>
public class AvatarApi(Configuration? configuration = null) : RestApi(configuration), IAvatarApi
{
    private static class Operations
    {
        public static readonly Operation<Avatar> CreateAvatar = new("POST /avatar", "body");
        public static readonly Operation<InlineResponse200> DeleteAvatar = new("DELETE /avatar/{avatarId}", "avatarId");
        public static readonly Operation<Avatar> GetAvatar = new("GET /avatar/{avatarId}", "avatarId");
        public static readonly Operation<List<Avatar>> GetAvatars = new("GET /avatar?userId", "userId?") { IsBrief = true };
        public static readonly Operation<decimal?> UpdateAvatar = new("PATCH /avatar/{avatarId}?userId", "body, avatarId, userId?");
    }

    public Avatar? CreateAvatar(Avatar? body) => Call(Operations.CreateAvatar, body).Data;
    public ApiResponse<Avatar> CreateAvatarWithHttpInfo(Avatar? body) => Call(Operations.CreateAvatar, body);
    public Task<Avatar?> CreateAvatarAsync(Avatar? body) => Data(CallAsync(Operations.CreateAvatar, body));
    public Task<ApiResponse<Avatar>> CreateAvatarAsyncWithHttpInfo(Avatar? body) => CallAsync(Operations.CreateAvatar, body);

    public InlineResponse200? DeleteAvatar(string? avatarId) => Call(Operations.DeleteAvatar, avatarId).Data;
    public ApiResponse<InlineResponse200> DeleteAvatarWithHttpInfo(string? avatarId) => Call(Operations.DeleteAvatar, avatarId);
    public Task<InlineResponse200?> DeleteAvatarAsync(string? avatarId) => Data(CallAsync(Operations.DeleteAvatar, avatarId));
    public Task<ApiResponse<InlineResponse200>> DeleteAvatarAsyncWithHttpInfo(string? avatarId) => CallAsync(Operations.DeleteAvatar, avatarId);

    public Avatar? GetAvatar(string? avatarId) => Call(Operations.GetAvatar, avatarId).Data;
    public ApiResponse<Avatar> GetAvatarWithHttpInfo(string? avatarId) => Call(Operations.GetAvatar, avatarId);
    public Task<Avatar?> GetAvatarAsync(string? avatarId) => Data(CallAsync(Operations.GetAvatar, avatarId));
    public Task<ApiResponse<Avatar>> GetAvatarAsyncWithHttpInfo(string? avatarId) => CallAsync(Operations.GetAvatar, avatarId);

    public List<Avatar>? GetAvatars(string? userId = null) => Call(Operations.GetAvatars, userId).Data;
    public ApiResponse<List<Avatar>> GetAvatarsWithHttpInfo(string? userId = null) => Call(Operations.GetAvatars, userId);
    public Task<List<Avatar>?> GetAvatarsAsync(string? userId = null) => Data(CallAsync(Operations.GetAvatars, userId));
    public Task<ApiResponse<List<Avatar>>> GetAvatarsAsyncWithHttpInfo(string? userId = null) => CallAsync(Operations.GetAvatars, userId);

    public decimal? UpdateAvatar(Avatar? body, string? avatarId, string? userId = null) => Call(Operations.UpdateAvatar, body, avatarId, userId).Data;
    public ApiResponse<decimal?> UpdateAvatarWithHttpInfo(Avatar? body, string? avatarId, string? userId = null) =>
        Call(Operations.UpdateAvatar, body, avatarId, userId);
    public Task<decimal?> UpdateAvatarAsync(Avatar? body, string? avatarId, string? userId = null) =>
        Data(CallAsync(Operations.UpdateAvatar, body, avatarId, userId));
    public Task<ApiResponse<decimal?>> UpdateAvatarAsyncWithHttpInfo(Avatar? body, string? avatarId, string? userId = null) =>
        CallAsync(Operations.UpdateAvatar, body, avatarId, userId);
}

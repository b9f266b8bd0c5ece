using Moxaris.SDKServices.Client;
using Moxaris.SDKServices.Model;
using Moxaris.Services.Client;
using Configuration = Moxaris.SDKServices.Client.Configuration;

namespace Moxaris.SDKServices.Api;

/// <summary>Traits of a user, each with an optional size.</summary>
public interface ITraitsApi : IApiAccessor
{
    MessageResponse? AssignUserTraits(string? userId, UserTraitsUpdate? body = null);
    ApiResponse<MessageResponse> AssignUserTraitsWithHttpInfo(string? userId, UserTraitsUpdate? body = null);
    Task<MessageResponse?> AssignUserTraitsAsync(string? userId, UserTraitsUpdate? body = null);
    Task<ApiResponse<MessageResponse>> AssignUserTraitsAsyncWithHttpInfo(string? userId, UserTraitsUpdate? body = null);

    UserTraitsGetResponse? GetUserTraits(string? userId, string? traits = null);
    ApiResponse<UserTraitsGetResponse> GetUserTraitsWithHttpInfo(string? userId, string? traits = null);
    Task<UserTraitsGetResponse?> GetUserTraitsAsync(string? userId, string? traits = null);
    Task<ApiResponse<UserTraitsGetResponse>> GetUserTraitsAsyncWithHttpInfo(string? userId, string? traits = null);
}

/// <inheritdoc cref="ITraitsApi"/>
public class TraitsApi(Configuration? configuration = null) : DeveloperKitApi(configuration), ITraitsApi
{
    private static class Operations
    {
        public static readonly Operation<MessageResponse> AssignUserTraits = new("PATCH /dev/traits?userId", "userId, body?", Credentials.WithoutKey);
        public static readonly Operation<UserTraitsGetResponse> GetUserTraits =
            new("GET /dev/traits?userId&traits", "userId, traits?", Credentials.WithoutKey);
    }

    public MessageResponse? AssignUserTraits(string? userId, UserTraitsUpdate? body = null) => Call(Operations.AssignUserTraits, userId, body).Data;
    public ApiResponse<MessageResponse> AssignUserTraitsWithHttpInfo(string? userId, UserTraitsUpdate? body = null) =>
        Call(Operations.AssignUserTraits, userId, body);
    public Task<MessageResponse?> AssignUserTraitsAsync(string? userId, UserTraitsUpdate? body = null) =>
        Data(CallAsync(Operations.AssignUserTraits, userId, body));
    public Task<ApiResponse<MessageResponse>> AssignUserTraitsAsyncWithHttpInfo(string? userId, UserTraitsUpdate? body = null) =>
        CallAsync(Operations.AssignUserTraits, userId, body);

    public UserTraitsGetResponse? GetUserTraits(string? userId, string? traits = null) => Call(Operations.GetUserTraits, userId, traits).Data;
    public ApiResponse<UserTraitsGetResponse> GetUserTraitsWithHttpInfo(string? userId, string? traits = null) =>
        Call(Operations.GetUserTraits, userId, traits);
    public Task<UserTraitsGetResponse?> GetUserTraitsAsync(string? userId, string? traits = null) =>
        Data(CallAsync(Operations.GetUserTraits, userId, traits));
    public Task<ApiResponse<UserTraitsGetResponse>> GetUserTraitsAsyncWithHttpInfo(string? userId, string? traits = null) =>
        CallAsync(Operations.GetUserTraits, userId, traits);
}

using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>What a user holds.</summary>
public interface IClosetApi : IApiAccessor
{
    ClosetItemResponse? GetCloset(string? userId, string? itemType = null, string? minSdkVersion = null, List<string>? protocols = null);
    ApiResponse<ClosetItemResponse> GetClosetWithHttpInfo(string? userId, string? itemType = null, string? minSdkVersion = null, List<string>? protocols = null);
    Task<ClosetItemResponse?> GetClosetAsync(string? userId, string? itemType = null, string? minSdkVersion = null, List<string>? protocols = null);
    Task<ApiResponse<ClosetItemResponse>> GetClosetAsyncWithHttpInfo(string? userId, string? itemType = null, string? minSdkVersion = null, List<string>? protocols = null);

    MessageResponse? UpdateCloset(ClosetUpdate? body, string? userId);
    ApiResponse<MessageResponse> UpdateClosetWithHttpInfo(ClosetUpdate? body, string? userId);
    Task<MessageResponse?> UpdateClosetAsync(ClosetUpdate? body, string? userId);
    Task<ApiResponse<MessageResponse>> UpdateClosetAsyncWithHttpInfo(ClosetUpdate? body, string? userId);
}

/// <inheritdoc cref="IClosetApi"/>
public class ClosetApi(Configuration? configuration = null) : RestApi(configuration), IClosetApi
{
    private static class Operations
    {
        public static readonly Operation<ClosetItemResponse> GetCloset =
            new("GET /user/{userId}/closet?itemType&minSdkVersion&protocols*", "userId, itemType?, minSdkVersion?, protocols?");
        public static readonly Operation<MessageResponse> UpdateCloset = new("PATCH /user/{userId}/closet", "body, userId");
    }

    public ClosetItemResponse? GetCloset(string? userId, string? itemType = null, string? minSdkVersion = null, List<string>? protocols = null) =>
        Call(Operations.GetCloset, userId, itemType, minSdkVersion, protocols).Data;
    public ApiResponse<ClosetItemResponse> GetClosetWithHttpInfo(string? userId, string? itemType = null, string? minSdkVersion = null, List<string>? protocols = null) =>
        Call(Operations.GetCloset, userId, itemType, minSdkVersion, protocols);
    public Task<ClosetItemResponse?> GetClosetAsync(string? userId, string? itemType = null, string? minSdkVersion = null, List<string>? protocols = null) =>
        Data(CallAsync(Operations.GetCloset, userId, itemType, minSdkVersion, protocols));
    public Task<ApiResponse<ClosetItemResponse>> GetClosetAsyncWithHttpInfo(string? userId, string? itemType = null, string? minSdkVersion = null, List<string>? protocols = null) =>
        CallAsync(Operations.GetCloset, userId, itemType, minSdkVersion, protocols);

    public MessageResponse? UpdateCloset(ClosetUpdate? body, string? userId) => Call(Operations.UpdateCloset, body, userId).Data;
    public ApiResponse<MessageResponse> UpdateClosetWithHttpInfo(ClosetUpdate? body, string? userId) => Call(Operations.UpdateCloset, body, userId);
    public Task<MessageResponse?> UpdateClosetAsync(ClosetUpdate? body, string? userId) => Data(CallAsync(Operations.UpdateCloset, body, userId));
    public Task<ApiResponse<MessageResponse>> UpdateClosetAsyncWithHttpInfo(ClosetUpdate? body, string? userId) =>
        CallAsync(Operations.UpdateCloset, body, userId);
}

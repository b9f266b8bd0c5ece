using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>A user's talk with the back end's assistant about one prompt.</summary>
public interface IChatApi : IApiAccessor
{
    GetChatStatusResponse? GetChatStatus(string? promptId);
    ApiResponse<GetChatStatusResponse> GetChatStatusWithHttpInfo(string? promptId);
    Task<GetChatStatusResponse?> GetChatStatusAsync(string? promptId);
    Task<ApiResponse<GetChatStatusResponse>> GetChatStatusAsyncWithHttpInfo(string? promptId);

    SendChatMessageResponse? SendChatMessage(SendChatMessage? body, string? promptId);
    ApiResponse<SendChatMessageResponse> SendChatMessageWithHttpInfo(SendChatMessage? body, string? promptId);
    Task<SendChatMessageResponse?> SendChatMessageAsync(SendChatMessage? body, string? promptId);
    Task<ApiResponse<SendChatMessageResponse>> SendChatMessageAsyncWithHttpInfo(SendChatMessage? body, string? promptId);
}

/// <inheritdoc cref="IChatApi"/>
public class ChatApi(Configuration? configuration = null) : RestApi(configuration), IChatApi
{
    private static class Operations
    {
        public static readonly Operation<GetChatStatusResponse> GetChatStatus =
            new("GET /chat/status/{promptId}", "promptId", Credentials.WithoutKey);
        public static readonly Operation<SendChatMessageResponse> SendChatMessage =
            new("POST /chat/{promptId}", "body, promptId", Credentials.WithoutKey);
    }

    public GetChatStatusResponse? GetChatStatus(string? promptId) => Call(Operations.GetChatStatus, promptId).Data;
    public ApiResponse<GetChatStatusResponse> GetChatStatusWithHttpInfo(string? promptId) => Call(Operations.GetChatStatus, promptId);
    public Task<GetChatStatusResponse?> GetChatStatusAsync(string? promptId) => Data(CallAsync(Operations.GetChatStatus, promptId));
    public Task<ApiResponse<GetChatStatusResponse>> GetChatStatusAsyncWithHttpInfo(string? promptId) => CallAsync(Operations.GetChatStatus, promptId);

    public SendChatMessageResponse? SendChatMessage(SendChatMessage? body, string? promptId) => Call(Operations.SendChatMessage, body, promptId).Data;
    public ApiResponse<SendChatMessageResponse> SendChatMessageWithHttpInfo(SendChatMessage? body, string? promptId) =>
        Call(Operations.SendChatMessage, body, promptId);
    public Task<SendChatMessageResponse?> SendChatMessageAsync(SendChatMessage? body, string? promptId) =>
        Data(CallAsync(Operations.SendChatMessage, body, promptId));
    public Task<ApiResponse<SendChatMessageResponse>> SendChatMessageAsyncWithHttpInfo(SendChatMessage? body, string? promptId) =>
        CallAsync(Operations.SendChatMessage, body, promptId);
}

using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>The prompts that a user can talk about.</summary>
public interface ITraitsApi : IApiAccessor
{
    GetPromptResponse? GetPrompt(string? timeZone = null);
    ApiResponse<GetPromptResponse> GetPromptWithHttpInfo(string? timeZone = null);
    Task<GetPromptResponse?> GetPromptAsync(string? timeZone = null);
    Task<ApiResponse<GetPromptResponse>> GetPromptAsyncWithHttpInfo(string? timeZone = null);
}

/// <inheritdoc cref="ITraitsApi"/>
public class TraitsApi(Configuration? configuration = null) : RestApi(configuration), ITraitsApi
{
    private static class Operations
    {
        public static readonly Operation<GetPromptResponse> GetPrompt = new("GET /traits/prompt?time_zone", "time_zone?", Credentials.WithoutKey);
    }

    public GetPromptResponse? GetPrompt(string? timeZone = null) => Call(Operations.GetPrompt, timeZone).Data;
    public ApiResponse<GetPromptResponse> GetPromptWithHttpInfo(string? timeZone = null) => Call(Operations.GetPrompt, timeZone);
    public Task<GetPromptResponse?> GetPromptAsync(string? timeZone = null) => Data(CallAsync(Operations.GetPrompt, timeZone));
    public Task<ApiResponse<GetPromptResponse>> GetPromptAsyncWithHttpInfo(string? timeZone = null) => CallAsync(Operations.GetPrompt, timeZone);
}

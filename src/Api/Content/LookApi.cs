using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Saved looks: an avatar with its outfit, pose and scene.</summary>
public interface ILookApi : IApiAccessor
{
    Look? CreateLook(LookCreate? body);
    ApiResponse<Look> CreateLookWithHttpInfo(LookCreate? body);
    Task<Look?> CreateLookAsync(LookCreate? body);
    Task<ApiResponse<Look>> CreateLookAsyncWithHttpInfo(LookCreate? body);

    InlineResponse200? DeleteLookById(string? lookId);
    ApiResponse<InlineResponse200> DeleteLookByIdWithHttpInfo(string? lookId);
    Task<InlineResponse200?> DeleteLookByIdAsync(string? lookId);
    Task<ApiResponse<InlineResponse200>> DeleteLookByIdAsyncWithHttpInfo(string? lookId);

    LookListPagination? GetLooksBy(string? userId = null, string? nextCursor = null, string? status = null);
    ApiResponse<LookListPagination> GetLooksByWithHttpInfo(string? userId = null, string? nextCursor = null, string? status = null);
    Task<LookListPagination?> GetLooksByAsync(string? userId = null, string? nextCursor = null, string? status = null);
    Task<ApiResponse<LookListPagination>> GetLooksByAsyncWithHttpInfo(string? userId = null, string? nextCursor = null, string? status = null);

    LookList? GetLooksById(List<string>? lookIds);
    ApiResponse<LookList> GetLooksByIdWithHttpInfo(List<string>? lookIds);
    Task<LookList?> GetLooksByIdAsync(List<string>? lookIds);
    Task<ApiResponse<LookList>> GetLooksByIdAsyncWithHttpInfo(List<string>? lookIds);

    Look? UpdateLookById(LookUpdate? body, string? lookId);
    ApiResponse<Look> UpdateLookByIdWithHttpInfo(LookUpdate? body, string? lookId);
    Task<Look?> UpdateLookByIdAsync(LookUpdate? body, string? lookId);
    Task<ApiResponse<Look>> UpdateLookByIdAsyncWithHttpInfo(LookUpdate? body, string? lookId);
}

/// <inheritdoc cref="ILookApi"/>
public class LookApi(Configuration? configuration = null) : RestApi(configuration), ILookApi
{
    private static class Operations
    {
        public static readonly Operation<Look> CreateLook = new("POST /look", "body", Credentials.WithoutKey);
        public static readonly Operation<InlineResponse200> DeleteLookById = new("DELETE /look/{lookId}", "lookId", Credentials.WithoutKey);
        public static readonly Operation<LookListPagination> GetLooksBy =
            new("GET /look?userId&nextCursor&status", "userId?, nextCursor?, status?", Credentials.WithoutKey);
        public static readonly Operation<LookList> GetLooksById = new("GET /look/{lookIds}", "lookIds", Credentials.WithoutKey);
        public static readonly Operation<Look> UpdateLookById = new("PATCH /look/{lookId}", "body, lookId", Credentials.WithoutKey);
    }

    public Look? CreateLook(LookCreate? body) => Call(Operations.CreateLook, body).Data;
    public ApiResponse<Look> CreateLookWithHttpInfo(LookCreate? body) => Call(Operations.CreateLook, body);
    public Task<Look?> CreateLookAsync(LookCreate? body) => Data(CallAsync(Operations.CreateLook, body));
    public Task<ApiResponse<Look>> CreateLookAsyncWithHttpInfo(LookCreate? body) => CallAsync(Operations.CreateLook, body);

    public InlineResponse200? DeleteLookById(string? lookId) => Call(Operations.DeleteLookById, lookId).Data;
    public ApiResponse<InlineResponse200> DeleteLookByIdWithHttpInfo(string? lookId) => Call(Operations.DeleteLookById, lookId);
    public Task<InlineResponse200?> DeleteLookByIdAsync(string? lookId) => Data(CallAsync(Operations.DeleteLookById, lookId));
    public Task<ApiResponse<InlineResponse200>> DeleteLookByIdAsyncWithHttpInfo(string? lookId) => CallAsync(Operations.DeleteLookById, lookId);

    public LookListPagination? GetLooksBy(string? userId = null, string? nextCursor = null, string? status = null) =>
        Call(Operations.GetLooksBy, userId, nextCursor, status).Data;
    public ApiResponse<LookListPagination> GetLooksByWithHttpInfo(string? userId = null, string? nextCursor = null, string? status = null) =>
        Call(Operations.GetLooksBy, userId, nextCursor, status);
    public Task<LookListPagination?> GetLooksByAsync(string? userId = null, string? nextCursor = null, string? status = null) =>
        Data(CallAsync(Operations.GetLooksBy, userId, nextCursor, status));
    public Task<ApiResponse<LookListPagination>> GetLooksByAsyncWithHttpInfo(string? userId = null, string? nextCursor = null, string? status = null) =>
        CallAsync(Operations.GetLooksBy, userId, nextCursor, status);

    public LookList? GetLooksById(List<string>? lookIds) => Call(Operations.GetLooksById, lookIds).Data;
    public ApiResponse<LookList> GetLooksByIdWithHttpInfo(List<string>? lookIds) => Call(Operations.GetLooksById, lookIds);
    public Task<LookList?> GetLooksByIdAsync(List<string>? lookIds) => Data(CallAsync(Operations.GetLooksById, lookIds));
    public Task<ApiResponse<LookList>> GetLooksByIdAsyncWithHttpInfo(List<string>? lookIds) => CallAsync(Operations.GetLooksById, lookIds);

    public Look? UpdateLookById(LookUpdate? body, string? lookId) => Call(Operations.UpdateLookById, body, lookId).Data;
    public ApiResponse<Look> UpdateLookByIdWithHttpInfo(LookUpdate? body, string? lookId) => Call(Operations.UpdateLookById, body, lookId);
    public Task<Look?> UpdateLookByIdAsync(LookUpdate? body, string? lookId) => Data(CallAsync(Operations.UpdateLookById, body, lookId));
    public Task<ApiResponse<Look>> UpdateLookByIdAsyncWithHttpInfo(LookUpdate? body, string? lookId) =>
        CallAsync(Operations.UpdateLookById, body, lookId);
}

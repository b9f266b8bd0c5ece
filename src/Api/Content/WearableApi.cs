using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Clothes that users made.</summary>
public interface IWearableApi : IApiAccessor
{
    InlineResponse2001? CheckIfWearableCanBeThrifted(string? fullAssetName);
    ApiResponse<InlineResponse2001> CheckIfWearableCanBeThriftedWithHttpInfo(string? fullAssetName);
    Task<InlineResponse2001?> CheckIfWearableCanBeThriftedAsync(string? fullAssetName);
    Task<ApiResponse<InlineResponse2001>> CheckIfWearableCanBeThriftedAsyncWithHttpInfo(string? fullAssetName);

    Wearable? CreateWearable(WearableCreate? body);
    ApiResponse<Wearable> CreateWearableWithHttpInfo(WearableCreate? body);
    Task<Wearable?> CreateWearableAsync(WearableCreate? body);
    Task<ApiResponse<Wearable>> CreateWearableAsyncWithHttpInfo(WearableCreate? body);

    /// <summary>What this user offers to others.</summary>
    WearableThriftList? GetWearables(string? userId);
    ApiResponse<WearableThriftList> GetWearablesWithHttpInfo(string? userId);
    Task<WearableThriftList?> GetWearablesAsync(string? userId);
    Task<ApiResponse<WearableThriftList>> GetWearablesAsyncWithHttpInfo(string? userId);

    List<Wearable>? GetWearablesById(List<string>? wearableIds);
    ApiResponse<List<Wearable>> GetWearablesByIdWithHttpInfo(List<string>? wearableIds);
    Task<List<Wearable>?> GetWearablesByIdAsync(List<string>? wearableIds);
    Task<ApiResponse<List<Wearable>>> GetWearablesByIdAsyncWithHttpInfo(List<string>? wearableIds);

    WearableList? UpdateWearable(WearableUpdateList? body);
    ApiResponse<WearableList> UpdateWearableWithHttpInfo(WearableUpdateList? body);
    Task<WearableList?> UpdateWearableAsync(WearableUpdateList? body);
    Task<ApiResponse<WearableList>> UpdateWearableAsyncWithHttpInfo(WearableUpdateList? body);
}

/// <inheritdoc cref="IWearableApi"/>
public class WearableApi(Configuration? configuration = null) : RestApi(configuration), IWearableApi
{
    private static class Operations
    {
        public static readonly Operation<InlineResponse2001> CheckIfWearableCanBeThrifted =
            new("GET /wearable/{fullAssetName}/thriftable", "fullAssetName", Credentials.WithoutKey);
        public static readonly Operation<Wearable> CreateWearable = new("POST /wearable", "body");
        public static readonly Operation<WearableThriftList> GetWearables = new("GET /wearable/thrift?userId", "userId");
        public static readonly Operation<List<Wearable>> GetWearablesById = new("GET /wearable/{wearableIds}", "wearableIds");
        public static readonly Operation<WearableList> UpdateWearable = new("PATCH /wearable", "body");
    }

    public InlineResponse2001? CheckIfWearableCanBeThrifted(string? fullAssetName) =>
        Call(Operations.CheckIfWearableCanBeThrifted, fullAssetName).Data;
    public ApiResponse<InlineResponse2001> CheckIfWearableCanBeThriftedWithHttpInfo(string? fullAssetName) =>
        Call(Operations.CheckIfWearableCanBeThrifted, fullAssetName);
    public Task<InlineResponse2001?> CheckIfWearableCanBeThriftedAsync(string? fullAssetName) =>
        Data(CallAsync(Operations.CheckIfWearableCanBeThrifted, fullAssetName));
    public Task<ApiResponse<InlineResponse2001>> CheckIfWearableCanBeThriftedAsyncWithHttpInfo(string? fullAssetName) =>
        CallAsync(Operations.CheckIfWearableCanBeThrifted, fullAssetName);

    public Wearable? CreateWearable(WearableCreate? body) => Call(Operations.CreateWearable, body).Data;
    public ApiResponse<Wearable> CreateWearableWithHttpInfo(WearableCreate? body) => Call(Operations.CreateWearable, body);
    public Task<Wearable?> CreateWearableAsync(WearableCreate? body) => Data(CallAsync(Operations.CreateWearable, body));
    public Task<ApiResponse<Wearable>> CreateWearableAsyncWithHttpInfo(WearableCreate? body) => CallAsync(Operations.CreateWearable, body);

    public WearableThriftList? GetWearables(string? userId) => Call(Operations.GetWearables, userId).Data;
    public ApiResponse<WearableThriftList> GetWearablesWithHttpInfo(string? userId) => Call(Operations.GetWearables, userId);
    public Task<WearableThriftList?> GetWearablesAsync(string? userId) => Data(CallAsync(Operations.GetWearables, userId));
    public Task<ApiResponse<WearableThriftList>> GetWearablesAsyncWithHttpInfo(string? userId) => CallAsync(Operations.GetWearables, userId);

    public List<Wearable>? GetWearablesById(List<string>? wearableIds) => Call(Operations.GetWearablesById, wearableIds).Data;
    public ApiResponse<List<Wearable>> GetWearablesByIdWithHttpInfo(List<string>? wearableIds) => Call(Operations.GetWearablesById, wearableIds);
    public Task<List<Wearable>?> GetWearablesByIdAsync(List<string>? wearableIds) => Data(CallAsync(Operations.GetWearablesById, wearableIds));
    public Task<ApiResponse<List<Wearable>>> GetWearablesByIdAsyncWithHttpInfo(List<string>? wearableIds) =>
        CallAsync(Operations.GetWearablesById, wearableIds);

    public WearableList? UpdateWearable(WearableUpdateList? body) => Call(Operations.UpdateWearable, body).Data;
    public ApiResponse<WearableList> UpdateWearableWithHttpInfo(WearableUpdateList? body) => Call(Operations.UpdateWearable, body);
    public Task<WearableList?> UpdateWearableAsync(WearableUpdateList? body) => Data(CallAsync(Operations.UpdateWearable, body));
    public Task<ApiResponse<WearableList>> UpdateWearableAsyncWithHttpInfo(WearableUpdateList? body) => CallAsync(Operations.UpdateWearable, body);
}

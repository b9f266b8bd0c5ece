using Moxaris.SDKServices.Client;
using Moxaris.SDKServices.Model;
using Moxaris.Services.Client;
using Configuration = Moxaris.SDKServices.Client.Configuration;

namespace Moxaris.SDKServices.Api;

/// <summary>Stores of the developer kit and what they hold.</summary>
public interface IStoreApi : IApiAccessor
{
    MessageResponse? DeleteStore(string? storeId);
    ApiResponse<MessageResponse> DeleteStoreWithHttpInfo(string? storeId);
    Task<MessageResponse?> DeleteStoreAsync(string? storeId);
    Task<ApiResponse<MessageResponse>> DeleteStoreAsyncWithHttpInfo(string? storeId);

    ListStoresResponse? GetListStores();
    ApiResponse<ListStoresResponse> GetListStoresWithHttpInfo();
    Task<ListStoresResponse?> GetListStoresAsync();
    Task<ApiResponse<ListStoresResponse>> GetListStoresAsyncWithHttpInfo();

    ListStoreItemsResponse? GetStoreItems(string? storeId);
    ApiResponse<ListStoreItemsResponse> GetStoreItemsWithHttpInfo(string? storeId);
    Task<ListStoreItemsResponse?> GetStoreItemsAsync(string? storeId);
    Task<ApiResponse<ListStoreItemsResponse>> GetStoreItemsAsyncWithHttpInfo(string? storeId);

    ListStoreItemsResponse? GiftStoreItems(UserStoreItemUpdates? body, string? userId);
    ApiResponse<ListStoreItemsResponse> GiftStoreItemsWithHttpInfo(UserStoreItemUpdates? body, string? userId);
    Task<ListStoreItemsResponse?> GiftStoreItemsAsync(UserStoreItemUpdates? body, string? userId);
    Task<ApiResponse<ListStoreItemsResponse>> GiftStoreItemsAsyncWithHttpInfo(UserStoreItemUpdates? body, string? userId);

    RegisterStoreResponse? RegisterStore();
    ApiResponse<RegisterStoreResponse> RegisterStoreWithHttpInfo();
    Task<RegisterStoreResponse?> RegisterStoreAsync();
    Task<ApiResponse<RegisterStoreResponse>> RegisterStoreAsyncWithHttpInfo();

    ListStoreItemsResponse? UpdateStoreItems(StoreItemUpdates? body, string? storeId);
    ApiResponse<ListStoreItemsResponse> UpdateStoreItemsWithHttpInfo(StoreItemUpdates? body, string? storeId);
    Task<ListStoreItemsResponse?> UpdateStoreItemsAsync(StoreItemUpdates? body, string? storeId);
    Task<ApiResponse<ListStoreItemsResponse>> UpdateStoreItemsAsyncWithHttpInfo(StoreItemUpdates? body, string? storeId);
}

/// <inheritdoc cref="IStoreApi"/>
public class StoreApi(Configuration? configuration = null) : DeveloperKitApi(configuration), IStoreApi
{
    private static class Operations
    {
        public static readonly Operation<MessageResponse> DeleteStore = new("DELETE /store/{storeId}", "storeId", Credentials.WithoutKey);
        public static readonly Operation<ListStoresResponse> GetListStores = new("GET /store", credentials: Credentials.WithoutKey);
        public static readonly Operation<ListStoreItemsResponse> GetStoreItems = new("GET /store/{storeId}", "storeId", Credentials.WithoutKey);
        public static readonly Operation<ListStoreItemsResponse> GiftStoreItems =
            new("PATCH /user/{userId}/store", "body, userId", Credentials.WithoutKey);
        public static readonly Operation<RegisterStoreResponse> RegisterStore = new("POST /store", credentials: Credentials.WithoutKey);
        public static readonly Operation<ListStoreItemsResponse> UpdateStoreItems =
            new("PATCH /store/{storeId}", "body, storeId", Credentials.WithoutKey);
    }

    public MessageResponse? DeleteStore(string? storeId) => Call(Operations.DeleteStore, storeId).Data;
    public ApiResponse<MessageResponse> DeleteStoreWithHttpInfo(string? storeId) => Call(Operations.DeleteStore, storeId);
    public Task<MessageResponse?> DeleteStoreAsync(string? storeId) => Data(CallAsync(Operations.DeleteStore, storeId));
    public Task<ApiResponse<MessageResponse>> DeleteStoreAsyncWithHttpInfo(string? storeId) => CallAsync(Operations.DeleteStore, storeId);

    public ListStoresResponse? GetListStores() => Call(Operations.GetListStores).Data;
    public ApiResponse<ListStoresResponse> GetListStoresWithHttpInfo() => Call(Operations.GetListStores);
    public Task<ListStoresResponse?> GetListStoresAsync() => Data(CallAsync(Operations.GetListStores));
    public Task<ApiResponse<ListStoresResponse>> GetListStoresAsyncWithHttpInfo() => CallAsync(Operations.GetListStores);

    public ListStoreItemsResponse? GetStoreItems(string? storeId) => Call(Operations.GetStoreItems, storeId).Data;
    public ApiResponse<ListStoreItemsResponse> GetStoreItemsWithHttpInfo(string? storeId) => Call(Operations.GetStoreItems, storeId);
    public Task<ListStoreItemsResponse?> GetStoreItemsAsync(string? storeId) => Data(CallAsync(Operations.GetStoreItems, storeId));
    public Task<ApiResponse<ListStoreItemsResponse>> GetStoreItemsAsyncWithHttpInfo(string? storeId) => CallAsync(Operations.GetStoreItems, storeId);

    public ListStoreItemsResponse? GiftStoreItems(UserStoreItemUpdates? body, string? userId) => Call(Operations.GiftStoreItems, body, userId).Data;
    public ApiResponse<ListStoreItemsResponse> GiftStoreItemsWithHttpInfo(UserStoreItemUpdates? body, string? userId) =>
        Call(Operations.GiftStoreItems, body, userId);
    public Task<ListStoreItemsResponse?> GiftStoreItemsAsync(UserStoreItemUpdates? body, string? userId) =>
        Data(CallAsync(Operations.GiftStoreItems, body, userId));
    public Task<ApiResponse<ListStoreItemsResponse>> GiftStoreItemsAsyncWithHttpInfo(UserStoreItemUpdates? body, string? userId) =>
        CallAsync(Operations.GiftStoreItems, body, userId);

    public RegisterStoreResponse? RegisterStore() => Call(Operations.RegisterStore).Data;
    public ApiResponse<RegisterStoreResponse> RegisterStoreWithHttpInfo() => Call(Operations.RegisterStore);
    public Task<RegisterStoreResponse?> RegisterStoreAsync() => Data(CallAsync(Operations.RegisterStore));
    public Task<ApiResponse<RegisterStoreResponse>> RegisterStoreAsyncWithHttpInfo() => CallAsync(Operations.RegisterStore);

    public ListStoreItemsResponse? UpdateStoreItems(StoreItemUpdates? body, string? storeId) => Call(Operations.UpdateStoreItems, body, storeId).Data;
    public ApiResponse<ListStoreItemsResponse> UpdateStoreItemsWithHttpInfo(StoreItemUpdates? body, string? storeId) =>
        Call(Operations.UpdateStoreItems, body, storeId);
    public Task<ListStoreItemsResponse?> UpdateStoreItemsAsync(StoreItemUpdates? body, string? storeId) =>
        Data(CallAsync(Operations.UpdateStoreItems, body, storeId));
    public Task<ApiResponse<ListStoreItemsResponse>> UpdateStoreItemsAsyncWithHttpInfo(StoreItemUpdates? body, string? storeId) =>
        CallAsync(Operations.UpdateStoreItems, body, storeId);
}

using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>The back end's catalogue of assets.</summary>
public interface IAssetApi : IApiAccessor
{
    List<Asset>? BatchGetAsset(List<string>? guids);
    ApiResponse<List<Asset>> BatchGetAssetWithHttpInfo(List<string>? guids);
    Task<List<Asset>?> BatchGetAssetAsync(List<string>? guids);
    Task<ApiResponse<List<Asset>>> BatchGetAssetAsyncWithHttpInfo(List<string>? guids);

    Asset? CreateAsset(AssetCreate? body);
    ApiResponse<Asset> CreateAssetWithHttpInfo(AssetCreate? body);
    Task<Asset?> CreateAssetAsync(AssetCreate? body);
    Task<ApiResponse<Asset>> CreateAssetAsyncWithHttpInfo(AssetCreate? body);

    InlineResponse200? DeleteAsset(string? guid);
    ApiResponse<InlineResponse200> DeleteAssetWithHttpInfo(string? guid);
    Task<InlineResponse200?> DeleteAssetAsync(string? guid);
    Task<ApiResponse<InlineResponse200>> DeleteAssetAsyncWithHttpInfo(string? guid);

    List<Asset>? GetAssetsByFilter(decimal? modifiedSince = null, decimal? collectionId = null);
    ApiResponse<List<Asset>> GetAssetsByFilterWithHttpInfo(decimal? modifiedSince = null, decimal? collectionId = null);
    Task<List<Asset>?> GetAssetsByFilterAsync(decimal? modifiedSince = null, decimal? collectionId = null);
    Task<ApiResponse<List<Asset>>> GetAssetsByFilterAsyncWithHttpInfo(decimal? modifiedSince = null, decimal? collectionId = null);

    decimal? UpdateAsset(AssetUpdate? body);
    ApiResponse<decimal?> UpdateAssetWithHttpInfo(AssetUpdate? body);
    Task<decimal?> UpdateAssetAsync(AssetUpdate? body);
    Task<ApiResponse<decimal?>> UpdateAssetAsyncWithHttpInfo(AssetUpdate? body);
}

/// <inheritdoc cref="IAssetApi"/>
public class AssetApi(Configuration? configuration = null) : RestApi(configuration), IAssetApi
{
    private static class Operations
    {
        public static readonly Operation<List<Asset>> BatchGetAsset = new("GET /asset/{guids}", "guids", Credentials.WithoutHash);
        public static readonly Operation<Asset> CreateAsset = new("POST /asset", "body", Credentials.WithoutHash);
        public static readonly Operation<InlineResponse200> DeleteAsset = new("DELETE /asset/{guid}", "guid", Credentials.WithoutHash);
        public static readonly Operation<List<Asset>> GetAssetsByFilter =
            new("GET /asset?modifiedSince&collectionId", "modifiedSince?, collectionId?", Credentials.WithoutHash);
        public static readonly Operation<decimal?> UpdateAsset = new("PUT /asset", "body", Credentials.WithoutHash);
    }

    public List<Asset>? BatchGetAsset(List<string>? guids) => Call(Operations.BatchGetAsset, guids).Data;
    public ApiResponse<List<Asset>> BatchGetAssetWithHttpInfo(List<string>? guids) => Call(Operations.BatchGetAsset, guids);
    public Task<List<Asset>?> BatchGetAssetAsync(List<string>? guids) => Data(CallAsync(Operations.BatchGetAsset, guids));
    public Task<ApiResponse<List<Asset>>> BatchGetAssetAsyncWithHttpInfo(List<string>? guids) => CallAsync(Operations.BatchGetAsset, guids);

    public Asset? CreateAsset(AssetCreate? body) => Call(Operations.CreateAsset, body).Data;
    public ApiResponse<Asset> CreateAssetWithHttpInfo(AssetCreate? body) => Call(Operations.CreateAsset, body);
    public Task<Asset?> CreateAssetAsync(AssetCreate? body) => Data(CallAsync(Operations.CreateAsset, body));
    public Task<ApiResponse<Asset>> CreateAssetAsyncWithHttpInfo(AssetCreate? body) => CallAsync(Operations.CreateAsset, body);

    public InlineResponse200? DeleteAsset(string? guid) => Call(Operations.DeleteAsset, guid).Data;
    public ApiResponse<InlineResponse200> DeleteAssetWithHttpInfo(string? guid) => Call(Operations.DeleteAsset, guid);
    public Task<InlineResponse200?> DeleteAssetAsync(string? guid) => Data(CallAsync(Operations.DeleteAsset, guid));
    public Task<ApiResponse<InlineResponse200>> DeleteAssetAsyncWithHttpInfo(string? guid) => CallAsync(Operations.DeleteAsset, guid);

    public List<Asset>? GetAssetsByFilter(decimal? modifiedSince = null, decimal? collectionId = null) =>
        Call(Operations.GetAssetsByFilter, modifiedSince, collectionId).Data;
    public ApiResponse<List<Asset>> GetAssetsByFilterWithHttpInfo(decimal? modifiedSince = null, decimal? collectionId = null) =>
        Call(Operations.GetAssetsByFilter, modifiedSince, collectionId);
    public Task<List<Asset>?> GetAssetsByFilterAsync(decimal? modifiedSince = null, decimal? collectionId = null) =>
        Data(CallAsync(Operations.GetAssetsByFilter, modifiedSince, collectionId));
    public Task<ApiResponse<List<Asset>>> GetAssetsByFilterAsyncWithHttpInfo(decimal? modifiedSince = null, decimal? collectionId = null) =>
        CallAsync(Operations.GetAssetsByFilter, modifiedSince, collectionId);

    public decimal? UpdateAsset(AssetUpdate? body) => Call(Operations.UpdateAsset, body).Data;
    public ApiResponse<decimal?> UpdateAssetWithHttpInfo(AssetUpdate? body) => Call(Operations.UpdateAsset, body);
    public Task<decimal?> UpdateAssetAsync(AssetUpdate? body) => Data(CallAsync(Operations.UpdateAsset, body));
    public Task<ApiResponse<decimal?>> UpdateAssetAsyncWithHttpInfo(AssetUpdate? body) => CallAsync(Operations.UpdateAsset, body);
}

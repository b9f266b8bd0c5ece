using Moxaris.Services.Client;

namespace Moxaris.Services.Api;

/// <summary>Answers queries for content records, read as the class that the caller names.</summary>
public interface IMobilecmsApi : IApiAccessor
{
    List<TModel>? GetMobileCms<TModel>(string? sqlQuery);
    ApiResponse<List<TModel>> GetMobileCmsWithHttpInfo<TModel>(string? sqlQuery);
    Task<List<TModel>?> GetMobileCmsAsync<TModel>(string? sqlQuery);
    Task<ApiResponse<List<TModel>>> GetMobileCmsAsyncWithHttpInfo<TModel>(string? sqlQuery);
}

/// <inheritdoc cref="IMobilecmsApi"/>
public class MobilecmsApi(Configuration? configuration = null) : RestApi(configuration), IMobilecmsApi
{
    private static class Operations<TModel>
    {
        public static readonly Operation<List<TModel>> GetMobileCms = new("GET /mobilecms?sqlQuery", "sqlQuery");
    }

    public List<TModel>? GetMobileCms<TModel>(string? sqlQuery) => Call(Operations<TModel>.GetMobileCms, sqlQuery).Data;
    public ApiResponse<List<TModel>> GetMobileCmsWithHttpInfo<TModel>(string? sqlQuery) => Call(Operations<TModel>.GetMobileCms, sqlQuery);
    public Task<List<TModel>?> GetMobileCmsAsync<TModel>(string? sqlQuery) => Data(CallAsync(Operations<TModel>.GetMobileCms, sqlQuery));
    public Task<ApiResponse<List<TModel>>> GetMobileCmsAsyncWithHttpInfo<TModel>(string? sqlQuery) => CallAsync(Operations<TModel>.GetMobileCms, sqlQuery);
}

using Moxaris.Services.Client;

namespace Moxaris.Services.Api;

/// <summary>Answers queries for content records, read as the class that the caller names.</summary>
public partial interface IMobilecmsApi : IApiAccessor
{
    [Operation("GET /mobilecms?sqlQuery")]
    List<TModel>? GetMobileCms<TModel>(string? sqlQuery);
}

/// <inheritdoc cref="IMobilecmsApi"/>
public partial class MobilecmsApi(Configuration? configuration = null) : RestApi(configuration), IMobilecmsApi;

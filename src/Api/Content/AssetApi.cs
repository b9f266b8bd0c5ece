/*
 * Declares the catalogue's calls as interface methods whose attributes give the HTTP verb and
 * route, while AssetApi hands its configuration to RestApi. Names in braces and after the question
 * mark repeat the parameter names, so rename both together. Body parameters do not appear in the
 * route.
 */
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>The back end's catalogue of assets.</summary>
public partial interface IAssetApi : IApiAccessor
{
    [Operation("GET /asset/{guids}", Credentials.WithoutHash)]
    List<Asset>? BatchGetAsset(List<string>? guids);

    [Operation("POST /asset", Credentials.WithoutHash)]
    Asset? CreateAsset(AssetCreate? body);

    [Operation("DELETE /asset/{guid}", Credentials.WithoutHash)]
    InlineResponse200? DeleteAsset(string? guid);

    [Operation("GET /asset?modifiedSince&collectionId", Credentials.WithoutHash)]
    List<Asset>? GetAssetsByFilter(decimal? modifiedSince = null, decimal? collectionId = null);

    [Operation("PUT /asset", Credentials.WithoutHash)]
    decimal? UpdateAsset(AssetUpdate? body);
}

/// <inheritdoc cref="IAssetApi"/>
public partial class AssetApi(Configuration? configuration = null) : RestApi(configuration), IAssetApi;

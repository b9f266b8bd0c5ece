/*
 * Declares the calls that create, fetch and change wearables and tell whether one can be thrifted.
 * That check takes the full asset name, while GetWearablesById takes wearable ids, so the two are
 * not interchangeable. UpdateWearable sends a batch whose entries name their own wearables.
 */
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Clothes that users made.</summary>
public partial interface IWearableApi : IApiAccessor
{
    [Operation("GET /wearable/{fullAssetName}/thriftable", Credentials.WithoutKey)]
    InlineResponse2001? CheckIfWearableCanBeThrifted(string? fullAssetName);

    [Operation("POST /wearable")]
    Wearable? CreateWearable(WearableCreate? body);

    /// <summary>What this user offers to others.</summary>
    [Operation("GET /wearable/thrift?userId")]
    WearableThriftList? GetWearables(string? userId);

    [Operation("GET /wearable/{wearableIds}")]
    List<Wearable>? GetWearablesById(List<string>? wearableIds);

    [Operation("PATCH /wearable")]
    WearableList? UpdateWearable(WearableUpdateList? body);
}

/// <inheritdoc cref="IWearableApi"/>
public partial class WearableApi(Configuration? configuration = null) : RestApi(configuration), IWearableApi;

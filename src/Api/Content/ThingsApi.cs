/*
 * Declares the calls for things and their versions. CreateThing takes no arguments and returns a
 * ThingId, which then goes into the body of CreateThingVersion, so the thing comes first.
 * GetThings lists the things themselves, while GetThingsVersion lists the versions of one thing,
 * optionally narrowed by type and status.
 */
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Things that users publish in versions.</summary>
public partial interface IThingsApi : IApiAccessor
{
    [Operation("POST /things", Credentials.WithoutKey)]
    ThingCreateResponse? CreateThing();

    [Operation("POST /things/version", Credentials.WithoutKey)]
    ThingVersionCreateResponse? CreateThingVersion(ThingVersionCreate? body);

    [Operation("GET /things", Credentials.WithoutKey)]
    ThingGetResponse? GetThings();

    [Operation("GET /things/version/{thingId}?type&status", Credentials.WithoutKey)]
    ThingVersionGetResponse? GetThingsVersion(string? thingId, string? type = null, string? status = null);

    [Operation("PATCH /things/version/{thingId}", Credentials.WithoutKey)]
    ThingVersionUpdateResponse? UpdateThingVersion(ThingVersionUpdate? body, string? thingId);
}

/// <inheritdoc cref="IThingsApi"/>
public partial class ThingsApi(Configuration? configuration = null) : RestApi(configuration), IThingsApi;

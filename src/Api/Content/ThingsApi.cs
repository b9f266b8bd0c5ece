using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Things that users publish in versions.</summary>
public interface IThingsApi : IApiAccessor
{
    ThingCreateResponse? CreateThing();
    ApiResponse<ThingCreateResponse> CreateThingWithHttpInfo();
    Task<ThingCreateResponse?> CreateThingAsync();
    Task<ApiResponse<ThingCreateResponse>> CreateThingAsyncWithHttpInfo();

    ThingVersionCreateResponse? CreateThingVersion(ThingVersionCreate? body);
    ApiResponse<ThingVersionCreateResponse> CreateThingVersionWithHttpInfo(ThingVersionCreate? body);
    Task<ThingVersionCreateResponse?> CreateThingVersionAsync(ThingVersionCreate? body);
    Task<ApiResponse<ThingVersionCreateResponse>> CreateThingVersionAsyncWithHttpInfo(ThingVersionCreate? body);

    ThingGetResponse? GetThings();
    ApiResponse<ThingGetResponse> GetThingsWithHttpInfo();
    Task<ThingGetResponse?> GetThingsAsync();
    Task<ApiResponse<ThingGetResponse>> GetThingsAsyncWithHttpInfo();

    ThingVersionGetResponse? GetThingsVersion(string? thingId, string? type = null, string? status = null);
    ApiResponse<ThingVersionGetResponse> GetThingsVersionWithHttpInfo(string? thingId, string? type = null, string? status = null);
    Task<ThingVersionGetResponse?> GetThingsVersionAsync(string? thingId, string? type = null, string? status = null);
    Task<ApiResponse<ThingVersionGetResponse>> GetThingsVersionAsyncWithHttpInfo(string? thingId, string? type = null, string? status = null);

    ThingVersionUpdateResponse? UpdateThingVersion(ThingVersionUpdate? body, string? thingId);
    ApiResponse<ThingVersionUpdateResponse> UpdateThingVersionWithHttpInfo(ThingVersionUpdate? body, string? thingId);
    Task<ThingVersionUpdateResponse?> UpdateThingVersionAsync(ThingVersionUpdate? body, string? thingId);
    Task<ApiResponse<ThingVersionUpdateResponse>> UpdateThingVersionAsyncWithHttpInfo(ThingVersionUpdate? body, string? thingId);
}

/// <inheritdoc cref="IThingsApi"/>
public class ThingsApi(Configuration? configuration = null) : RestApi(configuration), IThingsApi
{
    private static class Operations
    {
        public static readonly Operation<ThingCreateResponse> CreateThing = new("POST /things", credentials: Credentials.WithoutKey);
        public static readonly Operation<ThingVersionCreateResponse> CreateThingVersion = new("POST /things/version", "body", Credentials.WithoutKey);
        public static readonly Operation<ThingGetResponse> GetThings = new("GET /things", credentials: Credentials.WithoutKey);
        public static readonly Operation<ThingVersionGetResponse> GetThingsVersion =
            new("GET /things/version/{thingId}?type&status", "thingId, type?, status?", Credentials.WithoutKey);
        public static readonly Operation<ThingVersionUpdateResponse> UpdateThingVersion =
            new("PATCH /things/version/{thingId}", "body, thingId", Credentials.WithoutKey);
    }

    public ThingCreateResponse? CreateThing() => Call(Operations.CreateThing).Data;
    public ApiResponse<ThingCreateResponse> CreateThingWithHttpInfo() => Call(Operations.CreateThing);
    public Task<ThingCreateResponse?> CreateThingAsync() => Data(CallAsync(Operations.CreateThing));
    public Task<ApiResponse<ThingCreateResponse>> CreateThingAsyncWithHttpInfo() => CallAsync(Operations.CreateThing);

    public ThingVersionCreateResponse? CreateThingVersion(ThingVersionCreate? body) => Call(Operations.CreateThingVersion, body).Data;
    public ApiResponse<ThingVersionCreateResponse> CreateThingVersionWithHttpInfo(ThingVersionCreate? body) =>
        Call(Operations.CreateThingVersion, body);
    public Task<ThingVersionCreateResponse?> CreateThingVersionAsync(ThingVersionCreate? body) =>
        Data(CallAsync(Operations.CreateThingVersion, body));
    public Task<ApiResponse<ThingVersionCreateResponse>> CreateThingVersionAsyncWithHttpInfo(ThingVersionCreate? body) =>
        CallAsync(Operations.CreateThingVersion, body);

    public ThingGetResponse? GetThings() => Call(Operations.GetThings).Data;
    public ApiResponse<ThingGetResponse> GetThingsWithHttpInfo() => Call(Operations.GetThings);
    public Task<ThingGetResponse?> GetThingsAsync() => Data(CallAsync(Operations.GetThings));
    public Task<ApiResponse<ThingGetResponse>> GetThingsAsyncWithHttpInfo() => CallAsync(Operations.GetThings);

    public ThingVersionGetResponse? GetThingsVersion(string? thingId, string? type = null, string? status = null) =>
        Call(Operations.GetThingsVersion, thingId, type, status).Data;
    public ApiResponse<ThingVersionGetResponse> GetThingsVersionWithHttpInfo(string? thingId, string? type = null, string? status = null) =>
        Call(Operations.GetThingsVersion, thingId, type, status);
    public Task<ThingVersionGetResponse?> GetThingsVersionAsync(string? thingId, string? type = null, string? status = null) =>
        Data(CallAsync(Operations.GetThingsVersion, thingId, type, status));
    public Task<ApiResponse<ThingVersionGetResponse>> GetThingsVersionAsyncWithHttpInfo(string? thingId, string? type = null, string? status = null) =>
        CallAsync(Operations.GetThingsVersion, thingId, type, status);

    public ThingVersionUpdateResponse? UpdateThingVersion(ThingVersionUpdate? body, string? thingId) =>
        Call(Operations.UpdateThingVersion, body, thingId).Data;
    public ApiResponse<ThingVersionUpdateResponse> UpdateThingVersionWithHttpInfo(ThingVersionUpdate? body, string? thingId) =>
        Call(Operations.UpdateThingVersion, body, thingId);
    public Task<ThingVersionUpdateResponse?> UpdateThingVersionAsync(ThingVersionUpdate? body, string? thingId) =>
        Data(CallAsync(Operations.UpdateThingVersion, body, thingId));
    public Task<ApiResponse<ThingVersionUpdateResponse>> UpdateThingVersionAsyncWithHttpInfo(ThingVersionUpdate? body, string? thingId) =>
        CallAsync(Operations.UpdateThingVersion, body, thingId);
}

/*
 * Declares reading and changing a user's traits as two calls on one path, told apart by the HTTP
 * verb; the names after the question mark match method parameters, and the update itself travels
 * as the body.
 */
using Moxaris.SDKServices.Client;
using Moxaris.SDKServices.Model;
using Moxaris.Services.Client;
using Configuration = Moxaris.SDKServices.Client.Configuration;

namespace Moxaris.SDKServices.Api;

/// <summary>Traits of a user, each with an optional size.</summary>
public partial interface ITraitsApi : IApiAccessor
{
    [Operation("PATCH /dev/traits?userId", Credentials.WithoutKey)]
    MessageResponse? AssignUserTraits(string? userId, UserTraitsUpdate? body = null);

    [Operation("GET /dev/traits?userId&traits", Credentials.WithoutKey)]
    UserTraitsGetResponse? GetUserTraits(string? userId, string? traits = null);
}

/// <inheritdoc cref="ITraitsApi"/>
public partial class TraitsApi(Configuration? configuration = null) : DeveloperKitApi(configuration), ITraitsApi;

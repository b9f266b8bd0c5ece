using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Who follows whom.</summary>
public partial interface IFollowApi : IApiAccessor
{
    [Operation("POST /follow/{userId}", Credentials.WithoutKey)]
    InlineResponse200? FollowUser(string? userId);

    [Operation("GET /follow?userId&followeeId", Credentials.WithoutKey)]
    FollowGetResponse? GetFollowers(string? userId, string? followeeId = null);

    [Operation("GET /follow/recommend?type", Credentials.WithoutKey)]
    FollowGetResponse? GetRecommendedFollows(string? type = null);

    [Operation("DELETE /follow/{userId}", Credentials.WithoutKey)]
    InlineResponse200? UnFollowUser(string? userId);
}

/// <inheritdoc cref="IFollowApi"/>
public partial class FollowApi(Configuration? configuration = null) : RestApi(configuration), IFollowApi;

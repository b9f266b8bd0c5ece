using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>What the social back end knows of one user.</summary>
public partial interface ISocialUserApi : IApiAccessor
{
    [Operation("POST /user/{userId}/block?type", Credentials.WithoutKey)]
    UpdateBlockUserResponse? BlockUser(string? userId, string? type = null);

    [Operation("POST /user/{userId}/contact", Credentials.WithoutKey)]
    UserContactResponse? CheckUserContacts(UserContactRequest? body, string? userId);

    [Operation("DELETE /user/{userId}/social")]
    void DeleteUserSocial(string? userId);

    [Operation("GET /user/{userId}/block?type", Credentials.WithoutKey)]
    GetBidirectionalBlockedUserListResponse? GetBidirectionalBlocking(string? userId, string? type = null);

    [Operation("GET /user/{userId}/reward", Credentials.WithoutKey)]
    RewardStatusResponse? GetRewardStatus(string? userId);

    [Operation("GET /user/{userId}/save/feed?nextCursor&limit", Credentials.WithoutKey)]
    FeedListResponse? GetSaveFeeds(string? userId, string? nextCursor = null, decimal? limit = null);

    [Operation("GET /user/{userId}/activity?startTime&endTime&limit&activityType", Credentials.WithoutKey)]
    ActivityResponse? GetUserActivty(string? userId, decimal? startTime, decimal? endTime, decimal? limit, string? activityType = null);

    [Operation("GET /user/{userId}/traits?startTime&endTime", Credentials.WithoutKey)]
    UserGetTraitsResponse? GetUserTraits(string? userId, string? startTime = null, string? endTime = null);

    [Operation("GET /user/{userId}/stats", Credentials.WithoutKey)]
    UserStatsResponse? TagsUser(string? userId);
}

/// <inheritdoc cref="ISocialUserApi"/>
public partial class SocialUserApi(Configuration? configuration = null) : RestApi(configuration), ISocialUserApi;

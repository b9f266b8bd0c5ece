/*
 * Looks up users by a part of their name at a search backend whose address depends on the
 * environment. The service takes its base address from the config once, when it is made; each
 * search then sends one request and reads the JSON answer into the nested classes at the end. A
 * failed request or an unreadable answer is logged and comes back as null instead of an exception.
 */
using Moxaris.Api.Web;
using Moxaris.Services.Configs;
using Newtonsoft.Json;

namespace Moxaris.Social;

public sealed class UserSearchServiceEnvironmentData
{
    /// <summary>The service adds "/search".</summary>
    public string UserSearchUrl = "";
}

/// <summary>Where users are searched for.</summary>
public sealed class UserSearchServiceConfig
{
    public Dictionary<BackendEnvironment, UserSearchServiceEnvironmentData> Data { get; init; } = [];

    /// <summary>
    /// Only null counts as missing, whether the environment has no entry or its entry has no
    /// address. When this returns true the address is not null, which the service's constructor
    /// relies on.
    /// </summary>
    public bool TryGetUserSearchServiceUrl(BackendEnvironment environment, out string? userSearchUrl)
    {
        userSearchUrl = Data.GetValueOrDefault(environment)?.UserSearchUrl;
        if (userSearchUrl != null) return true;
        CrashReporter.LogError($"[UserSearchServiceConfig] there is no user search sevice url configured for the backend environment: {environment}");
        return false;
    }
}

/// <summary>Finds users by a part of their name.</summary>
public interface IUserSearchService
{
    /// <summary>Null when the search failed.</summary>
    Task<UserSearchData?> SearchByUsername(string userName);
}

public sealed class UserSearchService : IUserSearchService
{
    private readonly string baseUrl = "";

    public UserSearchService(BackendEnvironment environment, UserSearchServiceConfig config)
    {
        // Without an address the service is still made; GetSearchData checks for that before it
        // sends anything.
        if (config.TryGetUserSearchServiceUrl(environment, out var url)) baseUrl = url!;
        else CrashReporter.LogError($"[UserSearchService] couldn't get user search url for environment {environment}.");
    }

    public async Task<UserSearchData?> SearchByUsername(string userName)
    {
        var found = await GetSearchData(userName);
        // Also catches an answer that was read without an exception but gave null, which
        // GetSearchData doesn't log.
        if (found == null)
            CrashReporter.LogError($"[UserSearchService] There was an error getting user search data for {userName}, GetSearchData returned null.");
        return found;
    }

    private async Task<UserSearchData?> GetSearchData(string userName)
    {
        if (baseUrl == "")
        {
            CrashReporter.LogError(
                $"[UserSearchService] Empty user search base url when attempting to search for user {userName}, returning null UserSearchData.");
            return null;
        }
        // Escaping keeps the name one query value: "a&b" is sent as "a%26b". The address is built
        // before the try because the catch reports it.
        var address = $"{baseUrl}/search?query={Uri.EscapeDataString(userName)}";
        try
        {
            var request = new WebRequest(address);
            // Thrown so that a failed request takes the same path as JSON that can't be read.
            if (await request.Send() != WebRequestResult.Success) throw new HttpRequestException(request.Error);
            return UserSearchData.FromJson(request.Text);
        }
        catch (Exception exception)
        {
            var failure = $"Error searching for username {userName} with url {address}.";
            CrashReporter.LogError($"[UserSearchService] {failure} Exception: {exception.Message}.");
            CrashReporter.LeaveBreadcrumb(failure);
            CrashReporter.LogHandledException(exception);
            return null;
        }
    }
}

/// <summary>What the search answers.</summary>
public sealed class UserSearchData
{
    /// <summary>
    /// Has no JsonProperty, so Json.NET matches it by name and ignores case: "creators" fits as
    /// well.
    /// </summary>
    public Creators? Creators;

    /// <summary>
    /// Gives null for empty text or the JSON literal null, and throws on malformed JSON.
    /// </summary>
    public static UserSearchData? FromJson(string json) => JsonConvert.DeserializeObject<UserSearchData>(json);
}

public sealed class Creators
{
    [JsonProperty("took")] public int Took;
    [JsonProperty("timed_out")] public bool TimedOut;
    [JsonProperty("_shards")] public Shards? Shards;
    /// <summary>
    /// The answer nests "hits" in "hits": this outer object holds the totals, its inner list the
    /// single results.
    /// </summary>
    [JsonProperty("hits")] public OverallHits? OverallHits;
    [JsonProperty("status")] public int Status;
}

public sealed class Shards
{
    [JsonProperty("total")] public int Total;
    [JsonProperty("successful")] public int Successful;
    [JsonProperty("skipped")] public int Skipped;
    [JsonProperty("failed")] public int Failed;
}

public sealed class OverallHits
{
    [JsonProperty("total")] public Total? Total;
    /// <summary>
    /// Nullable because Json.NET throws when it has to put a JSON null into a plain float.
    /// </summary>
    [JsonProperty("max_score")] public float? MaxScore;
    [JsonProperty("hits")] public List<IndividualHits>? IndividualHits;
}

public sealed class Total
{
    [JsonProperty("value")] public int Value;
    [JsonProperty("relation")] public string? Relation;
}

public sealed class IndividualHits
{
    [JsonProperty("_index")] public string? Index;
    [JsonProperty("_type")] public string? Type;
    [JsonProperty("_id")] public string? Id;
    [JsonProperty("_score")] public double? Score;
    [JsonProperty("_source")] public Source? Source;
}

public sealed class Source
{
    [JsonProperty("doc")] public Doc? Doc;
}

/// <summary>
/// Every object on the way here can be null, from Creators down, so check each step.
/// </summary>
public sealed class Doc
{
    [JsonProperty("user_id")] public string? UserId;
    [JsonProperty("user_sub")] public string? UserSub;
    [JsonProperty("user_pref_username")] public string? UserPrefUsername;

    /// <summary>Their own name, by which they are found as well.</summary>
    [JsonProperty("full_name")] public string? FullName;
    /// <summary>
    /// Stays 0 when the answer leaves it out, so absent and 0 look the same.
    /// </summary>
    [JsonProperty("is_creator")] public int IsCreator;
}

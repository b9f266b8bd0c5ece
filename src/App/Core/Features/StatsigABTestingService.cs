/*
 * Answers gate checks and configuration reads from one static client that all instances share.
 * Initialize comes first: it fetches the user's values, or takes those kept from before when the
 * answer is slow, and makes the API object that AddUserForSegment needs. SetUser and
 * AddUserForSegment update the client's user and turn failures into a logged false.
 * CheckFeatureFlag and GetObjectFromConfig let exceptions through, while GetFromConfig logs them
 * and gives the default.
 */
using Moxaris.Api.Web;
using Moxaris.Services.Api;
using Moxaris.Services.Model;
using Newtonsoft.Json.Linq;

namespace Moxaris.Core;

public enum StatsigEnvironmentTier { Production, Development, Staging }

/// <summary>What the service starts with.</summary>
public sealed record StatsigABTestingModel(string ClientKey, StatsigEnvironmentTier EnvironmentTier, string UserId);

public sealed class StatsigABTestingConfig : DataAsset
{
    public string clientApiKey = "";
}

/// <summary>Gates and configurations of the experiment service, for the whole run.</summary>
public sealed class StatsigABTestingService : IABTestingService<StatsigABTestingModel>
{
    /// <summary>
    /// Limits a user update; the first fetch splits it into two attempts of 2.5 seconds each.
    /// </summary>
    private static readonly TimeSpan timeOut = TimeSpan.FromSeconds(5);
    private static StatsigClient client = new();
    private static bool isInitialized;

    private IStatsigApi? statsigApi;

    /// <summary>
    /// Both change together, because a new client has to be initialized again.
    /// </summary>
    static StatsigABTestingService() => ProcessStatics.OnReset(() => (client, isInitialized) = (new(), false));

    public async Task<bool> Initialize(StatsigABTestingModel configurationModel)
    {
        try
        {
            // Skipped once any instance has succeeded. After a failure the flag stays false, so a
            // later call tries again.
            if (!isInitialized) await Begin(configurationModel);
            isInitialized = true;
            statsigApi = new StatsigApi();
        }
        catch (Exception exception)
        {
            LogFailure(exception);
        }
        return isInitialized;
    }

    /// <summary>
    /// Exceptions must reach FeatureManager, which then falls back to its local settings; a false
    /// from here would count as the gate's answer.
    /// </summary>
    public bool CheckFeatureFlag(string flagId) => client.CheckGate(flagId);

    public T GetFromConfig<T>(string configName, string key, T defaultValue)
    {
        try
        {
            // A missing key and a JSON null both fail the pattern and give the default.
            return client.GetConfig(configName)[key] is { Type: not JTokenType.Null } value ? value.ToObject<T>()! : defaultValue;
        }
        catch (Exception exception)
        {
            LogFailure(exception);
            return defaultValue;
        }
    }

    /// <summary>
    /// Only a missing key throws here; a JSON null under the key goes on to the conversion.
    /// </summary>
    public T GetObjectFromConfig<T>(string configName, string key) =>
        (client.GetConfig(configName)[key] ?? throw new KeyNotFoundException($"The configuration {configName} has no {key}.")).ToObject<T>()!;

    /// <summary>None without values.</summary>
    public void GetAllKeysFromConfig(string configName, List<string> keys)
    {
        try
        {
            keys.AddRange(client.GetConfig(configName).Properties().Select(property => property.Name));
        }
        catch (InvalidOperationException exception)
        {
            LogFailure(exception);
        }
    }

    public Task<bool> SetUser(string userId)
    {
        // Asked before the update starts, so that it tells what was kept until now.
        var isKnown = client.HasKeptValuesOf(userId);
        var setting = Succeeds(async stop =>
        {
            await client.UpdateUser(UserOf(userId), stop);
            client.LogEvent("user_set", userId);
        });
        // With kept values the caller gets true at once and the update runs on; should it fail,
        // Succeeds only logs that.
        return isKnown ? Task.FromResult(true) : setting;
    }

    /// <summary>Puts the user into a segment list of the service.</summary>
    public Task<bool> AddUserForSegment(string segmentName, string userId) => Succeeds(async stop =>
    {
        await client.UpdateUser(UserOf(userId), stop);
        // Thrown inside Succeeds, so the caller sees false, although the user has been updated by
        // then.
        var api = statsigApi ?? throw new InvalidOperationException("The service isn't initialized.");
        var response = await api.UpdateStatsigSegmentListAsync(new StatsigSegmentListUpdate(segmentName, userId));
        Engine.Log.Info($"[ABTestingService] {response}");
        client.LogEvent("user_add_in_segment", userId, new Dictionary<string, string> { ["segmentName"] = segmentName });
    });

    /// <summary>Nothing else can start before, so that what was answered last time does when the answer takes long.</summary>
    private static async Task Begin(StatsigABTestingModel model)
    {
        using var end = new CancellationTokenSource();
        var first = FetchFirst(model, end.Token);
        // The fetch is given up only if it is slow and kept values could be taken. Otherwise it is
        // awaited to its end, so that its exception reaches Initialize.
        if (!await first.EndsSoon() && await client.TakeKeptValues())
        {
            // Also prevents the second attempt, since the filter in FetchFirst lets exceptions
            // through once stop is cancelled.
            await end.CancelAsync();
            first.Forget();
        }
        else await first;
    }

    /// <summary>These choose much of the app for the whole run, so that one lost answer doesn't decide it.</summary>
    private static async Task FetchFirst(StatsigABTestingModel model, CancellationToken stop)
    {
        var user = UserOf(model.UserId);
        try
        {
            await client.Initialize(model.ClientKey, user, timeOut / 2, stop);
        }
        catch (Exception) when (!stop.IsCancellationRequested)
        {
            // A failure of this second attempt isn't caught here and makes Initialize log it.
            await client.Initialize(model.ClientKey, user, timeOut / 2, stop);
        }
    }

    private static StatsigUser UserOf(string userId) => new(userId, new Dictionary<string, string>
    {
        ["BundleId"] = BuildMetaData.BundleId,
        ["BuildNumber"] = BuildMetaData.PlatformVersionCode,
        ["EngineVersion"] = typeof(Engine.Log).Assembly.GetName().Version!.ToString(),
    });

    private static async Task<bool> Succeeds(Func<CancellationToken, Task> operation)
    {
        // The limit works only where the operation passes the token on; Succeeds itself waits
        // until the operation ends.
        using var limit = new CancellationTokenSource(timeOut, Http.Clock);
        try
        {
            await operation(limit.Token);
            return true;
        }
        catch (Exception exception)
        {
            LogFailure(exception);
            return false;
        }
    }

    private static void LogFailure(Exception exception) => CrashReporter.LogError($"[ABTestingService] {exception.Message}");
}

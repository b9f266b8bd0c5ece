using System.Text;
using Moxaris.Api.Web;
using Moxaris.Apps;
using Moxaris.Engine.Files;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Moxaris.Core;

/// <summary>Who the gates are asked for.</summary>
public sealed record StatsigUser(string UserId, IReadOnlyDictionary<string, string> Custom);

/// <summary>
/// Talks to the experiment service. It fetches all gates and configurations of a user at once; reading them then needs
/// no request. Those of whoever signs in are kept for a start in which it doesn't answer.
/// </summary>
public sealed class StatsigClient
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(5);

    private string clientKey = "";
    private StatsigUser? user;
    private Values? values;
    private string? keptUser;

    private sealed record Values(Dictionary<string, bool> Gates, Dictionary<string, JObject> Configs, string? UserId = null);

    public async Task Initialize(string key, StatsigUser startUser, TimeSpan timeOut, CancellationToken stop = default)
    {
        clientKey = key;
        using var time = new CancellationTokenSource(timeOut, Http.Clock);
        using var end = CancellationTokenSource.CreateLinkedTokenSource(time.Token, stop);
        await UpdateUser(startUser, end.Token, isSignedIn: false);
    }

    /// <summary>What the service says now of that user counts from the next start on.</summary>
    public bool HasKeptValuesOf(string userId) => keptUser == userId;

    /// <summary>Begins with what the service said last. False when nothing is kept.</summary>
    public async Task<bool> TakeKeptValues()
    {
        try
        {
            var kept = await Task.Run(() => JsonConvert.DeserializeObject<Values>(File.ReadAllText(LocalCopies.Experiments)));
            if (kept is not { Gates: not null, Configs: not null }) return false;
            (values, keptUser) = (kept, kept.UserId);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonException)
        {
            return false;
        }
    }

    public async Task UpdateUser(StatsigUser newUser, CancellationToken stop, bool isSignedIn = true)
    {
        var query = newUser.Custom.Append(new("userId", newUser.UserId)).Append(new("key", clientKey));
        var text = await Http.Client.GetStringAsync(AppSettings.ExperimentService + "values?" +
            string.Join('&', query.Select(value => $"{value.Key}={Uri.EscapeDataString(value.Value)}")), stop);
        var answer = await Task.Run(() => JsonConvert.DeserializeObject<Values>(text), stop)
            ?? throw new InvalidDataException("The experiment service gave no values.");
        user = newUser;
        if (isSignedIn)
            CrashReporter.GuardAsync(() => Task.Run(() =>
                SafeFile.Write(LocalCopies.Experiments, JsonConvert.SerializeObject(answer with { UserId = newUser.UserId })))).Forget();
        // Whoever began with those of last time has much of the app chosen by them.
        if (!HasKeptValuesOf(newUser.UserId)) (values, keptUser) = (answer, null);
    }

    /// <summary>A gate that the service doesn't know is closed.</summary>
    /// <exception cref="InvalidOperationException">There are no values yet.</exception>
    public bool CheckGate(string name) => Known.Gates.GetValueOrDefault(name);

    /// <summary>Empty when the service doesn't know it.</summary>
    /// <inheritdoc cref="CheckGate"/>
    public JObject GetConfig(string name) => Known.Configs.GetValueOrDefault(name) ?? [];

    /// <summary>Nobody waits for statistics, or has to know that some got lost.</summary>
    public void LogEvent(string name, string value, IReadOnlyDictionary<string, string>? metadata = null) =>
        Send(JsonConvert.SerializeObject(new { userId = user?.UserId, name, value, metadata })).Forget();

    private async Task Send(string text)
    {
        using var time = new CancellationTokenSource(patience, Http.Clock);
        using var content = new StringContent(text, Encoding.UTF8, "application/json");
        try
        {
            using var answer = await Http.Client.PostAsync($"{AppSettings.ExperimentService}events?key={Uri.EscapeDataString(clientKey)}", content, time.Token);
            answer.EnsureSuccessStatusCode();
        }
        catch (HttpRequestException exception)
        {
            Engine.Log.Info($"[ABTestingService] {exception.Message}");
        }
    }

    private Values Known => values ?? throw new InvalidOperationException("The experiment service has given no values yet.");
}

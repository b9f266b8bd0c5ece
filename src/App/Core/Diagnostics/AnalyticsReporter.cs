namespace Moxaris.Core;

/// <summary>One service that product analytics go to.</summary>
public interface IAnalyticsService
{
    void LogEvent(string eventName);

    void LogEvent(string eventName, AnalyticProperties properties);

    void SetIdentity(IdentityData identityData);

    /// <summary>What comes next is done by somebody else.</summary>
    void ForgetIdentity();
}

/// <summary>The properties of one event.</summary>
public sealed class AnalyticProperties
{
    public Dictionary<string, object> Properties { get; } = [];

    public void AddProperty(string propertyName, string propertyValue) => Properties[propertyName] = propertyValue;

    public Dictionary<string, object> GetDictionary() => Properties;
}

/// <summary>Who the events belong to.</summary>
public sealed record IdentityData(string CognitoId, string? PhoneNumber, string? Email, string? Birthday);

/// <summary>Hands every event and identity to all analytics services; one that fails doesn't stop the others.</summary>
public static class AnalyticsReporter
{
    private static readonly List<IAnalyticsService> currentReporters = [];

    static AnalyticsReporter() => ProcessStatics.OnReset(currentReporters.Clear);

    /// <summary>Takes one service of each type; a second one is refused.</summary>
    public static void AddReporter(IAnalyticsService reporter)
    {
        var type = reporter.GetType();
        if (currentReporters.Exists(current => current.GetType() == type))
        {
            CrashReporter.LogWarning($"Trying to add a duplicated reporter of type {type.FullName}.");
            return;
        }
        CrashReporter.Log($"Adding reporter {type.FullName} to list of analytics reporters", LogSeverity.Log);
        currentReporters.Add(reporter);
    }

    public static void LogEvent(string eventName) => ForEach(reporter => reporter.LogEvent(eventName));

    public static void LogEvent(string eventName, AnalyticProperties properties) =>
        ForEach(reporter => reporter.LogEvent(eventName, properties));

    /// <summary>What isn't known is told as an empty text.</summary>
    public static void LogEvent(string eventName, params (string Name, string? Value)[] properties)
    {
        var told = new AnalyticProperties();
        foreach (var (name, value) in properties) told.AddProperty(name, value ?? "");
        LogEvent(eventName, told);
    }

    public static void SetIdentity(IdentityData identityData) => ForEach(reporter => reporter.SetIdentity(identityData));

    public static void ForgetIdentity() => ForEach(reporter => reporter.ForgetIdentity());

    private static void ForEach(Action<IAnalyticsService> call)
    {
        foreach (var reporter in currentReporters.ToArray()) CrashReporter.Guard(() => call(reporter));
    }
}

/*
 * Keeps each logged event as one text in Logged, in the order of the calls, so that a test can
 * compare name and properties at once; identity calls leave no trace.
 */
namespace Moxaris.App.Tests;

/// <summary>What analytics are told, with its properties.</summary>
internal sealed class EventsTold : IAnalyticsService
{
    public List<string> Logged { get; } = [];

    public void LogEvent(string eventName) => Logged.Add(eventName);

    public void LogEvent(string eventName, AnalyticProperties properties) =>
        Logged.Add($"{eventName} {string.Join("; ", properties.Properties.Select(property => $"{property.Key}={property.Value}"))}");

    public void SetIdentity(IdentityData identityData) { }

    public void ForgetIdentity() { }
}

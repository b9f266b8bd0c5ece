/*
 * Records an identify entry when the user becomes known and a track entry for each event, both
 * through one static recorder. SetIdentity fills a dictionary of user properties, and Track merges
 * it into each later event until ForgetIdentity empties it.
 */
using Moxaris.Engine.Recorders;

namespace Moxaris.Core;

/// <summary>Sends events and the user's identity to the product-analytics service.</summary>
public sealed class MixpanelService : IAnalyticsService
{
    private static readonly Recorder mixpanel = new("mixpanel");

    // These go with every later event.
    private readonly Dictionary<string, string?> superProperties = [];

    public void LogEvent(string eventName) => Track(eventName, []);

    /// <summary>
    /// Values that aren't strings, such as numbers, are dropped here.
    /// </summary>
    public void LogEvent(string eventName, AnalyticProperties properties) =>
        Track(eventName, properties.Properties.Where(property => property.Value is string));

    public void SetIdentity(IdentityData identityData)
    {
        var (id, phone, email, birthday) = identityData;
        // Cleared first, so that the last user's email can't stay when the new one has none.
        superProperties.Clear();
        (superProperties["cognitoId"], superProperties["phoneNumber"]) = (id, phone);
        if (email != null) superProperties["email"] = email;
        if (birthday != null) superProperties["birthday"] = birthday;
        mixpanel.Record("identify", new { id, name = phone, Phone = phone, CognitoId = id, email, Birthday = birthday });
    }

    public void ForgetIdentity() => superProperties.Clear();

    private void Track(string name, IEnumerable<KeyValuePair<string, object>> properties)
    {
        var sent = superProperties.ToDictionary(property => property.Key, property => (object?)property.Value);
        // An event's own value wins over a user property of the same key, for that event alone.
        foreach (var (key, value) in properties) sent[key] = value;
        mixpanel.Record("track", new { name, properties = sent });
    }
}

/*
 * Turns analytics calls into named records for Braze.Recorder: custom events, the user's contact
 * details and birth date, and the wish to be forgotten. It holds no state, so no call here depends
 * on an earlier one.
 */
using System.Globalization;
using Moxaris.Notifications;

namespace Moxaris.Analytics;

/// <summary>Tells the customer-messaging service what the user does and who they are.</summary>
public sealed class BrazeAnalyticsService : IAnalyticsService
{
    public void LogEvent(string eventName) => Braze.Recorder.Record("logCustomEvent", new { name = eventName });

    public void LogEvent(string eventName, AnalyticProperties properties) =>
        Braze.Recorder.Record("logCustomEvent", new { name = eventName, properties = properties.Properties });

    public void SetIdentity(IdentityData identityData)
    {
        Braze.Recorder.Record("setPhoneNumber", new { identityData.PhoneNumber });
        if (identityData.Email != null) Braze.Recorder.Record("setEmail", new { identityData.Email });
        if (identityData.Birthday == null) return;
        // The current culture decides the order of day and month: 03/04/2000 is 4 March under
        // en-US but 3 April under en-GB. Text that doesn't parse leaves the birth date unrecorded.
        if (DateTime.TryParse(identityData.Birthday, CultureInfo.CurrentCulture, out var date))
            Braze.Recorder.Record("setDateOfBirth", new { date.Year, date.Month, date.Day });
        else CrashReporter.LogWarning(identityData.Birthday + " can't be parsed as DateTime");
    }

    public void ForgetIdentity() => Braze.Recorder.Record("forgetUser");

    public void SetUserProperty(string propertyName, string value) => throw new NotImplementedException();
}

using Moxaris.Engine.Device;

namespace Moxaris.Screens;

/// <summary>Leads to where the makers show what people do with the app.</summary>
public static class FollowUs
{
    private const string SocialCtaKey = "follow_us";

    public static void Open(string analyticsEvent)
    {
        AnalyticsReporter.LogEvent(analyticsEvent);
        try
        {
            Browser.Open(SocialCTALinkResolver.GetSocialCtaToLinkMapping()[SocialCtaKey]);
        }
        catch (Exception exception)
        {
            CrashReporter.Log("Follow us link wasn't found: " + exception.Message, LogSeverity.Log);
        }
    }
}

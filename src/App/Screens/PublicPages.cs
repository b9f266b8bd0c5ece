using Moxaris.Apps;
using Moxaris.Engine.Device;

namespace Moxaris.Screens;

/// <summary>Pages of the website that the app opens.</summary>
public static class PublicPages
{
    public static void PrivacyPolicy() => Browser.Open(AppSettings.Website + "/privacy");

    public static void TermsOfService() => Browser.Open(AppSettings.Website + "/terms-of-service");

    public static void CommunityGuidelines() => Browser.Open(AppSettings.Website + "/community-guidelines");

    public static void CommunityVirtues() => Browser.Open(AppSettings.Website + "/community-virtues");

    /// <summary>Where the makers show what is new.</summary>
    public static void SocialMedia() => Browser.Open(AppSettings.SocialMedia);
}

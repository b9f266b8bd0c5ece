/*
 * Maps the chosen mode to an address at each call, so a new choice counts from the next call on.
 */
using Moxaris.Apps;
using Moxaris.Assets;

namespace Moxaris.Developer;

/// <summary>Leads to the content that was chosen in the developer menu.</summary>
public sealed class DevToolsContentOverrideService : IContentOverrideService
{
    /// <summary>
    /// Specify without a build number is treated like a mode that isn't listed: the caller's
    /// fallback is returned.
    /// </summary>
    public string GetOverrideUrl(string fallback) => DevTools.OverrideMode switch
    {
        OverrideContentMode.Prod => AppSettings.ProdCloudFront,
        OverrideContentMode.QA => AppSettings.QACloudFront,
        OverrideContentMode.Latest => AppSettings.LatestCloudFront,
        OverrideContentMode.Specify when !string.IsNullOrEmpty(DevTools.BuildNumber) => string.Format(AppSettings.SpecifyBucketUrl, DevTools.BuildNumber),
        _ => fallback,
    };
}

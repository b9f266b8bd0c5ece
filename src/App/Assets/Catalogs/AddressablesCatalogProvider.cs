namespace Moxaris.Assets;

/// <summary>Leads the app to other content than the usual.</summary>
public interface IContentOverrideService
{
    /// <param name="fallback">The address found so far; empty for the built-in one.</param>
    string GetOverrideUrl(string fallback);
}

/// <inheritdoc/>
public sealed class DummyContentOverrideService : IContentOverrideService
{
    public string GetOverrideUrl(string fallback) => fallback;
}

/// <summary>Says where the content comes from and which types of it there are.</summary>
public sealed class AddressablesCatalogProvider(IABTestingService? abTestingService = null, IContentOverrideService? contentOverrideService = null)
{
    public const string AbTestingCloudFrontUrlConfigName = "mobile-app-content-url";
    public const string AbTestingCloudFrontUrlKeyName = "url";

    public string BaseUrl
    {
        get
        {
            var url = abTestingService?.GetFromConfig(AbTestingCloudFrontUrlConfigName, AbTestingCloudFrontUrlKeyName, "") ?? "";
            url = contentOverrideService?.GetOverrideUrl(url) ?? url;
            return string.IsNullOrEmpty(url) ? MoxarisUrls.CloudfrontUrl : url;
        }
    }

    public string DynBaseUrl => MoxarisUrls.CloudfrontUrl;

    public IReadOnlyList<string> ContentTypes { get; } = ["static", "generative", "looks", "library"];

    public IReadOnlyList<string> DynContentTypes { get; } = ["static", AddressablesCatalogService.DynamicType];
}

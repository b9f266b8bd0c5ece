using System.Globalization;
using System.Text;
using Moxaris.Api.Web;
using Moxaris.Engine.Assets;
using Newtonsoft.Json;

namespace Moxaris.Assets;

/// <summary>Loads the content catalogues, once for all who ask, and knows the version of each type of content.</summary>
public sealed class AddressablesCatalogService : IDisposable
{
    /// <summary>Content whose build lists several catalogues.</summary>
    public const string DynamicType = "dynamic";

    private readonly Dictionary<string, BuildInfo> contentTypeBuildInfos = [];
    private readonly HashSet<string> loadedUrls = [];
    private Completion? loadOperation;
    private Func<Task>? loadAgain;

    static AddressablesCatalogService() => ProcessStatics.OnReset(() => Instance = null);

    public AddressablesCatalogService() => Instance = this;

    /// <summary>The latest one.</summary>
    public static AddressablesCatalogService? Instance { get; private set; }

    /// <summary>False until all of them are there.</summary>
    public bool AreCatalogsLoaded { get; private set; }

    /// <summary>None before the first load.</summary>
    public string? LoadedCatalogCount { get; private set; }

    /// <summary>
    /// Joins the load that is under way or done, whatever it loads. A catalogue that can't be had is reported and the
    /// others serve; the next call then tries again.
    /// </summary>
    public async Task LoadCatalogsAsync(string catalogBaseUrl, IEnumerable<string> contentTypes, string dynBaseUrl = "")
    {
        if (loadOperation != null)
        {
            await loadOperation;
            return;
        }
        var operation = loadOperation = new();
        string[] types = [.. contentTypes];
        loadAgain = () => LoadCatalogsAsync(catalogBaseUrl, types, dynBaseUrl);
        try
        {
            AreCatalogsLoaded = await Load(catalogBaseUrl, types, dynBaseUrl);
            if (!AreCatalogsLoaded) loadOperation = null;
            operation.TrySetResult();
        }
        catch (Exception exception)
        {
            loadOperation = null;
            operation.TrySetException(exception);
            throw;
        }
    }

    /// <summary>Loads one more catalogue, whose content lies beside it. What is known of the others stays.</summary>
    public Task LoadCatalogAsync(string catalogUrl, string contentType, string dynBaseUrl)
    {
        if (loadedUrls.Contains(catalogUrl)) return Task.CompletedTask;
        SetAddresses(catalogUrl[..catalogUrl.LastIndexOf('/')], dynBaseUrl);
        return AssetCatalogs.LoadAsync(catalogUrl, contentType);
    }

    /// <summary>Asks once more for catalogues that couldn't be had. Who started without a network needs them once it is back.</summary>
    public Task LoadMissingAsync() => AreCatalogsLoaded || loadAgain == null ? Task.CompletedTask : loadAgain();

    public void Dispose()
    {
        if (Instance == this) Instance = null;
    }

    /// <summary>The time of the content's build; none for a type that isn't loaded.</summary>
    public string? TryGetContentVersion(string contentType) => contentTypeBuildInfos.GetValueOrDefault(contentType)?.Timestamp;

    private async Task<bool> Load(string baseUrl, string[] contentTypes, string dynBaseUrl)
    {
        SetAddresses(baseUrl, dynBaseUrl);
        var catalogs = new List<Catalog>();
        var hasAllTypes = true;
        foreach (var type in contentTypes)
        {
            var found = await FindCatalogs($"{baseUrl}/{AssetCatalogs.Platform}/{type}", type);
            hasAllTypes &= found.Length > 0;
            foreach (var catalog in found)
            {
                if (!catalogs.Exists(known => known.Name == catalog.Name)) catalogs.Add(catalog);
                else CrashReporter.LogWarning($"The content has two catalogues called {catalog.Name}; {catalog.Url} is left out.");
            }
        }
        var loaded = await Task.WhenAll(catalogs.Select(Load));
        LoadedCatalogCount = catalogs.Count.ToString(CultureInfo.InvariantCulture);
        return hasAllTypes && !loaded.Contains(false);
    }

    private static void SetAddresses(string baseUrl, string dynBaseUrl)
    {
        AssetCatalogs.Fetch = Fetch;
        AssetCatalogs.Properties["BaseUrl"] = baseUrl;
        AssetCatalogs.Properties["DynBaseUrl"] = dynBaseUrl;
    }

    private static async Task<Catalog[]> FindCatalogs(string folder, string type)
    {
        var buildInfo = DownloadBuildInfo(folder + "/build-info.json");
        if (type != DynamicType) return [new(type, folder + "/catalog_moxaris.json", buildInfo)];
        return [.. ((await buildInfo).CatalogFileNames ?? []).OfType<string>().Select(file =>
            new Catalog($"{type}_{(file.Split('_') is [_, var suffix, ..] ? suffix : Path.GetFileNameWithoutExtension(file))}",
                $"{folder}/{file}", buildInfo))];
    }

    private async Task<bool> Load(Catalog catalog)
    {
        if (loadedUrls.Contains(catalog.Url)) return true;
        var loading = AssetCatalogs.LoadAsync(catalog.Url, catalog.Name);
        contentTypeBuildInfos[catalog.Name] = await catalog.BuildInfo;
        try
        {
            await loading;
            return loadedUrls.Add(catalog.Url);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(new InvalidOperationException($"The catalogue {catalog.Url} can't be loaded.", exception));
            return false;
        }
    }

    private static async Task<BuildInfo> DownloadBuildInfo(string url)
    {
        try
        {
            return JsonConvert.DeserializeObject<BuildInfo>(Encoding.UTF8.GetString(await Fetch(url))) ?? new();
        }
        catch (Exception exception)
        {
            CrashReporter.LeaveBreadcrumb("Could not load catalog build info from " + url);
            CrashReporter.LogHandledException(exception);
            return new();
        }
    }

    private static async Task<byte[]> Fetch(string address)
    {
        var request = await WebRequest.GetAsync(address);
        return request.Result == WebRequestResult.Success ? request.Bytes : throw new HttpRequestException(request.Error);
    }

    private sealed record Catalog(string Name, string Url, Task<BuildInfo> BuildInfo);

    private sealed record BuildInfo(string? Timestamp = null, string[]? CatalogFileNames = null);
}

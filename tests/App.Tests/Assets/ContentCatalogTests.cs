/*
 * Catalogues are loaded here by content type, and then checked for their order, their versions and
 * what is reported about missing ones. Write has to lay out the files of a type before the service
 * asks for them, because the tests rely on a file that isn't there being a failed load. What the
 * service loads is seen through AssetCatalogs, which Addresses reads by the label that Write gives
 * to its entries.
 */
using Moxaris.Assets;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Files;

namespace Moxaris.App.Tests.Assets;

/// <summary>The catalogues come from a content tree on the disk, through the local services.</summary>
public class ContentCatalogTests : AppTest
{
    private readonly string tree;
    private readonly LocalBackend backend;
    private readonly AddressablesCatalogService service = new();

    public ContentCatalogTests()
    {
        tree = Path.Combine(Folders.Data, "content", "StandaloneLinux64");
        // The backend gets the parent folder, since the addresses in these tests have
        // StandaloneLinux64 as part of their path.
        backend = LocalBackend.Start(Path.GetDirectoryName(tree)!);
    }

    private static AddressablesCatalogProvider Provider => new();

    /// <summary>
    /// The service goes first, while the backend that answers it is still running, and the base
    /// class is cleared up after both.
    /// </summary>
    public override void Dispose()
    {
        service.Dispose();
        Run(backend.DisposeAsync().AsTask());
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// Makes one folder for the type, with a picture, the build info and a catalogue of a single
    /// entry. A second call for the same type adds a catalogue if the file name differs, but
    /// overwrites the build info, so both calls should pass the same text.
    /// </summary>
    private void Write(string type, string address, string file = "catalog_moxaris.json", string buildInfo = """{"timestamp": "v1"}""")
    {
        var folder = Directory.CreateDirectory(Path.Combine(tree, type)).FullName;
        File.WriteAllBytes(Path.Combine(folder, address + ".png"), TestContent.Picture);
        File.WriteAllText(Path.Combine(folder, "build-info.json"), buildInfo);
        // The doubled braces write a literal {BaseUrl} into the path, which is filled in only when
        // the catalogue is loaded.
        var catalog = new CatalogFile
        {
            Entries = [new() { Address = address, Type = "Texture", Path = $"{{BaseUrl}}/StandaloneLinux64/{type}/{address}.png", Labels = ["all"] }],
        };
        File.WriteAllText(Path.Combine(folder, file), catalog.ToJson());
    }

    /// <summary>
    /// Looked up afresh at each use, so the same name shows the state before and after a further
    /// load.
    /// </summary>
    private static IEnumerable<string> Addresses => AssetCatalogs.Find("all").Select(location => location.PrimaryKey);

    [Fact]
    public void A_missing_catalogue_is_reported_and_had_by_the_next_call()
    {
        foreach (var type in new[] { "library", "looks", "static" }) Write(type, "from " + type);

        // The second call starts before the first has been awaited, so the two overlap.
        var loads = new[] { service.LoadCatalogsAsync(Provider.BaseUrl, Provider.ContentTypes), service.LoadCatalogsAsync(Provider.BaseUrl, ["other"]) };
        Run(Task.WhenAll(loads));
        // Written with library first but found with static first: the order of the files' making
        // doesn't count.
        Assert.Equal(["from static", "from looks", "from library"], Addresses);
        Assert.Equal((false, "4", "v1", null),
            (service.AreCatalogsLoaded, service.LoadedCatalogCount, service.TryGetContentVersion("static"), service.TryGetContentVersion("generative")));
        Assert.Contains("breadcrumb Could not load catalog build info from https://cdn.moxaris.test/StandaloneLinux64/generative/build-info.json", Reports);
        Assert.Contains("exception The catalogue https://cdn.moxaris.test/StandaloneLinux64/generative/catalog_moxaris.json can't be loaded.", Reports);
        Assert.Equal(3, Reports.Count);

        Write("generative", "from generative");
        Run(service.LoadMissingAsync());
        // The late catalogue takes second place instead of the last one, so a retry gives the
        // order that a complete first load would have had.
        Assert.Equal(["from static", "from generative", "from looks", "from library"], Addresses);
        Assert.True(service.AreCatalogsLoaded);
        Assert.Equal(2, Run(new AddressableAssetsService().LoadAssetAsync<Texture>("from generative")).Item!.Width);
    }

    [Fact]
    public void Dynamic_content_lists_its_catalogues()
    {
        // The first two names both come down to dynamic_hair, which causes the one warning;
        // shoes.json becomes dynamic_shoes. The second hair file is never written, and plain
        // "dynamic" gets no version.
        const string buildInfo = """{"timestamp": "v2", "catalogFileNames": ["catalog_hair_1.json", "catalog_hair_2.json", "shoes.json"]}""";
        Write("static", "body");
        Write("dynamic", "braid", "catalog_hair_1.json", buildInfo);
        Write("dynamic", "boots", "shoes.json", buildInfo);
        Run(service.LoadCatalogsAsync(Provider.BaseUrl, Provider.DynContentTypes, Provider.DynBaseUrl));
        Assert.Equal(["body", "braid", "boots"], Addresses);
        Assert.Equal(("3", "v2", "v2", null), (service.LoadedCatalogCount,
            service.TryGetContentVersion("dynamic_hair"), service.TryGetContentVersion("dynamic_shoes"), service.TryGetContentVersion("dynamic")));
        Assert.StartsWith("Warning The content has two catalogues called dynamic_hair;", Assert.Single(Reports));
    }

    [Fact]
    public void One_more_catalogue_brings_what_lies_beside_it()
    {
        Write("guests", "scarf");
        var file = Path.Combine(tree, "guests", "catalog_moxaris.json");
        // The path now starts directly at {BaseUrl}, so it resolves only if that stands for the
        // catalogue's own folder.
        File.WriteAllText(file, File.ReadAllText(file).Replace("{BaseUrl}/StandaloneLinux64/guests", "{BaseUrl}"));
        Run(service.LoadCatalogAsync("https://cdn.moxaris.test/StandaloneLinux64/guests/catalog_moxaris.json", "guests", ""));
        Assert.Equal(2, Run(new AddressableAssetsService().LoadAssetAsync<Texture>("scarf")).Item!.Width);
        // A catalogue added singly doesn't make the regular ones count as loaded, and has no
        // version although build info lies beside it.
        Assert.Equal((false, null), (service.AreCatalogsLoaded, service.TryGetContentVersion("guests")));
    }
}

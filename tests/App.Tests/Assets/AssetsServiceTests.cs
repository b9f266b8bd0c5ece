/*
 * Asset requests are checked here against the addressable service, the built-in list and a group
 * of several services. A test describes its content with Add, then calls Load, and only then asks,
 * because the catalogue has to know the entries before they can be found. The content and the
 * service are fields, which xUnit makes anew for each test, so nothing carries over through them.
 * Run, Until and Step drive the asynchronous work from the test's own thread of control. A request
 * that can't be met is expected to give a reference that isn't alive, with its reason in Problems,
 * and not an exception.
 */
using Moxaris.Assets;
using Moxaris.Engine.Assets;

namespace Moxaris.App.Tests.Assets;

public class AssetsServiceTests : AppTest
{
    private readonly TestContent content = new();
    private readonly AddressableAssetsService service = new();

    private void Load() => Run(content.LoadAsync());

    /// <summary>
    /// The keys are joined in the order in which the service gives them, so an expected string
    /// checks order as well as membership, and "" means that nothing was found.
    /// </summary>
    private string Found(IAssetsService from, MergingMode mode, params string[] keys) =>
        string.Join(" ", Run(from.LoadResourceLocationsAsync<Texture>(keys, mode)).Select(location => location.PrimaryKey));

    /// <summary>
    /// UseFirst takes the first key alone, even when it finds nothing: "red,blue" gives the two red
    /// assets and "nothing,red" gives none. Union keeps the order of the keys and names an asset
    /// once: "blue,red,nothing" gives hat and shoe for blue, then only shirt for red, since hat is
    /// already there.
    /// </summary>
    [Theory]
    [InlineData(MergingMode.UseFirst, "shirt", "shirt")]
    [InlineData(MergingMode.UseFirst, "id-shirt", "shirt")]
    [InlineData(MergingMode.UseFirst, "red,blue", "shirt hat")]
    [InlineData(MergingMode.UseFirst, "nothing,red", "")]
    [InlineData(MergingMode.Union, "blue,red,nothing", "hat shoe shirt")]
    [InlineData(MergingMode.Intersection, "red,blue", "hat")]
    [InlineData(MergingMode.Intersection, "red,nothing", "")]
    [InlineData(MergingMode.Union, "", "")]
    public void Assets_are_found_by_address_id_and_labels(MergingMode mode, string keys, string expected)
    {
        // The group is labelled red but isn't a texture, so a search for textures must pass over
        // it. The hat is a Sprite and must still be found when a Texture is asked for.
        content.Add("shirt", "Texture", labels: ["red"]).Add("hat", "Sprite", labels: ["red", "blue"]).Add("shoe", "Texture", labels: ["blue"])
            .Add("group", nameof(AddressableMetadata), "{}", labels: ["red"]);
        Load();
        // The same assets again as a built-in list. Its entries have no id here, so "id-shirt" is
        // given to the shirt as a label, which lets one expected answer serve both services.
        var builtIn = new BuiltinAssetsService(new BuiltinAssets(
        [
            new() { key = "shirt", labels = ["red", "id-shirt"], asset = new Texture(1, 1) },
            new() { key = "hat", labels = ["red", "blue"], asset = new Texture(1, 1) },
            new() { key = "shoe", labels = ["blue"], asset = new Texture(1, 1) },
            new() { key = "group", labels = ["red"], asset = new AddressableMetadata() },
        ]));
        // Without RemoveEmptyEntries the case "" would ask for one empty key instead of for no
        // keys at all.
        string[] wanted = keys.Split(',', StringSplitOptions.RemoveEmptyEntries);

        Assert.Equal(expected, Found(service, mode, wanted));
        Assert.Equal(expected, Found(builtIn, mode, wanted));
        // One fetch is allowed for; finding locations must not fetch the files behind them.
        Assert.Empty(content.Fetched.Skip(1));
    }

    [Fact]
    public void A_caller_who_fails_at_one_asset_hears_of_it_and_can_release_them()
    {
        content.Add("shirt", "Texture", labels: ["red"]).Add("hat", "Texture", labels: ["red"]);
        Load();
        // The callback throws for a texture that did load. The operation must still come to its
        // end, carry the callback's exception inside an AggregateException, and leave Release able
        // to clear the result.
        var load = AssetLoader.LoadAll<Texture>(["red"], MergingMode.Union, texture => throw new InvalidOperationException("no room"));
        Until(() => load.IsDone);
        Assert.Equal("no room", ((AggregateException)load.Exception!).InnerExceptions[0].Message);
        load.Release();
        Assert.Null(load.Result);
    }

    [Fact]
    public void Looking_up_allocates_nothing()
    {
        content.Add("shirt", "Texture");
        Load();
        // The first round is thrown away, because first calls may allocate for set-up that happens
        // once. Only the second round of 100 lookups has to come to zero bytes.
        Ask();
        Assert.Equal(0, Ask());

        // Counted per thread, so that allocations made elsewhere at the same time don't disturb
        // the result. Being static, the function can't capture anything and so adds no closure of
        // its own.
        static long Ask()
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 100; i++) AssetCatalogs.Find("shirt", typeof(Texture));
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    [Fact]
    public void Assets_that_use_each_other_in_a_circle_fail_instead_of_waiting_for_ever()
    {
        // The circle is hat and shoe; shirt only leads into it. The check therefore has to notice
        // a circle that doesn't contain the asset asked for.
        content.Add("shirt", "Texture", deps: ["hat"]).Add("hat", "Texture", deps: ["shoe"]).Add("shoe", "Texture", deps: ["hat"]);
        Load();
        Assert.False(Run(service.LoadAssetAsync<Texture>("shirt")).IsAlive);
    }

    [Fact]
    public void Requests_for_one_asset_share_one_load_until_the_last_is_released()
    {
        content.Add("shirt", "Texture");
        Load();
        var gate = new TaskCompletionSource();
        // The gate is set after Load, so that it holds back the asset and not the catalogue. It
        // keeps the load unfinished until all three requests have been made; otherwise the later
        // ones might merely find a finished asset.
        content.Gate = gate.Task;
        var asked = new[] { service.LoadAssetAsync<Texture>("shirt"), service.LoadAssetAsync<Texture>("id-shirt") };
        var sprite = service.LoadAssetAsync<Sprite>("shirt");
        gate.SetResult();

        var references = Run(Task.WhenAll(asked));
        var texture = references[0].Item!;
        // Address and id lead to one texture, and the sprite asked for under the same key is built
        // on that texture too. The width of 2 comes from the fetched picture.
        Assert.Equal((texture, texture, 2), (references[1].Item, Run(sprite).Item!.Texture, texture.Width));
        // Counted from the start of the test, Load included; the three requests must not bring it
        // above two.
        Assert.Equal(2, content.Fetched.Count);

        // Both texture references go, yet the texture has to live on because the sprite needs it.
        // Step comes before the check so that a release still pending would show.
        foreach (var reference in references) reference.Dispose();
        Step();
        Assert.True(texture.IsAlive());
        sprite.Result.Dispose();
        Step();
        Assert.False(texture.IsAlive());

        // Its file is still there, so that it comes back without a network.
        content.Gate = Task.FromException(new HttpRequestException("silence"));
        Assert.True(Run(service.LoadAssetAsync<Texture>("shirt")).Item.IsAlive());
    }

    [Fact]
    public void One_missing_asset_among_three()
    {
        // The null text leaves b in the catalogue without a file that can be loaded, so it is
        // found but fails.
        content.Add("a", "Texture", labels: ["all"]).Add("b", "Texture", text: null, labels: ["all"]).Add("c", "Texture", labels: ["all"]);
        Load();
        var locations = Run(service.LoadResourceLocationsAsync("all"));
        var seen = 0;

        // Unpacked loading keeps one place per location: the result has three references, the
        // middle one without an item, and the callback runs for the two that loaded.
        var unpacked = Run(service.LoadUnpackedAssetsAsync<Texture>(locations, _ => seen++));
        Assert.Equal(["a", null, "c"], unpacked.Select(reference => reference.Item?.Name));
        Assert.Equal(2, seen);

        // With releaseDependenciesOnFailure false the list shrinks to what did load, here a and c.
        // The next request, by locations, fails as a whole because of the same missing b.
        using var rest = Run(service.LoadAssetsAsync<Texture>(["all"], MergingMode.Union, releaseDependenciesOnFailure: false));
        Assert.Equal(["a", "c"], rest.Item!.Select(texture => texture.Name));
        Assert.False(Run(service.LoadAssetsAsync<Texture>(locations)).IsAlive);
        // Three loads run into b, but its own warning is expected once, from the unpacked load;
        // the other two report only their collection. Only first lines are compared, since what
        // follows them may vary.
        Assert.Equal(
            [
                "Warning [AssetServices] Failed to load addressable asset with location: b",
                "Warning [AssetServices] Failed to load some or all addressable assets from keys collection but releaseDependenciesOnFailure was "
                    + "set to false: Type: Moxaris.Engine.Graphics.Texture",
                "Warning [AssetServices] Failed to load addressable assets from locations list: Type: Moxaris.Engine.Graphics.Texture",
            ], Problems.Select(line => line.Split('\n')[0]));

        // The failure took nothing from those who hold the others.
        Step();
        // Here rest.Item![1] is c, as b has no place in that list. The failed request had asked
        // for a and c as well, so giving up its share must leave the shares held here untouched.
        Assert.All([unpacked[0].Item, rest.Item![1]], texture => Assert.True(texture.IsAlive()));
        // Asking for nothing succeeds with an empty list, whereas a key that matches nothing
        // fails.
        Assert.Empty(Run(service.LoadAssetsAsync<Texture>([])).Item!);
        Assert.False(Run(service.LoadAssetsAsync<Texture>(["nothing"], MergingMode.Union)).IsAlive);
    }

    [Fact]
    public void All_assets_of_a_label_come_together()
    {
        content.Add("shirt", "Texture", labels: ["red"]).Add("hat", "Texture", labels: ["red"]).Add("shoe", "Texture");
        Load();
        var builtIn = new BuiltinAssetsService(new BuiltinAssets(
            [new() { key = "shirt", labels = ["red"], asset = new Texture(1, 1) }, new() { key = "hat", labels = ["red"], asset = new Texture(1, 1) }]));
        foreach (var from in (BaseAssetsService[])[service, builtIn])
        {
            // The callback has to run once per asset. The comparison is between sets, so the order
            // of the calls is left open.
            var seen = new List<Texture>();
            using var red = Run(from.LoadAssetsAsync<Texture>("red", seen.Add, true));
            Assert.Equal(2, seen.Count);
            Assert.Equal(red.Item!.ToHashSet(), [.. seen]);
        }
        Assert.False(Run(service.LoadAssetsAsync<Texture>("green", null, true)).IsAlive);
        Assert.StartsWith("Warning [AssetServices] Failed to load matching addressable assets. Key: green; Type: ", Assert.Single(Problems));
    }

    [Fact]
    public void Settings_come_with_the_assets_that_they_name()
    {
        // The settings name their icon by its address, and the entry also lists it under deps. The
        // JSON keys match the field names of Look.
        content.Add("icon", "Sprite")
            .Add("look", nameof(Look), """{"icon": "icon", "parts": [{"displayName": "Sleeve", "asset": "id-x"}], "tint": "#FF0000FF"}""", deps: ["icon"]);
        Load();

        var look = Run(service.LoadAssetAsync<DataAsset>("look"));
        // Both objects are taken out before Dispose, because a reference gives no item after its
        // release. The request names DataAsset, the base class, and must still yield a Look.
        var (icon, item) = (((Look)look.Item!).icon!, (Look)look.Item!);
        // The red part FF of "#FF0000FF" is read as 1.
        Assert.Equal(("look", "icon", "Sleeve", new AssetReference("id-x"), 1f),
            (item.Name, icon.Name, item.parts[0].displayName, item.parts[0].asset, item.tint.R));
        // Nobody but the settings holds the icon, so its texture has to go with them.
        look.Dispose();
        Step();
        Assert.False(icon.Texture.IsAlive());
    }

    /// <summary>
    /// The public fields are filled from the JSON: a string for icon becomes the loaded Sprite,
    /// while the asset inside a part stays an AssetReference.
    /// </summary>
    public sealed class Look : DataAsset
    {
        public Sprite? icon;
        public List<AddressableMetadata> parts = [];
        public Engine.Maths.Color tint;
    }

    [Fact]
    public void A_group_gives_the_first_answer_and_releases_the_others()
    {
        content.Add("shirt", "Texture");
        Load();
        var builtIn = new Texture(1, 1);
        var group = new GroupedAssetsService([service, new BuiltinAssetsService(new BuiltinAssets([new() { key = "shirt", asset = builtIn }]))]);

        var found = Run(group.LoadAssetAsync<Texture>("shirt"));
        Assert.Equal("shirt", found.Item!.Name);
        // The tracker finds only resources that somebody holds. Its failure shows that the group
        // kept no reference to the built-in texture.
        Assert.False(ReferencedResourcesTracker.TryGetNewReference(builtIn, out _));
        Assert.Equal("shirt shirt", Found(group, MergingMode.Union, "shirt"));
        // Both services contribute a location for the key, in the order of the group. The second
        // belongs to the built-in list, and loading it must reach that service although the first
        // one knows the same key.
        Assert.Same(builtIn, Run(group.LoadAssetAsync<Texture>(Run(group.LoadResourceLocationsAsync("shirt"))[1])).Item);
        Assert.False(Run(new GroupedAssetsService([]).LoadAssetAsync<Texture>("shirt")).IsAlive);
    }

    [Fact]
    public void Content_that_leaves_out_a_key_gets_nothing_for_it()
    {
        content.Add("shirt", "Texture");
        Load();
        var group = new GroupedAssetsService([service, new ResourceAssetsService(),
            new BuiltinAssetsService(new BuiltinAssets([new() { key = "shirt", asset = new Texture(1, 1) }]))]);
        // The null-forgiving operator only quiets the compiler; the services really receive null,
        // and have to answer it like a key that nobody knows.
        string leftOut = null!;
        Assert.False(Run(group.LoadAssetAsync<Texture>(leftOut)).IsAlive);
        Assert.Empty(Run(group.LoadResourceLocationsAsync(leftOut)));
    }

    [Fact]
    public void Entries_of_the_built_in_list_that_cannot_serve_are_reported()
    {
        // One usable entry, a, among three that aren't: one has no key, b repeats the texture of
        // a, and c has no asset. The first two are reported in list order; the expected list has
        // no line for c.
        var texture = new Texture(1, 1, "t");
        var assets = new BuiltinAssets([new() { asset = texture }, new() { key = "a", asset = texture },
            new() { key = "b", asset = texture }, new() { key = "c" }]);
        Assert.Equal(
            [
                "Error [BuiltinAssets] found asset with null or empty key: t (Texture). The asset will not be added",
                "Error [BuiltinAssets] found duplicated asset: t (Texture) (key: b. This key and labels will be ignored",
            ], Problems);
        Assert.True(assets.TryGetAsset<Texture>("a", out _));
        Assert.False(assets.TryGetAsset<Texture>("b", out _) || assets.TryGetAsset<Texture>("", out _));
    }
}

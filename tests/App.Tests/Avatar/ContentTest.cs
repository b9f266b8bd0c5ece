using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Content;
using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.App.Tests.Avatar;

/// <summary>Has the catalogues that the content builder wrote.</summary>
public abstract class ContentTest : AppTest
{
    protected readonly AddressableAssetsService assets = new();

    // Whatever nobody holds goes when memory is tidied up.
    private readonly List<IDisposable> held = [];

    protected ContentTest()
    {
        ContentTypes.Register();
        AssetCatalogs.Properties["BaseUrl"] = ContentTree.Folder;
        AssetCatalogs.Fetch = address => File.ReadAllBytesAsync(address);
        foreach (var part in (string[])["static", "generative", "looks", "library"])
            Run(AssetCatalogs.LoadAsync(Path.Combine(ContentTree.Assets, part, "catalog_moxaris.json"), part));
        AvatarResources.Register();
        DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContext(assets);
    }

    public override void Dispose()
    {
        foreach (var loaded in held) loaded.Dispose();
        base.Dispose();
    }

    /// <summary>Stays for the whole test.</summary>
    protected T Load<T>(string address) where T : class
    {
        var loaded = Run(assets.LoadAssetAsync<T>(address));
        held.Add(loaded);
        return loaded.Item!;
    }

    protected static UnifiedMoxariController Make(AvatarDefinition definition) =>
        Run(AvatarsFactory.CreateUnifiedMoxariAsync(definition.SerializeDefinition()))!;

    /// <summary>For an avatar that went while it was made. What was on its way for it still comes, and has to be let go of then.</summary>
    protected static void AssertNothingIsLeftOf(AvatarDefinition gone)
    {
        // All of it has come when the same is there for somebody else, who is given up after some seconds.
        Run(AvatarsFactory.Expect(gone.SerializeDefinition()));
        Step(6 * 60);
        Assert.Empty(LiveHandles.ByType);
    }
}

using Moxaris.Assets;
using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.Content;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Objects;
using Moxaris.Refs;

namespace Moxaris.Gallery;

/// <summary>The content as the app finds and loads it, without its services. Avatars can be made of it.</summary>
public static class BuiltContent
{
    public static async Task<IAssetsService> OpenAsync()
    {
        CustomInstrumentationManager.Initialize([]);
        ContentTypes.Register();
        AssetCatalogs.Properties["BaseUrl"] = ContentTree.Folder;
        AssetCatalogs.Fetch = address => File.ReadAllBytesAsync(address);
        foreach (var part in (string[])["static", "generative", "looks", "library"])
            await AssetCatalogs.LoadAsync(Path.Combine(ContentTree.Folder, "StandaloneLinux64", part, "catalog_moxaris.json"), part);
        var assets = new AddressableAssetsService();
        AvatarResources.Register();
        DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContext(assets);
        return assets;
    }

    /// <summary>Everything of a type that has the label. It stays loaded as long as the node is there.</summary>
    public static async Task<T[]> LoadAsync<T>(this IAssetsService assets, Node user, string label) where T : class
    {
        var loaded = await assets.LoadUnpackedAssetsAsync<T>([label], MergingMode.Union);
        user.Borrow(loaded.Select(reference => (Ref)reference));
        return [.. loaded.Select(reference => reference.Item).OfType<T>()];
    }

    /// <summary>Keeps them loaded as long as the node is there.</summary>
    public static void Borrow(this Node user, params IEnumerable<Ref> references) => user.GetOrAdd<Borrowed>().References.AddRange(references);

    private sealed class Borrowed : Component
    {
        public List<Ref> References { get; } = [];

        protected override void OnDestroyed() => References.ForEach(reference => reference.Dispose());
    }
}

/*
 * Loads the libraries of materials and patterns and puts them in the order of the content records.
 * Each load waits for the user, fetches the shelves and then the records, and leaves filtering and
 * sorting to ArrangeAsync. LibraryOfTheMoment keeps the two results and starts a load when
 * somebody asks. Thumbnails come about differently: those of materials are rendered from the
 * surface, those of patterns are loaded from the location that the library names.
 */
using Moxaris.Accounts;
using Moxaris.Assets;
using Moxaris.AssetsService;
using Moxaris.Components.Avatars.Context;
using Moxaris.Content;
using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.CustomWearables.Service;

/// <summary>The libraries of the catalogues, with what the content records name and in their order.</summary>
public sealed class StyleAssetsService : IStyleAssetsService
{
    private const string MaterialLibraryAddress = "UgcwMaterialLibrary", PatternLibraryLabel = "pattern";

    private readonly IAssetsService assets;
    private readonly IAvatarImageLibraryAssetMetadataProvider pictures;
    private readonly IAvatarMaterialAssetMetadataProvider materials;
    private readonly SurfaceTextureIconRenderer icons;
    private readonly IAccountService? account;
    private readonly LibraryOfTheMoment materialIds, patternIds;

    public StyleAssetsService(IAssetsService assets, IAvatarImageLibraryAssetMetadataProvider pictures, IAvatarMaterialAssetMetadataProvider materials,
        UgcPatternsProvider patterns, SurfaceTextureIconRenderer icons, IAccountService? account = null)
    {
        (this.assets, this.pictures, this.materials, this.icons) = (assets, pictures, materials, icons);
        this.account = account;
        (MaterialsProvider, PatternsProvider) = (StyleTextures.Materials(assets), patterns);
        (materialIds, patternIds) = (new(LoadMaterialsAsync), new(LoadPatternsAsync));
        // Comes last because both loads use the fields set above. Nobody waits for it here; who
        // needs the end awaits RefreshAsync.
        _ = RefreshAsync();
    }

    public ICategorizedItems<string> MaterialIds => materialIds;

    public ICategorizedItems<string> PatternIds => patternIds;

    public IAssetsProvider<Texture> MaterialsProvider { get; }

    public IAssetsProvider<Texture> PatternsProvider { get; }

    public Task RefreshAsync() => Task.WhenAll(materialIds.LoadAsync(), patternIds.LoadAsync());

    public async Task<Ref<Texture>> LoadMaterialThumbnailAsync(string? id)
    {
        if (string.IsNullOrEmpty(id)) return default;
        // The surface is needed only until the icon is rendered. The await below stays inside this
        // scope, so the reference isn't released too early.
        using var surface = await MaterialsProvider.LoadAssetAsync(id);
        return surface.IsAlive ? await icons.CachedRenderIconAsTexture(id, surface.Item) : default;
    }

    /// <summary>
    /// Doesn't wait for the library: until that has loaded, the answer is an empty reference,
    /// though asking sets the load going.
    /// </summary>
    public async Task<Ref<Texture>> LoadPatternThumbnailAsync(string? id) =>
        patternIds.Loaded?.GetAssetMetadata(id)?.ThumbnailLocation is { } location ? await assets.LoadAssetAsync<Texture>(location) : default;

    private async Task<CategorizedAssetAddressesFromMetadata> LoadMaterialsAsync()
    {
        await WaitForUserAsync();
        using var library = await assets.LoadAssetAsync<AddressableGroupMetadata>(MaterialLibraryAddress);
        // Throws instead of returning an empty library, so that the load counts as failed and is
        // tried again for the next who asks.
        if (library.Item is not { } root) throw Missing("materials");
        var records = await materials.GetAllMaterialAssetsAsync();
        // Awaited rather than passed on, because the shelves belong to the loaded library, which
        // is released when this method ends.
        return await ArrangeAsync(root.children, records.ConvertAll(record => record.DisplayName), records.ConvertAll(record => record.Category));
    }

    private async Task<CategorizedAssetAddressesFromMetadata> LoadPatternsAsync()
    {
        await WaitForUserAsync();
        // Each group with the label is a shelf itself, while the shelves of materials are the
        // children of one root.
        using var library = await assets.LoadAssetsAsync<AddressableGroupMetadata>([PatternLibraryLabel], MergingMode.Intersection);
        if (library.Item is not { } shelves) throw Missing("patterns");
        var records = await pictures.GetImageLibraryAssetsForAssetType(ImageLibraryAssetType.pattern);
        // The records are matched differently here: an asset's display name is looked for among
        // their addresses, and a shelf's among their display names.
        return await ArrangeAsync(shelves, records.ConvertAll(record => record.AssetAddress), records.ConvertAll(record => record.DisplayName));
    }

    /// <summary>The records are read in the user's name. Without accounts, as in the gallery, nobody has to be there.</summary>
    private Task WaitForUserAsync() => account?.UntilSignedIn() ?? Task.CompletedTask;

    /// <summary>
    /// Logs and returns the exception. The callers throw it themselves, so the compiler knows that
    /// their pattern variable is set from there on.
    /// </summary>
    private static InvalidOperationException Missing(string library)
    {
        var message = $"[{nameof(StyleAssetsService)}] couldn't load the UGCW {library} library";
        CrashReporter.LogError(message);
        return new(message);
    }

    /// <summary>Sorts shelves and what is on them. Unknown shelves come first, unknown assets are left out.</summary>
    private async Task<CategorizedAssetAddressesFromMetadata> ArrangeAsync(IEnumerable<AddressableGroupMetadata> shelves,
        List<string?> names, List<string?> categories)
    {
        var found = await Task.WhenAll(shelves.Select(shelf => AddressablesMetadataUtility.CreateAssetGroupMetadataAsync(assets, shelf)));
        // The first record that has a name decides its place. With the categories Wool, Silk,
        // Wool, the Wool shelf gets 0, Silk 1 and an unknown one -1, hence its place in front;
        // equal places keep their order. Assets are filtered first, so none of them gets -1.
        IAssetGroupMetadata[] sorted =
        [
            .. found.OrderBy(shelf => categories.IndexOf(shelf.DisplayName))
                .Select(shelf => new AssetGroupMetadata(shelf.DisplayName, shelf.ThumbnailLocation, shelf.Children,
                    [.. shelf.Assets.Where(asset => names.Contains(asset.DisplayName)).OrderBy(asset => names.IndexOf(asset.DisplayName))])),
        ];
        // The outer group only carries the shelves, as the constructor reads nothing but its
        // children. Without a default asset GetDefaultItem gives null, and ContainsItem is true
        // for null.
        return new(new AssetGroupMetadata("", null, sorted, []), defaultAsset: null, createAllCategory: false);
    }
}

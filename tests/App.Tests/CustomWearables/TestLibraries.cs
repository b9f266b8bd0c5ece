/*
 * Gives tests a style service that has only lists of ids, which can't be loaded until a test
 * supplies them. Load merely sets two arrays; LoadAsync turns them into categorised items when a
 * library is read. Members that would need real textures throw.
 */
using Moxaris.Assets;
using Moxaris.AssetsService;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Assets;

namespace Moxaris.App.Tests.CustomWearables;

/// <summary>Surfaces and patterns that can't be had until the test says so.</summary>
internal sealed class TestLibraries : IStyleAssetsService
{
    private readonly LibraryOfTheMoment materials, patterns;
    /// <summary>
    /// Null means out of reach, unlike an empty array, which is a library that loads and holds
    /// nothing.
    /// </summary>
    private string[]? materialIds, patternIds;

    /// <summary>
    /// The functions read the fields when they are called, so what Load sets later is seen by the
    /// same libraries.
    /// </summary>
    public TestLibraries() => (materials, patterns) = (new(() => LoadAsync(materialIds)), new(() => LoadAsync(patternIds)));

    public ICategorizedItems<string> MaterialIds => materials;

    public ICategorizedItems<string> PatternIds => patterns;

    public IAssetsProvider<Texture> MaterialsProvider => throw new NotSupportedException();

    public IAssetsProvider<Texture> PatternsProvider => throw new NotSupportedException();

    /// <param name="assets">"-" stands for one that no catalogue has.</param>
    public static AssetGroupMetadata Shelf(string name, IAssetGroupMetadata[] children, params string[] assets) =>
        new(name, null, children, [.. assets.Select(asset => new AssetMetadata(asset, null, asset == "-" ? null : new Place(asset)))]);

    public void Load(string[] newMaterials, string[] newPatterns) => (materialIds, patternIds) = (newMaterials, newPatterns);

    public Task RefreshAsync() => Task.WhenAll(materials.LoadAsync(), patterns.LoadAsync());

    public Task<Ref<Texture>> LoadMaterialThumbnailAsync(string? id) => throw new NotSupportedException();

    public Task<Ref<Texture>> LoadPatternThumbnailAsync(string? id) => throw new NotSupportedException();

    /// <summary>
    /// Fails through the task and doesn't throw at the call. The ids lie one shelf below the root,
    /// whose children become the categories.
    /// </summary>
    private static Task<CategorizedAssetAddressesFromMetadata> LoadAsync(string[]? ids) => ids == null
        ? Task.FromException<CategorizedAssetAddressesFromMetadata>(new IOException("silence"))
        : Task.FromResult(new CategorizedAssetAddressesFromMetadata(Shelf("", [Shelf("Things", [], ids)]), null, false));

    private sealed record Place(string PrimaryKey) : IResourceLocation
    {
        public Type? ResourceType => null;
    }
}

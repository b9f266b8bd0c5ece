using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.WardrobeAssets;

/// <summary>
/// The clothes of the customisation wheel: the user's designs, then the ready-made ones. They are listed once, and anew on
/// request or when the catalogues change.
/// </summary>
public sealed class WardrobeAssetManager(MoxarisCmsWardrobeAssetProvider presets, IUgcWardrobeAssetProvider designs)
{
    private Wardrobe wardrobe = new([]);
    private Task? building;
    private int? catalogVersion;

    /// <summary>Lists them anew. Whoever comes while that goes on waits for it.</summary>
    public Task LoadWardrobeAsync()
    {
        Forget();
        return CheckWardrobeIsLoadedAsync();
    }

    /// <summary>Lists them anew when somebody asks again.</summary>
    public void Forget() => catalogVersion = null;

    public async Task CheckWardrobeIsLoadedAsync()
    {
        // What is being listed may be from before a change.
        while (catalogVersion != AssetCatalogs.Version || building is { IsCompleted: false })
            await (building is { IsCompleted: false } ? building : building = Build());
    }

    /// <summary>The list stays as it is; a new one comes with the next change.</summary>
    public async Task<IReadOnlyList<WardrobeAsset>> GetAllWardrobeAssets()
    {
        await CheckWardrobeIsLoadedAsync();
        return wardrobe.All;
    }

    /// <summary>Null when there is none of that kind.</summary>
    public async Task<IReadOnlyList<WardrobeAsset>?> GetWardrobeAssetsForSubcategory(WardrobeSubcategory wardrobeSubcategory)
    {
        await CheckWardrobeIsLoadedAsync();
        return wardrobe.ByKind.GetValueOrDefault(wardrobeSubcategory);
    }

    /// <summary>Of what is listed now.</summary>
    public WardrobeAsset? GetAsset(string assetName) => wardrobe.ByName.GetValueOrDefault(assetName);

    /// <inheritdoc cref="GetAsset"/>
    public bool IsAssetAvailable(string assetName) => wardrobe.ByName.ContainsKey(assetName);

    public IWardrobeAssetProvider GetActiveAssetService() => presets;

    // Those who hold the former list keep it. After a failure whoever asks next tries again: that list may lack the newest, or belong to another user.
    private async Task Build()
    {
        catalogVersion = AssetCatalogs.Version;
        try
        {
            var readyMade = await presets.GetAvailableWardrobeAssets();
            wardrobe = new([.. await designs.GetAvailableWardrobeAssets(readyMade), .. readyMade]);
        }
        catch
        {
            Forget();
            throw;
        }
    }

    private sealed class Wardrobe(List<WardrobeAsset> all)
    {
        public IReadOnlyList<WardrobeAsset> All => all;

        public Dictionary<WardrobeSubcategory, List<WardrobeAsset>> ByKind { get; } = all.GroupBy(asset => asset.Category)
            .ToDictionary(kind => kind.Key, kind => kind.ToList());

        public Dictionary<string, WardrobeAsset> ByName { get; } = all.ToDictionaryGraceful(asset => asset.AssetName, asset => asset, name => name.Length > 0);
    }
}

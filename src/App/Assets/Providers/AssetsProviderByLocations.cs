using Moxaris.Engine.Assets;

namespace Moxaris.Assets;

/// <summary>A family that is known from the start.</summary>
public class AssetsProviderByLocations<T>(IAssetsService assetsService, IEnumerable<IResourceLocation> locations)
    : AssetsProvider<T>(assetsService) where T : class
{
    private readonly AssetFamily family = new([.. locations]);

    protected override Task<AssetFamily> GetFamilyAsync() => Task.FromResult(family);
}

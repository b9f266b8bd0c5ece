/*
 * Answers the base class's loads from one fixed set of locations, whatever the catalogues do
 * later.
 */
using Moxaris.Engine.Assets;

namespace Moxaris.Assets;

/// <summary>A family that is known from the start.</summary>
public class AssetsProviderByLocations<T>(IAssetsService assetsService, IEnumerable<IResourceLocation> locations)
    : AssetsProvider<T>(assetsService) where T : class
{
    /// <summary>
    /// Copied at construction, so later changes to the caller's sequence don't show.
    /// </summary>
    private readonly FamilyMembers family = new([.. locations]);

    protected override Task<FamilyMembers> GetFamilyAsync() => Task.FromResult(family);
}

/*
 * Loads utility vectors by an address built around their id, and leaves the choice of a utility
 * mesh to UtilityMeshConverter.
 */
using Moxaris.Assets;
using Moxaris.Models;

namespace Moxaris.Components.Avatars;

public sealed class UtilityVectorService(IAssetsService assetsService) : IUtilityVectorService
{
    /// <summary>
    /// The id "abc" asks for "gen6Unified_abc_UtilityVectorContainer"; null or empty gives a dead
    /// reference without a request.
    /// </summary>
    public Task<Ref<UtilityVectorContainer>> LoadAsync(string? vectorId) =>
        string.IsNullOrEmpty(vectorId) ? Task.FromResult<Ref<UtilityVectorContainer>>(default)
            : assetsService.LoadAssetAsync<UtilityVectorContainer>($"gen6Unified_{vectorId}_UtilityVectorContainer");

    public UtilMeshName GetUtilityMeshFromAssetCategory(OutfitAsset asset) => UtilityMeshConverter.GetUtilityMeshFromAssetCategory(asset);
}

using Moxaris.Assets;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;

namespace Moxaris.Components.Avatars;

/// <summary>Makes the cloth of elements. It belongs to the caller.</summary>
public interface IPluroMaterialBuilder
{
    /// <summary>The element in the design; null when there is none.</summary>
    Task<PluroMaterial?> BuildPluroMaterialAsync(Split? split);

    /// <summary>Takes the reference over.</summary>
    /// <inheritdoc cref="BuildPluroMaterialAsync(Split?)"/>
    Task<PluroMaterial?> BuildPluroMaterialAsync(Split? split, Ref<UgcElementAsset> elementRef);

    /// <summary>The element before anybody designed it. Takes the reference over; without an element, the cloth isn't alive.</summary>
    PluroMaterial BuildPluroMaterial(Ref<UgcElementAsset> elementRef, string? materialVersion);
}

/// <inheritdoc/>
public sealed class PluroMaterialBuilder(IAssetLoader<UgcElementAsset> elementLoader, IAssetsProvider<Texture>? materialsProvider,
    IAssetsProvider<Texture>? patternsProvider, IAssetsProvider<Texture>? projectedTexturesProvider) : IPluroMaterialBuilder
{
    public async Task<PluroMaterial?> BuildPluroMaterialAsync(Split? split) =>
        string.IsNullOrEmpty(split?.ElementId) ? null : await BuildPluroMaterialAsync(split, await elementLoader.LoadAsync(split.ElementId, AssetLod.Mid));

    public async Task<PluroMaterial?> BuildPluroMaterialAsync(Split? split, Ref<UgcElementAsset> elementRef)
    {
        if (split == null || !elementRef.IsAlive)
        {
            elementRef.Dispose();
            return null;
        }
        var material = BuildPluroMaterial(elementRef, split.MaterialVersion);
        if (!material.IsAlive) return null;
        try
        {
            await material.ApplySplitAsync(split);
            return material;
        }
        catch
        {
            material.Dispose();
            throw;
        }
    }

    public PluroMaterial BuildPluroMaterial(Ref<UgcElementAsset> elementRef, string? materialVersion) =>
        new(materialsProvider, patternsProvider, projectedTexturesProvider, elementRef);
}

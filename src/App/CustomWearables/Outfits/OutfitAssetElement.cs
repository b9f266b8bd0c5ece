using System.Numerics;
using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.CustomWearables.Service;

namespace Moxaris.CustomWearables.Outfits;

/// <summary>
/// An element in live cloth of its own, ready to be worn: who changes the cloth changes what is worn. The meshes are shared with
/// all who wear the element.
/// </summary>
public sealed class OutfitAssetElement : IDisposable
{
    private OutfitAssetElement(UgcElementAsset element, PluroMaterial cloth)
    {
        cloth.Material.Name = element.Id;
        var material = new PackageMaterial { Name = element.Id, Template = cloth.Material, TextureProperties = [], IsShownItself = true };
        (Id, PluroMaterial, RegionCount, ComponentCreators) = (element.Id, cloth, element.Data.Regions, element.ComponentCreators);
        Slots = [.. element.SlotDataAssets.Select(slot => new SlotDataAsset { Name = slot.Name, MeshData = slot.MeshData, Material = material })];
    }

    public string Id { get; }

    public SlotDataAsset[] Slots { get; }

    public IMoxariComponentCreator[] ComponentCreators { get; }

    public PluroMaterial PluroMaterial { get; }

    public int RegionCount { get; }

    /// <summary>As the element was made, with straight arms.</summary>
    public IReadOnlyList<Vector3> Vertices => field ??= [.. Slots.SelectMany(slot => slot.MeshData?.Vertices ?? [])];

    /// <summary>The caller's; null when there is no such element.</summary>
    public static async Task<OutfitAssetElement?> BuildAsync(IAssetLoader<UgcElementAsset> elementLoader,
        IPluroMaterialBuilder pluroMaterialBuilder, string? elementId, string? materialVersion)
    {
        var reference = await elementLoader.LoadAsync(elementId, AssetLod.Mid);
        if (reference.Item is not { } element) return null;
        var cloth = pluroMaterialBuilder.BuildPluroMaterial(reference, materialVersion);
        return cloth.IsAlive ? new(element, cloth) : throw new InvalidOperationException($"There is no cloth for {elementId}.");
    }

    public void Dispose()
    {
        foreach (var slot in Slots) slot.Destroy();
        PluroMaterial.Dispose();
    }
}

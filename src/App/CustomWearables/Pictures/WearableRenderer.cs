/*
 * Builds live views of whole designs and of single elements. A whole design gets a WearableRender,
 * which calls back into this renderer for each element it lacks. An element is loaded by id unless
 * the caller brings it, and then gets one material for all its slots and a mesh for each slot that
 * has mesh data.
 */
using System.Numerics;
using Moxaris.BodyKit.BuildTools;
using Moxaris.Components.Avatars;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;

namespace Moxaris.CustomWearables.Service;

/// <inheritdoc/>
public sealed class WearableRenderer(IAssetLoader<UgcElementAsset> elementLoader, IPluroMaterialBuilder pluroMaterialBuilder) : IWearableRenderer
{
    public async Task<IWearableRender> RenderWearableAsync(Wearable? wearable)
    {
        var render = new WearableRender(this, null);
        var root = render.Root!;
        // Nobody sees it before it is whole.
        root.IsActive = false;
        try
        {
            // A null design returns at once, so the caller gets a view without elements.
            await render.ApplyWearableAsync(wearable);
            root.IsActive = true;
            return render;
        }
        catch
        {
            // The caller never gets this view, so its nodes and loaded elements have to go here.
            render.Dispose();
            throw;
        }
    }

    public async Task<IElementRender?> RenderElementAsync(string elementId, string? materialVersion) =>
        await RenderElementAsync(await elementLoader.LoadAsync(elementId, AssetLod.Mid), materialVersion);

    public Task<IElementRender?> RenderElementAsync(Ref<UgcElementAsset> elementRef, string? materialVersion) =>
        Task.FromResult<IElementRender?>(RenderElement(elementRef, materialVersion));

    private ElementRender? RenderElement(Ref<UgcElementAsset> elementRef, string? materialVersion)
    {
        if (elementRef.Item is not { } element) return null;
        var cloth = pluroMaterialBuilder.BuildPluroMaterial(elementRef, materialVersion);
        // Tested before a node exists, so there is none to destroy on this way out.
        if (!cloth.IsAlive) return null;
        var root = new Node("Element: " + element.Id);
        var (meshes, vertices) = (new List<Ref>(), new List<Vector3>());
        foreach (var slot in element.SlotDataAssets.Where(slot => slot?.MeshData != null))
        {
            var mesh = BodyMeshBuilder.BuildMesh(slot);
            BodyMeshBuilder.MakeRenderer(new("Slot: " + slot.Name, root), slot, mesh, cloth.Material);
            meshes.Add(mesh);
            vertices.AddRange(mesh.Item!.Positions);
        }
        // The bounds span the vertices of all slots together, and the meshes are tied to the
        // root's reference.
        return new(element.Data.Regions, CreateRef.FromDependentResource(CreateRef.FromEngineObject(root), meshes), cloth, Bounds.Of([.. vertices]), vertices);
    }
}

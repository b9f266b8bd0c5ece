/*
 * Builds copies whose mesh and materials are made for them and held through Resources, so they
 * don't depend on the source staying alive. BakeAsync waits for its turn in the operation queue,
 * bakes the materials, clones the nodes under an inactive parent, swaps in the new parts and only
 * then moves the result to its place. TakeSnapshot works in one go and shows the current pose as a
 * mesh in a plain MeshRenderer. The avatar can be disposed or rebuilt during a wait, so BakeAsync
 * asks for its state again afterwards.
 */
using System.Numerics;
using Moxaris.Components.Shaders;
using Moxaris.Engine.Animation;

namespace Moxaris.Components.Avatars;

/// <summary>Makes copies of avatars that need nothing of the live one: animated ones, and ones that keep a pose.</summary>
public static class MoxariBaker
{
    /// <summary>Null when the avatar is gone, or nobody can bake its materials.</summary>
    public static async Task<MoxariBake?> BakeAsync(IMoxari moxari, MaterialBaker? materialBaker, string lod, Node? parent)
    {
        if (moxari.IsDisposed || !materialBaker.IsAlive()) return null;
        materialBaker.ClearCache();
        await OperationQueue.EnqueueAsync(OperationCost.High);
        if (moxari.IsDisposed || moxari.Renderer is not { Mesh: not null } renderer) return null;
        var materials = await BakeMaterialsAsync(moxari, renderer, materialBaker);
        // The avatar may have gone while its materials were baked.
        if (moxari.IsDisposed || renderer.Mesh is not { } source)
        {
            materials.Dispose();
            return null;
        }
        var mesh = CreateRef.FromEngineObject(source.Copy());
        var rig = moxari.Animator?.Rig is { } description ? CreateRef.FromEngineObject(description.Copy()) : default;
        // The inactive parent keeps the clone inactive while its rig, mesh and materials are
        // exchanged. That is why the lookups below have to include inactive nodes.
        var hidden = new Node("Moxari Baker", null, active: false);
        // Not null here: CloneRoot gives null only for a disposed avatar, and nothing is awaited
        // since that was last checked.
        var copy = MoxariUtilities.CloneRoot(moxari, hidden)!;
        copy.Name = $"Moxari Bake ({moxari.Species})";
        copy.SetLayerRecursive(Layers.Default);
        (copy.LocalPosition, copy.LocalRotation, copy.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        if (copy.GetBelow<Animator>(includeInactive: true) is { } animator) animator.Rig = rig.Item;
        var copied = copy.GetBelow<SkinnedRenderer>(includeInactive: true)!;
        // Read before the mesh is exchanged and written back after it, so the face keeps its
        // shape. A mesh with 3 blend shapes gives the weights at 0, 1 and 2.
        var weights = Enumerable.Range(0, source.BlendShapes.Count).Select(copied.GetWeight).ToArray();
        (copied.SharedMesh, copied.SharedMaterials, copied.Enabled) = (mesh.Item!, materials.Item!, true);
        for (var shape = 0; shape < weights.Length; shape++) copied.SetWeight(shape, weights[shape]);
        copy.SetParent(parent, keepWorldPlacement: false);
        hidden.Destroy();
        var bake = copy.Add<MoxariBake>();
        // Has to come before the loop that adds components, because it creates the manager that
        // takes them.
        bake.Initialize(moxari.Species, lod, new Resources(mesh, materials, rig));
        // The bake disposes itself when its node is destroyed, so the reference doesn't have to.
        MoxariReference.Create(bake, copy, disposeOnDestroy: false);
        foreach (var component in moxari.Components?.All ?? []) bake.Components!.Add(component.Copy(), notify: true);
        return bake;
    }

    /// <summary>The pose of this moment.</summary>
    /// <inheritdoc cref="BakeAsync"/>
    public static MoxariSnapshot? TakeSnapshot(IMoxari moxari, MaterialBaker? materialBaker, string lod, Node? parent)
    {
        if (moxari.IsDisposed || !materialBaker.IsAlive() || moxari.Renderer is not { Mesh: { } source } renderer) return null;
        materialBaker.ClearCache();
        var mesh = renderer.Bake();
        mesh.Name = source.Name + "_bake";
        var (meshRef, materials) = (CreateRef.FromEngineObject(mesh), materialBaker.SingleRefBake(renderer.SharedMaterials));
        var node = new Node($"Moxari Snapshot ({moxari.Species}, LOD: {lod})", parent);
        var shown = node.Add<MeshRenderer>();
        shown.SetMesh(mesh);
        shown.SharedMaterials = materials.Item!;
        var snapshot = node.Add<MoxariSnapshot>();
        snapshot.Initialize(moxari.Species, new Resources(meshRef, materials));
        return snapshot;
    }

    /// <summary>Spread over frames. If the avatar changes meanwhile, which takes away what is being baked, all is baked once more in one go.</summary>
    private static async Task<Ref<Material?[]>> BakeMaterialsAsync(IMoxari moxari, SkinnedRenderer renderer, MaterialBaker materialBaker)
    {
        var isChanged = false;
        moxari.Rebuilt += OnRebuilt;
        try
        {
            var materials = await materialBaker.SingleRefBakeAsync(renderer.SharedMaterials);
            // The result for a disposed avatar is handed back as well; BakeAsync then sees that
            // the avatar is gone and disposes it.
            if (!isChanged || moxari.IsDisposed) return materials;
            materials.Dispose();
            materialBaker.ClearCache();
            return materialBaker.SingleRefBake(renderer.SharedMaterials);
        }
        finally
        {
            moxari.Rebuilt -= OnRebuilt;
        }

        void OnRebuilt() => isChanged = true;
    }

    /// <summary>What was made for a copy and goes with it.</summary>
    internal sealed class Resources(params Ref[] references) : IDisposable
    {
        public void Dispose()
        {
            foreach (var reference in references) reference.Dispose();
        }
    }
}

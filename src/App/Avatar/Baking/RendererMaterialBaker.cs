/*
 * Swaps the materials of the renderer on the same node for baked ones and back. BakeMaterials
 * remembers the renderer's own materials, has the baker turn them into one reference for the whole
 * array and shows the result; SwitchBakedMaterials then changes between the two arrays without
 * another bake. The component holds the baked reference until the next successful bake or its own
 * destruction.
 */
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;
using Moxaris.Refs;

namespace Moxaris.Components.Shaders;

/// <summary>Shows the renderer beside it with baked materials, and its own ones again.</summary>
public sealed class RendererMaterialBaker : Component
{
    [Authored] public MaterialBaker? materialBaker;
    [Authored] public bool bakeOnAwake;

    private Renderer? _renderer;
    private Ref<Material?[]> _materialsRef;
    private Material?[] _previousMaterials = [];

    public bool HasBakedMaterialsAssigned { get; private set; }

    public void BakeMaterials()
    {
        if (!materialBaker.IsAlive())
        {
            CrashReporter.LogError("[RendererMaterialBaker] no MaterialBaker has been provided");
            return;
        }
        if ((_renderer ??= Get<Renderer>()) is not { } renderer) return;
        // What is baked already is no source for another bake.
        if (!HasBakedMaterialsAssigned) _previousMaterials = renderer.SharedMaterials;
        materialBaker.ClearCache();
        var baked = materialBaker.SingleRefBake(_previousMaterials);
        // A bake without a result ends here, before the renderer, the flag or the earlier
        // reference are touched.
        if (baked.Item is not { } materials) return;
        renderer.SharedMaterials = materials;
        // Released only now that the renderer shows the new materials, so it is not left with
        // released ones.
        _materialsRef.Dispose();
        (_materialsRef, HasBakedMaterialsAssigned) = (baked, true);
    }

    /// <summary>Changes between the baked and the own materials.</summary>
    public void SwitchBakedMaterials()
    {
        if (_renderer == null || !HasBakedMaterialsAssigned && !_materialsRef.IsAlive) return;
        _renderer.SharedMaterials = HasBakedMaterialsAssigned ? _previousMaterials : _materialsRef.Item!;
        HasBakedMaterialsAssigned = !HasBakedMaterialsAssigned;
    }

    protected override void OnCreated()
    {
        if (bakeOnAwake) BakeMaterials();
    }

    protected override void OnDestroyed()
    {
        // The own materials go back first, because the next line releases the baked ones.
        if (HasBakedMaterialsAssigned && _renderer.IsAlive()) _renderer.SharedMaterials = _previousMaterials;
        _materialsRef.Dispose();
    }
}

/*
 * Bakes the materials of a renderer, on creation or on request, and changes between the two sets.
 * BakeMaterials keeps the renderer's own materials and a reference to the baked ones, and
 * SwitchBakedMaterials swaps them without baking again. Destruction puts the own materials back if
 * the baked ones are showing, then releases the baked ones.
 */
namespace Moxaris.Components.Shaders;

/// <summary>Shows the renderer beside it with baked materials, and its own ones again.</summary>
public sealed class RendererMaterialBaker : Component
{
    [Authored] public MaterialBaker? materialBaker;
    [Authored] public bool bakeOnAwake;

    private Renderer? renderer;
    private Ref<Material?[]> materialsRef;
    private Material?[] previousMaterials = [];

    /// <summary>
    /// Tells whether the baked set is showing, not whether one exists: after switching back it is
    /// false, while materialsRef stays alive for the next switch.
    /// </summary>
    public bool HasBakedMaterialsAssigned { get; private set; }

    public void BakeMaterials()
    {
        if (!materialBaker.IsAlive())
        {
            CrashReporter.LogError("[RendererMaterialBaker] no MaterialBaker has been provided");
            return;
        }
        if ((this.renderer ??= Get<Renderer>()) is not { } renderer) return;
        // What is baked already is no source for another bake.
        if (!HasBakedMaterialsAssigned) previousMaterials = renderer.SharedMaterials;
        materialBaker.ClearCache();
        var baked = materialBaker.SingleRefBake(previousMaterials);
        if (baked.Item is not { } materials) return;
        // The new set goes in before the old reference is disposed, so the renderer is not left
        // with released materials in between.
        renderer.SharedMaterials = materials;
        materialsRef.Dispose();
        (materialsRef, HasBakedMaterialsAssigned) = (baked, true);
    }

    /// <summary>Changes between the baked and the own materials.</summary>
    public void SwitchBakedMaterials()
    {
        // Does nothing before the first successful bake.
        if (renderer == null || !HasBakedMaterialsAssigned && !materialsRef.IsAlive) return;
        renderer.SharedMaterials = HasBakedMaterialsAssigned ? previousMaterials : materialsRef.Item!;
        HasBakedMaterialsAssigned = !HasBakedMaterialsAssigned;
    }

    protected override void OnCreated()
    {
        if (bakeOnAwake) BakeMaterials();
    }

    protected override void OnDestroyed()
    {
        if (HasBakedMaterialsAssigned && renderer.IsAlive()) renderer.SharedMaterials = previousMaterials;
        materialsRef.Dispose();
    }
}

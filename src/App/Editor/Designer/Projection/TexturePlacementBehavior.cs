using Moxaris.Components.Avatars;
using Moxaris.Engine.Physics;

namespace Moxaris.Customization.Designer;

/// <summary>
/// Gets an avatar ready for pictures on its clothes: rays meet the piece that is being designed, as it hangs in the avatar's pose. Whoever
/// uses it has the avatar stand still.
/// </summary>
public sealed class TexturePlacementBehavior : Component
{
    /// <summary>Of the avatar beside the piece. Pictures go through it.</summary>
    private const int RestLayer = Layers.OffScreen;

    private IMoxari? moxari;
    private MeshCollider? collider, rest;
    private Func<Material?> getCloth = () => null;
    private int? collisionMeshBakeDelay;

    /// <summary>Null outside the mode.</summary>
    public Tattooenator? Tattooenator { get; private set; }

    /// <summary>As the avatar stands now. Null while the piece isn't known, and when it isn't worn.</summary>
    public TargetCloth? Target => collider?.Mesh is { } mesh ? new(RayTargets.Take(1 << Layers.Avatar), mesh, collider.Node.WorldMatrix) : null;

    /// <summary>Whether the piece is what a ray meets first of the whole avatar.</summary>
    public bool IsSeenBy(Ray ray) =>
        RayCasts.Cast(ray.Org, ray.Dir, out var hit, layerMask: 1 << Layers.Avatar | 1 << RestLayer) && hit.ColliderId == collider?.Id;

    /// <summary>The piece may hang otherwise than before.</summary>
    public event Action? Baked;

    /// <param name="getCloth">The material of the piece.</param>
    /// <param name="collisionMeshBakeDelay">Frames that the avatar needs to take its pose.</param>
    public void EnterFreeTexturePlacementMode(IMoxari moxari, Func<Material?> getCloth, int collisionMeshBakeDelay)
    {
        if (Tattooenator != null || moxari.Renderer is not { } renderer)
        {
            CrashReporter.LogError("There is no avatar to put pictures on, or it is in use.");
            return;
        }
        (this.moxari, this.getCloth, this.collisionMeshBakeDelay) = (moxari, getCloth, collisionMeshBakeDelay);
        collider = renderer.Node.Add<MeshCollider>();
        rest = new Node("Rest", renderer.Node) { Layer = RestLayer }.Add<MeshCollider>();
        Tattooenator = moxari.Root.Add<Tattooenator>(set => (set.Placement, set.GetCloth) = (this, getCloth));
        moxari.RootRebuilt += BakeSoon;
    }

    public void ExitFreeTexturePlacementMode()
    {
        if (moxari == null) return;
        moxari.RootRebuilt -= BakeSoon;
        DropMeshes();
        if (collider.IsAlive()) collider.Destroy();
        if (rest.IsAlive()) rest.Node.Destroy();
        if (Tattooenator.IsAlive()) Tattooenator.Destroy();
        moxari = null;
        collider = null;
        rest = null;
        Tattooenator = null;
        collisionMeshBakeDelay = null;
    }

    protected override void OnUpdate()
    {
        if (collisionMeshBakeDelay-- is not 0) return;
        collisionMeshBakeDelay = null;
        BakeAsync().Forget();
    }

    protected override void OnDestroyed() => ExitFreeTexturePlacementMode();

    private void BakeSoon() => collisionMeshBakeDelay = 1;

    private async Task BakeAsync()
    {
        var renderer = moxari!.Renderer!;
        DropMeshes();
        var piece = Array.IndexOf(renderer.SharedMaterials, getCloth());
        if (piece < 0) return;
        var mesh = renderer.Bake();
        var others = new Mesh { Positions = mesh.Positions };
        others.Submeshes.AddRange(mesh.Submeshes.Where((_, i) => i != piece));
        var triangles = mesh.Submeshes[piece];
        mesh.Submeshes.Clear();
        mesh.Submeshes.Add(triangles);
        (collider!.Mesh, rest!.Mesh) = (mesh, others);
        // The first ray has to wait until the triangles are sorted.
        var all = RayTargets.Take();
        await Task.Run(() => all.Cast(default, System.Numerics.Vector3.UnitY, out _));
        if (collider?.Mesh == mesh) Baked?.Invoke();
    }

    private void DropMeshes()
    {
        foreach (var part in (MeshCollider?[])[collider, rest])
        {
            part?.Mesh?.Destroy();
            part?.Mesh = null;
        }
    }
}

using Moxaris.Components.Avatars;
using Moxaris.Engine.Physics;

namespace Moxaris.Customization.Designer;

/// <summary>
/// Gets an avatar ready for pictures on its clothes: rays meet the piece that is being designed, as it hangs in the avatar's pose. Whoever
/// uses it has the avatar stand still.
/// </summary>
public sealed class TexturePlacementBehavior : Component
{
    private IMoxari? moxari;
    private MeshCollider? collider;
    private Func<Material?> getCloth = () => null;
    private int? collisionMeshBakeDelay;

    /// <summary>Null outside the mode.</summary>
    public Tattooenator? Tattooenator { get; private set; }

    /// <summary>As the avatar stands now. Null while the piece isn't known, and when it isn't worn.</summary>
    public TargetCloth? Target => collider?.Mesh is { } mesh ? new(RayTargets.Take(1 << Layers.Avatar), mesh, collider.Node.WorldMatrix) : null;

    /// <summary>The piece may hang otherwise than before.</summary>
    public event Action? Baked;

    /// <param name="getCloth">The material of the piece.</param>
    /// <param name="collisionMeshBakeDelay">Frames that the avatar needs to take its pose.</param>
    public void EnterFreeTexturePlacementMode(IMoxari moxari, Func<Material?> getCloth, int collisionMeshBakeDelay)
    {
        if (Tattooenator != null || moxari.Renderer is not { } renderer)
        {
            Log.Error("There is no avatar to put pictures on, or it is in use.");
            return;
        }
        (this.moxari, this.getCloth, this.collisionMeshBakeDelay) = (moxari, getCloth, collisionMeshBakeDelay);
        collider = renderer.Node.Add<MeshCollider>();
        Tattooenator = moxari.Root.Add<Tattooenator>(set => (set.Placement, set.GetCloth) = (this, getCloth));
        moxari.RootRebuilt += BakeSoon;
    }

    public void ExitFreeTexturePlacementMode()
    {
        if (moxari == null) return;
        moxari.RootRebuilt -= BakeSoon;
        collider?.Mesh?.Destroy();
        if (collider.IsAlive()) collider.Destroy();
        if (Tattooenator.IsAlive()) Tattooenator.Destroy();
        (moxari, collider, Tattooenator, collisionMeshBakeDelay) = (null, null, null, null);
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
        var (renderer, own) = (moxari!.Renderer!, collider!);
        own.Mesh?.Destroy();
        own.Mesh = null;
        var piece = Array.IndexOf(renderer.SharedMaterials, getCloth());
        if (piece < 0) return;
        var mesh = renderer.Bake();
        var triangles = mesh.Submeshes[piece];
        mesh.Submeshes.Clear();
        mesh.Submeshes.Add(triangles);
        own.Mesh = mesh;
        // The first ray has to wait until the triangles are sorted.
        var target = Target!;
        await Waits.OnPool(() => target.Cast(new(default, System.Numerics.Vector3.UnitY), out _));
        if (own.IsAlive() && own.Mesh == mesh) Baked?.Invoke();
    }
}

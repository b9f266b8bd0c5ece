using System.Numerics;

namespace Moxaris.Components.Avatars;

/// <summary>Settings that make components for avatars.</summary>
public abstract class MoxariComponentAsset : DataAsset, IMoxariComponentCreator
{
    public abstract MoxariComponent CreateComponent();
}

public sealed class SnapToGroundAsset : MoxariComponentAsset
{
    public override MoxariComponent CreateComponent() => new SnapToGround();
}

/// <summary>Stands the avatar's lowest point on the ground of its parent, anew after each change of its body.</summary>
public sealed class SnapToGround : MoxariComponent
{
    public override string Name => "Snap To Ground";

    public override MoxariComponent Copy() => new SnapToGround();

    /// <summary>The root ends unscaled above its parent's origin, and stays turned: who looks at somebody's back goes on doing so.</summary>
    public static void SnapMoxariToGround(IMoxari moxari)
    {
        var root = moxari.Root;
        if (root.GetBelow<SkinnedRenderer>() is not { } renderer) return;
        var (parent, turn) = (root.Parent, root.LocalRotation);
        root.SetParent(null, keepWorldPlacement: false);
        try
        {
            (root.LocalPosition, root.LocalRotation, root.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
            (root.LocalPosition, root.LocalRotation) = (new(0, -renderer.Bounds.Min.Y, 0), turn);
        }
        finally
        {
            root.SetParent(parent, keepWorldPlacement: false);
        }
    }

    protected override bool TryInitialize()
    {
        if (Moxari!.Components?.TryGet<SnapToGround>(out _) == true)
        {
            CrashReporter.LogError("[SnapToGround] you can only have one SnapToGround component");
            return false;
        }
        OnMoxariRootRebuilt();
        Moxari.RootRebuilt += OnMoxariRootRebuilt;
        return true;
    }

    protected override void OnRemoved() => Moxari!.RootRebuilt -= OnMoxariRootRebuilt;

    private void OnMoxariRootRebuilt() => SnapMoxariToGround(Moxari!);
}

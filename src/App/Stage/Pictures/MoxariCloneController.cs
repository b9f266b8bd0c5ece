using Moxaris.Characters.Dynamics;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;

namespace Moxaris.Stage;

/// <summary>A second one of an avatar that nobody sees, ready to have its picture taken: on the ground, in one pose, on a layer of its own.</summary>
public sealed class MoxariCloneController : Component
{
    private static readonly AnimatorController singleClip = AnimatorController.Of(new AnimationClip { Name = "Pose" });

    private IMoxari moxari = null!;
    private AnimationClip? firstPose;
    private SingleClipOverrider? loadedClip;

    public IMoxari Moxari => moxari;

    /// <summary>The one that the avatar brings along; none for an avatar without.</summary>
    public Camera? CloneCamera { get; private set; }

    /// <param name="pose">It begins in that one, and <see cref="Reset"/> leads back to it.</param>
    public void Initialize(IMoxari moxari, AnimationClip? pose)
    {
        (this.moxari, firstPose) = (moxari, pose);
        this.moxari.Rebuilt += Prepare;
        Prepare();
        Reset();
    }

    public void Reset() => LoadAnimationClip(firstPose);

    /// <summary>Until the avatar is built anew.</summary>
    public void UpdateMaterials(Material[] materials)
    {
        if (moxari.Renderer is { } renderer) renderer.SharedMaterials = materials;
    }

    /// <summary>It shows at once.</summary>
    public SingleClipOverrider? LoadAnimationClip(AnimationClip? clip)
    {
        if (clip == null || moxari.Animator is not { } animator) return null;
        loadedClip?.Destroy();
        loadedClip = new(singleClip, moxari, clip);
        animator.Update(0);
        AdjustPositionForGround();
        // Its picture is taken within this frame.
        DynamicsStructure.PreWarmBelow(Node);
        return loadedClip;
    }

    /// <summary>Of the pose that it is in.</summary>
    public Bounds GetBounds()
    {
        if (moxari.Renderer is not { } renderer) return default;
        renderer.HasExactBounds = true;
        return renderer.Bounds;
    }

    public void AdjustPositionForGround() => Node.Position = new(0, Node.Position.Y - GetBounds().Min.Y, 0);

    public void SetLayer(int layer) => Node.SetLayerRecursive(layer);

    protected override void OnReleased()
    {
        loadedClip?.Destroy();
        moxari.Rebuilt -= Prepare;
        moxari.Dispose();
    }

    private void Prepare()
    {
        CloneCamera = Node.GetBelow<Camera>(includeInactive: true);
        if (CloneCamera != null) (CloneCamera.IsPhysical, CloneCamera.SensorSize, CloneCamera.GateFit) = (true, new(25, 25), GateFit.Overscan);
        SetLayer(Layers.OffScreen);
        if (LoadAnimationClip(loadedClip?.Clip) == null) AdjustPositionForGround();
    }
}

public static class AvatarControllerExtensions
{
    /// <summary>Null for an avatar that is gone. Whoever asks destroys it.</summary>
    /// <param name="pose">The clone begins in it.</param>
    public static MoxariCloneController? CreateClone(this IAvatarController? avatarController, AnimationClip? pose)
    {
        if (avatarController?.Controller.Moxari.Clone() is not { } clone) return null;
        var node = new Node("User Unified Moxari - Offscreen Clone");
        clone.Root.SetParent(node, keepWorldPlacement: false);
        var controller = node.Add<MoxariCloneController>();
        controller.Initialize(clone, pose);
        return controller;
    }
}

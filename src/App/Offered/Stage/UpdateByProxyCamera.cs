using System.Numerics;

namespace Moxaris.Stage;

/// <summary>
/// Has its camera stand where another one is, and see as that does, while a movement other than the default plays. It needs no
/// virtual cameras; the stage, which blends between views, has <see cref="AnimatedCameraController"/>.
/// </summary>
public sealed class UpdateByProxyCamera : Component
{
    private Camera camera = null!;
    private AnimatedCameraState state = null!;
    private (Vector3 Position, Quaternion Rotation) home;
    private (bool IsPhysical, float FieldOfView) lens;
    private bool followedLastFrame;

    /// <summary>The one to follow.</summary>
    [Authored] public Camera? ProxyCamera { get; set; }

    protected override void OnStart()
    {
        (camera, state) = (Get<Camera>()!, Get<AnimatedCameraState>()!);
        home = (Node.Position, Node.Rotation);
    }

    protected override void OnLateUpdate()
    {
        if (!ProxyCamera.IsAlive()) return;
        if (state.FollowingProxy)
        {
            if (!followedLastFrame) lens = (camera.IsPhysical, camera.FieldOfView);
            Node.SetPlacement(ProxyCamera.Node.Position, ProxyCamera.Node.Rotation);
            // What is as wide as the proxy's picture still fits into a wide one.
            (camera.IsPhysical, camera.FocalLength) = (true, ProxyCamera.FocalLength / Math.Max(camera.Aspect, 1));
        }
        else if (followedLastFrame)
        {
            Node.SetPlacement(home.Position, home.Rotation);
            camera.IsPhysical = lens.IsPhysical;
            camera.FieldOfView = lens.FieldOfView;
        }
        followedLastFrame = state.FollowingProxy;
    }
}

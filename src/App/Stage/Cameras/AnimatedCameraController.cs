using System.Numerics;
using Moxaris.Engine.Cameras;

namespace Moxaris.Stage;

/// <summary>Whether the view follows the camera that clips move: while some movement other than the default plays.</summary>
public sealed class AnimatedCameraState : Component
{
    public const string DefaultSceneId = "Default";

    public bool FollowingProxy { get; private set; }

    /// <param name="sceneId">The movement that plays now.</param>
    public void OnSceneSwitched(string? sceneId) => FollowingProxy = sceneId != DefaultSceneId;
}

/// <summary>Stands where the camera is that clips move, and sees as far.</summary>
public sealed class AnimatedCameraController : Component, ICameraType
{
    /// <summary>Millimetres.</summary>
    private static readonly Vector2 sensorSize = new(25, 25);

    private Camera? animatedCamera;
    private bool hasFollowed, isOn;

    public void ConfigureVirtualCamera() => (View.Body, View.Aim) = (CameraBody.HardLock, CameraAim.SameAsFollowTarget);

    public void TriggerBehaviour(bool value) => isOn = value;

    public void SetAnimatedCamera(Camera? camera) => (animatedCamera, View.FollowTarget) = (camera, camera?.Node);

    protected override void OnLateUpdate()
    {
        if (!isOn || !animatedCamera.IsAlive()) return;
        if (Get<AnimatedCameraState>()!.FollowingProxy)
        {
            if (!hasFollowed) View.Lens = View.Lens with { IsPhysical = true, SensorSize = sensorSize, GateFit = GateFit.Overscan };
            var angle = 2 * MathF.Atan(View.Lens.SensorSize.Y / (2 * animatedCamera.FocalLength));
            View.Lens = View.Lens with { FieldOfView = float.RadiansToDegrees(angle) };
            hasFollowed = true;
            return;
        }
        if (hasFollowed) View.Lens = View.Lens with { IsPhysical = false };
        hasFollowed = false;
    }

    private VirtualCamera View => field ??= Get<VirtualCamera>()!;
}

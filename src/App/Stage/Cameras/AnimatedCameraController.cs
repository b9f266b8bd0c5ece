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
    private Node? eye;
    private bool hasFollowed, isOn;

    /// <summary>The part of the screen that the clips' picture is fitted into. Without one it fills all of it.</summary>
    public RectTransform? Viewport { get; set; }

    public bool IsFullScreen { get; set; }

    /// <summary>Where the viewport begins from below and how high it is, in shares of the screen.</summary>
    private (float From, float Share) Part
    {
        get
        {
            if (IsFullScreen || !Viewport.IsAlive()) return (0, 1);
            Span<Vector3> corners = stackalloc Vector3[4];
            Viewport.GetWorldCorners(corners);
            var from = corners[0].Y / VirtualScreen.Height;
            return (from, Math.Max(corners[1].Y / VirtualScreen.Height - from, 0.1f));
        }
    }

    public void ConfigureVirtualCamera() => (View.Body, View.Aim) = (CameraBody.HardLock, CameraAim.SameAsFollowTarget);

    public void TriggerBehaviour(bool value) => isOn = value;

    public void SetAnimatedCamera(Camera? camera) => (animatedCamera, View.FollowTarget) = (camera, camera?.Node);

    protected override void OnLateUpdate()
    {
        if (!isOn || !animatedCamera.IsAlive()) return;
        if (Get<AnimatedCameraState>()!.FollowingProxy)
        {
            if (!hasFollowed) View.Lens = View.Lens with { IsPhysical = true, SensorSize = sensorSize, GateFit = GateFit.Overscan };
            var (from, share) = Part;
            var slope = View.Lens.SensorSize.Y / (2 * animatedCamera.FocalLength * share);
            View.Lens = View.Lens with { FieldOfView = float.RadiansToDegrees(2 * MathF.Atan(slope)) };
            hasFollowed = true;
            // It looks past the picture's middle. The sensor is square, and a tall screen shows more above and below it.
            var down = (2 * from + share - 1) * slope * VirtualScreen.Height / VirtualScreen.Width;
            eye ??= new("Eye " + Node.Name, Node.Parent);
            eye.SetPlacement(animatedCamera.Node.Position, animatedCamera.Node.Rotation * Rotation.FromEuler(float.RadiansToDegrees(MathF.Atan(down)), 0, 0));
            View.FollowTarget = eye;
            return;
        }
        if (hasFollowed) (View.Lens, View.FollowTarget) = (View.Lens with { IsPhysical = false }, animatedCamera.Node);
        hasFollowed = false;
    }

    private VirtualCamera View => field ??= Get<VirtualCamera>()!;
}

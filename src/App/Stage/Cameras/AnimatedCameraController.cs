using System.Numerics;
using Moxaris.Engine.Cameras;
using Moxaris.Models;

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

    /// <summary>The screen shows more above and below than videos do, as their sensor is as wide as either. People's part in it is smaller.</summary>
    private const float OnScreen = LookFraming.VideoShape * VirtualScreen.Width / VirtualScreen.Height,
        People = LookFraming.Share * OnScreen, PeopleFrom = 0.5f + (LookFraming.From - 0.5f) * OnScreen;

    /// <summary>What people get of the whole screen. Raised arms need more.</summary>
    private const float Whole = 0.72f;

    /// <summary>Of somebody of the usual figure, in metres.</summary>
    private const float Height = 1.8f;

    private Camera? animatedCamera;
    private Node? eye;
    private bool hasFollowed, isOn;

    /// <summary>The part of the screen that people get. Without one, the picture is that of the clips, with room for words below.</summary>
    public RectTransform? Viewport { get; set; }

    /// <summary>Nothing else is on the screen, and people stand in its middle, be they tall or not.</summary>
    public bool IsFullScreen { get; set; }

    internal Stature Stature { get; set; } = new(null);

    /// <summary>
    /// Where somebody of the usual figure begins from below and how high they are, in shares of the screen. Whoever is taller gets no more of it.
    /// </summary>
    private (float From, float Share) Part
    {
        get
        {
            var (from, share) = IsFullScreen ? ((1 - Whole) / 2, Whole) : Viewport.IsAlive() ? Measure(Viewport) : (PeopleFrom, People);
            return (from, share / (1 + Math.Max(Stature.RiseAt(Height), 0) / Height));
        }
    }

    private VirtualCamera View => field ??= Get<VirtualCamera>()!;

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
            var scale = share / People;
            var slope = View.Lens.SensorSize.Y / (2 * animatedCamera.FocalLength * scale);
            View.Lens = View.Lens with { FieldOfView = float.RadiansToDegrees(2 * MathF.Atan(slope)) };
            hasFollowed = true;
            // Looks past the clips' people, so that they stand in the middle of their part.
            var down = RiseOf(from, share, slope) - RiseOf(PeopleFrom, People, slope * scale);
            eye ??= new("Eye " + Node.Name, Node.Parent);
            eye.SetPlacement(animatedCamera.Node.Position, animatedCamera.Node.Rotation * Rotation.FromEuler(down, 0, 0));
            View.FollowTarget = eye;
            return;
        }
        if (hasFollowed) (View.Lens, View.FollowTarget) = (View.Lens with { IsPhysical = false }, animatedCamera.Node);
        hasFollowed = false;
    }

    private static (float From, float Share) Measure(RectTransform viewport)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        viewport.GetWorldCorners(corners);
        var from = corners[0].Y / VirtualScreen.Height;
        return (from, Math.Max(corners[1].Y / VirtualScreen.Height - from, 0.1f));
    }

    /// <summary>How many degrees the middle of a part of the screen lies above its own.</summary>
    /// <param name="slope">From the screen's middle to its side.</param>
    private static float RiseOf(float from, float share, float slope) =>
        float.RadiansToDegrees(MathF.Atan((2 * from + share - 1) * slope * VirtualScreen.Height / VirtualScreen.Width));
}

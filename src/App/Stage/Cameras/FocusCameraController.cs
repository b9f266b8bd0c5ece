using System.Numerics;
using Moxaris.Engine.Cameras;

namespace Moxaris.Stage;

/// <summary>
/// Frames something so that it fills a part of the screen. It stands beside a mixing camera with two views, a nearer and
/// a farther one.
/// </summary>
public sealed class FocusCameraController : Component, ICameraType
{
    /// <summary>The part of the screen that screens leave free above and below, until one names a part of its own.</summary>
    public const float FreeShare = 0.76f;

    private static readonly Rect betweenBars = new(new Vector2(0, 0.12f) * VirtualScreen.Size, new Vector2(1, FreeShare) * VirtualScreen.Size);

    private VirtualCamera[] cameras = [];
    private Node? followAnchor, lookAtAnchor;
    private IFocusable? focusable;
    private RectTransform? viewport;
    private Rect? framedViewport;
    private Bounds targetBounds;
    private Vector3 direction;
    private bool isOn, isFullScreen;

    /// <summary>What it frames until somebody names another target.</summary>
    [Authored] public CameraFocusPoint CameraFocusPoint { get; set; } = null!;

    /// <summary>Vertical, in degrees.</summary>
    [Authored] public float FieldOfView { get; set; } = 40;

    /// <summary>How much farther away than asked the nearer and the farther view stand.</summary>
    [Authored] public Vector3[] InitialOffsets { get; set; } = [new(0, 0, 0.1f), new(0, 0, 0.5f)];

    public void ConfigureVirtualCamera()
    {
        var mixing = Get<MixingCamera>()!;
        cameras = [.. Enumerable.Range(0, InitialOffsets.Length).Select(i => mixing.GetChild(i)).OfType<VirtualCamera>()];
        if (cameras.Length < InitialOffsets.Length)
        {
            CrashReporter.Log("Virtual Cameras are missing on Mixing Camera", LogSeverity.Log);
            return;
        }
        followAnchor ??= new("Follow Anchor " + Node.Name, Node.Parent);
        lookAtAnchor ??= new("Look At Anchor " + Node.Name, Node.Parent);
        foreach (var camera in cameras)
        {
            camera.Lens = new(FieldOfView) { IsPhysical = true, GateFit = GateFit.Vertical };
            (camera.Body, camera.Aim, camera.FollowTarget, camera.LookAtTarget) = (CameraBody.Framing, CameraAim.LookAtTarget, followAnchor, lookAtAnchor);
        }
        SetTargetFocusable(CameraFocusPoint);
        FrameFocusable();
        // Who has a target of their own names it right after this.
        framedViewport = null;
    }

    public void TriggerBehaviour(bool value) => isOn = value;

    /// <summary>
    /// Where the target is and how it wants to be seen counts as of now; null keeps the one before. The view moves with
    /// the next change of the viewport.
    /// </summary>
    public void SetTargetFocusable(IFocusable? focusable)
    {
        if (focusable != null) (this.focusable, targetBounds, direction) = (focusable, focusable.GetBounds(), focusable.TargetViewDirection);
    }

    /// <param name="viewport">The part of the screen that the target fills; null keeps the one before.</param>
    public void SetTargetViewport(RectTransform? viewport) => (this.viewport, framedViewport) = (viewport ?? this.viewport, null);

    public void SetFullScreen(bool isFullScreen)
    {
        this.isFullScreen = isFullScreen;
        FrameFocusable();
    }

    protected override void OnLateUpdate()
    {
        if (isOn && framedViewport != Viewport) FrameFocusable();
    }

    /// <summary>In pixels of the screen.</summary>
    private Rect Viewport
    {
        get
        {
            if (isFullScreen) return new(Vector2.Zero, VirtualScreen.Size);
            if (!viewport.IsAlive()) return betweenBars;
            Span<Vector3> corners = stackalloc Vector3[4];
            viewport.GetWorldCorners(corners);
            return new(corners[0].Xy(), (corners[2] - corners[0]).Xy());
        }
    }

    private void FrameFocusable()
    {
        if (focusable == null || cameras.Length < InitialOffsets.Length) return;
        var viewport = Viewport;
        framedViewport = viewport;
        if (viewport.Height <= 0) return;
        // What the whole screen shows at the target's distance.
        var height = targetBounds.Size.Y * VirtualScreen.Height / viewport.Height;
        var distance = height / 2 / MathF.Tan(float.DegreesToRadians(FieldOfView) / 2);
        // The camera looks past the target, so that it stands in the middle of its part of the screen.
        var lift = new Vector3(0, (VirtualScreen.Height / 2f - viewport.Center.Y) / VirtualScreen.Height * height, 0);
        followAnchor!.Position = targetBounds.Center;
        lookAtAnchor!.Position = targetBounds.Center + lift;
        for (var i = 0; i < cameras.Length; i++) cameras[i].TrackedOffset = direction.Normalized() * distance + InitialOffsets[i] + lift;
    }
}

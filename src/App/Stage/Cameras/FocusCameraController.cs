using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Cameras;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Components.Cameras;

/// <summary>
/// Frames something so that it fills a part of the screen. It stands beside a mixing camera with two views, a nearer and
/// a farther one.
/// </summary>
public sealed class FocusCameraController : Component, ICameraType
{
    private const float fieldOfView = 40;

    /// <summary>How much farther to the front than asked each of the two views stands.</summary>
    private static readonly Vector3[] initialOffsets = [new(0, 0, 0.1f), new(0, 0, 0.5f)];

    /// <summary>What screens leave free above and below, until one names a part of its own.</summary>
    private static readonly Rect betweenBars = new(new Vector2(0, 0.12f) * VirtualScreen.Size, new Vector2(1, 0.76f) * VirtualScreen.Size);

    private VirtualCamera[] _cameras = [];
    private Node? _followAnchor, _lookAtAnchor;
    private IFocusable? _focusable;
    private RectTransform? _viewport;
    private Rect? _framedViewport;
    private Bounds _targetBounds;
    private Vector3 _direction;
    private bool _isOn, _isFullScreen;

    /// <summary>What it frames until somebody names another target.</summary>
    [Authored] public CameraFocusPoint CameraFocusPoint { get; set; } = null!;

    public void ConfigureVirtualCamera()
    {
        var mixing = Get<MixingCamera>()!;
        _cameras = [.. Enumerable.Range(0, initialOffsets.Length).Select(i => mixing.GetChild(i)).OfType<VirtualCamera>()];
        if (_cameras.Length < initialOffsets.Length)
        {
            CrashReporter.Log("Virtual Cameras are missing on Mixing Camera", LogSeverity.Log);
            return;
        }
        _followAnchor ??= new("Follow Anchor " + Node.Name, Node.Parent);
        _lookAtAnchor ??= new("Look At Anchor " + Node.Name, Node.Parent);
        foreach (var camera in _cameras)
        {
            camera.Lens = new(fieldOfView) { IsPhysical = true, GateFit = GateFit.Vertical };
            (camera.Body, camera.Aim, camera.FollowTarget, camera.LookAtTarget) = (CameraBody.Framing, CameraAim.LookAtTarget, _followAnchor, _lookAtAnchor);
        }
        SetTargetFocusable(CameraFocusPoint);
        FrameFocusable();
        // Who has a target of their own names it right after this.
        _framedViewport = null;
    }

    public void TriggerBehaviour(bool value) => _isOn = value;

    /// <summary>
    /// Where the target is and how it wants to be seen counts as of now; null keeps the one before. The view moves with
    /// the next change of the viewport.
    /// </summary>
    public void SetTargetFocusable(IFocusable? focusable)
    {
        if (focusable != null) (_focusable, _targetBounds, _direction) = (focusable, focusable.GetBounds(), focusable.TargetViewDirection);
    }

    /// <param name="viewport">The part of the screen that the target fills; null keeps the one before.</param>
    public void SetTargetViewport(RectTransform? viewport) => (_viewport, _framedViewport) = (viewport ?? _viewport, null);

    public void SetFullScreen(bool isFullScreen)
    {
        _isFullScreen = isFullScreen;
        FrameFocusable();
    }

    protected override void OnLateUpdate()
    {
        if (_isOn && _framedViewport != Viewport) FrameFocusable();
    }

    /// <summary>In pixels of the screen.</summary>
    private Rect Viewport
    {
        get
        {
            if (_isFullScreen) return new(Vector2.Zero, VirtualScreen.Size);
            if (!_viewport.IsAlive()) return betweenBars;
            Span<Vector3> corners = stackalloc Vector3[4];
            _viewport.GetWorldCorners(corners);
            return new(corners[0].Xy(), (corners[2] - corners[0]).Xy());
        }
    }

    private void FrameFocusable()
    {
        if (_focusable == null || _cameras.Length < initialOffsets.Length) return;
        var viewport = Viewport;
        _framedViewport = viewport;
        if (viewport.Height <= 0) return;
        // What the whole screen shows at the target's distance.
        var height = _targetBounds.Size.Y * VirtualScreen.Height / viewport.Height;
        var distance = height / 2 / MathF.Tan(float.DegreesToRadians(fieldOfView) / 2);
        // The camera looks past the target, so that it stands in the middle of its part of the screen.
        var lift = new Vector3(0, (VirtualScreen.Height / 2f - viewport.Center.Y) / VirtualScreen.Height * height, 0);
        _followAnchor!.Position = _targetBounds.Center;
        _lookAtAnchor!.Position = _targetBounds.Center + lift;
        for (var i = 0; i < _cameras.Length; i++) _cameras[i].TrackedOffset = _direction.Normalized() * distance + initialOffsets[i] + lift;
    }
}

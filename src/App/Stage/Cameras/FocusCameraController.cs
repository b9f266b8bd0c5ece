using System.Numerics;
using Moxaris.Characters;
using Moxaris.Engine.Animation;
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

    /// <summary>So many times as near as it begins the view can come.</summary>
    private const float Nearest = 4;

    /// <summary>What begins higher is a face.</summary>
    private const float FaceHeight = 1.2f;

    /// <summary>What begins lower stands on the ground.</summary>
    private const float AnkleHeight = 0.05f;

    /// <summary>The view follows people who lean to a side, but doesn't sway with them.</summary>
    private const float SecondsToFollow = 2;

    private static readonly Rect betweenBars = new(new Vector2(0, 0.12f) * VirtualScreen.Size, new Vector2(1, FreeShare) * VirtualScreen.Size);

    private VirtualCamera[] cameras = [];
    private Node? followAnchor, lookAtAnchor, head;
    private Stature stature = new(null);
    private IFocusable? focusable;
    private RectTransform? viewport;
    private Rect? framedViewport;
    private Bounds targetBounds, framedTarget;
    private Vector3 direction;

    // How much nearer than the whole target it is, and to what beside its middle, in metres; as it is, and as it will be.
    private (float Closeness, Vector2 Aside) near = (1, default), wanted = (1, default);
    private bool isOn, isFullScreen;

    // How far the head is beside the middle, in metres.
    private float lean;

    // How somebody stands whose arms hang for this view.
    private float? ownManner;

    /// <summary>What it frames until somebody names another target.</summary>
    [Authored] public CameraFocusPoint CameraFocusPoint { get; set; } = null!;

    /// <summary>Whose figure moves that point up or down. Without anybody it stays where it is.</summary>
    public Animator? Person
    {
        get;
        set
        {
            LowerArms(false);
            (field, stature, head) = (value, new(value), null);
            LowerArms(isOn);
        }
    }

    /// <summary>People let their arms hang while it shows, also those who keep their hands behind their back.</summary>
    [Authored] public bool NeedsArms { get; set; }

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
        near = wanted = (1, default);
        FrameFocusable();
        // Who has a target of their own names it right after this.
        framedViewport = null;
    }

    public void TriggerBehaviour(bool value)
    {
        if (value && !isOn) lean = HeadAside;
        if (value != isOn) LowerArms(value);
        isOn = value;
    }

    /// <summary>
    /// Where the target is and how it wants to be seen counts as of now; null keeps the one before. The view moves with
    /// the next change of the viewport.
    /// </summary>
    public void SetTargetFocusable(IFocusable? focusable)
    {
        if (focusable != null) (this.focusable, targetBounds, direction) = (focusable, focusable.GetBounds(), focusable.TargetViewDirection);
    }

    /// <param name="viewport">The part of the screen that the target fills; null keeps the one before.</param>
    public void SetTargetViewport(RectTransform? viewport)
    {
        (this.viewport, framedViewport) = (viewport ?? this.viewport, null);
        near = wanted = (1, default);
    }

    /// <summary>What is at that place of the screen stays there.</summary>
    /// <param name="place">In pixels.</param>
    public void ComeNearer(float times, Vector2 place)
    {
        var (viewport, before) = (Viewport, wanted.Closeness);
        if (!isOn || viewport.Height <= 0) return;
        var closeness = Math.Clamp(before * times, 1, Nearest);
        var size = Target.Size.Y;
        var aside = wanted.Aside + (place - viewport.Center) * size / viewport.Height * (1 / before - 1 / closeness);
        var most = new Vector2(size / 2 * (1 - 1 / closeness));
        wanted = (closeness, Vector2.Clamp(aside, -most, most));
    }

    /// <summary>Shows the whole target again.</summary>
    public void StandBack() => wanted = (1, default);

    public void SetFullScreen(bool isFullScreen)
    {
        this.isFullScreen = isFullScreen;
        FrameFocusable();
    }

    protected override void OnLateUpdate()
    {
        if (!isOn) return;
        lean = float.Lerp(HeadAside, lean, MathF.Exp(-Clock.Delta / SecondsToFollow));
        if (framedViewport == Viewport && framedTarget == Target && near == wanted) return;
        var part = 1 - MathF.Exp(-Clock.Delta / 0.08f);
        near = MathF.Abs(wanted.Closeness - near.Closeness) < 0.001f ? wanted
            : (float.Lerp(near.Closeness, wanted.Closeness, part), Vector2.Lerp(near.Aside, wanted.Aside, part));
        FrameFocusable();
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

    /// <summary>Where the target is on this figure. What stands on the ground stays there, and is higher for those who are taller than others.</summary>
    private Bounds Target
    {
        get
        {
            if (focusable is not (Moxaris.Stage.CameraFocusPoint or BodyMoxariFocusable)) return targetBounds;
            var (min, max) = targetBounds;
            if (min.Y > FaceHeight) (min.X, max.X) = (min.X + lean, max.X + lean);
            var (lower, upper) = min.Y > AnkleHeight ? (stature.RiseAt(min.Y), stature.RiseAt(min.Y)) : (0, Math.Max(stature.RiseAt(max.Y), 0));
            return new(min with { Y = min.Y + lower }, max with { Y = max.Y + upper });
        }
    }

    private float HeadAside
    {
        get
        {
            head = head.OrNull() ?? Person.OrNull()?.GetBone(HumanBone.Head);
            return head == null ? 0 : head.Position.X - Person!.Node.Position.X;
        }
    }

    private void LowerArms(bool areLowered)
    {
        if (!NeedsArms || !Person.IsAlive()) return;
        if (ownManner is { } own) Person.SetFloat(Manners.Parameter, own);
        ownManner = areLowered ? Person.GetFloat(Manners.Parameter) : null;
        // Arms hang in the first manner, too, which goes over to others at once.
        if (ownManner > 0) Person.SetFloat(Manners.Parameter, Manners.Calm);
    }

    private void FrameFocusable()
    {
        if (focusable == null || cameras.Length < InitialOffsets.Length) return;
        var (viewport, target) = (Viewport, Target);
        (framedViewport, framedTarget) = (viewport, target);
        if (viewport.Height <= 0) return;
        // What the whole screen shows at the target's distance.
        var whole = target.Size.Y * VirtualScreen.Height / viewport.Height;
        var height = whole / near.Closeness;
        var distance = whole / 2 / MathF.Tan(float.DegreesToRadians(focusable.FieldOfView ?? FieldOfView) / 2)
            * ViewDistance.Of(height) / ViewDistance.Of(whole);
        var fieldOfView = float.RadiansToDegrees(2 * MathF.Atan(height / 2 / distance));
        // The camera looks past the target, so that it stands in the middle of its part of the screen.
        var ahead = direction.Normalized();
        var up = (Vector3.UnitY - ahead.Y * ahead).Normalized();
        var lift = (VirtualScreen.Height / 2f - viewport.Center.Y) / VirtualScreen.Height * height * up;
        var center = target.Center + near.Aside.X * Vector3.Cross(ahead, up) + near.Aside.Y * up;
        followAnchor!.Position = center;
        lookAtAnchor!.Position = center + lift;
        for (var i = 0; i < cameras.Length; i++)
        {
            cameras[i].Lens = cameras[i].Lens with { FieldOfView = fieldOfView };
            cameras[i].TrackedOffset = ahead * distance + lift + (focusable.FieldOfView == null ? InitialOffsets[i] : Vector3.Zero);
        }
    }
}

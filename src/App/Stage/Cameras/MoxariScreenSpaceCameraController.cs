using System.Numerics;
using Moxaris.Engine.Cameras;

namespace Moxaris.Stage;

/// <summary>
/// Moves a camera so that its target fills a rectangle of the screen, also while the target moves. To a new target it
/// first goes around until it sees it as it wants to be seen. The camera's virtual views rest meanwhile.
/// </summary>
public sealed class MoxariScreenSpaceCameraController : Component
{
    /// <summary>How far from the target's height is near enough, and how many degrees from its view.</summary>
    private const float DeclinationError = 0.05f, AngleError = 0.2f;

    private Vector3 dampingVelocity;
    private bool isFocusing, cameraIsMoving;

    /// <summary>Without one, the main camera.</summary>
    [Authored]
    public Camera? MainCam
    {
        get => field.OrNull() ?? Camera.Main;
        set;
    }

    /// <summary>Otherwise the camera stays where it is.</summary>
    [Authored] public bool AlwaysUpdate { get; set; } = true;

    /// <summary>Air on each side of the target.</summary>
    [Authored] public Vector2 Padding { get; set; } = new(0.15f);

    [Authored] public Vector2 CenterOffset { get; set; }

    [Authored] public bool DampMovement { get; set; } = true;

    /// <summary>Seconds.</summary>
    [Authored] public float DampTime { get; set; } = 0.5f;

    /// <summary>The part of the target's height that is framed.</summary>
    [Authored] public Vector2 BoundsMinMax { get; set; } = Vector2.UnitY;

    /// <summary>Squared length of the moves that aren't worth while.</summary>
    [Authored] public float RecenterThreshold { get; set; } = 0.01f;

    [Authored] public float RotationSpeed { get; set; } = 2;

    [Authored] public float VerticalSpeed { get; set; } = 1.5f;

    [Authored] public float FocusingSpeed { get; set; } = 6;

    public IFocusable? CurrentFocusableObject { get; private set; }

    private RectTransform? Target { get => field.OrNull(); set; }

    public void SetScreenSpaceTargetRect(RectTransform? rect) => (Target, isFocusing) = (rect, false);

    public void SetTargetFocusableObject(IFocusable? focusable)
    {
        if (CurrentFocusableObject == focusable) return;
        (CurrentFocusableObject, isFocusing) = (focusable, true);
    }

    /// <param name="minMax">Where the part begins and ends, 0 being the target's feet and 1 its top.</param>
    public void SetAvatarFocusRegion(Vector2 minMax, bool immediate)
    {
        BoundsMinMax = minMax;
        if (immediate) Frame();
        else AlwaysUpdate = DampMovement = true;
    }

    public void ResetFocusRegion(bool immediate) => SetAvatarFocusRegion(Vector2.UnitY, immediate);

    public bool IsFinishedMoving() => !cameraIsMoving;

    protected override void OnCreated() => ServiceManager.RegisterSelf(this);

    protected override void OnUpdate()
    {
        if (CurrentFocusableObject is EngineObject { IsDestroyed: true }) CurrentFocusableObject = null;
        LetViewsRest(AlwaysUpdate && CurrentFocusableObject != null && Target != null);
        if (!AlwaysUpdate || CurrentFocusableObject == null) return;
        if (isFocusing && GoAround()) isFocusing = false;
        Frame();
        if (isFocusing) GoToHeight();
    }

    protected override void OnDisabled() => LetViewsRest(false);

    private void LetViewsRest(bool rest)
    {
        if (MainCam?.Get<CameraBrain>() is { } brain) brain.Enabled = !rest;
    }

    /// <summary>True when it has arrived.</summary>
    private bool GoAround()
    {
        var center = CurrentFocusableObject!.GetBounds().Center;
        var away = Node.Position - center;
        Node.LocalRotation = Quaternion.Slerp(Node.LocalRotation, Rotation.Look(-away), Math.Min(Clock.Delta * FocusingSpeed, 1));
        // Only the direction counts: height has its own way.
        var angle = MathF.IEEERemainder(Heading(CurrentFocusableObject.TargetViewDirection - center) - Heading(away), 360);
        if (MathF.Abs(angle) <= AngleError) return true;
        var turn = Rotation.FromEuler(0, RotationSpeed * angle * Clock.Delta, 0);
        Node.SetPlacement(center + Vector3.Transform(away, turn), turn * Node.Rotation);
        return false;

        static float Heading(Vector3 direction) => float.RadiansToDegrees(MathF.Atan2(direction.X, direction.Z));
    }

    private void GoToHeight()
    {
        var height = CurrentFocusableObject!.GetBounds().Center.Y;
        if (MathF.Abs(height - Node.Position.Y) <= DeclinationError) return;
        var damped = VectorMath.SmoothDamp(Node.Position, Node.Position with { Y = height }, ref dampingVelocity, DampTime, Clock.Delta);
        var way = damped - Node.Position;
        Node.Position += way.Normalized() * Math.Min(way.Length(), VerticalSpeed * Clock.Delta);
    }

    private void Frame()
    {
        if (CurrentFocusableObject == null || MainCam is not { } camera || Target is not { } rect) return;
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        var size = (corners[2] - corners[0]).Xy();
        if (size.X <= 0 || size.Y <= 0) return;

        var region = Region(CurrentFocusableObject.GetBounds());
        var (position, way) = (camera.Node.Position, region.Center - camera.Node.Position);
        var shown = SizeOnScreen(region, camera) / size;
        var (origin, direction) = camera.Ray(rect.Node.Position.Xy());
        var aside = region.Center - (origin + direction * way.Length());
        aside -= Vector3.Dot(aside, camera.Node.Forward) * camera.Node.Forward;
        var correction = way * (1 - Math.Max(shown.X, shown.Y)) + aside + CenterOffset.WithZ();
        if (correction.LengthSquared() <= RecenterThreshold) correction = Vector3.Zero;

        var goal = position + correction;
        if (!DampMovement)
        {
            camera.Node.Position = goal;
            return;
        }
        if (isFocusing) goal.Y = position.Y;
        camera.Node.Position = VectorMath.SmoothDamp(position, goal, ref dampingVelocity, DampTime, Clock.Delta);
        cameraIsMoving = !camera.Node.Position.IsNear(goal);
    }

    private Bounds Region(Bounds box)
    {
        var part = Vector2.Clamp(BoundsMinMax, Vector2.Zero, Vector2.One) * box.Size.Y;
        return new(box.Min with { Y = box.Min.Y + part.X }, box.Max with { Y = box.Min.Y + part.Y });
    }

    /// <summary>In pixels, with the air around it.</summary>
    private Vector2 SizeOnScreen(Bounds region, Camera camera)
    {
        var half = region.Size / 2 + Padding.WithZ();
        var (up, right) = (new Vector3(0, half.Y, 0), camera.Node.Right * half.X);
        return Bounds.Of([.. new[] { up, -up, right, -right }.Select(side => camera.WorldToScreen(region.Center + side) with { Z = 0 })]).Size.Xy();
    }
}

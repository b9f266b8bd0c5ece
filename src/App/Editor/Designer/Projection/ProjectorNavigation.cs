using System.Numerics;
using Moxaris.Engine.Physics;

namespace Moxaris.Customization.Designer;

/// <summary>
/// Moves the guide of a picture by three handles: the picture itself slides over the cloth, one knob tilts it, and one turns it and changes its size. On its
/// way it turns with the cloth.
/// </summary>
public sealed class ProjectorNavigation : Component
{
    private const float MinScale = 0.25f, MaxScale = 4;

    /// <summary>How far from where it was grabbed, and turned by how much, the guide begins to follow the cloth, and follows it wholly.</summary>
    private static readonly (float Start, float End) distanceLimit = (0.2f, 0.3f), angleLimit = (45, 90);

    /// <summary>Over so many metres of cloth, the guide makes about two thirds of the wanted turn.</summary>
    private const float TurningWay = 0.16f;

    /// <summary>The longest step of the guide, in pixels.</summary>
    private const float Stride = 3;

    /// <summary>How far the finger leads to a tilt of 45 degrees, in metres.</summary>
    private const float TiltWay = 0.12f;

    private Node projectorMover = null!, joystickPivot = null!, gestureScaleRotateTransform = null!;
    private ProjectorHandle movementHandle = null!, joystickHandle = null!, scaleRotateInput = null!;
    private Canvas canvas = null!;
    private Vector3 moverInitPosition;
    private Quaternion moverInitRotation, joystickInitRotation, turnInitRotation;
    private float initScale;
    private Vector2 grabbedAt, grabbedBeside, ledTo;

    /// <summary>Where the user has led the picture, or put it on. Null until then.</summary>
    private Pose? chosen;

    /// <summary>How it lay when one of its handles was grabbed. Null while none is held.</summary>
    private Pose? grabbed;

    /// <summary>One of the handles is held, or no longer.</summary>
    public event Action<bool>? OnMoverSelected;

    /// <summary>The user has led the picture elsewhere, turned it or changed its size. Tells how it lay before.</summary>
    public event Action<Pose>? Moved;

    /// <summary>As seen from the avatar.</summary>
    public readonly record struct Pose(Vector3 Position, Quaternion Rotation, Quaternion Tilt, Quaternion Turn, float Scale);

    public CylinderMeshGenerator Guide { get; private set; } = null!;

    public TexturePlacementBehavior Placement { get; private set; } = null!;

    /// <summary>The picture has its place on the cloth. Printed before, it would miss that.</summary>
    public bool IsPlaced { get; private set; }

    /// <summary>On its way over the cloth, the picture keeps its direction, and isn't set upright anew at each place.</summary>
    public bool SurfaceWalkMode { get; set; }

    /// <summary>Near the place where it was grabbed, the picture stays turned as it was.</summary>
    public bool AngleLimiterToggle { get; set; } = true;

    /// <summary>The picture turns bit by bit.</summary>
    public bool AngleSmoothing { get; set; } = true;

    /// <summary>Has a simpler shape around the avatar, such as one without folds. The picture is turned half as that, half as the cloth.</summary>
    public int? OrientationLayer { get; set; }

    public float Scale
    {
        get => gestureScaleRotateTransform.LocalScale.X;
        set => gestureScaleRotateTransform.LocalScale = new(Math.Clamp(value, MinScale, MaxScale));
    }

    /// <summary>The place of the picture. While that is out of sight, the guide offers the picture in view.</summary>
    public Pose GuidePose
    {
        get => chosen ?? Present;
        set => chosen = Present = value;
    }

    private Pose Present
    {
        get => new(projectorMover.LocalPosition, projectorMover.LocalRotation, joystickPivot.LocalRotation, gestureScaleRotateTransform.LocalRotation, Scale);
        set
        {
            (projectorMover.LocalPosition, projectorMover.LocalRotation) = (value.Position, value.Rotation);
            (joystickPivot.LocalRotation, gestureScaleRotateTransform.LocalRotation, Scale) = (value.Tilt, value.Turn, value.Scale);
        }
    }

    private static Camera? View => Camera.Main;

    /// <param name="avatar">Carries it, so that both turn together.</param>
    public static ProjectorNavigation Make(Node avatar)
    {
        var projector = new Node("Projector", avatar).Add<ProjectorNavigation>();
        projector.projectorMover = new("Mover", projector.Node);
        projector.joystickPivot = new("Tilt", projector.projectorMover);
        projector.gestureScaleRotateTransform = new("Turn", projector.joystickPivot);
        // The guide looks along the mover's up, and the picture's up is the mover's left.
        var guide = new Node("Guide", projector.gestureScaleRotateTransform) { LocalEuler = new(-90, 0, 90) };
        projector.Guide = guide.Add<CylinderMeshGenerator>();
        projector.Placement = guide.Add<TexturePlacementBehavior>();
        projector.Placement.Baked += projector.OnBaked;
        projector.AddHandles();
        return projector;
    }

    /// <summary>Begins with a picture.</summary>
    public void Show(Texture picture)
    {
        Guide.Show(picture);
        IsPlaced = false;
    }

    /// <summary>Goes to where the camera sees most of the piece around it, at first in a size that fits there.</summary>
    public void BeginInView()
    {
        if (View is not { } camera || Placement.Target is not { } cloth || RoomOnCloth.Find(cloth, camera, Placement.IsSeenBy) is not var (start, room)) return;
        Lay(start.Point, SurfaceRotation(cloth.NormalAt(start)));
        if (IsPlaced) return;
        var metresPerPixel = camera.ViewSizeAt(camera.WorldToScreen(start.Point).Z).Y / camera.PixelSize.Y;
        Scale = Math.Min(1, 1.4f * room * metresPerPixel / CylinderMeshGenerator.Size);
    }

    /// <summary>Its place is the one where it is seen, also while the avatar still turns.</summary>
    public void Stay()
    {
        if (View is { } camera) ComeIntoView(camera);
        chosen = Present;
    }

    /// <summary>Puts the guide somewhere, untilted. Its up leads away from the cloth.</summary>
    public void Place(Vector3 position, Quaternion rotation)
    {
        Lay(position, rotation);
        chosen = Present;
    }

    protected override void OnLateUpdate()
    {
        if (View is not { } camera) return;
        if (IsPlaced && grabbed == null && !Guide.Node.HasMoved) ComeIntoView(camera);
        if (Guide.Node.HasMoved) LieOnCloth();
        var isSeen = IsSeen(camera, projectorMover.LocalRotation);
        canvas.Node.IsActive = IsPlaced && isSeen;
        if (!canvas.Node.IsActive) return;
        // Small pictures still leave room for all thumbs.
        var middle = camera.WorldToScreen(Guide.PointAt(new(0.5f))).Xy();
        var pixelsPerUnit = canvas.Node.LossyScale.X;
        var reach = Beside(new(0.5f, 1), joystickHandle);
        Beside(new(1, 0), scaleRotateInput);
        movementHandle.Node.Position = middle.WithZ();
        movementHandle.Node.Rect!.SizeDelta = new(2 * reach / pixelsPerUnit - ProjectorHandle.Size);

        float Beside(Vector2 place, ProjectorHandle handle)
        {
            var way = camera.WorldToScreen(Guide.PointAt(place)).Xy() - middle;
            var distance = Math.Max(way.Length(), ProjectorHandle.Size / 2 * pixelsPerUnit) + ProjectorHandle.Size / 2 * pixelsPerUnit;
            handle.Node.Position = (middle + way.Normalized() * distance).WithZ();
            return distance;
        }
    }

    protected override void OnReleased() => canvas.Node.Destroy();

    private void AddHandles()
    {
        // Before the stage, behind all screens.
        canvas = Canvas.Make("Projector", sortingOrder: -1);
        canvas.Node.IsActive = false;
        movementHandle = ProjectorHandle.AddArea(canvas, "Move");
        joystickHandle = ProjectorHandle.AddKnob(canvas, "Tilt", "3d_rotation");
        scaleRotateInput = ProjectorHandle.AddKnob(canvas, "Turn", "open_in_full");
        movementHandle.Dragged += Move;
        joystickHandle.Dragged += Tilt;
        scaleRotateInput.Dragged += TurnAndScale;
        foreach (var handle in (ProjectorHandle[])[movementHandle, joystickHandle, scaleRotateInput]) handle.Held += isHeld =>
        {
            if (isHeld) Grab(handle);
            OnMoverSelected?.Invoke(isHeld);
            if (!isHeld) Release();
        };
    }

    /// <summary>Whoever turns the avatar round wants the picture there, until they see the place again that they gave it.</summary>
    private void ComeIntoView(Camera camera)
    {
        if (chosen is { } place && (!Guide.IsVisible || IsSeen(camera, place.Rotation)))
        {
            if (Present != place) Present = place;
        }
        else if (!IsSeen(camera, projectorMover.LocalRotation)) BeginInView();
    }

    private void Lay(Vector3 position, Quaternion rotation)
    {
        projectorMover.SetPlacement(position, rotation);
        joystickPivot.LocalRotation = Quaternion.Identity;
    }

    private bool IsSeen(Camera camera, Quaternion rotation) =>
        Vector3.Dot(Vector3.Transform(Vector3.UnitY, Node.Rotation * rotation), camera.Node.Forward) < 0.2f;

    private void Grab(ProjectorHandle handle)
    {
        (moverInitPosition, moverInitRotation, joystickInitRotation) = (projectorMover.Position, projectorMover.Rotation, joystickPivot.LocalRotation);
        grabbed = Present;
        (turnInitRotation, initScale) = (gestureScaleRotateTransform.LocalRotation, Scale);
        (grabbedAt, grabbedBeside, ledTo) = (handle.Finger, handle.Finger - handle.Node.Position.Xy(), handle.Finger);
    }

    private void Release()
    {
        var (isMoved, before) = (grabbed != Present, chosen ?? grabbed!.Value);
        grabbed = null;
        if (!isMoved) return;
        chosen = Present;
        Moved?.Invoke(before);
    }

    /// <summary>The guide walks all the way that the finger went, so that a flick leaves it as a slow drag does.</summary>
    private void Move(Vector2 finger)
    {
        if (View is not { } camera || Placement.Target is not { } cloth) return;
        var steps = MathF.Ceiling(Vector2.Distance(ledTo, finger) / Stride);
        for (var i = 1; i <= steps; i++) StepOn(cloth, Ray.Through(Vector2.Lerp(ledTo, finger, i / steps) - grabbedBeside, camera));
        ledTo = finger;
    }

    private void StepOn(TargetCloth cloth, Ray ray)
    {
        if (!cloth.Cast(ray, out var hit)) return;
        var wanted = SurfaceRotation(cloth.NormalAt(hit));
        if (OrientationLayer is { } layer && RayCasts.Cast(ray.Org, ray.Dir, out var around, layerMask: 1 << layer))
            wanted = Quaternion.Slerp(wanted, SurfaceRotation(around.Normal), 0.5f);
        var tilt = Quaternion.Identity;
        if (AngleLimiterToggle)
        {
            var along = Math.Clamp(Math.Max(Share(distanceLimit, Vector3.Distance(moverInitPosition, hit.Point)),
                Share(angleLimit, Rotation.Angle(moverInitRotation, wanted))), 0, 1);
            (wanted, tilt) = (Quaternion.Lerp(moverInitRotation, wanted, along), Quaternion.Lerp(joystickInitRotation, tilt, along));
        }
        var step = AngleSmoothing ? 1 - MathF.Exp(-Vector3.Distance(hit.Point, projectorMover.Position) / TurningWay) : 1;
        projectorMover.SetPlacement(hit.Point, Quaternion.Lerp(projectorMover.Rotation, wanted, step));
        joystickPivot.LocalRotation = Quaternion.Lerp(joystickPivot.LocalRotation, tilt, step);

        static float Share((float Start, float End) limit, float value) => (value - limit.Start) / (limit.End - limit.Start);
    }

    /// <summary>The guide leans to where the finger goes.</summary>
    private void Tilt(Vector2 finger)
    {
        if (View is not { } camera) return;
        var depth = camera.WorldToScreen(projectorMover.Position).Z;
        var way = camera.ScreenToWorld(finger.WithZ(depth)) - camera.ScreenToWorld(grabbedAt.WithZ(depth));
        joystickPivot.LocalRotation = Rotation.FromTo(Vector3.UnitY,
            Vector3.UnitY * TiltWay + Vector3.Transform(way, Quaternion.Inverse(projectorMover.Rotation))) * joystickInitRotation;
    }

    /// <summary>The corner of the picture stays under the finger.</summary>
    private void TurnAndScale(Vector2 finger)
    {
        var middle = movementHandle.Node.Position.Xy();
        var (before, now) = (grabbedAt - middle, finger - middle);
        if (before.Length() < 1 || now.Length() < 1) return;
        var angle = MathF.Atan2(now.Y, now.X) - MathF.Atan2(before.Y, before.X);
        gestureScaleRotateTransform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, -angle) * turnInitRotation;
        Scale = initScale * now.Length() / before.Length();
    }

    private void OnBaked()
    {
        if (!IsPlaced) BeginInView();
        IsPlaced = true;
        LieOnCloth();
    }

    private void LieOnCloth()
    {
        if (Placement.Target is not { } cloth) return;
        Guide.LieOn(cloth);
        Guide.Node.HasMoved = false;
    }

    /// <summary>Up away from the cloth, with the picture upright. Where all ways lead up or down, the picture stays as it is.</summary>
    private Quaternion SurfaceRotation(Vector3 normal)
    {
        var forward = SurfaceWalkMode ? Vector3.Transform(projectorMover.Forward, Rotation.FromTo(projectorMover.Up, normal))
            : Vector3.Cross(normal, Vector3.UnitY);
        return Rotation.Look(forward.Length() > 0.2f ? forward : projectorMover.Forward, normal);
    }
}

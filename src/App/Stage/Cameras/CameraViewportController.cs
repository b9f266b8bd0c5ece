using System.Numerics;

namespace Moxaris.Stage;

/// <summary>Keeps a camera where it sees something as large as fits into a part of the screen.</summary>
public sealed class CameraViewportController : Component
{
    private Framing? framed;
    private Vector3 goal, velocity;
    private Quaternion shootingAngle = Quaternion.Identity;

    [Authored] public Camera? Camera { get; set; }

    [Authored] public Node? Target { get; set; }

    /// <summary>On a canvas that lies on the screen.</summary>
    [Authored] public RectTransform? Viewport { get; set; }

    [Authored] public bool AutomaticFraming { get; set; } = true;

    /// <summary>Of the sphere around the target that has to be seen.</summary>
    [Authored] public float TargetRadius { get; set; } = 1;

    [Authored] public bool SmoothTransition { get; set; } = true;

    /// <summary>Seconds.</summary>
    [Authored] public float SmoothTime { get; set; } = 0.5f;

    /// <summary>How the camera looks at the target.</summary>
    [Authored]
    public Quaternion ShootingAngle
    {
        get => shootingAngle;
        set
        {
            if (IsSame(value, shootingAngle)) return;
            shootingAngle = value;
            if (AutomaticFraming) FrameTarget(forceUpdate: true);
        }
    }

    /// <summary>The same in degrees, from 0 to 360.</summary>
    public Vector3 ShootingAngleEuler
    {
        get => shootingAngle.ToEuler();
        set => ShootingAngle = Rotation.FromEuler(value);
    }

    /// <summary>What the last framing went by.</summary>
    private sealed record Framing(Camera Camera, Vector3 Target, Vector2 Min, Vector2 Max, Quaternion Angle, float Radius, float FieldOfView, float Aspect)
    {
        public bool IsNear(Framing? other) =>
            other != null && (Camera, Radius, FieldOfView, Aspect) == (other.Camera, other.Radius, other.FieldOfView, other.Aspect)
                && Target.IsNear(other.Target) && Vector2.DistanceSquared(Min, other.Min) + Vector2.DistanceSquared(Max, other.Max) < 1e-10f
                && IsSame(Angle, other.Angle);
    }

    public void FrameTarget(bool forceUpdate)
    {
        if (!Viewport.IsAlive() || !Camera.IsAlive()) return;
        Span<Vector3> corners = stackalloc Vector3[4];
        Viewport.GetWorldCorners(corners);
        FrameTarget(corners[0].Xy() / Camera.PixelSize - new Vector2(0.5f), corners[2].Xy() / Camera.PixelSize - new Vector2(0.5f), forceUpdate);
    }

    /// <summary>The corners go from -0.5 to 0.5 on each axis of the camera's picture. Without a change nothing is done, unless it is forced.</summary>
    public void FrameTarget(Vector2 viewportMin, Vector2 viewportMax, bool forceUpdate)
    {
        if (!Camera.IsAlive() || !Target.IsAlive()) return;
        var next = new Framing(Camera, Target.Position, viewportMin, viewportMax, shootingAngle, TargetRadius, Camera.FieldOfView, Camera.Aspect);
        if (!forceUpdate && next.IsNear(framed)) return;
        framed = next;
        // Angles from the middle of the picture to the edges of the viewport.
        var perHeight = 2 * MathF.Tan(float.DegreesToRadians(Camera.FieldOfView) / 2);
        var perWidth = perHeight * Camera.Aspect;
        var (left, right) = (MathF.Atan(viewportMin.X * perWidth), MathF.Atan(viewportMax.X * perWidth));
        var (bottom, top) = (MathF.Atan(viewportMin.Y * perHeight), MathF.Atan(viewportMax.Y * perHeight));
        var (aside, above) = ((left + right) / 2, (bottom + top) / 2);
        float x, y, forward;
        if (right - left < top - bottom)
        {
            var distance = TargetRadius / MathF.Sin((right - left) / 2);
            (x, forward) = (distance * MathF.Sin(aside), distance * MathF.Cos(aside));
            y = forward * MathF.Tan(above);
        }
        else
        {
            var distance = TargetRadius / MathF.Sin((top - bottom) / 2);
            (y, forward) = (distance * MathF.Sin(above), distance * MathF.Cos(above));
            x = forward * MathF.Tan(aside);
        }
        goal = Target.Position - x * Axis(Vector3.UnitX) - y * Axis(Vector3.UnitY) - forward * Axis(Vector3.UnitZ);
        Camera.Node.Rotation = shootingAngle;
        if (!SmoothTransition) Camera.Node.Position = goal;

        Vector3 Axis(Vector3 own) => Vector3.Transform(own, shootingAngle);
    }

    /// <summary>The way there is skipped.</summary>
    public void Cut()
    {
        FrameTarget(forceUpdate: true);
        velocity = default;
        if (framed != null && Camera.IsAlive()) Camera.Node.Position = goal;
    }

    protected override void OnStart()
    {
        if (AutomaticFraming) FrameTarget(forceUpdate: true);
    }

    protected override void OnUpdate()
    {
        if (AutomaticFraming) FrameTarget(forceUpdate: false);
        if (!SmoothTransition || framed == null || !Camera.IsAlive() || !Target.IsAlive())
        {
            velocity = default;
            return;
        }
        Camera.Node.SetPlacement(VectorMath.SmoothDamp(Camera.Node.Position, goal, ref velocity, SmoothTime, Clock.Delta), shootingAngle);
    }

    private static bool IsSame(Quaternion one, Quaternion other) => MathF.Abs(Quaternion.Dot(one, other)) > 0.999999f;
}

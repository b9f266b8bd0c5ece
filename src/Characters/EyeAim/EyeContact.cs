using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.EyeAim;

/// <summary>Has an avatar look into the camera that shows it, as far as it can without turning its head. Sits on the avatar's root.</summary>
public sealed class EyeContact : Component
{
    public const string TargetName = "EyeAimTarget";

    /// <summary>Seconds in which the eyes find the camera, or leave it.</summary>
    private const float Haste = 0.12f;

    /// <summary>Degrees aside, and up or down, up to which it looks at the camera, and from which on it looks ahead.</summary>
    private static readonly Vector2 near = new(28, 20), far = new(48, 38);

    private EyeAimConstraint? constraint;
    private float change;

    /// <summary>Who takes a picture; the main camera where there is none.</summary>
    public Camera? Watcher { get; private set; }

    /// <summary>Looks there at once, in the pose of this moment.</summary>
    public void LookInto(Camera camera)
    {
        Watcher = camera;
        Aim(isSudden: true);
        Get<Animator>()?.Update(0);
    }

    protected override void OnUpdate() => Aim(isSudden: Clock.Delta > 0.1f);

    private void Aim(bool isSudden)
    {
        if (!constraint.IsAlive() && (constraint = Node.GetBelow<EyeAimConstraint>(includeInactive: true)) == null) return;
        if (!constraint.IsValid) return;
        var goal = 0f;
        if ((Watcher.OrNull() ?? Camera.Main) is { } camera)
        {
            constraint.TargetTransform!.Position = camera.Node.Position;
            goal = Reach(camera.Node.Position);
        }
        if (isSudden) (constraint.Weight, change) = (goal, 0);
        else constraint.Weight = VectorMath.SmoothDamp(constraint.Weight, goal, ref change, Haste, Clock.Delta);
    }

    /// <summary>1 before the face, 0 beside it.</summary>
    private float Reach(Vector3 place)
    {
        var (left, right) = (constraint!.LeftEyeTransform!, constraint.RightEyeTransform!);
        var way = Vector3.Transform(place - (left.Position + right.Position) / 2, Quaternion.Inverse(left.Rotation));
        var (aside, up) = (MathF.Atan2(MathF.Abs(way.X), way.Z) / VectorMath.DegreesToRadians,
            MathF.Atan2(MathF.Abs(way.Y), new Vector2(way.X, way.Z).Length()) / VectorMath.DegreesToRadians);
        return Share(aside, near.X, far.X) * Share(up, near.Y, far.Y);
    }

    private static float Share(float angle, float near, float far) => Math.Clamp((far - angle) / (far - near), 0, 1);
}

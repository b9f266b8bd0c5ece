using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.Dynamics;

/// <summary>Keeps particles out of a part of the body.</summary>
public abstract class DynamicsCollider : Component
{
    private (Vector3 Start, Vector3 End)? goal;

    /// <summary>Where it is in the present step: it goes its way evenly over those of a frame, else it would leap over what it should push.</summary>
    public (Vector3 Start, Vector3 End) Line { get; private set; }

    public abstract float CollisionRadius { get; set; }

    /// <summary>Else radii and heights are the same in the world whatever the bone's scale is.</summary>
    [Authored] public bool GrowsWithBone { get; set; }

    /// <summary>In the world, in the skeleton's scale of this frame.</summary>
    public float Radius { get; private set; }

    /// <summary>Both are the same for a sphere.</summary>
    protected abstract (Vector3 Start, Vector3 End) Ends { get; }

    /// <summary>Call this before a frame's steps.</summary>
    public void Measure()
    {
        var isNew = goal == null;
        goal = Ends;
        // People get as much wider as they get deeper.
        Radius = CollisionRadius * (GrowsWithBone ? Node.LossyScale.Z : 1);
        if (isNew) Line = goal.Value;
    }

    public void Approach(float share)
    {
        if (goal is var (start, end)) Line = (Vector3.Lerp(Line.Start, start, share), Vector3.Lerp(Line.End, end, share));
    }
}

public sealed class DynamicsSphereCollider : DynamicsCollider
{
    [Authored] public override float CollisionRadius { get; set; } = 0.25f;

    /// <summary>In the bone's space.</summary>
    [Authored] public Vector3 Offset { get; set; }

    public Vector3 Center => Node.ToWorldPoint(Offset);

    protected override (Vector3 Start, Vector3 End) Ends => (Center, Center);
}

/// <summary>Lies along the bone's x axis unless it is turned.</summary>
public sealed class DynamicsCapsuleCollider : DynamicsCollider
{
    /// <summary>Between the centres of both ends.</summary>
    [Authored] public float Height { get; set; } = 0.2f;

    [Authored] public override float CollisionRadius { get; set; } = 0.1f;

    /// <inheritdoc cref="DynamicsSphereCollider.Offset"/>
    [Authored] public Vector3 Offset { get; set; }

    /// <summary>In degrees.</summary>
    [Authored] public Vector3 Rotation { get; set; }

    public Vector3 StartPosition => MidPosition - HalfAxis;

    public Vector3 EndPosition => MidPosition + HalfAxis;

    public Vector3 MidPosition => Node.ToWorldPoint(Offset);

    protected override (Vector3 Start, Vector3 End) Ends => (StartPosition, EndPosition);

    private Vector3 HalfAxis
    {
        get
        {
            var axis = Vector3.Transform(Vector3.UnitX, Engine.Maths.Rotation.FromEuler(Rotation)) * (Height / 2);
            return GrowsWithBone ? Node.ToWorldVector(axis) : Vector3.Transform(axis, Node.Rotation);
        }
    }
}

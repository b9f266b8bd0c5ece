using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.Dynamics;

/// <summary>Keeps particles out of a part of the body. Radii and heights are the same in the world whatever the bone's scale is.</summary>
public abstract class DynamicsCollider : Component;

public sealed class DynamicsSphereCollider : DynamicsCollider
{
    [Authored] public float CollisionRadius { get; set; } = 0.25f;

    /// <summary>In the bone's space.</summary>
    [Authored] public Vector3 Offset { get; set; }

    public Vector3 Center => Node.ToWorldPoint(Offset);
}

/// <summary>Lies along the bone's x axis unless it is turned.</summary>
public sealed class DynamicsCapsuleCollider : DynamicsCollider
{
    /// <summary>Between the centres of both ends.</summary>
    [Authored] public float Height { get; set; } = 0.2f;

    [Authored] public float CollisionRadius { get; set; } = 0.1f;

    /// <inheritdoc cref="DynamicsSphereCollider.Offset"/>
    [Authored] public Vector3 Offset { get; set; }

    /// <summary>In degrees.</summary>
    [Authored] public Vector3 Rotation { get; set; }

    public Vector3 StartPosition => MidPosition - HalfAxis;

    public Vector3 EndPosition => MidPosition + HalfAxis;

    public Vector3 MidPosition => Node.ToWorldPoint(Offset);

    private Vector3 HalfAxis => Vector3.Transform(Vector3.UnitX, Node.Rotation * Engine.Maths.Rotation.FromEuler(Rotation)) * (Height / 2);
}

/*
 * Keeps a node's placement relative to its parent and works out the world placement only when it
 * is read. Local setters call MarkMoved, which marks this node and those below as stale; the next
 * world read runs RefreshWorld, which first brings the nodes above up to date. World setters
 * convert to local values through the parent. A stale node therefore has only stale nodes below
 * it, and both methods rely on that.
 */
using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Objects;

public sealed partial class Node
{
    private Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;
    private Matrix4x4 worldMatrix;
    private Quaternion worldRotation;
    /// <summary>
    /// A new node has no world matrix yet and counts as moved.
    /// </summary>
    private bool isWorldStale = true, hasMoved = true;

    /// <summary>Set on every change of the placement here or above, and cleared by whoever watches it.</summary>
    public bool HasMoved
    {
        get => hasMoved;
        set
        {
            // A stale placement passes no further change on to the nodes below.
            if (!value) RefreshWorld();
            hasMoved = value;
        }
    }

    /// <summary>The rectangle, on nodes of the user interface. It then decides the position.</summary>
    public RectTransform? Rect { get; private set; }

    public Vector3 LocalPosition
    {
        get => Rect?.LocalPosition ?? localPosition;
        set
        {
            if (Rect != null) Rect.LocalPosition = value;
            else if (localPosition != value)
            {
                localPosition = value;
                MarkMoved();
            }
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            if (localRotation == value) return;
            localRotation = value;
            MarkMoved();
        }
    }

    /// <summary>Degrees, applied around z, then x, then y.</summary>
    public Vector3 LocalEuler
    {
        get => localRotation.ToEuler();
        set => LocalRotation = Maths.Rotation.FromEuler(value);
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale == value) return;
            localScale = value;
            MarkMoved();
        }
    }

    public Vector3 Position
    {
        get => WorldMatrix.Translation;
        // Under an unrotated, unscaled parent at (10, 0, 0), setting (12, 0, 0) stores (2, 0, 0).
        set => LocalPosition = parent == null ? value : parent.ToLocalPoint(value);
    }

    public Quaternion Rotation
    {
        get
        {
            RefreshWorld();
            return worldRotation;
        }
        // World rotation is parent * local, so the parent's inverse goes on the left. Normalizing
        // keeps rounding errors from piling up.
        set => LocalRotation = parent == null ? value : Quaternion.Normalize(Quaternion.Inverse(parent.Rotation) * value);
    }

    public Vector3 LossyScale
    {
        get
        {
            // WorldMatrix must be read first, since that refreshes worldRotation. Taking the
            // rotation out leaves the scale on the diagonal; shear lies off it and is dropped. A
            // child turned 90 degrees around z under a parent scaled (2, 1, 1) gives (1, 2, 1).
            var matrix = WorldMatrix * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(worldRotation));
            return new(matrix.M11, matrix.M22, matrix.M33);
        }
    }

    /// <summary>
    /// Comes from the rotation alone, so it has unit length whatever the scale, and a negative
    /// scale doesn't flip it.
    /// </summary>
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Matrix4x4 LocalMatrix
    {
        get
        {
            // Scaling the rows equals scale * rotation: points are scaled along the node's own
            // axes before they are turned.
            var matrix = Matrix4x4.CreateFromQuaternion(localRotation);
            (matrix.M11, matrix.M12, matrix.M13) = (matrix.M11 * localScale.X, matrix.M12 * localScale.X, matrix.M13 * localScale.X);
            (matrix.M21, matrix.M22, matrix.M23) = (matrix.M21 * localScale.Y, matrix.M22 * localScale.Y, matrix.M23 * localScale.Y);
            (matrix.M31, matrix.M32, matrix.M33) = (matrix.M31 * localScale.Z, matrix.M32 * localScale.Z, matrix.M33 * localScale.Z);
            // The property, not the field, so that a rectangle's position counts.
            matrix.Translation = LocalPosition;
            return matrix;
        }
    }

    /// <summary>Brings local points to the world: point * matrix.</summary>
    public Matrix4x4 WorldMatrix
    {
        get
        {
            RefreshWorld();
            return worldMatrix;
        }
    }

    /// <summary>
    /// A zero scale on an axis here or above leaves no inverse; the identity then makes
    /// ToLocalPoint return the world point unchanged.
    /// </summary>
    public Matrix4x4 InverseWorldMatrix => Matrix4x4.Invert(WorldMatrix, out var inverse) ? inverse : Matrix4x4.Identity;

    public Vector3 ToWorldPoint(Vector3 local) => Vector3.Transform(local, WorldMatrix);

    public Vector3 ToLocalPoint(Vector3 world) => Vector3.Transform(world, InverseWorldMatrix);

    /// <summary>
    /// Ignores position, but scale still changes the length.
    /// </summary>
    public Vector3 ToWorldVector(Vector3 local) => Vector3.TransformNormal(local, WorldMatrix);

    public Vector3 ToLocalVector(Vector3 world) => Vector3.TransformNormal(world, InverseWorldMatrix);

    public void SetPlacement(Vector3 position, Quaternion rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    internal void MarkMoved()
    {
        hasMoved = true;
        // Nodes below are stale already, and their HasMoved is still set because clearing it
        // refreshes them. Repeated moves between two reads thus walk the tree once.
        if (isWorldStale) return;
        isWorldStale = true;
        foreach (var child in children) child.MarkMoved();
    }

    private void RefreshWorld()
    {
        if (!isWorldStale) return;
        // Local comes first because points multiply from the left: local (2, 0, 0) under a parent
        // at (10, 0, 0) with scale 3 lands at (16, 0, 0).
        worldMatrix = parent == null ? LocalMatrix : LocalMatrix * parent.WorldMatrix;
        worldRotation = parent == null ? localRotation : Quaternion.Normalize(parent.Rotation * localRotation);
        isWorldStale = false;
    }
}

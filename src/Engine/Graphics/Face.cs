using System.Numerics;

namespace Moxaris.Engine.Graphics;

/// <summary>What people look at first in a mesh: a ball that goes along with a bone.</summary>
/// <param name="Middle">In the mesh at rest, as the radius.</param>
public readonly record struct Face(int Bone, Vector3 Middle, float Radius)
{
    /// <summary>In radii: what is so near to the middle is no part of the rest.</summary>
    internal const float Alone = 0.85f;
}

internal enum MeshPart { Whole, Rest }

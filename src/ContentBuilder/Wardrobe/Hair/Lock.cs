using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>
/// A lock of hair: its way from the root to the tip, which side of it is out, and half its width. The strip is the part of
/// the texture that it shows.
/// </summary>
public sealed record Lock(Vector3[] Way, Vector3[] Out, float[] Width, int Strip)
{
    /// <summary>How much the middle stands out over the edges, as a share of the width.</summary>
    public float Bulge { get; init; } = 0.35f;

    /// <summary>Where on the strip it starts and ends.</summary>
    public Vector2 Span { get; init; } = new(0, 1);

    /// <summary>A closed cord, as in a braid, and not a flat lock.</summary>
    public bool IsCord { get; init; }

    public int Across { get; init; } = 3;

    /// <summary>How wide a lock is at a share of its way. It is widest a quarter down.</summary>
    public static float Taper(float share, float root, float tip) =>
        share < 0.25f ? float.Lerp(root, 1, Soft.Step(0, 0.25f, share)) : float.Lerp(1, tip, Soft.Step(0.45f, 1, share));
}

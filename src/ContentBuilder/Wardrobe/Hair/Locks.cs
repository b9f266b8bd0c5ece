namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>The locks that lie on a mass of hair: how many, and half their width.</summary>
public sealed record Locks(int Count, float Width)
{
    /// <summary>How wide they end, as a share of their width.</summary>
    public float Tip { get; init; } = 0.4f;

    /// <summary>By what share of their length they differ.</summary>
    public float Ragged { get; init; } = 0.015f;

    /// <summary>How far they stand off the mass at most.</summary>
    public float Lift { get; init; } = 0.005f;

    /// <summary>How much the middle stands out over the edges, as a share of the width.</summary>
    public float Bulge { get; init; } = 0.15f;

    /// <summary>Where on its strip of the texture a lock starts. At 0 hairs come out of the skin one by one.</summary>
    public float Root { get; init; } = 0.025f;

    /// <summary>The share of their length in which strands end, one after the other.</summary>
    public float Fringe { get; init; } = 0.12f;

    /// <summary>Into how many parts their way is divided.</summary>
    public int Parts { get; init; } = 14;

    /// <summary>The place on the strip of the texture for a share of the way.</summary>
    public float Along(float share) => share < 1 - Fringe
        ? float.Lerp(Root, HairPainter.Ends, share / (1 - Fringe))
        : float.Lerp(HairPainter.Ends, 1, (share - 1 + Fringe) / Fringe);
}

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>The locks that lie on a mass of hair, side by side: how many, and how far they stand off it at most.</summary>
public sealed record Locks(int Count, float Height = 0.006f)
{
    /// <summary>How wide they end, as a share of their width.</summary>
    public float Tip { get; init; } = 0.4f;

    /// <summary>By what share of their length they differ.</summary>
    public float Ragged { get; init; } = 0.015f;

    /// <summary>How far each swings to the sides, and how long a wave is, in metres.</summary>
    public (float Size, float Length) Wave { get; init; } = (0, 1);

    /// <summary>Where on its strip of the texture a lock starts. At 0 hairs come out of the skin one by one.</summary>
    public float Root { get; init; } = 0.033f;

    /// <summary>The share of their length in which strands end, one after the other; 0 for what is tied.</summary>
    public float Fringe { get; init; } = 0.12f;

    /// <summary>Into how many parts their way is divided.</summary>
    public int Parts { get; init; } = 16;

    /// <summary>The place on the strip of the texture for a share of the way.</summary>
    public float Along(float share) => share <= 1 - Fringe
        ? float.Lerp(Root, HairPainter.Ends, share / (1 - Fringe))
        : float.Lerp(HairPainter.Ends, 1, (share - 1 + Fringe) / Fringe);
}

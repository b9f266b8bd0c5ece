namespace Moxaris.Engine.Graphics;

/// <summary>
/// How much work goes into the pictures that cameras draw for the moment. Pictures that somebody asks for, to keep them,
/// always get all of it.
/// </summary>
/// <param name="Samples">At most, of each pixel. With one, edges are smoothed afterwards.</param>
/// <param name="ShadowSize">The width of the picture that tells a light's shadows.</param>
/// <param name="HasGlow">Whether bright things shine beyond their edges.</param>
/// <param name="Scale">The size of the picture before it is brought to that of its target. The interface stays sharp.</param>
/// <param name="FaceSize">Smaller faces are drawn so many pixels wide, and laid into the picture. 0 draws them with the rest.</param>
/// <param name="Effort">The time that it takes where nothing but the processor draws, compared with the others.</param>
public sealed record Quality(int Samples, int ShadowSize, bool HasGlow, float Scale, int FaceSize, float Effort)
{
    public static Quality Full { get; } = new(int.MaxValue, 2048, true, 1, 0, 4.5f);

    /// <summary>From the best to the quickest. Each takes clearly less time than the one before. Faces stay as clear in all of them.</summary>
    public static IReadOnlyList<Quality> Steps { get; } =
    [
        Full,
        new(1, 768, true, 1, 128, 1),
        new(1, 512, true, 0.7f, 128, 0.85f),
        new(1, 512, false, 0.6f, 128, 0.75f),
    ];

    /// <summary>That of the pictures for the moment.</summary>
    public static Quality Live { get; set; } = Full;

    public bool IsFull => this == Full;
}

namespace Moxaris.Models;

/// <summary>
/// Where people stand in the videos of looks, in shares of their height from below. Under their feet is room for the words that looks
/// are rated with.
/// </summary>
public static class LookFraming
{
    public const float From = 0.32f, Share = 0.58f;

    /// <summary>Height by width.</summary>
    public const float VideoShape = 16 / 9f;
}

using Moxaris.Engine.Maths;

namespace Moxaris.Models;

/// <summary>
/// In which colours pictures of faces and hair are drawn. They are warm, and everything else in these pictures is cool: so the app finds what
/// to show in somebody's own colours.
/// </summary>
public static class PictureColors
{
    /// <summary>How much make-up covers, as it has colours of all kinds. Everything else in pictures of faces covers all.</summary>
    public const float Makeup = 0.9f;

    public static Color Skin { get; } = Color.FromRgb(0xE2AC8C);

    /// <summary>Between shadow and light.</summary>
    public static Color Hair { get; } = Color.FromRgb(0xA56E49);
}

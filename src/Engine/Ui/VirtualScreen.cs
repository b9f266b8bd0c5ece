using System.Numerics;

namespace Moxaris.Engine.Ui;

/// <summary>
/// The phone that the app runs on. The window shows it with its own aspect, and all input is mapped to its pixels,
/// counted from the lower left corner.
/// </summary>
public static class VirtualScreen
{
    public const int Width = 828;
    public const int Height = 1792;
    public const float Dpi = 326;

    /// <summary>The size of the whole screen in canvas units.</summary>
    public static readonly Vector2 ReferenceResolution = new(414, 896);

    public static readonly Vector2 Size = new(Width, Height);

    /// <summary>Where the phone's picture stands in an area of that size: as large as it fits, centred.</summary>
    public static Rect Fit(Vector2 area)
    {
        var size = Size * Math.Min(area.X / Width, area.Y / Height);
        return new((area - size) / 2, size);
    }

    /// <summary>From a point of the window, counted from its upper left corner, to virtual pixels.</summary>
    public static Vector2 FromWindow(Vector2 point, Vector2 windowSize)
    {
        var picture = Fit(windowSize);
        if (picture.Width <= 0) return Vector2.Zero;
        return new Vector2(point.X - picture.Min.X, windowSize.Y - point.Y - picture.Min.Y) * (Width / picture.Width);
    }
}

using System.Numerics;
using Moxaris.ContentBuilder.Body;
using SkiaSharp;

namespace Moxaris.ContentBuilder.Pictures.Makeup;

/// <summary>Lips and eyes as they lie on the flat face, and the three colours that make-up is mixed of.</summary>
internal static class FaceOutlines
{
    public const int First = 0xFF0000, Second = 0x00FF00, Third = 0x0000FF;

    /// <summary>The middle of the right eye.</summary>
    public static readonly Vector2 Eye = new(Eyelids.Eye.X * 1000, FacePictures.EyeHeight - Eyelids.Eye.Y * 1000);

    /// <summary>Where its lids meet towards the temple.</summary>
    public static readonly Vector2 OuterCorner = Eye + Eyelids.Edge(Eyelids.OuterCorner, new()) * new Vector2(1, -1);

    public static readonly SKPath Lips =
        Smooth([.. Head.LipOutline.Select(Flat), .. Head.LipOutline.Skip(1).Reverse().Skip(1).Select(point => Flat(point) * new Vector2(-1, 1))]);

    /// <summary>The opening between the lids of the right eye, around its middle.</summary>
    public static readonly SKPath EyeOpening = Smooth([.. Lids]);

    private static IEnumerable<Vector2> Lids => Enumerable.Range(0, Eyelids.Count).Select(i => Eyelids.Edge(i, new()) * new Vector2(1, -1));

    /// <summary>The edge of the upper lid from the inner to the outer corner, around the eye's middle.</summary>
    public static readonly SKPath UpperLid = Open([.. Lids.Skip(Eyelids.OuterCorner).Reverse()]);

    /// <summary>Draws one half of the face and its mirror image.</summary>
    public static Action<SKCanvas> Both(Action<SKCanvas> draw) => canvas => canvas.Mirrored(0, () => draw(canvas));

    private static Vector2 Flat(Vector2 seen) => new(seen.X * 1000, FacePictures.EyeHeight - seen.Y * 1000);

    /// <summary>Round through the middles between the points.</summary>
    private static SKPath Smooth(Vector2[] points)
    {
        using var path = new SKPathBuilder();
        for (var i = 0; i < points.Length; i++)
        {
            var (corner, middle) = (points[i], (points[i] + points[(i + 1) % points.Length]) / 2);
            if (i == 0) path.MoveTo(Point((points[^1] + corner) / 2));
            path.QuadTo(Point(corner), Point(middle));
        }
        path.Close();
        return path.Detach();
    }

    private static SKPath Open(Vector2[] points)
    {
        using var path = new SKPathBuilder();
        path.MoveTo(Point(points[0]));
        for (var i = 1; i < points.Length - 1; i++) path.QuadTo(Point(points[i]), Point((points[i] + points[i + 1]) / 2));
        path.LineTo(Point(points[^1]));
        return path.Detach();
    }

    private static SKPoint Point(Vector2 point) => new(point.X, point.Y);
}

using System.Numerics;
using SkiaSharp;

namespace Moxaris.ContentBuilder.Pictures;

/// <summary>Outlines that many pictures share, around the middle and about 1 from there to their edge.</summary>
internal static class Shapes
{
    public static readonly SKPath Heart = Parse("M0,-.38 C-.14,-.86 -1,-.98 -1,-.26 C-1,.3 -.4,.62 0,.98 C.4,.62 1,.3 1,-.26 C1,-.98 .14,-.86 0,-.38Z");

    public static readonly SKPath Moon = Parse("M.32,-.95 A1,1 0 1 0 .95,.36 A.82,.82 0 1 1 .32,-.95Z");

    public static readonly SKPath Bolt = Parse("M.22,-1 L-.58,.16 L-.08,.16 L-.26,1 L.58,-.26 L.06,-.26 L.42,-1Z");

    /// <summary>Four long points, as of a light that sparkles.</summary>
    public static readonly SKPath Sparkle = Parse("M0,-1 C.08,-.3 .3,-.08 1,0 C.3,.08 .08,.3 0,1 C-.08,.3 -.3,.08 -1,0 C-.3,-.08 -.08,-.3 0,-1Z");

    public static readonly SKPath Drop = Parse("M0,-1 C.2,-.5 .62,-.1 .62,.36 A.62,.62 0 0 1 -.62,.36 C-.62,-.1 -.2,-.5 0,-1Z");

    /// <summary>From the middle up to 1: round at its end.</summary>
    public static readonly SKPath Petal = Parse("M0,0 C-.2,-.2 -.44,-.5 -.36,-.78 C-.28,-1.06 .28,-1.06 .36,-.78 C.44,-.5 .2,-.2 0,0Z");

    /// <summary>From the middle up to 1: pointed at both ends.</summary>
    public static readonly SKPath Leaf = Parse("M0,0 C-.3,-.22 -.34,-.62 0,-1 C.34,-.62 .3,-.22 0,0Z");

    public static SKPath Star(int points = 5, float inner = 0.5f, float turn = 0)
    {
        using var star = new SKPathBuilder();
        for (var i = 0; i < points * 2; i++)
        {
            var (sin, cos) = MathF.SinCos((turn + i * 180f / points) * MathF.PI / 180);
            var reach = i % 2 == 0 ? 1 : inner;
            if (i == 0) star.MoveTo(sin * reach, -cos * reach);
            else star.LineTo(sin * reach, -cos * reach);
        }
        star.Close();
        return star.Detach();
    }

    /// <summary>A stroke that grows and fades along a curve. The width is asked for from 0 at its start to 1 at its end.</summary>
    public static SKPath Sweep(SKPath curve, Func<float, float> widthAt, int steps = 60)
    {
        using var measure = new SKPathMeasure(curve);
        var (left, right) = (new SKPoint[steps + 1], new SKPoint[steps + 1]);
        for (var i = 0; i <= steps; i++)
        {
            measure.GetPositionAndTangent(measure.Length * i / steps, out var place, out var way);
            var half = widthAt((float)i / steps) / 2;
            left[i] = new(place.X + way.Y * half, place.Y - way.X * half);
            right[i] = new(place.X - way.Y * half, place.Y + way.X * half);
        }
        using var path = new SKPathBuilder();
        path.AddPoly([.. left, .. right.Reverse()]);
        return path.Detach();
    }

    public static SKPath Sweep(string curve, Func<float, float> widthAt, int steps = 60)
    {
        using var path = Parse(curve);
        return Sweep(path, widthAt, steps);
    }

    /// <summary>Points along a curve at equal distances, each with the direction of the curve in degrees from upwards.</summary>
    public static IEnumerable<(Vector2 Place, float Turn)> Along(string curve, int count, float from = 0, float to = 1)
    {
        using var path = Parse(curve);
        using var measure = new SKPathMeasure(path);
        for (var i = 0; i < count; i++)
        {
            measure.GetPositionAndTangent(measure.Length * float.Lerp(from, to, count == 1 ? 0 : (float)i / (count - 1)), out var place, out var way);
            yield return (new(place.X, place.Y), MathF.Atan2(way.X, -way.Y) * 180 / MathF.PI);
        }
    }

    public static SKPath Parse(string path) => SKPath.ParseSvgPathData(path);
}

using System.Numerics;
using Moxaris.Engine.Maths;

namespace Moxaris.Engine.Ui;

/// <summary>
/// A rectangle with the part of a texture that lies on it, cut in shapes. Round edges fade out over one real pixel, so
/// that they are smooth on any texture and material.
/// </summary>
internal readonly struct Surface(Rect rect, Rect uv, Color color)
{
    private const int MostCorners = 4 * 49;

    private readonly uint packed = color.ToRgba32();

    /// <summary>Adds the part that a clock's hand has passed, from the top on.</summary>
    public void AddDial(UiMesh mesh, float share)
    {
        for (var quarter = 0; quarter < 4 && share * 4 > quarter; quarter++)
        {
            var turn = Math.Min(share * 4 - quarter, 1) * MathF.PI / 2;
            // On the edge, seen from the middle with the quarter's start upwards.
            var corner = turn < MathF.PI / 4 ? new Vector2(MathF.Tan(turn), 1) : Vector2.One;
            var hand = turn < MathF.PI / 4 ? corner : new(1, MathF.Tan(MathF.PI / 2 - turn));
            mesh.AddQuad(At(Vector2.Zero), At(Turn(Vector2.UnitY, quarter)), At(Turn(corner, quarter)), At(Turn(hand, quarter)));
        }

        static Vector2 Turn(Vector2 place, int quarters)
        {
            for (; quarters > 0; quarters--) place = new(place.Y, -place.X);
            return place;
        }
    }

    /// <summary>Adds the whole, with round corners.</summary>
    public void AddRound(UiMesh mesh, float radius, float pixelsPerUnit)
    {
        Span<UiVertex> inner = stackalloc UiVertex[MostCorners], outer = stackalloc UiVertex[MostCorners];
        var fade = Math.Min(0.5f / pixelsPerUnit, radius);
        var count = Outline(inner, radius, -fade, pixelsPerUnit);
        Outline(outer, radius, fade, pixelsPerUnit, isClear: true);
        AddBand(mesh, inner[..count], outer[..count]);
        for (int i = 0, last = count - 1; i + 1 < last; i++, last--)
            mesh.AddQuad(inner[i], inner[i + 1], inner[last - 1], inner[last]);
    }

    /// <summary>Adds a line along the inside of the edge.</summary>
    public void AddRing(UiMesh mesh, float radius, float width, float pixelsPerUnit)
    {
        Span<UiVertex> lower = stackalloc UiVertex[MostCorners], upper = stackalloc UiVertex[MostCorners];
        var fade = 0.5f / pixelsPerUnit;
        Span<float> edges = [-width - fade, -width + fade, -fade, fade];
        for (var i = 0; i < 3; i++)
        {
            var count = Outline(lower, radius, edges[i], pixelsPerUnit, isClear: i == 0);
            Outline(upper, radius, edges[i + 1], pixelsPerUnit, isClear: i == 2);
            AddBand(mesh, lower[..count], upper[..count]);
        }
    }

    private static void AddBand(UiMesh mesh, ReadOnlySpan<UiVertex> inner, ReadOnlySpan<UiVertex> outer)
    {
        for (int i = 0, next = 1; i < inner.Length; i++, next = (i + 1) % inner.Length)
            mesh.AddQuad(inner[i], outer[i], outer[next], inner[next]);
    }

    // Goes round the edge, moved outwards a little. The smaller the steps, the less the corners show.
    private int Outline(Span<UiVertex> places, float radius, float outwards, float pixelsPerUnit, bool isClear = false)
    {
        var steps = Math.Clamp((int)MathF.Ceiling(MathF.Sqrt(radius * pixelsPerUnit) * 1.6f), 4, MostCorners / 4 - 1);
        var half = rect.Size / 2;
        for (var i = 0; i < 4 * (steps + 1); i++)
        {
            var (corner, step) = (i / (steps + 1), i % (steps + 1));
            var (sin, cos) = MathF.SinCos((corner + (float)step / steps) * MathF.PI / 2);
            var middle = new Vector2(corner is 0 or 3 ? 1 : -1, corner < 2 ? 1 : -1) * (half - new Vector2(radius));
            places[i] = At((middle + new Vector2(cos, sin) * (radius + outwards)) / half);
            if (isClear) places[i].Color &= 0xFFFFFF;
        }
        return 4 * (steps + 1);
    }

    // The middle is 0, the edges are at -1 and 1.
    private UiVertex At(Vector2 place) => new(rect.Center + place * rect.Size / 2, uv.Center + place * uv.Size / 2, packed);
}

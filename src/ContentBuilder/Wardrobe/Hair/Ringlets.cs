using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>Round tufts of ringlets that lie over each other. They are painted in place of strips, as fine curls would take too many corners.</summary>
public sealed class Ringlets : IHairPicture
{
    public const int Tufts = Columns * Rows;

    private const int Columns = 2, Rows = 4, Side = HairPainter.Size / Rows;

    /// <summary>So many lie around a tuft's edge, and one on top of them.</summary>
    private const int Outer = 8, Count = Outer + 1;

    /// <summary>How high ringlets stand in the picture of bumps.</summary>
    private const float Relief = 22;

    private readonly Ringlet[][] tufts = [.. Enumerable.Range(0, Tufts).Select(tuft => Enumerable.Range(0, Count).Select(i => Wind(tuft, i)).ToArray())];

    /// <summary>Where a spot of a tuft lies on the texture; its edge is 1 from the middle.</summary>
    public static Vector2 OnTuft(int tuft, Vector2 spot) =>
        (new Vector2(tuft % Columns, tuft / Columns) + new Vector2(0.5f) + spot / 2) * Side / HairPainter.Size;

    public Strands At(int x, int y)
    {
        var (spot, top) = Top(x, y);
        // Between the ringlets one looks into the dark of the tuft.
        var inside = Soft.Step(0.56f, 0.48f, spot.Length());
        if (top.Way == default) return new(0, HairPainter.Deepest, 0, 0, inside);
        var round = MathF.Sqrt(1 - top.Across * top.Across);
        var strand = Noise.Layered(new(top.Across * 9 + 11, spot.X * 2, spot.Y * 2), 2);
        return new(round * Soft.Step(0.2f, 0.62f, top.Height) * Soft.Step(0.35f, 0.75f, strand),
            HairPainter.Deepest * MathF.Max(Soft.Step(0.95f, 0.3f, round), 0.6f * Soft.Step(0.5f, 0.2f, strand)), 0,
            Relief * top.Height + 5 * strand, MathF.Max(inside, Soft.Step(0, 0.5f, round)));
    }

    public Color Flow(int x, int y) => Top(x, y).Hit.Way is var way ? new(0.5f + way.X / 2, 0.5f + way.Y / 2, 0.5f) : default;

    private static Ringlet Wind(int tuft, int number)
    {
        float Random(int kind) => Noise.Hash(tuft * Count + number, kind, 23);
        var (turn, away, height) = number < Outer ? ((number + 0.5f * Random(0)) / Outer, 0.38f, 0.06f) : (Random(0), 0.12f, 0.26f);
        var (sin, cos) = MathF.SinCos(MathF.Tau * turn);
        return new(new Vector2(cos, sin) * away, 0.24f + 0.05f * Random(1), height + 0.12f * Random(2), MathF.Tau * Random(3));
    }

    /// <summary>The spot of its tuft that a pixel shows, and the highest ringlet there.</summary>
    private (Vector2 Spot, Hit Hit) Top(int x, int y)
    {
        var (spot, top) = (new Vector2(x % Side + 0.5f, y % Side + 0.5f) * 2 / Side - Vector2.One, default(Hit));
        foreach (var ringlet in tufts[y / Side * Columns + x / Side])
            if (ringlet.At(spot) is var hit && hit.Height > top.Height) top = hit;
        return (spot, top);
    }

    /// <param name="Across">From -1 at the inner edge of a lock to 1 at the outer one.</param>
    /// <param name="Way">In which its strands run.</param>
    private readonly record struct Hit(float Height, float Across, Vector2 Way);

    /// <summary>A lock that comes up from below, winds inwards once and ends in a tip.</summary>
    private readonly record struct Ringlet(Vector2 Middle, float Radius, float Height, float Start)
    {
        private const float Thickness = 0.11f;

        public Hit At(Vector2 spot)
        {
            var away = spot - Middle;
            if (away.Length() > 1.2f * Radius + Thickness) return default;
            var along = (MathF.Atan2(away.Y, away.X) + Start + MathF.Tau) / MathF.Tau % 1;
            var half = Thickness * MathF.Sqrt(Soft.Step(-0.01f, 0.12f, along) * Soft.Step(1.01f, 0.7f, along));
            var across = (away.Length() - Radius * (1.2f - 0.45f * along)) / half;
            if (MathF.Abs(across) >= 1) return default;
            return new(Height + 0.14f * Soft.Step(0, 0.5f, along) + half * MathF.Sqrt(1 - across * across), across, new Vector2(-away.Y, away.X).Normalized());
        }
    }
}

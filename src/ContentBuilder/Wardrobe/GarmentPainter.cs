using System.Numerics;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>
/// A spot of the cloth: where it lies on the flat pattern and on the body, and how far the next hem and seam are, all in
/// metres. Along counts the way along the nearest edge, for stitches.
/// </summary>
public readonly record struct Spot(Vector2 Flat, Vector3 Place, int Piece, float Hem, float Seam, float Along)
{
    public float Edge => MathF.Min(Hem, Seam);
}

/// <summary>What the cloth is like at a spot. Height is in millimetres.</summary>
public readonly record struct Ink(Vector3 Color, float Height = 0, float Gloss = 0.25f, float Metal = 0)
{
    public Ink Mix(Vector3 color, float share) => this with { Color = Vector3.Lerp(Color, color, Math.Clamp(share, 0, 1)) };

    public Ink Shade(float factor) => this with { Color = Color * factor };
}

/// <summary>Paints the textures of a garment by asking what each spot of its pattern is like.</summary>
public sealed class GarmentPainter
{
    private const float EdgeReach = 0.05f;

    private readonly int size;
    private readonly float pixel;
    private readonly Spot[] spots;

    public GarmentPainter(Cloth cloth, Pattern pattern, int size)
    {
        this.size = size;
        pixel = pattern.Size / size;
        spots = new Spot[size * size];
        Array.Fill(spots, new(default, default, -1, EdgeReach, EdgeReach, 0));
        const int Bands = 32;
        Parallel.For(0, Bands, band =>
        {
            var (low, high) = (size * band / Bands, size * (band + 1) / Bands - 1);
            for (var t = 0; t < pattern.Triangles.Count; t += 3)
                if (!pattern.Corners[pattern.Triangles[t]].IsLeft) Fill(cloth, pattern, t, low, high);
            foreach (var outline in pattern.Outlines) Measure(outline, low, high);
        });
        for (var round = 0; round < 8; round++) Spread();
    }

    public Spot At(int x, int y) => spots[y * size + x];

    public (Texture Albedo, Texture Normals, Texture Gloss) Paint(string style, string variant, Func<Spot, Ink> inkAt)
    {
        var inks = new Ink[spots.Length];
        Parallel.For(0, size, y =>
        {
            for (var i = y * size; i < (y + 1) * size; i++) inks[i] = inkAt(spots[i]);
        });
        return (
            TexturePainter.Paint($"{style}_{variant}_albedo", size, size, (x, y) => inks[y * size + x].Color is var color ? new(color.X, color.Y, color.Z) : default),
            TexturePainter.Normals($"{style}_normal", size, (x, y) => inks[y * size + x].Height, 0.0005f / pixel),
            TexturePainter.Paint($"{style}_gloss", size / 2, size / 2, (x, y) => inks[y * 2 * size + x * 2] is var ink ? new(ink.Metal, ink.Metal, ink.Metal, ink.Gloss) : default, isLinear: true));
    }

    private void Fill(Cloth cloth, Pattern pattern, int first, int low, int high)
    {
        var (a, b, c) = (pattern.Triangles[first], pattern.Triangles[first + 1], pattern.Triangles[first + 2]);
        var (ua, ub, uc) = (pattern.Flat[a] / pixel, pattern.Flat[b] / pixel, pattern.Flat[c] / pixel);
        var area = Cross(ub - ua, uc - ua);
        if (MathF.Abs(area) < 1e-9f) return;
        var (min, max) = (Vector2.Min(ua, Vector2.Min(ub, uc)), Vector2.Max(ua, Vector2.Max(ub, uc)));
        var (pa, pb, pc) = (cloth.Points[pattern.Corners[a].Point].Place, cloth.Points[pattern.Corners[b].Point].Place, cloth.Points[pattern.Corners[c].Point].Place);
        for (var y = Math.Max(low, (int)min.Y - 1); y <= Math.Min(high, (int)max.Y + 1); y++)
        {
            for (var x = Math.Max(0, (int)min.X - 1); x <= Math.Min(size - 1, (int)max.X + 1); x++)
            {
                var point = new Vector2(x + 0.5f, y + 0.5f);
                var (v, w) = (Cross(point - ua, uc - ua) / area, Cross(ub - ua, point - ua) / area);
                if (v < -0.001f || w < -0.001f || v + w > 1.001f) continue;
                ref var spot = ref spots[y * size + x];
                spot = spot with { Flat = point * pixel, Piece = pattern.Corners[a].Piece, Place = pa * (1 - v - w) + pb * v + pc * w };
            }
        }

        static float Cross(Vector2 p, Vector2 q) => p.X * q.Y - p.Y * q.X;
    }

    private void Measure(Outline outline, int low, int high)
    {
        var (min, max) = ((Vector2.Min(outline.From, outline.To) - new Vector2(EdgeReach)) / pixel, (Vector2.Max(outline.From, outline.To) + new Vector2(EdgeReach)) / pixel);
        var way = outline.To - outline.From;
        for (var y = Math.Max(low, (int)min.Y); y <= Math.Min(high, (int)max.Y); y++)
        {
            for (var x = Math.Max(0, (int)min.X); x <= Math.Min(size - 1, (int)max.X); x++)
            {
                ref var spot = ref spots[y * size + x];
                var point = new Vector2(x + 0.5f, y + 0.5f) * pixel;
                var share = Math.Clamp(Vector2.Dot(point - outline.From, way) / MathF.Max(way.LengthSquared(), 1e-10f), 0, 1);
                var distance = Vector2.Distance(point, outline.From + way * share);
                if (distance < spot.Edge) spot = spot with { Along = outline.Along + way.Length() * share };
                if (outline.IsHem && distance < spot.Hem) spot = spot with { Hem = distance };
                if (!outline.IsHem && distance < spot.Seam) spot = spot with { Seam = distance };
            }
        }
    }

    /// <summary>Filtering reaches over the edges of the pieces.</summary>
    private void Spread()
    {
        var before = (Spot[])spots.Clone();
        Parallel.For(1, size - 1, y =>
        {
            for (var x = 1; x < size - 1; x++)
            {
                var at = y * size + x;
                if (before[at].Piece >= 0) continue;
                foreach (var near in (ReadOnlySpan<int>)[at - 1, at + 1, at - size, at + size])
                {
                    if (before[near].Piece < 0) continue;
                    spots[at] = before[near];
                    break;
                }
            }
        });
    }
}

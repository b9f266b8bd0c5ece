/*
 * Turns a flat pattern into textures by way of a grid with one Spot a pixel. The constructor fills
 * the grid from the pattern's triangles, measures how far hems and seams are, and then widens the
 * pieces by a margin. Crease may then store folds in the spots, and has to run before Paint, which
 * reads them. Paint asks a function for the Ink of each used spot and makes the textures from the
 * colours, heights, gloss and metal that come back.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>
/// A spot of the cloth: where it lies on the flat pattern and on the body, and how far the next hem and seam are, all in
/// metres. Along counts the way along the nearest edge, for stitches.
/// </summary>
public readonly record struct Spot(Vector2 Flat, Vector3 Place, int Piece, float Hem, float Seam, float Along)
{
    /// <summary>How far folds of the cloth stand out here.</summary>
    public float Fold { get; init; }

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
    /// <summary>
    /// Distances are measured only this far, in metres. Spots start with it, so a Hem or Seam of
    /// 0.05 means that far or farther.
    /// </summary>
    private const float EdgeReach = 0.05f;

    private readonly int size;
    /// <summary>
    /// The width of a pixel in metres on the pattern; dividing metres by it gives pixels.
    /// </summary>
    private readonly float pixel;
    private readonly Spot[] spots;

    public GarmentPainter(Cloth cloth, Pattern pattern, int size)
    {
        this.size = size;
        pixel = pattern.Size / size;
        spots = new Spot[size * size];
        // Piece -1 marks pixels that no piece uses. Later steps test for it, so it must stay below
        // zero.
        Array.Fill(spots, new(default, default, -1, EdgeReach, EdgeReach, 0));
        // Each band writes its own rows only, so no two threads touch the same spot. At a size of
        // 1024, band 0 has rows 0 to 31 and band 1 has rows 32 to 63.
        const int Bands = 32;
        Parallel.For(0, Bands, band =>
        {
            var (low, high) = (size * band / Bands, size * (band + 1) / Bands - 1);
            for (var t = 0; t < pattern.Triangles.Count; t += 3)
                if (pattern.HasPlace(pattern.Corners[pattern.Triangles[t]])) Fill(cloth, pattern, t, low, high);
            foreach (var outline in pattern.Outlines) Measure(outline, low, high);
        });
        // Each round widens the pieces by one pixel, so the margin is 8 pixels. It comes after
        // measuring, because the copies take their distances along.
        for (var round = 0; round < 8; round++) Spread();
    }

    public Spot At(int x, int y) => spots[y * size + x];

    /// <summary>
    /// Adds folds, given for the points of the cloth and for the middles of its edges. Where the pattern is folded in the middle, both
    /// sides show the same picture: it is flat there.
    /// </summary>
    /// <param name="worn">How strongly <see cref="Folds"/> show at a place.</param>
    public void Crease(Cloth cloth, Pattern pattern, float[] folds, Dictionary<(int, int), int> halves, Func<Vector3, float> worn, bool isFolded)
    {
        var heights = new float[spots.Length];
        for (var t = 0; t < pattern.Triangles.Count; t += 3)
        {
            int[] corners = [pattern.Triangles[t], pattern.Triangles[t + 1], pattern.Triangles[t + 2]];
            if (!pattern.HasPlace(pattern.Corners[corners[0]])) continue;
            int[] points = [.. corners.Select(corner => pattern.Corners[corner].Point)];
            var (a, b, c) = (folds[points[0]], folds[points[1]], folds[points[2]]);
            // The halves give, for each edge of the cloth, where the value of its middle stands in
            // the folds. The key comes from Cloth.Edge, so look edges up through it.
            var (ab, bc, ca) = (folds[halves[Cloth.Edge(points[0], points[1])]],
                folds[halves[Cloth.Edge(points[1], points[2])]], folds[halves[Cloth.Edge(points[2], points[0])]]);
            Cover(pattern, t, 0, size - 1, (at, v, w) =>
            {
                var u = 1 - v - w;
                // A curved surface through six values, three at the corners and three at the
                // middles of the edges. At the first corner u is 1 and only a is left; halfway to
                // the second, u and v are 0.5, the corner terms vanish and 4 * ab * 0.25 gives ab.
                heights[at] = a * u * (2 * u - 1) + b * v * (2 * v - 1) + c * w * (2 * w - 1) + 4 * (ab * u * v + bc * v * w + ca * w * u);
            });
        }
        // Along rows, down columns, and both once more: a second pass of a plain mean rounds off
        // the hard ends of the first.
        var blurred = Blur(Blur(Blur(heights, 1), size), 1);
        blurred = Blur(blurred, size);
        Parallel.For(0, spots.Length, i =>
        {
            if (spots[i].Piece >= 0)
                spots[i] = spots[i] with
                {
                    Fold = (blurred[i] + Folds.At(spots[i].Place, worn(spots[i].Place))) * (isFolded ? Soft.Step(0, 0.03f, spots[i].Place.X) : 1),
                };
        });
    }

    /// <summary>The mean of the used neighbours in one direction.</summary>
    private float[] Blur(float[] values, int stride)
    {
        // Six millimetres in whole pixels, rounded down. With pixels of 1.25 mm that is 4, so the
        // mean spans up to 9 pixels; with pixels wider than 6 mm it is 0 and nothing is blurred.
        var reach = (int)(0.006f / pixel);
        var result = new float[values.Length];
        Parallel.For(0, size, line =>
        {
            // A stride of 1 walks along a row, and a stride of the size walks down a column; this
            // is where that line starts.
            var first = stride == 1 ? line * size : line;
            for (var i = 0; i < size; i++)
            {
                var (sum, count) = (0f, 0);
                for (var j = Math.Max(0, i - reach); j <= Math.Min(size - 1, i + reach); j++)
                {
                    // Unused pixels are left out of the count as well as the sum, or they would
                    // pull the mean towards zero.
                    if (spots[first + j * stride].Piece < 0) continue;
                    sum += values[first + j * stride];
                    count++;
                }
                result[first + i * stride] = count > 0 ? sum / count : 0;
            }
        });
        return result;
    }

    /// <summary>The textures in each colour. Colours differ in their albedo only.</summary>
    public (Texture Albedo, Texture Normals, Texture Gloss)[] Paint(string style, Vector3[] colors, Func<Spot, Vector3, Ink> inkAt)
    {
        // One buffer serves the colours in turn. The textures of a colour must be finished before
        // the next one overwrites it, so the colours can't run in parallel.
        var inks = new Ink[spots.Length];
        var (normals, gloss) = ((Texture?)null, (Texture?)null);
        return [.. colors.Select((color, variant) =>
        {
            Parallel.For(0, size, y =>
            {
                // Folds are in metres but heights in millimetres: a fold of 0.002 adds 2 to the
                // height and brightens the colour by 7 percent. Unused pixels get the plain
                // colour.
                for (var i = y * size; i < (y + 1) * size; i++) inks[i] = spots[i].Piece < 0 ? new(color) : Folded(inkAt(spots[i], color), spots[i].Fold);
            });
            // Made once, from the inks of the first colour, and shared by the rest. A paint
            // function whose height, gloss or metal depends on the colour would show only what it
            // gave for the first.
            normals ??= TexturePainter.Normals($"{style}_normal", size, (x, y) => inks[y * size + x].Height, 0.0005f / pixel);
            // Half as wide and high, taking every second pixel: (3, 5) reads the ink at (6, 10).
            // Metal goes into red, green and blue, gloss into alpha.
            gloss ??= TexturePainter.Paint($"{style}_gloss", size / 2, size / 2,
                (x, y) => inks[y * 2 * size + x * 2] is var ink ? new(ink.Metal, ink.Metal, ink.Metal, ink.Gloss) : default, isLinear: true);
            var albedo = TexturePainter.Paint($"{style}_{Wearable.Variant(variant)}_albedo", size, size,
                (x, y) => inks[y * size + x].Color is var ink ? new(ink.X, ink.Y, ink.Z) : default);
            return (albedo, normals, gloss);
        })];
    }

    /// <summary>Valleys between folds are a little darker than their ridges.</summary>
    private static Ink Folded(Ink ink, float fold) => ink.Shade(1 + 0.14f * Math.Clamp(fold / 0.004f, -1, 0.5f)) with { Height = ink.Height + fold * 1000 };

    private void Fill(Cloth cloth, Pattern pattern, int first, int low, int high)
    {
        var (a, b, c) = (pattern.Corners[pattern.Triangles[first]],
            pattern.Corners[pattern.Triangles[first + 1]], pattern.Corners[pattern.Triangles[first + 2]]);
        var (pa, pb, pc) = (cloth.Points[a.Point].Place, cloth.Points[b.Point].Place, cloth.Points[c.Point].Place);
        // Places of the cloth's points are mirrored in X for a left piece. The first corner
        // decides for the whole triangle.
        var side = new Vector3(a.IsLeft ? -1 : 1, 1, 1);
        Cover(pattern, first, low, high, (at, v, w) => spots[at] = spots[at] with
        {
            Flat = new Vector2(at % size + 0.5f, at / size + 0.5f) * pixel,
            Piece = a.Piece,
            Place = side * (pa * (1 - v - w) + pb * v + pc * w),
        });
    }

    /// <summary>Visits the pixels of a triangle, with the shares of its second and third corner.</summary>
    private void Cover(Pattern pattern, int first, int low, int high, Action<int, float, float> visit)
    {
        var (a, b, c) = (pattern.Flat[pattern.Triangles[first]] / pixel,
            pattern.Flat[pattern.Triangles[first + 1]] / pixel, pattern.Flat[pattern.Triangles[first + 2]] / pixel);
        // Twice the area, with a sign. Dividing by it makes the shares inside positive whichever
        // way round the corners run.
        var area = Cross(b - a, c - a);
        if (MathF.Abs(area) < 1e-9f) return;
        var (min, max) = (Vector2.Min(a, Vector2.Min(b, c)), Vector2.Max(a, Vector2.Max(b, c)));
        for (var y = Math.Max(low, (int)min.Y - 1); y <= Math.Min(high, (int)max.Y + 1); y++)
        {
            for (var x = Math.Max(0, (int)min.X - 1); x <= Math.Min(size - 1, (int)max.X + 1); x++)
            {
                var point = new Vector2(x + 0.5f, y + 0.5f);
                var (v, w) = (Cross(point - a, c - a) / area, Cross(b - a, point - a) / area);
                // The slack catches pixel centres that rounding would drop between two triangles.
                // A centre on a shared edge may be visited twice, and the later triangle wins;
                // shares can be slightly below zero.
                if (v >= -0.001f && w >= -0.001f && v + w <= 1.001f) visit(y * size + x, v, w);
            }
        }

        static float Cross(Vector2 p, Vector2 q) => p.X * q.Y - p.Y * q.X;
    }

    private void Measure(Outline outline, int low, int high)
    {
        var (min, max) = ((Vector2.Min(outline.From, outline.To) - new Vector2(EdgeReach)) / pixel,
            (Vector2.Max(outline.From, outline.To) + new Vector2(EdgeReach)) / pixel);
        var way = outline.To - outline.From;
        for (var y = Math.Max(low, (int)min.Y); y <= Math.Min(high, (int)max.Y); y++)
        {
            for (var x = Math.Max(0, (int)min.X); x <= Math.Min(size - 1, (int)max.X); x++)
            {
                ref var spot = ref spots[y * size + x];
                var point = new Vector2(x + 0.5f, y + 0.5f) * pixel;
                // Held between 0 and 1, so that beyond either end the distance is to the end
                // itself. An outline without length gives 0 rather than a division by zero.
                var share = Math.Clamp(Vector2.Dot(point - outline.From, way) / MathF.Max(way.LengthSquared(), 1e-10f), 0, 1);
                var distance = Vector2.Distance(point, outline.From + way * share);
                // Must come before the two lines below, which change Edge. With a seam at 0.01, a
                // hem at 0.015 may still lower Hem, but Along stays with the seam.
                if (distance < spot.Edge) spot = spot with { Along = outline.Along + way.Length() * share };
                if (outline.IsHem && distance < spot.Hem) spot = spot with { Hem = distance };
                if (!outline.IsHem && distance < spot.Seam) spot = spot with { Seam = distance };
            }
        }
    }

    /// <summary>Filtering reaches over the edges of the pieces.</summary>
    private void Spread()
    {
        // Reading from a copy keeps a round to one pixel of growth and the result independent of
        // the order in which rows run.
        var before = (Spot[])spots.Clone();
        // The outermost pixels are skipped, so the four neighbours always exist.
        Parallel.For(1, size - 1, y =>
        {
            for (var x = 1; x < size - 1; x++)
            {
                var at = y * size + x;
                if (before[at].Piece >= 0) continue;
                foreach (var near in (ReadOnlySpan<int>)[at - 1, at + 1, at - size, at + size])
                {
                    if (before[near].Piece < 0) continue;
                    // The whole spot is copied, Piece included, so the next round can grow from
                    // this pixel.
                    spots[at] = before[near];
                    break;
                }
            }
        });
    }
}

/*
 * Computes grey tiles that shade a material. Paint asks one of the functions in All for height and
 * shade at each pixel's middle, keeps them in an array, and only then lights the pixels, as a
 * slope needs the neighbours' heights. The material functions build on Wave, Streak, Cells and
 * Noise, with whole counts of waves or cells per tile so that opposite edges meet.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Pictures;

/// <summary>What things are made of, as light and shade alone: the colour of what is made of it shines through. All repeat without a seam.</summary>
internal static class SurfaceTextures
{
    private const int Size = 512;

    /// <summary>The light comes from the upper left.</summary>
    private static readonly Vector2 Light = Vector2.Normalize(new(-0.6f, 0.8f));

    /// <summary>Heights and, where it has them, own shades from -1 to 1, by the place in the tile. The relief says how steep it looks.</summary>
    public static readonly (string Category, string Name, float Relief, Func<float, float, (float Height, float Shade)> At)[] All =
    [
        ("Everyday", "Cotton", 0.35f, Cotton), ("Everyday", "Linen", 0.5f, Linen), ("Everyday", "Denim", 0.5f, Denim), ("Everyday", "Knit", 1.3f, Knit),
        ("Everyday", "Corduroy", 1, Corduroy), ("Everyday", "Fleece", 0.9f, Fleece),
        ("Statement", "Leather", 1, Leather), ("Statement", "Quilted", 2.4f, Quilted), ("Statement", "Sequins", 0.7f, Sequins),
        ("Statement", "Velvet", 1.1f, Velvet), ("Statement", "Satin", 3.2f, Satin), ("Statement", "Reptile", 1.5f, Reptile),
    ];

    public static Texture Paint(string name, float relief, Func<float, float, (float Height, float Shade)> at)
    {
        var spots = new (float Height, float Shade)[Size * Size];
        Parallel.For(0, Size, y =>
        {
            for (var x = 0; x < Size; x++) spots[y * Size + x] = at((x + 0.5f) / Size, (y + 0.5f) / Size);
        });
        // The mask wraps places beyond an edge, -1 to 511 and 512 to 0, so slopes run on across
        // the seam. This needs a Size that is a power of two.
        float Height(int x, int y) => spots[(y & Size - 1) * Size + (x & Size - 1)].Height;
        return TexturePainter.Paint(name, Size, Size, (x, y) =>
        {
            var slope = new Vector2(Height(x + 1, y) - Height(x - 1, y), Height(x, y + 1) - Height(x, y - 1)) * relief * 6;
            var (height, shade) = spots[y * Size + x];
            // Level ground at height 0.5 and shade 0 gives 0.89. Tanh holds the slope's part
            // within 0.19 either way, however steep the relief.
            var bright = Math.Clamp(0.89f - 0.19f * MathF.Tanh(Vector2.Dot(slope, Light)) + 0.08f * (height - 0.5f) * MathF.Min(1, relief) + 0.17f * shade,
                0.3f, 1);
            return new(bright, bright, bright);
        });
    }

    private static (float, float) Cotton(float u, float v)
    {
        var (across, up) = (Wave(u * 52), Wave(v * 52));
        // Threads take turns like a chequerboard. The count 52 is even, so the turns also go on
        // across the tile's edge.
        var isOver = ((int)(u * 52) + (int)(v * 52)) % 2 == 0;
        return (0.6f * (isOver ? across : up) + 0.25f * Noise.Tiled(u, v, 128, 1), 0.25f * (Noise.Tiled(u, v, 12, 2) - 0.5f));
    }

    private static (float, float) Linen(float u, float v)
    {
        // Threads are thick here and thin there.
        var (across, up) = (Wave(u * 36 + 0.3f * Noise.Tiled(u, v, 8, 3)), Wave(v * 36 + 0.3f * Noise.Tiled(u, v, 8, 4)));
        var isOver = ((int)(u * 36) + (int)(v * 36)) % 2 == 0;
        // The second Streak has u and v swapped and follows the other threads. Cubing leaves the
        // strongest streaks and flattens the rest.
        var slub = MathF.Pow(Streak(u, v, 36, 4, 5), 3) + MathF.Pow(Streak(v, u, 36, 4, 6), 3);
        return (0.7f * (isOver ? across : up) + 0.2f * Noise.Tiled(u, v, 128, 7), 0.7f * slub - 0.25f);
    }

    private static (float, float) Denim(float u, float v)
    {
        // Waves of u - v give diagonal ridges, 44 along each side.
        var twill = Wave(u * 44 - v * 44);
        var thread = Streak(u, v, 96, 12, 8);
        return (0.55f * twill + 0.35f * thread, 0.55f * (thread - 0.5f) + 0.3f * (Noise.Tiled(u, v, 7, 9) - 0.5f));
    }

    private static (float, float) Knit(float u, float v)
    {
        var column = u * 12;
        // This is 0 in the middle of a column and 1 at its edges. It bends the loops into a V, and
        // the half circle in yarn, highest at 0.5, makes two strands of each column.
        var across = MathF.Abs(column - MathF.Floor(column) - 0.5f) * 2;
        var loop = Wave(v * 16 - across * 0.62f);
        var yarn = MathF.Sqrt(Math.Clamp(1 - MathF.Pow(2 * across - 1, 2), 0, 1)) * (0.35f + 0.65f * loop);
        return (yarn + 0.12f * Noise.Tiled(u, v, 96, 10), 0.9f * (yarn - 0.65f));
    }

    private static (float, float) Corduroy(float u, float v)
    {
        // A power below 1 widens the ribs and narrows the grooves: 0.5 becomes 0.68.
        var rib = MathF.Pow(Wave(u * 14), 0.55f);
        return (rib + 0.16f * Streak(v, u, 64, 28, 11), 0.55f * (rib - 0.75f));
    }

    private static (float, float) Fleece(float u, float v)
    {
        var curl = 0.5f * Noise.Tiled(u + 0.02f * Noise.Tiled(u, v, 9, 12), v, 22, 13) + 0.3f * Noise.Tiled(u, v, 44, 14) + 0.2f * Noise.Tiled(u, v, 88, 15);
        return (curl, 1.3f * (curl - 0.5f));
    }

    private static (float, float) Leather(float u, float v)
    {
        var (near, next, _) = Cells(u, v, 44, 16);
        var (wide, far, _) = Cells(u + 0.05f * Noise.Tiled(u, v, 7, 27), v + 0.05f * Noise.Tiled(u, v, 7, 28), 9, 17);
        // The difference is 0 on the border between two cells and grows inwards, which makes
        // grooves. Fine plates level off at 0.42, wide creases at 0.14.
        var (plate, crease) = (MathF.Min(1, (next - near) * 2.4f), MathF.Min(1, (far - wide) * 7));
        return (0.45f * plate + 0.4f * crease, 0.3f * (plate - 0.8f) + 0.3f * (crease - 0.9f));
    }

    private static (float, float) Quilted(float u, float v)
    {
        // Diamonds that swell between rows of stitches.
        var (a, b) = ((u + v) * 4, (u - v) * 4 + 8);
        var (da, db) = (MathF.Abs(a - MathF.Round(a)) * 2, MathF.Abs(b - MathF.Round(b)) * 2);
        var puff = MathF.Pow(MathF.Sin(da * MathF.PI / 2) * MathF.Sin(db * MathF.PI / 2), 0.45f);
        // Along the nearer seam the other coordinate advances, and 62 % of each ninth of it is
        // stitch. The 8 added to b keeps it positive, as a negative remainder would pass the test
        // everywhere; being whole, it moves no diamond.
        var along = da < db ? b : a;
        var stitch = MathF.Min(da, db) < 0.05f && along * 9 % 1 < 0.62f ? 1 : 0;
        return (puff + 0.03f * Noise.Tiled(u, v, 60, 18), 0.5f * (puff - 0.8f) + 0.5f * stitch);
    }

    private static (float, float) Sequins(float u, float v)
    {
        const int Count = 16;
        // The lowest row whose disc reaches here lies on top.
        for (var row = (int)(v * Count) - 1; ; row++)
        {
            // Row -1 counts as odd, like row 15 whose values it takes, so the half shift goes on
            // across the edge.
            var shift = (row & 1) * 0.5f;
            var column = MathF.Floor(u * Count - shift);
            var (x, y) = (u * Count - shift - column - 0.5f, v * Count - row - 0.5f);
            var away = MathF.Sqrt(x * x + y * y);
            // The point's own row is at most 0.5 off both ways, 0.707 in all, so its disc of 0.72
            // reaches and the search ends there at the latest.
            if (away > 0.72f && row <= (int)(v * Count) + 1) continue;
            var tilt = Noise.Hash(((int)column + Count) % Count, (row + Count) % Count, 19);
            var shine = tilt > 0.8f ? 0.7f : 0.5f * (tilt - 0.5f);
            return (0.7f - MathF.Pow(away / 0.72f, 6) * 0.5f,
                shine + 0.6f * (x * (tilt - 0.5f) + y * 0.4f) - (away > 0.64f ? 0.45f : 0) - (away < 0.1f ? 0.9f : 0));
        }
    }

    private static (float, float) Velvet(float u, float v)
    {
        var nap = 0.6f * Noise.Tiled(u, v, 5, 20) + 0.4f * Noise.Tiled(u, v, 11, 21);
        return (0.18f * Noise.Tiled(u, v, 128, 22) + nap, 1.5f * (nap - 0.5f));
    }

    private static (float, float) Satin(float u, float v)
    {
        // Whole factors of u and v let the slanting folds meet at the edges.
        var fold = Wave(2 * u + v + 0.7f * Noise.Tiled(u, v, 3, 23)) * 0.6f + Wave(3 * u - v + 0.8f * Noise.Tiled(u, v, 4, 24)) * 0.4f;
        return (fold + 0.004f * Streak(u, v, 128, 8, 25), 0.9f * (fold - 0.5f));
    }

    private static (float, float) Reptile(float u, float v)
    {
        var (near, next, tone) = Cells(u, v, 13, 26);
        // The power lifts low values, so plates rise steeply from their borders and are level from
        // a difference of 0.38.
        var plate = MathF.Pow(MathF.Min(1, (next - near) * 2.6f), 0.6f);
        return (plate, 0.9f * (plate - 0.85f) + 0.35f * (tone - 0.5f));
    }

    /// <summary>
    /// Peaks with 1 at whole numbers and falls to 0 halfway between them.
    /// </summary>
    private static float Wave(float at) => 0.5f + 0.5f * MathF.Cos(MathF.Tau * at);

    /// <summary>Noise that is drawn out along the second direction.</summary>
    private static float Streak(float across, float along, int fine, int coarse, int seed)
    {
        var (x, y) = (across * fine, along * coarse);
        var (left, low) = ((int)x, (int)y);
        // The remainder blends the last cell back into the first. Both places must be 0 or more,
        // or it would turn negative.
        float At(int i, int j) => Noise.Hash(i % fine, j % coarse, seed);
        return float.Lerp(float.Lerp(At(left, low), At(left + 1, low), x - left), float.Lerp(At(left, low + 1), At(left + 1, low + 1), x - left), y - low);
    }

    /// <summary>Distances to the nearest and the next of points that are spread at random, one a cell, and a value of the nearest one's own.</summary>
    private static (float Near, float Next, float Tone) Cells(float u, float v, int count, int seed)
    {
        var at = new Vector2(u, v) * count;
        var (near, next, tone) = (9f, 9f, 0f);
        for (var j = (int)at.Y - 1; j <= (int)at.Y + 1; j++)
            for (var i = (int)at.X - 1; i <= (int)at.X + 1; i++)
            {
                // Wrapped numbers pick the random values while i and j keep the true place: cell
                // -1 has the last cell's point, but lying before the edge.
                var (x, y) = ((i + count) % count, (j + count) % count);
                var distance = Vector2.Distance(at, new(i + 0.15f + 0.7f * Noise.Hash(x, y, seed), j + 0.15f + 0.7f * Noise.Hash(x, y, seed + 100)));
                // The old nearest becomes the next: after 0.8 and 0.5 the pair is 0.5 and 0.8, and
                // 0.6 then replaces the 0.8.
                if (distance < near) (near, next, tone) = (distance, near, Noise.Hash(x, y, seed + 200));
                else if (distance < next) next = distance;
            }
        return (near, next, tone);
    }
}

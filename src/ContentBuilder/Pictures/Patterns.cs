/*
 * Makes repeating pictures for cloth, each entry of All with a function that takes a texture name
 * and returns the tile. Strewn and Whole wrap drawing actions, the first for motifs that may cross
 * an edge, the second for drawings that already match at theirs. Stripes and TieDye compute each
 * pixel instead, from its place between 0 and 1 in the tile.
 */
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Models;
using SkiaSharp;
using static Moxaris.ContentBuilder.Pictures.FloralPatterns;
using static Moxaris.ContentBuilder.Pictures.GraphicPatterns;
using static Moxaris.Models.ImageLibraryCategory;

namespace Moxaris.ContentBuilder.Pictures;

/// <summary>Pictures that repeat over cloth without a seam.</summary>
internal static class Patterns
{
    private const int Size = 512;

    /// <summary>What is drawn lies on the ground; creators are named where they are somebody.</summary>
    public static readonly (ImageLibraryCategory Category, string Name, int Ground, string Creator, Func<string, Texture> Make)[] All =
    [
        (floral, "daisies", 0x8FC7E8, "", Strewn(Daisies)),
        (floral, "meadow", 0xFFF1D6, "Ines Varga", Strewn(Meadow)), (floral, "leaves", 0xF4EFE4, "", Strewn(Leaves)),
        (floral, "blossom", 0xBFD9D3, "Ines Varga", Strewn(Blossom)),
        (graphic, "hearts", 0xB9A0FF, "", Strewn(Hearts)), (graphic, "stars", 0x3B3470, "", Strewn(Stars)),
        (graphic, "cherries", 0xFFF4F0, "Ines Varga", Strewn(Cherries)), (graphic, "lemons", 0xCBE6F2, "Ines Varga", Strewn(Lemons)),
        (grid, "gingham", 0xFFFFFF, "", Whole(Gingham)), (grid, "tartan", 0xFFFFFF, "", Whole(Tartan)), (grid, "checker", 0xF4EFE4, "", Whole(Checker)),
        (minimal, "dots", 0xF0708F, "", Strewn(Dots)), (minimal, "breton", 0xFBF7EF, "", Whole(Breton)),
        (wavy, "scallops", 0xFFFFFF, "Studio Halm", Whole(Scallops)), (wavy, "retro", 0xFFFFFF, "Studio Halm", Whole(Waves)),
        (print, "leopard", 0xE9B872, "", Strewn(Leopard)), (print, "zebra", 0xFBF7EF, "", Stripes),
        (kaleid, "tiles", 0xFFFFFF, "Studio Halm", Whole(Tiles)), (lace, "lace", 0x3A2F4F, "Studio Halm", Whole(Lace)),
        (funky, "confetti", 0xFFF7EA, "Studio Halm", Strewn(Confetti)), (colorBurst, "tiedye", 0xFFFFFF, "Studio Halm", TieDye),
    ];

    /// <summary>Things may lie over the edges.</summary>
    private static Func<string, Texture> Strewn(Action<SKCanvas> draw) => name => Drawing.DrawTile(name, Size, draw);

    /// <summary>The drawing fits its own other side.</summary>
    private static Func<string, Texture> Whole(Action<SKCanvas> draw) => name => Drawing.Draw(name, Size, draw);

    /// <summary>
    /// The factor 9 makes a narrow soft edge: the value passed on is 0 where Zebra gives -0.056 or
    /// less, 0.5 at 0 and 1 from 0.056 up.
    /// </summary>
    private static Texture Stripes(string name) => TexturePainter.Paint(name, Size, Size, (x, y) =>
        Color.FromRgb(0x211A24, Math.Clamp(0.5f + Zebra((float)x / Size, (float)y / Size) * 9, 0, 1)));

    /// <summary>Dye that ran outwards from where the cloth was tied.</summary>
    private static Texture TieDye(string name)
    {
        Color[] colors = [Color.FromRgb(0x6F5BE8), Color.FromRgb(0xFF6FA8), Color.FromRgb(0xFFC36B), Color.FromRgb(0x6FD3C0), Color.FromRgb(0x5AA9F0)];
        return TexturePainter.Paint(name, Size, Size, (x, y) =>
        {
            var (u, v) = ((float)x / Size, (float)y / Size);
            // Rings around the middle meet those of the next tiles at the edges.
            var (dx, dy) = (MathF.Sin(MathF.PI * (u - 0.5f)), MathF.Sin(MathF.PI * (v - 0.5f)));
            // The sines are -1 and 1 at opposite edges and level out there, so their squares meet
            // without a jump or a kink. The distance goes from 0 in the middle to 1.41 in the
            // corners.
            var away = MathF.Sqrt(dx * dx + dy * dy);
            var run = away * 5 + 1.3f * Noise.Tiled(u, v, 6, 2) + 0.6f * Noise.Tiled(u, v, 16, 3) + 0.25f * Noise.Tiled(u, v, 40, 4);
            // A run of 6.3 gives ring 6 and share 0.3, a mix of colours 1 and 2. The cast cuts
            // towards 0, so run must not fall below 0, or share and index could turn negative.
            var (ring, share) = ((int)run, run - (int)run);
            // At share 1 the mix has reached the colour with which the next ring starts, so rings
            // join without a step.
            var color = Color.Lerp(colors[ring % 5], colors[(ring + 1) % 5], share * share * (3 - 2 * share));
            // White stays where the folds were tight.
            var white = MathF.Pow(Noise.Tiled(u, v, 11, 7), 3) * 0.8f + 0.35f * MathF.Pow(1 - MathF.Abs(share * 2 - 1), 4);
            // The second part of white peaks at 0.35 halfway through a ring and is down to 0.02 at
            // share 0.25.
            return Color.Lerp(color, Color.White, white);
        });
    }
}

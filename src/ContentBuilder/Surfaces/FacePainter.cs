using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Surfaces;

/// <summary>Paints the small things of the face that have pictures of their own.</summary>
public static class FacePainter
{
    /// <summary>A brow from the nose to the temple: many fine hairs that rise first and then lie down.</summary>
    public static Texture Brow()
    {
        const int Width = 1024, Height = 256, Hairs = 2600;
        var cover = new float[Width * Height];
        for (var hair = 0; hair < Hairs; hair++)
        {
            float Random(int kind) => Noise.Hash(hair, kind, 77);
            // sparse at the nose, a point at the temple
            var along = 0.03f + 0.92f * MathF.Pow(Random(0), 0.92f);
            var half = 0.25f * MathF.Min(1, 0.25f + along * 6) * MathF.Pow(MathF.Max(0, 1 - MathF.Pow(along, 4)), 0.7f);
            var (x, y) = (along * Width, (0.46f + half * (Random(1) * 2 - 1)) * Height);
            // Lower hairs rise, upper ones come down to meet them.
            var lean = float.Lerp(1.15f, 0.1f, MathF.Min(1, along * 1.7f)) - 0.8f * (y / Height - 0.46f) * 2 * MathF.Min(1, along * 2);
            var length = float.Lerp(55, 95, Random(2)) * (1 - 0.35f * along);
            var (dx, dy) = (MathF.Cos(lean), MathF.Sin(lean));
            for (var step = 0f; step < length; step += 0.5f)
            {
                var share = step / length;
                Dab(x + dx * step, y + (dy - 0.35f * share) * step, 1.5f * MathF.Min(1, 0.3f + share * 4) * (1 - 0.8f * share), 0.5f + 0.4f * Random(3));
            }
        }
        // Between the hairs lie finer ones that nobody tells apart.
        float Shade(float along, float across)
        {
            var half = 0.36f * MathF.Pow(MathF.Max(0, 1 - MathF.Pow(along, 4)), 0.7f);
            return 0.78f * Soft.Step(0, 0.26f, along) * Soft.Step(half, half * 0.35f, MathF.Abs(across - 0.52f));
        }
        return TexturePainter.Paint("brow", Width, Height, (x, y) =>
            Color.White.WithAlpha(1 - (1 - 0.85f * cover[y * Width + x]) * (1 - Shade(x / (float)Width, y / (float)Height))));

        void Dab(float x, float y, float radius, float ink)
        {
            for (var py = (int)(y - 3); py <= y + 3; py++)
                for (var px = (int)(x - 3); px <= x + 3; px++)
                {
                    if (px < 0 || py < 0 || px >= Width || py >= Height) continue;
                    var distance = MathF.Sqrt((px - x) * (px - x) + (py - y) * (py - y));
                    cover[py * Width + px] = MathF.Min(1, cover[py * Width + px] + 0.45f * ink * Math.Clamp(radius + 0.5f - distance, 0, 1));
                }
        }
    }

    /// <summary>The lashes of an upper lid from the inner corner to the outer one: a line at their roots, out of which they taper.</summary>
    public static Texture Lashes()
    {
        const int Width = 1024, Height = 128, Count = 38;
        return TexturePainter.Paint("lashes", Width, Height, (x, y) =>
        {
            var (along, up) = ((x + 0.5f) / Width, (y + 0.5f) / Height / Body.Lashes.Painted);
            var open = 1f;
            for (var lash = 0; lash < Count; lash++)
            {
                float Random(int kind) => Noise.Hash(lash, kind, 31);
                var share = up / (0.62f + 0.38f * Random(0));
                var middle = (lash + 0.5f + 0.5f * (Random(1) - 0.5f)) / Count + 0.012f * (Random(2) - 0.4f) * up;
                var half = 0.0062f * MathF.Max(0, 1 - share);
                open *= 1 - Math.Clamp((half - MathF.Abs(along - middle)) * Width / 2 + 0.5f, 0, 1) * Soft.Step(1, 0.7f, share);
            }
            var line = Soft.Step(0.42f, 0.22f, up) + 0.2f * Soft.Step(0.8f, 0.1f, up);
            var ends = Soft.Step(0, 0.1f, along) * Soft.Step(1, 0.96f, along);
            return Color.White.WithAlpha((1 - open * (1 - MathF.Min(1, line))) * ends);
        });
    }

    /// <summary>Upper teeth as one bright band, as in a drawing, with the dark of the mouth below.</summary>
    public static Texture Teeth()
    {
        const int Width = 256, Height = 128;
        return TexturePainter.Paint("teeth", Width, Height, (x, y) =>
        {
            var (across, up) = (2 * (x + 0.5f) / Width - 1, (y + 0.5f) / Height);
            var edge = Body.Teeth.LipLine - 0.35f + 0.10f * across * across;
            var gap = MathF.Abs(MathF.IEEERemainder(across * 6.1f, 1));
            var tooth = new Vector3(0.97f, 0.93f, 0.86f) * (1 - 0.07f * Soft.Step(0.07f, 0, gap)) * (1 - 0.3f * Soft.Step(0.25f, 0.8f, MathF.Abs(across)));
            var place = Vector3.Lerp(new(0.32f, 0.10f, 0.11f), tooth, Soft.Step(edge - 0.02f, edge + 0.02f, up) * Soft.Step(0.86f, 0.62f, MathF.Abs(across)));
            return new(place.X, place.Y, place.Z);
        });
    }
}

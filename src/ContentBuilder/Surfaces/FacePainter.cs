using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Surfaces;

/// <summary>Paints the small things of the face that have pictures of their own.</summary>
public static class FacePainter
{
    /// <summary>A brow from the nose to the temple: many fine hairs that rise first and then lie down.</summary>
    public static Texture Brow()
    {
        const int Width = 1024, Height = 256, Hairs = 1500;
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
                Dab(x + dx * step, y + (dy - 0.35f * share) * step, 1.7f * MathF.Min(1, 0.3f + share * 4) * (1 - 0.8f * share), 0.5f + 0.4f * Random(3));
            }
        }
        return TexturePainter.Paint("brow", Width, Height, (x, y) => Color.White.WithAlpha(Math.Clamp(cover[y * Width + x], 0, 0.97f)));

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
}

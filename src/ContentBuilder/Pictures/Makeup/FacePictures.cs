using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using SkiaSharp;

namespace Moxaris.ContentBuilder.Pictures.Makeup;

/// <summary>
/// Lays what is drawn on a flat face onto the head's part of the skin. The drawing is the face as seen from the front, in mm from
/// the middle between the eyes.
/// </summary>
internal sealed class FacePictures
{
    public const float EyeHeight = 1620;

    private const int Fine = 2048, Drawn = 1536;

    /// <summary>The drawing's sides in mm, and where its upper left corner lies.</summary>
    private const float Reach = 256, Left = -128, Top = -118;

    /// <summary>Skin that is seen from the side only would smear the drawing: it fades between these slopes.</summary>
    private const float Steep = 0.12f, Open = 0.3f;

    /// <summary>Around the outer corners of the eyes, skin folds: lines go on across it.</summary>
    private const float Fold = 9;

    /// <summary>For each pixel of the skin its place on the drawing, and how much of the drawing it takes.</summary>
    private readonly (Vector2 Place, float Share)[] pixels = new (Vector2, float)[Fine * Fine];

    public FacePictures(BodyMesh body)
    {
        var map = SurfaceMap.Draw(Fine, Unwrap.HeadSize, body.Part("headOnly_geo").Mesh);
        Parallel.For(0, Fine, y =>
        {
            for (var at = y * Fine; at < (y + 1) * Fine; at++)
            {
                if (!map.IsUsed[at] || map.Positions[at].Z < 0) continue;
                var seen = map.Positions[at] * 1000;
                var place = new Vector2(-seen.X - Left, Reach + Top - EyeHeight + seen.Y) / Reach;
                // Neck and crown go on beyond the drawing.
                if (place.Y is < 0.01f or > 0.99f) continue;
                var fold = Vector2.Distance(new(MathF.Abs(seen.X), EyeHeight - seen.Y), FaceOutlines.OuterCorner);
                pixels[at] = (place, fold < Fold ? 1 : Math.Clamp((map.Normals[at].Z - Steep) / (Open - Steep), 0, 1));
            }
        });
    }

    /// <param name="isMask">The colours are weights, not colours to see.</param>
    public Texture Paint(string name, int size, bool isMask, Action<SKCanvas> draw)
    {
        var flat = Drawing.Draw(name, Drawn, canvas =>
        {
            canvas.Scale(Drawing.Side / Reach);
            canvas.Translate(-Left, -Top);
            draw(canvas);
        });
        var (source, clear, step) = (flat.Pixels, flat.GetPixel(0, 0), Fine / size);
        return TexturePainter.Paint(name, size, size, (x, y) =>
        {
            var (color, cover) = (Vector3.Zero, 0f);
            for (var i = 0; i < step * step; i++)
            {
                var (place, share) = pixels[(y * step + i / step) * Fine + x * step + i % step];
                if (share == 0 || IsClear(place)) continue;
                var ink = flat.Sample(place.X, place.Y);
                color += new Vector3(ink.R, ink.G, ink.B) * ink.A * share;
                cover += ink.A * share;
            }
            return cover > 0 ? new(color.X / cover, color.Y / cover, color.Z / cover, cover / (step * step)) : clear;
        }, isMask);

        // Most of a face has no make-up.
        bool IsClear(Vector2 place)
        {
            var at = ((int)(place.Y * Drawn) * Drawn + (int)(place.X * Drawn)) * 4 + 3;
            return source[at] == 0 && source[at + 4] == 0 && source[at + Drawn * 4] == 0 && source[at + Drawn * 4 + 4] == 0;
        }
    }
}

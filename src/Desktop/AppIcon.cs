/*
 * Draws the icon with Skia on a grid of 32 units, scaled up to the texture's 128 pixels. Later
 * shapes cover earlier ones, so ground, shoulders, head and face have to keep their order.
 */
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using SkiaSharp;

namespace Moxaris.Desktop;

/// <summary>The picture that stands for the program in the system: somebody who smiles.</summary>
internal static class AppIcon
{
    private const int Size = 128;

    public static Texture Draw() => PictureAtlas.Make(Size, Size, Draw);

    private static void Draw(SKCanvas canvas)
    {
        canvas.Scale(Size / 32f);
        using var ground = new SKPaint { IsAntialias = true };
        ground.Shader = SKShader.CreateLinearGradient(new(0, 0), new(32, 32),
            [ToInk(StyleSheet.Light.Accent), ToInk(StyleSheet.Light.Accent), ToInk(StyleSheet.Light.Pink)], [0, 0.45f, 1.1f], SKShaderTileMode.Clamp);
        using var tile = new SKRoundRect(new(1, 1, 31, 31), 8);
        canvas.DrawRoundRect(tile, ground);
        // The shoulders' oval reaches down to 40.5, past the tile's edge at 31; the clip cuts it
        // along the rounded corners.
        canvas.ClipRoundRect(tile, antialias: true);

        using var skin = new SKPaint { IsAntialias = true, Color = SKColors.White };
        canvas.DrawOval(16, 32.5f, 10.5f, 8, skin);
        using var gap = new SKPaint { IsAntialias = true, Shader = ground.Shader };
        canvas.DrawCircle(16, 14, 9.3f, gap);
        canvas.DrawCircle(16, 14, 7.8f, skin);

        using var ink = new SKPaint { IsAntialias = true, Color = ToInk(StyleSheet.Light.Accent), StrokeWidth = 1.5f, StrokeCap = SKStrokeCap.Round };
        canvas.DrawOval(13, 13, 1.1f, 1.5f, ink);
        canvas.DrawOval(19, 13, 1.1f, 1.5f, ink);
        // The eyes above are filled with this same paint, so it may switch to lines no earlier.
        ink.Style = SKPaintStyle.Stroke;
        // Angles run clockwise from the right, so 25 to 155 degrees is the lower part of the oval:
        // a smile.
        canvas.DrawArc(new(12.6f, 12.2f, 19.4f, 18.4f), 25, 130, useCenter: false, ink);
    }

    /// <summary>
    /// Alpha is dropped, so colours come out opaque. Channels have to lie within 0 and 1 to fit a
    /// byte.
    /// </summary>
    private static SKColor ToInk(Color color) => new((byte)MathF.Round(color.R * 255), (byte)MathF.Round(color.G * 255), (byte)MathF.Round(color.B * 255));
}

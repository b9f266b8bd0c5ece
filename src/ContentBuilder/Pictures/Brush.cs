/*
 * Adds calls to SKCanvas that take a plain colour number and an opacity, so that a picture can be
 * written down shape by shape. Calls that draw get their paint from Paint and free it before they
 * return; those that take a string parse it as SVG path data and pass it to the overload for
 * paths. At, Mirrored and Inside change the matrix or the clip only while the given action runs,
 * so they can be nested.
 */
using SkiaSharp;

namespace Moxaris.ContentBuilder.Pictures;

/// <summary>Short ways to put shapes on a canvas. Colours are 0xRRGGBB.</summary>
internal static class Brush
{
    public static void Fill(this SKCanvas canvas, SKPath shape, int color, float alpha = 1)
    {
        using var paint = Paint(color, alpha);
        canvas.DrawPath(shape, paint);
    }

    /// <summary>
    /// The text is parsed at each call; a shape that Inside needs as well is better parsed once by
    /// the caller.
    /// </summary>
    public static void Fill(this SKCanvas canvas, string shape, int color, float alpha = 1)
    {
        using var path = SKPath.ParseSvgPathData(shape);
        canvas.Fill(path, color, alpha);
    }

    /// <summary>Fills a shape whose edge fades over about twice the given length on both sides.</summary>
    public static void Mist(this SKCanvas canvas, SKPath shape, int color, float softness, float alpha = 1)
    {
        using var paint = Paint(color, alpha);
        using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, softness);
        paint.MaskFilter = blur;
        canvas.DrawPath(shape, paint);
    }

    public static void Mist(this SKCanvas canvas, string shape, int color, float softness, float alpha = 1)
    {
        using var path = SKPath.ParseSvgPathData(shape);
        canvas.Mist(path, color, softness, alpha);
    }

    /// <summary>
    /// Round caps reach half the width beyond open ends, and a closed shape has half of its outline
    /// outside its edge.
    /// </summary>
    public static void Line(this SKCanvas canvas, SKPath shape, int color, float width, float alpha = 1)
    {
        using var paint = Paint(color, alpha);
        (paint.Style, paint.StrokeWidth, paint.StrokeCap, paint.StrokeJoin) = (SKPaintStyle.Stroke, width, SKStrokeCap.Round, SKStrokeJoin.Round);
        canvas.DrawPath(shape, paint);
    }

    public static void Line(this SKCanvas canvas, string shape, int color, float width, float alpha = 1)
    {
        using var path = SKPath.ParseSvgPathData(shape);
        canvas.Line(path, color, width, alpha);
    }

    public static void Dot(this SKCanvas canvas, float x, float y, float radius, int color, float alpha = 1)
    {
        using var paint = Paint(color, alpha);
        canvas.DrawCircle(x, y, radius, paint);
    }

    /// <summary>
    /// The radius goes to the middle of the stroke: 20 with a width of 2.4 covers 18.8 to 21.2.
    /// </summary>
    public static void Ring(this SKCanvas canvas, float x, float y, float radius, int color, float width, float alpha = 1)
    {
        using var paint = Paint(color, alpha);
        (paint.Style, paint.StrokeWidth) = (SKPaintStyle.Stroke, width);
        canvas.DrawCircle(x, y, radius, paint);
    }

    public static void Box(this SKCanvas canvas, float x, float y, float width, float height, int color, float alpha = 1, float corner = 0)
    {
        using var paint = Paint(color, alpha);
        canvas.DrawRoundRect(x, y, width, height, corner, corner, paint);
    }

    /// <summary>Draws around a place, in units of its own, turned clockwise by degrees.</summary>
    public static void At(this SKCanvas canvas, float x, float y, float scale, float turn, Action draw)
    {
        using var _ = new SKAutoCanvasRestore(canvas);
        // The last call works first: points are scaled, then turned, then moved. Strokes scale
        // too, so a width of 0.11 at scale 45 becomes 4.95.
        canvas.Translate(x, y);
        canvas.RotateDegrees(turn);
        canvas.Scale(scale);
        draw();
    }

    /// <summary>Draws the left half and its mirror image, around a vertical line.</summary>
    public static void Mirrored(this SKCanvas canvas, float x, Action draw)
    {
        draw();
        using var _ = new SKAutoCanvasRestore(canvas);
        // Around 50, what was at 43.5 comes to 56.5.
        canvas.Scale(-1, 1, x, 0);
        draw();
    }

    /// <summary>Everything that is drawn stays inside the shape.</summary>
    public static void Inside(this SKCanvas canvas, SKPath shape, Action draw)
    {
        using var _ = new SKAutoCanvasRestore(canvas);
        canvas.ClipPath(shape, antialias: true);
        draw();
    }

    /// <summary>
    /// Alpha goes from 0 to 1, and 0.55 becomes 140 of 255. The caller disposes of the paint.
    /// </summary>
    private static SKPaint Paint(int color, float alpha) => new()
    {
        IsAntialias = true,
        Color = new((byte)(color >> 16), (byte)(color >> 8), (byte)color, (byte)MathF.Round(alpha * 255)),
    };
}

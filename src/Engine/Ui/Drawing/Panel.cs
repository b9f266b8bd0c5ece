/*
 * Paints a panel as up to three layers, from back to front: shadow, filling, border. Paint rounds
 * the rectangle to real pixels and passes it on in canvas units. Corners up to LargestCorner come
 * from white atlas pictures, which all panels share and which PaintSliced stretches in nine parts
 * and tints; larger ones are cut out of quads by Surface. The pictures are drawn on first use and
 * forgotten together with the atlas pages.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using SkiaSharp;

namespace Moxaris.Engine.Ui;

/// <summary>A soft shadow below a panel, in canvas units.</summary>
public readonly record struct PanelShadow(float Drop, float Blur, Color Color);

/// <summary>A rectangle with round corners, and a border or a shadow where wanted. Its edges are sharp at any size.</summary>
public sealed class Panel : Graphic
{
    // In real pixels; beyond it a picture of the corner would need too much room.
    private const int LargestCorner = 200;

    /// <summary>
    /// Keyed by whole real pixels. Size and colour are no part of the key, since stretching and
    /// tinting supply them. KeepBy empties the dictionary when the pages are destroyed, so no entry
    /// outlives its page.
    /// </summary>
    private static readonly Dictionary<(int Radius, int Border), AtlasPicture> frames = PictureAtlas.KeepBy<(int, int), AtlasPicture>();
    /// <summary>
    /// Keyed by whole canvas units, unlike frames.
    /// </summary>
    private static readonly Dictionary<(int Radius, int Blur), AtlasPicture> shadows = PictureAtlas.KeepBy<(int, int), AtlasPicture>();

    [Authored] private float cornerRadius, borderWidth;
    [Authored] private Color borderColor = Color.Clear;
    [Authored] private PanelShadow? shadow;

    /// <summary>At most half of the shorter side, which makes round ends.</summary>
    public float CornerRadius { get => cornerRadius; set => Set(ref cornerRadius, value); }

    /// <summary>
    /// In canvas units, inwards from the edge. Paint rounds it to whole real pixels, so 0.4 at a
    /// scale of 1 draws no border.
    /// </summary>
    public float BorderWidth { get => borderWidth; set => Set(ref borderWidth, value); }

    public Color BorderColor { get => borderColor; set => Set(ref borderColor, value); }

    public PanelShadow? Shadow { get => shadow; set => Set(ref shadow, value); }

    internal override bool AlignsToPixels => true;

    /// <summary>
    /// LayerPicture does not draw a clear graphic, so a visible border has to count even around a
    /// clear filling.
    /// </summary>
    internal override bool IsClear => base.IsClear && (borderWidth <= 0 || borderColor.A <= 0) && shadow == null;

    internal override float? MaskCorner => cornerRadius;

    protected internal override void Paint(UiMesh mesh)
    {
        var (rect, scale) = (Rect.Rect, PixelsPerUnit);
        var min = new Vector2(MathF.Round(rect.Min.X * scale), MathF.Round(rect.Min.Y * scale));
        // Tells LayerPicture how far the corner was moved, so that it can round the translation
        // without adding a second error.
        mesh.Rounding = min - rect.Min * scale;
        // Rounded apart from the position, so panels of equal size stay equal wherever they lie.
        var size = new Vector2(MathF.Round(rect.Width * scale), MathF.Round(rect.Height * scale));
        if (size.X <= 0 || size.Y <= 0) return;
        // A radius of 30 on 100 by 40 pixels becomes 20, half of the shorter side.
        var radius = (int)MathF.Round(Math.Clamp(cornerRadius * scale, 0, Math.Min(size.X, size.Y) / 2));
        // What can be seen through casts less of it.
        if (shadow is { } soft && Color.A > 0)
            PaintShadow(mesh, min, size, radius, soft with { Color = soft.Color.WithAlpha(soft.Color.A * Color.A) }, scale);
        var border = (int)MathF.Round(borderWidth * scale);
        if (radius > LargestCorner)
        {
            // Surface colours its own vertices and needs no texture. It expects canvas units,
            // hence the divisions by scale.
            mesh.Use(null);
            var area = new Rect(min / scale, size / scale);
            if (Color.A > 0) new Surface(area, default, Color).AddRound(mesh, radius / scale, scale);
            if (border > 0 && borderColor.A > 0) new Surface(area, default, borderColor).AddRing(mesh, radius / scale, border / scale, scale);
            return;
        }
        if (Color.A > 0) PaintFrame(mesh, min, size, radius, 0, Color, scale);
        if (border > 0 && borderColor.A > 0) PaintFrame(mesh, min, size, radius, border, borderColor, scale);
    }

    private static void PaintFrame(UiMesh mesh, Vector2 min, Vector2 size, int radius, int border, Color color, float scale)
    {
        // The clear pixel around the picture smooths the edges of a panel that is turned or between two pixels.
        var corner = Math.Max(Math.Max(radius, border), 1);
        if (!frames.TryGetValue((radius, border), out var picture)) frames[(radius, border)] = picture = DrawFrame(radius, border, corner);
        // The area grows by one real pixel on each side and the corner by one as well, to make
        // room for the picture's clear rim. The visible edge stays where it was.
        PaintSliced(mesh, new((min - Vector2.One) / scale, (size + new Vector2(2)) / scale), (corner + 1) / scale, picture, color, isHollow: border > 0);
    }

    private static AtlasPicture DrawFrame(int radius, int border, int corner)
    {
        // Two corners and a clear pixel at either end: a radius of 8 with a border of 2 gives 18,
        // so that each quarter measures corner + 1 = 9.
        var side = 2 * corner + 2;
        return PictureAtlas.Add(side, side, canvas =>
        {
            using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
            using var outer = new SKRoundRect(new SKRect(1, 1, side - 1, side - 1), radius);
            // The inner radius shrinks by the border, which keeps the line equally wide around the
            // bend.
            using var inner = new SKRoundRect(new SKRect(1 + border, 1 + border, side - 1 - border, side - 1 - border), Math.Max(radius - border, 0));
            // A border as wide as the corner leaves no hole in so small a picture, so the whole
            // shape is drawn, as it is for a filling.
            if (border > 0 && border < corner) canvas.DrawRoundRectDifference(outer, inner, paint);
            else canvas.DrawRoundRect(outer, paint);
        });
    }

    private static void PaintShadow(UiMesh mesh, Vector2 min, Vector2 size, int radius, PanelShadow soft, float scale)
    {
        // A blurred shape needs no more than one pixel a unit.
        var (corner, blur) = ((int)MathF.Ceiling(radius / scale), (int)MathF.Ceiling(soft.Blur));
        // The blur spreads to both sides of the edge, so a quarter holds the corner and twice the
        // blur. A corner of 8 and a blur of 4 give 16: the picture is 32 wide and the shape in it
        // runs from 4 to 28.
        var reach = corner + 2 * blur;
        if (!shadows.TryGetValue((corner, blur), out var picture))
        {
            var side = 2 * reach;
            shadows[(corner, blur)] = picture = PictureAtlas.Add(side, side, canvas =>
            {
                using var paint = new SKPaint
                {
                    Color = SKColors.White,
                    IsAntialias = true,
                    MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur / 2f),
                };
                canvas.DrawRoundRect(new SKRect(blur, blur, side - blur, side - blur), corner, corner, paint);
            });
        }
        // Y points upwards, so Drop is subtracted. The area grows by the blur on each side, like
        // the margin in the picture.
        PaintSliced(mesh, new(min / scale - new Vector2(blur, blur + soft.Drop), size / scale + new Vector2(2 * blur)), reach, picture, soft.Color);
    }

    /// <summary>The quarters of the picture become corners of that size, or smaller where the area has no room; its middle is stretched.</summary>
    private static void PaintSliced(UiMesh mesh, Rect area, float corner, AtlasPicture picture, Color color, bool isHollow = false)
    {
        var inset = Vector2.Min(new(corner), area.Size / 2);
        var (from, to) = (picture.UvMin, picture.UvMax);
        // Where the area is too small, corners are cropped rather than squashed. For a corner of
        // 10 in a width of 12 the inset is 6, so 0.6 of each quarter is shown. With enough room
        // both inner edges meet in the picture's middle, and that line is stretched.
        var share = (to - from) / 2 * (inset / corner);
        Span<Vector2> places = [area.Min, area.Min + inset, area.Max - inset, area.Max];
        Span<Vector2> uvs = [from, from + share, to - share, to];
        mesh.Use(picture.Page);
        for (var y = 0; y < 3; y++)
        {
            for (var x = 0; x < 3; x++)
            {
                var low = new Vector2(places[x].X, places[y].Y);
                var quad = new Rect(low, new Vector2(places[x + 1].X, places[y + 1].Y) - low);
                // Parts without any extent are skipped, and so is the middle of a border, which
                // would only cover the filling.
                if (quad.Width > 0 && quad.Height > 0 && !(isHollow && x == 1 && y == 1))
                    mesh.AddQuad(quad, new(uvs[x].X, uvs[y].Y), new(uvs[x + 1].X, uvs[y + 1].Y), color);
            }
        }
    }
}

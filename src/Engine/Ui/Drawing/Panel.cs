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

    private static readonly Dictionary<(int Radius, int Border), AtlasPicture> corners = PictureAtlas.KeepBy<(int, int), AtlasPicture>();
    private static readonly Dictionary<(int Radius, int Blur), AtlasPicture> shadows = PictureAtlas.KeepBy<(int, int), AtlasPicture>();

    [Authored] private float cornerRadius, borderWidth;
    [Authored] private Color borderColor = Color.Clear;
    [Authored] private PanelShadow? shadow;

    /// <summary>At most half of the shorter side, which makes round ends.</summary>
    public float CornerRadius { get => cornerRadius; set => Set(ref cornerRadius, value); }

    public float BorderWidth { get => borderWidth; set => Set(ref borderWidth, value); }

    public Color BorderColor { get => borderColor; set => Set(ref borderColor, value); }

    public PanelShadow? Shadow { get => shadow; set => Set(ref shadow, value); }

    internal override bool AlignsToPixels => true;

    internal override float? MaskCorner => cornerRadius;

    protected internal override void Paint(UiMesh mesh)
    {
        var (rect, scale) = (Rect.Rect, PixelsPerUnit);
        var min = new Vector2(MathF.Round(rect.Min.X * scale), MathF.Round(rect.Min.Y * scale));
        mesh.Rounding = min - rect.Min * scale;
        var size = new Vector2(MathF.Round(rect.Width * scale), MathF.Round(rect.Height * scale));
        if (size.X <= 0 || size.Y <= 0) return;
        var radius = (int)MathF.Round(Math.Clamp(cornerRadius * scale, 0, Math.Min(size.X, size.Y) / 2));
        if (shadow is { } soft) PaintShadow(mesh, min, size, radius, soft, scale);
        var border = (int)MathF.Round(borderWidth * scale);
        if (radius > LargestCorner)
        {
            mesh.Use(null);
            var area = new Rect(min / scale, size / scale);
            if (Color.A > 0) new Surface(area, default, Color).AddRound(mesh, radius / scale, scale);
            if (border > 0 && borderColor.A > 0) new Surface(area, default, borderColor).AddRing(mesh, radius / scale, border / scale, scale);
            return;
        }
        if (Color.A > 0) PaintFrame(mesh, min, size, radius, Corner(radius, 0), radius, Color, isFilled: true, scale);
        if (border > 0 && borderColor.A > 0)
            PaintFrame(mesh, min, size, Math.Max(radius, border), Corner(radius, border), border, borderColor, isFilled: false, scale);
    }

    // The picture holds a whole ring or disc; each quarter of it is one corner.
    private static AtlasPicture Corner(int radius, int border)
    {
        if (corners.TryGetValue((radius, border), out var known)) return known;
        var half = Math.Max(Math.Max(radius, border), 1);
        return corners[(radius, border)] = PictureAtlas.Add(half * 2 + 2, half * 2 + 2, canvas =>
        {
            using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
            if (radius == 0)
            {
                canvas.Clear(SKColors.White);
                return;
            }
            if (border > 0) (paint.Style, paint.StrokeWidth) = (SKPaintStyle.Stroke, border);
            canvas.DrawCircle(half + 1, half + 1, radius - border / 2f, paint);
        });
    }

    private static void PaintFrame(UiMesh mesh, Vector2 min, Vector2 size, int corner, AtlasPicture picture, int edge, Color color, bool isFilled, float scale)
    {
        mesh.Use(picture.Page);
        var middle = (picture.UvMin + picture.UvMax) / 2;
        if (corner > 0)
        {
            var texel = (picture.UvMax - picture.UvMin) / (Math.Max(corner, 1) * 2 + 2);
            for (var i = 0; i < 4; i++)
            {
                var side = new Vector2(i & 1, i >> 1);
                var place = min + side * (size - new Vector2(corner));
                var from = side.X == 0 ? picture.UvMin.X + texel.X : middle.X;
                var up = side.Y == 0 ? picture.UvMin.Y + texel.Y : middle.Y;
                mesh.AddQuad(new(place / scale, new Vector2(corner) / scale), new(from, up), new Vector2(from, up) + texel * corner, color);
            }
        }
        // Edges and middle show one solid point of the picture.
        var solid = isFilled ? middle : middle + new Vector2(0, (picture.UvMax.Y - picture.UvMin.Y) / (corner * 2 + 2) * (corner - edge / 2f));
        void Fill(float x, float y, float width, float height)
        {
            if (width > 0 && height > 0) mesh.AddQuad(new((min + new Vector2(x, y)) / scale, new Vector2(width, height) / scale), solid, solid, color);
        }
        Fill(corner, 0, size.X - 2 * corner, edge);
        Fill(corner, size.Y - edge, size.X - 2 * corner, edge);
        Fill(0, corner, edge, size.Y - 2 * corner);
        Fill(size.X - edge, corner, edge, size.Y - 2 * corner);
        if (isFilled) Fill(edge, edge, size.X - 2 * edge, size.Y - 2 * edge);
    }

    private static void PaintShadow(UiMesh mesh, Vector2 min, Vector2 size, int radius, PanelShadow soft, float scale)
    {
        // A blurred shape needs no more than one pixel a unit.
        var (corner, blur) = ((int)MathF.Ceiling(radius / scale), (int)MathF.Ceiling(soft.Blur));
        if (!shadows.TryGetValue((corner, blur), out var picture))
        {
            var side = 2 * (corner + 2 * blur) + 2;
            shadows[(corner, blur)] = picture = PictureAtlas.Add(side, side, canvas =>
            {
                using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur / 2f) };
                canvas.DrawRoundRect(new SKRect(blur, blur, side - blur, side - blur), corner, corner, paint);
            });
        }
        var reach = corner + 2 * blur;
        var outer = new Rect(min / scale - new Vector2(blur, blur + soft.Drop), size / scale + new Vector2(2 * blur));
        var inset = Math.Min(reach, Math.Min(outer.Width, outer.Height) / 2);
        Span<Vector2> places = [outer.Min, outer.Min + new Vector2(inset), outer.Max - new Vector2(inset), outer.Max];
        var (from, to) = (picture.UvMin, picture.UvMax);
        var share = (to - from) * (inset / (2 * reach + 2));
        Span<Vector2> uvs = [from, from + share, to - share, to];
        mesh.Use(picture.Page);
        for (var y = 0; y < 3; y++)
            for (var x = 0; x < 3; x++)
            {
                var low = new Vector2(places[x].X, places[y].Y);
                var quad = new Rect(low, new Vector2(places[x + 1].X, places[y + 1].Y) - low);
                if (quad.Width > 0 && quad.Height > 0)
                    mesh.AddQuad(quad, new(uvs[x].X, uvs[y].Y), new(uvs[x + 1].X, uvs[y + 1].Y), soft.Color);
            }
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        MarkChanged();
    }
}

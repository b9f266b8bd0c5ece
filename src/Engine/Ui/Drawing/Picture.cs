using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>What becomes of a picture in a rectangle of another shape.</summary>
public enum PictureFit
{
    /// <summary>It takes the rectangle's shape.</summary>
    Stretch,

    /// <summary>It is shown whole, in the middle.</summary>
    Whole,

    /// <summary>It fills the rectangle; what stands over is cut off.</summary>
    Cover,
}

/// <summary>Shows a picture in its rectangle, with round corners or as the part of a dial where wanted.</summary>
public abstract class Picture : Graphic
{
    [Authored] private PictureFit fit;
    [Authored] private float cornerRadius, fillAmount = 1;

    public PictureFit Fit { get => fit; set => Set(ref fit, value); }

    /// <summary>At most half of the shorter side, which makes a disc of a square.</summary>
    public float CornerRadius { get => cornerRadius; set => Set(ref cornerRadius, value); }

    /// <summary>How much of the whole turn is shown, clockwise from the top.</summary>
    public float FillAmount { get => fillAmount; set => Set(ref fillAmount, Math.Clamp(value, 0, 1)); }

    internal override float? MaskCorner => cornerRadius > 0 ? cornerRadius : null;

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        MarkChanged();
    }

    /// <summary>Adds the part of the texture in use that <paramref name="uv"/> names; its size in pixels gives the shape.</summary>
    protected void PaintPicture(UiMesh mesh, Rect uv, Vector2 size)
    {
        var rect = Rect.Rect;
        if (rect.Width <= 0 || rect.Height <= 0 || size.X <= 0 || size.Y <= 0) return;
        if (fit == PictureFit.Whole)
        {
            var whole = size * Math.Min(rect.Width / size.X, rect.Height / size.Y);
            rect = new(rect.Center - whole / 2, whole);
        }
        else if (fit == PictureFit.Cover)
        {
            var seen = uv.Size * (rect.Size / (size * Math.Max(rect.Width / size.X, rect.Height / size.Y)));
            uv = new(uv.Center - seen / 2, seen);
        }
        var surface = new Surface(rect, uv, Color);
        var radius = Math.Min(cornerRadius, Math.Min(rect.Width, rect.Height) / 2);
        if (fillAmount < 1) PaintDial(mesh, surface, fillAmount);
        else if (radius > 0) PaintRound(mesh, surface, radius);
        else mesh.AddQuad(rect, uv.Min, uv.Max, Color);
    }

    // Each quarter of the turn is a square or the part of it that the hand has passed.
    private static void PaintDial(UiMesh mesh, in Surface surface, float share)
    {
        for (var quarter = 0; quarter < 4 && share * 4 > quarter; quarter++)
        {
            var turn = Math.Min(share * 4 - quarter, 1) * MathF.PI / 2;
            // On the square's edge, seen from the middle with the quarter's start upwards.
            var corner = turn < MathF.PI / 4 ? new Vector2(MathF.Tan(turn), 1) : Vector2.One;
            var hand = turn < MathF.PI / 4 ? corner : new(1, MathF.Tan(MathF.PI / 2 - turn));
            mesh.AddQuad(surface.At(Vector2.Zero), surface.At(Turn(Vector2.UnitY, quarter)), surface.At(Turn(corner, quarter)), surface.At(Turn(hand, quarter)));
        }

        static Vector2 Turn(Vector2 place, int quarters)
        {
            for (; quarters > 0; quarters--) place = new(place.Y, -place.X);
            return place;
        }
    }

    // The edge fades out over one real pixel, so that it is smooth on any picture and material.
    private static void PaintRound(UiMesh mesh, in Surface surface, float radius)
    {
        var steps = Math.Clamp((int)MathF.Ceiling(MathF.Sqrt(radius * PixelsPerUnit) * 1.6f), 4, 24);
        var count = 4 * (steps + 1);
        Span<UiVertex> inner = stackalloc UiVertex[count], outer = stackalloc UiVertex[count];
        var half = surface.Rect.Size / 2;
        var fade = Math.Min(0.5f / PixelsPerUnit, radius);
        for (var i = 0; i < count; i++)
        {
            var (corner, step) = (i / (steps + 1), i % (steps + 1));
            var (sin, cos) = MathF.SinCos((corner + (float)step / steps) * MathF.PI / 2);
            var middle = new Vector2(corner is 0 or 3 ? 1 : -1, corner < 2 ? 1 : -1) * (half - new Vector2(radius));
            var outwards = new Vector2(cos, sin);
            inner[i] = surface.At((middle + outwards * (radius - fade)) / half);
            outer[i] = surface.At((middle + outwards * (radius + fade)) / half) with { Color = inner[i].Color & 0xFFFFFF };
        }
        for (var i = 0; i < count; i++)
            mesh.AddQuad(inner[i], outer[i], outer[(i + 1) % count], inner[(i + 1) % count]);
        for (int i = 0, last = count - 1; i + 1 < last; i++, last--)
            mesh.AddQuad(inner[i], inner[i + 1], inner[last - 1], inner[last]);
    }

    private readonly struct Surface(Rect rect, Rect uv, Color color)
    {
        private readonly uint packed = color.ToRgba32();

        public Rect Rect => rect;

        /// <summary>The middle is 0, the edges are at -1 and 1.</summary>
        public UiVertex At(Vector2 place) => new(rect.Center + place * rect.Size / 2, uv.Center + place * uv.Size / 2, packed);
    }
}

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
        if (fillAmount < 1) surface.AddDial(mesh, fillAmount);
        else if (radius > 0) surface.AddRound(mesh, radius, PixelsPerUnit);
        else mesh.AddQuad(rect, uv.Min, uv.Max, Color);
    }
}

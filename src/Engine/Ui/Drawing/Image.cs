using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>Shows a sprite, or a plain rectangle without one.</summary>
public class Image : Picture
{
    [Authored] private Sprite? sprite;
    [Authored] private float cornerScale = 1;

    public Sprite? Sprite { get => sprite; set => Set(ref sprite, value); }

    /// <summary>The edges of a sliced sprite are drawn that many times smaller.</summary>
    public float PixelsPerUnitMultiplier { get => cornerScale; set => Set(ref cornerScale, value); }

    internal override bool AlignsToPixels => sprite?.Symbol != null;

    protected internal override void Paint(UiMesh mesh)
    {
        if (sprite == null)
        {
            PaintPicture(mesh, new(Vector2.Zero, Vector2.One), Rect.Size);
            return;
        }
        if (sprite.Symbol is { } symbol)
        {
            Icon.Paint(mesh, symbol, Rect.Rect, PixelsPerUnit, Color);
            return;
        }
        mesh.Use(sprite.Texture);
        if (sprite.Border != Vector4.Zero) PaintSliced(mesh, Rect.Rect, sprite);
        else PaintPicture(mesh, new(sprite.UvMin, sprite.UvMax - sprite.UvMin), sprite.Area.Size);
    }

    // Corners keep their size, edges stretch one way, the middle both ways.
    private void PaintSliced(UiMesh mesh, Rect rect, Sprite sliced)
    {
        var border = sliced.Border;
        // A sprite of 100 pixels a unit fills as many canvas units as it has pixels.
        var scale = 100 / (sliced.PixelsPerUnit * Math.Max(cornerScale, 0.001f));
        scale = Math.Min(scale, Math.Min(rect.Width / Math.Max(border.X + border.Z, 0.001f), rect.Height / Math.Max(border.Y + border.W, 0.001f)));
        var (area, texture) = (sliced.Area, sliced.Texture.Size);
        Span<Vector2> places = [rect.Min, rect.Min + new Vector2(border.X, border.Y) * scale, rect.Max - new Vector2(border.Z, border.W) * scale, rect.Max];
        Span<Vector2> uvs = [area.Min / texture, (area.Min + new Vector2(border.X, border.Y)) / texture,
            (area.Max - new Vector2(border.Z, border.W)) / texture, area.Max / texture];
        for (var y = 0; y < 3; y++)
        {
            for (var x = 0; x < 3; x++)
            {
                var (min, max) = (new Vector2(places[x].X, places[y].Y), new Vector2(places[x + 1].X, places[y + 1].Y));
                if (max.X > min.X && max.Y > min.Y) mesh.AddQuad(new(min, max - min), new(uvs[x].X, uvs[y].Y), new(uvs[x + 1].X, uvs[y + 1].Y), Color);
            }
        }
    }
}

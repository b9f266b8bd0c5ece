using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>
/// Something that a canvas draws: it fills a mesh in the coordinates of its rectangle, once for every change.
/// </summary>
public abstract class Graphic : Component, IDrawingPart
{
    private readonly UiMesh mesh = new();
    private int version, paintedVersion = -1, paintedGeneration;
    private Rect paintedRect;
    private float paintedScale;
    [Authored] private Color color = Color.White;

    /// <summary>Multiplied into everything that is drawn.</summary>
    public Color Color
    {
        get => color;
        set => Set(ref color, value);
    }

    /// <summary>Whether pointers can hit it. Alpha never matters: a clear graphic catches taps.</summary>
    [Authored] public bool IsHitTarget { get; set; } = true;

    /// <summary>In a wide window, pointers hit it beside the phone as well, wherever it is free at the phone's edge.</summary>
    [Authored] public bool IsHitBeside { get; set; }

    /// <summary>Set while a control shrinks under the finger, so that it is still hit wherever it was before.</summary>
    internal float HitScale { get; set; } = 1;

    public RectTransform Rect => Node.Rect!;

    /// <summary>What a person reads there; null where there is no text.</summary>
    public virtual string? ReadableText => null;

    /// <summary>Draws the graphic instead of the canvas's own material. It gets the texture of each quad as its main one.</summary>
    [Authored] public Material? Material { get; set; }

    /// <summary>There is nothing to draw, though pointers may hit it.</summary>
    internal virtual bool IsClear => color.A <= 0;

    /// <summary>Keeps its pixels on those of the screen, so that it stays sharp wherever it stands.</summary>
    internal virtual bool AlignsToPixels => false;

    /// <summary>The radius of its corners where it has the shape of a rectangle, so that it can cut smoothly; else null.</summary>
    internal virtual float? MaskCorner => null;

    /// <summary>Real pixels for each canvas unit.</summary>
    public static float PixelsPerUnit => Display.PixelScale * VirtualScreen.Width / VirtualScreen.ReferenceResolution.X;

    /// <summary>Has the graphic painted anew before it is drawn again.</summary>
    public void MarkChanged() => version++;

    internal bool IsHitAt(Vector2 pixel, ICanvasCamera? camera) => Rect.ToLocal(pixel, camera) is { } local && Rect.Rect.Contains(local * HitScale);

    /// <summary>What is painted now. A new pivot only shifts it.</summary>
    internal UiMesh GetPainted(out Vector2 shift)
    {
        var rect = Rect.Rect;
        var (scale, generation) = (PixelsPerUnit, PictureAtlas.Generation);
        if (paintedVersion != version || rect.Size != paintedRect.Size || scale != paintedScale || generation != paintedGeneration)
        {
            (paintedVersion, paintedRect, paintedScale, paintedGeneration) = (version, rect, scale, generation);
            mesh.Clear();
            Paint(mesh);
            mesh.Version++;
        }
        shift = rect.Min - paintedRect.Min;
        return mesh;
    }

    /// <summary>Adds the quads of the graphic, in the coordinates of its rectangle.</summary>
    protected internal abstract void Paint(UiMesh mesh);

    /// <summary>Sets what the painting depends on.</summary>
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        MarkChanged();
    }

    protected internal override void OnAttached()
    {
        if (Node.Rect == null) Node.Add<RectTransform>();
    }
}

public record struct UiVertex(Vector2 Position, Vector2 Uv, uint Color);

using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>
/// Something that a canvas draws: it fills a mesh in the coordinates of its rectangle, once for every change.
/// </summary>
public abstract class Graphic : Component, IDrawingPart
{
    [Authored] private Color color = Color.White;

    /// <summary>Multiplied into everything that is drawn.</summary>
    public Color Color
    {
        get => color;
        set
        {
            if (color == value) return;
            color = value;
            MarkChanged();
        }
    }

    /// <summary>Whether pointers can hit it. Alpha never matters: a clear graphic catches taps.</summary>
    [Authored] public bool IsHitTarget { get; set; } = true;

    public RectTransform Rect => Node.Rect!;

    /// <summary>Counts the changes of what is painted; a canvas paints anew when it differs.</summary>
    public int Version { get; private set; }

    public void MarkChanged() => Version++;

    /// <summary>Adds the quads of the graphic, in the coordinates of its rectangle.</summary>
    protected internal abstract void Paint(UiMesh mesh);

    protected internal override void OnAttached()
    {
        if (Node.Rect == null) Node.Add<RectTransform>();
        Node.Rect!.SizeChanged += MarkChanged;
    }
}

public record struct UiVertex(Vector2 Position, Vector2 Uv, uint Color);

/// <summary>Quads of one graphic, each with its texture; the canvas joins what can be drawn at once.</summary>
public sealed class UiMesh
{
    /// <summary>Four vertices a quad: bottom left, top left, top right, bottom right.</summary>
    public List<UiVertex> Vertices { get; } = [];

    public void Clear() => Vertices.Clear();

    public void AddQuad(Rect rect, Vector2 uvMin, Vector2 uvMax, Color color)
    {
        var packed = color.ToRgba32();
        Vertices.Add(new(rect.Min, uvMin, packed));
        Vertices.Add(new(new(rect.Min.X, rect.Max.Y), new(uvMin.X, uvMax.Y), packed));
        Vertices.Add(new(rect.Max, uvMax, packed));
        Vertices.Add(new(new(rect.Max.X, rect.Min.Y), new(uvMax.X, uvMin.Y), packed));
    }
}

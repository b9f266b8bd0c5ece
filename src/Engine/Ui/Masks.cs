using System.Numerics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>Distances from the four edges of a rectangle.</summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    public Edges(float all) : this(all, all, all, all) { }

    public float Horizontal => Left + Right;

    public float Vertical => Top + Bottom;
}

/// <summary>Clips everything below its node to the node's rectangle. The padding may change at any time.</summary>
public sealed class RectMask : Component, IDrawingPart
{
    /// <summary>Positive values draw the clipped edges inwards.</summary>
    [Authored] public Edges Padding { get; set; }

    /// <summary>So far from the left (X) and the right edge (Y) things fade out.</summary>
    public Vector2 Fade { get; set; }
}

/// <summary>Shows everything below its node only where the graphic on the node is opaque.</summary>
public sealed class ImageMask : Component, IDrawingPart
{
    [Authored] private bool showsGraphic = true;

    /// <summary>Whether the shape itself is drawn too.</summary>
    public bool ShowsGraphic
    {
        get => showsGraphic;
        set
        {
            if (showsGraphic == value) return;
            showsGraphic = value;
            DrawingOrder.MarkChanged();
        }
    }
}

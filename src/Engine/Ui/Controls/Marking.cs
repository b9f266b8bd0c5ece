/*
 * Draws one quad for each given box, either the whole box or a thin strip along its lower edge.
 */
using System.Numerics;

namespace Moxaris.Engine.Ui;

/// <summary>Marks a part of a text, or underlines it.</summary>
public sealed class Marking : Graphic
{
    private const float LineWidth = 2;

    private List<Rect> boxes = [];
    private bool isLine;

    /// <param name="part">What its letters cover.</param>
    public void Mark(IEnumerable<Rect> part, bool isUnderlined)
    {
        var marked = part.ToList();
        // Compares the contents, since a fresh list is never the same object as the old one.
        if (!marked.SequenceEqual(boxes)) Set(ref boxes, marked);
        Set(ref isLine, isUnderlined);
    }

    protected internal override void Paint(UiMesh mesh)
    {
        foreach (var box in boxes)
            mesh.AddQuad(isLine ? new(box.Min, new(box.Width, LineWidth)) : box, Vector2.Zero, Vector2.One, isLine ? Color.WithAlpha(1) : Color);
    }
}

using System.Numerics;
using Moxaris.Engine.Maths;

namespace Moxaris.Engine.Ui;

/// <summary>Marks a part of a text: a box on each of its lines.</summary>
public sealed class Marking : Graphic
{
    private Vector2 start, end;
    private float height;

    /// <param name="from">Where the part begins, at the lower end of its first line.</param>
    /// <param name="to">The same where it ends, on its last one.</param>
    public void Mark(Vector2 from, Vector2 to, float lineHeight)
    {
        Set(ref start, from);
        Set(ref end, to);
        Set(ref height, lineHeight);
    }

    protected internal override void Paint(UiMesh mesh)
    {
        var (left, right) = (Rect.Rect.Min.X, Rect.Rect.Max.X);
        if (start.Y == end.Y)
        {
            Add(start.X, end.X, start.Y, start.Y + height);
            return;
        }
        Add(start.X, right, start.Y, start.Y + height);
        Add(left, right, end.Y + height, start.Y);
        Add(left, end.X, end.Y, end.Y + height);

        void Add(float from, float to, float bottom, float top) =>
            mesh.AddQuad(new(new(from, bottom), new(to - from, top - bottom)), Vector2.Zero, Vector2.One, Color);
    }
}

using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Gestures;

namespace Moxaris.Desktop.Drive;

/// <summary>Measures where fingers can press what is on the screen now.</summary>
public static class TouchAreas
{
    /// <summary>It measures no finer than this.</summary>
    private const float Step = 1;

    /// <summary>What can be pressed but is too small to be hit with ease, with its size in canvas units.</summary>
    public static IEnumerable<string> TooSmall() =>
        All().Select(node => (Node: node, Size: SizeOf(node))).Where(area => area.Size is { } size && Math.Min(size.X, size.Y) < StyleSheet.Touch - Step)
            .Select(area => $"{PathOf(area.Node)} is {area.Size!.Value.X:0} x {area.Size.Value.Y:0}");

    /// <summary>What can be pressed, though something else may lie over it.</summary>
    public static IEnumerable<Node> All() =>
        DrawingOrder.Layers.SelectMany(layer => layer.Items).Where(item => item.Graphic.IsHitTarget && item.Scope.TakesHits && IsWhole(item))
            .Select(item => Pressed(item.Graphic.Node)).OfType<Node>().Distinct();

    // A list that is only dragged is no button, however little of it shows between its cells.
    private static Node? Pressed(Node? hit) =>
        Pointers.FindHandler<IPointerClick>(hit)
            ?? (Pointers.FindHandler<IPointerDown>(hit) is { } pressed && pressed.Get<DragInputHandler>() == null ? pressed : null);

    // From the middle to all sides, as far as a press still reaches the node. Null when something else lies over its middle.
    private static Vector2? SizeOf(Node node)
    {
        var middle = Vector3.Transform(new(node.Rect!.Rect.Center, 0), node.WorldMatrix);
        if (!Hits(Vector2.Zero)) return null;
        return new(Step + Reach(Vector2.UnitX) + Reach(-Vector2.UnitX), Step + Reach(Vector2.UnitY) + Reach(-Vector2.UnitY));

        float Reach(Vector2 way)
        {
            var reach = 0f;
            while (reach < StyleSheet.Touch && Hits(way * (reach + Step))) reach += Step;
            return reach;
        }

        bool Hits(Vector2 offset) => Pressed(Pointers.HitTest(new Vector2(middle.X, middle.Y) + offset * ScreenReader.Scale)?.Node) == node;
    }

    // What a list or the edge of the screen cuts off is pressed where it shows.
    private static bool IsWhole(DrawItem item)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        item.Graphic.Rect.GetWorldCorners(corners);
        var shown = item.Scope.IsClipped ? item.Scope.Clip : new(Vector2.Zero, VirtualScreen.Size);
        return corners[0].X >= shown.Min.X - 1 && corners[0].Y >= shown.Min.Y - 1 && corners[2].X <= shown.Max.X + 1 && corners[2].Y <= shown.Max.Y + 1;
    }

    public static string PathOf(Node node) => node.Parent == null ? node.Name : $"{PathOf(node.Parent)}/{node.Name}";
}

using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Input;

/// <summary>Something that keys can reach, and where it is, in virtual pixels.</summary>
/// <param name="IsInSight">It can be pressed without scrolling.</param>
public readonly record struct KeyStop(Node Node, Rect Area, bool IsInSight)
{
    /// <summary>The list that it is one of.</summary>
    public IKeyList? List => Node.GetAbove<IKeyList>();
}

/// <summary>Finds what keys can reach: all that a pointer could press now, or after scrolling.</summary>
public static class KeyStops
{
    /// <summary>What people see of something must be larger than this to be pressed there.</summary>
    private const float LeastPart = 4;

    // The middle first, then places where something smaller may lie above it.
    private static readonly Vector2[] places =
        [new(0.5f), new(0.15f, 0.5f), new(0.85f, 0.5f), new(0.5f, 0.15f), new(0.5f, 0.85f), new(0.1f),
            new(0.9f), new(0.1f, 0.9f), new(0.9f, 0.1f), new(0.5f, 0.02f), new(0.5f, 0.98f)];

    /// <summary>In reading order.</summary>
    public static List<KeyStop> All()
    {
        var (known, stops) = (new HashSet<Node>(), new List<KeyStop>());
        foreach (var layer in DrawingOrder.Layers)
            foreach (var (kind, graphic, scope) in layer.Items)
            {
                if (kind == DrawKind.MaskEnd || !graphic.IsHitTarget || !scope.TakesHits || scope.Alpha < 0.01f) continue;
                if (Handler(graphic.Node) is not { } node || !known.Add(node) || !Reacts(node) || node.Get<Shortcut>() is { IsStop: false }) continue;
                var area = AreaOf(node, layer);
                var isInSight = IsPressable(node, scope.IsClipped ? area.Intersect(scope.Clip) : area);
                if (isInSight || CanComeIntoSight(node)) stops.Add(new(node, area, isInSight));
            }
        return ReadingOrder.Sort(stops);
    }

    /// <summary>What presses that key, and can be pressed now; null when nothing does.</summary>
    public static Node? FindShortcut(Key key)
    {
        var layers = DrawingOrder.Layers;
        Node? last = null;
        for (var l = layers.Count - 1; l >= 0; l--)
            for (var i = layers[l].Items.Count - 1; i >= 0; i--)
            {
                var (kind, graphic, scope) = layers[l].Items[i];
                if (kind == DrawKind.MaskEnd || !scope.TakesHits || graphic.Node.Get<Shortcut>() is not { } shortcut || !shortcut.Keys.Contains(key)) continue;
                if (!Reacts(graphic.Node) || !IsPressable(graphic.Node, AreaOf(graphic.Node, layers[l]))) continue;
                if (!shortcut.GivesWay) return graphic.Node;
                last ??= graphic.Node;
            }
        return last;
    }

    /// <summary>Whether a pointer could press it now.</summary>
    public static bool IsPressable(Node node)
    {
        if (!node.IsAlive() || !node.IsActiveInHierarchy || node.Rect == null || !Reacts(node)) return false;
        foreach (var layer in DrawingOrder.Layers)
            if (layer.Canvas.Root == node.GetAbove<Canvas>()?.Root) return IsPressable(node, AreaOf(node, layer));
        return false;
    }

    /// <summary>Its own rectangle, or that of its face where it has none.</summary>
    internal static RectTransform ShapeOf(Node node) =>
        node.Rect!.Size is { X: > 0, Y: > 0 } ? node.Rect : node.GetBelow<Graphic>()?.Rect ?? node.Rect;

    /// <summary>Where it is, in virtual pixels.</summary>
    internal static Rect AreaOf(Node node, CanvasLayer layer)
    {
        var shape = ShapeOf(node);
        var (rect, toPixels) = (shape.Rect, shape.Node.WorldMatrix * layer.WorldToPixels);
        Vector2 a = Vector2.Transform(rect.Min, toPixels), b = Vector2.Transform(rect.Max, toPixels);
        return new(Vector2.Min(a, b), Vector2.Abs(b - a));
    }

    // A part of a button may answer to the press alone, for its looks.
    private static Node? Handler(Node? hit) =>
        Find(hit, static component => component is IPointerClick or IArrowKeys) ?? Find(hit, static component => component is IPointerDown and not IDrag);

    private static Node? Find(Node? hit, Func<Component, bool> handles)
    {
        for (var node = hit; node != null; node = node.Parent)
            foreach (var component in node.Components)
                if (handles(component) && component.IsActiveAndEnabled) return node;
        return null;
    }

    private static bool Reacts(Node node) => node.Get<Control>() is { } control ? control.IsInteractable
        : node.Get<ISometimesPressed>() is not { CanBePressed: false } && CanvasGroup.AllowsInteraction(node);

    private static bool IsPressable(Node node, Rect area)
    {
        var seen = area.Intersect(new(Vector2.Zero, VirtualScreen.Size));
        if (seen.Width < LeastPart || seen.Height < LeastPart) return false;
        foreach (var place in places)
            if (Pointers.HitTest(seen.Min + seen.Size * place)?.Node is { } hit && (Handler(hit) == node || IsBelow(hit, node))) return true;
        return false;
    }

    private static bool CanComeIntoSight(Node node) =>
        node.GetAbove<IReveals>() is Component and not SnapPager and var view && view.Node != node && view.Node.Rect is { } rect
        && Pointers.HitTest(rect.Node.ToWorldPoint(rect.Rect.Center.WithZ()).Xy())?.Node is { } hit && IsBelow(hit, view.Node);

    private static bool IsBelow(Node node, Node above)
    {
        for (var at = node; at != null; at = at.Parent)
            if (at == above) return true;
        return false;
    }
}

/// <summary>Rows from top to bottom, each from left to right. What scrolls together stays together.</summary>
internal static class ReadingOrder
{
    private readonly record struct Part(Rect Area, List<KeyStop> Stops);

    public static List<KeyStop> Sort(List<KeyStop> stops) =>
        [.. InRows([.. stops.GroupBy(stop => stop.Node.GetAbove<IReveals>() as Component is { } view && view.Node != stop.Node ? view.Node : stop.Node)
            .Select(ToPart)])
            .SelectMany(part => part.Stops)];

    private static Part ToPart(IGrouping<Node, KeyStop> group)
    {
        if (group.Count() == 1 && group.First().Node == group.Key) return new(group.First().Area, [.. group]);
        var corners = new Vector3[4];
        group.Key.Rect!.GetWorldCorners(corners);
        var area = new Rect(corners[0].Xy(), corners[2].Xy() - corners[0].Xy());
        if (group.Key.Get<IKeyList>() is { } list && list.PlaceOf(group.First().Node) != null)
            return new(area, [.. group.OrderBy(stop => list.PlaceOf(stop.Node))]);
        return new(area, [.. InRows([.. group.Select(stop => new Part(stop.Area, [stop]))]).SelectMany(part => part.Stops)]);
    }

    private static IEnumerable<Part> InRows(List<Part> parts)
    {
        parts = [.. parts.OrderByDescending(part => part.Area.Max.Y)];
        while (parts.Count > 0)
        {
            var first = parts[0];
            var row = parts.Where(part => part == first || AreBeside(part.Area, first.Area)).OrderBy(part => part.Area.Min.X).ToList();
            foreach (var part in row) yield return part;
            parts.RemoveAll(row.Contains);
        }
    }

    // Each has its middle at the height of the other.
    private static bool AreBeside(Rect a, Rect b) =>
        a.Center.Y < b.Max.Y && a.Center.Y > b.Min.Y && b.Center.Y < a.Max.Y && b.Center.Y > a.Min.Y;
}

using System.Globalization;
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Screens;

namespace Moxaris.Desktop.Drive;

/// <summary>Finds what a person sees, by the names of the objects. Places are canvas units from the upper left corner.</summary>
internal static class ScreenReader
{
    /// <summary>Pixels of a canvas unit.</summary>
    public const float Scale = VirtualScreen.Width / 414f;

    /// <summary>Everything visible, in drawing order.</summary>
    public static IEnumerable<Graphic> Visible() =>
        DrawingOrder.Layers.SelectMany(layer => layer.Items).Where(item => item.Kind == DrawKind.Graphic && item.Scope.Alpha > 0.01f)
            .Select(item => item.Graphic).Where(graphic => IsOnScreen(graphic.Rect)).Distinct();

    /// <summary>The node of that name, or path of names, which shows something; null when there is none.</summary>
    public static Node? Find(string name)
    {
        var path = name.Split('/');
        return Visible().SelectMany(graphic => Above(graphic.Node)).Distinct().LastOrDefault(node => Fits(node, path));
    }

    /// <summary>Why a pointer can't press the node there, or null when it can.</summary>
    public static string? WhyNotPressable(Node node, out Vector2 pixel)
    {
        pixel = Center(node);
        if (Pointers.HitTest(pixel)?.Node is not { } hit) return "it takes no pointer";
        var isInside = Above(hit).Contains(node);
        var isLabelOfHit = Above(node).Contains(hit) && !node.GetAllBelow<Graphic>().Any(graphic => graphic.IsHitTarget);
        if (!isInside && !isLabelOfHit) return $"\"{hit.Name}\" covers it";
        var isSwitchedOff = Pointers.FindHandler<IPointerClick>(hit)?.Get<Control>() is { IsInteractable: false };
        return CanvasGroup.AllowsInteraction(node) && !isSwitchedOff ? null : "it is not interactable";
    }

    public static Vector2 ToPixel(Vector2 place) => new(place.X * Scale, VirtualScreen.Height - place.Y * Scale);

    /// <summary>All text that stands on the node and below it.</summary>
    public static string TextOf(Node node) =>
        string.Join(" ", Visible().Where(graphic => graphic.ReadableText != null && Above(graphic.Node).Contains(node))
            .Select(graphic => graphic.ReadableText));

    /// <summary>Names that a person may have meant.</summary>
    public static IEnumerable<string> Near(string name) =>
        Visible().SelectMany(graphic => Above(graphic.Node)).Select(node => node.Name).Distinct()
            .OrderBy(known => Distance(known.ToLowerInvariant(), name.ToLowerInvariant())).Take(8);

    public static IEnumerable<string> Tree(Node? root)
    {
        foreach (var graphic in Visible())
        {
            if (root != null && !Above(graphic.Node).Contains(root)) continue;
            var (min, max) = Corners(graphic.Rect);
            var (size, depth) = (max - min, Above(graphic.Node).Count() - 2);
            var text = graphic.ReadableText is { } shown ? $" \"{shown}\"" : "";
            yield return string.Create(CultureInfo.InvariantCulture,
                $"{new string(' ', Math.Max(depth, 0) * 2)}{graphic.Node.Name}  {graphic.GetType().Name}  "
                    + $"{min.X / Scale:0},{(VirtualScreen.Height - max.Y) / Scale:0} {size.X / Scale:0}x{size.Y / Scale:0}{text}");
        }
    }

    private static Vector2 Center(Node node)
    {
        var rect = node.Rect ?? node.GetBelow<Graphic>()!.Rect;
        var (min, max) = Corners(rect);
        // What hangs over the edge of the screen is pressed where it shows.
        return (Vector2.Max(min, Vector2.Zero) + Vector2.Min(max, VirtualScreen.Size)) / 2;
    }

    private static bool IsOnScreen(RectTransform rect)
    {
        var (min, max) = Corners(rect);
        return max.X >= min.X && max.Y >= min.Y && max.X > 0 && max.Y > 0 && min.X < VirtualScreen.Width && min.Y < VirtualScreen.Height;
    }

    private static (Vector2 Min, Vector2 Max) Corners(RectTransform rect)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        var (min, max) = (corners[0], corners[0]);
        foreach (var corner in corners) (min, max) = (Vector3.Min(min, corner), Vector3.Max(max, corner));
        return (new(min.X, min.Y), new(max.X, max.Y));
    }

    private static IEnumerable<Node> Above(Node node)
    {
        for (var at = node; at != null; at = at.Parent) yield return at;
    }

    // Each name of the path must be met going up, others may stand between.
    private static bool Fits(Node node, string[] path)
    {
        if (node.Name != path[^1]) return false;
        var left = path.Length - 2;
        for (var above = node.Parent; above != null && left >= 0; above = above.Parent)
            if (above.Name == path[left]) left--;
        return left < 0;
    }

    private static int Distance(string a, string b) => a.Contains(b) || b.Contains(a) ? 0 : SearchController.LevenshteinDistance(a, b);
}

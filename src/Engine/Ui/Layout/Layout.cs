namespace Moxaris.Engine.Ui;

/// <summary>
/// Brings the children of layout groups to their places: what changed in a frame is done once, after its updates.
/// </summary>
public static class Layout
{
    private const int MaxRounds = 8;
    private static readonly HashSet<RectTransform> marked = [], known = [];
    private static readonly List<RectTransform> roots = [];

    /// <summary>Whether groups are being laid out right now.</summary>
    public static bool IsRebuilding { get; private set; }

    /// <summary>Counts the rebuilds; sizes that groups ask for hold for one.</summary>
    internal static int Pass { get; private set; }

    /// <summary>Set while a group places a child, whose new size then needs no further rebuild.</summary>
    internal static bool IsPlacing { get; set; }

    /// <summary>Lays out this rectangle and everything below it at once.</summary>
    public static void Rebuild(RectTransform root)
    {
        var wasRebuilding = IsRebuilding;
        IsRebuilding = true;
        NewPass();
        // Heights may depend on widths, as in wrapped text, so all widths come first.
        Arrange(root, 0);
        Arrange(root, 1);
        IsRebuilding = wasRebuilding;
    }

    /// <summary>Brings canvases and everything that is marked up to date at once.</summary>
    public static void UpdateAll()
    {
        Canvas.FitAll();
        for (var round = 0; marked.Count > 0 && round < MaxRounds; round++) RebuildMarked();
    }

    /// <summary>Has the rectangle, and the groups above whose children it moves, laid out in this frame.</summary>
    internal static void Mark(RectTransform rect)
    {
        if (!IsPlacing && (IsGroup(rect) || IsGroup(rect.Parent))) marked.Add(rect);
    }

    internal static void NewPass() => Pass++;

    internal static void Reset()
    {
        marked.Clear();
        (IsRebuilding, IsPlacing) = (false, false);
    }

    /// <summary>What the rectangle asks for on that axis; null when nothing on its node has a wish.</summary>
    internal static float? WishOf(RectTransform rect, int axis)
    {
        float? wish = null;
        var components = rect.Node.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (!components[i].IsRunning) continue;
            if (components[i] is LayoutElement element && element.Preferred(axis) is >= 0 and var size) return size;
            if (components[i] is IPreferredSize sized) wish = Math.Max(wish ?? 0, axis == 0 ? sized.PreferredWidth : sized.PreferredHeight);
        }
        return wish;
    }

    private static void RebuildMarked()
    {
        roots.Clear();
        known.Clear();
        foreach (var rect in marked)
        {
            if (rect.IsDestroyed || !rect.Node.IsActiveInHierarchy) continue;
            var root = rect;
            while (IsGroup(root.Parent)) root = root.Parent!;
            if (known.Add(root)) roots.Add(root);
        }
        marked.Clear();
        for (var i = 0; i < roots.Count; i++)
            if (!IsBelowAnother(roots[i])) Rebuild(roots[i]);
    }

    private static bool IsBelowAnother(RectTransform root)
    {
        for (var above = root.Parent; above != null; above = above.Parent)
            if (known.Contains(above)) return true;
        return false;
    }

    private static bool IsGroup(RectTransform? rect)
    {
        if (rect == null) return false;
        var components = rect.Node.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is LayoutGroup or SizeFitter && components[i].IsRunning) return true;
        return false;
    }

    private static void Arrange(RectTransform rect, int axis)
    {
        var components = rect.Node.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is SizeFitter { IsRunning: true } fitter) fitter.Fit(axis);
        for (var i = 0; i < components.Count; i++)
            if (components[i] is LayoutGroup { IsRunning: true } group) group.Arrange(axis);
        var children = rect.Node.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i] is { IsActive: true, Rect: { } child }) Arrange(child, axis);
    }
}

namespace Moxaris.Engine.Ui;

/// <summary>The rectangles whose layout is done at the end of the frame's updates.</summary>
internal static class LayoutQueue
{
    private static readonly HashSet<RectTransform> marked = [];

    public static void Mark(RectTransform rect) => marked.Add(rect);

    public static IReadOnlyCollection<RectTransform> Marked => marked;

    public static void Clear() => marked.Clear();
}

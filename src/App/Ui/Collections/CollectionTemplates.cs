using Moxaris.UI.Gestures;

namespace Moxaris.UI;

public static class CollectionTemplates
{
    /// <summary>
    /// A list that scrolls in the space that the others leave. It gets its items, and what shows them, with
    /// <see cref="CollectionView.SetItems"/>. The row length, with the gap after it, is what a notch of the wheel goes on by.
    /// </summary>
    public static CollectionView Collection<TLayout>(this Area area, string name, float rowLength,
        Action<TLayout>? setUp = null, Action<ScrollBehaviour>? scrolling = null)
        where TLayout : ScrollableLayout, new()
    {
        var list = area.Free(name).Stretched().Node;
        // Things on it may cast shadows or run out to the edges of the screen.
        list.Add<RectMask>(set => set.Padding = new(-StyleSheet.Margin, 0, -StyleSheet.Margin, 0));
        list.Add<Image>(set => set.Color = Color.Clear);
        list.Add<DragInputHandler>();
        list.Add<ScrollHandler>(set =>
        {
            set.ScrollBehaviour.ScrollPerDelta = rowLength;
            scrolling?.Invoke(set.ScrollBehaviour);
        });
        list.Add(setUp);
        list.Add<CollectionRenderer>();
        return list.Add<CollectionView>();
    }
}

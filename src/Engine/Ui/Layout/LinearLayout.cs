using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>
/// Places children in a line. Each gets the size that its <see cref="LayoutElement"/> asks for, else that of its text
/// or nested group, else keeps its own.
/// </summary>
public abstract class LinearLayout(int main) : LayoutGroup
{
    private readonly List<float> sizes = [];
    [Authored] private float spacing;
    [Authored] private bool stretchesAcross;

    public float Spacing { get => spacing; set => Set(ref spacing, value); }

    /// <summary>Makes every child as wide as the column, or as high as the row.</summary>
    public bool StretchesAcross { get => stretchesAcross; set => Set(ref stretchesAcross, value); }

    /// <summary>Where a child begins that wants this size across the line, and the size that it gets. Less than 0 is no wish.</summary>
    public (float Start, float Size) PlaceAcross(float wish)
    {
        var axis = 1 - main;
        var room = Rect.Size[axis] - Padding.Total(axis);
        var size = stretchesAcross || wish < 0 ? room : Math.Clamp(wish, 0, Math.Max(room, 0));
        return (Padding.Before(axis) + (room - size) * SpareBefore(axis), size);
    }

    protected override float Measure(int axis)
    {
        float sum = 0, largest = 0;
        for (var i = 0; i < Items.Count; i++)
        {
            var size = WantedSize(Items[i], axis);
            sum += size;
            largest = Math.Max(largest, size);
        }
        return Padding.Total(axis) + (axis == main ? sum + spacing * Math.Max(Items.Count - 1, 0) : largest);
    }

    protected override void Place(int axis)
    {
        if (axis == main) PlaceAlong(axis);
        else PlaceAcross(axis);
    }

    private void PlaceAlong(int axis)
    {
        sizes.Clear();
        var (spare, weights) = (Rect.Size[axis] - Padding.Total(axis) - spacing * Math.Max(Items.Count - 1, 0), 0f);
        for (var i = 0; i < Items.Count; i++)
        {
            sizes.Add(WantedSize(Items[i], axis));
            spare -= sizes[i];
            weights += Flexibility(Items[i]);
        }
        var at = Padding.Before(axis) + (weights > 0 ? 0 : spare * SpareBefore(axis));
        for (var i = 0; i < Items.Count && i < sizes.Count; i++)
        {
            if (weights > 0) sizes[i] = Math.Max(sizes[i] + spare * Flexibility(Items[i]) / weights, 0);
            Items[i].Place(axis, at, sizes[i]);
            at += sizes[i] + spacing;
        }
    }

    private void PlaceAcross(int axis)
    {
        var room = Rect.Size[axis] - Padding.Total(axis);
        for (var i = 0; i < Items.Count; i++)
        {
            var size = stretchesAcross ? room
                : Layout.WishOf(Items[i], axis) is { } wish ? Math.Clamp(wish, 0, Math.Max(room, 0))
                : Items[i].Size[axis];
            Items[i].Place(axis, Padding.Before(axis) + (room - size) * SpareBefore(axis), size);
        }
    }

    // A child that is stretched has no size of its own: the one it has now came from here.
    private float WantedSize(RectTransform item, int axis) =>
        Layout.WishOf(item, axis) ?? ((axis == main ? Flexibility(item) > 0 : stretchesAcross) ? 0 : item.Size[axis]);

    private static float Flexibility(RectTransform item) =>
        item.Node.Get<LayoutElement>() is { Enabled: true } element ? element.Flexibility : 0;
}

/// <summary>Children from left to right.</summary>
public sealed class RowLayout() : LinearLayout(0);

/// <summary>Children from top to bottom.</summary>
public sealed class ColumnLayout() : LinearLayout(1);

using System.Numerics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>
/// Something with a size of its own, such as text. Layout groups and fitters go by it; after a change it calls
/// <see cref="RectTransform.MarkForLayout"/>. The height is asked for when the width is set.
/// </summary>
public interface IPreferredSize
{
    float PreferredWidth { get; }

    float PreferredHeight { get; }
}

/// <summary>Whole canvas units between the edges of a group and its children.</summary>
public readonly record struct Padding(int Left, int Right, int Top, int Bottom)
{
    public Padding(int all) : this(all, all, all, all) { }

    internal int Before(int axis) => axis == 0 ? Left : Top;

    internal int Total(int axis) => axis == 0 ? Left + Right : Top + Bottom;
}

/// <summary>Where children stand when the group is larger than they need.</summary>
public enum ChildAlignment
{
    UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight,
}

/// <summary>
/// Places the active children of its node and decides their sizes. Switched off, it leaves them where they are.
/// </summary>
public abstract class LayoutGroup : Component, IPreferredSize
{
    private readonly int[] measuredIn = new int[2];
    private readonly float[] measured = new float[2];
    [Authored] private Padding padding;
    [Authored] private ChildAlignment alignment;

    public Padding Padding { get => padding; set => Set(ref padding, value); }

    public ChildAlignment Alignment { get => alignment; set => Set(ref alignment, value); }

    public float PreferredWidth => Measured(0);

    public float PreferredHeight => Measured(1);

    protected List<RectTransform> Items { get; } = [];

    protected RectTransform Rect => Node.Rect!;

    /// <summary>Places the children of this group at once, and nothing below them.</summary>
    public void LayOut()
    {
        Layout.NewPass();
        Arrange(0);
        Arrange(1);
    }

    internal void Arrange(int axis)
    {
        CollectItems();
        Place(axis);
    }

    /// <summary>The size that the children need on that axis, padding included.</summary>
    protected abstract float Measure(int axis);

    protected abstract void Place(int axis);

    /// <summary>The part of the spare room that comes before the children: 0, a half or 1.</summary>
    protected float SpareBefore(int axis) => (axis == 0 ? (int)alignment % 3 : (int)alignment / 3) / 2f;

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Node?.Rect?.MarkForLayout();
    }

    protected internal override void OnAttached()
    {
        if (Node.Rect == null) Node.Add<RectTransform>();
    }

    protected internal override void OnEnabled() => Rect.MarkForLayout();

    private float Measured(int axis)
    {
        if (measuredIn[axis] != Layout.Pass || !Layout.IsRebuilding)
        {
            CollectItems();
            measured[axis] = Measure(axis);
            measuredIn[axis] = Layout.Pass;
        }
        return measured[axis];
    }

    private void CollectItems()
    {
        Items.Clear();
        var children = Node.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i] is { IsActive: true, IsDestroyed: false, Rect: { } rect }
                && children[i].Get<LayoutElement>() is not { Enabled: true, IsIgnored: true })
                Items.Add(rect);
    }
}

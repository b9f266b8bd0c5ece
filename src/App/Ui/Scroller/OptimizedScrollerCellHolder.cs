/*
 * Holders stand in for list items under the content node, and a static pool lends them out. A list
 * takes a holder with the item's size, places it, hangs a cell below it and reports where it lies
 * in the view. When the item is far away, the cell goes first and then the holder returns to the
 * pool, inactive.
 */
using System.Numerics;

namespace Moxaris.UI.Scroller;

/// <summary>Keeps the place of an item in a list, whether or not a cell is there to show it.</summary>
public sealed class OptimizedScrollerCellHolder : Component
{
    private IScrollableAnimator[] animators = [];

    public RectTransform RectTransform { get; internal set; } = null!;

    public LayoutElement LayoutElement { get; internal set; } = null!;

    public Node? HeldCellView { get; private set; }

    public Vector2 Size => RectTransform.SizeDelta;

    /// <summary>
    /// The view must already hang below this node, since the animators are gathered here once; null
    /// drops them.
    /// </summary>
    public void SetCellView(Node? view)
    {
        HeldCellView = view;
        animators = view == null ? [] : [.. Node.GetAllBelow<IScrollableAnimator>()];
    }

    /// <summary>
    /// The list passes 0 to 1 along its scroll axis: an item centred 200 above the bottom of a view
    /// 800 high gets 0.25.
    /// </summary>
    public void NormalizedPositionChanged(float value)
    {
        foreach (var animator in animators) animator.Animate(value);
    }
}

/// <summary>The holders that no list needs at the moment. All lists of the process share them.</summary>
public static class OptimizedScrollerFactory
{
    private static readonly Stack<OptimizedScrollerCellHolder> idle = [];
    private static Node? poolParent;

    // They go together with the scenes that they are in.
    static OptimizedScrollerFactory() => ProcessStatics.OnReset(() =>
    {
        idle.Clear();
        poolParent = null;
    });

    private static Node PoolParent
    {
        get
        {
            if (poolParent.IsAlive()) return poolParent;
            poolParent = new("Optimized Scroller Pool");
            Scenes.Keep(poolParent);
            return poolParent;
        }
    }

    /// <summary>
    /// Only parent, preferred size and activity are set on a reused holder; anchors and position
    /// are still those of its last item until the caller places it.
    /// </summary>
    public static OptimizedScrollerCellHolder GetCellHolderFromPool(Vector2 size, Node cellParent)
    {
        if (!idle.TryPop(out var holder)) return CreateCellHolder(size, cellParent);
        holder.Node.SetParent(cellParent, keepWorldPlacement: false);
        (holder.LayoutElement.PreferredWidth, holder.LayoutElement.PreferredHeight) = (size.X, size.Y);
        holder.Node.IsActive = true;
        return holder;
    }

    public static OptimizedScrollerCellHolder CreateCellHolder(Vector2 size, Node cellParent)
    {
        var node = new Node("CellHolder", cellParent);
        var rect = node.Add<RectTransform>();
        var element = node.Add<LayoutElement>(set => (set.PreferredWidth, set.PreferredHeight) = (size.X, size.Y));
        return node.Add<OptimizedScrollerCellHolder>(set => (set.RectTransform, set.LayoutElement) = (rect, element));
    }

    /// <summary>
    /// Returning a holder twice would give one node to two items.
    /// </summary>
    public static void ReturnToPool(OptimizedScrollerCellHolder instance)
    {
        instance.Node.IsActive = false;
        instance.Node.SetParent(PoolParent, keepWorldPlacement: false);
        idle.Push(instance);
    }

    /// <summary>
    /// Destroys only idle holders; those lent to lists live on, and the pool's parent stays for
    /// them.
    /// </summary>
    public static void Dispose()
    {
        foreach (var holder in idle) holder.Node.Destroy();
        idle.Clear();
    }
}

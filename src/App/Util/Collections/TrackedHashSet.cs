/*
 * Compares a set with a snapshot of itself to tell what changed. BeginTracking takes the snapshot,
 * the usual HashSet methods then change the items, and FinishTracking works out the results;
 * TrackAndSet does all of it for a whole new content.
 */
namespace Moxaris.Utils;

/// <summary>A set that tells which items came, went or stayed between two moments.</summary>
public sealed class TrackedHashSet<T> : HashSet<T>
{
    private HashSet<T> before;

    public TrackedHashSet() : this([], null) { }

    public TrackedHashSet(IEqualityComparer<T>? comparer) : this([], comparer) { }

    public TrackedHashSet(IEnumerable<T> items, IEqualityComparer<T>? comparer = null) : base(items, comparer) =>
        (before, AddedItems, RemovedItems, UnchangedItems) = (new(Comparer), new(Comparer), new(Comparer), new(Comparer));

    public bool IsTracking { get; private set; }

    public HashSet<T> AddedItems { get; private set; }

    public HashSet<T> RemovedItems { get; private set; }

    public HashSet<T> UnchangedItems { get; private set; }

    public bool Modified => AddedItems.Count > 0 || RemovedItems.Count > 0;

    public void BeginTracking()
    {
        before = new(this, Comparer);
        (AddedItems, RemovedItems, UnchangedItems) = (new(this, Comparer), new(this, Comparer), new(this, Comparer));
        IsTracking = true;
    }

    public void FinishTracking()
    {
        // Without BeginTracking the present items are their own snapshot, so all of them count as
        // unchanged.
        if (!IsTracking) before = new(this, Comparer);
        // From {1, 2} to {2, 3}, 3 is added, 1 is removed and 2 is unchanged.
        AddedItems = new(this.Except(before, Comparer), Comparer);
        RemovedItems = new(before.Except(this, Comparer), Comparer);
        UnchangedItems = new(before.Intersect(this, Comparer), Comparer);
        IsTracking = false;
    }

    /// <summary>Replaces the items and tells what that changed.</summary>
    public void TrackAndSet(IEnumerable<T> items)
    {
        BeginTracking();
        // Copied before Clear, as a lazy query over this very set would find nothing afterwards.
        T[] wanted = [.. items];
        Clear();
        UnionWith(wanted);
        FinishTracking();
    }
}

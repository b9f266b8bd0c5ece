using Moxaris.Engine.Files;

namespace Moxaris.Utils;

/// <summary>
/// Objects by priority, lowest or highest first. It can be kept as an app state, which is why it isn't the runtime's.
/// </summary>
[Stored("priority queue")]
public sealed class PriorityQueue<T>(bool isMinPriorityQueue)
{
    private readonly List<int> priorities = [];
    private readonly List<T> items = [];
    private readonly bool isMinPriorityQueue = isMinPriorityQueue;

    public int Count => items.Count;

    public void Enqueue(int priority, T obj)
    {
        priorities.Add(priority);
        items.Add(obj);
        SiftUp(Count - 1);
    }

    public T Dequeue()
    {
        if (Count == 0) throw new InvalidOperationException("Queue is empty");
        var first = items[0];
        Swap(0, Count - 1);
        priorities.RemoveAt(Count - 1);
        items.RemoveAt(Count - 1);
        SiftDown(0);
        return first;
    }

    /// <summary>Finds the very same object, not an equal one.</summary>
    public void UpdatePriority(T obj, int priority)
    {
        for (var i = 0; i < Count; i++)
        {
            if (!ReferenceEquals(items[i], obj)) continue;
            priorities[i] = priority;
            SiftUp(i);
            SiftDown(i);
        }
    }

    /// <inheritdoc cref="UpdatePriority"/>
    public bool IsInQueue(T obj) => items.Exists(item => ReferenceEquals(item, obj));

    /// <summary>The objects as they are kept, which is no order.</summary>
    public List<T> ToList() => [.. items];

    private void SiftUp(int at)
    {
        for (int parent; at > 0 && IsBetter(at, parent = (at - 1) / 2); at = parent) Swap(at, parent);
    }

    private void SiftDown(int at)
    {
        while (true)
        {
            var best = at;
            for (var child = 2 * at + 1; child <= 2 * at + 2 && child < Count; child++)
                if (IsBetter(child, best)) best = child;
            if (best == at) return;
            Swap(at, best);
            at = best;
        }
    }

    private bool IsBetter(int one, int other) =>
        this.isMinPriorityQueue ? priorities[one] < priorities[other] : priorities[one] > priorities[other];

    private void Swap(int one, int other)
    {
        (priorities[one], priorities[other]) = (priorities[other], priorities[one]);
        (items[one], items[other]) = (items[other], items[one]);
    }
}

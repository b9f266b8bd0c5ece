using System.Collections;

namespace Moxaris;

/// <summary>
/// A list that keeps its room when it gets shorter. What lies between its count and its capacity can still be reached.
/// </summary>
public sealed class DynamicArray<T> : IReadOnlyList<T>
{
    public const int kDefaultCapacity = 10;
    public const float kDefaultGrowRatio = 2;

    private T[] array = [];
    private int count;

    public DynamicArray(int capacity = kDefaultCapacity, float growRatio = kDefaultGrowRatio)
    {
        GrowRatio = growRatio;
        SetCapacity(capacity);
    }

    public T this[int index] { get => array[index]; set => array[index] = value; }

    public int Capacity { get => array.Length; set => SetCapacity(value); }

    public int Count { get => count; set => SetCount(value); }

    /// <summary>How many times the wanted count the room becomes when it has to grow.</summary>
    public float GrowRatio { get; set => field = value < 1 ? 1 : value; }

    public void SetCount(int count)
    {
        if (array.Length < count) SetCapacity((int)(GrowRatio * count));
        this.count = Math.Max(count, 0);
    }

    public void SetCapacity(int capacity)
    {
        var resized = new T[Math.Max(capacity, 1)];
        count = Math.Min(count, resized.Length);
        Array.Copy(array, resized, count);
        array = resized;
    }

    public void ClearUnusedCapacity() => Array.Clear(array, count, array.Length - count);

    public IEnumerator<T> GetEnumerator()
    {
        for (var i = 0; i < count; i++) yield return array[i];
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

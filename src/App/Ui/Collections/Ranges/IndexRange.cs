using System.Collections;

namespace Moxaris;

/// <summary>So many positions, after whose last the first follows again.</summary>
public readonly record struct IndexLoop(int Length)
{
    /// <summary>The position from 0 on at which the index arrives, however often it runs round the loop.</summary>
    public int GetNormalisedIndex(int loopingIndex)
    {
        if (Length == 0) return 0;
        var rest = loopingIndex % Length;
        return rest < 0 ? rest + Length : rest;
    }

    /// <summary>Of all indices that arrive at the same position as this one, the nearest to another.</summary>
    public int GetNearestIndex(int loopingIndex, int other)
    {
        var ahead = GetNormalisedIndex(loopingIndex - other);
        return other + (2 * ahead > Length ? ahead - Length : ahead);
    }
}

/// <summary>A window of indices.</summary>
public record struct IndexRange(int Index, int Count) : IEnumerable<int>
{
    /// <summary>The first one after the window. An end before the start moves that too.</summary>
    public int EndIndex
    {
        readonly get => Index + Count;
        set => (Index, Count) = value < Index ? (value, 0) : (Index, value - Index);
    }

    public void SetRange(int index, int count) => (Index, Count) = (index, count);

    public readonly bool Contains(int index) => index >= Index && index < EndIndex;

    public readonly int GetOffsetFromIndex(int index) => index - Index;

    public readonly int GetIndexFromOffset(int offset) => Index + offset;

    public readonly IndexRange GetOverlap(IndexRange other)
    {
        var (start, end) = (Math.Max(Index, other.Index), Math.Min(EndIndex, other.EndIndex));
        return end > start ? new(start, end - start) : default;
    }

    /// <summary>What lies before and after a window inside this one.</summary>
    public readonly IEnumerable<int> GetIndicesExceptWith(IndexRange excludedRange)
    {
        for (var i = Index; i < excludedRange.Index; i++) yield return i;
        for (var i = excludedRange.EndIndex; i < EndIndex; i++) yield return i;
    }

    public readonly IEnumerator<int> GetEnumerator()
    {
        for (var i = Index; i < EndIndex; i++) yield return i;
    }

    readonly IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

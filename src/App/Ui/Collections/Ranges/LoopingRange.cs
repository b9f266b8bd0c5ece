using System.Collections;

namespace Moxaris;

/// <summary>A window in a loop. It may lie anywhere: the same window, moved by whole loops, shows the same positions.</summary>
public struct LoopingRange(IndexRange range, IndexLoop loop) : IEnumerable<int>
{
    private IndexRange range = range;

    public LoopingRange(int loopLength) : this(0, 0, loopLength) { }

    public LoopingRange(IndexRange range, int loopLength) : this(range, new IndexLoop(loopLength)) { }

    public LoopingRange(int index, int count, int loopLength) : this(new(index, count), new IndexLoop(loopLength)) { }

    public LoopingRange(int index, int count, IndexLoop loop) : this(new IndexRange(index, count), loop) { }

    public IndexLoop Loop { get; set; } = loop;

    public readonly IndexRange Range => range;

    public int Index { readonly get => range.Index; set => range.Index = value; }

    public int Count { readonly get => range.Count; set => range.Count = value; }

    /// <inheritdoc cref="IndexRange.EndIndex"/>
    public int EndIndex { readonly get => range.EndIndex; set => range.EndIndex = value; }

    /// <summary>The same window, begun within the first loop.</summary>
    public readonly LoopingRange Normalised => new(Loop.GetNormalisedIndex(Index), Count, Loop);

    public void SetRange(int index, int count) => range.SetRange(index, count);

    public void SetLoopingRange(int index, int count, int loopLength) => SetLoopingRange(index, count, new IndexLoop(loopLength));

    public void SetLoopingRange(int index, int count, IndexLoop loop) => this = new(index, count, loop);

    public readonly bool Contains(int index) => range.Contains(index);

    public readonly int GetOffsetFromIndex(int index) => range.GetOffsetFromIndex(index);

    public readonly int GetIndexFromOffset(int offset) => range.GetIndexFromOffset(offset);

    /// <summary>Whether the window shows the position at which the index arrives.</summary>
    public readonly bool ContainsInEquivalents(int index) => Count >= Loop.Length || Loop.GetNormalisedIndex(index - Index) < Count;

    public readonly bool IsEquivalentTo(LoopingRange other) =>
        Loop == other.Loop && Count == other.Count && Loop.GetNormalisedIndex(Index) == Loop.GetNormalisedIndex(other.Index);

    public readonly bool IsEqualTo(LoopingRange other) => Loop == other.Loop && range == other.range;

    public readonly LoopingRange GetOverlap(LoopingRange other) => GetOverlap(other.range);

    public readonly LoopingRange GetOverlap(IndexRange other) => new(range.GetOverlap(other), Loop);

    public readonly IEnumerable<int> GetIndicesExceptWith(LoopingRange excludedRange) => range.GetIndicesExceptWith(excludedRange.range);

    public readonly IEnumerable<int> GetIndicesExceptWith(IndexRange excludedRange) => range.GetIndicesExceptWith(excludedRange);

    /// <summary>This window, moved by whole loops to where its middle is nearest to the other's.</summary>
    public readonly LoopingRange GetEquivalentWithMaxOverlap(LoopingRange other)
    {
        if (Loop != other.Loop) return default;
        var (start, otherStart) = (Loop.GetNormalisedIndex(Index), Loop.GetNormalisedIndex(other.Index));
        // Twice the way between the middles, which stays whole. The window that ends first is moved on.
        var apart = 2 * start + Count - 2 * otherStart - other.Count;
        var step = start + Count > otherStart + other.Count ? -Loop.Length : Loop.Length;
        var moved = 0;
        while (Math.Abs(apart + 2 * step) < Math.Abs(apart)) (apart, moved) = (apart + 2 * step, moved + step);
        return new(other.Index + start - otherStart + moved, Count, Loop);
    }

    public readonly IEnumerator<int> GetEnumerator() => range.GetEnumerator();

    readonly IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

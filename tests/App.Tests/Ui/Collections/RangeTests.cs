/*
 * Checks the index arithmetic under the lists: plain windows, windows that repeat round a loop,
 * and the array that grows on writing. A window is given by its first index and its count, so (2,
 * 3) covers 2, 3 and 4. The tests share no state.
 */
namespace Moxaris.App.Tests.Ui.Collections;

public class RangeTests
{
    [Theory]
    [InlineData(2, 3, 4, 5, "4", "2 3")]
    [InlineData(0, 10, 3, 4, "3 4 5 6", "0 1 2 7 8 9")]
    [InlineData(0, 2, 2, 2, "", null)]
    public void Windows_overlap(int index, int count, int otherIndex, int otherCount, string overlap, string? rest)
    {
        var range = new IndexRange(index, count);
        var both = range.GetOverlap(new(otherIndex, otherCount));
        Assert.Equal(overlap, string.Join(' ', both));
        if (rest != null) Assert.Equal(rest, string.Join(' ', range.GetIndicesExceptWith(both)));
    }

    /// <summary>
    /// Negative indices count back from the end: in a loop of 5, -1 is 4. A loop of length 0
    /// answers 0, where a plain remainder would divide by zero.
    /// </summary>
    [Theory]
    [InlineData(5, -1, 4)]
    [InlineData(5, 12, 2)]
    [InlineData(5, -5, 0)]
    [InlineData(0, 7, 0)]
    public void An_index_leads_round_the_loop(int length, int index, int expected) => Assert.Equal(expected, new IndexLoop(length).GetNormalisedIndex(index));

    [Fact]
    public void A_window_in_a_loop_shows_what_it_shows_wherever_it_lies()
    {
        var range = new LoopingRange(3, 4, 5);
        // The window covers 3 to 6, which in a loop of 5 are places 3, 4, 0 and 1. Just place 2 is
        // left out, and with it 7.
        Assert.Equal([-5, 0, 1, 3, 4, 10], new[] { -5, 0, 1, 2, 3, 4, 7, 10 }.Where(range.ContainsInEquivalents));
        Assert.True(new LoopingRange(12, 3, 5).IsEquivalentTo(new(2, 3, 5)));
        Assert.False(new LoopingRange(12, 3, 5).IsEquivalentTo(new(2, 3, 6)));
    }

    /// <summary>
    /// In the second case 8 to 14 shares two indices with 0 to 9, but moved back by one loop to -2
    /// to 4 it shares five. A loop of 0 leaves the window where it is.
    /// </summary>
    [Theory]
    [InlineData(8, 4, 21, 3, 10, 18)]
    [InlineData(8, 7, 0, 10, 10, -2)]
    [InlineData(-3, 7, 0, 10, 10, -3)]
    [InlineData(0, 10, 8, 7, 10, 10)]
    [InlineData(1, 2, 1, 2, 0, 1)]
    public void A_window_moves_by_loops_to_where_it_covers_most_of_another(int index, int count, int otherIndex, int otherCount, int loop, int expected)
    {
        var moved = new LoopingRange(index, count, loop).GetEquivalentWithMaxOverlap(new(otherIndex, otherCount, loop));
        Assert.Equal((expected, count), (moved.Index, moved.Count));
    }

    [Fact]
    public void An_array_grows_ahead_and_keeps_its_room()
    {
        var array = new DynamicArray<int>();
        for (var i = 0; i < 10; i++) array[i] = i;
        array.Count = 10;
        array.Count = 11;
        Assert.Equal(22, array.Capacity);
        array.Count = 3;
        // Lowering Count leaves the old value at index 9 readable until ClearUnusedCapacity resets
        // it.
        Assert.Equal((9, 22), (array[9], array.Capacity));
        array.ClearUnusedCapacity();
        Assert.Equal(0, array[9]);
        // Goes below the Count of 3, so the array is cut to its first two values.
        array.SetCapacity(2);
        Assert.Equal([0, 1], array);
    }
}

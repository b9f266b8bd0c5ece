/*
 * Turns samples into an estimate that OperationQueueRuntime reads to judge whether another
 * operation fits into a frame. AddValue writes into one fixed array that is reused for each full
 * window, and Value is recomputed only when a window is complete. Reading it is therefore cheap,
 * but it can lag behind the newest samples.
 */
namespace Moxaris.Utils;

/// <summary>
/// A running estimate. It answers from the first sample on, refines itself over short windows while its first full
/// window fills, and then moves half-way towards the mean of each further one.
/// </summary>
public sealed class AverageValue
{
    private readonly float[] values;
    private int count, subSampleStartIndex;
    private bool reachedFullSampleCount;

    public AverageValue(int sampleCount, int subSampleCount)
    {
        if (sampleCount < 1)
            throw new ArgumentOutOfRangeException(nameof(sampleCount), "[AverageValue] sample count cannot be less than 1");
        if (subSampleCount < 1)
            throw new ArgumentOutOfRangeException(nameof(subSampleCount), "[AverageValue] sub sample count cannot be less than 1");
        // With equal sizes the full window would always be taken first in AddValue, and no short
        // one would ever count.
        if (subSampleCount >= sampleCount)
            throw new ArgumentOutOfRangeException(nameof(subSampleCount), "[AverageValue] sub sample count cannot be greater or equal than the sample count");
        (SampleCount, SubSampleCount, values) = (sampleCount, subSampleCount, new float[sampleCount]);
    }

    public float Value { get; private set; }

    public uint AddedSamples { get; private set; }

    public int SampleCount { get; }

    public int SubSampleCount { get; }

    public void AddValue(float value)
    {
        if (AddedSamples++ == 0) Value = value;
        values[count++] = value;
        // With sizes 100 and 5, samples 5, 10 and so on to 95 each set Value to the mean of the
        // last five. Sample 100 sets it to the mean of all hundred, and after that only samples
        // 200, 300 and so on change it.
        if (count == SampleCount)
        {
            var mean = Mean(values);
            Value = reachedFullSampleCount ? (Value + mean) * 0.5f : mean;
            reachedFullSampleCount = true;
            count = 0;
        }
        else if (!reachedFullSampleCount && count - subSampleStartIndex == SubSampleCount)
        {
            Value = Mean(values.AsSpan(subSampleStartIndex, SubSampleCount));
            subSampleStartIndex += SubSampleCount;
        }
    }

    private static float Mean(ReadOnlySpan<float> values)
    {
        var sum = 0f;
        foreach (var value in values) sum += value;
        return sum / values.Length;
    }
}

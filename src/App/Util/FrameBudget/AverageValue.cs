namespace Moxaris.Utils;

/// <summary>
/// A running estimate. It answers from the first sample on, refines itself over short windows while its first full
/// window fills, and then moves half-way towards the mean of each further one.
/// </summary>
public sealed class AverageValue
{
    private readonly float[] _values;
    private int _count, _subSampleStartIndex;
    private bool _reachedFullSampleCount;

    public AverageValue(int sampleCount, int subSampleCount)
    {
        if (sampleCount < 1)
            throw new ArgumentOutOfRangeException(nameof(sampleCount), "[AverageValue] sample count cannot be less than 1");
        if (subSampleCount < 1)
            throw new ArgumentOutOfRangeException(nameof(subSampleCount), "[AverageValue] sub sample count cannot be less than 1");
        if (subSampleCount >= sampleCount)
            throw new ArgumentOutOfRangeException(nameof(subSampleCount), "[AverageValue] sub sample count cannot be greater or equal than the sample count");
        (SampleCount, SubSampleCount, _values) = (sampleCount, subSampleCount, new float[sampleCount]);
    }

    public float Value { get; private set; }

    public uint AddedSamples { get; private set; }

    public int SampleCount { get; }

    public int SubSampleCount { get; }

    public void AddValue(float value)
    {
        if (AddedSamples++ == 0) Value = value;
        _values[_count++] = value;
        if (_count == SampleCount)
        {
            var mean = Mean(_values);
            Value = _reachedFullSampleCount ? (Value + mean) * 0.5f : mean;
            _reachedFullSampleCount = true;
            _count = 0;
        }
        else if (!_reachedFullSampleCount && _count - _subSampleStartIndex == SubSampleCount)
        {
            Value = Mean(_values.AsSpan(_subSampleStartIndex, SubSampleCount));
            _subSampleStartIndex += SubSampleCount;
        }
    }

    private static float Mean(ReadOnlySpan<float> values)
    {
        var sum = 0f;
        foreach (var value in values) sum += value;
        return sum / values.Length;
    }
}

/*
 * Plays a ValueAnimation on one property of a material's region and puts the old value back
 * afterwards. The base class does the bookkeeping: PlayAsync ends the run before, gives the new
 * one a cancellation source of its own and calls the subclass, which reads the value, keeps it in
 * its `before` field and writes a changed one in each frame. RestoreMaterialState writes `before`
 * back, so it only makes sense once a run has begun.
 */
using System.Numerics;
using Moxaris.Components.Shaders;

namespace Moxaris.CustomWearables.Service;

/// <summary>Moves something of a material for a while and puts it back.</summary>
public interface IMaterialAnimation
{
    /// <summary>Another one ends what plays on the old one.</summary>
    Material? Material { get; set; }

    bool IsPlaying { get; }

    /// <summary>Ends with the animation, or when another one takes its place.</summary>
    Task PlayAsync(ValueAnimation animation, bool ignoreIfPlaying);

    void Stop();

    /// <summary>Leaves the material as it is at the moment.</summary>
    void StopNoRestore();
}

/// <inheritdoc/>
public abstract class MaterialAnimationBase(Material? material = null) : IMaterialAnimation
{
    /// <summary>
    /// Null when nothing plays. It also tells runs apart: a replaced run finds another source here
    /// and leaves its successor's alone.
    /// </summary>
    private CancellationTokenSource? playing;

    public Material? Material
    {
        get => material;
        set
        {
            // Has to come before the assignment, because Stop restores whatever the field holds,
            // and that must still be the old material.
            Stop();
            material = value;
        }
    }

    public bool IsPlaying => playing != null;

    public async Task PlayAsync(ValueAnimation animation, bool ignoreIfPlaying)
    {
        if (material.OrNull() is not { } animated || (ignoreIfPlaying && IsPlaying)) return;
        // Restores before the subclass reads its start. Otherwise a gain of 0.8 that had faded to
        // 0.4 would be kept as 0.4.
        Stop();
        var own = playing = new();
        try
        {
            await PlayAsync(animation, animated, own.Token);
            // A cancelled run writes nothing more: Stop has restored the material already, and
            // StopNoRestore wants it left as it is.
            if (!own.IsCancellationRequested) RestoreMaterialState(animated);
        }
        finally
        {
            if (playing == own) playing = null;
        }
    }

    public void Stop()
    {
        if (!IsPlaying) return;
        StopNoRestore();
        if (material.IsAlive()) RestoreMaterialState(material);
    }

    public void StopNoRestore()
    {
        playing?.Cancel();
        playing = null;
    }

    protected abstract Task PlayAsync(ValueAnimation animation, Material material, CancellationToken cancellationToken);

    protected abstract void RestoreMaterialState(Material material);
}

/// <summary>Draws the region's colour towards white, or a light one towards black.</summary>
public sealed class RegionColorAnimation(Material? material, int regionIndex) : MaterialAnimationBase(material)
{
    private Color before;

    public int RegionIndex => regionIndex;

    protected override Task PlayAsync(ValueAnimation animation, Material material, CancellationToken cancellationToken)
    {
        var from = before = material.GetColor(PluroShaderRegionProperty.Color, regionIndex);
        // The mean of the three channels decides, and exactly 0.5 still goes to white. For example
        // 0.9, 0.6 and 0.3 have a mean of 0.6, so that colour goes to black.
        var to = (from.R + from.G + from.B) / 3 <= 0.5f ? Color.White : Color.Black;
        return animation.StartAnimationAsync(
            value => material.SetVector(PluroShaderRegionProperty.Color, regionIndex, Vector4.Lerp(from.ToVector4(), to.ToVector4(), value)),
            FramePoint.Update, cancellationToken);
    }

    protected override void RestoreMaterialState(Material material) => material.SetColor(PluroShaderRegionProperty.Color, regionIndex, before);
}

/// <summary>Fades the region's pattern out.</summary>
public sealed class RegionGainAnimation(Material? material, int regionIndex) : MaterialAnimationBase(material)
{
    private float before;

    public int RegionIndex => regionIndex;

    protected override Task PlayAsync(ValueAnimation animation, Material material, CancellationToken cancellationToken)
    {
        var gain = before = material.GetFloat(PluroShaderRegionProperty.PatternGain, regionIndex);
        // A value of 0 keeps the gain and 1 takes it to nothing: a gain of 0.8 is at 0.6 when the
        // value is 0.25.
        return animation.StartAnimationAsync(value => material.SetFloat(PluroShaderRegionProperty.PatternGain, regionIndex, gain * (1 - value)),
            FramePoint.Update, cancellationToken);
    }

    protected override void RestoreMaterialState(Material material) => material.SetFloat(PluroShaderRegionProperty.PatternGain, regionIndex, before);
}

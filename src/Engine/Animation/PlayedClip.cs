using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Animation;

/// <summary>One clip that is played by hand on an animator, in place of its controller, until it is disposed.</summary>
public sealed class PlayedClip : IDisposable
{
    private readonly Animator animator;

    public PlayedClip(Animator animator, AnimationClip clip)
    {
        (this.animator, Clip) = (animator, clip);
        animator.Played = this;
    }

    public AnimationClip Clip { get; }

    /// <summary>In seconds; it shows in the next animation step, or on <see cref="Evaluate"/>.</summary>
    public float Time { get; set; }

    public bool IsPaused { get; set; }

    public bool IsDone => Time >= Clip.Length;

    /// <summary>Shows the pose of this time now.</summary>
    public void Evaluate()
    {
        if (animator.IsAlive()) animator.Update(0);
    }

    public void Dispose()
    {
        if (animator.Played == this) animator.Played = null;
    }

    internal void Step(float seconds)
    {
        if (!IsPaused) Time += seconds;
        if (!Clip.IsAlive()) return;
        // The very end shows the last pose, also of a clip that loops.
        var time = Time == Clip.Length ? Clip.Length : Clip.Wrap(Time);
        var values = animator.ValuesOf(Clip);
        for (var i = 0; i < values.Length; i++) values[i].Add(Clip.Tracks[i].At(time), 1);
    }
}

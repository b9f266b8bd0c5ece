/*
 * Moves one layer through its states and blends their clips into the animator's values. Update
 * advances the times, ends a finished fade and looks for a transition; Evaluate then adds the
 * clips at those times and fires events, without moving time itself. Both share current, the state
 * being played or left, and next, which is set only during a fade and never without current. Until
 * a state has started, both are null and Evaluate does nothing.
 */
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Animation;

/// <summary>Plays the states of one layer, and fades from one into the next.</summary>
internal sealed class LayerPlayer(Animator animator, AnimatorController controller, int index)
{
    private sealed class Playing(AnimatorState state, AnimationClip? clip)
    {
        public AnimatorState State => state;

        public AnimationClip? Clip => clip;

        /// <summary>Seconds of the clip, going on over its rounds.</summary>
        public float Time { get; set; }

        /// <summary>Up to where events have fired; before the start that includes one at 0.</summary>
        public float EventTime { get; set; } = -1;

        /// <summary>
        /// Time isn't wrapped, so Time 5 in a clip of 2 seconds gives 2.5. A state without a clip
        /// counts as 1 second long.
        /// </summary>
        public StateInfo Info => new(state.Name, clip?.Length ?? 1, Time / Math.Max(clip?.Length ?? 1, 0.0001f));
    }

    private readonly Dictionary<AnimatorState, StateBehaviour[]> behaviours = [];
    private Playing? current, next;
    private float fade, fadeDuration;

    public AnimatorLayer Layer => controller.Layers[index];

    public StateInfo? State => (next ?? current)?.Info;

    public AnimationClip? Clip => (current ?? next)?.Clip;

    public void Play(AnimatorState state, float time)
    {
        (current, next) = (new(state, controller.ClipOf(state)) { Time = time, EventTime = time > 0 ? time : -1 }, null);
        Enter(current);
    }

    public void Update(float seconds)
    {
        if (current == null)
        {
            if (Layer.States.Count == 0) return;
            Play(Layer.States[0], 0);
        }
        current!.Time += seconds * current.State.Speed;
        if (next != null)
        {
            next.Time += seconds * next.State.Speed;
            fade += seconds;
            // The entered state keeps the time it gained while fading, and can take a transition
            // of its own in this same update.
            if (fade >= fadeDuration) (current, next) = (next, null);
        }
        if (next == null) TakeTransition();
        var entered = next ?? current;
        foreach (var behaviour in Behaviours(entered.State)) behaviour.OnUpdate(animator, entered.Info, index);
    }

    /// <summary>Adds the values of the clips to what they drive, and fires their events.</summary>
    public void Evaluate()
    {
        if (current == null) return;
        // With fade at 0.1 of 0.4, Smooth(0.25) is 0.15625: the old clip gets 0.84375 and the new
        // one the rest.
        var share = next == null ? 1 : 1 - Smooth(fade / fadeDuration);
        Add(current, share);
        if (next != null) Add(next, 1 - share);
        FireEvents(next ?? current);
    }

    private void Add(Playing playing, float share)
    {
        if (share <= 0 || !playing.Clip.IsAlive()) return;
        var time = playing.Clip.Wrap(playing.Time);
        var values = animator.ValuesOf(playing.Clip);
        for (var i = 0; i < values.Length; i++) values[i].Add(playing.Clip.Tracks[i].At(time), share);
    }

    private void TakeTransition()
    {
        foreach (var transition in current!.State.Transitions)
        {
            if (transition.ExitTime is { } exit && current.Info.NormalizedTime < exit) continue;
            // Both bounds are exclusive: between Above 0 and Below 1, neither 0 nor 1 passes.
            if (transition.Parameter != null && animator.GetFloat(transition.Parameter) is var value &&
                (value <= transition.Above || value >= transition.Below)) continue;
            if (Layer.Find(transition.Target) is not { } target) continue;
            // Comes last, so that a trigger is taken only when all else about the transition
            // holds.
            if (transition.Trigger != null && !animator.TakeTrigger(transition.Trigger)) continue;
            var entering = new Playing(target, controller.ClipOf(target));
            if (transition.Duration > 0) (next, fade, fadeDuration) = (entering, 0, transition.Duration);
            else current = entering;
            Enter(entering);
            return;
        }
    }

    private void Enter(Playing playing)
    {
        foreach (var behaviour in Behaviours(playing.State)) behaviour.OnEnter(animator, playing.Info, index);
    }

    private StateBehaviour[] Behaviours(AnimatorState state)
    {
        // Copied when the state is first entered and then kept, so this layer has its own
        // instances, the same ones on each return to the state.
        if (!behaviours.TryGetValue(state, out var list)) behaviours[state] = list = [.. state.Behaviours.Select(behaviour => behaviour.Copy())];
        return list;
    }

    private void FireEvents(Playing playing)
    {
        if (playing.Clip is not { Events.Count: > 0 } clip)
        {
            playing.EventTime = playing.Time;
            return;
        }
        var (from, to) = (playing.EventTime, playing.Time);
        // Set before the calls, so that a method which leads back here doesn't fire the same
        // events again.
        playing.EventTime = to;
        // Max puts the start value of -1 into round 0. With length 2, going from 1.5 to 4.5 covers
        // rounds 0 to 2: an event at 0.5 fires for 2.5 and 4.5.
        var firstRound = clip.IsLooping ? (int)MathF.Floor(Math.Max(from, 0) / clip.Length) : 0;
        var lastRound = clip.IsLooping ? (int)MathF.Floor(to / clip.Length) : 0;
        for (var round = firstRound; round <= lastRound; round++)
        {
            foreach (var (time, method) in clip.Events)
            {
                var at = round * clip.Length + time;
                if (at > from && at <= to) animator.Call(method);
            }
        }
    }

    private static float Smooth(float t) => t <= 0 ? 0 : t >= 1 ? 1 : t * t * (3 - 2 * t);
}

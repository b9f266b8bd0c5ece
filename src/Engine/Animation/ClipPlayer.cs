using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Animation;

/// <summary>Plays clips by name on what stands below its node, without states. Interface parts use it.</summary>
public sealed class ClipPlayer : Component
{
    [Authored] private List<AnimationClip> clips = [];
    private PlayedClip? playing;

    public IReadOnlyList<AnimationClip> Clips => clips;

    public bool IsPlaying => playing is { IsPaused: false };

    public void Add(AnimationClip clip) => clips.Add(clip);

    /// <summary>Plays the clip of that name from its start. False when there is none.</summary>
    public bool Play(string name)
    {
        if (clips.Find(clip => clip.Name == name).OrNull() is not { } clip) return false;
        Stop();
        playing = new(Node.GetOrAdd<Animator>(), clip);
        return true;
    }

    /// <summary>Ends the clip; what it moved goes back to its rest.</summary>
    public void Stop()
    {
        playing?.Dispose();
        playing = null;
    }

    protected internal override void OnLateUpdate()
    {
        if (playing is { IsDone: true, Clip.IsLooping: false }) playing.IsPaused = true;
    }
}

using System.Collections;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;

namespace Moxaris.Components.Avatars;

/// <summary>Plays one clip, frame by frame or as it runs. It begins on the first frame and waits there.</summary>
public sealed class SingleClipPlayable
{
    private const float DefaultAnimationFrameRate = 30;

    private readonly Component _owner;
    private readonly PlayedClip _played;
    private readonly float _frameStep;
    private Routine? _routine;

    public SingleClipPlayable(Component owner, Animator targetAnimator, AnimationClip clip)
    {
        _owner = owner;
        _frameStep = 1 / (clip.FrameRate > 0 ? clip.FrameRate : DefaultAnimationFrameRate);
        FrameCount = (int)MathF.Round(clip.Length / _frameStep) + 1;
        _played = new(targetAnimator, clip) { IsPaused = true };
        _played.Evaluate();
    }

    public int FrameCount { get; }

    /// <summary>Gets the number of each frame of <see cref="PlayEveryFrame"/>, as soon as it is drawn.</summary>
    public Action<int>? OnFrame { get; set; }

    public Action? OnComplete { get; set; }

    public void Reset()
    {
        Pause();
        _played.Time = 0;
        _played.Evaluate();
    }

    public void Pause()
    {
        _routine?.Stop();
        _played.IsPaused = true;
    }

    public void SetFrame(int frameNumber)
    {
        Pause();
        _played.Time = _frameStep * frameNumber;
    }

    public void NextFrame() => _played.Time += _frameStep;

    public void PreviousFrame() => _played.Time -= _frameStep;

    public int CurrentFrameNumber() => (int)MathF.Round(_played.Time / _played.Clip.Length * FrameCount);

    public void PlayNormal()
    {
        Pause();
        _played.IsPaused = false;
        _routine = _owner.StartRoutine(Wait());

        IEnumerator Wait()
        {
            while (!_played.IsDone) yield return null;
            OnComplete?.Invoke();
        }
    }

    /// <summary>Each drawn frame shows the next frame of the clip, however long it takes.</summary>
    public void PlayEveryFrame()
    {
        Pause();
        _routine = _owner.StartRoutine(Steps());

        IEnumerator Steps()
        {
            while (_played.Time <= _played.Clip.Length)
            {
                NextFrame();
                yield return EndOfFrame.Instance;
                OnFrame?.Invoke(CurrentFrameNumber());
                yield return null;
            }
            OnComplete?.Invoke();
        }
    }

    public void Destroy()
    {
        Pause();
        _played.Dispose();
    }
}

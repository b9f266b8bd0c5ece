using System.Collections;
using Moxaris.Engine.Animation;

namespace Moxaris.Stage;

/// <summary>Plays one clip, frame by frame or as it runs. It begins on the first frame and waits there.</summary>
public sealed class SingleClipPlayable
{
    private const float DefaultAnimationFrameRate = 30;

    private readonly Component owner;
    private readonly PlayedClip played;
    private readonly float frameStep;
    private Routine? routine;

    public SingleClipPlayable(Component owner, Animator targetAnimator, AnimationClip clip)
    {
        this.owner = owner;
        frameStep = 1 / (clip.FrameRate > 0 ? clip.FrameRate : DefaultAnimationFrameRate);
        FrameCount = (int)MathF.Round(clip.Length / frameStep) + 1;
        played = new(targetAnimator, clip) { IsPaused = true };
        played.Evaluate();
    }

    public int FrameCount { get; }

    /// <summary>Gets the number of each frame of <see cref="PlayEveryFrame"/>, as soon as it is drawn.</summary>
    public Action<int>? OnFrame { get; set; }

    public Action? OnComplete { get; set; }

    public void Reset()
    {
        Pause();
        played.Time = 0;
        played.Evaluate();
    }

    public void Pause()
    {
        routine?.Stop();
        played.IsPaused = true;
    }

    public void SetFrame(int frameNumber)
    {
        Pause();
        played.Time = frameStep * frameNumber;
    }

    public void NextFrame() => played.Time += frameStep;

    public void PreviousFrame() => played.Time -= frameStep;

    public int CurrentFrameNumber() => (int)MathF.Round(played.Time / played.Clip.Length * FrameCount);

    public void PlayNormal()
    {
        Pause();
        played.IsPaused = false;
        routine = owner.StartRoutine(Wait());

        IEnumerator Wait()
        {
            while (!played.IsDone) yield return null;
            OnComplete?.Invoke();
        }
    }

    /// <summary>Each drawn frame shows the next frame of the clip, however long it takes.</summary>
    public void PlayEveryFrame()
    {
        Pause();
        routine = owner.StartRoutine(Steps());

        IEnumerator Steps()
        {
            while (played.Time <= played.Clip.Length)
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
        played.Dispose();
    }
}

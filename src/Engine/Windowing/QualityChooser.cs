using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Windowing;

/// <summary>
/// Chooses how much work goes into a window's live pictures by the time that they take: less after a few slow ones, more
/// only once it is clear that there is time for it. What proved too slow is tried again ever more rarely.
/// </summary>
public sealed class QualityChooser : IDisposable
{
    /// <summary>Pictures a second, from which on movement is smooth.</summary>
    public const double SmoothRate = 45;

    private const int SlowPictures = 3;

    // Part of the time that a picture may take, in which the next better one has to fit.
    private const double Room = 0.75;

    private static readonly TimeSpan firstPatience = TimeSpan.FromSeconds(5);

    // Until less work may help after all.
    private static readonly TimeSpan vainPause = TimeSpan.FromMinutes(2);

    // For the smoothing of a picture of this size.
    private const int SampleSize = 512;
    private static readonly TimeSpan slowSample = TimeSpan.FromMilliseconds(1);

    private static bool? isCardSlow;

    private readonly IReadOnlyList<Quality> steps = Quality.Steps;
    private TimeSpan begun, taken, goodSince, lowestUntil, raisedAt = TimeSpan.FromDays(-1), patience = firstPatience;
    private int step, slow, lowest;
    private bool hasBegun;

    // Of the slow pictures of now, and of those before the last step down.
    private double quickest, before;

    public QualityChooser()
    {
        FrameLoop.Add(FrameStep.Render, Begin, int.MinValue);
        FrameLoop.Add(FrameStep.Present, Finish, int.MinValue);
        FrameLoop.Add(FrameStep.Present, Judge, int.MaxValue);
    }

    /// <summary>Whether nothing but the processor draws, or something as slow.</summary>
    public static bool IsCardSlow => Gpu.IsAvailable && (isCardSlow ??= TryCard());

    public void Dispose()
    {
        FrameLoop.Remove(FrameStep.Render, Begin);
        FrameLoop.Remove(FrameStep.Present, Finish);
        FrameLoop.Remove(FrameStep.Present, Judge);
        Quality.Live = Quality.Full;
    }

    /// <summary>Gets to know the card, and compiles what every screen is drawn with, while others get the first picture ready.</summary>
    public static void LookAhead()
    {
        if (!Gpu.IsAvailable) return;
        isCardSlow = TryCard();
        // Some drivers compile nothing before it is drawn, and shown in the window.
        var (quad, target) = (new QuadBuffer(), new RenderTexture(SampleSize, SampleSize));
        quad.Fill(new UiVertex[4]);
        Blit.Into(target, 0, () => quad.Draw(0, 1, new Material(Shader.Get("Engine/Canvas")), null));
        Display.Show(1, 1);
        Gpu.Gl.Finish();
        quad.Release();
        target.DestroyImmediate();
    }

    /// <summary>Takes note of how long a picture took, and chooses the quality of the next.</summary>
    public void Judge(TimeSpan time, TimeSpan now)
    {
        var limit = Math.Max(1 / SmoothRate, 1.2 / Clock.RefreshRate);
        if (time.TotalSeconds > limit) JudgeSlow(time.TotalSeconds, now);
        else JudgeQuick(time.TotalSeconds, limit, now);
    }

    private void JudgeSlow(double time, TimeSpan now)
    {
        // Now and then one takes longer than the others.
        quickest = slow == 0 ? time : Math.Min(quickest, time);
        goodSince = now;
        if (++slow < SlowPictures) return;
        if (before > 0 && quickest > (before + Expect(before, step - 1, step)) / 2)
        {
            // Something else takes the time, and less work only looks worse.
            (lowest, lowestUntil) = (step - 1, now + vainPause);
            Choose(lowest, now);
            return;
        }
        slow = 0;
        if (step == (now < lowestUntil ? lowest : steps.Count - 1)) return;
        // The last attempt was one too many.
        if (now - raisedAt < 2 * firstPatience) patience *= 8;
        Choose(step + 1, now);
        before = quickest;
    }

    private void JudgeQuick(double time, double limit, TimeSpan now)
    {
        (slow, before) = (0, 0);
        if (step == 0) return;
        if (Expect(time, step, step - 1) > Room * limit) goodSince = now;
        if (now - goodSince < patience) return;
        raisedAt = now;
        Choose(step - 1, now);
    }

    private double Expect(double time, int from, int to) => time * steps[to].Effort / steps[from].Effort;

    private void Choose(int next, TimeSpan now)
    {
        (step, slow, before, goodSince) = (next, 0, 0, now);
        Quality.Live = steps[step];
        PictureChanges.Mark();
    }

    private static bool TryCard()
    {
        // None of the borrowed ones, which may be in use by the frames that run meanwhile.
        RenderTexture source = new(SampleSize, SampleSize, hasDepth: false), target = new(SampleSize, SampleSize, hasDepth: false);
        var material = new Material(Shader.Get("Engine/Smooth"));
        // The first time takes longer, as it is for everything.
        var times = new TimeSpan[2];
        for (var i = 0; i < times.Length; i++)
        {
            var start = Clock.Elapsed;
            Blit.Draw(source, target, material);
            Gpu.Gl.Finish();
            times[i] = Clock.Elapsed - start;
        }
        source.DestroyImmediate();
        target.DestroyImmediate();
        return times[^1] > slowSample;
    }

    private void Begin()
    {
        if (!hasBegun && Camera.Active.Count > 0)
        {
            hasBegun = true;
            // Nobody should wait for a first picture that is too much for the machine.
            if (IsCardSlow) Choose(1, Clock.Elapsed);
        }
        begun = Clock.Elapsed;
    }

    // The window waits for the display, which would hide how quick a picture was. With full quality nobody needs to know.
    private void Finish()
    {
        if (step == 0 || !FrameLoop.DrawsFrames) return;
        Gpu.Gl.Finish();
        taken = Clock.Elapsed - begun;
    }

    private void Judge()
    {
        if (!FrameLoop.DrawsFrames || Clock.IsHurried || Camera.Active.Count == 0 || Clock.Frame - Gpu.LastNews < 2) return;
        Judge(step == 0 ? Clock.Elapsed - begun : taken, Clock.Elapsed);
    }
}

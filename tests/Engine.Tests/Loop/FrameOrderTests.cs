/*
 * Pins down the order in which a frame runs component hooks, frame steps, routines and awaited
 * tasks, and on which thread and in which frame a waiter resumes. The main test lets everything
 * write its name into one static list and compares that list with the expected order of two
 * frames. The others check completions, a reset of the loop and waits on scaled time.
 */
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Tests.Loop;

public class FrameOrderTests : EngineTest
{
    /// <summary>
    /// Shared by the Witness hooks and the step markers, so the test clears it before it begins.
    /// </summary>
    private static readonly List<string> order = [];

    private sealed class Witness : Component
    {
        protected override void OnCreated() => order.Add("created");

        protected override void OnEnabled() => order.Add("enabled");

        protected override void OnStart()
        {
            order.Add("start");
            // None of these calls blocks: each runs up to its await and returns. Their names
            // therefore enter the list only when the loop resumes them.
            Wait("next frame", Waits.NextFrame());
            Wait("end of frame", Waits.EndOfFrame());
            Wait("last late point", Waits.At(FramePoint.LastPostLateUpdate));
            Wait("true condition", Waits.Until(() => true));
            LoopContext.Post(() => order.Add("posted"));
            StartRoutine(Steps());
        }

        protected override void OnUpdate() => order.Add("update");

        protected override void OnLateUpdate() => order.Add("late update");

        protected override void OnDisabled() => order.Add("disabled");

        protected override void OnDestroyed() => order.Add("destroyed");

        private static async void Wait(string name, Task task)
        {
            await task;
            order.Add(name);
        }

        /// <summary>
        /// The first part runs inside StartRoutine, so "routine" directly follows "start". After
        /// the null it goes on in the next frame, behind that frame's update, and only then begins
        /// to wait for the end of the frame.
        /// </summary>
        private static System.Collections.IEnumerator Steps()
        {
            order.Add("routine");
            yield return null;
            order.Add("routine again");
            yield return EndOfFrame.Instance;
            order.Add("routine at the end");
        }
    }

    [Fact]
    public void Hooks_and_waits_run_in_their_order_over_two_frames()
    {
        order.Clear();
        // ToList matters: a lazy query would make new delegates on each pass, and Remove would
        // then not be given the ones that were added.
        var steps = Enum.GetValues<FrameStep>().Select(step => (step, Run: (Action)(() => order.Add($"[{step}]")))).ToList();
        foreach (var (step, run) in steps) FrameLoop.Add(step, run);
        try
        {
            var witness = new Node("witness").Add<Witness>();
            Step();
            order.Add("-");
            // Destroy only marks the component. It stays alive and still gets its updates in the
            // next frame, until "disabled" and "destroyed" come after the rendering.
            witness.Destroy();
            Assert.True(witness.IsAlive());
            FrameLoop.Step(0.05f);
            Assert.False(witness.IsAlive());
        }
        finally
        {
            foreach (var (step, run) in steps) FrameLoop.Remove(step, run);
        }
        // The line breaks become spaces, so they only group the names. A condition that is true at
        // once still waits for the next frame, and the 0.05 s of the second frame hold three fixed
        // steps.
        Assert.Equal("""
            created enabled
            [Start] [Input] start routine update posted [Tweens] [Animators] [Constraints] late update [Cameras]
            [Attributes] [Layout] [AfterLayout] last late point [End] [Render] end of frame [Present]
            -
            [Start] [Input] [Fixed] [Fixed] [Fixed] update routine again next frame true condition [Tweens]
            [Animators] [Constraints] late update [Cameras] [Attributes] [Layout] [AfterLayout] [End] [Render]
            routine at the end disabled destroyed [Present]
            """.ReplaceLineEndings(" "), string.Join(" ", order));
    }

    [Fact]
    public void A_completion_resumes_all_its_waiters_before_the_completer_goes_on()
    {
        var completion = new Completion<int>();
        var seen = new List<string>();
        async void Wait(string name) => seen.Add($"{name} {await completion}");
        Wait("first");
        Wait("second");
        Wait("third");
        // Resumes the waiters inside this call, in the order in which they began to wait.
        completion.TrySetResult(7);
        seen.Add("completer");
        Assert.Equal(["first 7", "second 7", "third 7", "completer"], seen);
    }

    [Fact]
    public void Completed_on_the_pool_it_resumes_on_the_main_thread()
    {
        var completion = new Completion();
        var resumedOnMain = false;
        async void Wait()
        {
            await completion;
            resumedOnMain = LoopContext.IsMainThread;
        }
        Wait();
        Task.Run(() => completion.TrySetResult()).Wait(TestContext.Current.CancellationToken);
        // The pool thread has already set the result here, but the waiter is only queued for the
        // main thread and runs in the next step.
        Assert.False(resumedOnMain);
        Step();
        Assert.True(resumedOnMain);
    }

    [Fact]
    public void What_was_begun_before_a_reset_never_comes_back()
    {
        var elsewhere = new TaskCompletionSource();
        var hasComeBack = false;
        async void Wait()
        {
            await elsewhere.Task;
            hasComeBack = true;
        }
        Wait();
        // The waiter began before the reset, so its continuation is dropped even though its task
        // completes afterwards. Two frames give it the chance to show up.
        FrameLoop.Reset();
        Task.Run(elsewhere.SetResult).Wait(TestContext.Current.CancellationToken);
        Step(2);
        Assert.False(hasComeBack);
    }

    [Fact]
    public void Waits_count_scaled_frame_time_and_end_with_their_token()
    {
        Clock.Scale = 0.5f;
        using var source = new CancellationTokenSource();
        var wait = Waits.Seconds(1);
        var cancelled = Waits.Until(() => false, source.Token);
        // At half speed each frame counts 0.05 s, so 19 frames make 0.95 s. Two more make 1.05 s;
        // after just one, rounding could leave the sum slightly below 1.
        for (var i = 0; i < 19; i++) FrameLoop.Step(0.1f);
        Assert.False(wait.IsCompleted);
        FrameLoop.Step(0.1f);
        FrameLoop.Step(0.1f);
        Assert.True(wait.IsCompletedSuccessfully);
        source.Cancel();
        Step();
        Assert.True(cancelled.IsCanceled);
    }
}

/*
 * Tests how clips reach an avatar's animator: as a montage, as the latest of several choices,
 * frame by frame, as idle variations and in place of the idle controller. The tests that play
 * something share the animator field, which is new for each test because xUnit constructs the
 * class once per test. They set a controller up, run frames with Step and then read the animator's
 * current clip or state. SlowLoader and Collections answer for loading and metadata, so that a
 * test decides in which order loads end.
 */
using System.Numerics;
using Moxaris.Assets;
using Moxaris.CMS.Service.Animation;
using Moxaris.Characters;
using Moxaris.Components.Animations.Model;
using Moxaris.Engine.Animation;
using Moxaris.Looks;
using Moxaris.Stage;

namespace Moxaris.App.Tests.Stage;

public class MovementTests : AppTest
{
    /// <summary>
    /// Step runs this many frames for one second, so seconds times this gives the steps: after 60
    /// of them a clip of two seconds is at 0.5.
    /// </summary>
    private const int FrameRate = 60;

    private readonly Animator animator;

    /// <summary>
    /// The inner node is the parent: Body hangs below Avatar, and a later test adds its mode
    /// controller to that parent.
    /// </summary>
    public MovementTests() => animator = new Node("Body", new Node("Avatar")).Add<Animator>();

    [Fact]
    public void A_movement_plays_its_clips_in_turn_over_and_over()
    {
        var components = new AnimatorSwitcherComponents(new Node("Camera").Add<AnimatedCameraState>()) { BodyAnimator = animator };
        var (switcher, begun) = (new RuntimeControllerSwitcher(components), 0);
        components.OnAnimationLoopStarted += () => begun++;
        // Playing before Init has given it a montage only leaves a report; the same switcher must
        // still work afterwards.
        switcher.Play();
        Assert.Contains("Log Override Controllers Refs is empty.", Reports);
        switcher.Init(CreateRef.FromAny(
            new AnimationMontage { MoxariAnimations = CreateRef.FromAny<List<AnimationClip>>([Clip("long", 2), Clip("short", 1.5f)]) }));
        // The clips last 2 + 1.5 = 3.5 seconds, and the montage is expected to be 0.02 shorter.
        // The comparer allows for float error in the time but wants the frame rate exact.
        Assert.Equal((3.48f, 30), (switcher.MontageTime, switcher.FrameRate), (a, b) => MathF.Abs(a.Item1 - b.Item1) < 0.001f && a.Item2 == b.Item2);
        switcher.Play();
        // Looks after 1, 2.5 and 4 seconds. The last is past 3.48, so the first clip is on again,
        // about half a second in.
        Assert.Equal(["long", "short", "long"], Played(1, 1.5f, 1.5f));
        // Three clips have begun but only two rounds, so the event is expected once per clip. The
        // count depends on the line before, which ran the frames.
        Assert.Equal(3, begun);
        switcher.Stop();
        Assert.Equal(["long"], Played(3));
        switcher.Reset();
        // No Play follows Reset, and still the clips run from the first one.
        Assert.Equal(["long", "short"], Played(1, 1.5f));

        // A lazy iterator: its frames run only while the assertion goes through the names, so each
        // result must be enumerated exactly once.
        IEnumerable<string> Played(params float[] seconds)
        {
            foreach (var wait in seconds)
            {
                Step((int)(wait * FrameRate));
                yield return animator.GetClip()!.Name;
            }
        }
    }

    /// <summary>
    /// Neither load can end before its Finish call, so both choices are open at once and the older
    /// one arrives last. Its task must complete all the same, without replacing the newer clip.
    /// </summary>
    [Fact]
    public void What_was_chosen_last_plays_however_long_others_load()
    {
        var loader = new SlowLoader();
        var views = VirtualCameraService.Make(null, new Node("Camera").Add<Camera>());
        var controller = new LookAnimationController(new(views.AnimatedCameraState) { BodyAnimator = animator },
            loader, new Collections(), views.AnimationCameraController);
        var (first, second) = (controller.PlayAnimation("first"), controller.PlayAnimation("second"));
        loader.Finish("second");
        loader.Finish("first");
        Run(Task.WhenAll(first, second));
        Assert.Equal(("second", "second"), (controller.CurrentCollection, animator.GetClip()!.Name));

        // The same race again, but this time the later choice completes without any Finish call
        // while the older one is still loading.
        first = controller.PlayAnimation("first");
        Run(controller.PlayAnimation(""));
        loader.Finish("first");
        Run(first);
        Assert.Equal(("", 4), (controller.CurrentCollection, controller.MontageTime));
        Assert.False(views.AnimatedCameraState.FollowingProxy);
        controller.Dispose();
        Step();
        // Three clips were loaded, two of them for choices that had been overtaken. Those must be
        // destroyed along with the one that played.
        Assert.All(loader.Clips, clip => Assert.True(clip.IsDestroyed));
    }

    /// <summary>
    /// Frames are length times rate plus one, as both ends count: 2 * 10 + 1 = 21. A rate of 0
    /// gives the same as 30. The halfway numbers are what rounding half to even makes of 15.5 and
    /// 10.5, namely 16 and 10.
    /// </summary>
    [Theory]
    // Seconds and frames a second of the clip; how many frames it has, which one is halfway, and how long each is.
    [InlineData(1, 30, 31, 16, 1 / 30f), InlineData(1, 0, 31, 16, 1 / 30f), InlineData(2, 10, 21, 10, 0.1f)]
    public void A_single_clip_goes_on_frame_by_frame(float length, float rate, int frames, int middle, float step)
    {
        var clip = Clip("single", length);
        clip.FrameRate = rate;
        clip.IsLooping = false;
        clip.Tracks.Add(ClipTrack.Vector("Hand", TrackKind.Position, (0, Vector3.Zero), (length, new(length, 0, 0))));
        var hand = new Node("Hand", animator.Node);
        var single = new SingleClipPlayable(animator, animator, clip);
        Assert.Equal((frames, Vector3.Zero), (single.FrameCount, hand.LocalPosition));
        single.SetFrame((int)MathF.Round(length / 2 / step));
        Assert.Equal(middle, single.CurrentFrameNumber());

        var (seen, isComplete) = (0, false);
        (single.OnFrame, single.OnComplete) = (_ => seen++, () => isComplete = true);
        // Goes back from the middle, where SetFrame left it, so that the whole clip is counted.
        single.Reset();
        single.PlayEveryFrame();
        // Each step moves on by one frame of the clip, whatever its rate: 21 frames that cover two
        // seconds are through within 24 steps, not 120.
        Step(frames + 3);
        Assert.True(isComplete);
        Assert.InRange(seen, frames - 1, frames + 1);
        single.Destroy();
    }

    [Fact]
    public void Whoever_stands_at_ease_does_something_else_now_and_then_unless_seen_from_close()
    {
        var controller = new AnimatorController();
        var idle = controller.AddState("Idle", Clip("idle", 1));
        // With 1 as both minimum and maximum, a variation is due after a single idle cycle.
        idle.Behaviours.Add(new CycleIdleBehavior { BaseIdleMinMaxCycles = Vector2.One });
        foreach (var name in (string[])["unified-idle-alt-1", "unified-idle-alt-2", "somersault"])
        {
            controller.Parameters.Add(new(name, ParameterKind.Trigger));
            // All three states are reached by a trigger of their own name and return when their
            // clip is over. The somersault differs in nothing but its name, so only that can keep
            // it from being chosen.
            idle.Transitions.Add(new(name) { Trigger = name, Duration = 0 });
            controller.AddState(name, Clip(name, 0.5f)).Transitions.Add(new("Idle") { ExitTime = 1, Duration = 0 });
        }
        animator.Controller = controller;
        var done = Variations(20);
        // One second of idling and half a second of variation make 1.5 seconds a turn, so 20
        // seconds have room for about 13.
        Assert.InRange(done.Count, 10, 14);
        Assert.DoesNotContain("somersault", done);
        // Never the same twice in a row.
        Assert.All(done.Zip(done.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));

        // The focus is static and would outlive this test, so its return is arranged before it is
        // changed.
        ProcessStatics.OnReset(() => CameraFocusStateMachine.ChangeState(CameraFocusState.CompleteAvatarFocus));
        CameraFocusStateMachine.ChangeState(CameraFocusState.AvatarCategoryFocus);
        // Lets a variation that has already begun run out; its names are dropped, and only the
        // five seconds after it must stay empty.
        Variations(2);
        Assert.Empty(Variations(5));

        List<string> Variations(float seconds)
        {
            var (names, last) = (new List<string>(), "Idle");
            for (var i = 0; i < seconds * FrameRate; i++)
            {
                Step();
                var now = animator.GetState()!.Value.Name;
                // Notes a name only when the state changes, so a variation that lasts many frames
                // counts once.
                if (now != last && now != "Idle") names.Add(now);
                last = now;
            }
            return names;
        }
    }

    [Fact]
    public void An_avatar_does_one_clip_until_it_may_stand_at_ease_again()
    {
        // The idle controller has to be there before None takes it away, because IdleAnimator is
        // expected to bring this very one back.
        animator.Controller = AnimatorController.Of(Clip("idle", 1));
        var swapper = new AnimatorSwapper(new(new Node("Camera").Add<AnimatedCameraState>()) { BodyAnimator = animator });
        var modes = animator.Node.Parent!.Add<MoxariAnimationController>();
        modes.SetAnimationMode(AvatarAnimationMode.None);
        Assert.Null(animator.Controller);
        modes.SetAnimationMode(AvatarAnimationMode.IdleAnimator);
        Step();
        Assert.Equal("idle", animator.GetClip()!.Name);

        swapper.SwapAnimation(Clip("wave", 2));
        Step(FrameRate);
        Assert.Equal(("wave", 0.5f), (animator.GetClip()!.Name, MathF.Round(animator.GetState()!.Value.NormalizedTime, 1)));
        swapper.RestartAnimationOnAvatar();
        // No frame is run in between, so the restart must show at once.
        Assert.Equal(0, animator.GetState()!.Value.NormalizedTime);
        // Directed leaves the swapped clip alone; only IdleAnimator puts the idle controller back
        // in its place.
        modes.SetAnimationMode(AvatarAnimationMode.Directed);
        Assert.Equal("wave", animator.GetClip()!.Name);
        modes.SetAnimationMode(AvatarAnimationMode.IdleAnimator);
        Step();
        Assert.Equal("idle", animator.GetClip()!.Name);
    }

    [Fact]
    public void All_who_ask_for_the_stages_movements_get_the_same()
    {
        LookStage.Make(Color.Black);
        ServiceManager.RegisterSelf<IAssetsService>(new AddressableAssetsService());
        Run(ServiceManager.InitializeAppAsync(
            [new Moxaris.Content.AvatarCmsInstaller(), new AnimationCmsInstaller(), new AnimationServicesInstaller()], disableAutoResolve: true));
        // Checked first, since two nulls would also count as the same.
        Assert.NotNull(ServiceManager.Get<IAnimationController>());
        Assert.Same(ServiceManager.Get<IAnimationController>(), ServiceManager.Get<IAnimationController>(this));
    }

    private static AnimationClip Clip(string name, float length) => new() { Name = name, Length = length };

    private sealed class SlowLoader : IAnimationLoader
    {
        private readonly Dictionary<string, TaskCompletionSource> waiting = [];

        public List<AnimationClip> Clips { get; } = [];

        /// <summary>
        /// The address must have been asked for already, or the lookup throws; a second call for
        /// the same request throws as well.
        /// </summary>
        public void Finish(string address) => waiting[address].SetResult();

        public async Task<Ref<AnimationClip>> LoadAnimationClip(string assetAddress)
        {
            // Each request gets a source of its own, so an address can be loaded again after it
            // was finished.
            await (waiting[assetAddress] = new()).Task;
            Clips.Add(Clip(assetAddress, 1));
            return CreateRef.FromEngineObject(Clips[^1]);
        }
    }

    private sealed class Collections : IAnimationCollectionMetadataProvider
    {
        public IReadOnlyDictionary<string, AnimationCollectionMetadata>? MetadataById => null;

        public Task<List<AnimationCollectionMetadata>> GetAllAvailableAnimationAssetsMetadataAsync() => Task.FromResult<List<AnimationCollectionMetadata>>([]);

        /// <summary>
        /// Any id is known, and the choice, the address to load and the clip's name are all the
        /// same string, which lets the tests compare just that.
        /// </summary>
        public Task<AnimationCollectionMetadata?> GetAnimationMetadata(string id) =>
            Task.FromResult<AnimationCollectionMetadata?>(new(id, null, [AnimationType.Moxari], null, id, [0], null, null, null, null, null, 0, ["false"]));
    }
}

/*
 * Checks how clips, controllers, constraints and clips played by hand move a small body of three
 * nodes, Body, Spine and Arm. The constructor builds these anew for each test and puts the
 * animator on Body, with the arm resting at height 1. Tests hand the animator a clip or a
 * controller, let time pass with StepTime or call Update directly, and then read where the arm
 * stands. MakeClip gives clips heights that are far apart, so the height alone tells which clip is
 * at work and how far it got.
 */
using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Tests.Animation;

public class AnimatorTests : EngineTest
{
    private readonly Node body, arm;
    private readonly Animator animator;

    public AnimatorTests()
    {
        body = new("Body");
        arm = new Node("Arm", new Node("Spine", body)) { LocalPosition = new(0, 1, 0) };
        animator = body.Add<Animator>();
    }

    /// <summary>
    /// The arm rises by 1 over the length of the clip: with a height of 10 and a length of 1, it
    /// stands at 10.5 after half a second.
    /// </summary>
    private static AnimationClip MakeClip(string name, float height, float length = 1, bool isLooping = true)
    {
        var clip = new AnimationClip { Name = name, Length = length, IsLooping = isLooping };
        clip.Tracks.Add(ClipTrack.Vector("Spine/Arm", TrackKind.Position, (0, new(0, height, 0)), (length, new(0, height + 1, 0))));
        return clip;
    }

    private static void StepTime(float seconds) => Moxaris.Engine.Loop.FrameLoop.Step(seconds);

    private sealed class Listener : Component
    {
        /// <summary>
        /// Counts the calls that the clip makes by the name "OnBeat"; nothing here calls that
        /// method directly.
        /// </summary>
        public int Calls { get; private set; }

        private void OnBeat() => Calls++;
    }

    [Fact]
    public void A_clip_moves_what_it_names_and_leaves_no_trace()
    {
        var clip = MakeClip("Wave", 2);
        clip.Tracks.Add(ClipTrack.Vector("Arm", TrackKind.Offset, (0, new(0, 0, 5))));
        clip.Tracks.Add(ClipTrack.Rotation("Spine", (0, Quaternion.Identity), (1, Rotation.FromEuler(0, 90, 0))));
        // The body has no Tail. Such a track has to be passed over without disturbing the others.
        clip.Tracks.Add(ClipTrack.Vector("Spine/Tail", TrackKind.Scale, (0, Vector3.Zero)));
        clip.Tracks.Add(ClipTrack.Float("", TrackKind.Parameter, "mood", (0, 0.5f)));
        var still = new AnimationClip { Name = "Still" };

        animator.Controller = AnimatorController.Of(clip);
        // Setting a controller moves nothing yet; the pose comes with the next step.
        Assert.Equal(new Vector3(0, 1, 0), arm.LocalPosition);
        StepTime(0.5f);
        Assert.Equal(45, arm.Parent!.LocalEuler.Y, 0.01);
        Assert.Equal(0.5f, animator.GetFloat("mood"));
        StepTime(0.75f);
        // Time goes on counting over the rounds of a loop, 0.5 + 0.75 = 1.25, and isn't taken back
        // to 0.25.
        Assert.Equal(1.25f, animator.GetState()!.Value.NormalizedTime, 0.0001);

        // This clip has no tracks, so whatever the last one moved has to return to its rest by
        // itself.
        animator.Controller = AnimatorController.Of(still);
        StepTime(0.1f);
        Assert.Equal(new Vector3(0, 1, 0), arm.LocalPosition);
        Assert.Equal(Quaternion.Identity, arm.Parent.LocalRotation);
    }

    [Fact]
    public void An_offset_is_added_to_wherever_the_node_stands()
    {
        var clip = new AnimationClip { Name = "Bob" };
        clip.Tracks.Add(ClipTrack.Vector("Arm", TrackKind.Offset, (0, new(0, 0.5f, 0))));
        animator.Controller = AnimatorController.Of(clip);
        StepTime(0.1f);
        StepTime(0.1f);
        // Two steps still give 1 + 0.5, not 1 + 0.5 + 0.5: the offset of the last frame is taken
        // away before the next one is added.
        Assert.Equal(new Vector3(0, 1.5f, 0), arm.LocalPosition);
        arm.LocalPosition = new(0, 3, 0);
        StepTime(0.1f);
        Assert.Equal(new Vector3(0, 3.5f, 0), arm.LocalPosition);
    }

    [Fact]
    public void States_fade_into_each_other_when_triggered_and_return_at_their_end()
    {
        var controller = new AnimatorController();
        controller.AddState("Idle", MakeClip("Idle", 0)).Transitions.Add(new("Wave") { Trigger = "wave", Duration = 0.2f });
        controller.AddState("Wave", MakeClip("Wave", 10)).Transitions.Add(new("Idle") { ExitTime = 1, Duration = 0 });
        animator.Controller = controller;
        StepTime(0.1f);
        animator.SetTrigger("wave");
        StepTime(0.1f);
        // The new state is reported as soon as the fade begins, not when it is over.
        Assert.Equal("Wave", animator.GetState()!.Value.Name);
        StepTime(0.1f);
        // About half of the fade of 0.2 is done, so the arm is roughly midway between the heights
        // near 0 and near 10.
        Assert.InRange(arm.LocalPosition.Y, 4, 6.5f);
        StepTime(0.15f);
        Assert.InRange(arm.LocalPosition.Y, 10, 11);
        // Takes Wave past its length of 1, where its exit time leads back to Idle without a fade.
        StepTime(0.9f);
        Assert.Equal("Idle", animator.GetState()!.Value.Name);
    }

    [Fact]
    public void A_state_that_is_played_by_hand_shows_at_once_with_the_replaced_clip()
    {
        var controller = new OverrideController(AnimatorController.Of(MakeClip("Idle", 0)));
        // The controller has no clip of this name, so the replacement must change nothing.
        controller.Replace("Other", MakeClip("None", -5));
        controller.Replace(controller.Clips[0].Name, MakeClip("Dance", 20, length: 2));
        animator.Controller = controller;
        // States are found by their own names. Idle keeps its name although it plays Dance, and an
        // unknown state gives false.
        Assert.False(animator.Play("Run"));
        Assert.True(animator.Play("Idle"));
        // Shows the pose without letting time pass, so the arm stands at the very beginning of
        // Dance.
        animator.Update(0);
        Assert.Equal(20, arm.LocalPosition.Y);
        Assert.Equal(("Dance", 2f), (animator.GetClip()!.Name, animator.GetClip()!.Length));
    }

    [Fact]
    public void Events_fire_once_a_round_whatever_the_frames_are()
    {
        var listener = body.Add<Listener>();
        var clip = MakeClip("Beat", 0);
        clip.Events.AddRange([new(0, "OnBeat"), new(0.5f, "OnBeat")]);
        animator.Controller = AnimatorController.Of(clip);
        // Seven steps of 0.3 make 2.1 seconds and jump over most of the event times, so an event
        // has to be noticed between two frames.
        for (var i = 0; i < 7; i++) StepTime(0.3f);
        // At 0, 0.5, 1, 1.5 and 2 seconds.
        Assert.Equal(5, listener.Calls);
    }

    [Fact]
    public void Constraints_change_the_animated_pose_without_adding_up()
    {
        var rigNode = new Node("Rig", body);
        var rig = rigNode.Add<Rig>();
        var offset = new Node("Offset", rigNode)
            .Add<OverrideTransform>(offset => (offset.Target, offset.Position, offset.Scale) = (arm, new(0, 0.25f, 0), new(1, 2, 1)));
        body.Add<RigBuilder>().Layers.Add(new(rig));
        for (var i = 0; i < 3; i++) StepTime(0.1f);
        // After three frames it is still 1 + 0.25 and a scale of 2. Adding up would have given
        // 1.75 and 8.
        Assert.Equal((1.25f, 2), (arm.LocalPosition.Y, arm.LocalScale.Y));

        animator.Controller = AnimatorController.Of(MakeClip("Idle", 5));
        animator.Play("Idle");
        animator.Update(0);
        Assert.Equal(5.25f, arm.LocalPosition.Y);
        rig.Weight = 0;
        animator.Update(0);
        Assert.Equal(5, arm.LocalPosition.Y);
        // The rig still belongs to the builder when its constraint is gone, and the next step has
        // to cope with that.
        offset.Node.DestroyImmediate();
        StepTime(0);
        Assert.Equal(5, arm.LocalPosition.Y);
    }

    [Fact]
    public void A_copy_of_a_moving_body_begins_from_the_same_rest()
    {
        var clip = new AnimationClip { Name = "Bob" };
        clip.Tracks.Add(ClipTrack.Vector("Arm", TrackKind.Offset, (0, new(0, 0.5f, 0))));
        animator.Controller = AnimatorController.Of(clip);
        var rig = new Node("Rig", body).Add<Rig>();
        new Node("Offset", rig.Node).Add<OverrideTransform>(offset => (offset.Target, offset.Position) = (arm, new(0, 0.25f, 0)));
        body.Add<RigBuilder>().Layers.Add(new(rig));
        StepTime(0.1f);
        Assert.Equal(1.75f, arm.LocalPosition.Y);

        // Taken while the arm stands at 1.75, that is 1 + 0.5 + 0.25. If the copy took this for
        // its rest, it would come to 2.5.
        var copy = body.Copy();
        StepTime(0.1f);
        Assert.Equal(1.75f, copy.Find("Arm")!.LocalPosition.Y);
        // Without clip and constraints the copy falls back to 1, while the original keeps moving.
        // Neither may reach into the other.
        copy.Get<Animator>()!.Controller = null;
        copy.Get<RigBuilder>()!.Enabled = false;
        StepTime(0.1f);
        Assert.Equal((1f, 1.75f), (copy.Find("Arm")!.LocalPosition.Y, arm.LocalPosition.Y));
    }

    [Fact]
    public void A_clip_played_by_hand_stands_where_it_is_put()
    {
        // Works without a controller. Paused at its end, the clip holds the arm at 1 however much
        // time passes.
        using var played = new PlayedClip(animator, MakeClip("Pose", 0, isLooping: false)) { IsPaused = true, Time = 1 };
        StepTime(0.5f);
        Assert.Equal(1, arm.LocalPosition.Y);
        played.Time = 0;
        // Shows the new time at once, without a step.
        played.Evaluate();
        Assert.Equal(0, arm.LocalPosition.Y);
        played.IsPaused = false;
        StepTime(2);
        Assert.True(played.IsDone);
    }

    /// <summary>
    /// A gap of 0.00001 still counts as closed, one of 0.1 does not. A curve that crosses the seam
    /// with a slope of 1 is near 0.01 after 0.01 seconds, while a cubic one that starts flat has
    /// only come to about 0.0003; the bound of 0.005 lies between them.
    /// </summary>
    [Theory]
    [InlineData(0, true), InlineData(0.00001f, true), InlineData(0.1f, false)]
    public void A_track_that_ends_as_it_begins_runs_smoothly_over_its_seam(float gap, bool isSmooth)
    {
        var track = ClipTrack.Vector("", TrackKind.Position, (0, Vector3.Zero), (1, Vector3.UnitX), (3, -Vector3.UnitX), (4, new(gap, 0, 0)));
        Assert.Equal(isSmooth, track.At(0.01f).X > 0.005f);
        Assert.Equal(isSmooth, track.At(3.99f).X < gap - 0.005f);
    }

    [Fact]
    public void Clips_come_back_from_files_and_damaged_ones_are_refused()
    {
        var clip = MakeClip("Wave", 2);
        clip.Tracks.Add(ClipTrack.Float("Body", TrackKind.BlendShape, "smile", (0, 0), (0.5f, 80)));
        clip.Events.Add(new(0.3f, "OnBeat"));
        using var file = new MemoryStream();
        ClipFile.Write(clip, file);
        file.Position = 0;
        var read = ClipFile.Read(file);
        Assert.Equal(clip.Tracks[0].At(0.3f), read.Tracks[0].At(0.3f));
        // The last key is at 0.5, so at 1 its value of 80 is held.
        Assert.Equal(("smile", 80f), (read.Tracks[1].Name, read.Tracks[1].At(1).X));
        Assert.Equal(clip.Events, read.Events);
        // Without its last 8 bytes the file must be refused as invalid data, not read in part.
        Assert.Throws<InvalidDataException>(() => ClipFile.Read(new MemoryStream(file.ToArray()[..^8])));
    }
}

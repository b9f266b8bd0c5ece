/*
 * Checks the one live look that the app shows at a time, from its making through changes of scene,
 * movement and avatar to its unloading. The tests go through the static SingleRealtimeLook, which
 * owns the view, and read the view's scene, animation and avatar controllers to see what is really
 * on the stage. What is shown and what would be saved can differ, so many tests compare both.
 * Others let tasks overlap, cut off the content or put another performer on the stage, and check
 * that the last wish wins and nothing is left behind.
 */
using System.Numerics;
using Moxaris.App.Tests.Avatar;
using Moxaris.Assets;
using Moxaris.CMS.Service.Animation;
using Moxaris.CMS.Service.Scenes;
using Moxaris.Components.Avatars;
using Moxaris.Content;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Cameras;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Resources;
using Moxaris.Looks;
using Moxaris.Models;
using Moxaris.Stage;

namespace Moxaris.App.Tests.Stage;

public class LiveLookTests : ContentTest
{
    private const string Rooftop = "scenes-0006-rooftop_skin0000";

    /// <summary>
    /// The CMS service of the constructor reads from these rows, so a test can cut it off later
    /// through IsOutOfReach.
    /// </summary>
    private readonly RowFiles rows = new();
    private readonly LooksDependencies stage;

    public LiveLookTests()
    {
        stage = LookStage.Make(Color.Black);
        LooksViewFactory.Register();
        var records = new CmsApiService(rows);
        ServiceManager.RegisterSelf<IAssetsService>(assets);
        ServiceManager.RegisterSelf<IShaderlessAssetService>(new ShaderlessAssetService(assets));
        ServiceManager.RegisterSelf<IAnimationCollectionMetadataProvider>(new AnimationCollectionsMetadataProvider(records));
        ServiceManager.RegisterSelf<ISceneRuntimeDataProvider>(new SceneRuntimeDataProviderFromCms(new SceneMetaDataProviderFromApi(records)));
    }

    [Fact]
    public void A_look_comes_alive_as_it_was_saved()
    {
        var look = new LookData(People.All[2].SerializeDefinition()) { Id = "first", SceneId = Rooftop, AnimationId = "Groove" };
        Run(SingleRealtimeLook.CreateAndEnable(look));
        // The look is set a second time although it is already there; that must neither lose
        // anything nor count as a change.
        Run(SingleRealtimeLook.SetDefinition(look));
        var view = SingleRealtimeLook.RealtimeLookView!;
        Assert.Equal(("first", Rooftop, "Groove"),
            (SingleRealtimeLook.CurrentLook.Id, SingleRealtimeLook.CurrentLook.SceneId, SingleRealtimeLook.CurrentLook.AnimationId));
        Assert.False(Run(SingleRealtimeLook.CurrentLookChanged()));
        Assert.True(SingleRealtimeLook.IsSceneAssigned() && SingleRealtimeLook.IsAnimationAssigned());
        Assert.True(view.AnimationController is { MontageTime: > 1, FrameRate: > 0, Pose: "anim-0006-groove_pose" });
        Assert.Contains(stage.SceneLightingController.Lights, light => light.IsActiveAndEnabled);
        // Lights find whom to follow.
        Assert.NotNull(view.AvatarController.Animator!.GetBone(HumanBone.Chest));
        // The camera that the clip moves is the one that shows.
        Step(90);
        Assert.True(view.AvatarController.AnimatedCamera!.Node.Position.IsNear(Camera.Main!.Node.Position));

        // What nobody knows changes nothing.
        Run(view.SetDefinition(look with { SceneId = "nowhere", AnimationId = "nothing" }));
        Assert.Equal((Rooftop, "Groove"), (view.SceneController.CurrentScene, view.AnimationController.CurrentCollection));
        Assert.Contains("Error Failed to find nowhere to load.", Reports);

        // This goes to the view itself, past SingleRealtimeLook. The look last set there still has
        // its movement, which is why CurrentLookChanged answers true below.
        Run(view.SetDefinition(look with { AnimationId = null }));
        Assert.True(SingleRealtimeLook.IsDefaultAnimationApplied());
        Assert.Equal((4, null), (view.AnimationController.MontageTime, view.AnimationController.Pose));
        Assert.True(Run(SingleRealtimeLook.CurrentLookChanged()));
    }

    [Theory]
    [InlineData("FemalePetite"), InlineData("AndrogynousTall")]
    public void People_of_all_figures_stand_above_the_words_of_videos_with_their_heads_in_view(string figure)
    {
        Run(SingleRealtimeLook.CreateAndEnable(new(People.All[2].SerializeDefinition()) { AnimationId = "Top model" }));
        var view = SingleRealtimeLook.RealtimeLookView!;
        var person = view.AvatarController.Controller;
        Run(person.BodyVariation!.SetPresetAsync(BuiltInResources.Load<MxSkelModifierPreset>(BodyPresets.PathOf(figure))!));
        var (camera, video) = (Camera.Main!, RenderTexture.Borrow(72, 128, hasDepth: true));
        person.Moxari.Renderer!.HasExactBounds = true;
        Step(60);
        // Each starts at the opposite edge, so the first measurement takes its place.
        var (lowest, highest) = (1f, 0f);
        for (var time = 0f; time < view.AnimationController.MontageTime; time += 0.5f)
        {
            // Thirty frames go with the half second of the loop.
            Step(30);
            camera.Target = video;
            var (min, max) = person.Moxari.Renderer.Bounds;
            // Measured as a share of the video's height, with 0 at the bottom. Both corners are
            // moved to the same depth, so that perspective does not favour either.
            lowest = Math.Min(lowest, camera.WorldToScreen(min with { Z = 0 }).Y / video.Height);
            highest = Math.Max(highest, camera.WorldToScreen(max with { Z = 0 }).Y / video.Height);
            camera.Target = null;
        }
        RenderTexture.Return(video);
        // The lowest point may lie 0.01 under the edge at From and 0.05 over it. The highest must
        // fill at least four fifths of Share without passing its end.
        Assert.InRange(lowest, LookFraming.From - 0.01f, LookFraming.From + 0.05f);
        Assert.InRange(highest, LookFraming.From + 0.8f * LookFraming.Share, LookFraming.From + LookFraming.Share);
    }

    [Fact]
    public void A_look_whose_scene_and_movement_are_gone_is_shown_plainly()
    {
        Run(SingleRealtimeLook.CreateAndEnable(new(People.All[0].SerializeDefinition()) { SceneId = "gone", AnimationId = "gone" }));
        var view = SingleRealtimeLook.RealtimeLookView!;
        Assert.Equal((SceneController.DefaultSceneId, ""), (view.SceneController.CurrentScene, view.AnimationController.CurrentCollection));
        // The default scene is shown, but the look keeps the ids it came with, so saving it does
        // not erase them.
        Assert.Equal(("gone", "gone"), Stored());
        // Nobody waits for them.
        Assert.True(view.IsWhole);
        Assert.Contains(stage.SceneLightingController.Lights, light => light.IsActiveAndEnabled);
        Assert.True(stage.VirtualCameraService.Node.Find("FullBodyFocusCamera")!.Get<VirtualView>()!.IsLive);
    }

    /// <summary>Saved at that moment, a draft would lose them for good.</summary>
    [Fact]
    public void A_scene_and_a_movement_that_cant_be_had_for_a_moment_stay_with_the_look()
    {
        var look = new LookData(People.All[0].SerializeDefinition()) { Id = "draft", SceneId = Rooftop, AnimationId = "Groove" };
        // Another look goes first, with a different scene and movement, so that a view exists and
        // nothing the draft needs is already in place when fetching fails.
        Run(SingleRealtimeLook.CreateAndEnable(look with { Id = "other", SceneId = SceneController.DefaultSceneId, AnimationId = "Wave" }));
        var fetch = AssetCatalogs.Fetch;
        AssetCatalogs.Fetch = _ => throw new HttpRequestException("silence");
        Run(SingleRealtimeLook.SetDefinition(look));
        Assert.Equal((Rooftop, "Groove"), Stored());
        Assert.False(Run(SingleRealtimeLook.CurrentLookChanged()));
        // A picture or video taken now would show the look without its scene and movement, so both
        // are refused.
        Assert.Throws<IOException>(() => Run(SingleRealtimeLook.RenderFullBodyThumbnailTexture()));
        Assert.Throws<IOException>(() => Run(SingleRealtimeLook.RecordScreen("half", isWatermarkActive: false)));

        // What is chosen or taken off from then on counts.
        AssetCatalogs.Fetch = fetch;
        var view = SingleRealtimeLook.RealtimeLookView!;
        // A deliberate choice replaces the ids that were kept for later. The empty movement counts
        // as a choice as well, and is stored as it is.
        Run(view.SceneController.LoadScene(SceneController.DefaultSceneId));
        Run(view.AnimationController.PlayAnimation(""));
        Assert.Equal((SceneController.DefaultSceneId, ""), Stored());
    }

    /// <summary>Saved then, the second draft would take the place of the first.</summary>
    [Fact]
    public void A_draft_that_comes_only_in_part_is_no_longer_the_one_before()
    {
        var look = new LookData(People.All[0].SerializeDefinition()) { Id = "first", SceneId = Rooftop };
        Run(SingleRealtimeLook.CreateAndEnable(look));
        // Cut off only after the first look is complete, so the second fails at its new movement.
        rows.IsOutOfReach = true;
        Assert.Throws<HttpRequestException>(() => Run(SingleRealtimeLook.SetDefinition(look with { Id = "second", AnimationId = "Groove" })));
        // The call has thrown, yet the id, scene and movement are already those of the second
        // draft. Were the id still the first, saving would overwrite the wrong draft.
        Assert.Equal("second", Run(SingleRealtimeLook.GetDefinition()).Id);
        Assert.Equal((Rooftop, "Groove"), Stored());
    }

    /// <summary>Whoever has been among the poses dresses an avatar that stands still.</summary>
    [Fact]
    public void A_draft_keeps_its_movement_while_its_avatar_stands_still()
    {
        var look = new LookData(People.All[0].SerializeDefinition()) { SceneId = Rooftop, AnimationId = "Wave" };
        Run(SingleRealtimeLook.CreateAndEnable(look));
        SingleRealtimeLook.ToggleAnimationPlayback(isLocked: true);
        Run(SingleRealtimeLook.SetDefinition(look with { AnimationId = "Groove" }));
        Assert.Equal((Rooftop, "Groove"), Stored());
        // The override controller is what plays a movement. It must be absent while playback is
        // locked, even though the stored look names Groove.
        Assert.IsNotType<OverrideController>(SingleRealtimeLook.RealtimeLookView!.AvatarController.Animator!.Controller);
    }

    [Fact]
    public void Whoever_stands_there_is_seen_from_head_to_toe()
    {
        foreach (var person in People.All)
        {
            Run(SingleRealtimeLook.Create(new(person.SerializeDefinition()) { SceneId = SceneController.DefaultSceneId }));
            Step(90);
            var bounds = SingleRealtimeLook.RealtimeLookView!.AvatarController.Controller.Moxari.Renderer!.Bounds;
            // The head belongs in the upper 30 percent of the picture and the feet in the lower
            // 30. In a picture 1000 pixels high that is 700 to 1000 and 0 to 300.
            Assert.InRange(Camera.Main!.WorldToScreen(bounds.Center with { Y = bounds.Max.Y }).Y, 0.7f * Camera.Main.PixelSize.Y, Camera.Main.PixelSize.Y);
            Assert.InRange(Camera.Main.WorldToScreen(bounds.Center with { Y = bounds.Min.Y }).Y, 0, 0.3f * Camera.Main.PixelSize.Y);
        }
    }

    /// <summary>
    /// Star jump alone is marked as a leap, which gives it wider limits for leaving the ground and
    /// for sudden changes of speed.
    /// </summary>
    [Theory]
    [InlineData("Wave"), InlineData("Groove"), InlineData("Peace"), InlineData("Hooray"), InlineData("Top model"), InlineData("Star jump", true)]
    [InlineData("Blow a kiss"), InlineData("Disco"), InlineData("Cool"), InlineData("Twirl"), InlineData("Strong"), InlineData("Air guitar")]
    public void Movements_keep_to_the_ground_and_to_the_picture_and_run_smoothly(string movement, bool isLeap = false)
    {
        const float Centimetre = 0.01f;
        Run(SingleRealtimeLook.CreateAndEnable(new(People.All[0].SerializeDefinition()) { SceneId = SceneController.DefaultSceneId, AnimationId = movement }));
        Step(45);
        var view = SingleRealtimeLook.RealtimeLookView!;
        var (animator, renderer, camera) = (view.AvatarController.Animator!, view.AvatarController.Controller.Moxari.Renderer!, Camera.Main!);
        renderer.HasExactBounds = true;
        Node[] bones = [.. ((string[])["Hips", "Head", "LeftHand", "RightHand", "LeftFoot", "RightFoot"]).Select(bone => animator.Node.Find(bone)!)];
        // Holds where each bone was in the last frame and how far it moved to get there. The ways
        // stay empty until the first frame has been stepped.
        Vector3[] places = [.. bones.Select(bone => bone.Position)], ways = [];
        // Once around, and over the seam.
        for (var frame = 0; frame < view.AnimationController.MontageTime / Clock.Delta + 10; frame++)
        {
            Step();
            Vector3[] now = [.. bones.Select(bone => bone.Position)], steps = [.. now.Zip(places, (to, from) => to - from)];
            // Compares this step with the one before, so it limits the change of speed and not the
            // speed. A hand that moves 3 cm and then 4 cm the same way differs by 1 cm and passes;
            // one that stops dead after 3 cm fails. The first frame has no earlier step to compare
            // with.
            if (frame > 0) Assert.All(steps.Zip(ways), step => Assert.InRange(Vector3.Distance(step.First, step.Second), 0, (isLeap ? 6 : 1.6f) * Centimetre));
            (places, ways) = (now, steps);
            // Smoothness is checked in each frame, ground and picture only in every sixth. The
            // places are stored before this line, so skipping does not disturb the next
            // comparison.
            if (frame % 6 != 0) continue;
            var bounds = renderer.Bounds;
            // The lowest point may sink 1.5 cm into the ground and rise 1 cm above it, or a whole
            // metre in a leap.
            Assert.InRange(bounds.Min.Y, -1.5f * Centimetre, isLeap ? 1 : Centimetre);
            foreach (var corner in (Vector3[])[bounds.Min, bounds.Max])
            {
                // Both axes are divided by the width, so X ends at 1 and Y at height divided by
                // width, which is the limit used below.
                var place = camera.WorldToScreen(corner with { Z = bounds.Center.Z }) / camera.PixelSize.X;
                Assert.InRange(place.X, 0, 1);
                Assert.InRange(place.Y, 0, camera.PixelSize.Y / camera.PixelSize.X);
            }
        }
    }

    [Fact]
    public void Of_many_looks_set_at_once_the_last_one_stays_whole()
    {
        string[] scenes = [Rooftop, "scenes-0005-meadow_skin0000", SceneController.DefaultSceneId], movements = ["Groove", "Wave", "Peace"];
        // Scenes change with each look and movements with every second one, so the pairs vary. The
        // last, i = 19, gets scene 19 % 3 = 1, the meadow, and movement 19 / 2 % 3 = 0, Groove.
        LookData[] looks = [.. Enumerable.Range(0, 20).Select(i => new LookData(People.All[i % People.All.Count].SerializeDefinition())
            { Id = $"{i}", SceneId = scenes[i % scenes.Length], AnimationId = movements[i / 2 % movements.Length] })];
        // The first two make the view.
        Run(Task.WhenAll(looks.Select((look, i) => i < 2 ? SingleRealtimeLook.CreateAndEnable(look) : SingleRealtimeLook.SetDefinition(look))));
        var (shown, last) = (SingleRealtimeLook.CurrentLook, looks[^1]);
        Assert.Equal((last.Id, last.SceneId, last.AnimationId), (shown.Id, shown.SceneId, shown.AnimationId));
        // What nobody would see is taken off.
        Assert.Subset(People.All[19 % People.All.Count].GetOutfitAsHashSet(),
            AvatarExtensions.DeserializeDefinition(shown.AvatarDefinition).GetOutfitAsHashSet());
        Assert.False(Run(SingleRealtimeLook.CurrentLookChanged()));
        // Two creations ran at once, and still there may be only one view.
        Assert.Single(Scenes.FindAll<LookRealtimeView>());
    }

    [Theory]
    [InlineData(1), InlineData(10), InlineData(40), InlineData(1, true), InlineData(3, true)]
    public void Nothing_is_left_of_a_look_that_was_unloaded_while_it_was_made(int frames, bool followsAnother = false)
    {
        // With a look already there, the unloading meets an exchange within an existing view
        // instead of a first creation.
        if (followsAnother) Run(SingleRealtimeLook.CreateAndEnable(new(People.All[1].SerializeDefinition()) { SceneId = Rooftop }));
        var making = SingleRealtimeLook.CreateAndEnable(new(People.All[0].SerializeDefinition()) { SceneId = Rooftop, AnimationId = "Groove" });
        Step(frames);
        SingleRealtimeLook.Unload();
        // Waits without Run, which would throw the cancellation here; it is read from the task
        // below.
        Until(() => making.IsCompleted);
        // A few more frames, so that anything still arriving late would be found by the checks.
        Step(3);
        Assert.True(making.IsCanceled);
        Assert.False(SingleRealtimeLook.IsValid());
        Assert.Empty(Scenes.FindAll<LookRealtimeView>());
        AssertNothingIsLeftOf(People.All[0]);
        Assert.Empty(Problems);
    }

    [Fact]
    public void Who_leaves_before_a_look_is_there_does_not_meet_it_elsewhere()
    {
        var look = new LookData(People.All[0].SerializeDefinition()) { SceneId = Rooftop };
        var other = PlainPerformer.Make("Other", Color.White);
        // The first look is made, the second one set.
        foreach (var id in (string[])["first", "second"])
        {
            var entering = SingleRealtimeLook.CreateAndEnable(look with { Id = id });
            // Leaving comes right after the start, before the look has loaded. The look must still
            // be finished under its new id, but stay hidden.
            SingleRealtimeLook.IsEnabled(false);
            other.Node.IsActive = true;
            Run(entering);
            Assert.Equal((id, true, false),
                (SingleRealtimeLook.GetLookId(), other.IsActiveAndEnabled, SingleRealtimeLook.RealtimeLookView!.LooksViewObject.IsActive));
        }
        Assert.DoesNotContain(Reports, report => report.StartsWith("Error", StringComparison.Ordinal));
    }

    [Fact]
    public void Who_comes_back_onto_the_stage_finds_it_as_they_left_it()
    {
        var look = new LookData(People.All[0].SerializeDefinition()) { Id = "mine", SceneId = Rooftop, AnimationId = "Groove" };
        Run(SingleRealtimeLook.CreateAndEnable(look));
        Step(20);
        var (view, rooftop) = (SingleRealtimeLook.RealtimeLookView!, Light());
        // Kept to tell later whether the movement that was set behind the stage has taken its
        // place.
        var dance = view.AvatarController.Animator!.Controller;

        var other = PlainPerformer.Make("Other", Color.White);
        // Activating another performer is enough to take the look off the stage; nobody calls
        // IsEnabled(false) here.
        other.Node.IsActive = true;
        Assert.False(view.LooksViewObject.IsActive);
        Assert.Single(Camera.Active, camera => camera.IsMain);
        Assert.NotEqual(rooftop, Light());
        // What the look does behind the stage changes nothing there.
        var plain = Light();
        Run(SingleRealtimeLook.SetDefinition(look with { AnimationId = "Wave" }));
        Assert.Equal(plain, Light());
        Assert.True(stage.VirtualCameraService.Node.Find("FullBodyFocusCamera")!.Get<VirtualView>()!.IsLive);

        SingleRealtimeLook.IsEnabled(true);
        Step();
        Assert.False(other.Node.IsActive);
        Assert.Equal(rooftop, Light());
        // Wave was set while the look was hidden, so it must be in place on return, with the
        // rooftop's lights unchanged.
        Assert.NotEqual(dance, view.AvatarController.Animator.Controller);
        Assert.False(Run(SingleRealtimeLook.CurrentLookChanged()));
        // What it does when nothing is asked for is no dance.
        SingleRealtimeLook.SetToDefaultAnimation();
        Assert.IsNotType<OverrideController>(view.AvatarController.Animator.Controller);

        // Without anybody, the stage costs nothing.
        SingleRealtimeLook.IsEnabled(false);
        Assert.Empty(Camera.Active);
        Assert.Empty(Moxaris.Engine.Graphics.Light.Active);

        // Puts the lit stage into one text that can be compared. Sorting makes it independent of
        // the order in which lights became active. The type needs its namespace because this local
        // function has the same short name.
        static string Light() =>
            string.Join(' ', Moxaris.Engine.Graphics.Light.Active.Select(light => $"{light.Node.Name} {light.Color}").Order()) + Atmosphere.Ground;
    }

    [Fact]
    public void Nothing_is_left_of_a_look_that_was_unloaded()
    {
        var look = new LookData(People.All[0].SerializeDefinition()) { SceneId = Rooftop, AnimationId = "Groove" };
        Run(SingleRealtimeLook.CreateAndEnable(look));
        // Shows that handles are counted at all; without it, the empty list below would prove
        // nothing.
        Assert.NotEmpty(LiveHandles.ByType);
        SingleRealtimeLook.Unload();
        Step(3);
        Assert.Empty(LiveHandles.ByType);
        Assert.False(SingleRealtimeLook.IsValid());
    }

    /// <summary>
    /// Reads what would be saved, not what is shown. The var pattern matches whatever comes, so the
    /// default is only there to complete the expression.
    /// </summary>
    private (string? Scene, string? Movement) Stored() => Run(SingleRealtimeLook.GetDefinition()) is var look ? (look.SceneId, look.AnimationId) : default;
}

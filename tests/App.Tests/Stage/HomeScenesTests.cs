/*
 * Checks the scenes around the user's own avatar: how they are built, replaced, recorded on video
 * and drawn as small pictures for the menu. The constructor makes the stage, registers the
 * services and loads one avatar, which the tests then share through the service manager. Much of
 * the checking is about overlap: builds and pictures are started without being awaited, something
 * newer or contrary is done, and only then is the first task run to its end.
 */
using System.Numerics;
using Moxaris.App.Tests.Avatar;
using Moxaris.Assets;
using Moxaris.CMS.Service.Animation;
using Moxaris.Components.Avatars;
using Moxaris.Content;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Resources;
using Moxaris.OwnAvatar;
using Moxaris.Screens;
using Moxaris.Stage;

namespace Moxaris.App.Tests.Stage;

public sealed class HomeScenesTests : ContentTest
{
    private readonly SceneTemplateRepository scenes = new();
    private readonly LooksDependencies stage;
    private readonly SceneTemplateController place;

    public HomeScenesTests()
    {
        stage = LookStage.Make(Color.Black);
        place = ServiceManager.Need<SceneTemplateController>();
        ServiceManager.RegisterSelf<IAssetsService>(assets);
        ServiceManager.RegisterSelf<IAnimationCollectionMetadataProvider>(new AnimationCollectionsMetadataProvider(new CmsApiService(new RowFiles())));
        // The avatar service is handed over by hand, so the definition loaded below comes from
        // OnePerson.
        IUserUnifiedMoxari user = ServiceManager.Make<UserUnifiedMoxari>(new OnePerson());
        ServiceManager.RegisterSelf(user);
        Run(user.LoadAsync(false));
        user.SetVisible(true);
    }

    [Fact]
    public void Of_scenes_that_are_tapped_quickly_the_last_one_stands_there_whole()
    {
        var all = scenes.GetOrderedScenesList();
        var state = new Node("Camera").Add<CameraState>();
        // Between two taps pass 0 to 3 frames. With i % 4 at zero the next build starts in the
        // same frame, so requests overlap at different stages of loading.
        for (var i = 0; i < 20; i++)
        {
            place.BuildScene(all[i % all.Count]).Forget();
            Step(i % 4);
        }
        Run(place.BuildScene(scenes.GetSceneById("Meadow")!));
        Step(5);
        var meadow = scenes.GetSceneById("Meadow")!;
        // Exactly one child may be active, so a background left over from an earlier tap fails
        // here even if the meadow is there too.
        Assert.Equal(meadow.BackgroundId, Assert.Single(place.Scene.Node.Children, child => child.IsActive).Name);
        Assert.Equal(Color.FromRgb(meadow.Mood.Key.Color), stage.SceneLightingController.Lights[1].Color);
        Assert.True(stage.PostProcessingController.Get<PostVolume>()!.Settings.Bloom);
        Assert.Equal("Groove", place.Movement.CurrentCollection);
        Assert.True(state.FollowingProxy);

        // A wish that a newer one replaced is no failure, be it for the same scene.
        var wishes = new[] { "Peach", "Confetti", "Peach" }.Select(id => place.BuildScene(scenes.GetSceneById(id)!)).ToArray();
        // The results keep the order of the wishes: both replaced builds give null, and only the
        // last one gives true.
        Assert.Equal([null, null, true], Run(Task.WhenAll(wishes)));

        // Nothing of it is left on the plain stage, nor comes late.
        var late = place.BuildScene(meadow);
        // The reset has to come while the build is still under way; awaiting the build first would
        // not show whether it arrives late.
        place.SetToDefaultValues();
        Run(late);
        Step();
        Assert.False(state.FollowingProxy || place.Scene.Node.IsActive || stage.PostProcessingController.Get<PostVolume>()!.Enabled);
        Assert.Equal(PlainStage.Lighting.SceneLights[0].Color, stage.SceneLightingController.Lights[0].Color);
    }

    [Fact]
    public void A_scene_that_cannot_be_had_leaves_the_one_before()
    {
        Run(place.BuildScene(scenes.GetSceneById("Confetti")!));
        // Fetching is broken only after Confetti has loaded, so it is the change to the living
        // room that fails.
        AssetCatalogs.Fetch = _ => throw new HttpRequestException();
        // The guard stands around the build so that its failure does not end the test before the
        // scene that remains is looked at.
        Run(CrashReporter.GuardAsync(() => place.BuildScene(scenes.GetSceneById("LivingRoom")!)));
        Assert.Equal("Confetti", place.Scene.CurrentScene);
        Assert.True(place.Scene.Background.CurrentBackground.IsAlive() && place.Scene.Node.IsActive);
    }

    [Fact]
    public void A_video_of_the_own_avatar_counts_until_the_avatar_changes()
    {
        var recorder = ServiceManager.Need<SceneRecorderController>();
        (recorder.Resolution, recorder.FramerateOverride) = ((72, 128), 5);
        SceneRecorderController.OnStartRecording!();
        Until(() => SceneRecorderController.RecordingAvailable);
        Assert.True(File.Exists(SceneRecorderController.CurrentPath));
        // Taking off the outfit changes the avatar that the video shows, so the recording must no
        // longer be on offer.
        Run(ServiceManager.Need<IUserUnifiedMoxari>().Controller!.Outfit!.UnequipAllAssetsAsync());
        Assert.False(SceneRecorderController.RecordingAvailable);
    }

    [Theory]
    [InlineData("FemalePetite"), InlineData("AndrogynousTall"), InlineData("MaleFull")]
    public void Whoever_leaps_or_throws_their_arms_up_stays_whole_in_the_middle_of_the_video(string figure)
    {
        var person = ServiceManager.Need<IUserUnifiedMoxari>().Controller!;
        Run(person.BodyVariation!.SetPresetAsync(BuiltInResources.Load<MxSkelModifierPreset>(BodyPresets.PathOf(figure))!));
        var (camera, video) = (stage.VirtualCameraService.CameraController.OutputCamera, RenderTexture.Borrow(72, 128, hasDepth: true));
        foreach (var scene in scenes.GetOrderedScenesList())
        {
            Run(place.BuildScene(scene));
            // Held for one scene only: the view is released at the end of each round, before the
            // next scene is built.
            using var view = ShareSubject.OwnAvatar.HoldView();
            // The view blends into the other.
            Step(40);
            // Both start at the opposite edge, so the first corner within the picture replaces
            // them. A corner outside still counts: at X = 1.2, most.X becomes 1.2 and fails below.
            var (least, most) = (Vector2.One, Vector2.Zero);
            for (var time = 0f; time < place.Movement.MontageTime; time += 0.1f)
            {
                // Six frames go with the 0.1 seconds of the loop, which makes 60 frames a second.
                Step(6);
                // The target is set only for measuring, so that positions and PixelSize are those
                // of the upright video, and is taken away before the next frames run.
                camera.Target = video;
                person.Moxari.Renderer!.HasExactBounds = true;
                var (min, max) = person.Moxari.Renderer.Bounds;
                // Both corners are moved to the middle depth. At their own depths, perspective
                // would enlarge the nearer one and shrink the farther one.
                var depth = (min.Z + max.Z) / 2;
                foreach (var corner in (Vector3[])[min with { Z = depth }, max with { Z = depth }])
                {
                    var seen = camera.WorldToScreen(corner).Xy() / camera.PixelSize;
                    (least, most) = (Vector2.Min(least, seen), Vector2.Max(most, seen));
                }
                camera.Target = null;
            }
            var words = $"{figure} in {scene.SceneName}: {least} to {most}";
            Assert.True(least.X > 0.01f && least.Y > 0.01f && most.X < 0.99f && most.Y < 0.99f, words);
            // Being inside is not enough; the middle of the whole movement must be near that of
            // the picture. From (0.2, 0.1) to (0.8, 0.95) the middle is (0.5, 0.525), which is off
            // by 0.025 and passes.
            Assert.True(((least + most) / 2 - new Vector2(0.5f)).Length() < 0.1f, words);
        }
        RenderTexture.Return(video);
    }

    [Fact]
    public void Pictures_for_the_menu_are_kept_until_the_avatar_may_have_changed_and_a_failure_costs_only_one()
    {
        var overlays = new AvatarOverlaysController();
        var (peach, meadow) = (scenes.GetSceneById("Peach")!, scenes.GetSceneById("Meadow")!);
        // Started but not awaited, so that the failing picture and the good one are in work
        // together.
        var failing = overlays.RenderThumbnailOverlayAsync(meadow with { ThumbnailAnimationId = "somersault" });
        var first = Run(overlays.RenderThumbnailOverlayAsync(peach));
        Assert.Null(Run(failing));
        Assert.True(first.IsAlive());
        Assert.Same(first, Run(overlays.RenderThumbnailOverlayAsync(peach)));
        var forgotten = overlays.RenderThumbnailOverlayAsync(meadow);
        // Forget comes while the meadow is still being drawn: that picture ends as null, and the
        // finished one of the peach is destroyed.
        overlays.Forget();
        Assert.Null(Run(forgotten));
        Assert.False(first.IsAlive());

        // Whoever chooses a hairstyle by now goes on without the mask that was over it.
        var person = ServiceManager.Need<IUserUnifiedMoxari>().Controller!;
        var late = overlays.RenderThumbnailOverlayAsync(meadow);
        // The reveal comes while a picture is under way. The picture has to give way, and the
        // avatar must still be revealing afterwards.
        Run(person.RevealAsync(UnifiedOutfitSubcategory.Hair));
        Assert.Null(Run(late));
        Assert.True(person.IsRevealing);
    }

    /// <summary>
    /// Hands out the same person at each load and keeps nothing of what is created or updated. The
    /// tasks are already complete, so no waiting comes from here.
    /// </summary>
    private sealed class OnePerson : IAvatarService
    {
        public Task CreateAvatarAsync(AvatarDefinition avatarDefinition) => Task.CompletedTask;

        public Task<AvatarDefinition?> GetAvatarDefinitionAsync() => Task.FromResult<AvatarDefinition?>(People.All[1]);

        public Task UpdateAvatarAsync(AvatarDefinition avatarDefinition) => Task.CompletedTask;
    }
}

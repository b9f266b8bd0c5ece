/*
 * Puts a look on the real stage and checks what is exported from it: still pictures, a profile
 * icon and videos. Each test runs inside OnStage, which builds the stage, shows the look and
 * unloads it afterwards. Videos are measured from outside by Probe, and textures left behind are
 * counted by TexturesOnCard. Several tests also check that an export puts back what it changed,
 * such as lights, camera view, capture rate and watermark.
 */
using System.Diagnostics;
using Moxaris.Components.Avatars;
using Moxaris.Components.DI;
using Moxaris.Engine.Cameras;
using Moxaris.Engine.Files;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Gallery;
using Moxaris.Looks;
using Moxaris.Refs;
using Moxaris.Screens;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Desktop.Tests;

public sealed class LookPicturesTests(StageFixture stage) : IClassFixture<StageFixture>
{
    /// <summary>
    /// The tests derive their own looks from it by "with", which makes a copy and leaves this one
    /// unchanged.
    /// </summary>
    private readonly LookData look = new(People.All[1].SerializeDefinition()) { SceneId = "scenes-0003-studio_skin0001", AnimationId = "Wave" };

    [Fact]
    public void Pictures_show_the_avatar_in_its_scene() => OnStage(look, async () =>
    {
        var (exports, view) = (ServiceManager.Need<ProfileExportManager>(), SingleRealtimeLook.RealtimeLookView!);
        // Copied before the first export, to be compared with the active lights afterwards, their
        // order included.
        Light[] lights = [.. Light.Active];
        var picture = (await exports.RenderTextures(exports.FullBodyRig, view.AvatarController, view.SceneController, isPreview: true))!;
        Assert.Equal(["fullBody_scene_RawCameraCapture_0000", "fullBody_RGBA_0000"], picture.ToTexture2DList().Select(texture => texture.Name));
        Assert.All(picture.ToTexture2DList(), texture => Assert.Equal((409, 614), (texture.Width, texture.Height)));
        // The point at 0.02 lies near the left edge and the one at 0.5 in the middle. With the
        // scene both are opaque. Without it the edge is clear and only the avatar in the middle
        // covers anything.
        Assert.Equal((1, 1), (Alpha(picture.Export, 0.02f), Alpha(picture.Export, 0.5f)));
        Assert.Equal((0, 1), (Alpha(picture.TransparentExport, 0.02f), Alpha(picture.TransparentExport, 0.5f)));
        picture.Destroy();

        using (var face = await exports.RenderIcon(view.AvatarController))
            Assert.Equal((256, 256, 1), (face.Item!.Width, face.Item.Height, Alpha(face.Item, 0.02f)));
        // The stage is as it was.
        Assert.Equal(lights, Light.Active);
        Assert.True(view.AvatarController.Controller.Moxari.Renderer!.Enabled);

        // Rounded so that an alpha of 0.97 counts as 1 and one of 0.1 as 0.
        static float Alpha(Texture texture, float x) => MathF.Round(texture.Sample(x, 0.5f).A);
    });

    [Fact]
    public void All_pictures_to_share_have_the_name_of_their_user_and_leave_nothing_behind() => OnStage(look with { SceneId = null }, async () =>
    {
        var (exports, view) = (ServiceManager.Need<ProfileExportManager>(), SingleRealtimeLook.RealtimeLookView!);
        // The first ones bring the avatar onto the card.
        (await exports.RenderProfileExports(view.AvatarController, watermark: "mira"))!.Destroy();
        // Counted after a first export, as what that one leaves loaded for the avatar is no leak.
        // The second export must not add to it.
        var held = await TexturesOnCard();
        var all = (await exports.RenderProfileExports(view.AvatarController, watermark: "mira"))!;
        Assert.Equal(["profile_RGBA_0000_bg", "profile_RGBA_0000", "fullBody_RGBA_0000_bg", "fullBody_RGBA_0000"],
            all.ToTexture2DList().Select(texture => texture.Name));
        // The name is in the lower right corner, where nothing else is.
        Assert.Contains(Enumerable.Range(600, 200), x => all.FullBodyTransparent.GetPixel(x, 40).A > 0.9f);
        all.Destroy();
        // Something of an earlier test may have gone meanwhile.
        Assert.InRange(await TexturesOnCard(), 0, held);
    });

    [Fact]
    public void The_look_that_was_to_be_shared_comes_back_after_somebody_else_has_stood_on_the_stage() => OnStage(look with { Id = "mine" }, async () =>
    {
        // Kept while "mine" is still on the stage, since the next line replaces it.
        var kept = ShareSubject.Look.Keep();
        await SingleRealtimeLook.CreateAndEnable(look with { Id = "tried on" });
        await kept.Show(CancellationToken.None);
        Assert.Equal("mine", SingleRealtimeLook.GetLookId());
    });

    [Fact]
    public void A_video_is_as_long_as_the_movement_and_has_its_rate_and_all_of_its_size() => OnStage(look, async () =>
    {
        var recorder = ServiceManager.Need<SceneRecorderController>();
        recorder.Resolution = (72, 128);
        await SingleRealtimeLook.RecordScreen("mine", isWatermarkActive: false);
        var movement = SingleRealtimeLook.RealtimeLookView!.AnimationController;
        // Any begun frame counts in full: a movement of 2.05 seconds at 30 frames a second gives
        // 61.5, so 62 frames are expected.
        Assert.Equal($"72|128|{movement.FrameRate}/1|{MathF.Ceiling(movement.MontageTime * movement.FrameRate)}", Probe(SceneRecorderController.CurrentPath));
        Assert.Equal(VideoHandler.GetPathFor("mine"), SceneRecorderController.CurrentPath);
        // A capture rate that stayed set would go on governing the clock after the video.
        Assert.Equal(0, Clock.CaptureRate);

        // Nothing is left of one that was cancelled, however early.
        var early = SingleRealtimeLook.RecordScreen("early", isWatermarkActive: false);
        // Comes before the recording is awaited, so it hits the earliest stage that a caller can
        // reach.
        recorder.CancelRecording();
        await early;
        Assert.False(VideoHandler.IsVideoAvailable("early"));
        var isMoving = true;
        recorder.Progressed += (_, _) =>
        {
            // Noted at the first progress, just before cancelling. As isMoving starts out true,
            // the test also fails if no progress is ever reported.
            isMoving = recorder.Camera.Get<CameraBrain>()!.IsBlending;
            recorder.CancelRecording();
        };
        // Whatever view the editor had, the video has one from its first picture on.
        SingleRealtimeLook.SetToDefaultAnimation();
        // Gives a change of view two frames to get going, so that a recording which didn't settle
        // the camera would be caught blending.
        await Waits.Frames(2);
        await SingleRealtimeLook.RecordScreen("cancelled", isWatermarkActive: false);
        Assert.False(isMoving);
        Assert.False(VideoHandler.IsVideoAvailable("cancelled"));
        // Looks at the folder itself and not at those below it.
        Assert.Empty(Directory.GetFiles(Folders.Data, "*.mp4"));
        // An id that would lead out of the folder has to be refused, not turned into a path.
        await Assert.ThrowsAsync<ArgumentException>(() => SingleRealtimeLook.RecordScreen("../mine", isWatermarkActive: false));

        // The name doesn't stay on the stage when a recording can't begin.
        recorder.Resolution = default;
        // A size of zero by zero makes the start fail after a name for the watermark was given,
        // which must be hidden again all the same.
        await Assert.ThrowsAnyAsync<Exception>(() => recorder.StartRecording(SingleRealtimeLook.RealtimeLookView.AnimationController, null, "mira"));
        Assert.False(ServiceManager.Need<RenderingManager>().Node.Find("Watermark")!.IsActive);
    });

    [Fact]
    public void Whoever_is_shared_stands_in_the_middle_of_the_video_whatever_place_the_screen_has_for_them() => OnStage(look with { Id = "shared" }, async () =>
    {
        var (recorder, heights) = (ServiceManager.Need<SceneRecorderController>(), new List<float>());
        recorder.Resolution = (72, 128);
        recorder.Progressed += (_, _) =>
        {
            // Measured while the recording still has the camera, so before it is cancelled.
            heights.Add(HeightOnScreen());
            recorder.CancelRecording();
        };
        // Anchored from 0.5 to 1 of the screen's height, so its middle is at 0.75. That is where
        // the avatar stands on the screen, while the video must have it at 0.5.
        var upperHalf = new Node("Upper half", Canvas.Make("Screen").Node).Add<RectTransform>();
        (upperHalf.AnchorMin, upperHalf.AnchorMax, upperHalf.SizeDelta) = (new(0, 0.5f), new(1, 1), default);
        ServiceManager.Need<VirtualCameraController<MoxarisVirtualCameraCatalog>>().SetViewportInAnimatedCameras(upperHalf);
        await ShareSubject.Look.Record();
        // Single also proves that cancelling at the first progress lets no second one follow.
        Assert.Equal(0.5f, Assert.Single(heights), 0.03f);
        await Waits.Frames(2);
        // After two frames the camera must be back at the view that the screen asked for.
        Assert.Equal(0.75f, HeightOnScreen(), 0.03f);

        float HeightOnScreen() => recorder.Camera.WorldToScreen(new(0, 0.95f, 0)).Y / VirtualScreen.Height;
    });

    /// <summary>
    /// Gives width, height, rate and number of frames with bars between them, as in
    /// "72|128|30/1|62". The frames are counted by decoding, not read from the header. The program
    /// ffprobe has to be on the path.
    /// </summary>
    private static string Probe(string video)
    {
        using var probe = Process.Start(new ProcessStartInfo("ffprobe",
            ["-v", "error", "-count_frames", "-show_entries", "stream=width,height,r_frame_rate,nb_read_frames", "-of", "compact=p=0:nk=1", video])
        { RedirectStandardOutput = true })!;
        return probe.StandardOutput.ReadToEnd().Trim();
    }

    private static async Task<int> TexturesOnCard()
    {
        // Targets that nobody has borrowed for a while are freed.
        await Waits.Frames(130);
        // Asks about each name from 1 to 20,000, as GL has no call that lists textures. Names
        // above that would be missed.
        return Enumerable.Range(1, 20_000).Count(name => Gpu.Gl.IsTexture((uint)name));
    }

    /// <summary>
    /// The stage has to exist before a look can be put on it. Unloading happens even when the test
    /// throws, so that the next test on the same fixture doesn't find this look still there.
    /// </summary>
    private void OnStage(LookData look, Func<Task> test) => stage.Run(() =>
    {
        Stage.Run(ShowAsync());

        async Task ShowAsync()
        {
            await BuiltContent.OpenStageAsync();
            LookStage.Make(StyleSheet.Dark.Background);
            await SingleRealtimeLook.CreateAndEnable(look);
            try
            {
                await test();
            }
            finally
            {
                SingleRealtimeLook.Unload();
            }
        }
    });
}

/*
 * Checks how pictures and videos leave the app: through the system's share sheet, into the gallery
 * and by way of the popup that reports on saving. Static doors to the device, ShareSheet.Current
 * and PhotoGallery.Current, are replaced by the small classes at the end, which record or dictate
 * the outcome. The popup tests first register a state manager and make a stage, then set the
 * SavingFile state, show the popup and let time pass before they read its texts. The last test
 * covers the live camera picture while a screen closes.
 */
using Moxaris.Engine.Device;
using Moxaris.Engine.Files;
using Moxaris.Engine.Video;
using Moxaris.Screens;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Screens;

public sealed class ShareTests : AppTest
{
    private readonly Sheet sheet = new();

    /// <summary>
    /// xUnit makes a new instance for each test, so each begins with an empty sheet.
    /// </summary>
    public ShareTests() => ShareSheet.Current = sheet;

    /// <summary>
    /// Both doors are static and would otherwise carry a test's replacement into the next one.
    /// </summary>
    public override void Dispose()
    {
        ShareSheet.Current = new ShareSheet();
        PhotoGallery.Current = new PhotoGallery();
        base.Dispose();
    }

    [Fact]
    public void Pictures_that_are_shared_together_have_names_of_their_own_and_may_be_destroyed_at_once()
    {
        Texture[] pictures = [new(2, 2, "a"), new(3, 3, "b")];
        var sharing = new SharingService().ExportRendersWithNativeShare(pictures);
        // The export is still under way here, so it must have taken the pixels before it first
        // gave up the thread. The widths 2 and 3 prove which picture went into which file.
        foreach (var picture in pictures) picture.Destroy();
        Assert.Equal((ShareResult.Shared, "Friends"), Run(sharing));
        Assert.Equal(["Image.png 2", "Image-2.png 3"],
            sheet.Files.Select(file => $"{Path.GetFileName(file)} {ImageCodec.DecodeNow(File.ReadAllBytes(file))!.Width}"));

        // A destroyed picture counts as a missing one: nothing is shared and exactly one report is
        // written.
        Assert.Equal(ShareResult.NotShared, Run(new SharingService().ExportRenderWithNativeShare(pictures[0])).Result);
        Assert.Equal(["Error render is null!"], Reports);
    }

    [Fact]
    public void Whoever_shares_what_cannot_be_written_is_told_so()
    {
        // A file that bears the name of the export folder makes creating the folder fail, on
        // whatever system the test runs.
        File.WriteAllText(Path.Combine(Folders.Data, "Share"), "in the way");
        Assert.Equal(ShareResult.NotShared, Run(new SharingService().ExportRenderWithNativeShare(new(2, 2))).Result);
        Assert.NotNull(Scenes.Find("PassingNotice"));
    }

    [Theory]
    [InlineData(SavingFileType.Image, "Saved")]
    // There is no look that could be recorded.
    [InlineData(SavingFileType.Video, "That didn't work")]
    public void The_screen_before_says_what_became_of_a_file_and_is_free_again(SavingFileType file, string answer)
    {
        var states = new MoxarisAppStateManager();
        ServiceManager.RegisterSelf(states);
        LookStage.Make(Color.Black);
        var screen = Canvas.Make("Screen").Node.Add<Host>();
        var popups = FilePopups.Make(new(screen.Node, StyleSheet.Dark), "Files");
        // Without the SavingFile state there is nothing to report, so the popup stays closed.
        popups.ShowFileStatePopup(screen);
        Assert.False(popups.Saving.Node.IsActive);

        states.SetState(StateNames.SavingFile, file);
        popups.ShowFileStatePopup(screen);
        // The button is locked while the file is being made, so nobody can close the popup before
        // there is an answer.
        Assert.False(popups.Saving.GotItButton.Interactable);
        Run(Waits.Seconds(2));
        Assert.Equal(answer, popups.Saving.MainText.Content);
        popups.Saving.GotItButton.PressButton();
        Run(Waits.Seconds(1));
        Assert.False(popups.Saving.Node.IsActive);
        // The state has to go with the popup, or the next visit to the screen would report the
        // same file again.
        Assert.False(states.HasState(StateNames.SavingFile));
    }

    /// <summary>
    /// A full disk shows only when recording starts, so the third row has permission and still
    /// fails. The user gets the exception's plain sentence about space.
    /// </summary>
    [Theory]
    [InlineData(GalleryPermission.Granted, false, "Saved", "Look into the folder")]
    [InlineData(GalleryPermission.Denied, false, "Not saved", "may not write to your pictures")]
    [InlineData(GalleryPermission.Granted, true, "That didn't work", "There is no space left")]
    public void A_video_says_plainly_how_it_went(GalleryPermission permission, bool isDiskFull, string title, string text)
    {
        PhotoGallery.Current = new Gallery(permission);
        var states = new MoxarisAppStateManager();
        ServiceManager.RegisterSelf(states);
        LookStage.Make(Color.Black);
        var screen = Canvas.Make("Screen").Node.Add<Host>();
        var popups = FilePopups.Make(new(screen.Node, StyleSheet.Dark), "Files", new Dancer(isDiskFull));
        states.SetState(StateNames.SavingFile, SavingFileType.Video);
        popups.ShowFileStatePopup(screen);
        Run(Waits.Seconds(1));
        Assert.Equal(title, popups.Saving.MainText.Content);
        Assert.Contains(text, popups.Saving.DescriptionText.Content);
    }

    [Fact]
    public void A_saved_video_is_a_copy_in_the_gallery_and_a_lost_one_counts_as_not_saved()
    {
        var video = Path.Combine(Folders.Data, "look.mp4");
        // The file doesn't exist yet, and a missing source gives false instead of an exception.
        Assert.False(Run(VideoHandler.SaveVideoToCameraRoll(video)));
        File.WriteAllText(video, "pictures");
        Assert.True(Run(VideoHandler.SaveVideoToCameraRoll(video)));
        var copy = Assert.Single(Directory.GetFiles(Path.Combine(Folders.Pictures, "Moxaris"), "MoxariRecording_*.mp4"));
        Assert.Equal("pictures", File.ReadAllText(copy));
        // Saving copies and doesn't move: the app's own file is still there.
        Assert.True(File.Exists(video));
    }

    [Fact]
    public void While_a_screen_goes_its_living_picture_stands_still_and_is_no_blank()
    {
        var camera = new Node("Camera").Add<Camera>();
        var area = new Area(Canvas.Make("Screen").Node, StyleSheet.Dark);
        var components = new VideoTextureRendererComponents { videoWidth = 9, videoHeight = 16 };
        area.VideoPanel("Panel", "", components);
        Assert.False(components.targetImage.Enabled);
        var picture = new VideoTextureRenderer(camera, components);
        // This lets go of the camera but leaves a texture that is still alive in the image, so the
        // closing screen doesn't turn blank. Only Dispose takes the texture away and switches the
        // image off.
        picture.CleanCamera();
        Assert.True(camera.Target == null && components.targetImage is { Enabled: true, Texture.IsDestroyed: false });
        picture.Dispose();
        Assert.True(components.targetImage is { Enabled: false, Texture: null });
    }

    /// <summary>
    /// The least that a screen needs to carry a popup. It sets its behaviour in the constructor, so
    /// the creation hook has nothing to do.
    /// </summary>
    private sealed class Host : TavrelScreen
    {
        public Host() => Behaviour = new HostBehaviour(this);

        protected override void CreateScreenBehaviour() { }

        private sealed class HostBehaviour(Host screen) : BehaviourBase(screen);
    }

    /// <summary>Its video is there already, or can't be made.</summary>
    private sealed class Dancer(bool isDiskFull) : ShareSubject
    {
        public override string Failure => "Nobody dances.";

        public override Task Show(CancellationToken visit) => Task.CompletedTask;

        public override void Hide() { }

        /// <summary>
        /// The popup for a video has no use for pictures; a call to one of these three would
        /// surface as an exception.
        /// </summary>
        public override Task<Ref<Texture>> RenderThumbnail() => throw new NotSupportedException();

        public override Task<ShareMoxariExport?> RenderFullBody() => throw new NotSupportedException();

        public override Task<ShareMoxariExport?> RenderProfile() => throw new NotSupportedException();

        /// <summary>
        /// Null means that no finished video exists, which sends the caller on to RecordStage,
        /// where the full disk is met.
        /// </summary>
        public override string? FindVideo()
        {
            if (isDiskFull) return null;
            var file = Path.Combine(Folders.Data, "dance.mp4");
            File.WriteAllText(file, "pictures");
            return file;
        }

        protected override Task RecordStage() => throw new VideoException("ffmpeg says so", "There is no space left on this device.");
    }

    private sealed class Gallery(GalleryPermission permission) : IPhotoGallery
    {
        public GalleryPermission Permission => permission;

        public GalleryPermission RequestPermission() => permission;

        public void OpenSettings() { }

        /// <summary>
        /// Reports success without calling the writer, so the video's bytes go nowhere and only the
        /// permission decides the outcome.
        /// </summary>
        public Task<string?> Save(string album, string fileName, Func<Stream, Task> write) => Task.FromResult<string?>(fileName);

        public Task<string?> PickImage(string title) => Task.FromResult<string?>(null);
    }

    private sealed class Sheet : IShareSheet
    {
        public IReadOnlyList<string> Files { get; private set; } = [];

        /// <summary>
        /// Keeps the paths for the test to read and answers at once, as if the user had picked a
        /// target.
        /// </summary>
        public Task<(ShareResult Result, string Target)> Share(IReadOnlyList<string> files, string? title)
        {
            Files = files;
            return Task.FromResult((ShareResult.Shared, "Friends"));
        }
    }
}

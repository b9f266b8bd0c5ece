/*
 * Tests what the app does with the device: importing and saving pictures, haptics, sharing,
 * opening pages and asking for notifications. The gallery is replaced by Phone, which answers as
 * the test sets it and passes saving on to a real PhotoGallery, so results can be read from the
 * folders. Gallery, browser and haptics are reached through static members, so whatever a test
 * changes there must be put back before the next one runs.
 */
using System.Diagnostics;
using Moxaris.Engine.Device;
using Moxaris.Engine.Files;
using Moxaris.UI.Widgets;
using Node = Moxaris.Engine.Objects.Node;

namespace Moxaris.App.Tests.Util;

public sealed class DeviceTests : AppTest
{
    private readonly Phone phone = new();
    private readonly ImageImportingService import = new();

    public DeviceTests() => PhotoGallery.Current = phone;

    /// <summary>
    /// The gallery is put back before the base class cleans up, because Current is static and would
    /// carry this test's phone into others.
    /// </summary>
    public override void Dispose()
    {
        PhotoGallery.Current = new PhotoGallery();
        base.Dispose();
    }

    /// <summary>A gallery whose user decides what the test says.</summary>
    private sealed class Phone : IPhotoGallery
    {
        private readonly PhotoGallery folders = new();

        public GalleryPermission Permission { get; set; } = GalleryPermission.Granted;

        public string? Picked { get; set; }

        /// <summary>
        /// The file name whose saving fails, reported by a null path as the result. While it is
        /// null, saves go through to the folders.
        /// </summary>
        public string? FailsAt { get; set; }

        public GalleryPermission RequestPermission() => Permission;

        public void OpenSettings() { }

        public Task<string?> Save(string album, string fileName, Func<Stream, Task> write) =>
            fileName == FailsAt ? Task.FromResult<string?>(null) : folders.Save(album, fileName, write);

        public Task<string?> PickImage(string title) => Task.FromResult(Picked);
    }

    /// <summary>
    /// Writes a transparent picture whose middle row holds its column number in red, lets the phone
    /// pick it and imports it. The red value shows which source column a pixel came from,
    /// unambiguous up to column 255, where the byte wraps.
    /// </summary>
    private ImageImportingStatus Import(int width, int height, bool preserveAspect = false, int largest = 5000, bool isSquare = true)
    {
        var picture = new Texture(width, height, new byte[width * height * 4]);
        for (var x = 0; x < width; x++) picture.SetPixel(x, height / 2, Color.FromBytes((byte)x, 9, 9));
        phone.Picked = Path.Combine(Folders.Data, $"{width} by {height}.png");
        File.WriteAllBytes(phone.Picked, ImageCodec.EncodePng(picture));
        return Run(import.LoadImageFromGallery(preserveAspect, largest, isSquare: isSquare));
    }

    [Fact]
    public void A_picture_can_be_had_at_the_largest_size()
    {
        var picture = new Texture(30, 64);
        var resized = ImageImportingService.ResizeImage(picture);
        // The height grows from 64 to the maximum of 4096, a factor of 64, so the width becomes 30
        // * 64 = 1920. The source texture is used up by the call and must not be used afterwards.
        Assert.Equal((1920, ImageImportingService.MaxTextureSize, false), (resized.Width, resized.Height, picture.IsAlive()));
    }

    /// <summary>
    /// The shorter side needs at least 100 pixels. A width of 4097 fails when 5000 are allowed but
    /// passes with 4096, as the picture is then made smaller. Shrunk whole to 512, the 3999 by 500
    /// picture would be only 64 high, yet it passes, so the minimum is not held against that size.
    /// </summary>
    [Theory]
    [InlineData(99, 500, 5000, ImageImportingStatus.ImageTooSmall)]
    [InlineData(100, 100, 5000, ImageImportingStatus.Success)]
    [InlineData(4097, 200, 5000, ImageImportingStatus.ImageTooBig)]
    [InlineData(4097, 200, 4096, ImageImportingStatus.Success)]
    [InlineData(3999, 500, 512, ImageImportingStatus.Success)]
    public void An_imported_picture_has_a_fitting_size(int width, int height, int largest, ImageImportingStatus expected)
    {
        Assert.Equal(expected, Import(width, height, largest: largest));
        Assert.Equal(expected == ImageImportingStatus.Success, import.LastLoadedImage != null);
    }

    [Fact]
    public void An_imported_picture_becomes_a_square_unless_it_is_to_keep_its_shape()
    {
        Import(300, 200);
        var cropped = import.LastLoadedImage!;
        // Cropping 300 to 200 takes 50 columns off each side, so the first pixel of the middle row
        // has red 50.
        Assert.Equal((200, 200, Color.FromBytes(50, 9, 9)), (cropped.Width, cropped.Height, cropped.GetPixel(0, 100)));
        Assert.Equal("300 by 200", import.LastLoadedImageName);

        Import(300, 200, preserveAspect: true);
        var padded = import.LastLoadedImage!;
        // Keeping the shape adds 50 clear rows above and below, which moves the middle row from
        // 100 to 150 and leaves the corner transparent.
        Assert.Equal((300, Color.FromBytes(0, 9, 9), 0), (padded.Width, padded.GetPixel(0, 150), padded.GetPixel(0, 0).A));
        // The service owns the last picture and destroys it when a new one is loaded, so callers
        // must not hold on to it.
        Assert.False(cropped.IsAlive());

        Import(300, 200, isSquare: false);
        Assert.Equal((300, 200, true), (import.LastLoadedImage!.Width, import.LastLoadedImage.Height, import.LastLoadedImage.IsAlive()));
    }

    [Theory]
    [InlineData("folder", ImageImportingStatus.Folder)]
    [InlineData("gone", ImageImportingStatus.Gone)]
    [InlineData("pipe", ImageImportingStatus.OutOfReach)]
    [InlineData("text", ImageImportingStatus.Error)]
    public void What_is_no_picture_is_called_what_it_is(string kind, ImageImportingStatus expected)
    {
        phone.Picked = Path.Combine(Folders.Data, kind);
        if (kind == "folder") Directory.CreateDirectory(phone.Picked);
        // Opening a named pipe that nobody writes to blocks, which stands for a file that cannot
        // be reached. The mkfifo command exists only on Unix-like systems.
        if (kind == "pipe") Process.Start("mkfifo", [phone.Picked]).WaitForExit();
        if (kind == "text") File.WriteAllText(phone.Picked, "no picture");
        // Only the pipe is meant to run out of time; the long limit keeps a slow machine from
        // changing the other results.
        var patience = TimeSpan.FromSeconds(kind == "pipe" ? 0.1 : 15);
        Assert.Equal(expected, Run(new ImageImportingService { Patience = patience }.LoadImageFromGallery(false, 500)));
    }

    [Theory]
    [InlineData("mp4", "000000186674797069736f6d0000020069736f6d6d703432")]
    [InlineData("mpg", "000001ba44000400")]
    public void A_film_is_no_picture_and_not_read_whole(string kind, string start)
    {
        phone.Picked = Path.Combine(Folders.Data, "film." + kind);
        using (var film = File.Create(phone.Picked))
        {
            film.Write(Convert.FromHexString(start));
            // Sets the length without writing the content, so the file counts as 900 MB at little
            // cost.
            film.SetLength(900_000_000);
        }
        var before = GC.GetTotalAllocatedBytes();
        Assert.Equal(ImageImportingStatus.Error, Run(import.LoadImageFromGallery(false, 500)));
        // The counter adds up allocations on all threads and does not fall when memory is
        // collected, so reading the film whole would show here.
        Assert.InRange(GC.GetTotalAllocatedBytes() - before, 0, 100_000_000);
    }

    [Fact]
    public void Who_changes_their_mind_keeps_the_picture_also_after_a_failure()
    {
        phone.Picked = Path.Combine(Folders.Data, "text.png");
        File.WriteAllText(phone.Picked, "no picture");
        Assert.Equal(ImageImportingStatus.Error, Run(import.LoadImageFromGallery(false, 500)));
        // The failure is reported exactly once, with the path.
        Assert.Equal("Error Couldn't load texture from " + phone.Picked, Assert.Single(Reports));

        Import(200, 200);
        phone.Picked = null;
        // Picking nothing gives EmptyPath and leaves the picture from the import before in place.
        Assert.Equal(ImageImportingStatus.EmptyPath, Run(import.LoadImageFromGallery(false, 500)));
        Assert.True(import.LastLoadedImage.IsAlive());

        phone.Permission = GalleryPermission.ShouldAsk;
        // Nothing is picked here either, so this result shows that permission is checked before
        // the picker is asked.
        Assert.Equal(ImageImportingStatus.RequiresPermission, Run(import.LoadImageFromGallery(false, 500)));
    }

    [Fact]
    public void Pictures_are_saved_until_one_fails_and_never_over_another()
    {
        Texture Named(string name) => new(2, 2, name);
        Assert.True(Run(MobileGalleryManager.SaveImagesToGallery([Named("../look"), Named("../look")])));
        // The given name replaces those of the textures, so x and y become two files with the same
        // base name.
        Assert.True(Run(MobileGalleryManager.SaveImagesToGallery([Named("x"), Named("y")], "Look by mia")));
        // Saving stops at b: the list below has a, but not c.
        phone.FailsAt = "b.png";
        Assert.False(Run(MobileGalleryManager.SaveImagesToGallery([Named("a"), Named("b"), Named("c")])));
        phone.Permission = GalleryPermission.Denied;
        Assert.False(Run(MobileGalleryManager.SaveImageToGallery(Named("d"))));

        // The slash is taken out of "../look", which keeps the file inside the album, and a name
        // already in use gets a number. Ordinal order puts the space of " 2" before the dot.
        Assert.Equal(["..look 2.png", "..look.png", "Look by mia 2.png", "Look by mia.png", "a.png"],
            Directory.GetFiles(Path.Combine(Folders.Pictures, "Moxaris")).Select(file => Path.GetFileName(file)).Order(StringComparer.Ordinal));
    }

    [Fact]
    public void Pictures_are_saved_as_they_were_also_when_their_screen_is_left_at_once()
    {
        Texture[] pictures = [.. "ab".Select(name => new Texture(1, 1, $"{name}"))];
        foreach (var picture in pictures) picture.SetPixel(0, 0, Color.White);
        var saving = MobileGalleryManager.SaveImagesToGallery(pictures);
        // The textures are destroyed while saving may still be running, so their pixels must have
        // been taken before the call returned.
        foreach (var picture in pictures) picture.Destroy();
        Assert.True(Run(saving));
        Assert.All(Directory.GetFiles(Path.Combine(Folders.Pictures, "Moxaris")),
            file => Assert.Equal(Color.White, ImageCodec.DecodeNow(File.ReadAllBytes(file))!.GetPixel(0, 0)));
    }

    [Fact]
    public void Overlapping_saves_each_get_their_own_answer()
    {
        phone.FailsAt = "b.png";
        // WhenAll gives the answers in the order of the tasks, so the failure of b must not show
        // up in the answer for a.
        Assert.Equal([true, false], Run(Task.WhenAll(new[] { "a", "b" }.Select(name => MobileGalleryManager.SaveImageToGallery(new(2, 2, name))))));
    }

    [Fact]
    public void Events_are_felt_as_the_profile_says()
    {
        var felt = new List<string>();
        Haptics.Played += felt.Add;
        new Node("Haptics").Add<HapticsController>();
        Step();
        var controller = ServiceManager.Need<HapticsController>(this);
        controller.FireHapticsEvent(HapticsEvent.NavBarButton);
        controller.Profile = new() { _eventMappings = [new(HapticsEvent.NavBarButton, HapticsType.Light)] };
        // Setting null keeps the profile that was there: the next event is still felt as Light,
        // not as Default.
        controller.Profile = null;
        controller.FireHapticsEvent(HapticsEvent.NavBarButton);
        controller.Profile = new() { HapticsEnabled = false };
        controller.FireHapticsEvent(HapticsEvent.NavBarButton);
        // Removing works because two delegates for the same method of the same list are equal. The
        // event is static and would otherwise keep calling this list.
        Haptics.Played -= felt.Add;

        // Three events were fired but two felt: the first without a profile, the second as mapped,
        // the third not at all because the profile turns haptics off.
        Assert.Equal(["Default", "Light"], felt);
        // This switch is static too, so it is turned on again for later tests.
        Haptics.IsOn = true;
    }

    [Theory]
    [InlineData("Answer1", ShareResult.Shared, "Other app")]
    [InlineData("Answer2", ShareResult.NotShared, "")]
    [InlineData("Close", ShareResult.NotShared, "")]
    public void The_share_sheet_tells_what_became_of_the_files(string button, ShareResult result, string target)
    {
        var opened = new List<Uri>();
        var before = Browser.Opener;
        // Records the page and claims success, so no real program is started.
        Browser.Opener = page =>
        {
            opened.Add(page);
            return Task.FromResult(true);
        };
        var file = Path.Combine(Folders.Data, "a picture.png");
        File.WriteAllBytes(file, ImageCodec.EncodePng(new(4, 4)));

        var sharing = new ShareSheet().Share([file]);
        // The sheet needs some frames to appear before its buttons can be found by name.
        Step(30);
        Press(button);

        Assert.Equal((result, target), Run(sharing));
        // Only the answer that shares opens the file; the second answer and closing both end with
        // nothing opened.
        Assert.Equal(result == ShareResult.Shared ? [new Uri(file)] : [], opened);
        Browser.Opener = before;
    }

    [Fact]
    public void A_page_that_no_browser_shows_is_told()
    {
        var (opener, refused, told) = (Browser.Opener, Browser.Refused, new List<Uri>());
        (Browser.Opener, Browser.Refused) = (_ => throw new InvalidOperationException("There is no browser."), told.Add);
        // The opener throws, but Open must not pass that on; it hands the page to Refused.
        Browser.Open("https://moxaris.test/privacy");
        (Browser.Opener, Browser.Refused) = (opener, refused);
        Assert.Equal("/privacy", Assert.Single(told).AbsolutePath);
    }

    [Fact]
    public void Notifications_are_asked_for_until_they_are_granted()
    {
        var permission = new PushPermission();
        // The refusal comes first to show that it is not remembered: the second request asks
        // again.
        foreach (var (button, isGranted) in new[] { ("Answer2", false), ("Answer1", true) })
        {
            var asking = permission.Request();
            Step(30);
            Press(button);
            Assert.Equal(isGranted, Run(asking));
            Step();
        }
        // Once granted, a request is complete at once and no question has to be answered.
        Assert.True(permission.Request().IsCompleted);
    }

    /// <summary>
    /// Raises the click event directly, without a pointer, so neither the button's place nor its
    /// animation matters. The node must exist and carry one of the two button types.
    /// </summary>
    private static void Press(string button)
    {
        var node = Scenes.Find(button)!;
        (node.Get<OutlineButton>()?.onClick ?? node.Get<MoxarisButton>()!.onClick).Invoke();
    }
}

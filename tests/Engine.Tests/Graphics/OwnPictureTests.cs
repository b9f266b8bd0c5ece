using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Video;

namespace Moxaris.Engine.Tests.Graphics;

public sealed class OwnPictureTests
{
    /// <summary>Of blue and red above yellow and green, taken with the camera on its side.</summary>
    private static byte[] Photo(string name)
    {
        using var file = typeof(OwnPictureTests).Assembly.GetManifestResourceStream(name)!;
        using var bytes = new MemoryStream();
        file.CopyTo(bytes);
        return bytes.ToArray();
    }

    [Theory]
    [InlineData("notes.jpg")]
    [InlineData("notes.heic")]
    [InlineData("whole.avif")]
    // Four tiles, which reach beyond the picture, a small picture for lists, and the colours of Display P3.
    [InlineData("tiles.heic")]
    public async Task A_photo_is_whole_and_upright_and_has_its_colors(string name)
    {
        var picture = (await OwnPicture.DecodeAsync(Photo(name), 120))!;
        Assert.Equal((80, 120), (picture.Width, picture.Height));
        foreach (var (x, y, color) in new[]
        {
            (20, 90, Color.FromBytes(60, 80, 200)), (60, 90, Color.FromBytes(200, 60, 60)),
            (20, 30, Color.FromBytes(220, 200, 60)), (60, 30, Color.FromBytes(60, 180, 60)),
        })
        {
            var found = picture.GetPixel(x, y);
            Assert.All([found.R - color.R, found.G - color.G, found.B - color.B], difference => Assert.InRange(difference * 255, -6, 6));
        }
    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(30, true)]
    [InlineData(420, false)]
    public async Task A_photo_may_lack_its_last_bytes_but_not_most_of_them(int missing, bool isTaken)
    {
        var photo = Photo("notes.jpg")[..^missing];
        Assert.Null(ImageCodec.DecodeNow(photo));
        Assert.Equal(isTaken, await OwnPicture.DecodeAsync(photo, 120) != null);
    }

    [Fact]
    public async Task A_photo_that_needs_ffmpeg_is_none_without_it()
    {
        Ffmpeg.Program = "ffmpeg-that-nobody-has";
        try
        {
            Assert.Null(await OwnPicture.DecodeAsync(Photo("whole.avif"), 120));
        }
        finally
        {
            Ffmpeg.Program = "ffmpeg";
        }
    }
}

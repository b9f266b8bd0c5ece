/*
 * Runs FeedPicture.Of on textures painted pixel by pixel and reads single pixels of the result, so
 * no image files are needed. One test checks the proportions, person and background of a tall
 * look, the other that tiny and extreme shapes keep their colour.
 */
using Moxaris.SocialFeeds;

namespace Moxaris.App.Tests.Screens.Feed;

public sealed class FeedPictureTests
{
    [Fact]
    public async Task A_look_fills_the_screen_without_an_edge_or_a_second_person()
    {
        const int Width = 409, Height = 614;
        var (floor, wall, person) = (Color.FromRgb(0x408040), Color.FromRgb(0xE0C0A0), Color.FromRgb(0xFF0000));
        var look = new Texture(Width, Height);
        // The person is 119 pixels wide and fills rows 53 to 561, which makes 509. Behind it the
        // green rises by only 0.25 over 614 rows.
        for (var y = 0; y < Height; y++)
            for (var x = 0; x < Width; x++)
                look.SetPixel(x, y, Math.Abs(x - Width / 2) < 60 && y is > 52 and < 562 ? person : Color.Lerp(floor, wall, (float)y / Height));

        var picture = await FeedPicture.Of(look);

        Assert.Equal((float)VirtualScreen.Height / VirtualScreen.Width, (float)picture.Height / picture.Width, 0.02f);
        var reds = Enumerable.Range(0, picture.Height).Where(y => picture.GetPixel(picture.Width / 2, y) == person).ToArray();
        // The full count in one unbroken run means that the person was neither stretched in height
        // nor repeated above or below.
        Assert.Equal(509, reds.Length);
        Assert.Equal(508, reds[^1] - reds[0]);
        // Column 5 shows background only. Its painted green changes by about 0.0004 a row, so 0.02
        // allows for rounding but not for a seam.
        for (var y = 1; y < picture.Height; y++)
            Assert.True(Math.Abs(picture.GetPixel(5, y).G - picture.GetPixel(5, y - 1).G) < 0.02f, $"There is an edge at {y}.");
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(1, 300)]
    [InlineData(300, 1)]
    public async Task Strangers_may_send_pictures_of_any_shape(int width, int height)
    {
        var color = Color.FromRgb(0x408040);
        var look = new Texture(width, height);
        for (var i = 0; i < width * height; i++) look.SetPixel(i % width, i / width, color);
        var picture = await FeedPicture.Of(look);
        Assert.All(Enumerable.Range(0, picture.Width * picture.Height), i => Assert.Equal(color, picture.GetPixel(i % picture.Width, i / picture.Width)));
    }
}

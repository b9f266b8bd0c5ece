using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.Engine.Tests.Graphics;

public class ImageCodecTests
{
    /// <summary>Its 4.3 billion bytes are 65,536 in 32 bits.</summary>
    private const string Png65537X16384 =
        "iVBORw0KGgoAAAANSUhEUgABAAEAAEAAAQAAAAAjnBOXAAAAH0lEQVR42u3BAQkAAAACoP6frh2BmgIAAAAAAAAA/wbXhOLR4VOKYQAAAABJRU5ErkJggg==";

    [Fact]
    public void A_small_file_takes_no_gigabytes_whatever_size_it_claims()
    {
        var bytes = Convert.FromBase64String(Png65537X16384);

        Assert.Null(ImageCodec.DecodeNow(bytes));
        Assert.Null(ImageCodec.Open(bytes));
    }

    [Theory]
    [InlineData(150)]
    [InlineData(100)]
    [InlineData(33)]
    public async Task A_picture_for_a_small_place_is_scaled_down_with_its_colours(int side)
    {
        var picture = new Texture(300, 600);
        // Red that covers half on the left, and nothing on the right, whose colour is green all the same.
        for (var y = 0; y < 600; y++)
            for (var x = 0; x < 300; x++) picture.SetPixel(x, y, x < 150 ? Color.FromBytes(255, 0, 0, 128) : Color.FromBytes(0, 255, 0, 0));
        var small = (await ImageCodec.DecodeAsync(ImageCodec.EncodePng(picture), largestSide: side))!;
        Assert.Equal((side / 2, side), (small.Width, small.Height));
        Assert.Equal(Color.FromBytes(255, 0, 0, 128), small.GetPixel(3, 3));
        Assert.Equal(0, small.GetPixel(small.Width - 3, 3).A);
        Assert.InRange(small.GetPixel(small.Width / 2, 3).G, 0, 0.02f);
    }

    [Fact]
    public async Task A_picture_that_is_cut_off_is_none()
    {
        var picture = new Texture(200, 200);
        foreach (var bytes in (byte[][])[ImageCodec.EncodePng(picture), await ImageCodec.EncodeJpegAsync(picture)])
        {
            Assert.NotNull(ImageCodec.DecodeNow(bytes));
            Assert.Null(ImageCodec.DecodeNow(bytes[..^(bytes.Length / 4)]));
        }
    }
}

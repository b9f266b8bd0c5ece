using Moxaris.Engine.Graphics;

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

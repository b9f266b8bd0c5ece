/*
 * Checks that ImageCodec and OwnPicture decode and scale pictures properly, and give null for
 * those that are too large or cut off. Most pictures come from the codec's own encoders.
 * BlackOnWhite writes a PNG by hand, with Checksum for its chunks, so that one of 72 million
 * pixels needs no texture of that size.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;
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
        // The longer side becomes the wanted one and the other is rounded down: 300 by 600 with a
        // side of 33 gives 16 by 33.
        Assert.Equal((side / 2, side), (small.Width, small.Height));
        Assert.Equal(Color.FromBytes(255, 0, 0, 128), small.GetPixel(3, 3));
        Assert.Equal(0, small.GetPixel(small.Width - 3, 3).A);
        // Where both halves meet, colors have to be weighted by their alpha. For a side of 150,
        // the middle column 37 covers the columns 148 to 151 of the picture, and a plain average
        // would make it half green.
        Assert.InRange(small.GetPixel(small.Width / 2, 3).G, 0, 0.02f);
    }

    [Fact]
    public async Task A_drawing_of_ones_own_may_have_more_pixels_than_there_is_room_for()
    {
        var bytes = BlackOnWhite(9000, 8000);
        // Refused for its 9000 by 8000 pixels, though at one bit each they are only 9 MB.
        Assert.Null(ImageCodec.DecodeNow(bytes));
        var small = (await OwnPicture.DecodeAsync(bytes, 90))!;
        Assert.Equal((90, 80), (small.Width, small.Height));
        // The lowest quarter is 20 of the 80 rows. Rows 19 and 20 lie at the edge, where scaling
        // may mix black and white.
        foreach (var y in Enumerable.Range(0, 80).Except([19, 20])) Assert.Equal(y < 20 ? Color.Black : Color.White, small.GetPixel(45, y));

        Assert.Null(await OwnPicture.DecodeAsync(bytes[..^(bytes.Length / 4)], 90));
    }

    [Fact]
    public async Task A_picture_that_is_cut_off_is_none()
    {
        var picture = new Texture(200, 200);
        foreach (var bytes in (byte[][])[ImageCodec.EncodePng(picture), await ImageCodec.EncodeJpegAsync(picture)])
        {
            // Shows that the whole file can be read, so the null below is due to the cut.
            Assert.NotNull(ImageCodec.DecodeNow(bytes));
            Assert.Null(ImageCodec.DecodeNow(bytes[..^(bytes.Length / 4)]));
        }
    }

    /// <summary>A picture of one bit a pixel, whose lowest quarter is black.</summary>
    private static byte[] BlackOnWhite(int width, int height)
    {
        // The signature that each PNG starts with.
        List<byte> all = [137, 80, 78, 71, 13, 10, 26, 10];
        var (header, rows) = (new byte[13], new MemoryStream());
        BinaryPrimitives.WriteInt32BigEndian(header, width);
        BinaryPrimitives.WriteInt32BigEndian(header.AsSpan(4), height);
        // One bit a pixel. The zeros after it mean grey values without a palette, and rows in
        // plain order.
        header[8] = 1;
        using (var packer = new ZLibStream(rows, CompressionLevel.Fastest, leaveOpen: true))
            for (var y = 0; y < height; y++)
            {
                // The first byte of a row names its filter, 0 for none. The pixels take width / 8
                // bytes, so the width has to be a multiple of 8.
                var row = new byte[1 + width / 8];
                // A PNG starts with its top row, so white comes first: rows 0 to 5999 of 8000.
                if (y < height * 3 / 4) row.AsSpan(1).Fill(255);
                packer.Write(row);
            }
        foreach (var (name, content) in new[] { ("IHDR", header), ("IDAT", rows.ToArray()), ("IEND", []) })
        {
            byte[] part = [.. Encoding.ASCII.GetBytes(name), .. content];
            var numbers = new byte[8];
            // The length counts the content alone, while the checksum covers the name too. The
            // length goes before the part and the checksum after it.
            BinaryPrimitives.WriteInt32BigEndian(numbers, content.Length);
            BinaryPrimitives.WriteUInt32BigEndian(numbers.AsSpan(4), Checksum(part));
            all.AddRange([.. numbers[..4], .. part, .. numbers[4..]]);
        }
        return [.. all];
    }

    /// <summary>
    /// The CRC-32 that PNG asks for, bit by bit. The shift binds more tightly than the ^, so the
    /// constant is mixed in after it.
    /// </summary>
    private static uint Checksum(byte[] bytes)
    {
        var sum = uint.MaxValue;
        foreach (var value in bytes)
        {
            sum ^= value;
            for (var bit = 0; bit < 8; bit++) sum = (sum & 1) != 0 ? sum >> 1 ^ 0xEDB88320 : sum >> 1;
        }
        return ~sum;
    }
}

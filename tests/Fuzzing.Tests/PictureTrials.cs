/*
 * Feeds damaged pictures to the size readers and decoders, which may give nothing but must not
 * throw. The good pictures are drawn or spelled out once and shared by the trials, while the phone
 * photo comes from an embedded resource. Damaged PNG data gets its check sums corrected before it
 * is read.
 */
using System.Buffers.Binary;
using Moxaris.Engine.Graphics;
using SkiaSharp;

namespace Moxaris.Fuzzing.Tests;

public class PictureTrials
{
    private static readonly byte[][] Good = [.. MakeAll()];

    [Fact]
    public Task A_damaged_picture_gives_a_texture_or_nothing() => Trials.Run(damage =>
    {
        // The damage is done to a new array, so correcting sums in place leaves the shared
        // pictures as they are.
        var bytes = damage.In(damage.Choose(Good));
        // Damage may have hit the first bytes as well; then the sums stay as they are.
        if (bytes is [0x89, (byte)'P', ..]) CorrectSums(bytes);
        ImageCodec.ReadSize(new MemoryStream(bytes));
        _ = ImageCodec.DecodeNow(bytes);
        var small = ImageCodec.DecodeAsync(bytes, largestSide: 9).Result;
        if (small != null) Assert.InRange(Math.Max(small.Width, small.Height), 1, 9);
    });

    [Fact]
    public Task A_damaged_photo_of_a_phone_has_a_size_or_none()
    {
        using var photo = new MemoryStream();
        typeof(PictureTrials).Assembly.GetManifestResourceStream("tiles.heic")!.CopyTo(photo);
        return Trials.Run(damage => _ = OwnPicture.ReadSize(damage.In(photo.ToArray())));
    }

    private static IEnumerable<byte[]> MakeAll()
    {
        using var picture = new SKBitmap(40, 24);
        using (var canvas = new SKCanvas(picture))
        {
            canvas.Clear(SKColors.Teal);
            canvas.DrawCircle(20, 12, 9, new() { Color = SKColors.Orange.WithAlpha(120), IsAntialias = true });
        }
        foreach (var format in new[] { SKEncodedImageFormat.Png, SKEncodedImageFormat.Jpeg, SKEncodedImageFormat.Webp })
            yield return picture.Encode(format, 90).ToArray();
        // A camera that was held upright.
        byte[] turned = [0xff, 0xe1, 0, 34, .. "Exif\0\0MM\0*\0\0\0\u0008\0\u0001"u8, 1, 0x12, 0, 3, 0, 0, 0, 1, 0, 6, 0, 0, 0, 0, 0, 0];
        var photo = picture.Encode(SKEncodedImageFormat.Jpeg, 90).ToArray();
        // The segment goes right behind the two bytes that start a JPEG. Its length of 34 counts
        // the two length bytes and the 32 after them.
        yield return [.. photo[..2], .. turned, .. photo[2..]];
        yield return Convert.FromHexString("47494638396102000200800000ff000000ff002c00000000020002000002038c0d05003b");
        yield return Convert.FromHexString("424d46000000000000003600000028000000020000000200000001001800000000001000000000000000000000000000000000000000"
            + "ff0000ff000000000000ff0000ff0000");
    }

    /// <summary>Wrong check sums would end the reading before it comes to the fault.</summary>
    private static void CorrectSums(byte[] png)
    {
        // Chunks begin after the 8-byte signature, each with 4 bytes of length, 4 of type, the
        // data and 4 of sum. A length of 13 at 8 puts the sum at 29, taken over bytes 12 to 28,
        // and the next chunk at 33.
        for (var at = 8; at + 12 <= png.Length;)
        {
            var length = BinaryPrimitives.ReadUInt32BigEndian(png.AsSpan(at));
            // A damaged length may point past the end; without this the slices below would throw.
            if (length > png.Length - at - 12) return;
            var end = at + 8 + (int)length;
            BinaryPrimitives.WriteUInt32BigEndian(png.AsSpan(end), Sum(png.AsSpan((at + 4)..end)));
            at = end + 4;
        }
    }

    /// <summary>
    /// The CRC-32 that PNG uses, worked out bit by bit without a table.
    /// </summary>
    private static uint Sum(ReadOnlySpan<byte> bytes)
    {
        var sum = uint.MaxValue;
        foreach (var value in bytes)
        {
            sum ^= value;
            for (var bit = 0; bit < 8; bit++) sum = (sum & 1) != 0 ? sum >> 1 ^ 0xedb88320 : sum >> 1;
        }
        return ~sum;
    }
}

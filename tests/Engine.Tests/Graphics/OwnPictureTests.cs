/*
 * Checks that OwnPicture reads photos of several formats upright and in their colors, forgives a
 * few missing bytes, and gives null for what it can't or won't read. Real photos are resources of
 * the test assembly, which Photo loads. Repeating builds the hostile ones out of nested boxes,
 * with Box, Many and Number for the bytes. Ffmpeg.Program is shared by the whole process, so the
 * test that changes it has to put it back.
 */
using System.Buffers.Binary;
using System.Diagnostics;
using System.Text;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Video;

namespace Moxaris.Engine.Tests.Graphics;

public sealed class OwnPictureTests
{
    /// <summary>Of blue and red above yellow and green, taken with the camera on its side.</summary>
    private static byte[] Photo(string name)
    {
        // Null if the assembly has no resource of that name, and then CopyTo throws.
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
        // The middles of the four quarters. Rows count from the bottom, so y = 90 is in the upper
        // half.
        foreach (var (x, y, color) in new[]
        {
            (20, 90, Color.FromBytes(60, 80, 200)), (60, 90, Color.FromBytes(200, 60, 60)),
            (20, 30, Color.FromBytes(220, 200, 60)), (60, 30, Color.FromBytes(60, 180, 60)),
        })
        {
            var found = picture.GetPixel(x, y);
            // Lossy formats shift colors a little, so each channel may be off by 6 of 255.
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
        // The strict decoder refuses the photo even with 2 bytes missing, so it is OwnPicture that
        // makes the allowance.
        Assert.Null(ImageCodec.DecodeNow(photo));
        Assert.Equal(isTaken, await OwnPicture.DecodeAsync(photo, 120) != null);
    }

    [Fact]
    public async Task A_photo_that_needs_ffmpeg_is_none_without_it()
    {
        // No program of this name can be started, just as on a machine without ffmpeg.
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

    /// <summary>A hostile photo can name a large part of itself again and again, with a few bytes each time.</summary>
    [Theory]
    [InlineData(1, ushort.MaxValue, 1, 50_000)]
    [InlineData(5_000, 5_000, 1, 50_000)]
    [InlineData(1, 1, 20_000, 50_000)]
    [InlineData(20_000, 1, ushort.MaxValue, 0)]
    public void A_photo_that_repeats_itself_without_end_is_none(int tiles, int mentions, int parts, int partLength)
    {
        // Followed to the letter, the cases would read one tile of 50,000 bytes 65,535 times (3.3
        // GB), 5,000 tiles over the same bytes (250 MB), one tile of 20,000 parts (1 GB), and
        // 20,000 tiles with 65,535 empty parts each (1.3 billion parts).
        var photo = Repeating(tiles, mentions, parts, partLength);
        // Measured from here on, so that the cost of building the photo doesn't count.
        var (before, watch) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.StartNew());
        Assert.Null(OwnPicture.ReadSize(photo));
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 50_000_000);
        Assert.InRange(watch.Elapsed.TotalSeconds, 0, 1);
    }

    /// <param name="mentions">How often the picture names its tiles, in turns.</param>
    /// <param name="parts">Of each tile. All of them are the first bytes of the file.</param>
    private static byte[] Repeating(int tiles, int mentions, int parts, int partLength)
    {
        // A part is an offset of 0 and a length, four bytes each. Without a length it takes no
        // bytes at all, and the sizes of these fields in "iloc" are then 0 to match.
        byte[] none = new byte[4], part = partLength > 0 ? [.. none, .. Number(partLength, 4)] : [];
        // Item 0 is the grid and the main picture; the tiles are the items from 1 on. "iinf" gives
        // their types, "iloc" the places of their bytes, and "dimg" the tiles of the grid. The
        // grid's own four bytes lie in "idat". With 5,000 tiles, i = 0 names item 1 and i = 4,999
        // item 5,000; with a single tile each mention names item 1.
        return
        [
            .. Box("ftyp", "heic"u8.ToArray(), none, "mif1"u8.ToArray()),
            .. Box("meta", none,
                Box("pitm", none, Number(0, 2)),
                Box("iinf", none, Number(tiles + 1, 2), Box("infe", [2, 0, 0, 0], none, "grid"u8.ToArray()),
                    Many(tiles, i => Box("infe", [2, 0, 0, 0], Number(i + 1, 2), Number(0, 2), "av01"u8.ToArray()))),
                Box("idat", [0, 0, 255, 255]),
                Box("iloc", [1, 0, 0, 0], [(byte)(partLength > 0 ? 0x44 : 0), 0], Number(tiles + 1, 2),
                    Number(0, 2), Number(1, 2), Number(0, 2), Number(1, 2), partLength > 0 ? [.. none, .. Number(4, 4)] : [],
                    Many(tiles, i => [.. Number(i + 1, 2), .. none, .. Number(parts, 2), .. Many(parts, _ => part)])),
                Box("iprp", Box("ipco", Box("ispe", none, Number(100, 4), Number(100, 4))), Box("ipma", none, Number(1, 4), [0, 0, 1, 1])),
                Box("iref", none, Box("dimg", Number(0, 2), Number(mentions, 2), Many(mentions, i => Number(i % tiles + 1, 2))))),
            .. new byte[partLength],
        ];
    }

    private static byte[] Box(string name, params ReadOnlySpan<byte[]> parts)
    {
        var content = parts.ToArray().SelectMany(part => part).ToArray();
        // The length includes itself and the name, so "idat" with its 4 bytes of content says 12.
        return [.. Number(content.Length + 8, 4), .. Encoding.ASCII.GetBytes(name), .. content];
    }

    private static byte[] Many(int count, Func<int, byte[]> make) => [.. Enumerable.Range(0, count).SelectMany(make)];

    private static byte[] Number(long number, int size)
    {
        var bytes = new byte[8];
        BinaryPrimitives.WriteInt64BigEndian(bytes, number);
        // The last bytes are the low ones: Number(258, 2) gives 1, 2. Higher bytes of a number too
        // large for its size are dropped silently.
        return bytes[^size..];
    }
}

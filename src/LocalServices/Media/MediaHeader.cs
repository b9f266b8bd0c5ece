/*
 * Decides from the bytes of a stream whether it is a PNG, JPEG or MP4 within the limits. Check
 * asks PictureSize first, and only when that finds no picture does CheckVideo walk the boxes of an
 * MP4. Limits that are exceeded raise a Refusal with its reason, whereas running past the data
 * raises EndOfStreamException or ArgumentException, which Check turns into one refusal for damaged
 * files. The stream must be seekable and stand at its start, and it is left at another position.
 */
using System.Buffers.Binary;
using System.Text;
using Moxaris.Limits;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Media;

/// <summary>What a file says about itself. Its name could say anything.</summary>
internal static class MediaHeader
{
    /// <summary>
    /// A box head is four bytes of length and four of name. The index is read into memory, so at
    /// most 8 &lt;&lt; 20 = 8,388,608 bytes of it are taken; a box that reaches past the cut fails
    /// when it is sliced.
    /// </summary>
    private const int HeadLength = 8, LongestIndex = 8 << 20;

    /// <summary>Objects are pictures and videos that every app can show.</summary>
    /// <exception cref="Refusal">It is something else, or too large.</exception>
    public static void Check(Stream file, int mostPixels = Most.PicturePixels)
    {
        try
        {
            // The side is tested first, so the product is only computed for sides within the limit
            // and can't overflow. A width or height of 0 gives a product below 1 and is refused as
            // well.
            if (PictureSize(file) is not var (width, height)) CheckVideo(file);
            else if (Math.Max(width, height) > Most.PictureSide || width * height < 1 || width * height > mostPixels)
                throw Refusal.Unreadable($"A picture of {width} x {height} is too large");
        }
        catch (Exception error) when (error is EndOfStreamException or ArgumentException)
        {
            throw Refusal.Unreadable("The file is damaged");
        }
    }

    private static (long Width, long Height)? PictureSize(Stream file)
    {
        // In a PNG, 8 bytes of signature, 4 of length and 4 of chunk name precede the width at 16
        // and the height at 20. A shorter file is no error here, so that anything that isn't a
        // picture still reaches the video check.
        Span<byte> start = stackalloc byte[24];
        file.ReadAtLeast(start, start.Length, throwOnEndOfStream: false);
        if (start.StartsWith((ReadOnlySpan<byte>)[0x89, .. "PNG\r\n\x1a\n"u8]))
            return (BinaryPrimitives.ReadUInt32BigEndian(start[16..]), BinaryPrimitives.ReadUInt32BigEndian(start[20..]));
        return start.StartsWith((ReadOnlySpan<byte>)[0xFF, 0xD8]) ? JpegSize(file) : null;
    }

    /// <summary>Segments begin with 0xFF, their kind and their length. Those of one group of kinds tell the size.</summary>
    private static (long Width, long Height) JpegSize(Stream file)
    {
        Span<byte> segment = stackalloc byte[9];
        // The length counts its own two bytes but not the two of the marker, and nine bytes are
        // already read. A segment at 2 with length 16 leaves the position at 11; adding 2 + 16 - 9
        // gives 20, where the next one starts. Even a length of 0 moves on by two bytes, so the
        // loop ends at the latest when ReadExactly runs out of data.
        for (file.Position = 2; ; file.Position += 2 + BinaryPrimitives.ReadUInt16BigEndian(segment[2..]) - segment.Length)
        {
            file.ReadExactly(segment);
            if (segment[0] != 0xFF) throw new EndOfStreamException();
            // 0xC4, 0xC8 and 0xCC lie in the range but aren't frame headers. The height is stored
            // before the width, hence 7 and then 5.
            if (segment[1] is >= 0xC0 and <= 0xCF and not (0xC4 or 0xC8 or 0xCC))
                return (BinaryPrimitives.ReadUInt16BigEndian(segment[7..]), BinaryPrimitives.ReadUInt16BigEndian(segment[5..]));
        }
    }

    /// <summary>An MP4 file is made of boxes: a length, a name and the content, which may be boxes again.</summary>
    private static void CheckVideo(Stream file)
    {
        var hasPictures = false;
        foreach (var track in Boxes(Index(file)).Where(box => box.Name == "trak"))
        {
            var media = Find(track.Content, "mdia");
            // Tracks of other kinds, such as sound, are skipped, but each track with pictures must
            // pass.
            if (Name(Find(media, "hdlr"), 8) != "vide") continue;
            var samples = Find(Find(media, "minf"), "stbl");
            // Width and height are two bytes each, read as one number: 0x050002D0 is 1280 x 720.
            var size = Number(Find(samples, "stsd"), 40);
            var (width, height) = (size >> 16, size & 0xFFFF);
            if (Math.Max(width, height) > Most.VideoSide) throw Refusal.Unreadable($"A video of {width} x {height} is too large");
            // The times are twice as long in the second version.
            var times = Find(media, "mdhd");
            // Unit is the number of ticks in a second and length the duration in ticks. In the
            // second version the duration takes eight bytes from 24, and 28 is its lower half.
            var (unit, length) = times.Span[0] == 0 ? (Number(times, 12), Number(times, 16)) : (Number(times, 20), Number(times, 28));
            // At 1000 ticks a second, a length of 10000 allows ten times the rate plus one. That
            // one lets a track of length 0 have a picture, and Math.Max avoids dividing by zero.
            if (Number(Find(samples, "stsz"), 8) > 1 + Most.VideoRate * length / Math.Max(unit, 1))
                throw Refusal.Unreadable($"A video may have {Most.VideoRate} pictures a second");
            hasPictures = true;
        }
        if (!hasPictures) throw Refusal.Unreadable("The video has no pictures");
    }

    /// <summary>The box that describes the tracks.</summary>
    private static ReadOnlyMemory<byte> Index(Stream file)
    {
        var head = new byte[HeadLength];
        for (file.Position = 0; ;)
        {
            // Only the first box must be "ftyp", so a foreign format gets its own message instead
            // of being called damaged.
            var isFirst = file.Position == 0;
            var isWhole = file.ReadAtLeast(head, HeadLength, throwOnEndOfStream: false) == HeadLength;
            if (isFirst && !(isWhole && Name(head, 4) == "ftyp")) throw Refusal.Unreadable("This is no PNG, JPEG or MP4 file");
            // The stored length includes the head, so values below 8, among them the special 0 and
            // 1, become negative and count as damage. Skipping past the end shows up as an
            // incomplete head in the next round.
            var length = Number(head, 0) - HeadLength;
            if (!isWhole || length < 0) throw new EndOfStreamException();
            if (Name(head, 4) != "moov")
            {
                file.Position += length;
                continue;
            }
            var index = new byte[Math.Min(length, LongestIndex)];
            file.ReadExactly(index);
            return index;
        }
    }

    /// <summary>
    /// A length below 8 or beyond the content makes the slice throw, so each round advances by at
    /// least a head. This runs lazily, and the exception surfaces in the caller's loop, still
    /// inside Check.
    /// </summary>
    private static IEnumerable<(string Name, ReadOnlyMemory<byte> Content)> Boxes(ReadOnlyMemory<byte> content)
    {
        while (content.Length >= HeadLength)
        {
            var length = (int)Number(content, 0);
            yield return (Name(content, 4), content[HeadLength..length]);
            content = content[length..];
        }
    }

    /// <summary>
    /// The default tuple has a null name, so a missing box ends as a damaged file.
    /// </summary>
    private static ReadOnlyMemory<byte> Find(ReadOnlyMemory<byte> content, string name) =>
        Boxes(content).FirstOrDefault(box => box.Name == name) is (not null, var found) ? found : throw new EndOfStreamException();

    private static long Number(ReadOnlyMemory<byte> content, int at) => BinaryPrimitives.ReadUInt32BigEndian(content.Span[at..]);

    private static string Name(ReadOnlyMemory<byte> content, int at) => Encoding.Latin1.GetString(content.Span.Slice(at, 4));
}

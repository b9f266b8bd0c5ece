using System.Text;
using SkiaSharp;

namespace Moxaris.Engine.Graphics;

/// <summary>
/// The picture of a HEIC or AVIF file, as phones make them. It is compressed like a frame of a video, or cut into tiles of which each is one.
/// So it can be decoded wherever such videos can, also where nothing knows the file itself.
/// </summary>
/// <param name="Width">Before it is set upright.</param>
/// <param name="Columns">Of tiles; the last ones may reach beyond the picture.</param>
/// <param name="Format">Of the video, as ffmpeg calls it.</param>
/// <param name="Video">A frame for each tile, row by row.</param>
internal sealed record HeifPicture(
    int Width, int Height, int Columns, int Rows, string Format, byte[] Video, SKEncodedOrigin Origin, byte[]? ColorProfile);

/// <summary>Such a file is a list of items, and of what is known of each.</summary>
internal sealed class HeifFile
{
    // By quarter turns to the left. The second row is turned over from top to bottom after that, the third from side to side.
    private static readonly SKEncodedOrigin[] origins =
    [
        SKEncodedOrigin.TopLeft, SKEncodedOrigin.LeftBottom, SKEncodedOrigin.BottomRight, SKEncodedOrigin.RightTop,
        SKEncodedOrigin.BottomLeft, SKEncodedOrigin.LeftTop, SKEncodedOrigin.TopRight, SKEncodedOrigin.RightBottom,
        SKEncodedOrigin.TopRight, SKEncodedOrigin.RightBottom, SKEncodedOrigin.BottomLeft, SKEncodedOrigin.LeftTop,
    ];

    // Tiles that look alike may share what they are made of, which isn't much.
    private const int LeastRoom = 1_000_000;

    private static readonly string[] brands = ["mif1", "heic", "heix", "avif"];

    private readonly Dictionary<long, Item> items = [];

    // What is copied out of the file: once into items, and once into the video. A hostile one names its parts again and again.
    private long room;

    private HeifFile(byte[] file)
    {
        room = LeastRoom + 2L * file.Length;
        var parts = Boxes(Boxes(file).First(box => box.Name == "meta").Content[4..]).ToLookup(part => part.Name, part => part.Content);
        ReadKinds(new(parts["iinf"].First()));
        ReadPlaces(new(parts["iloc"].First()), file, parts["idat"].FirstOrDefault());
        ReadProperties([.. Boxes(parts["iprp"].First())]);
        foreach (var references in parts["iref"]) ReadTiles(new(references));
        var primary = new Reader(parts["pitm"].First());
        Picture = Describe(items[primary.Number(primary.Version() == 0 ? 2 : 4)]);
    }

    private HeifPicture Picture { get; }

    /// <summary>Its first bytes tell. Films begin alike, but name other brands.</summary>
    public static bool IsOne(Stream file)
    {
        var start = new byte[128];
        var text = Encoding.Latin1.GetString(start, 0, file.ReadAtLeast(start, start.Length, throwOnEndOfStream: false));
        return text.IndexOf("ftyp", StringComparison.Ordinal) == 4 && brands.Any(text.Contains);
    }

    /// <summary>Null when it is no such file, or a damaged one.</summary>
    public static HeifPicture? Read(byte[] file)
    {
        if (!IsOne(new MemoryStream(file))) return null;
        try
        {
            return new HeifFile(file).Picture;
        }
        catch (Exception exception) when (exception is ArgumentOutOfRangeException or InvalidOperationException or KeyNotFoundException)
        {
            // It names what it doesn't have.
            return null;
        }
    }

    private static IEnumerable<(string Name, ReadOnlyMemory<byte> Content)> Boxes(ReadOnlyMemory<byte> content)
    {
        for (var reader = new Reader(content); reader.Rest > 0;)
        {
            var (length, name) = (reader.Number(4), reader.Name());
            yield return (name, reader.Take(length switch { 0 => reader.Rest, 1 => reader.Number(8) - 16, _ => length - 8 }));
        }
    }

    private void ReadKinds(Reader list)
    {
        list.Take(list.Version() == 0 ? 2 : 4);
        foreach (var (_, content) in Boxes(list.Take(list.Rest)))
        {
            var entry = new Reader(content);
            var id = entry.Number(entry.Version() == 2 ? 2 : 4);
            entry.Take(2);
            items[id] = new() { Kind = entry.Name() };
        }
    }

    private void ReadPlaces(Reader list, ReadOnlyMemory<byte> file, ReadOnlyMemory<byte> inside)
    {
        var version = list.Version();
        var sizes = (int)list.Number(2);
        var (ofOffset, ofLength, ofStart, ofIndex) = (sizes >> 12, sizes >> 8 & 15, sizes >> 4 & 15, version == 0 ? 0 : sizes & 15);
        for (var left = list.Number(version == 2 ? 4 : 2); left > 0; left--)
        {
            var item = items[list.Number(version == 2 ? 4 : 2)];
            var source = version > 0 && (list.Number(2) & 15) == 1 ? inside : file;
            list.Take(2);
            var (start, content) = (list.Number(ofStart), new MemoryStream());
            for (var places = new Reader(list.Take(list.Number(2) * (ofIndex + ofOffset + ofLength))); places.Rest > 0;)
            {
                places.Take(ofIndex);
                var part = new Reader(source);
                part.Take(start + places.Number(ofOffset));
                Copy(part.Take(places.Number(ofLength)).Span, content);
            }
            item.Content = content.ToArray();
        }
    }

    private void Copy(ReadOnlySpan<byte> part, MemoryStream target)
    {
        room -= part.Length;
        if (room < 0) throw new InvalidOperationException("It repeats itself.");
        target.Write(part);
    }

    private void ReadProperties((string Name, ReadOnlyMemory<byte> Content)[] parts)
    {
        var all = Boxes(parts.First(part => part.Name == "ipco").Content).ToArray();
        foreach (var (_, content) in parts.Where(part => part.Name == "ipma"))
        {
            var list = new Reader(content);
            var head = list.Number(4);
            for (var left = list.Number(4); left > 0; left--)
            {
                var item = items[list.Number(head >> 24 == 0 ? 2 : 4)];
                for (var count = list.Number(1); count > 0; count--)
                {
                    // The first bit says whether one must know it to show the picture.
                    var place = (head & 1) == 0 ? list.Number(1) & 0x7F : list.Number(2) & 0x7FFF;
                    if (place > 0) item.Properties.Add(all.ElementAt((int)place - 1));
                }
            }
        }
    }

    private void ReadTiles(Reader list)
    {
        var size = list.Version() == 0 ? 2 : 4;
        foreach (var (_, content) in Boxes(list.Take(list.Rest)).Where(reference => reference.Name == "dimg"))
        {
            var reference = new Reader(content);
            var whole = items[reference.Number(size)];
            for (var left = reference.Number(2); left > 0; left--) whole.Tiles.Add(items[reference.Number(size)]);
        }
    }

    private HeifPicture Describe(Item picture)
    {
        var (columns, rows, tiles) = (1, 1, new List<Item> { picture });
        if (picture.Kind == "grid")
        {
            var grid = new Reader(picture.Content);
            grid.Take(2);
            (rows, columns) = ((int)grid.Number(1) + 1, (int)grid.Number(1) + 1);
            tiles = [.. picture.Tiles.Take(rows * columns)];
        }
        var format = tiles[0].Kind switch { "hvc1" => "hevc", "av01" => "obu", _ => throw new KeyNotFoundException("No known video.") };
        var video = new MemoryStream();
        foreach (var tile in tiles)
        {
            if (format == "hevc") WriteHevc(tile, video);
            else WriteAv1(tile, video);
        }
        var size = new Reader(picture.Find("ispe"));
        size.Version();
        return new((int)size.Number(4), (int)size.Number(4), columns, rows, format, video.ToArray(), OriginOf(picture),
            picture.ColorProfile ?? tiles[0].ColorProfile);
    }

    private SKEncodedOrigin OriginOf(Item picture)
    {
        var (turns, mirror) = (picture.Find("irot"), picture.Find("imir"));
        if (!turns.IsEmpty || !mirror.IsEmpty)
            return origins[(turns.IsEmpty ? 0 : turns.Span[0] & 3) + (mirror.IsEmpty ? 0 : 4 + 4 * (mirror.Span[0] & 1))];
        // Some programs leave it to the camera's notes, as in a JPEG.
        return items.Values.FirstOrDefault(item => item.Kind == "Exif") is { } notes ? OriginIn(new(notes.Content)) : SKEncodedOrigin.TopLeft;
    }

    private static SKEncodedOrigin OriginIn(Reader notes)
    {
        const int Orientation = 0x112, EntryLength = 12;
        notes.Take(notes.Number(4));
        var content = notes.Take(notes.Rest);
        var entries = Number(4, 4) + 2;
        for (var left = Number(entries - 2, 2); left > 0; left--, entries += EntryLength)
            if (Number(entries, 2) == Orientation && (SKEncodedOrigin)Number(entries + 8, 2) is var origin && Enum.IsDefined(origin)) return origin;
        return SKEncodedOrigin.TopLeft;

        // The first letter says which end numbers begin with.
        int Number(int at, int size)
        {
            var parts = content.Slice(at, size).ToArray();
            if (content.Span[0] == 'I') Array.Reverse(parts);
            return (int)new Reader(parts).Number(size);
        }
    }

    /// <summary>What begins with its length here does so with a mark in a video.</summary>
    private void WriteHevc(Item tile, MemoryStream video)
    {
        var settings = new Reader(tile.VideoSettings);
        settings.Take(21);
        var sizeOfLength = (int)(settings.Number(1) & 3) + 1;
        for (var kinds = settings.Number(1); kinds > 0; kinds--)
        {
            settings.Take(1);
            for (var left = settings.Number(2); left > 0; left--) Write(settings.Take(settings.Number(2)));
        }
        for (var frame = new Reader(tile.Content); frame.Rest > 0;) Write(frame.Take(frame.Number(sizeOfLength)));

        void Write(ReadOnlyMemory<byte> unit)
        {
            Copy([0, 0, 0, 1], video);
            Copy(unit.Span, video);
        }
    }

    /// <summary>In a video, a mark of two bytes stands before each frame.</summary>
    private void WriteAv1(Item tile, MemoryStream video)
    {
        Copy([0x12, 0], video);
        Copy(tile.Content.Span, video);
    }

    private sealed class Item
    {
        private ReadOnlyMemory<byte>? videoSettings;

        public required string Kind { get; init; }

        public ReadOnlyMemory<byte> Content { get; set; }

        public List<Item> Tiles { get; } = [];

        public List<(string Name, ReadOnlyMemory<byte> Content)> Properties { get; } = [];

        /// <summary>Looked up once, as a picture may name the same tile many times.</summary>
        public ReadOnlyMemory<byte> VideoSettings => videoSettings ??= Find("hvcC");

        public byte[]? ColorProfile => Properties.Where(property => property.Name == "colr" && !property.Content.Span.StartsWith("nclx"u8))
            .Select(property => property.Content[4..].ToArray()).FirstOrDefault();

        /// <summary>Empty when it has no such property.</summary>
        public ReadOnlyMemory<byte> Find(string name) => Properties.Find(property => property.Name == name).Content;
    }

    /// <summary>Numbers begin with their largest part.</summary>
    private sealed class Reader(ReadOnlyMemory<byte> content)
    {
        public long Rest => content.Length;

        public ReadOnlyMemory<byte> Take(long count)
        {
            var taken = content[..(int)Math.Min(count, int.MaxValue)];
            content = content[taken.Length..];
            return taken;
        }

        public long Number(int size)
        {
            var number = 0L;
            foreach (var part in Take(size).Span) number = number << 8 | part;
            return number;
        }

        public string Name() => Encoding.Latin1.GetString(Take(4).Span);

        /// <summary>What many boxes begin with.</summary>
        public int Version() => (int)(Number(4) >> 24);
    }
}

using System.Buffers.Binary;
using System.Text;
using System.Text.Unicode;
using Microsoft.Win32.SafeHandles;

namespace Moxaris.LocalServices.Storage;

/// <summary>
/// A SQLite file, read page by page (https://sqlite.org/fileformat2.html). SQLite itself gives up on all that it would reach through a
/// damaged page; here only what stood on that page is missing.
/// </summary>
internal sealed class DatabasePages : IDisposable
{
    private const int PageSize = 4096, FileHeader = 100, FirstFree = 32;

    /// <summary>What the first byte of a page says. Forks lead to further pages; those of indexes hold entries, too.</summary>
    private const byte TableFork = 5, TableLeaf = 13, IndexFork = 2, IndexLeaf = 10;

    private static readonly int[] numberLengths = [0, 1, 2, 3, 4, 6, 8];

    private readonly SafeFileHandle file;
    private readonly SafeFileHandle? log;
    private readonly int count;

    /// <summary>Where the newer state of a page begins in the log.</summary>
    private readonly Dictionary<int, long> logged = [];

    private readonly Dictionary<int, int[]> below = [];
    private readonly HashSet<int> tops = [];


    public DatabasePages(string path)
    {
        // One that is gone is as good as an empty one.
        file = File.OpenHandle(path, FileMode.OpenOrCreate, FileAccess.Read, FileShare.ReadWrite);
        count = (int)(RandomAccess.GetLength(file) / PageSize);
        if (File.Exists(path + "-wal"))
        {
            log = File.OpenHandle(path + "-wal", FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            count = ReadLog(log) ?? count;
        }
        var free = FreePages();
        for (var number = 1; number <= count; number++)
        {
            var page = Read(number);
            if (page.Kind == 0 || free.Contains(number)) continue;
            tops.Add(number);
            if (page.Kind is TableFork or IndexFork) below[number] = [.. page.Below()];
        }
        tops.ExceptWith(below.Values.SelectMany(pages => pages));
    }

    /// <summary>Pages to which no other leads: the first ones of tables and indexes, and those below a damaged page.</summary>
    public IReadOnlySet<int> Tops => tops;

    /// <summary>The pages of a table or an index, from its first one.</summary>
    public Tree Find(int root, bool isIndex)
    {
        var (forks, leaf) = isIndex ? (IndexFork, IndexLeaf) : (TableFork, TableLeaf);
        var tree = new Tree([], false);
        var seen = new HashSet<int>();
        var next = new Stack<int>([root]);
        while (next.TryPop(out var number))
        {
            if (!seen.Add(number)) continue;
            var kind = number >= 1 && number <= count ? Read(number).Kind : 0;
            if (kind == leaf || kind == forks) tree.Pages.Add(number);
            else tree = tree with { IsTorn = true };
            if (kind == forks) foreach (var page in below.GetValueOrDefault(number, [])) next.Push(page);
        }
        return tree;
    }

    /// <summary>All of a table; without values where they can't be read. An entry of an index ends with the id of its row.</summary>
    public IEnumerable<(long Id, object?[]? Values)> Rows(Tree tree)
    {
        foreach (var number in tree.Pages)
        {
            var page = Read(number);
            if (page.Kind == TableFork) continue;
            for (var cell = 0; cell < page.Cells; cell++) yield return TryRow(page, cell);
        }
    }

    /// <summary>Rows of a table, or entries of an index.</summary>
    public int Count(Tree tree) => tree.Pages.Select(Read).Where(page => page.Kind != TableFork).Sum(page => page.Cells);

    public void Dispose()
    {
        file.Dispose();
        log?.Dispose();
    }

    /// <summary>Gives the number of pages after the last whole transaction.</summary>
    private int? ReadLog(SafeFileHandle log)
    {
        const int Header = 32, FrameHeader = 24, Mark = 8;
        var head = new byte[Header];
        RandomAccess.Read(log, head, 0);
        var (frame, begun, length) = (new byte[FrameHeader], new Dictionary<int, long>(), (int?)null);
        for (long at = Header; at + FrameHeader + PageSize <= RandomAccess.GetLength(log); at += FrameHeader + PageSize)
        {
            RandomAccess.Read(log, frame, at);
            // What comes after it is of an earlier time.
            if (!frame.AsSpan(8, Mark).SequenceEqual(head.AsSpan(16, Mark))) break;
            begun[BinaryPrimitives.ReadInt32BigEndian(frame)] = at + FrameHeader;
            var end = BinaryPrimitives.ReadInt32BigEndian(frame.AsSpan(4));
            if (end == 0) continue;
            foreach (var (number, place) in begun) logged[number] = place;
            begun.Clear();
            length = end;
        }
        return length;
    }

    private HashSet<int> FreePages()
    {
        var free = new HashSet<int>();
        var list = BinaryPrimitives.ReadInt32BigEndian(Bytes(1).AsSpan(FirstFree));
        while (list > 0 && list <= count && free.Add(list))
        {
            var bytes = Bytes(list);
            var length = Math.Clamp(BinaryPrimitives.ReadInt32BigEndian(bytes.AsSpan(4)), 0, PageSize / 4 - 2);
            for (var i = 0; i < length; i++) free.Add(BinaryPrimitives.ReadInt32BigEndian(bytes.AsSpan(8 + 4 * i)));
            list = BinaryPrimitives.ReadInt32BigEndian(bytes);
        }
        return free;
    }

    private (long, object?[]?) TryRow(Page page, int cell)
    {
        try
        {
            return Row(page, cell);
        }
        catch (Exception error) when (error is ArgumentException or InvalidDataException or IndexOutOfRangeException or OverflowException)
        {
            return default;
        }
    }

    private (long, object?[]) Row(Page page, int cell)
    {
        var at = page.Cell(cell);
        if (page.Kind == IndexFork) at += 4;
        var length = checked((int)Number(page.Bytes, ref at));
        var id = page.Kind == TableLeaf ? Number(page.Bytes, ref at) : 0;
        // What is too long for the page goes on elsewhere.
        var most = page.Kind == TableLeaf ? PageSize - 35 : (PageSize - 12) * 64 / 255 - 23;
        var least = (PageSize - 12) * 32 / 255 - 23;
        var here = least + (length - least) % (PageSize - 4);
        if (length <= most) here = length;
        else if (here > most) here = least;
        if (length > (long)count * PageSize) throw new InvalidDataException();
        var record = new byte[length];
        page.Bytes.AsSpan(at, here).CopyTo(record);
        for (var next = length > here ? BinaryPrimitives.ReadInt32BigEndian(page.Bytes.AsSpan(at + here)) : 0; here < length;)
        {
            if (next < 1 || next > count) throw new InvalidDataException();
            var bytes = Bytes(next);
            var part = Math.Min(PageSize - 4, length - here);
            bytes.AsSpan(4, part).CopyTo(record.AsSpan(here));
            here += part;
            next = BinaryPrimitives.ReadInt32BigEndian(bytes);
        }
        return (id, Values(record));
    }

    private static object?[] Values(byte[] record)
    {
        var (type, values) = (0, new List<object?>());
        var at = checked((int)Number(record, ref type));
        for (var end = at; type < end;)
        {
            var kind = Number(record, ref type);
            var length = kind switch { <= 6 => numberLengths[kind], 7 => 8, < 12 => 0, _ => checked((int)((kind - 12) / 2)) };
            var bytes = record.AsSpan(at, length);
            at += length;
            values.Add(kind switch
            {
                0 => null,
                <= 6 => Whole(bytes),
                7 => BinaryPrimitives.ReadDoubleBigEndian(bytes),
                8 => 0L,
                9 => 1L,
                < 12 => throw new InvalidDataException(),
                _ when kind % 2 == 0 => bytes.ToArray(),
                // A part of the text may have been on a damaged page.
                _ when bytes.Contains((byte)0) || !Utf8.IsValid(bytes) => throw new InvalidDataException(),
                _ => Encoding.UTF8.GetString(bytes),
            });
        }
        return [.. values];
    }

    private static long Whole(ReadOnlySpan<byte> bytes)
    {
        long number = (sbyte)bytes[0];
        foreach (var next in bytes[1..]) number = number << 8 | next;
        return number;
    }

    /// <summary>Seven bits a byte; the ninth has all eight.</summary>
    private static long Number(byte[] bytes, ref int at)
    {
        long number = 0;
        for (var i = 0; i < 8; i++)
        {
            var next = bytes[at++];
            number = number << 7 | (next & 127L);
            if (next < 128) return number;
        }
        return number << 8 | bytes[at++];
    }

    private Page Read(int number) => new(Bytes(number), number == 1 ? FileHeader : 0);

    private byte[] Bytes(int number)
    {
        var bytes = new byte[PageSize];
        if (logged.TryGetValue(number, out var place)) RandomAccess.Read(log!, bytes, place);
        else RandomAccess.Read(file, bytes, (number - 1L) * PageSize);
        return bytes;
    }

    /// <param name="IsTorn">Some of its pages can't be read.</param>
    public sealed record Tree(List<int> Pages, bool IsTorn);

    private readonly record struct Page(byte[] Bytes, int Start)
    {
        private const int ForkHeader = 12, LeafHeader = 8;

        public int Cells => BinaryPrimitives.ReadUInt16BigEndian(Bytes.AsSpan(Start + 3));

        /// <summary>0 for what is neither a part of a table nor one of an index.</summary>
        public byte Kind => Bytes[Start] is TableFork or TableLeaf or IndexFork or IndexLeaf && Start + Header + 2 * Cells <= PageSize ? Bytes[Start] : (byte)0;

        private int Header => Bytes[Start] is TableFork or IndexFork ? ForkHeader : LeafHeader;

        public int Cell(int number) => BinaryPrimitives.ReadUInt16BigEndian(Bytes.AsSpan(Start + Header + 2 * number));

        public IEnumerable<int> Below()
        {
            for (var cell = 0; cell < Cells; cell++)
                if (Cell(cell) <= PageSize - 4) yield return BinaryPrimitives.ReadInt32BigEndian(Bytes.AsSpan(Cell(cell)));
            yield return BinaryPrimitives.ReadInt32BigEndian(Bytes.AsSpan(Start + 8));
        }
    }
}

/*
 * Turns good bytes or text into damaged input for the trials, drawing each choice from one
 * generator seeded with the given number. Bytes get flipped, overwritten, cut or copied; text gets
 * whole tokens swapped, or one time in ten goes through the byte path. Each draw moves the
 * generator on, so only the same calls in the same order give the same damage again.
 */
using System.Buffers.Binary;
using System.Text;
using System.Text.RegularExpressions;

namespace Moxaris.Fuzzing.Tests;

/// <summary>Makes faults in good data, such as those that get past careless readers. The same number always makes the same ones.</summary>
internal sealed partial class Damage(int number)
{
    private static readonly int[] Numbers =
        [0, 1, -1, 2, 255, 256, 32767, 65535, 65536, 65537, 1 << 20, 1 << 24, 1 << 28, 1 << 30, int.MaxValue, int.MinValue, int.MaxValue - 3];

    /// <summary>
    /// Whole JSON values stand beside lone brackets, an empty word and 200 open brackets, so a swap
    /// can change a type, break the structure or nest deeply.
    /// </summary>
    private static readonly string[] Words =
    [
        "null", "true", "0", "-1", "1e999", "1e-999", "1.5", "99999999999999999999999", "NaN", "\"\"", "\"\\ud800\"", "\"\\u0000\"", "\"%00\"", "\"..\"",
        "\"/etc/passwd\"", "\"'); drop table users\"", "\"" + new string('a', 5000) + "\"",
        "[]", "{}", "[null]", "[[]]", "{\"a\":1,\"a\":2}", "{", "}", "[", "]", ",", ":", "",
        new string('[', 200), "\"file:///etc/passwd\"", "\"\\u202e\"", "\"🙂\"",
    ];

    private readonly Random random = new(number);

    public int Next(int end) => random.Next(end);

    public T Choose<T>(IReadOnlyList<T> from) => from[random.Next(from.Count)];

    public byte[] In(byte[] good)
    {
        var bytes = good.ToList();
        // Data of eight bytes or fewer comes back unchanged, and a cut down to that size ends the
        // loop early.
        for (var faults = random.Next(1, 5); faults > 0 && bytes.Count > 8; faults--)
        {
            // With nine bytes, both the position and the length stay at 4 or less, so a four-byte
            // number or a copied range fits inside the list.
            var (at, length) = (random.Next(bytes.Count - 4), random.Next(1, Math.Min(64, bytes.Count - 4)));
            switch (random.Next(8))
            {
                case 0: bytes[at] ^= (byte)(1 << random.Next(8)); break;
                case 1: bytes[at] = (byte)random.Next(256); break;
                case 2 or 3 or 4: PutNumber(bytes, at); break;
                case 5: bytes.RemoveRange(at, Math.Min(length, bytes.Count - at)); break;
                case 6: bytes.InsertRange(at, bytes.GetRange(random.Next(bytes.Count - length), length)); break;
                default: bytes.RemoveRange(at, bytes.Count - at); break;
            }
        }
        return [.. bytes];
    }

    /// <summary>Changes whole words, so that most of the text can still be read, and now and then its bytes.</summary>
    public string In(string good)
    {
        if (random.Next(10) == 0) return Encoding.UTF8.GetString(In(Encoding.UTF8.GetBytes(good)));
        for (var faults = random.Next(1, 4); faults > 0; faults--)
        {
            // Matched anew in each pass, as the last swap may have moved the positions.
            var words = Tokens().Matches(good);
            if (words.Count == 0) return good;
            var word = Choose(words);
            var other = random.Next(4) == 0 ? Choose(words).Value : Choose(Words);
            good = good[..word.Index] + other + good[(word.Index + word.Length)..];
        }
        return good;
    }

    private void PutNumber(List<byte> bytes, int at)
    {
        Span<byte> four = stackalloc byte[4];
        var value = Choose(Numbers);
        if (random.Next(2) == 0) BinaryPrimitives.WriteInt32BigEndian(four, value);
        else BinaryPrimitives.WriteInt32LittleEndian(four, value);
        for (var i = 0; i < 4; i++) bytes[at + i] = four[i];
    }

    /// <summary>
    /// Quoted strings are tried first, so that one is swapped as a whole.
    /// </summary>
    [GeneratedRegex("""  "(?:\\.|[^"\\])*"|[-+.\w%@]+|[\[\]{}:,]  """, RegexOptions.IgnorePatternWhitespace)]
    private static partial Regex Tokens();
}

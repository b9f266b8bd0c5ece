using System.Collections;
using System.Numerics;

namespace Moxaris.Utils;

/// <summary>
/// Hashes that are stored on devices and in the cloud: they must never change, and differ from the runtime's own,
/// which for texts are new in each process.
/// </summary>
public static class HashingUtils
{
    private const int HashOfNothing = 17;

    public static int GetCombinedHashCode(params object?[]? objects) => GetCombinedHashCode((IEnumerable?)objects);

    public static int GetCombinedHashCode(IEnumerable? collection)
    {
        int? combined = null;
        foreach (var element in collection ?? Array.Empty<object>())
            combined = combined is { } hash ? unchecked(hash * 397) ^ HashOf(element is Color color ? color.ToHex()[1..] : element) : HashOf(element);
        return combined ?? 0;
    }

    private static int HashOf(object? element) => element switch
    {
        null => HashOfNothing,
        string text => HashOf(text),
        Enum value => Convert.ToInt32(value),
        Vector2 vector => vector.X.GetHashCode() ^ vector.Y.GetHashCode() << 2,
        Color color => color.R.GetHashCode() ^ color.G.GetHashCode() << 2 ^ color.B.GetHashCode() >> 2 ^ color.A.GetHashCode() >> 1,
        _ => element.GetHashCode(),
    };

    private static int HashOf(string text)
    {
        unchecked
        {
            int even = 5381, odd = 5381;
            for (var i = 0; i < text.Length && text[i] != 0; i++)
            {
                if (i % 2 == 0) even = even * 33 ^ text[i];
                else odd = odd * 33 ^ text[i];
            }
            return even + odd * 1566083941;
        }
    }
}

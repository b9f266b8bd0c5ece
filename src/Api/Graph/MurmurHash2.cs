using System.Buffers.Binary;
using System.Text;

namespace Moxaris.Api.Graph;

/// <summary>A quick hash for ids, no protection against anybody.</summary>
public static class MurmurHash2
{
    private const uint M = 0x5BD1E995;
    private const int R = 24;
    private const uint Seed = 0xC58F1A7A;

    public static uint Hash(string data) => Hash(Encoding.UTF8.GetBytes(data));

    public static uint Hash(byte[] data, uint seed = Seed)
    {
        if (data.Length == 0) return 0;
        var hash = seed ^ (uint)data.Length;
        var rest = data.AsSpan();
        for (; rest.Length >= 4; rest = rest[4..])
        {
            var block = BinaryPrimitives.ReadUInt32LittleEndian(rest) * M;
            hash = (hash * M) ^ ((block ^ (block >> R)) * M);
        }
        if (rest.Length > 0)
        {
            for (var i = rest.Length - 1; i >= 0; i--) hash ^= (uint)rest[i] << (8 * i);
            hash *= M;
        }
        hash = (hash ^ (hash >> 13)) * M;
        return hash ^ (hash >> 15);
    }
}

public static class MurmurHash2Extensions
{
    public static uint ToMurmur2Hash(this string str) => MurmurHash2.Hash(str);
}

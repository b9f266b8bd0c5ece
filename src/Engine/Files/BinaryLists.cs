using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Moxaris.Engine.Files;

/// <summary>Lists in binary files: their length, then their items. A damaged length can't ask for more memory than the file explains.</summary>
public static class BinaryLists
{
    /// <param name="leastBytes">What each item takes at least.</param>
    /// <exception cref="InvalidDataException">So many can't follow.</exception>
    public static int ReadCount(this BinaryReader reader, int leastBytes = 1)
    {
        var count = reader.ReadInt32();
        var left = reader.BaseStream.Length - reader.BaseStream.Position;
        return count >= 0 && (long)count * leastBytes <= left ? count : throw new InvalidDataException("The length of a list is damaged.");
    }

    /// <inheritdoc cref="ReadCount"/>
    public static T[] ReadArray<T>(this BinaryReader reader) where T : unmanaged
    {
        var values = new T[reader.ReadCount(Unsafe.SizeOf<T>())];
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(values.AsSpan()));
        return values;
    }

    public static void WriteArray<T>(this BinaryWriter writer, T[] values) where T : unmanaged
    {
        writer.Write(values.Length);
        writer.Write(MemoryMarshal.AsBytes(values.AsSpan()));
    }
}

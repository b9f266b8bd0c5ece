namespace Moxaris.Engine.Files;

/// <summary>
/// A binary form of plain values, collections and types marked <see cref="StoredAttribute"/>, in which each value
/// carries its type. Reading gives back the same types; fields that a later version added or dropped do no harm.
/// </summary>
public static class StateFormat
{
    internal const int DeepestLevel = 64;

    /// <summary>Goes through all types that may be stored on another thread, as this takes longer than a frame.</summary>
    public static void LookAhead() => Task.Run(StoredTypes.LookAhead);

    /// <exception cref="NotSupportedException">The value holds something that can't be stored.</exception>
    public static byte[] Write(object? value)
    {
        var stream = new MemoryStream();
        using (var writer = new BinaryWriter(stream)) new StateWriter(writer).WriteValue(value);
        return stream.ToArray();
    }

    /// <exception cref="InvalidDataException">The bytes are damaged or name an unknown type.</exception>
    public static object? Read(byte[] bytes)
    {
        try
        {
            using var reader = new BinaryReader(new MemoryStream(bytes));
            var value = new StateReader(reader).ReadValue();
            return reader.BaseStream.Position == bytes.Length ? value : throw new InvalidDataException("Bytes follow the stored value.");
        }
        catch (Exception exception) when (exception is EndOfStreamException or FormatException or ArgumentException or InvalidCastException
            or OverflowException or MemberAccessException)
        {
            throw new InvalidDataException("The stored value is damaged.", exception);
        }
    }

    /// <summary>A copy that shares nothing with the original, made by writing and reading it.</summary>
    public static T Copy<T>(T value) => (T)FitTo(typeof(T), Read(Write(value)))!;

    /// <summary>An enumeration that has no stored name is kept as its number.</summary>
    internal static object? FitTo(Type wanted, object? value)
    {
        wanted = Nullable.GetUnderlyingType(wanted) ?? wanted;
        if (value != null && wanted.IsEnum && value.GetType() == wanted.GetEnumUnderlyingType()) return Enum.ToObject(wanted, value);
        if (value != null && !wanted.IsInstanceOfType(value))
            throw new InvalidDataException($"A stored {value.GetType().Name} stands where a {wanted.Name} belongs.");
        return value;
    }

    /// <summary>The kinds of values, by the numbers that stand in files: add new ones at the end.</summary>
    internal static readonly Type?[] Codes =
    [
        null, typeof(object), typeof(bool), typeof(int), typeof(uint), typeof(long), typeof(ulong), typeof(byte),
        typeof(float), typeof(double), typeof(string), typeof(DateTime), typeof(Guid),
        typeof(List<>), typeof(HashSet<>), typeof(Dictionary<,>), typeof(Array), typeof(StoredAttribute), typeof(decimal),
    ];

    internal static byte CodeOf(Type? type) => (byte)Array.IndexOf(Codes, type);
}

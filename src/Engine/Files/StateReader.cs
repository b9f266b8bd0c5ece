/*
 * Turns the bytes of one stored value back into objects. ReadValue reads a type first, then the
 * content that this type calls for; items, fields and enumerations call ReadValue again, so the
 * whole value comes out of one recursive pass. All steps move the same reader forward, so the
 * order of reads is the format itself, and a change here needs its match in StateWriter.
 */
using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Moxaris.Engine.Files;

internal sealed class StateReader(BinaryReader reader)
{
    /// <summary>
    /// Counts nested values and type arguments alike, while StateWriter counts only values; the
    /// limit here is 2 * 64 = 128 against its 64.
    /// </summary>
    private int level;

    public object? ReadValue()
    {
        if (++level > StateFormat.DeepestLevel * 2) throw new InvalidDataException("The stored value is nested too deeply.");
        var value = ReadType() is { } type ? ReadContent(type) : null;
        level--;
        return value;
    }

    /// <summary>
    /// Null stands for code 0, a null value. Arguments follow their type, outermost first: 15, 10,
    /// 16, 3 gives Dictionary&lt;string, int[]&gt;.
    /// </summary>
    private Type? ReadType()
    {
        var code = reader.ReadByte();
        if (code >= StateFormat.Codes.Length) throw new InvalidDataException($"{code} is no kind of stored value.");
        var type = StateFormat.Codes[code];
        if (type == typeof(Array)) return ReadArgument().MakeArrayType();
        if (type == typeof(StoredAttribute)) type = StoredTypes.Find(reader.ReadString());
        if (type is not { IsGenericTypeDefinition: true }) return type;
        return type.MakeGenericType([.. type.GetGenericArguments().Select(_ => ReadArgument())]);
    }

    private Type ReadArgument()
    {
        if (++level > StateFormat.DeepestLevel * 2) throw new InvalidDataException("The stored type is nested too deeply.");
        var type = ReadType() ?? throw new InvalidDataException("A collection lacks the type of its items.");
        level--;
        return type;
    }

    private object? ReadContent(Type type)
    {
        if (type == typeof(bool)) return reader.ReadBoolean();
        if (type == typeof(int)) return reader.ReadInt32();
        if (type == typeof(uint)) return reader.ReadUInt32();
        if (type == typeof(long)) return reader.ReadInt64();
        if (type == typeof(ulong)) return reader.ReadUInt64();
        if (type == typeof(byte)) return reader.ReadByte();
        if (type == typeof(float)) return reader.ReadSingle();
        if (type == typeof(double)) return reader.ReadDouble();
        if (type == typeof(string)) return reader.ReadString();
        if (type == typeof(DateTime)) return DateTime.FromBinary(reader.ReadInt64());
        if (type == typeof(Guid)) return new Guid(reader.ReadBytes(16));
        if (type == typeof(decimal)) return reader.ReadDecimal();
        if (type == typeof(object)) return new object();
        // The number follows as a whole value with its own code, and FitTo refuses one of another
        // type than the underlying one.
        if (type.IsEnum) return StateFormat.FitTo(type, ReadValue());
        // Asked before arrays and collections, so that a stored type which is also a collection is
        // read by its fields, as it was written.
        if (StoredTypes.NameOf(type) != null) return ReadFields(type);
        return type.IsArray ? ReadArray(type.GetElementType()!) : ReadCollection(type);
    }

    private Array ReadArray(Type itemType)
    {
        // ReadCount asks for just one byte per item, so the array is allocated only once its items
        // have really been read.
        var items = new List<object?>();
        for (var left = reader.ReadCount(); left > 0; left--) items.Add(StateFormat.FitTo(itemType, ReadValue()));
        var array = Array.CreateInstance(itemType, items.Count);
        for (var i = 0; i < items.Count; i++) array.SetValue(items[i], i);
        return array;
    }

    private object ReadCollection(Type type)
    {
        var collection = Activator.CreateInstance(type)!;
        var arguments = type.GetGenericArguments();
        var add = type.GetMethod(nameof(IList.Add), arguments)!;
        // A Dictionary takes two values for each count, key before value. A repeated key throws an
        // ArgumentException, which must stay unwrapped for StateFormat.Read to turn it into
        // InvalidDataException.
        for (var left = reader.ReadCount(); left > 0; left--)
            add.Invoke(collection, BindingFlags.DoNotWrapExceptions, null, [.. arguments.Select(argument => StateFormat.FitTo(argument, ReadValue()))], null);
        return collection;
    }

    private object ReadFields(Type type)
    {
        var fields = StoredTypes.FieldsOf(type).ToDictionary(entry => entry.Name, entry => entry.Field);
        // A constructor without parameters runs if there is one, so fields that the bytes lack
        // keep its values; otherwise they stay zero or null.
        var made = type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, []) is { } create
            ? create.Invoke(null) : RuntimeHelpers.GetUninitializedObject(type);
        for (var left = reader.ReadCount(); left > 0; left--)
        {
            var field = fields.GetValueOrDefault(reader.ReadString());
            // Read even when the type has no such field, since the next name begins only behind
            // this value.
            var value = ReadValue();
            field?.SetValue(made, StateFormat.FitTo(field.FieldType, value));
        }
        return made;
    }
}

/*
 * Turns a value into bytes: its type, then its content. WriteValue is the entry, and WriteContent
 * comes back to it for items, keys and fields, so each of them carries its own type and a
 * List<object> can hold a mixture. What can't be stored ends in NotSupportedException, perhaps
 * after some bytes are out, so the output is of use only when the call returns.
 */
using System.Collections;
using System.Reflection;

namespace Moxaris.Engine.Files;

internal sealed class StateWriter(BinaryWriter writer)
{
    /// <summary>
    /// Depth of values; nulls and type arguments don't count. An object that contains itself throws
    /// at 65 instead of recursing until the stack overflows.
    /// </summary>
    private int level;

    public void WriteValue(object? value)
    {
        if (value == null)
        {
            writer.Write(StateFormat.CodeOf(null));
            return;
        }
        if (++level > StateFormat.DeepestLevel) throw new NotSupportedException("The value is nested too deeply, or contains itself.");
        var type = value.GetType();
        // Without a stored name only the number is written, with the code of its underlying type,
        // and FitTo restores the enumeration where a field wants it. As the item type of a list or
        // array, such an enumeration is refused by WriteType.
        if (type.IsEnum && StoredTypes.NameOf(type) == null) value = Convert.ChangeType(value, type = type.GetEnumUnderlyingType());
        WriteType(type);
        WriteContent(value, type);
        level--;
    }

    private void WriteType(Type type)
    {
        if (StoredTypes.NameOf(type) is { } name)
        {
            writer.Write(StateFormat.CodeOf(typeof(StoredAttribute)));
            writer.Write(name);
            foreach (var argument in type.GetGenericArguments()) WriteType(argument);
            return;
        }
        // An int[][] gives 16, 16, 3. Arrays with more dimensions fall through and are refused
        // below.
        if (type.IsArray && type.GetArrayRank() == 1)
        {
            writer.Write(StateFormat.CodeOf(typeof(Array)));
            WriteType(type.GetElementType()!);
            return;
        }
        // Generic types are found by their definition: List<int> gives 13 for List<>, then 3 for
        // its argument.
        var code = Array.IndexOf(StateFormat.Codes, type.IsGenericType ? type.GetGenericTypeDefinition() : type);
        if (code < 0) throw new NotSupportedException($"A {type} can't be stored. If it is a type of the app, mark it with [Stored].");
        writer.Write((byte)code);
        foreach (var argument in type.GetGenericArguments()) WriteType(argument);
    }

    private void WriteContent(object value, Type type)
    {
        switch (value)
        {
            case bool flag: writer.Write(flag); break;
            case int number: writer.Write(number); break;
            case uint number: writer.Write(number); break;
            case long number: writer.Write(number); break;
            case ulong number: writer.Write(number); break;
            case byte number: writer.Write(number); break;
            case float number: writer.Write(number); break;
            case double number: writer.Write(number); break;
            case string text: writer.Write(text); break;
            case DateTime date: writer.Write(date.ToBinary()); break;
            case Guid guid: writer.Write(guid.ToByteArray()); break;
            case decimal number: writer.Write(number); break;
            // Only enumerations with a stored name get here, as WriteValue has already turned the
            // others into numbers.
            case Enum: WriteValue(Convert.ChangeType(value, type.GetEnumUnderlyingType())); break;
            case IDictionary map when StoredTypes.NameOf(type) == null: WriteMap(map); break;
            // A string is IEnumerable too, so its case must stay above this one. The items are
            // copied first because their count has to precede them.
            case IEnumerable items when StoredTypes.NameOf(type) == null: WriteItems([.. items]); break;
            default: WriteFields(value, type); break;
        }
    }

    private void WriteMap(IDictionary map)
    {
        // Counts pairs, not values: 3 entries give the number 3 and then six values.
        writer.Write(map.Count);
        foreach (DictionaryEntry entry in map)
        {
            WriteValue(entry.Key);
            WriteValue(entry.Value);
        }
    }

    private void WriteItems(object?[] items)
    {
        writer.Write(items.Length);
        foreach (var item in items) WriteValue(item);
    }

    private void WriteFields(object value, Type type)
    {
        var fields = StoredTypes.FieldsOf(type);
        writer.Write(fields.Count);
        foreach (var (name, field) in fields)
        {
            // The reader matches fields by this name and not by their order, so under a changed
            // name the old value is passed over.
            writer.Write(name);
            WriteValue(field.GetValue(value));
        }
    }
}

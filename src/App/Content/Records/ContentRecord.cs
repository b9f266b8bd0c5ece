using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;
using Newtonsoft.Json.Linq;

namespace Moxaris.Models;

/// <summary>The column of a content table that a value comes from, by the names it has in the two sources of rows.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
internal sealed class ColumnAttribute(string name, string? displayName = null) : Attribute
{
    public string Name => name;

    public string? DisplayName => displayName;
}

/// <summary>
/// Makes records of rows through the constructor that takes every column. A missing column leaves its value empty; a text that
/// is no member of its enumeration makes the whole answer unreadable.
/// </summary>
internal sealed class ContentRecordConverter : JsonConverter
{
    private static readonly StringEnumConverter names = new();

    public override bool CanWrite => false;

    public override bool CanConvert(Type type) => true;

    public override object? ReadJson(JsonReader reader, Type type, object? existing, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null) return null;
        var row = JObject.Load(reader);
        var constructor = type.GetConstructors().MaxBy(constructor => constructor.GetParameters().Length)!;
        return constructor.Invoke([.. constructor.GetParameters().Select(parameter => Value(row, parameter))]);
    }

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) => throw new NotSupportedException();

    private static object? Value(JObject row, ParameterInfo parameter)
    {
        var (type, column) = (parameter.ParameterType, parameter.GetCustomAttribute<ColumnAttribute>()!);
        var isNamedForPeople = false;
        if (!row.TryGetValue(column.Name, out var value) && column.DisplayName != null) isNamedForPeople = row.TryGetValue(column.DisplayName, out value);
        if (value is { Type: not JTokenType.Null }) return value.ToObject(type, Reader);
        // Tables for people leave out what is empty.
        return isNamedForPeople && type == typeof(List<string>) ? new List<string>() : type.IsValueType ? Activator.CreateInstance(type) : null;
    }

    private static JsonSerializer Reader => JsonSerializer.Create(new() { Converters = { names } });
}

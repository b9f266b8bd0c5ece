using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;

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
    private static readonly ConcurrentDictionary<Type, RecordReader> readers = [];

    public override bool CanWrite => false;

    public override bool CanConvert(Type type) => true;

    public override object? ReadJson(JsonReader reader, Type type, object? existing, JsonSerializer serializer) =>
        reader.TokenType == JsonToken.Null ? null : readers.GetOrAdd(type, type => new(type)).Read(reader);

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) => throw new NotSupportedException();

    /// <summary>There are thousands of rows, so each is read token by token.</summary>
    private sealed class RecordReader
    {
        private readonly ConstructorInvoker make;
        private readonly object?[] empty;
        private readonly Dictionary<string, Column> columns = [];

        public RecordReader(Type type)
        {
            var constructor = type.GetConstructors().MaxBy(constructor => constructor.GetParameters().Length)!;
            make = ConstructorInvoker.Create(constructor);
            var parameters = constructor.GetParameters();
            empty = [.. parameters.Select(parameter => parameter.ParameterType.IsValueType ? Activator.CreateInstance(parameter.ParameterType) : null)];
            foreach (var parameter in parameters)
            {
                var names = parameter.GetCustomAttribute<ColumnAttribute>()!;
                columns[names.Name] = new(parameter.Position, parameter.ParameterType, isNamedForPeople: false);
                if (names.DisplayName != null) columns[names.DisplayName] = new(parameter.Position, parameter.ParameterType, isNamedForPeople: true);
            }
        }

        public object Read(JsonReader reader)
        {
            var values = empty.ToArray();
            while (reader.Read() && reader.TokenType == JsonToken.PropertyName)
            {
                var isKnown = columns.TryGetValue((string)reader.Value!, out var column);
                reader.Read();
                if (isKnown) values[column!.Place] = column.Read(reader) ?? empty[column.Place];
                else reader.Skip();
            }
            return make.Invoke(values);
        }
    }

    private sealed class Column(int place, Type type, bool isNamedForPeople)
    {
        private static readonly JsonSerializer others = JsonSerializer.Create(new() { Converters = { new StringEnumConverter() } });

        private readonly ConcurrentDictionary<string, object> words = [];

        public int Place => place;

        public object? Read(JsonReader reader)
        {
            // Tables for people leave out what is empty.
            if (reader.TokenType == JsonToken.Null) return isNamedForPeople && type == typeof(List<string>) ? new List<string>() : null;
            if (type == typeof(string) && reader.Value is string text) return text;
            if (type == typeof(int) && reader.Value is long or double) return Convert.ToInt32(reader.Value, CultureInfo.InvariantCulture);
            if (!type.IsEnum || reader.Value is not string word) return others.Deserialize(reader, type);
            // The same few words come again and again.
            return words.TryGetValue(word, out var known) ? known : words[word] = others.Deserialize(reader, type)!;
        }
    }
}

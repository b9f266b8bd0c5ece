/*
 * Turns colours to and from JSON in two forms, a hex text and a list of three numbers. Both answer
 * some bad input with an error in the log and magenta, so that reading goes on, and other bad
 * input with an exception. They draw that line differently: the first throws on a value that is no
 * text, the second on a list that is too short.
 */
using Moxaris.Engine.Maths;
using Newtonsoft.Json;

namespace Moxaris.Engine.Json;

/// <summary>Colours as "#RRGGBBAA". Reads the shorter forms too; a text that is no colour becomes magenta.</summary>
public sealed class JsonColorConverter : JsonConverter<Color>
{
    public override void WriteJson(JsonWriter writer, Color value, JsonSerializer serializer) => writer.WriteValue(value.ToHex());

    public override Color ReadJson(JsonReader reader, Type objectType, Color existingValue, bool hasExistingValue, JsonSerializer serializer)
    {
        if (reader.Value is not string text) throw new JsonSerializationException($"A colour is a text, and {reader.Path} is none.");
        // A text without the sign gets one first, so FF0000 is read as #FF0000.
        if (Color.TryParseHex(text.StartsWith('#') ? text : "#" + text, out var color)) return color;
        Log.Error("Failed to parse color: " + text);
        return new(1, 0, 1);
    }
}

/// <summary>Colours as three exact numbers, without their alpha.</summary>
public sealed class PreciseColorConverter : JsonConverter<Color>
{
    public override void WriteJson(JsonWriter writer, Color value, JsonSerializer serializer)
    {
        writer.WriteStartArray();
        writer.WriteValue(value.R);
        writer.WriteValue(value.G);
        writer.WriteValue(value.B);
        writer.WriteEndArray();
    }

    public override Color ReadJson(JsonReader reader, Type objectType, Color existingValue, bool hasExistingValue, JsonSerializer serializer)
    {
        // Numbers after the third are ignored.
        if (reader.TokenType == JsonToken.StartArray)
            return serializer.Deserialize<float[]>(reader) is [var r, var g, var b, ..] ? new(r, g, b)
                : throw new JsonSerializationException($"The colour {reader.Path} has fewer than three numbers.");
        Log.Error($"Failed to parse color: {reader.Path} is no list of numbers.");
        // Leaves the reader at the end of an object that stood here, so that what follows is read
        // from the right place.
        reader.Skip();
        return new(1, 0, 1);
    }
}

/*
 * Reads and writes vectors as JSON objects with a member for each axis. Both converters leave the
 * work to VectorMembers, which takes the tokens from the reader one by one and holds three
 * numbers, whichever vector is wanted. A null or a list in place of the object throws.
 */
using System.Numerics;
using Newtonsoft.Json;

namespace Moxaris.Engine.Json;

/// <summary>Vectors as {"x", "y"}; a missing member is 0.</summary>
public sealed class JsonVector2Converter : JsonConverter<Vector2>
{
    public override void WriteJson(JsonWriter writer, Vector2 value, JsonSerializer serializer) =>
        VectorMembers.Write(writer, ("x", value.X), ("y", value.Y));

    public override Vector2 ReadJson(JsonReader reader, Type objectType, Vector2 existingValue, bool hasExistingValue, JsonSerializer serializer)
    {
        var members = VectorMembers.Read(reader);
        // A z in the text is read and dropped: {"x": 1, "y": 2, "z": 3} gives (1, 2).
        return new(members.X, members.Y);
    }
}

/// <summary>Vectors as {"x", "y", "z"}; a missing member is 0.</summary>
public sealed class JsonVector3Converter : JsonConverter<Vector3>
{
    public override void WriteJson(JsonWriter writer, Vector3 value, JsonSerializer serializer) =>
        VectorMembers.Write(writer, ("x", value.X), ("y", value.Y), ("z", value.Z));

    public override Vector3 ReadJson(JsonReader reader, Type objectType, Vector3 existingValue, bool hasExistingValue, JsonSerializer serializer)
    {
        var members = VectorMembers.Read(reader);
        return new(members.X, members.Y, members.Z);
    }
}

internal readonly record struct VectorMembers(float X, float Y, float Z)
{
    /// <summary>Whole bodies of points are read so, hence without anything in between.</summary>
    public static VectorMembers Read(JsonReader reader)
    {
        if (reader.TokenType != JsonToken.StartObject) throw new JsonSerializationException($"{reader.Path} is no vector.");
        var members = default(VectorMembers);
        // Each turn starts on a member's name and must use up its value, or the next turn would
        // take that value for a name.
        while (reader.Read() && reader.TokenType != JsonToken.EndObject)
        {
            switch (reader.Value)
            {
                case "x" or "X": members = members with { X = ReadNumber(reader) }; break;
                case "y" or "Y": members = members with { Y = ReadNumber(reader) }; break;
                case "z" or "Z": members = members with { Z = ReadNumber(reader) }; break;
                // Called on a name, this passes over its value too, with everything nested in it.
                default: reader.Skip(); break;
            }
        }
        return members;
    }

    /// <summary>
    /// Moves on to the value and reads it. A null there throws, so {"x": null} fails where {} gives
    /// 0.
    /// </summary>
    private static float ReadNumber(JsonReader reader) =>
        (float)(reader.ReadAsDouble() ?? throw new JsonSerializationException($"{reader.Path} is no number."));

    public static void Write(JsonWriter writer, params ReadOnlySpan<(string Name, float Value)> members)
    {
        writer.WriteStartObject();
        foreach (var (name, value) in members)
        {
            writer.WritePropertyName(name);
            writer.WriteValue(value);
        }
        writer.WriteEndObject();
    }
}

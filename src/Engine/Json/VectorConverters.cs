using System.Numerics;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Moxaris.Engine.Json;

/// <summary>Vectors as {"x", "y"}; a missing member is 0.</summary>
public sealed class JsonVector2Converter : JsonConverter<Vector2>
{
    public override void WriteJson(JsonWriter writer, Vector2 value, JsonSerializer serializer) =>
        VectorMembers.Write(writer, ("x", value.X), ("y", value.Y));

    public override Vector2 ReadJson(JsonReader reader, Type objectType, Vector2 existingValue, bool hasExistingValue, JsonSerializer serializer)
    {
        var members = VectorMembers.Read(reader);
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
    public static VectorMembers Read(JsonReader reader) =>
        JToken.Load(reader) is JObject members ? members.ToObject<VectorMembers>()
            : throw new JsonSerializationException($"{reader.Path} is no vector.");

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

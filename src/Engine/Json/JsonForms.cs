using System.Reflection;
using Moxaris.Engine.Maths;
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;
using Newtonsoft.Json.Serialization;

namespace Moxaris.Engine.Json;

/// <summary>Settings for the documents that aren't written in the serialiser's own way.</summary>
public static class JsonForms
{
    /// <summary>Leaves absent values out at every depth, and writes enumerations by name.</summary>
    public static JsonSerializerSettings WithoutNulls { get; } = new()
    {
        NullValueHandling = NullValueHandling.Ignore,
        Converters = { new StringEnumConverter() },
    };

    /// <summary>
    /// Skips members that can't be read and loads the rest. Maps that the object made itself keep the entries that the
    /// text doesn't name.
    /// </summary>
    public static JsonSerializerSettings Lenient { get; } = new() { Error = (_, failed) => failed.ErrorContext.Handled = true };

    /// <summary>
    /// The form of files that only this device reads: members under their names in the code, whatever a web form calls
    /// them, an absent text as an empty one, colours as {"r", "g", "b", "a"}.
    /// </summary>
    public static JsonSerializerSettings DeviceFile { get; } = new() { ContractResolver = new DeviceFileContracts() };

    private sealed class DeviceFileContracts : DefaultContractResolver
    {
        protected override JsonProperty CreateProperty(MemberInfo member, MemberSerialization memberSerialization)
        {
            var property = base.CreateProperty(member, memberSerialization);
            (property.PropertyName, property.NullValueHandling, property.Required) = (member.Name, NullValueHandling.Include, Required.Default);
            property.Converter = property.PropertyType == typeof(Color) ? new ColorMembersConverter()
                : property.PropertyType == typeof(System.Numerics.Vector2) ? new JsonVector2Converter() : null;
            if (property.PropertyType == typeof(string)) property.ValueProvider = new TextOrEmpty(property.ValueProvider!);
            return property;
        }
    }

    private sealed class TextOrEmpty(IValueProvider member) : IValueProvider
    {
        public object GetValue(object target) => member.GetValue(target) ?? "";

        public void SetValue(object target, object? value) => member.SetValue(target, value);
    }

    private sealed class ColorMembersConverter : JsonConverter<Color>
    {
        private record struct Members(float r, float g, float b, float a);

        public override void WriteJson(JsonWriter writer, Color value, JsonSerializer serializer) =>
            JsonSerializer.CreateDefault().Serialize(writer, new Members(value.R, value.G, value.B, value.A));

        public override Color ReadJson(JsonReader reader, Type objectType, Color existingValue, bool hasExistingValue, JsonSerializer serializer)
        {
            var members = JsonSerializer.CreateDefault().Deserialize<Members>(reader);
            return new(members.r, members.g, members.b, members.a);
        }
    }
}

using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;
using Newtonsoft.Json.Serialization;

namespace Moxaris.Services.Client;

/// <summary>How models are written and read; other classes keep the library's own rules.</summary>
internal sealed class ModelContracts : DefaultContractResolver
{
    public static readonly JsonSerializerSettings Settings = new()
    {
        ContractResolver = new ModelContracts(),
        ConstructorHandling = ConstructorHandling.AllowNonPublicDefaultConstructor,
    };

    private static readonly StringEnumConverter EnumTexts = new() { AllowIntegerValues = false };

    protected override JsonProperty CreateProperty(MemberInfo member, MemberSerialization serialization)
    {
        var property = base.CreateProperty(member, serialization);
        if (member is not PropertyInfo { DeclaringType: { } owner } info || !IsModel(owner)) return property;

        // What only the server sets has a private setter.
        property.Writable = info.SetMethod != null;
        // Enumerations are written first. Those that cannot be absent hold 0, which is no member, and are then left out.
        if ((Nullable.GetUnderlyingType(info.PropertyType) ?? info.PropertyType).IsEnum) property.Order = -2;
        if (info.PropertyType.IsEnum) property.DefaultValueHandling = DefaultValueHandling.Ignore;
        return property;
    }

    protected override JsonConverter? ResolveContractConverter(Type type) =>
        type.IsEnum ? EnumTexts : IsModel(type) ? null : base.ResolveContractConverter(type);

    private static bool IsModel(Type type) => type.IsAssignableTo(typeof(ApiModel));
}

/// <summary>Makes models follow their rules also when somebody else's serialiser meets them.</summary>
internal sealed class ModelConverter : JsonConverter
{
    private static readonly JsonSerializer Models = JsonSerializer.Create(ModelContracts.Settings);

    public override bool CanConvert(Type type) => type.IsAssignableTo(typeof(ApiModel));

    public override object? ReadJson(JsonReader reader, Type type, object? existing, JsonSerializer serializer) =>
        Models.Deserialize(reader, type);

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) => Models.Serialize(writer, value);
}

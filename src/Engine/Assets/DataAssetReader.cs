using System.Text;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Json;
using Moxaris.Engine.Objects;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Moxaris.Engine.Assets;

/// <summary>Fills settings from JSON. A text in the place of an asset is the address of one that they use.</summary>
internal static class DataAssetReader
{
    public static async Task<object> Read(AssetSource source, Type type)
    {
        var used = new AssetConverter(source);
        var asset = (DataAsset)Activator.CreateInstance(type)!;
        await Task.Run(() =>
        {
            var serializer = JsonSerializer.Create(new()
            {
                Converters = { used, new JsonColorConverter(), new JsonVector2Converter(), new JsonVector3Converter() },
                SerializationBinder = new OwnClasses(),
            });
            using var reader = new JsonTextReader(new StringReader(Encoding.UTF8.GetString(source.Bytes)));
            serializer.Populate(reader, asset);
        });
        asset.Name = source.Name;
        foreach (var inner in used.Inner) inner.OnLoaded();
        asset.OnLoaded();
        return asset;
    }

    /// <summary>Reads addresses as the assets that they name.</summary>
    internal sealed class AssetConverter(AssetSource source) : JsonConverter
    {
        /// <summary>Settings that are written inside others, not under an address of their own.</summary>
        public List<DataAsset> Inner { get; } = [];

        public override bool CanWrite => false;

        public override bool CanConvert(Type type) => type.IsAssignableTo(typeof(EngineObject));

        public override object? ReadJson(JsonReader reader, Type type, object? existing, JsonSerializer serializer)
        {
            if (reader.TokenType == JsonToken.Null) return null;
            // Shaders belong to the program.
            if (reader.Value is string address) return type == typeof(Shader) ? Shader.Find(address) : source.Get(address, type);
            if (type.IsAbstract)
            {
                var json = JObject.Load(reader);
                reader = json.CreateReader();
                type = ClassOf(json, type);
            }
            var inner = (DataAsset)Activator.CreateInstance(type)!;
            serializer.Populate(reader, inner);
            Inner.Add(inner);
            return inner;
        }

        public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) => throw new NotSupportedException();

        /// <summary>Where settings of several classes may stand, each says which it is.</summary>
        private static Type ClassOf(JObject json, Type wanted) =>
            (string?)json["$type"] is { } name && OwnClasses.Find(name) is { } found
                && found.IsAssignableTo(wanted) && found.IsAssignableTo(typeof(DataAsset)) ? found
            : throw new InvalidDataException($"These settings are of no kind of {wanted.Name}.");
    }
}

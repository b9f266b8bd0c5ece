/*
 * Turns a material into JSON text and back. Write keeps the shader's name, the vectors that differ
 * from the shader's defaults and the names of the textures that are set. Read finds the shader by
 * its name, makes a new material from it and sets what the text lists, so a property that was left
 * out stays as the new material has it. Pixels are not stored: the caller of Read passes the
 * function that turns a texture's name into a texture.
 */
using System.Numerics;
using Moxaris.Engine.Maths;
using Newtonsoft.Json;

namespace Moxaris.Engine.Graphics;

/// <summary>Materials as JSON: the shader, and the values and textures that are set, by the names of their properties.</summary>
public static class MaterialFile
{
    public static string Write(Material material)
    {
        // The key false holds whatever is not a texture. A lookup gives an empty sequence for a
        // key it lacks, so a shader with textures alone needs no special case.
        var properties = material.Shader.Properties.ToLookup(property => property.Type == PropertyType.Texture);
        return JsonConvert.SerializeObject(new Document
        {
            Shader = material.Shader.Name,
            Values = properties[false].Where(property => material.GetVector(property.Id) != property.Default)
                .ToDictionary(property => property.Name,
                    property => material.GetVector(property.Id) is var value ? new[] { value.X, value.Y, value.Z, value.W } : []),
            Textures = Textures(material).ToDictionary(texture => texture.Property, texture => texture.Texture.Name),
        });
    }

    public static IEnumerable<(string Property, Texture Texture)> Textures(Material material) =>
        from property in material.Shader.Properties
        where property.Type == PropertyType.Texture
        let texture = material.GetTexture(property.Id)
        where texture != null
        select (property.Name, texture);

    /// <exception cref="InvalidDataException">It is no material, or its shader isn't known.</exception>
    public static Material Read(string json, string name, Func<string, Texture> findTexture)
    {
        Document document;
        try
        {
            // The JSON text "null" is valid but gives no object; an empty document takes its
            // place.
            document = JsonConvert.DeserializeObject<Document>(json) ?? new();
        }
        catch (JsonException exception)
        {
            throw new InvalidDataException($"{name} is no material.", exception);
        }
        var material = new Material(Shader.Find(document.Shader) ?? throw new InvalidDataException($"There is no shader \"{document.Shader}\"."))
        {
            Name = name,
        };
        // A value is set only if it has exactly four numbers; an entry such as [1, 2, 3] is passed
        // over without an error.
        foreach (var (property, value) in document.Values)
            if (value is [var x, var y, var z, var w]) material.SetVector(property, new Vector4(x, y, z, w));
        foreach (var (property, texture) in document.Textures) material.SetTexture(property, findTexture(texture));
        return material;
    }

    private sealed class Document
    {
        public string Shader { get; init; } = "";

        public Dictionary<string, float[]> Values { get; init; } = [];

        public Dictionary<string, string> Textures { get; init; } = [];
    }
}

/*
 * Holds lists of named values, one list for each kind, that can be written to a material or
 * refreshed from one. ExportedMapsConverter shows the usual order: copy the set, remove what the
 * material lacks, then write the rest. Removing and reading change the set itself, which is why a
 * shared one is copied first.
 */
using System.Numerics;

namespace Moxaris.Components.Shaders;

/// <summary>Values of a material's properties by name: to be put on it, or read from it.</summary>
public sealed class MaterialProperties
{
    public record struct FloatProperty(string name, float value);

    public record struct IntegerProperty(string name, int value);

    public record struct TextureProperty(string name, Texture? value);

    public record struct ColorProperty(string name, Color value);

    public record struct VectorProperty(string name, Vector4 value);

    public List<FloatProperty> floats = [];
    public List<IntegerProperty> integers = [];
    public List<TextureProperty> textures = [];
    public List<ColorProperty> colors = [];
    public List<VectorProperty> vectors = [];

    /// <summary>
    /// Makes new lists, so adding or removing entries later in one set doesn't touch the other.
    /// Textures are still the same objects in both.
    /// </summary>
    public void Set(MaterialProperties other)
    {
        floats = [.. other.floats];
        integers = [.. other.integers];
        textures = [.. other.textures];
        colors = [.. other.colors];
        vectors = [.. other.vectors];
    }

    public MaterialProperties Copy()
    {
        var copy = new MaterialProperties();
        copy.Set(this);
        return copy;
    }

    /// <summary>Drops what the material doesn't have.</summary>
    public void RemoveUnusedProperties(Material material)
    {
        // Only the name is checked, not whether the material's property is of the kind that the
        // list stands for.
        floats.RemoveAll(property => !material.HasProperty(property.name));
        integers.RemoveAll(property => !material.HasProperty(property.name));
        textures.RemoveAll(property => !material.HasProperty(property.name));
        colors.RemoveAll(property => !material.HasProperty(property.name));
        vectors.RemoveAll(property => !material.HasProperty(property.name));
    }

    /// <summary>Takes the material's values of the properties that are listed here.</summary>
    public void ReadValues(Material material)
    {
        // Names and order stay, and only the values are replaced. The names aren't checked here,
        // so RemoveUnusedProperties belongs before this when the material may lack some.
        floats = [.. floats.Select(property => property with { value = material.GetFloat(property.name) })];
        integers = [.. integers.Select(property => property with { value = material.GetInt(property.name) })];
        textures = [.. textures.Select(property => property with { value = material.GetTexture(property.name) })];
        colors = [.. colors.Select(property => property with { value = material.GetColor(property.name) })];
        vectors = [.. vectors.Select(property => property with { value = material.GetVector(property.name) })];
    }

    public void WriteValues(Material material)
    {
        // Entries are written in list order, so of two floats with the same name, 0.2 and then
        // 0.8, the material keeps 0.8.
        foreach (var (name, value) in floats) material.SetFloat(name, value);
        foreach (var (name, value) in integers) material.SetInt(name, value);
        foreach (var (name, value) in textures) material.SetTexture(name, value);
        foreach (var (name, value) in colors) material.SetColor(name, value);
        foreach (var (name, value) in vectors) material.SetVector(name, value);
    }
}

using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Models;

/// <summary>Content whose materials get their shaders from the shared setups after it was loaded.</summary>
public interface IShaderlessAsset
{
    ShaderlessMaterials ShaderlessMaterials { get; }
}

/// <summary>What an asset's materials need to be drawn.</summary>
public sealed class ShaderlessMaterials
{
    public List<MaterialProps> materials = [];

    /// <summary>The materials as they are, each with the key of its shader's setup.</summary>
    public static ShaderlessMaterials Of(IEnumerable<Material> materials) => new()
    {
        materials = [.. materials.Distinct().Select(
            material => new MaterialProps { material = material, hash = ShadersContainer.KeyOf(material.Shader), data = ShaderPropertiesData.Of(material) })],
    };
}

public struct MaterialProps
{
    public Material? material;

    /// <summary>The key of the <see cref="ShadersContainer"/> that has the shader.</summary>
    public string hash;

    public ShaderPropertiesData data;
}

/// <summary>How a shader is set up for one material.</summary>
public sealed class ShaderPropertiesData
{
    public const string ValidKeywords = nameof(ValidKeywords), InvalidKeywords = nameof(InvalidKeywords), CustomRenderQueue = nameof(CustomRenderQueue);

    public string materialName = "";
    public string materialJson = "";
    public string shaderName = "";
    public string serializedFieldsVersion = "";
    public string serializedPropsVersion = "";
    public List<ShaderField> serializedFields = [];
    public List<ShaderProperty> serializedProperties = [];

    public static ShaderPropertiesData Of(Material material) => new()
    {
        materialName = material.Name,
        shaderName = material.Shader.Name,
        serializedFields =
        [
            new() { name = ValidKeywords, type = ShaderFieldType.StringList, Data = new StringListField { value = [.. material.Keywords] } },
            new() { name = InvalidKeywords, type = ShaderFieldType.StringList, Data = new StringListField() },
            new() { name = CustomRenderQueue, type = ShaderFieldType.Int, Data = new IntField { value = material.Queue } },
        ],
    };
}

/// <summary>A setup that is kept by itself, for materials that are made of it.</summary>
public sealed class ShaderPropertyContainer : DataAsset
{
    public ShaderPropertiesData shaderProperties = new();

    public string materialName => shaderProperties.materialName;

    public string materialData => shaderProperties.materialJson;

    public string shaderName => shaderProperties.shaderName;
}

public enum ShaderFieldType { Int = 0, StringList = 1, Boolean = 2, String = 3, Guid = 4 }

public sealed class ShaderField
{
    public string name = "";
    public ShaderFieldType type;

    public object? Data { get; set; }
}

public sealed class StringListField
{
    public List<string> value = [];
}

public sealed class IntField
{
    public int value;
}

public static class ShaderFieldExtensions
{
    public static List<string>? GetAsStringList(this ShaderField field) => (field.Data as StringListField)?.value;

    public static int GetAsInt(this ShaderField field) => (field.Data as IntField)?.value ?? 0;
}

public enum ShaderPropertyType { Color = 0, Vector = 1, Float = 2, Range = 3, TexEnv = 4, Int = 5 }

public sealed class ShaderProperty
{
    public string name = "";
    public ShaderPropertyType type;

    /// <summary>A <see cref="Color"/>, a <see cref="Vector4"/>, or one of the classes below.</summary>
    public object? Data { get; set; }
}

public sealed class FloatProp
{
    public float value;
}

public sealed class IntProp
{
    public int value;
}

public sealed class TextureProp
{
    public Texture? texture;
    public Vector2 offset;
    public Vector2 scale = Vector2.One;
}

/// <summary>The recorded values; empty ones where another type was recorded.</summary>
public static class ShaderPropertyExtensions
{
    public static int GetAsInt(this ShaderProperty property) => (property.Data as IntProp)?.value ?? 0;

    public static float GetAsFloat(this ShaderProperty property) => (property.Data as FloatProp)?.value ?? 0;

    public static Color GetAsColor(this ShaderProperty property) => property.Data as Color? ?? default;

    public static Vector4 GetAsVector(this ShaderProperty property) => property.Data as Vector4? ?? default;

    public static TextureProp? GetAsTextureProp(this ShaderProperty property) => property.Data as TextureProp;
}

/// <summary>A shader for all materials that name its key.</summary>
public sealed class ShadersContainer : OrderedDataAsset
{
    public string? AssetId { get; set; }

    public string? Group { get; set; }

    public Material? Material { get; set; }

    public Shader? Shader => Material?.Shader;

    /// <summary>"Custom/Hair" has its setup under "shader_Custom_Hair".</summary>
    public static string KeyOf(Shader shader) => "shader_" + shader.Name.Replace('/', '_').Replace(' ', '_');
}

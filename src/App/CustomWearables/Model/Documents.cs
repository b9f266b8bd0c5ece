using System.Numerics;
using Moxaris.Engine.Json;
using Newtonsoft.Json;

namespace Moxaris.CustomWearables.Model;

// Stored with users' designs, so names, order and forms of the members are fixed.

/// <summary>Somebody's design of a piece of clothing, made on a template.</summary>
public sealed class Wearable
{
    public const string CurrentVersion = "1-0-0";

    [JsonProperty(Required = Required.Always)] public string JsonVersion = CurrentVersion;

    [JsonProperty(Required = Required.Always)] public string TemplateId = "";

    public HashSet<string>? Tags;

    /// <summary>One for each part of the garment.</summary>
    [JsonProperty("SplitElements", Required = Required.Always)] public List<Split>? Splits;
}

/// <summary>The form of one part of a garment, and how its regions look.</summary>
public sealed class Split
{
    [JsonProperty(Required = Required.Always)] public string MaterialVersion = "";

    [JsonProperty(Required = Required.Always)] public string ElementId = "";

    [JsonProperty(Required = Required.Always)] public List<Region>? Regions;

    public bool UseDefaultColors;

    public List<ProjectedTexture>? ProjectedTextures;
}

public sealed class Region
{
    /// <summary>From 1 on.</summary>
    public int RegionNumber;

    public Style? Style;
}

/// <summary>A colour on a material, and maybe a pattern on both.</summary>
public sealed class Style
{
    [JsonProperty(Required = Required.Always)] public string MaterialVersion = "";

    [JsonConverter(typeof(JsonColorConverter))] public Color Color = Color.Black;

    [JsonProperty("SurfaceTextureName")] public string? SurfaceTextureId = "";

    public float SurfaceScale = 1;

    public Pattern? Pattern;

    /// <summary>Equal styles have the same one. Users' libraries keep styles by it.</summary>
    [JsonIgnore] public string Id => $"{ComputeHash()}";

    public int ComputeHash() => HashingUtils.GetCombinedHashCode(MaterialVersion, Color, SurfaceTextureId, SurfaceScale, Pattern?.ComputeHash());
}

public enum PatternType : byte { Textured = 0, Duotone = 1 }

/// <summary>A picture that repeats over a region.</summary>
public sealed class Pattern
{
    /// <summary>Where the picture is when a user brought it.</summary>
    public string? TextureRemoteUrl = "";

    [JsonProperty("PatternType")] public PatternType Type;

    [JsonProperty("TextureName")] public string? TextureId = "";

    public float Scale = 1;

    [JsonConverter(typeof(JsonVector2Converter))] public Vector2 Offset;

    public float Rotation;

    public float Hue;

    public float Saturation = 1;

    public float Gain = 1;

    public float DuoContrast;

    [JsonConverter(typeof(JsonColorConverter))] public Color DuoColor1 = Color.Black;

    [JsonConverter(typeof(JsonColorConverter))] public Color DuoColor2 = Color.Black;

    /// <summary>Where the picture is doesn't count.</summary>
    public int ComputeHash() => HashingUtils.GetCombinedHashCode(Type, TextureId, Rotation, Scale, Offset, Hue, Saturation, Gain, DuoContrast, DuoColor1, DuoColor2);
}

/// <summary>A picture that stands on a garment once.</summary>
public sealed class ProjectedTexture
{
    public string? TextureRemoteUrl = "";
    public string? TextureId = "";
    public string? MaterialPropertyName = "";
    public string? ProjectionRemoteUrl = "";
    public string? ProjectionId = "";
}

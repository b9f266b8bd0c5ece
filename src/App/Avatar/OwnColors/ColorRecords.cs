using Moxaris.Components.Api.CloudSave;
using Moxaris.Components.Shaders;
using Moxaris.Engine.Json;
using Newtonsoft.Json;

namespace Moxaris.Components.Avatars;

/// <summary>A skin colour of the user's own, or one that comes with the app.</summary>
public sealed class SkinColorData
{
    public string? Id;
    [JsonConverter(typeof(JsonColorConverter))] public Color BaseColor;
}

/// <summary>A hair colour of the user's own: of the hair as a whole, and of three kinds of strands.</summary>
public sealed class CustomHairColorData
{
    private static readonly Color black = new(0, 0, 0);

    public string? Id;
    [JsonConverter(typeof(JsonColorConverter))] public Color ColorBase = black;
    [JsonConverter(typeof(JsonColorConverter))] public Color ColorR = black;
    [JsonConverter(typeof(JsonColorConverter))] public Color ColorG = black;
    [JsonConverter(typeof(JsonColorConverter))] public Color ColorB = black;

    public Material MakeMaterial(MoxarisShaderInfo hairShader)
    {
        var material = hairShader.NewMaterial();
        material.SetColor("_ColorBase", ColorBase);
        material.SetColor("_ColorR", ColorR);
        material.SetColor("_ColorG", ColorG);
        material.SetColor("_ColorB", ColorB);
        // Plainer hair, and pictures of it, know these three.
        material.SetColor("_AlbedoShadowColor", ColorG);
        material.SetColor("_AlbedoMidtoneColor", ColorBase);
        material.SetColor("_AlbedoHighlightColor", ColorR);
        return material;
    }
}

public sealed class CustomSkinCloudSaveJsonSerializer : CloudJsonSerializer<SkinColorData>;

public sealed class CustomHairCloudSaveJsonSerializer : CloudJsonSerializer<CustomHairColorData>;

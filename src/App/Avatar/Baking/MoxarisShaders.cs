using Moxaris.Components.Avatars;
using Moxaris.Engine.Resources;

namespace Moxaris.Components.Shaders;

/// <summary>What new materials of a kind start from. Stored designs name the version.</summary>
public sealed class MoxarisShaderInfo : DataAsset
{
    public Material material = null!;
    public string version = "";

    public Shader Shader => material.Shader;

    public string Version => version;

    /// <summary>The caller's own.</summary>
    public Material NewMaterial() => new(material);
}

/// <summary>The avatar's kinds of materials and the bakers, found among the built-in resources at their first use.</summary>
public static class MoxarisShaders
{
    private const string Bakers = "PluroBakers/";

    public static MaterialBaker? LqPluroSimpleBaker => field ??= BuiltInResources.Load<MaterialBaker>(Bakers + "LQ-PluroSimpleBaker");

    public static MaterialBaker? MqPluroSimpleBaker => field ??= BuiltInResources.Load<MaterialBaker>(Bakers + "MQ-PluroSimpleBaker");

    public static MaterialBaker? HqPluroSimpleBaker => field ??= BuiltInResources.Load<MaterialBaker>(Bakers + "HQ-PluroSimpleBaker");

    public static MaterialBaker? LqPipelineBaker => field ??= BuiltInResources.Load<MaterialBaker>(Bakers + "LQ-PipelineBaker");

    public static MaterialBaker? MqPipelineBaker => field ??= BuiltInResources.Load<MaterialBaker>(Bakers + "MQ-PipelineBaker");

    public static MaterialBaker? HqPipelineBaker => field ??= BuiltInResources.Load<MaterialBaker>(Bakers + "HQ-PipelineBaker");

    /// <summary>Unknown levels of detail have the middle one.</summary>
    /// <param name="isPipeline">For exports.</param>
    public static MaterialBaker? GetBakerForLod(string lod, bool isPipeline = false) => lod switch
    {
        AssetLod.Low => isPipeline ? LqPipelineBaker : LqPluroSimpleBaker,
        AssetLod.High => isPipeline ? HqPipelineBaker : HqPluroSimpleBaker,
        _ => isPipeline ? MqPipelineBaker : MqPluroSimpleBaker,
    };

    /// <summary>Cloth with regions, which people design.</summary>
    public static MoxarisShaderInfo? PluroShader => field ??= BuiltInResources.Load<MoxarisShaderInfo>("PluroShaderInfo");

    public static MoxarisShaderInfo? PluroSkin => field ??= BuiltInResources.Load<MoxarisShaderInfo>("PluroSkinInfo");

    public static MoxarisShaderInfo? PluroHair => field ??= BuiltInResources.Load<MoxarisShaderInfo>("PluroHairInfo");

    public static MoxarisShaderInfo? PluroEyes => field ??= BuiltInResources.Load<MoxarisShaderInfo>("PluroEyesInfo");
}

using Moxaris.Characters;
using Moxaris.Engine;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Maths;

namespace Moxaris.Models;

/// <summary>One choice of colour or surface for a feature of the avatar, and how to find the feature's material on it.</summary>
public class MaterialDataContainer : OrderedDataAsset
{
    private static readonly string[] hairTextures = ["_NormalMapTexture", "_FlowMapTexture", "_AlbedoControlTexture"];

    public string MaterialName { get; set; } = "New";

    /// <summary>What the names of the feature's materials begin with.</summary>
    public string MaterialPrefix { get; set; } = "Material";

    public string DataPrefix { get; set; } = "MaterialData";

    public Material? TargetMaterial { get; set; }

    /// <summary>The shader that the feature must have for its textures to be taken over.</summary>
    public Shader? TargetShader { get; set; }

    public string? AssetId { get; set; }

    /// <summary>The place of the feature's material, or -1.</summary>
    public virtual int SelectMaterial(IReadOnlyList<Material> materials)
    {
        for (var i = 0; i < materials.Count; i++)
            if (materials[i].Name.StartsWith(MaterialPrefix, StringComparison.Ordinal)) return i;
        Log.Warning("No Material with specified Prefix");
        return -1;
    }

    /// <summary>The place of the first material of a built avatar whose name holds the identifier, or -1.</summary>
    public virtual int SelectBodyMaterial(IReadOnlyList<(PackageMaterial Source, Material Material)> materials, string? identifier)
    {
        if (string.IsNullOrEmpty(identifier))
        {
            Log.Error("Body Material Not Specified");
            return -1;
        }
        for (var i = 0; i < materials.Count; i++)
            if (materials[i].Source.Name.Contains(identifier, StringComparison.Ordinal)) return i;
        Log.Warning(identifier + " Body Material Not found");
        return -1;
    }

    /// <summary>Hair of any colour keeps the strands of its style.</summary>
    protected int SelectWithTextures(IReadOnlyList<(PackageMaterial Source, Material Material)> materials, int place)
    {
        if (place < 0 || TargetMaterial == null || materials[place].Material is var worn && worn.Shader != TargetShader) return place;
        foreach (var texture in hairTextures) TargetMaterial.SetTexture(texture, materials[place].Material.GetTexture(texture));
        return place;
    }
}

/// <summary>The swatch that stands for another choice in pickers.</summary>
public class MaterialDataIconColor : MaterialDataContainer
{
    public Color IconColor { get; set; }

    public string? TargetContainerType { get; set; }
}

public sealed class MaterialDataEyeBrowContainer : MaterialDataContainer
{
    public MaterialDataEyeBrowContainer() => (MaterialPrefix, DataPrefix) = ("EyeBrowMaterial", "EyeBrowMaterialData");

    public Color IconColor { get; set; }
}

public sealed class MaterialDataEyeContainer : MaterialDataContainer
{
    public MaterialDataEyeContainer() => (MaterialPrefix, DataPrefix) = ("EyeMaterial", "EyeMaterialData");

    public Color InnerIconColor { get; set; }

    public Color OuterIconColor { get; set; }
}

public sealed class MaterialDataFacialHairContainer : MaterialDataContainer
{
    public MaterialDataFacialHairContainer() => (MaterialPrefix, DataPrefix) = ("FacialHairMaterial", "FacialHairMaterialData");

    public Color IconColor { get; set; }

    public override int SelectBodyMaterial(IReadOnlyList<(PackageMaterial Source, Material Material)> materials, string? identifier) =>
        SelectWithTextures(materials, base.SelectBodyMaterial(materials, identifier));
}

public sealed class MaterialDataHairContainer : MaterialDataContainer
{
    public MaterialDataHairContainer() => (MaterialPrefix, DataPrefix) = ("HairMaterial", "HairMaterialData");

    public Color IconColor { get; set; }

    public override int SelectBodyMaterial(IReadOnlyList<(PackageMaterial Source, Material Material)> materials, string? identifier) =>
        SelectWithTextures(materials, base.SelectBodyMaterial(materials, identifier));
}

public sealed class MaterialDataSkinContainer : MaterialDataContainer
{
    public MaterialDataSkinContainer() => (MaterialPrefix, DataPrefix) = ("SkinMaterial", "SkinMaterialData");

    public Texture? MetallicSmoothness { get; set; }

    public Texture? NormalMap { get; set; }

    public Texture? TranslusencyMap { get; set; }

    public Color SkinColor { get; set; }

    public Color IconColor { get; set; }
}

/// <summary>Choices that their authors keep together.</summary>
public sealed class MaterialDataContainerList : DataAsset
{
    public List<MaterialDataContainer> MaterialContainers { get; set; } = [];
}

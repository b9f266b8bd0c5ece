/*
 * Completes materials whose shader is missing or isn't the one they were recorded with. For each
 * of them the service loads the shared setup that the recorded hash names, takes over its shader
 * and then writes the recorded keywords, queue and properties onto the material. The loaded setups
 * are tied to the reference of the asset, so they live as long as it does. The utility does the
 * writing and can also build a material from a record alone.
 */
using Moxaris.Assets;
using Moxaris.Models;

namespace Moxaris.Components.Avatars;

/// <summary>Gives materials that were stored without their shader the one of the shared setups.</summary>
public interface IShaderlessAssetService
{
    /// <summary>Takes over the reference, and gives one that keeps the setups as well. Empty for an asset that isn't there.</summary>
    Task<Ref<T>> LoadShadersAsync<T>(Ref<T> assetRef) where T : class, IShaderlessAsset;
}

/// <summary>
/// A material needs a setup when it is null or when the key of its shader differs from the recorded
/// hash.
/// </summary>
public sealed class ShaderlessAssetService(IAssetsService assetsService) : IShaderlessAssetService
{
    public async Task<Ref<T>> LoadShadersAsync<T>(Ref<T> assetRef) where T : class, IShaderlessAsset
    {
        if (assetRef.Item is not { } asset) return default;
        // Most materials bring their shader.
        var setups = asset.ShaderlessMaterials.materials.FindAll(
            found => found.material == null || ShadersContainer.KeyOf(found.material.Shader) != found.hash);
        // With nothing to complete, the caller gets its own reference back. Otherwise the new one
        // holds the asset's reference and those of all setups, which are loaded side by side, and
        // must be the one that is disposed.
        return setups.Count == 0 ? assetRef
            : CreateRef.FromDependentResource(asset, [(Ref)assetRef, .. await Task.WhenAll(setups.Select(ProcessMaterialProperties))]);
    }

    private async Task<Ref> ProcessMaterialProperties(MaterialProps materialProp)
    {
        // The hash is also the address under which the setup is loaded.
        var setup = await assetsService.LoadAssetAsync<ShadersContainer>(materialProp.hash);
        if (setup.Item?.Material is { } template) ShaderlessMaterialUtility.SetShaderProps(materialProp, template);
        // Returned even when it is empty, so that it is released with the others. The material
        // then stays as it was.
        return setup;
    }
}

[AutoResolve(12)]
public sealed class ShaderlessAssetServiceInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder) => builder.Register<ShaderlessAssetService>().As<IShaderlessAssetService>();
}

public static class ShaderlessMaterialUtility
{
    public static void SetShaderProps(MaterialProps materialProp, Material templateMaterial)
    {
        // The shader comes first, since the properties written next are those of this shader.
        if (materialProp.material is { } material) material.Shader = templateMaterial.Shader;
        SetShaderPropsData(materialProp.data, materialProp.material);
    }

    /// <summary>The material as it was recorded; a new one where there is none.</summary>
    public static Material SetShaderPropsData(ShaderPropertiesData propertiesData, Material? material)
    {
        material ??= new(Shader.Get(propertiesData.shaderName)) { Name = propertiesData.materialName };
        // Replaces the whole set, so keywords the material had before are gone unless they were
        // recorded. Those recorded as invalid are set as well.
        material.Keywords = [.. Keywords(ShaderPropertiesData.ValidKeywords), .. Keywords(ShaderPropertiesData.InvalidKeywords)];
        material.Queue = Field(ShaderPropertiesData.CustomRenderQueue).GetAsInt();
        foreach (var property in propertiesData.serializedProperties) SetProperty(property, material);
        return material;

        // A record without the field stops the work with an exception that names material and
        // field, rather than leaving a default that would only show as a wrong look.
        ShaderField Field(string name) =>
            propertiesData.serializedFields.Find(field => field.name == name)
                ?? throw new InvalidDataException($"{propertiesData.materialName} was recorded without its {name}.");

        List<string> Keywords(string name) =>
            Field(name).GetAsStringList() ?? throw new InvalidDataException($"The {name} of {propertiesData.materialName} are no texts.");
    }

    private static void SetProperty(Models.ShaderProperty property, Material material)
    {
        // The recorded type decides which getter and setter are used, and they have to agree. A
        // type without a case leaves the material unchanged.
        switch (property.type)
        {
            case ShaderPropertyType.Color:
                material.SetColor(property.name, property.GetAsColor());
                break;
            case ShaderPropertyType.Vector:
                material.SetVector(property.name, property.GetAsVector());
                break;
            // A range is a float with limits, so both are read and set alike.
            case ShaderPropertyType.Float or ShaderPropertyType.Range:
                material.SetFloat(property.name, property.GetAsFloat());
                break;
            case ShaderPropertyType.Int:
                material.SetInt(property.name, property.GetAsInt());
                break;
            case ShaderPropertyType.TexEnv:
                // Scale and offset are recorded with the texture and have to be set with it, or
                // the picture would lie differently on the surface.
                var picture = property.GetAsTextureProp() ?? throw new InvalidDataException($"{property.name} of {material.Name} is no texture.");
                material.SetTexture(property.name, picture.texture);
                material.SetTextureTransform(property.name, picture.scale, picture.offset);
                break;
        }
    }
}

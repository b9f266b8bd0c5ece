/*
 * Fills the built-in resources with what avatars ask for by name: texture bakers, shader infos, a
 * base texture, tattoo settings and skeleton modifiers. Register hands over a factory for each of
 * them, and also calls the registrations of avatar controllers and body presets.
 */
using Moxaris.Components.Shaders;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Resources;
using Moxaris.Stage;

namespace Moxaris.Components.Avatars;

/// <summary>What avatars look up among the built-in resources.</summary>
public static class AvatarResources
{
    private const string MaterialVersion = "1-0-0";

    public static void Register()
    {
        // Gives six entries, from "PluroBakers/LQ-PluroSimpleBaker" at 512 to
        // "PluroBakers/HQ-PipelineBaker" at 2048. The loop variables are new in each pass, so a
        // factory that runs later still has its own name and size.
        foreach (var (quality, size) in (ReadOnlySpan<(string, int)>)[("LQ", 512), ("MQ", 1024), ("HQ", 2048)])
            foreach (var name in (string[])[quality + "-PluroSimpleBaker", quality + "-PipelineBaker"])
                BuiltInResources.Add("PluroBakers/" + name, () => SimpleBakers.Make(name, size));
        AddShader("PluroShaderInfo", "Custom/Regions");
        BuiltInResources.Add(PluroMaterial.BaseMaterialResourcePath, () => new Texture(1, 1, [255, 255, 255, 255], PluroMaterial.BaseMaterialResourcePath));
        AddShader("PluroSkinInfo", "Custom/Skin");
        AddShader("PluroHairInfo", "Custom/Hair");
        AddShader("PluroEyesInfo", "Custom/Eyes");
        BuiltInResources.Add("DefaultPluroSkinTattooSettings", () => new PluroSkinTattooSettings { Name = "DefaultPluroSkinTattooSettings" });
        AvatarControllerFactory.Register();
        BuiltInResources.Add("MxSkelModifierData/body_childJointRegionalized_mxSkelModifierData",
            () => UnifiedFigure.MakeModifiers("body_childJointRegionalized_mxSkelModifierData"));
        BodyPresets.Register();
    }

    // Stored designs name the version.
    private static void AddShader(string name, string shader) =>
        BuiltInResources.Add(name, () => new MoxarisShaderInfo { Name = name, material = new(Shader.Get(shader)), version = MaterialVersion });
}

using Moxaris.Components.Shaders;

namespace Moxaris.Components.Avatars;

/// <summary>
/// Bakes a tiny skin, once in a run. Some drivers take half a second to compile what that needs. An editor has it done when it
/// has opened and people look around; no later bake waits for it, and neither does whoever edits nothing.
/// </summary>
public static class SkinBakingRehearsal
{
    private static bool isDone;

    static SkinBakingRehearsal() => ProcessStatics.OnReset(() => isDone = false);

    public static async Task RunOnceAsync()
    {
        if (isDone || !FeatureManager.IsOn(SharedFeatureFlags.SkinBaking)) return;
        isDone = true;
        await Waits.RealSeconds(1);
        var skin = MoxarisShaders.PluroSkin!.NewMaterial();
        // As drivers compile it for the kinds of its textures, these are of the kinds that bodies bring.
        Texture[] textures = [Tiny("_Detail", isLinear: false), Tiny("_MetallicSmoothness", isLinear: true), Tiny("_Translucency", isLinear: true)];
        foreach (var texture in textures) skin.SetTexture(texture.Name, texture);
        var tattoos = new PluroSkinTattooSettings { slotTextureWidth = 4, slotTextureHeight = 4 }.CreateTattoosRenderTexture();
        Blit.Draw(textures[0], tattoos);
        skin.SetTexture("_Tattoos", tattoos);
        var baked = await SimpleBakers.Make("Tiny", 4).BakeAsync(skin);
        baked.Dispose();
        foreach (var made in (EngineObject[])[skin, tattoos, .. textures]) made.Destroy();
    }

    private static Texture Tiny(string name, bool isLinear) => new(2, 2, name, isLinear) { HasMips = true, Filter = FilterMode.Trilinear };
}

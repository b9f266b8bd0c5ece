using Moxaris.Components.Shaders;

namespace Moxaris.Components.Avatars;

/// <summary>The pictures of the tattoos that skin can have at the same time.</summary>
public sealed class PluroSkinTattooSettings : DataAsset
{
    public int slots = 8;
    public int slotTextureWidth = 512;
    public int slotTextureHeight = 512;
    public WrapMode wrapMode = WrapMode.Repeat;
    public FilterMode filterMode = FilterMode.Bilinear;
    public int anisoLevel = 1;
    public bool mipMaps = true;
    public float mipMapBias;

    /// <summary>A clear texture with a layer for each tattoo.</summary>
    public RenderTexture CreateTattoosRenderTexture() => new TextureConfig
    {
        Width = slotTextureWidth,
        Height = slotTextureHeight,
        WrapMode = wrapMode,
        FilterMode = filterMode,
        AnisoLevel = anisoLevel,
        MipMaps = mipMaps,
        MipMapBias = mipMapBias,
    }.CreateRenderTexture(slots);
}

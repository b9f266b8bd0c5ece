/*
 * Keeps the storage choices for a baked map as an asset. GetTextureConfig hands on size and
 * sampling, while texture type, readability and compression are not part of that config and have
 * to be read from here by whoever makes the final texture.
 */
namespace Moxaris.Components.Shaders;

/// <summary>How a baked map is to be stored.</summary>
public sealed class TextureSettings : DataAsset
{
    public enum Type { Texture2D = 0, RenderTexture = 1 }

    public Type textureType;
    public int width = 2048;
    public int height = 2048;
    public WrapMode wrapMode = WrapMode.Repeat;
    public FilterMode filterMode = FilterMode.Bilinear;
    public int anisoLevel = 1;
    public bool mipMaps = true;
    public float mipMapBias;

    /// <summary>Leaves the pixels to the graphics card. This and compression are for plain textures only.</summary>
    public bool nonReadable = true;
    public bool compress = true;
    public bool highQualityCompression = true;

    /// <summary>
    /// Without compress the quality flag has no effect. With both set, as they are at first, the
    /// result is High.
    /// </summary>
    public TextureCompression Compression =>
        !compress ? TextureCompression.None : highQualityCompression ? TextureCompression.High : TextureCompression.Normal;

    /// <summary>
    /// Linearity comes from the caller because no field here holds it. IsHalfFloat is not set and
    /// so stays false.
    /// </summary>
    public TextureConfig GetTextureConfig(bool isLinear) => new()
    {
        Width = width,
        Height = height,
        IsLinear = isLinear,
        WrapMode = wrapMode,
        FilterMode = filterMode,
        AnisoLevel = anisoLevel,
        MipMaps = mipMaps,
        MipMapBias = mipMapBias,
    };

    /// <summary>
    /// Takes over the settings but not the asset's name. A new field has to be added here too, or
    /// copies keep their old value for it.
    /// </summary>
    public void CopyFrom(TextureSettings source)
    {
        textureType = source.textureType;
        width = source.width;
        height = source.height;
        wrapMode = source.wrapMode;
        filterMode = source.filterMode;
        (anisoLevel, mipMaps, mipMapBias) = (source.anisoLevel, source.mipMaps, source.mipMapBias);
        (nonReadable, compress, highQualityCompression) = (source.nonReadable, source.compress, source.highQualityCompression);
    }
}

/*
 * Carries size, number format and sampling of a texture as a plain value and creates render
 * textures or plain textures from it. Both creating methods give size and format to the
 * constructor, which fixes them, and pass the new texture through ApplyTo for the sampling before
 * they hand it out.
 */
namespace Moxaris.Components.Shaders;

/// <summary>Describes a texture that is to be made.</summary>
public record struct TextureConfig()
{
    /// <summary>
    /// Made with new() so that the initial values below apply; default(TextureConfig) skips them
    /// and has a size of 0 by 0.
    /// </summary>
    public static TextureConfig Default { get; } = new();

    public int Width { get; set; } = 1024;

    public int Height { get; set; } = 1024;

    /// <summary>It holds numbers and not colours.</summary>
    public bool IsLinear { get; set; }

    public bool IsHalfFloat { get; set; }

    public WrapMode WrapModeU { get; set; } = WrapMode.Repeat;

    public WrapMode WrapModeV { get; set; } = WrapMode.Repeat;

    /// <summary>
    /// Only a shorthand for setting both directions; read them one by one.
    /// </summary>
    public WrapMode WrapMode { set => (WrapModeU, WrapModeV) = (value, value); }

    public FilterMode FilterMode { get; set; } = FilterMode.Bilinear;

    public int AnisoLevel { get; set; } = 1;

    public bool MipMaps { get; set; }

    public float MipMapBias { get; set; }

    public readonly RenderTexture CreateRenderTexture(int layers = 1)
    {
        var texture = new RenderTexture(Width, Height, hasDepth: false, isLinear: IsLinear, isHalfFloat: IsHalfFloat, layers: layers);
        ApplyTo(texture);
        return texture;
    }

    public readonly Texture CreateTexture2D()
    {
        // Half float wins over linear here: a config with both set makes a texture that is not
        // linear, one with IsLinear alone makes a linear one.
        var texture = new Texture(Width, Height, isLinear: IsLinear && !IsHalfFloat);
        ApplyTo(texture);
        return texture;
    }

    /// <summary>Only what was not drawn yet takes it over.</summary>
    private readonly void ApplyTo(Texture texture)
    {
        (texture.WrapU, texture.WrapV, texture.Filter, texture.Anisotropy) = (WrapModeU, WrapModeV, FilterMode, AnisoLevel);
        (texture.HasMips, texture.MipBias) = (MipMaps, MipMapBias);
    }
}

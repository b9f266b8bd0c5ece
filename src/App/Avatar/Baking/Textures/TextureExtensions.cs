namespace Moxaris.Components.Shaders;

/// <summary>Copies between textures and render textures. Those that nobody reads on the processor never leave the graphics card.</summary>
public static class TextureExtensions
{
    public static TextureConfig GetConfig(this Texture texture) => new()
    {
        Width = texture.Width,
        Height = texture.Height,
        IsLinear = texture.IsLinear,
        IsHalfFloat = texture is RenderTexture { IsHalfFloat: true },
        WrapModeU = texture.WrapU,
        WrapModeV = texture.WrapV,
        FilterMode = texture.Filter,
        AnisoLevel = texture.Anisotropy,
        MipMaps = texture.HasMips,
        MipMapBias = texture.MipBias,
    };

    public static RenderTexture ToRenderTexture(this Texture texture) => texture.ToRenderTexture(texture.GetConfig());

    /// <summary>The same picture, also in another size.</summary>
    public static RenderTexture ToRenderTexture(this Texture texture, TextureConfig config)
    {
        var copy = config.CreateRenderTexture();
        if (texture is RenderTexture source) Blit.Copy(source, copy);
        else Blit.Draw(texture, copy);
        return copy;
    }

    /// <param name="nonReadable">Leaves the pixels to the graphics card.</param>
    public static Texture ToTexture2D(this Texture texture, bool nonReadable, TextureCompression compression) =>
        texture.ToTexture2D(texture.GetConfig(), nonReadable, compression);

    /// <summary>A texture of that kind, size and sampling with the same picture.</summary>
    public static Texture ToTexture2D(this Texture texture, TextureConfig config, bool nonReadable, TextureCompression compression)
    {
        if ((config.Width, config.Height) != (texture.Width, texture.Height))
        {
            var resized = texture.ToRenderTexture(config with { MipMaps = false });
            try
            {
                return resized.ToTexture2D(config, nonReadable, compression);
            }
            finally
            {
                resized.Destroy();
            }
        }
        var copy = config.CreateTexture2D();
        copy.Compression = compression;
        // Half floats are turned into bytes on the way.
        if (nonReadable && texture is not RenderTexture { IsHalfFloat: true }) copy.CopyFrom(texture);
        else copy.Replace(copy.Width, copy.Height, texture is RenderTexture ? texture.Pixels : (byte[])texture.Pixels.Clone());
        return copy;
    }
}

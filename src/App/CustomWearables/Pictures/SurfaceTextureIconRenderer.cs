using System.Numerics;
using Moxaris.Components.Shaders;

namespace Moxaris.CustomWearables.Service;

/// <summary>Takes pictures of surfaces, each on a cushion of light cloth.</summary>
public sealed class SurfaceTextureIconRenderer : IDisposable
{
    private const int IconSize = 128, KeptIcons = 100;

    /// <summary>How much of the cushion is seen, so that it fills the picture.</summary>
    private const float Shown = 0.8f;
    private const float SurfaceScale = 2;

    private readonly PictureBooth booth = new();
    private readonly PictureCache<string> icons = new(KeptIcons);
    private Node? cushion;

    /// <summary>A new picture at each call, for the caller.</summary>
    public Ref<Texture> RenderIconAsTexture(Texture? texture)
    {
        if (!cushion.IsAlive()) cushion = Samples.Cushion(LightCloth());
        var cloth = cushion.Get<MeshRenderer>()!.SharedMaterial!;
        cloth.SetTexture(PluroShaderRegionProperty.Material, 0, texture);
        var icon = booth.Take(cushion, $"{texture?.Name}_icon", IconSize, Shown, new(0, 0, -2), Quaternion.Identity);
        cloth.SetTexture(PluroShaderRegionProperty.Material, 0, null);
        return CreateRef.FromEngineObject(icon);
    }

    /// <inheritdoc cref="RenderIconAsTexture"/>
    public Ref<Sprite> RenderIconAsSprite(Texture? texture) => PictureCache<string>.SpriteOf(RenderIconAsTexture(texture));

    /// <summary>Once for each key, whatever the texture is later.</summary>
    public Task<Ref<Texture>> CachedRenderIconAsTexture(string? key, Texture? texture) =>
        IsKey(key) ? icons.TextureAsync(key!, () => Task.FromResult(RenderIconAsTexture(texture))) : Task.FromResult(default(Ref<Texture>));

    /// <inheritdoc cref="CachedRenderIconAsTexture"/>
    public Task<Ref<Sprite>> CachedRenderIconAsSprite(string? key, Texture? texture) =>
        IsKey(key) ? icons.SpriteAsync(key!, () => Task.FromResult(RenderIconAsTexture(texture))) : Task.FromResult(default(Ref<Sprite>));

    /// <summary>Pictures that somebody holds stay.</summary>
    public void ClearCache() => icons.Clear();

    public void Dispose() => ClearCache();

    private static Material LightCloth()
    {
        var cloth = Samples.Cloth();
        cloth.SetColor(PluroShaderRegionProperty.Color, 0, Color.FromRgb(0xE9E4F5));
        cloth.SetFloat(PluroShaderRegionProperty.MaterialScale, 0, SurfaceScale);
        return cloth;
    }

    private static bool IsKey(string? key)
    {
        if (string.IsNullOrEmpty(key)) CrashReporter.LogError($"[{nameof(SurfaceTextureIconRenderer)}] the given caching key is null or empty");
        return !string.IsNullOrEmpty(key);
    }
}

using Moxaris.Components.Avatars.Context;
using Moxaris.Components.Shaders;

namespace Moxaris.Customization.Designer;

/// <summary>Prints a picture onto the piece that is being designed, from where its guide stands.</summary>
public sealed class Tattooenator : Component
{
    private Texture? projectorTexture, outputTexture;
    private (int Width, int Height) targetTextureSize = (ProjectedTextureRemoteLoaderService.Size, ProjectedTextureRemoteLoaderService.Size);

    public TexturePlacementBehavior Placement { get; set; } = null!;

    public Func<Material?> GetCloth { get; set; } = () => null;

    public CylinderMeshGenerator? ProceduralRayguide { get; set; }

    public ProjectionType ProjectionType { get; set; }

    /// <summary>The picture lies on the cloth. The texture is the same each time.</summary>
    public event Action<Texture>? ProjectedTextureReady;

    public void SetProjectorTexture(Texture texture) => projectorTexture = texture;

    /// <summary>Of what is printed, from the next time on.</summary>
    public void SetTargetTextureSize(int width, int height) => targetTextureSize = (width, height);

    /// <summary>Takes some frames, and never blocks one. Nothing of an earlier picture stays.</summary>
    /// <returns>False when there is no picture or no cloth.</returns>
    public async Task<bool> Project()
    {
        if (projectorTexture is not { } picture || Placement.Target is not { } cloth || ProceduralRayguide is not { } guide) return false;
        var printed = ProjectionType switch
        {
            ProjectionType.PerProjectorPixelRaycast => await PerPixelRaycast(cloth, guide.Strip, picture),
            ProjectionType.SingleTileUVRemapRenderFeature => await TileProjection.DrawAsync(cloth, guide.Strip, picture, targetTextureSize),
            ProjectionType.SingleTileDirectRemapTexture2Texture => TileProjection.Remap(cloth, guide.Strip, picture),
            _ => null,
        };
        if (printed == null || !this.IsAlive()) return false;
        UpdateFreelyPlacedTexture(printed);
        ProjectedTextureReady?.Invoke(printed);
        return true;
    }

    public void UpdateFreelyPlacedTexture(Texture? texture) => GetCloth()?.SetTexture(PluroShaderProperty.DecalAlbedoTransparency, texture);

    protected override void OnDestroyed()
    {
        if (outputTexture != null) DestroyUnusedAsync(outputTexture, GetCloth()).Forget();
    }

    private async Task<Texture?> PerPixelRaycast(TargetCloth cloth, ProjectorStrip strip, Texture picture)
    {
        var (width, height) = targetTextureSize;
        var pixels = await new Raycasternator(cloth, strip, picture.Pixels, (picture.Width, picture.Height), (width, height)).LaunchJobChain();
        if (!this.IsAlive()) return null;
        outputTexture ??= new(width, height, "jobTexture") { HasMips = true, Filter = FilterMode.Trilinear, Wrap = WrapMode.Clamp };
        outputTexture.Replace(width, height, pixels);
        return outputTexture;
    }

    /// <summary>The cloth shows the picture until it has loaded the stored one.</summary>
    private static async Task DestroyUnusedAsync(Texture picture, Material? cloth)
    {
        await Waits.Until(() => !cloth.IsAlive() || cloth.GetTexture(PluroShaderProperty.DecalAlbedoTransparency) != picture);
        picture.Destroy();
    }
}

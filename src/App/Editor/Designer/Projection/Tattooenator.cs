using Moxaris.Components.Shaders;

namespace Moxaris.Customization.Designer;

/// <summary>Prints a picture onto the piece that is being designed, from where its guide stands.</summary>
public sealed class Tattooenator : Component
{
    /// <summary>At half of it, a picture on a chest is little more than 100 pixels wide.</summary>
    private const int TargetTextureSize = 2048;

    private byte[] decalPixels = [];
    private (int Width, int Height) decalSize;
    private Texture? outputTexture;

    public TexturePlacementBehavior Placement { get; set; } = null!;

    public Func<Material?> GetCloth { get; set; } = () => null;

    public CylinderMeshGenerator? ProceduralRayguide { get; set; }

    /// <summary>The picture lies on the cloth. The texture is the same each time.</summary>
    public event Action<Texture>? ProjectedTextureReady;

    public void SetProjectorTexture(Texture texture) => (decalPixels, decalSize) = (texture.Pixels, (texture.Width, texture.Height));

    /// <summary>Takes some frames, and never blocks one. Nothing of an earlier picture stays.</summary>
    /// <returns>False when there is no picture or no cloth.</returns>
    public async Task<bool> Project()
    {
        if (decalPixels.Length == 0 || Placement.Target is not { } cloth || ProceduralRayguide is not { } guide) return false;
        var pixels = await new Raycasternator(cloth, guide.Strip, decalPixels, decalSize, (TargetTextureSize, TargetTextureSize)).LaunchJobChain();
        if (!this.IsAlive()) return false;
        outputTexture ??= new(TargetTextureSize, TargetTextureSize, "jobTexture") { HasMips = true, Filter = FilterMode.Trilinear, Wrap = WrapMode.Clamp };
        outputTexture.Replace(TargetTextureSize, TargetTextureSize, pixels);
        UpdateFreelyPlacedTexture(outputTexture);
        ProjectedTextureReady?.Invoke(outputTexture);
        return true;
    }

    public void UpdateFreelyPlacedTexture(Texture? texture) => GetCloth()?.SetTexture(PluroShaderProperty.DecalAlbedoTransparency, texture);

    protected override void OnDestroyed()
    {
        if (outputTexture != null) DestroyUnusedAsync(outputTexture, GetCloth()).Forget();
    }

    /// <summary>The cloth shows the picture until it has loaded the stored one.</summary>
    private static async Task DestroyUnusedAsync(Texture picture, Material? cloth)
    {
        await Waits.Until(() => !cloth.IsAlive() || cloth.GetTexture(PluroShaderProperty.DecalAlbedoTransparency) != picture);
        picture.Destroy();
    }
}

using Moxaris.Components.Shaders;

namespace Moxaris.CustomWearables.Outfits;

/// <summary>How the baked maps of a garment's part are stored.</summary>
public sealed class SplitTextureSettings : DataAsset
{
    public TextureSettings? textureSettings;

    /// <summary>Larger parts get more pixels, and not all of them the size of the settings.</summary>
    public bool useSurfacePixelDensity;
    public SurfacePixelDensity surfacePixelDensity;
}

/// <summary>A map that is baked, and the texture property of the baked material that shows it.</summary>
/// <param name="splitTextureSettings">Null for those of the builder.</param>
public readonly record struct BodyMaterialExportMap(MaterialMapExporter mapExporter, string bodyChannel, SplitTextureSettings? splitTextureSettings = null);

/*
 * Rebuilds the model of a wearable's regions and styles from the values held in a material's
 * shader properties. The methods for several regions go through the indices from 0 to count - 1
 * and leave each to the method for one; in the end GetStyle does the reading. Nothing is cached,
 * so each call shows the material as it is at that moment.
 */
using Moxaris.Components.Shaders;
using Moxaris.CustomWearables.Model;

namespace Moxaris.Components.Avatars;

/// <summary>Reads back what a material shows. Its textures are named after their ids. Null without a material.</summary>
public static class PluroMaterialUtility
{
    /// <summary>
    /// The material is checked before the first region is read, which is why the single results are
    /// taken as not null. A count of 0 gives an empty array, not null.
    /// </summary>
    public static Region[]? GetRegions(Material? material, int count) =>
        material.IsAlive() ? [.. Enumerable.Range(0, count).Select(index => GetRegion(material, index)!)] : null;

    /// <summary>
    /// Indices begin at 0 and region numbers at 1, so index 2 becomes region 3.
    /// </summary>
    public static Region? GetRegion(Material? material, int regionIndex) =>
        material.IsAlive() ? new() { RegionNumber = regionIndex + 1, Style = GetStyle(material, regionIndex) } : null;

    public static Style[]? GetStyles(Material? material, int count) =>
        material.IsAlive() ? [.. Enumerable.Range(0, count).Select(index => GetStyle(material, index)!)] : null;

    /// <summary>All but where the pattern begins.</summary>
    public static Style? GetStyle(Material? material, int regionIndex)
    {
        if (!material.IsAlive()) return null;
        // The pattern's type is worked out from two numbers, and the duotone one is asked first:
        // if both are non-zero, the type is Duotone. With both at 0 it is Textured, even where no
        // pattern texture is set and TextureId is therefore null.
        return new()
        {
            Color = material.GetColor(PluroShaderRegionProperty.Color, regionIndex),
            SurfaceTextureId = material.GetTexture(PluroShaderRegionProperty.Material, regionIndex)?.Name,
            SurfaceScale = Value(PluroShaderRegionProperty.MaterialScale),
            Pattern = new()
            {
                Type = Value(PluroShaderRegionProperty.PatternDuotone) != 0 ? PatternType.Duotone
                    : Value(PluroShaderRegionProperty.PatternWholeAt) != 0 ? PatternType.Picture : PatternType.Textured,
                TextureId = material.GetTexture(PluroShaderRegionProperty.PatternTexture, regionIndex)?.Name,
                Rotation = Value(PluroShaderRegionProperty.PatternRotation),
                Scale = Value(PluroShaderRegionProperty.PatternScale),
                Hue = Value(PluroShaderRegionProperty.PatternHue),
                Saturation = Value(PluroShaderRegionProperty.PatternSaturation),
                Gain = Value(PluroShaderRegionProperty.PatternGain),
                DuoContrast = Value(PluroShaderRegionProperty.PatternDuoContrast),
                DuoColor1 = material.GetColor(PluroShaderRegionProperty.PatternDuoColor1, regionIndex),
                DuoColor2 = material.GetColor(PluroShaderRegionProperty.PatternDuoColor2, regionIndex),
            },
        };

        float Value(PluroShaderRegionProperty property) => material.GetFloat(property, regionIndex);
    }
}

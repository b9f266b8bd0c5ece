using Moxaris.Components.Shaders;
using Moxaris.CustomWearables.Model;

namespace Moxaris.CustomWearables.Service;

/// <summary>Shows patterns in the colours that people gave them.</summary>
public static class PatternPictures
{
    private const int Size = 128;

    private static Material? cloth;

    /// <summary>Takes the reference over, and gives it back where the picture has these colours already.</summary>
    public static Ref<Texture> InColorsOf(this Ref<Texture> picture, Pattern? pattern)
    {
        if (picture.Item is not { } drawn || pattern is null or { Hue: 0, Saturation: 1, Gain: 1 }) return picture;
        if (!cloth.IsAlive()) cloth = Samples.Cloth();
        // Tiles keep their shape on cloth, so only a square fills all of it.
        var tile = RenderTexture.Borrow(Size, Size);
        Blit.Draw(drawn, tile);
        // The cloth is as clear as the picture.
        cloth.SetTexture(PluroShaderProperty.AlbedoTransparency, tile);
        cloth.SetTexture(PluroShaderRegionProperty.PatternTexture, 0, tile);
        cloth.SetFloat(PluroShaderRegionProperty.PatternHue, 0, pattern.Hue);
        cloth.SetFloat(PluroShaderRegionProperty.PatternSaturation, 0, pattern.Saturation);
        cloth.SetFloat(PluroShaderRegionProperty.PatternGain, 0, pattern.Gain);
        var longer = Math.Max(drawn.Width, drawn.Height);
        var target = RenderTexture.Borrow(Size * drawn.Width / longer, Size * drawn.Height / longer);
        Blit.Draw(null, target, cloth, cloth.Shader.Passes.Count - 1);
        var colored = CreateRef.FromEngineObject(target.ToTexture());
        RenderTexture.Return(target);
        RenderTexture.Return(tile);
        cloth.SetTexture(PluroShaderProperty.AlbedoTransparency, null);
        cloth.SetTexture(PluroShaderRegionProperty.PatternTexture, 0, null);
        picture.Dispose();
        return colored;
    }
}

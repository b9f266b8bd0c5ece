/*
 * Draws chosen channels of source textures into a render texture, one draw for each map. The maps
 * are drawn in their order, so where two of them name the same output channel the later one wins.
 * A single material, made at the first draw, serves all calls and gets its channel settings anew
 * for each map.
 */
namespace Moxaris.Components.Shaders;

public enum TextureChannel { R = 0, G = 1, B = 2, A = 3, None = 4 }

/// <summary>For each channel of a picture the channel of the texture that goes there. None leaves it as it is.</summary>
public record struct ChannelMap(Texture? Texture, TextureChannel ROutput, TextureChannel GOutput, TextureChannel BOutput, TextureChannel AOutput);

/// <summary>Packs channels of textures into one picture.</summary>
public static class TextureChannelTool
{
    private static readonly string[] outputs = ["_ROutput", "_GOutput", "_BOutput", "_AOutput"];
    private static Material? material;

    public static RenderTexture CreateFromChannels(TextureConfig config, params IEnumerable<ChannelMap> channelMaps)
    {
        var target = config.CreateRenderTexture();
        target.WriteChannels(channelMaps);
        return target;
    }

    public static void WriteChannels(this RenderTexture target, IEnumerable<ChannelMap> channelMaps)
    {
        foreach (var map in channelMaps) WriteChannels(target, map);
    }

    /// <summary>
    /// Fills the whole target, so a background colour has to be written before the channels and not
    /// after them.
    /// </summary>
    public static void WriteColor(this RenderTexture target, Color color) => target.Clear(color);

    public static void WriteChannels(this RenderTexture target, ChannelMap map)
    {
        if (map.Texture == null) return;
        material ??= new(Shader.Get("Moxaris/Utils/Texture Channel Mapper"));
        var mask = 0;
        TextureChannel[] sources = [map.ROutput, map.GOutput, map.BOutput, map.AOutput];
        for (var i = 0; i < sources.Length; i++)
        {
            if (sources[i] == TextureChannel.None) continue;
            // A skipped channel keeps the setting of an earlier map in the shared material; the
            // mask is what leaves it out.
            material.SetInt(outputs[i], (int)sources[i]);
            // Red is the highest bit: i = 0 gives 8, then 4, 2 and 1 for alpha. A map with only R
            // and A set makes 9.
            mask |= 8 >> i;
        }
        if (mask == 0) return;
        material.SetInt("_ChannelMask", mask);
        Blit.Draw(map.Texture, target, material);
    }
}

/*
 * Turns a skin material into a new material that shows baked textures. Bake goes through Channels,
 * and for each one BakeTextureChannel has the source rendered into a borrowed target and copies
 * that into a texture. Material and textures end up behind a single reference, which the caller
 * has to release.
 */
using Moxaris.Refs;

namespace Moxaris.Components.Shaders;

public interface IDecoratedSkinMaterialBaker
{
    /// <summary>A material of that shader with all that the skin shows as textures. It takes them along when it is released.</summary>
    Ref<Material> Bake(Material material, Shader bakeShader);
}

/// <summary>Draws each map that the shader of a skin can show alone into a texture of its own.</summary>
public sealed class DecoratedSkinMaterialBaker : IDecoratedSkinMaterialBaker
{
    /// <summary>
    /// ExportIndex selects what the exporter draws. Name is both the property set on the baked
    /// material and the name of the texture.
    /// </summary>
    public readonly record struct TextureChannel(int ExportIndex, int Width, int Height, string Name);

    public static readonly IReadOnlyList<TextureChannel> Channels =
    [
        new(0, 2048, 2048, "_Albedo"), new(1, 2048, 2048, "_Normal"), new(2, 512, 512, "_Metallic"), new(3, 512, 512, "_Smoothness"),
        new(4, 512, 512, "_Emission"), new(5, 512, 512, "_MakeupMasks"), new(6, 512, 512, "_RemappedSkinBrightness"),
        new(7, 512, 512, "_StickersAlpha"), new(8, 512, 512, "_IridescenceMask"), new(9, 512, 512, "_GlitterMask"),
    ];

    public Ref<Material> Bake(Material material, Shader bakeShader)
    {
        var output = CreateRef.FromEngineObject(new Material(bakeShader));
        var textures = new List<Ref>();
        try
        {
            foreach (var channel in Channels)
            {
                var texture = BakeTextureChannel(channel, material);
                // Listed at once, so that the catch can release it if a later channel fails: a
                // failure in channel 3 releases the textures of 0 to 2 and the new material.
                textures.Add(CreateRef.FromEngineObject(texture));
                output.Item!.SetTexture(channel.Name, texture);
            }
        }
        catch
        {
            output.Dispose();
            foreach (var texture in textures) texture.Dispose();
            throw;
        }
        finally
        {
            // Runs after success and failure alike, so that the caller's material is not left
            // showing a single export channel.
            material.SetFloat(MaterialMapExporter.ExportChannelPropertyId, 0);
        }
        return CreateRef.FromDependentResource(output, textures);
    }

    private static Texture BakeTextureChannel(TextureChannel channel, Material material)
    {
        // The two indices named here get a non-linear target, the others a linear one.
        var target = RenderTexture.Borrow(channel.Width, channel.Height,
            isLinear: channel.ExportIndex is not (MaterialMapExporter.AlbedoIndex or MaterialMapExporter.EmissionIndex));
        try
        {
            MaterialMapExporter.RenderExport(channel.ExportIndex, material, target);
            // The borrowed target goes back in the finally block, so the picture has to be copied
            // into a texture that can stay with the material.
            var texture = target.ToTexture2D(target.GetConfig() with { MipMaps = true, FilterMode = FilterMode.Point },
                nonReadable: true, TextureCompression.Normal);
            texture.Name = channel.Name;
            return texture;
        }
        finally
        {
            RenderTexture.Return(target);
        }
    }
}

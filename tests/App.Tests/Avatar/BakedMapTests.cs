/*
 * Draws materials into textures and compares the pixels with known input bytes. The constructor
 * builds one garment whose maps hold distinct values, so a wrong channel or map shows up as a
 * wrong number. The tests cover the simple baker, the skin baker, the mixing of channels and the
 * exporter, both at once and spread over frames. Some also look at the smallest mip level, which a
 * comparison of the full-size pixels would miss.
 */
using Moxaris.Components.Avatars;
using Moxaris.Components.Shaders;
using Moxaris.Engine.Tests.Graphics;

namespace Moxaris.App.Tests.Avatar;

public class BakedMapTests : PictureTest
{
    private readonly Material garment = new(Shader.Get("Custom/Regions"));

    public BakedMapTests()
    {
        // Left half and right half differ.
        garment.SetTexture("_AlbedoTransparency", new Texture(2, 1, [200, 100, 50, 255, 10, 20, 30, 128]) { Filter = FilterMode.Point });
        // This map and the normals are marked linear because their bytes are data, not colours,
        // and must come through without a colour conversion.
        garment.SetTexture("_MetallicSmoothness", new Texture(1, 1, [60, 70, 80, 90], isLinear: true));
        garment.SetTexture("_Normal", new Texture(1, 1, [100, 120, 240, 255], isLinear: true));
        garment.SetTexture("_Emissive", new Texture(1, 1, [50, 100, 150, 255]));
        // A gain of 1 leaves the emissive colour as it is, so the baked bytes can be compared with
        // the ones set above.
        garment.SetFloat("_EmissiveGain", 1);
    }

    [Fact]
    public void Baked_maps_hold_what_the_shader_shows()
    {
        AvatarResources.Register();
        using var baked = MoxarisShaders.LqPluroSimpleBaker!.Bake(garment);
        // The maps don't vary from top to bottom, so row 200 stands for all rows. Of the x values
        // used, 100 lies in the left half and 400 in the right.
        Color At(string map, int x) => baked.Item!.GetTexture(map)!.GetPixel(x, 200);
        AssertColor(Color.FromBytes(200, 100, 50), At("_AlbedoTransparency", 100));
        AssertColor(Color.FromBytes(10, 20, 30, 128), At("_AlbedoTransparency", 400));
        AssertColor(Color.FromBytes(100, 120, 240), At("_Normal", 100));
        // Only red and alpha are kept: (60, 70, 80, 90) becomes (60, 0, 0, 90).
        AssertColor(Color.FromBytes(60, 0, 0, 90), At("_MetallicSmoothness", 100));
        AssertColor(Color.FromBytes(50, 100, 150), At("_Emissive", 100));
    }

    [Fact]
    public void A_skin_becomes_ten_textures_that_go_with_their_material()
    {
        var skin = new Material(Shader.Get("Custom/Skin"));
        var baked = new DecoratedSkinMaterialBaker().Bake(skin, Shader.Get("Custom/Baked"));
        // The textures are collected before the result is disposed, because they are needed
        // afterwards to see that they went with it.
        Texture[] textures = [.. DecoratedSkinMaterialBaker.Channels.Select(channel => baked.Item!.GetTexture(channel.Name)!)];
        Assert.Equal(DecoratedSkinMaterialBaker.Channels.Select(channel => (channel.Name, channel.Width)),
            textures.Select(texture => (texture.Name, texture.Width)));
        // The source material must come back with its export switch at 0, or it would go on
        // showing a single channel.
        Assert.Equal(0, skin.GetFloat("_ChannelExport"));
        baked.Dispose();
        FrameLoop.Step();
        Assert.All(textures, texture => Assert.False(texture.IsAlive()));
    }

    [Fact]
    public void Channels_of_several_textures_make_one_picture_also_in_another_size()
    {
        var (red, gray) = (new Texture(1, 1, [200, 10, 20, 255], isLinear: true), new Texture(1, 1, [90, 90, 90, 255], isLinear: true));
        // Maps are laid over each other in order, and None leaves a channel as it was. The gray
        // one fills red, green and blue with 90, then the second puts its red of 200 into green,
        // which gives (90, 200, 90).
        var made = TextureChannelTool.CreateFromChannels(new() { Width = 8, Height = 8, IsLinear = true },
            new ChannelMap(gray, TextureChannel.R, TextureChannel.R, TextureChannel.R, TextureChannel.A),
            new ChannelMap(red, TextureChannel.None, TextureChannel.R, TextureChannel.None, TextureChannel.None));
        var small = made.ToTexture2D(made.GetConfig() with { Width = 4, Height = 2 }, nonReadable: false, TextureCompression.None);
        Assert.Equal((4, 2), (small.Width, small.Height));
        AssertColor(Color.FromBytes(90, 200, 90), small.GetPixel(1, 1));
    }

    [Theory, InlineData(TextureSettings.Type.Texture2D, true), InlineData(TextureSettings.Type.Texture2D,
        false), InlineData(TextureSettings.Type.RenderTexture, true)]
    public void Channels_come_from_several_maps(TextureSettings.Type type, bool isNonReadable)
    {
        // The numbers choose a map of the garment, the letters a channel in it. Map 1 gives 120
        // and 100 from the normals, and red of map 3 gives 90, the smoothness. Alpha has no source
        // and takes the default, 0.2 * 255 = 51.
        var exporter = new MaterialMapExporter
        {
            defaultChannels = new(0, 0, 0, 0.2f),
            rChannel = new(1, TextureChannel.G),
            gChannel = new(1, TextureChannel.R),
            bChannel = new(3, TextureChannel.R),
            aChannel = new(0, TextureChannel.None),
        };
        // Red and green share map 1, blue needs map 3, and alpha needs none, so two maps are
        // drawn.
        Assert.Equal((false, -1, 2), (exporter.IsRawExport, exporter.RawExportIndex, exporter.GetChannelMaps().Count));
        var settings = new TextureSettings { textureType = type, width = 8, height = 4, nonReadable = isNonReadable, filterMode = FilterMode.Trilinear };
        var map = exporter.Export(garment, settings)!;
        Assert.Equal((8, 4, FilterMode.Trilinear, true), (map.Width, map.Height, map.Filter, map.HasMips));
        Assert.Equal((type == TextureSettings.Type.RenderTexture, type == TextureSettings.Type.Texture2D && !isNonReadable),
            (map is RenderTexture, map.IsReadable));
        AssertColor(Color.FromBytes(120, 100, 90, 51), map.GetPixel(2, 2));
    }

    [Fact]
    public void Small_pictures_of_a_copy_are_those_of_its_source()
    {
        // Four pixels of four bytes make a row of 16, so i / 16 % 2 gives rows that alternate
        // between 0 and 200. Such stripes blend in the smaller levels.
        var source = new Texture(4, 4, [.. Enumerable.Range(0, 64).Select(i => (byte)(i % 4 == 3 ? 255 : i / 16 % 2 * 200))])
        {
            HasMips = true, Filter = FilterMode.Trilinear,
        };
        var copy = source.ToTexture2D(nonReadable: true, TextureCompression.None);
        Assert.Equal(Smallest(source), Smallest(copy));
        Assert.Equal(source.Pixels, copy.Pixels);
        // The smallest level has to be a blend; if it matched a source pixel, the comparison of
        // the levels would prove nothing.
        Assert.NotEqual(source.GetPixel(0, 0), Smallest(copy));
    }

    [Fact]
    public void A_map_that_is_spread_over_frames_is_the_same_as_one_that_is_drawn_at_once()
    {
        var exporter = new MaterialMapExporter
        {
            gChannel = new(0, TextureChannel.G),
            bChannel = new(0, TextureChannel.B),
            aChannel = new(0, TextureChannel.A),
        };
        // It takes several strips.
        var settings = new TextureSettings { width = 1024, height = 1024, filterMode = FilterMode.Trilinear };
        var spread = exporter.ExportAsync(garment, settings);
        while (!spread.IsCompleted) FrameLoop.Step();
        // Result is read only after the loop has stepped the frames to the end, since waiting on
        // it here would stop the frames it depends on.
        var (atOnce, inStrips) = (exporter.Export(garment, settings)!, spread.Result!);
        Assert.True(atOnce.Pixels.AsSpan().SequenceEqual(inStrips.Pixels));
        Assert.Equal(Smallest(atOnce), Smallest(inStrips));
        Assert.NotEqual(Smallest(atOnce), atOnce.GetPixel(0, 0));
    }

    /// <summary>
    /// Drawing into a single pixel makes the sampler take the smallest mip level. That needs a
    /// texture with mips and trilinear filtering, which the callers set.
    /// </summary>
    private static Color Smallest(Texture texture)
    {
        var pixel = new RenderTexture(1, 1, hasDepth: false);
        Blit.Draw(texture, pixel);
        return pixel.ToTexture().GetPixel(0, 0);
    }
}

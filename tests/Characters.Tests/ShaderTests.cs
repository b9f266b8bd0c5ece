/*
 * Renders small scenes and texture passes with the body and clothing shaders and checks single
 * pixels. Tests of the visible look place objects before a camera and capture a picture. Tests of
 * exported maps draw the last pass of a shader into a render texture with Blit and read that back.
 * Materials are mostly changed one property at a time, so a wrong pixel points to the property
 * just set.
 */
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Tests.Graphics;

namespace Moxaris.Characters.Tests;

public class ShaderTests : PictureTest
{
    /// <summary>
    /// Compares the sum of the linear colour channels at two points of the ball's middle column,
    /// with rows counted from below. The upper one must be half as bright again as the lower, and
    /// the lower must not be black, so shade still gets some light.
    /// </summary>
    [Theory]
    [InlineData("Custom/Skin")]
    [InlineData("Custom/Eyes")]
    [InlineData("Custom/Hair")]
    [InlineData("Custom/FacialHair")]
    [InlineData("Custom/Brows")]
    [InlineData("Custom/Teeth")]
    public void Each_shader_of_the_body_shows_light_and_shade(string name)
    {
        new Node("Ball") { LocalPosition = new(0, 0, 2) }.Add<MeshRenderer>(ball =>
        {
            ball.SetMesh(Mesh.CreateSphere());
            ball.SharedMaterial = new(Shader.Get(name));
        });
        new Node("Light") { LocalEuler = new(60, 0, 0) }.Add<Light>(light => light.Shadows = ShadowKind.Soft);
        var picture = new Node("Camera").Add<Camera>(camera => camera.FieldOfView = 40).Capture(48, 48, Color.Clear);
        Keep(picture, name.Replace('/', '-'));
        float At(int y) => picture.GetPixel(24, y).ToLinear() is var color ? color.R + color.G + color.B : 0;
        Assert.True(At(34) > 1.5f * At(8) && At(8) > 0.01f, $"{At(34)} above, {At(8)} below");
    }

    /// <summary>
    /// The texture's alpha of 135 out of 255 is only about a half, yet the picture's alpha must be
    /// 1 where the surface is kept, with and without multisampling. The background is clear, so it
    /// can't supply that alpha.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(4)]
    public void What_is_cut_out_is_solid_where_it_remains(int samples)
    {
        new Node("Ball") { LocalPosition = new(0, 0, 2) }.Add<MeshRenderer>(ball =>
        {
            ball.SetMesh(Mesh.CreateSphere());
            ball.SharedMaterial = new(Shader.Get("Custom/Baked"));
            ball.SharedMaterial.SetTexture("_AlbedoTransparency", new(1, 1, [90, 90, 90, 135]));
        });
        var camera = new Node("Camera").Add<Camera>(camera => (camera.FieldOfView, camera.Samples) = (40, samples));
        Assert.Equal(1, camera.Capture(48, 48, Color.Clear, samples).GetPixel(24, 24).A);
    }

    /// <summary>The one is as far before it as a fold, the other as an arm.</summary>
    [Theory]
    [InlineData(0.005f, true)]
    [InlineData(0.05f, false)]
    public void A_picture_that_lies_on_cloth_is_hidden_by_what_is_clearly_before_it(float before, bool isSeen)
    {
        // One sees the far side of the guide.
        Add("Custom/ProjectionGuide", 2).SetTexture("_MainTex", new(1, 1, [0, 0, 255, 255]));
        Add("Engine/Unlit", 3 - before).SetColor("_Color", new(1, 0, 0));
        var picture = new Node("Camera").Add<Camera>().Capture(64, 64, Color.Clear);
        AssertColor(isSeen ? new(0, 0, 1) : new(1, 0, 0), picture.GetPixel(32, 32));

        static Material Add(string shader, float distance)
        {
            var material = new Material(Shader.Get(shader));
            new Node("Cube") { LocalPosition = new(0, 0, distance) }.Add<MeshRenderer>(cube =>
            {
                cube.SetMesh(Mesh.CreateCube());
                cube.SharedMaterial = material;
            });
            return material;
        }
    }

    /// <summary>
    /// The steps build on one another: each changes the material left by the last and names the
    /// colours expected in the five places. With custom colours off, the garment shows its own
    /// colour throughout.
    /// </summary>
    [Fact]
    public void A_garment_shows_the_designs_of_its_regions_and_its_decal()
    {
        var material = new Material(Shader.Get("Custom/Regions"));
        Color own = Color.FromBytes(10, 20, 30), red = new(1, 0, 0), green = new(0, 1, 0), blue = new(0, 0, 1), white = Color.White, yellow = new(1, 1, 0);
        material.SetTexture("_AlbedoTransparency", new Texture(1, 1, [10, 20, 30, 255]));
        // The regions 1 to 4 side by side, then a place without one.
        material.SetTexture("_RGBAMask",
            new Texture(5, 1, [255, 0, 0, 0, 0, 255, 0, 0, 0, 0, 255, 0, 0, 0, 0, 255, 0, 0, 0, 0], isLinear: true) { Filter = FilterMode.Point });
        foreach (var (region, color) in ((int, Color)[])[(1, red), (2, green), (3, blue), (4, white)]) material.SetColor($"_Area{region}Color", color);
        AssertShown(own, own, own, own, own);
        material.SetFloat("_CustomColors", 1);
        AssertShown(red, green, blue, white, own);

        // A gain without a texture must change nothing, and in the next step neither must a
        // texture without a gain.
        material.SetFloat("_Area1PatternGain", 1);
        AssertShown(red, green, blue, white, own);
        // Half of the print is clear.
        material.SetTexture("_Area2PatternTexture", new Texture(1, 2, [0, 0, 255, 255, 0, 0, 0, 0]) { Filter = FilterMode.Point });
        AssertShown(red, green, blue, white, own);
        material.SetFloat("_Area2PatternGain", 1);
        AssertShown(red, blue, blue, white, own);
        // Blue has a hue of 240 degrees, and 120 more make 360, which is red.
        material.SetFloat("_Area2PatternHue", 120);
        AssertShown(red, red, blue, white, own);
        // Half a texture's shift brings the clear half to the row that is read, so the region's
        // green shows. The half turn after it brings the printed half back.
        material.SetVector("_Area2PatternOffset", new(0, 0.5f, 0, 0));
        AssertShown(red, green, blue, white, own);
        material.SetFloat("_Area2PatternRotation", 180);
        AssertShown(red, red, blue, white, own);
        material.SetFloat("_Area2PatternDuotone", 1);
        material.SetFloat("_Area2PatternDuoContrast", 2);
        material.SetColor("_Area2PatternDuoColor1", yellow);
        AssertShown(red, yellow, blue, white, own);
        material.SetTexture("_Area3Material", new Texture(1, 1, [0, 0, 0, 255]));
        AssertShown(red, yellow, Color.Black, white, own);

        // The decal covers only the first place and lies above the regions. It also stays when
        // custom colours are switched off.
        material.SetTexture("_DecalAlbedoTransparency", new Texture(5, 1, [255, 255, 0, 255, .. new byte[16]]) { Filter = FilterMode.Point });
        AssertShown(yellow, yellow, Color.Black, white, own);
        material.SetFloat("_CustomColors", 0);
        AssertShown(yellow, own, own, own, own);
        // Half of a red edge, with the garment's own colour below.
        material.SetTexture("_DecalAlbedoTransparency", new Texture(1, 1, [128, 0, 0, 128]));
        // The decal's colour is already multiplied by its alpha, so it is added whole: 128 + 10 ×
        // 127/255 ≈ 133, then 20 × 127/255 ≈ 10 and 30 × 127/255 ≈ 15. Multiplying by alpha again
        // would give a red of about 69.
        var edge = Color.FromBytes(133, 10, 15);
        AssertShown(edge, edge, edge, edge, edge);

        // Draws the shader's last pass into a map five pixels wide, so that each pixel of a row
        // falls on one texel of the mask. Only the bottom row is checked.
        void AssertShown(params Color[] expected)
        {
            var map = new RenderTexture(5, 4, hasDepth: false);
            Blit.Draw(null, map, material, pass: material.Shader.Passes.Count - 1);
            var shown = map.ToTexture();
            for (var x = 0; x < 5; x++) AssertColor(expected[x], shown.GetPixel(x, 0));
        }
    }

    /// <summary>Shares of the cloth that show a picture of which a quarter is clear, on a front that is half as wide as the texture.</summary>
    [Theory]
    [InlineData(1, 0.1875f)]
    [InlineData(1.5f, 0.0833f)]
    [InlineData(4, 0.75f)]
    public void A_picture_is_there_once_until_it_is_so_small_that_it_repeats(float scale, float share)
    {
        var material = new Material(Shader.Get("Custom/Regions"));
        material.SetTexture("_RGBAMask", new Texture(1, 1, [255, 0, 0, 0], isLinear: true));
        material.SetTexture("_Area1PatternTexture", new Texture(2, 2, [.. new byte[4], .. Enumerable.Repeat((byte)255, 12)]) { Filter = FilterMode.Point });
        material.SetColor("_Area1Color", Color.Black);
        material.SetVector("_Area1PatternFrontRight", new(0.5f, 0.5f, 0, 0.25f));
        material.SetVector("_Area1PatternFrontLeft", new(0.5f, 0.5f, 0, 0.25f));
        foreach (var (property, value) in ((string, float)[])[("Gain", 1), ("WholeAt", 2.5f), ("Scale", 2.5f * scale)])
            material.SetFloat("_Area1Pattern" + property, value);
        material.SetFloat("_CustomColors", 1);
        var map = new RenderTexture(96, 96, hasDepth: false);
        Blit.Draw(null, map, material, pass: material.Shader.Passes.Count - 1);
        // The region is black and the print white, so the mean of the red bytes is the share that
        // is covered.
        Assert.Equal(share, map.ToTexture().Pixels.Where((_, i) => i % 4 == 0).Average(red => red / 255f), 0.01f);
    }

    /// <summary>
    /// The target starts white so that untouched channels can be recognised. Only alpha is written,
    /// and it takes the source's first channel, 50.
    /// </summary>
    [Fact]
    public void Channels_are_written_where_the_mask_says()
    {
        var target = new RenderTexture(2, 2, hasDepth: false, isLinear: true);
        target.Clear(Color.White);
        var mapper = new Material(Shader.Get("Moxaris/Utils/Texture Channel Mapper"));
        mapper.SetInt("_ChannelMask", 1);
        mapper.SetInt("_AOutput", 0);
        Blit.Draw(new Texture(1, 1, [50, 100, 150, 200], isLinear: true), target, mapper);
        AssertColor(Color.FromBytes(255, 255, 255, 50), target.ToTexture().GetPixel(0, 0));
    }

    [Fact]
    public void What_is_painted_on_the_skin_is_in_its_exported_map()
    {
        var material = new Material(Shader.Get("Custom/Skin"));
        material.SetColor("_SkinColor", Color.FromBytes(200, 150, 120));
        // One layer for each tattoo, counted from 0, so layer 2 belongs to the properties of
        // "_Tattoo3".
        var tattoos = new RenderTexture(8, 8, hasDepth: false, isLinear: true, layers: 8);
        Blit.Draw(new Texture(1, 1, [0, 0, 255, 255]), tattoos, layer: 2);
        material.SetTexture("_Tattoos", tattoos);
        // The third place: a fifth of the texture wide, right of the middle and above it.
        (string, float)[] place = [("PosX", 0.5f), ("PosY", 0.2f), ("Scale", 5), ("Rotation", 45)];
        foreach (var (property, value) in place) material.SetFloat("_Tattoo3" + property, value);
        // Lipstick fills the head's part of the texture in its second colour.
        material.SetTexture("_Lipstick", new Texture(1, 1, [0, 255, 0, 255]));
        material.SetColor("_LipstickColor2", new(1, 0, 0));

        var map = new RenderTexture(64, 64, hasDepth: false);
        Blit.Draw(null, map, material, pass: material.Shader.Passes.Count - 1);
        var picture = map.ToTexture();
        AssertColor(new(1, 0, 0), picture.GetPixel(10, 10));
        AssertColor(Color.FromBytes(200, 150, 120), picture.GetPixel(40, 10));
        // The centre is at 0.5 + 0.5/2 = 0.75 across and 0.5 + 0.2/2 = 0.6 up, which is about
        // pixel 48, 38 of 64. The width is 64/5 = 12.8 pixels.
        AssertColor(new(0, 0, 1), picture.GetPixel(48, 38));
        // Turned by 45 degrees, its corner points upwards.
        AssertColor(new(0, 0, 1), picture.GetPixel(48, 46));
        // Unturned, the square would reach 6.4 pixels from its centre each way and cover this
        // point. Turned, it reaches about 9 pixels along the axes but less along the diagonals, so
        // the skin shows here.
        AssertColor(Color.FromBytes(200, 150, 120), picture.GetPixel(53, 44));
    }
}

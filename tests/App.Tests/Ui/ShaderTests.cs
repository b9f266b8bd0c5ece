/*
 * Renders with the project's shaders and reads the pixels back. One test draws a cube with each
 * shader into a small target, another checks where a wide picture lands in a square, and the last
 * compares the filled part of a chip with its fill value.
 */
using Moxaris.Engine.Tests.Graphics;

namespace Moxaris.App.Tests.Ui;

public class ShaderTests : PictureTest
{
    [Fact]
    public void The_shaders_of_all_projects_compile()
    {
        var target = new RenderTexture(4, 4);
        var cube = Mesh.CreateCube();
        // Looking for a known name first keeps the loop from passing on an empty list.
        Assert.Contains(Shader.All, shader => shader.Name == "Custom/FitToSquare");
        foreach (var shader in Shader.All)
        {
            Blit.DrawMesh(cube, new(shader), target);
            Blit.DrawMesh(cube, new(shader) { Keywords = ["SKINNED", "SHAPE", "_SEETHROUGHENABLED"] }, target);
        }
    }

    [Fact]
    public void A_wide_picture_stands_in_the_middle_of_a_clear_square()
    {
        var material = new Material(Shader.Get("Custom/FitToSquare"));
        material.SetFloat("_Aspect", 2);
        var target = new RenderTexture(16, 16, hasDepth: false);
        Blit.Draw(Texture.White, target, material);
        var picture = target.ToTexture();
        // With an aspect of 2 the picture is 16 wide and 8 high, so it covers rows 4 to 11; rows 2
        // and 13 lie outside it.
        AssertColor(Color.Clear, picture.GetPixel(8, 2));
        AssertColor(Color.White, picture.GetPixel(1, 8));
        AssertColor(Color.Clear, picture.GetPixel(8, 13));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.05f)]
    [InlineData(0.6f)]
    [InlineData(1)]
    public void A_chip_shows_its_colours_as_far_as_it_is_filled(float fill)
    {
        const int Width = 400;
        var canvas = Canvas.Make("Canvas").Node;
        new Node("Back", canvas).Add<Image>().Rect.Fill();
        var chip = new Node("Chip", canvas).Add<Image>();
        (chip.Rect.SizeDelta, chip.Material) = (new(Width, 36), new(Shader.Get("Custom/FilledChip")));
        chip.Material.SetFloat("_Fill", fill);
        chip.Material.SetColor("_ColorA", Color.Black);
        chip.Material.SetColor("_ColorB", Color.FromRgb(0xA0A0A0));
        Step();
        var screen = Display.Picture.ToTexture();
        var filled = Enumerable.Range(0, screen.Width).Count(x => screen.GetPixel(x, screen.Height / 2).R < 0.9f);
        // Both chip colours have a red below 0.9 (0xA0 is about 0.63), so dark pixels in the
        // middle row measure the fill, scaled to screen pixels.
        Assert.Equal(fill * Width * screen.Width / VirtualScreen.ReferenceResolution.X, filled, 1f);
    }
}

using Moxaris.Engine.Tests.Graphics;

namespace Moxaris.App.Tests.Ui;

public class ShaderTests : PictureTest
{
    [Fact]
    public void The_shaders_of_all_projects_compile()
    {
        var target = new RenderTexture(4, 4);
        var cube = Mesh.CreateCube();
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
        AssertColor(Color.Clear, picture.GetPixel(8, 2));
        AssertColor(Color.White, picture.GetPixel(1, 8));
        AssertColor(Color.Clear, picture.GetPixel(8, 13));
    }
}

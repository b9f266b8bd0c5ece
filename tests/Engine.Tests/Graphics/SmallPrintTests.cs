/*
 * Renders a ball from far away into a 4 by 4 picture, so that the texture on it shrinks to a few
 * pixels and has to come from a small mip level. The texture is yellow in the middle and blue
 * around it, so a level that lost the edges would come out yellow.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Tests.Graphics;

public class SmallPrintTests : PictureTest
{
    /// <summary>A picture whose sides are no power of two loses its edges where a card halves them, and its middle stays alone.</summary>
    [Theory]
    [InlineData(400)]
    [InlineData(512)]
    [InlineData(600)]
    public void A_print_seen_from_afar_has_the_colors_of_the_whole_picture(int side)
    {
        var pixels = new byte[side * side * 4];
        for (var y = 0; y < side; y++)
            for (var x = 0; x < side; x++)
            {
                // For side 400 the yellow runs from 121 to 279, about 16 percent of the area, so
                // an average of the whole is mostly blue.
                var isMiddle = Math.Abs(x - side / 2) < side / 5 && Math.Abs(y - side / 2) < side / 5;
                (isMiddle ? (byte[])[255, 255, 0, 255] : [0, 0, 255, 255]).CopyTo(pixels, (y * side + x) * 4);
            }
        var print = new Texture(side, side, pixels) { HasMips = true, Filter = FilterMode.Trilinear };
        new Node("Ball") { LocalPosition = new(0, 0, 200) }.Add<MeshRenderer>(ball =>
        {
            ball.SetMesh(Mesh.CreateSphere());
            ball.SharedMaterial = new(Shader.Get("Engine/Unlit"));
            ball.SharedMaterial.SetTexture("_MainTex", print);
        });
        var picture = new Node("Camera").Add<Camera>(camera => camera.FieldOfView = 1).Capture(4, 4, Color.Clear);
        var color = picture.GetPixel(2, 2);
        Assert.True(color.B > color.R, $"{color}");
    }
}

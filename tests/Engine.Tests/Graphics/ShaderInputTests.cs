/*
 * Feeds shaders with buffers and with the depth of a render texture, and reads what they saw from
 * the colours they write. Each test sets its inputs on a material, lets Blit.Draw run it over the
 * small target and checks single pixels. The target is linear, so numbers come back as the shader
 * wrote them.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.Engine.Tests.Graphics;

public class ShaderInputTests : PictureTest
{
    private readonly RenderTexture target = new(4, 4, hasDepth: false, isLinear: true);

    [Fact]
    public void A_shader_reads_buffers_as_a_block_and_by_place()
    {
        var material = new Material(Shader.Parse("""
            shader Test/Buffers
            pass Fill cull None depth None
            vertex
            #include fullscreen
            fragment
            layout(std140) uniform Palette { vec4 colors[2]; };
            uniform samplerBuffer _Many;
            out vec4 color;
            void main() { color = vec4(colors[1].xy, texelFetch(_Many, 17).xy); }
            """));
        var values = new Vector4[20];
        (values[17], values[16]) = (new(1, 0.4f, 0, 0), new(0.2f, 0, 0, 0));
        var many = new GraphicsBuffer(values.Length);
        many.SetData(values);
        material.SetBuffer(PropertyId.Of("_Many"), many);
        // The block begins at element 16, so colors[1] is element 17, the same that texelFetch
        // reads: both pairs must be (1, 0.4). An offset must also fit the driver's alignment,
        // often 256 bytes, which 16 vectors of 16 bytes fill.
        material.SetConstantBuffer(PropertyId.Of("Palette"), many, 16 * GraphicsBuffer.Stride, 2 * GraphicsBuffer.Stride);
        Blit.Draw(null, target, material);
        AssertColor(new(1, 0.4f, 1, 0.4f), target.ToTexture().GetPixel(1, 1));

        many.SetData([new(0, 0.8f, 0, 0)], start: 17);
        // Drawn with a copy of the material, which must still have both buffers and see the new
        // element 17.
        Blit.Draw(null, target, new(material));
        AssertColor(new(0, 0.8f, 0, 0.8f), target.ToTexture().GetPixel(1, 1));
        many.DestroyImmediate();
    }

    [Fact]
    public void The_depths_of_a_picture_can_be_read_as_one()
    {
        var solid = new RenderTexture(4, 4, isLinear: true) { HasReadableDepth = true };
        solid.Clear(Color.Black);
        Blit.Draw(null, solid, new(Shader.Parse("""
            shader Test/Half
            pass Fill cull None
            vertex
            void main() { gl_Position = vec4(gl_VertexID == 1 ? 3 : -1, gl_VertexID == 2 ? 3 : -1, 0.2, 1); }
            fragment
            out vec4 color;
            void main() { color = vec4(1); }
            """)), part: new(Vector2.Zero, new(0.5f, 1)));
        var reader = new Material(Shader.Get("Engine/Blit"));
        reader.SetTexture(PropertyId.Of("_MainTex"), solid, RenderTextureSubElement.Depth);
        Blit.Draw(null, target, reader);
        var depths = target.ToTexture();
        // Clip depth 0.2 becomes 0.2 / 2 + 0.5 = 0.6 in the left half that was drawn; the right
        // half keeps the cleared depth of 1.
        Assert.Equal((0.6f, 1), (depths.GetPixel(0, 1).R, depths.GetPixel(3, 1).R));
        solid.DestroyImmediate();
    }
}

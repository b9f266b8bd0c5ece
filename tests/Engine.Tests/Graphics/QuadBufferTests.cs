/*
 * Fills QuadBuffer from a mesh and from bare vertices, draws into a 16 by 16 target and reads
 * pixels back. View, clip and mask are set on the QuadBuffer type, so they stay in force from draw
 * to draw until they are set to null. The order of draws therefore decides what each pixel shows.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Tests.Graphics;

public class QuadBufferTests : PictureTest
{
    [Fact]
    public void Quads_show_display_colours_clipped_and_cut_out()
    {
        var target = new RenderTexture(16, 16);
        var texture = new Texture(1, 1, [200, 100, 50, 255]);
        var material = new Material(Shader.Get("Engine/Canvas"));
        var mesh = new UiMesh();
        mesh.AddQuad(new(Vector2.Zero, new(16)), Vector2.Zero, Vector2.One, Color.White);
        mesh.AddQuad(new(new(8, 0), new(8, 16)), Vector2.Zero, Vector2.One, new(1, 1, 1, 0.5f));
        mesh.AddQuad(new(new(0, 4), new(16, 4)), Vector2.Zero, Vector2.One, Color.Black);
        var quads = new QuadBuffer();
        quads.Fill(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(mesh.Vertices));

        GpuTargets.Begin(target);
        GpuTargets.Clear(Color.White);
        QuadBuffer.SetView(new Vector2(16));
        // Quad 0 covers the whole target, but only rows 0 to 8 may take it: pixel (2, 2) gets the
        // texture's colour and (2, 12) stays white.
        QuadBuffer.Clip(new(Vector2.Zero, new(16, 8)));
        quads.Draw(0, 1, material, texture);
        QuadBuffer.Clip(null);
        quads.Draw(1, 1, material, Texture.Black);
        // Quad 1 raises the stencil over the right half alone. Black quad 2, tested against 1,
        // thus reaches (12, 6) but not (2, 6).
        QuadBuffer.Mask(StencilUse.Raise);
        quads.Draw(1, 1, material, texture);
        QuadBuffer.Mask(StencilUse.Test, 1);
        quads.Draw(2, 1, material, null);
        QuadBuffer.Mask(null);

        var picture = target.ToTexture();
        AssertColor(Color.FromBytes(200, 100, 50), picture.GetPixel(2, 2));
        AssertColor(Color.White, picture.GetPixel(2, 12));
        AssertColor(Color.FromBytes(200, 100, 50), picture.GetPixel(2, 6));
        AssertColor(Color.Black, picture.GetPixel(12, 6));

        // Half transparent black over white is middle grey in display colours.
        quads.Fill([new(Vector2.Zero, default, 0x80000000), new(new(0, 16), default, 0x80000000),
            new(new(16), default, 0x80000000), new(new(16, 0), default, 0x80000000)]);
        GpuTargets.Begin(target);
        GpuTargets.Clear(Color.White);
        quads.Draw(0, 1, material, null);
        // Alpha 0x80 is 128 / 255, so 127 of 255 remains of the white. Blending in linear light
        // would give about 187.
        AssertColor(Color.FromBytes(127, 127, 127), target.ToTexture().GetPixel(8, 8));
    }
}

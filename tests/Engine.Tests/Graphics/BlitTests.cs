/*
 * Checks that pixels keep their values on the way from a texture through Blit into a render target
 * and back into memory. The tests draw a few known colors, read the target with ToTexture or
 * ReadBack, and compare single pixels. Uploads and late reads end only as frames go by, so these
 * tests wait with Until.
 */
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.Engine.Tests.Graphics;

public class BlitTests : PictureTest
{
    /// <summary>
    /// Four different values, so that swapped channels or a color multiplied by its alpha would
    /// show.
    /// </summary>
    private static readonly Color color = Color.FromBytes(200, 100, 50, 128);

    private static Texture Plain(Color value, int size = 4)
    {
        var texture = new Texture(size, size);
        // Goes row by row: with a size of 4, i = 6 is the pixel (2, 1).
        for (var i = 0; i < size * size; i++) texture.SetPixel(i % size, i / size, value);
        return texture;
    }

    [Theory]
    [InlineData(false, false, 1)]
    [InlineData(true, false, 1)]
    [InlineData(false, true, 1)]
    [InlineData(false, false, 4)]
    public void A_copied_texture_keeps_its_values_in_every_kind_of_target(bool isLinear, bool isHalfFloat, int samples)
    {
        var target = new RenderTexture(8, 8, hasDepth: false, samples, isLinear: isLinear, isHalfFloat: isHalfFloat);
        var source = Plain(color);
        // The same bytes, marked as linear like the target, so that the expected color stays the
        // same.
        if (isLinear) source = new(4, 4, source.Pixels, isLinear: true);
        Blit.Draw(source, target);
        // The source has only 4 by 4 pixels, so this one is there only if it was stretched over
        // the whole target.
        AssertColor(color, target.ToTexture().GetPixel(5, 2));

        var later = ReadBack.Later(target);
        Assert.False(later.IsCompleted);
        Until(() => later.IsCompleted);
        Assert.Equal(ReadBack.Now(target), later.Result);
    }

    [Fact]
    public void Only_the_chosen_channels_and_layer_change()
    {
        var target = new RenderTexture(4, 4, hasDepth: false, isLinear: true, layers: 3);
        target.Clear(Color.White);
        // The channels 8 | 1 are alpha and red: 10 and 40 arrive, while green and blue keep the
        // 255 of the white beneath.
        Blit.Draw(new Texture(1, 1, [10, 20, 30, 40], isLinear: true), target, layer: 1, channels: 8 | 1);

        AssertColor(Color.White, target.ToTexture(0).GetPixel(1, 1));
        AssertColor(Color.FromBytes(10, 255, 255, 40), target.ToTexture(1).GetPixel(1, 1));
        AssertColor(Color.White, target.ToTexture(2).GetPixel(1, 1));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Room_that_is_made_beside_the_frames_loses_nothing_that_is_drawn_meanwhile(bool isDrawnMeanwhile)
    {
        var (source, target) = (Plain(color), new RenderTexture(8, 8, hasDepth: false, layers: 2) { HasMips = true });
        source.HasMips = true;
        var making = Task.WhenAll(source.UploadAsync(), target.MakeRoomAsync());
        // Drawn while the upload and the making of room are still under way, neither of which may
        // wipe out the result when it ends.
        if (isDrawnMeanwhile) Blit.Draw(source, target, layer: 1);
        Until(() => making.IsCompleted);
        Assert.True(making.IsCompletedSuccessfully);
        if (!isDrawnMeanwhile) Blit.Draw(source, target, layer: 1);
        AssertColor(color, target.ToTexture(1).GetPixel(5, 2));
        AssertColor(Color.Clear, target.ToTexture(0).GetPixel(5, 2));
    }

    [Fact]
    public void Rows_start_at_the_bottom_on_the_card_as_in_memory()
    {
        var texture = Plain(Color.Black, 2);
        // Only one pixel of the left column is white, so a picture turned upside down would swap
        // the two values read below.
        texture.SetPixel(0, 1, Color.White);
        texture.Apply();
        var target = new RenderTexture(2, 2, hasDepth: false);
        Blit.Draw(texture, target);
        AssertColor(Color.White, target.ToTexture().GetPixel(0, 1));
        AssertColor(Color.Black, target.ToTexture().GetPixel(0, 0));

        var copy = Plain(Color.Black, 2);
        copy.CopyFrom(texture);
        // The copy has no pixels in memory, yet GetPixel must still find them.
        Assert.False(copy.IsReadable);
        AssertColor(Color.White, copy.GetPixel(0, 1));
    }
}

/*
 * Resamples a 7 by 5 texture of repeatable noise and checks each texel of the result against
 * Sample at the same place of the source, once for each of three wrap modes.
 */
using Moxaris.Engine.Graphics;

namespace Moxaris.Engine.Tests.Graphics;

public class TextureTests
{
    [Theory]
    [InlineData(WrapMode.Repeat, 3, 2)]
    [InlineData(WrapMode.Clamp, 16, 13)]
    [InlineData(WrapMode.Mirror, 7, 5)]
    public void AnotherSizeShowsTheSamePicture(WrapMode wrap, int width, int height)
    {
        var pixels = new byte[7 * 5 * 4];
        new Random(1).NextBytes(pixels);
        var texture = new Texture(7, 5, pixels) { Wrap = wrap };
        var other = texture.Resample(width, height);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                var (expected, seen) = (texture.Sample((float)x / width, (float)y / height).ToRgba32(), other.GetPixel(x, y).ToRgba32());
                // The channels sit at bits 0, 8, 16 and 24, and the casts to int let a difference
                // come out negative.
                for (var channel = 0; channel < 32; channel += 8) Assert.InRange((int)(seen >> channel & 255) - (int)(expected >> channel & 255), -1, 1);
            }
    }
}

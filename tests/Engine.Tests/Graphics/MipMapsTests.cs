/*
 * Checks the smaller levels that MipMaps.Of makes of a picture's bytes: how neighbours are mixed,
 * and where the row of levels ends.
 */
using Moxaris.Engine.Graphics;

namespace Moxaris.Engine.Tests.Graphics;

public class MipMapsTests
{
    [Theory]
    [InlineData(false, 188)]
    [InlineData(true, 128)]
    public void Colours_are_mixed_as_light_and_values_as_they_are(bool isLinear, byte between)
    {
        byte[] black = [0, 0, 0, 0], white = [255, 255, 255, 255];

        var levels = MipMaps.Of([.. black, .. white, .. white, .. black], 2, 2, isLinear);

        // Half black and half white is half the light, which sRGB writes as 188, while plain
        // values give 127.5, rounded to 128. Alpha is averaged plainly in both cases.
        Assert.Equal([between, between, between, 128], Assert.Single(levels).Span.ToArray());
    }

    [Fact]
    public void Pictures_of_any_shape_end_as_a_single_pixel_of_their_colour()
    {
        byte[] colour = [10, 90, 200, 255];

        var levels = MipMaps.Of([.. Enumerable.Repeat(colour, 5 * 2).SelectMany(pixel => pixel)], 5, 2, isLinear: false);

        // 5 by 2 becomes 2 by 1 and then 1 by 1, at four bytes a pixel. The full picture isn't
        // among the levels.
        Assert.Equal([2 * 1 * 4, 4], levels.Select(level => level.Span.Length));
        Assert.Equal(colour, levels[^1].Span.ToArray());
    }
}

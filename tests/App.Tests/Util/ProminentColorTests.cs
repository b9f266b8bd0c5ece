/*
 * Checks how ProminentColor finds the main colours of a picture and clears its border, and how
 * ProminentColorResourcesService keeps a colour and material for each id. The pictures are tiny
 * and built pixel by pixel from a function, so that the share of each colour is known exactly.
 */
namespace Moxaris.App.Tests.Util;

public class ProminentColorTests : AppTest
{
    /// <summary>
    /// In the first test, white fills 20 of 200 pixels when whites is 10. A divisor of 20 keeps it
    /// beside black and a divisor of 5 drops it.
    /// </summary>
    private static readonly Color32 white = new(255, 255, 255, 255), black = new(0, 0, 0, 255);

    [Theory]
    [InlineData(20, 10, "#000000 #FFFFFF")]
    [InlineData(5, 10, "#000000")]
    [InlineData(20, 0, "#000000")]
    public void Rare_colours_are_left_out(float divisor, int whites, string expected) =>
        Assert.Equal(expected,
            string.Join(' ', ProminentColor.GetHexColorsFromImage(Picture(200, 1, (x, _) => x / 2 >= 100 - whites ? white : black), 2, 5, 20, divisor)!));

    [Fact]
    public void Like_colours_count_together_and_those_at_the_very_tolerance_do_not()
    {
        Assert.True(ProminentColor.ColorTest(black, new(152, 0, 0, 255), 20));
        Assert.False(ProminentColor.ColorTest(black, new(153, 0, 0, 255), 20));
        // Two greens beat one larger red.
        Color32[] colors = [new(200, 0, 0, 255), new(0, 200, 0, 255), new(0, 205, 0, 255)];
        // Dividing x by two gives pairs: 8 red pixels, 6 of the first green and 6 of the second.
        // Together the greens have 12, and the answer is the first green unchanged, not a mean of
        // both.
        var picture = Picture(20, 1, (x, _) => colors[x / 2 < 4 ? 0 : x / 2 < 7 ? 1 : 2]);
        Assert.Equal(["#00C800"], ProminentColor.GetHexColorsFromImage(picture, 1, 70, 2, 40));
    }

    [Fact]
    public void A_border_goes_and_what_it_surrounds_stays()
    {
        var picture = ProminentColor.RemoveBorder(Picture(5, 4, (x, y) => x is 0 or 4 || y is 0 or 3 || (x, y) == (2, 1) ? white : black), white, 10);
        var opaque = Enumerable.Range(0, 20).Where(i => picture.Pixels[4 * i + 3] > 0);
        // Indices count row by row, 5 to a row, and the fourth byte of a pixel is its alpha. Index
        // 7 is the white pixel at (2, 1), which touches the top border and goes with it.
        Assert.Equal([6, 8, 11, 12, 13], opaque);
    }

    [Fact]
    public void A_picture_is_looked_at_once_and_a_transparent_one_gets_a_neutral_colour()
    {
        var service = new ProminentColorResourcesService();
        var template = new Material(Shader.Get("Moxaris/ColorPresetIcon"));
        var first = Run(service.TryGetColor("hat", Picture(4, 4, (_, _) => new(255, 128, 0, 255)), template));
        Assert.Equal(Color.FromRgb(0xFF8000), first.Color);
        Assert.NotSame(template, first.Material);
        // The id decides, not the picture: a black one under a known id still gets the first
        // material.
        Assert.Same(first.Material, Run(service.TryGetColor("hat", Picture(4, 4, (_, _) => black), template)).Material);
        var empty = Picture(4, 4, (_, _) => default);
        Assert.Null(ProminentColor.GetColors32FromImage(empty, 1, 70, 20, 40));
        // The empty id comes twice to show that asking again with it gives the neutral colour too.
        foreach (var id in new[] { "glass", "", "" }) Assert.Equal(Moxaris.UI.StyleSheet.Light.Raised, Run(service.TryGetColor(id, empty, template)).Color);
        service.Dispose();
        // Dispose drops what was kept, so the same id is worked out anew.
        Assert.NotSame(first.Material, Run(service.TryGetColor("hat", Picture(4, 4, (_, _) => black), template)).Material);
    }

    /// <summary>
    /// Rows are the outer loop and each colour gives four bytes in the order R, G, B, A, which is
    /// the layout the alpha test above counts on.
    /// </summary>
    private static Texture Picture(int width, int height, Func<int, int, Color32> colorAt) => new(width, height,
        [.. from y in Enumerable.Range(0, height) from x in Enumerable.Range(0, width) let color = colorAt(x, y) from part in new[]
        {
            color.R, color.G, color.B, color.A,
        } select part]);
}

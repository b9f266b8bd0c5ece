/*
 * Pins down how Wearable, Style and Pattern are hashed, stored, compared and copied. Hashes and
 * JSON are held against fixed literals, because what was saved earlier has to keep its id and stay
 * readable. The tests of equality and copying start from Design, which builds new and equal
 * objects on each call, so a change to one design can't reach the other.
 */
using Moxaris.CustomWearables.Model;
using Newtonsoft.Json;

namespace Moxaris.App.Tests.CustomWearables;

public class DocumentTests
{
    /// <summary>Stored libraries keep styles by these numbers.</summary>
    [Fact]
    public void Equal_styles_have_the_id_that_they_always_had()
    {
        // A style's Id is text, a pattern's hash a number. The literals must not be adapted to
        // changed code: a style kept under its old id would no longer match.
        Assert.Equal("679982715", new Style().Id);
        Assert.Equal(2100637102, new Pattern().ComputeHash());
        Assert.Equal("1437768644", new Style { Pattern = new() { TextureRemoteUrl = "elsewhere" } }.Id);
    }

    [Fact]
    public void A_design_is_stored_in_its_fixed_form()
    {
        // Reading and writing has to give back this text character for character. That fixes the
        // names and order of the properties, null lists written as null, whole floats written as
        // 1.0 and colours written with their alpha.
        const string Text = """
            {"JsonVersion":"1-0-0","TemplateId":"shirt0001_template","Tags":null,"SplitElements":[{"MaterialVersion":"1-0-0","ElementId":"shirt0001_lock01","Regions":[{"RegionNumber":1,"Style":{"MaterialVersion":"1-0-0","Color":"#FF8000FF","SurfaceTextureName":"","SurfaceScale":1.0,"Pattern":{"TextureRemoteUrl":"","PatternType":1,"TextureName":"dots","Scale":1.0,"Offset":{"x":0.5,"y":0.0},"Rotation":0.0,"Hue":0.0,"Saturation":1.0,"Gain":1.0,"DuoContrast":0.0,"DuoColor1":"#000000FF","DuoColor2":"#000000FF"}}}],"UseDefaultColors":false,"ProjectedTextures":null}]}
            """;
        Assert.Equal(Text, JsonConvert.SerializeObject(JsonConvert.DeserializeObject<Wearable>(Text)));
        // Tags and SplitElements are absent here, which is an error, while the text above may hold
        // null for them.
        Assert.Throws<JsonSerializationException>(() => JsonConvert.DeserializeObject<Wearable>("""{"JsonVersion":"1-0-0","TemplateId":"shirt"}"""));
    }

    [Fact]
    public void Absurd_numbers_of_a_stored_style_are_read_as_usual_ones()
    {
        // Each value is judged by itself: the two scales, the x of the offset, Gain and Hue fall
        // back to those of a new style, while y = 2 and the rotation of -180 stay as they are.
        var style = JsonConvert.DeserializeObject<Style>("""
            {"MaterialVersion":"","SurfaceScale":-1e38,"Pattern":{"Scale":1e38,"Offset":{"x":3e38,"y":2},"Gain":"NaN","Hue":"Infinity","Rotation":-180}}
            """);
        Assert.True(new Style { Pattern = new() { Offset = new(0, 2), Rotation = -180 } }.IsEquivalentTo(style));
    }

    /// <summary>
    /// Each row changes one of two equal designs and says whether they still count as equal. The
    /// order of tags, an empty list in place of null, and the remote address of a pattern make no
    /// difference. A colour may be off by 0.000005, but 1/255, about 0.004, is one step of an 8-bit
    /// channel and counts. The NaN row matters because a test for "difference greater than
    /// tolerance" is false for NaN and would call the two equal.
    /// </summary>
    public static TheoryData<Action<Wearable>, bool> Changes => new()
    {
        { _ => { }, true },
        { design => design.Tags = ["summer", "red"], true },
        { design => design.Splits![0].ProjectedTextures = [], true },
        { design => design.Splits![0].Regions![0].Style!.Pattern!.TextureRemoteUrl = "elsewhere", true },
        { design => design.Splits![0].Regions![0].Style!.SurfaceTextureId = null, true },
        { design => design.Splits![0].Regions![0].Style!.Color = new(0.000005f, 0, 0), true },
        { design => design.Splits![0].Regions![0].Style!.Color = new(1 / 255f, 0, 0), false },
        { design => design.Splits![0].Regions![0].Style!.Pattern!.Offset = new(0.1f, 0), false },
        { design => design.Splits![0].Regions![0].Style!.Pattern!.Gain = float.NaN, false },
        { design => design.Splits![0].Regions![0].Style = null, false },
        { design => design.Splits![0].Regions!.Clear(), false },
        { design => design.Splits![0].UseDefaultColors = true, false },
        { design => design.Splits![0].ProjectedTextures = [new()], false },
        { design => design.Splits!.Add(new()), false },
        { design => design.Tags!.Clear(), false },
        { design => design.JsonVersion = "2-0-0", false },
    };

    [Theory]
    [MemberData(nameof(Changes))]
    public void Designs_are_equal_when_people_see_the_same(Action<Wearable> change, bool isEqual)
    {
        var (design, other) = (Design(), Design());
        change(other);
        // Asked both ways round, since a comparison that walks only its own lists would miss what
        // just the other design has.
        Assert.Equal(isEqual, design.IsEquivalentTo(other));
        Assert.Equal(isEqual, other.IsEquivalentTo(design));
    }

    [Fact]
    public void A_copy_shares_nothing_and_a_filled_one_keeps_its_objects()
    {
        var (design, filled) = (Design(), Design());
        var copy = design.DeepCopy();
        Assert.True(copy.IsEquivalentTo(design));
        Assert.Equal(design.ComputeHash(), copy.ComputeHash());
        // One change goes to the deepest object and one to a list, so a reference shared on either
        // path would show in the original.
        copy.Splits![0].Regions![0].Style!.Pattern!.Scale = 7;
        copy.Tags!.Add("mine");
        Assert.True(design.IsEquivalentTo(Design()));

        // The target now has three regions and the source one, so filling it has to drop two.
        filled.Splits![0].Regions!.AddRange([new(), new()]);
        // Held from before the filling, to show that the same objects are filled and not replaced.
        var (split, style) = (filled.Splits[0], filled.Splits[0].Regions![0].Style);
        copy.DeepCopy(filled);
        Assert.True(filled.IsEquivalentTo(copy));
        Assert.Same(split, filled.Splits.Single());
        Assert.Same(style, split.Regions!.Single().Style);
        // Null in the source overwrites the target too, so nothing of the earlier design remains.
        new Wearable().DeepCopy(filled);
        Assert.Null(filled.Splits);
        Assert.Null(filled.Tags);
    }

    /// <summary>
    /// The rows of Changes reach down to Splits[0].Regions[0].Style.Pattern and to Tags without
    /// checks, so each of these has to be set here.
    /// </summary>
    private static Wearable Design() => new()
    {
        TemplateId = "shirt-0001_template",
        Tags = ["red", "summer"],
        Splits = [new() { ElementId = "shirt-0001_lock01", Regions = [new() { RegionNumber = 1, Style = new() { Pattern = new() } }] }],
    };
}

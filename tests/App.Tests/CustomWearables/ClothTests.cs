/*
 * Checks how PluroMaterial puts styles on the regions of a piece of cloth, loading surface and
 * pattern textures on the way. SlowTextures plays both sources: it counts loads, can hold an
 * answer back until Give names it, and can act as if textures were missing. Tests apply styles to
 * the one Cloth and read the result from the material's shader properties, often through Shown.
 * The rest covers reading styles back, animating values and region colours, and the names that
 * link enums to the shader.
 */
using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Components.Shaders;
using Moxaris.CustomWearables;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Motion;
using Color = Moxaris.Engine.Maths.Color;
using Pattern = Moxaris.CustomWearables.Model.Pattern;
using Region = Moxaris.CustomWearables.Model.Region;

namespace Moxaris.App.Tests.CustomWearables;

public sealed class ClothTests : AppTest
{
    private readonly SlowTextures surfaces = new(), patterns = new();

    public ClothTests() => AvatarResources.Register();

    /// <summary>
    /// Built at first use and then kept, so all calls within a test work on the same material.
    /// </summary>
    private PluroMaterial Cloth =>
        field ??= new(surfaces, patterns, null, CreateRef.FromAny(new UgcElementAsset("mid", new("sleeve", 2, "1-0-0"), null, null, null, null, [], [])));

    [Fact]
    public void The_newest_wish_for_a_region_wins_whatever_comes_first()
    {
        surfaces.IsSlow = patterns.IsSlow = true;
        // This is the older wish. Its textures are given last, after those of the newer one, and
        // must not overwrite silk and stripes.
        Cloth.ApplySplitAsync(Split(new() { Color = Color.White, SurfaceTextureId = "wool", Pattern = new() { TextureId = "dots" } })).Forget();
        var newest = Cloth.ApplySplitAsync(Split(new() { Color = Color.Black, SurfaceTextureId = "silk", Pattern = new() { TextureId = "stripes" } }));
        surfaces.Give("silk");
        Step();
        patterns.Give("stripes");
        Step();
        surfaces.Give("wool");
        patterns.Give("dots");
        Run(newest);
        Step(2);
        Assert.Equal((Color.Black, "silk", "stripes"), Shown());
        Assert.False(Cloth.UseDefaultColors);
        // One for the surface, one for the pattern.
        Assert.Equal(2, LiveHandles.ByType[typeof(Texture)]);
        Cloth.Dispose();
        // Disposing gives back the last two handles. Those of the overtaken wish were already
        // released, as the count of two above shows.
        Assert.DoesNotContain(typeof(Texture), LiveHandles.ByType);
        Assert.Empty(Reports);
    }

    [Fact]
    public void Of_several_styles_for_one_region_only_the_last_is_loaded()
    {
        Run(Cloth.ApplyRegionsAsync(new[] { "wool", "felt", "silk" }.Select(id => new Region { RegionNumber = 1, Style = new() { SurfaceTextureId = id } })));
        // Three styles name region 1, but wool and felt are never asked for: one load in all.
        Assert.Equal((1, "silk"), (surfaces.Loads, Shown().Surface));
    }

    [Fact]
    public void What_is_loaded_already_changes_at_once()
    {
        var style = new Style { SurfaceTextureId = "wool", Pattern = new() { TextureId = "dots" } };
        Run(Cloth.ApplyStyleAsync(style, 0));
        // The sources would now hold back any new load. The call can complete at once only if it
        // uses the textures it already has, and the total stays at the two loads of the first
        // call.
        surfaces.IsSlow = patterns.IsSlow = true;
        (style.Color, style.Pattern.Scale) = (Color.White, 3);
        Assert.True(Cloth.ApplyStyleAsync(style, 0).IsCompleted);
        Assert.Equal((Color.White, 3, 2), (Shown().Color, Cloth.Material.GetFloat("_Area1PatternScale"), surfaces.Loads + patterns.Loads));
    }

    [Fact]
    public void Cloth_is_plain_where_something_is_missing()
    {
        Run(Cloth.ApplyStyleAsync(new() { SurfaceTextureId = "wool", Pattern = new() { TextureId = "dots", Scale = 3 } }, 0));
        Run(Cloth.ApplyStyleAsync(new() { SurfaceTextureId = "nothing", Pattern = new() { TextureId = "nobody's", Scale = 4 } }, 0));
        // A surface that does not exist falls back to the base material and a missing pattern to
        // none, but the scale of 4 from the same style still applies.
        Assert.Equal((PluroMaterial.BaseMaterialResourcePath, null, 4), (Shown().Surface, Shown().Pattern, Cloth.Material.GetFloat("_Area1PatternScale")));
        // The pattern is put on first, so that the empty style after it has something to take
        // away.
        Run(Cloth.ApplyStyleAsync(new() { Pattern = new() { TextureId = "dots" } }, 0));
        Run(Cloth.ApplyStyleAsync(new(), 0));
        Assert.Null(Shown().Pattern);
        // Regions are counted from 1 to 4 here, so 0 and 5 are passed over, as is the null entry,
        // without a report. The white of region 0 must not end up on region 1.
        Run(Cloth.ApplyRegionsAsync([new() { RegionNumber = 0, Style = new() { Color = Color.White } },
            new() { RegionNumber = 5, Style = new() }, null, new() { RegionNumber = 1 }]));
        Assert.Equal(Color.Black, Shown().Color);
        Assert.Empty(Reports);
    }

    [Fact]
    public void What_could_not_be_had_comes_once_the_network_answers()
    {
        using var network = new WebAnswers(_ => WebAnswers.Text(""));
        patterns.AreMissing = true;
        Run(Cloth.ApplyStyleAsync(new() { Pattern = new() { TextureId = "dots" } }, 0));
        Run(Cloth.ApplyStyleAsync(new() { Pattern = new() { TextureId = "stripes" } }, 1));
        // Region 2 no longer wants a pattern. The later retry must drop the failed wish for
        // stripes and bring back only dots.
        Run(Cloth.ApplyStyleAsync(new(), 1));
        Assert.Null(Shown().Pattern);
        patterns.AreMissing = false;
        // Nobody applies the style again: the material itself has to try once more when a request
        // can be answered.
        Until(() => Shown().Pattern == "dots");
        Assert.Null(Cloth.Material.GetTexture("_Area2PatternTexture"));
    }

    [Fact]
    public void What_a_material_shows_can_be_read_back()
    {
        var style = new Style
        {
            Color = new(1, 0, 0),
            SurfaceTextureId = "wool",
            SurfaceScale = 5,
            Pattern = new() { Type = PatternType.Duotone, TextureId = "dots", Hue = 20, DuoColor2 = Color.White },
        };
        Run(Cloth.ApplyStyleAsync(style, 1));
        // The style was applied with index 1, so it is the second entry. The first region, never
        // styled, still gives a pattern, but one without a texture id.
        Assert.True(style.IsEquivalentTo(PluroMaterialUtility.GetRegions(Cloth.Material, 2)![1].Style));
        Assert.Null(PluroMaterialUtility.GetStyles(Cloth.Material, 1)![0].Pattern!.TextureId);
        Assert.Null(PluroMaterialUtility.GetRegion(null, 0));
    }

    [Fact]
    public void Debugging_shows_each_region_in_a_colour_of_its_own()
    {
        using var debugging = Run(Cloth.CreateRegionDebuggingMaterialAsync());
        Assert.Equal(4, Enumerable.Range(1, 4).Select(region => debugging.Material.GetColor($"_Area{region}Color")).Distinct().Count());
        // The debugging material is a separate one, so the cloth it was made from keeps its
        // default colours.
        Assert.Equal((false, true), (debugging.UseDefaultColors, Cloth.UseDefaultColors));
    }

    /// <summary>
    /// Values run from 0 to 10. At 1.5 the second run is half done, which gives 5; at 2.5 both runs
    /// are over and the end value stays. Alternate turns every second run round, so 1.25 is a
    /// quarter into a backward run: 10 - 2.5 = 7.5. AlternateReverse begins backwards, so 0.25
    /// gives 7.5 as well. With -1 the runs never end, and 7.25 counts as 0.25 of a reversed run. A
    /// duration of 0 gives the end value at once.
    /// </summary>
    [Theory]
    [InlineData(1, 2, ValueAnimation.Direction.Normal, 0.5f, 5)]
    [InlineData(1, 2, ValueAnimation.Direction.Normal, 1.5f, 5)]
    [InlineData(1, 2, ValueAnimation.Direction.Normal, 2.5f, 10)]
    [InlineData(1, 2, ValueAnimation.Direction.Alternate, 1.25f, 7.5f)]
    [InlineData(1, 2, ValueAnimation.Direction.AlternateReverse, 0.25f, 7.5f)]
    [InlineData(1, -1, ValueAnimation.Direction.Reverse, 7.25f, 7.5f)]
    [InlineData(0, 2, ValueAnimation.Direction.Normal, 0, 10)]
    public void Values_go_from_one_end_to_the_other(float duration, int iterations, ValueAnimation.Direction direction, float time, float expected) =>
        Assert.Equal(expected,
            new ValueAnimation
            {
                endValue = 10,
                duration = duration,
                iterationCount = iterations,
                direction = direction,
                timingFunction = Curve.Linear,
            }.GetValue(time), 4);

    [Fact]
    public void A_region_that_drew_the_eye_looks_as_before()
    {
        var material = Cloth.Material;
        material.SetColor("_Area2Color", new(0.9f, 0.9f, 0.9f));
        var animation = new RegionColorAnimation(material, 1);
        var darkening = new ValueAnimation { endValue = 1, duration = 0.1f, iterationCount = 1, timingFunction = Curve.Linear };
        var playing = animation.PlayAsync(darkening, ignoreIfPlaying: true);
        Step(3);
        Assert.InRange(material.GetColor("_Area2Color").R, 0.01f, 0.89f);
        // Without ignoreIfPlaying the running animation is replaced. The colour is first set back
        // to 0.9, so the new run does not take the half-darkened colour as its start.
        animation.PlayAsync(darkening, ignoreIfPlaying: false).Forget();
        Assert.Equal(0.9f, material.GetColor("_Area2Color").R);
        // The task of the replaced animation ends too, while the new one is still playing.
        Run(playing);
        Assert.True(animation.IsPlaying);
        Until(() => !animation.IsPlaying);
        Assert.Equal(0.9f, material.GetColor("_Area2Color").R);
        // With -1 the animation would go on for ever. StopNoRestore ends it and, unlike a normal
        // end, leaves the darkened colour.
        animation.PlayAsync(darkening with { iterationCount = -1 }, ignoreIfPlaying: true).Forget();
        Step(3);
        animation.StopNoRestore();
        Assert.NotEqual(0.9f, material.GetColor("_Area2Color").R);
    }

    [Fact]
    public void Properties_have_the_names_of_the_shader()
    {
        var material = new Material(Shader.Get("Custom/Regions"));
        // Region properties take an index from 0, while the shader's names count from 1: index 1
        // becomes _Area2PatternGain. Properties of the whole material have just an underscore
        // before the name.
        material.SetFloat(PluroShaderRegionProperty.PatternGain, 1, 0.5f);
        material.SetInt(PluroShaderProperty.CustomColors, 1);
        // Index 4 lies past the fourth region. Nothing is read back, so the call only has to pass
        // without an exception.
        material.SetColor(PluroShaderRegionProperty.Color, 4, Color.Black);
        material.SetTextureOffset(PluroShaderProperty.Normal, new(1, 2));
        material.SetTextureScale(PluroShaderProperty.Normal, new(3, 4));
        material.SetVectorArray(PluroShaderRegionProperty.PatternOffset, 0, [Vector4.One]);
        var picture = new RenderTexture(4, 4) { HasReadableDepth = true };
        // The sub-element selects the depth part, so the material holds picture.Depth and not the
        // picture itself.
        material.SetTexture(PluroShaderRegionProperty.PatternTexture, 0, picture, RenderTextureSubElement.Depth);
        Assert.Same(picture.Depth, material.GetTexture("_Area1PatternTexture"));
        Assert.Equal((0.5f, 1), (material.GetFloat("_Area2PatternGain"), material.GetInt("_CustomColors")));
        // The scale comes first in the pair and the offset second, the reverse of the order in
        // which they were set.
        Assert.Equal((new Vector2(3, 4), new Vector2(1, 2)), material.GetTextureTransform("_Normal"));
        Assert.Equal([Vector4.One], new Material(material).GetVectorArray(PluroShaderRegionProperty.PatternOffset, 0));
        // The name of each enum member is part of a shader property name, so renaming one on
        // either side alone breaks the link. Region 4 is the last and shows that the shader has
        // the full set there too.
        Assert.All(Enum.GetValues<PluroShaderProperty>(), property => Assert.True(material.HasProperty($"_{property}")));
        Assert.All(Enum.GetValues<PluroShaderRegionProperty>(), property => Assert.True(material.HasProperty($"_Area4{property}")));
    }

    private static Split Split(Style style) => new() { ElementId = "sleeve", Regions = [new Region { RegionNumber = 1, Style = style }] };

    /// <summary>
    /// Reads the first region, which is index 0 for ApplyStyleAsync but RegionNumber 1 in a Region.
    /// Textures are told apart by name, and null means that none is set.
    /// </summary>
    private (Color Color, string? Surface, string? Pattern) Shown() =>
        (Cloth.Material.GetColor("_Area1Color"), Cloth.Material.GetTexture("_Area1Material")?.Name, Cloth.Material.GetTexture("_Area1PatternTexture")?.Name);
}

/*
 * Checks how an avatar definition travels between its object and its JSON text. The tests go from
 * AvatarExtensions.DefaultDefinition through SerializeDefinition and DeserializeDefinition,
 * comparing text first and objects afterwards. Features are kept as strings of JSON inside the
 * definition, so they are set and read by calls of their own. Reading forgives: a broken document
 * yields the default avatar, and a broken feature yields false.
 */
using Moxaris.Components.Avatars;
using Newtonsoft.Json;

namespace Moxaris.App.Tests.Avatar;

public class AvatarDefinitionTests
{
    [Fact]
    public void The_default_document_has_its_fixed_form_and_reads_back_to_the_same_bytes()
    {
        // The writer and the raw string below may end their lines differently, so both sides are
        // brought to \n before they are compared.
        var text = AvatarExtensions.DefaultDefinition().SerializeDefinition().ReplaceLineEndings("\n");
        Assert.Equal("""
            {
              "JsonVersion": "1-0-0",
              "Species": "unified",
              "Outfits": [
                [
                  "underwearBottom-0001-boxers_skin0000",
                  "underwearTop-0002-tankTop_skin0000",
                  "hair-0007-braid_skin0000"
                ]
              ],
              "DNA": {
                "female": 1.0,
                "eyes_female_varD": 1.0,
                "jaw_female_varD": 1.0,
                "lips_female_varD": 1.0,
                "nose_female_varF": 1.0
              },
              "HairMaterial": "HairMaterialData_RegBrownMedium",
              "SkinMaterial": "SkinMaterialData_skin0007",
              "EyeMaterial": "EyeMaterialData_RegBrownMedium",
              "EyebrowMaterial": null,
              "FacialhairMaterial": null,
              "AvatarFeatures": {}
            }
            """.ReplaceLineEndings("\n"), text);
        var read = AvatarExtensions.DeserializeDefinition(text);
        Assert.Equal(text, read.SerializeDefinition().ReplaceLineEndings("\n"));
        // The two are different objects, so equality has to go by content.
        Assert.Equal(AvatarExtensions.DefaultDefinition(), read);
    }

    [Fact]
    public void A_feature_is_written_compactly_and_needs_its_required_members()
    {
        // Freckles is given as null and stays null, while FrecklesColor is left out and is written
        // as an empty string.
        var skin = new DecoratedSkinDefinition { Makeup = JsonConvert.DeserializeObject<MakeupDefinition>("""{"Freckles":null,"FrecklesOpacity":0.5}""") };
        skin.Tattoos![6] = new() { BodyPartId = "LowerBackTattoos", Name = "rose" };
        var definition = AvatarExtensions.DefaultDefinition();
        definition.SetAvatarFeature(skin);
        var text = definition.AvatarFeatures["DecoratedSkin"];
        Assert.StartsWith(
            """{"BaseSkin":{"MetallicSmoothness":"","Normal":"","Translucency":"","SkinColor":""},"Makeup":"""
                + """{"Freckles":null,"FrecklesColor":"","FrecklesOpacity":0.5,""",
            text);
        Assert.EndsWith("""null],"JsonVersion":"1-0-0","FeatureKey":"DecoratedSkin"}""", text);
        Assert.True(definition.TryGetAvatarFeature<DecoratedSkinDefinition>("DecoratedSkin", out var read));
        Assert.Equal(skin, read);

        // Taking out one required member makes the whole feature unreadable. If the replaced text
        // were not there, the feature would still be read and the next assertion would fail.
        definition.AvatarFeatures["DecoratedSkin"] = text.Replace("\"ShaderVersion\":\"1-0-0\",", "");
        Assert.False(definition.TryGetAvatarFeature<DecoratedSkinDefinition>("DecoratedSkin", out _));
    }

    /// <summary>
    /// With male at 0.5 the female entry decides, but without one the answer falls back to male. An
    /// empty DNA gives male too.
    /// </summary>
    [Theory]
    [InlineData("""{"male":0.5,"female":0}""", "female")]
    [InlineData("""{"male":1,"female":1}""", "male")]
    [InlineData("""{"male":0.5}""", "male")]
    [InlineData("{}", "male")]
    public void Gender_comes_from_the_first_weight_that_tells(string dna, string gender) =>
        Assert.Equal(gender,
            new AvatarDefinition { Species = "unified", DNA = JsonConvert.DeserializeObject<Dictionary<string, float>>(dna) }.BinaryGenderStringFromDna());

    [Fact]
    public void Null_stands_for_no_features()
    {
        // The red hair differs from the default one, which shows that this document was really
        // read and not replaced by the default avatar.
        var read = AvatarExtensions.DeserializeDefinition("""{"JsonVersion":"1-0-0","Species":"unified","HairMaterial":"red","AvatarFeatures":null}""");
        Assert.Equal("red", read.HairMaterial);
        Assert.Empty(read.AvatarFeatures);
    }

    /// <summary>
    /// Missing members, null where a value is needed, a number beyond the range of a float, text
    /// that is not JSON and no text at all end alike, without an exception.
    /// </summary>
    [Theory]
    [InlineData("{}")]
    [InlineData("""{"JsonVersion":"1-0-0","Species":null}""")]
    [InlineData("""{"JsonVersion":"1-0-0","Species":"unified","Outfits":[null]}""")]
    [InlineData("""{"JsonVersion":"1-0-0","Species":"unified","Outfits":[["hat",null]]}""")]
    [InlineData("""{"JsonVersion":"1-0-0","Species":"unified","DNA":{"female":1e999}}""")]
    [InlineData("no document")]
    [InlineData(null)]
    public void A_broken_document_gives_the_default_avatar(string? text) =>
        Assert.Equal(AvatarExtensions.DefaultDefinition(), AvatarExtensions.DeserializeDefinition(text));
}

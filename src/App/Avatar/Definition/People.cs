/*
 * Builds a fixed list of sample avatars from short descriptions. Make turns a build, a face,
 * colours and asset names into a complete definition, with the build and the five areas of the
 * face stored as DNA entries of weight 1. With and Shaped then alter the DNA of that same object
 * and hand it back, so that calls can be chained in the list. With relies on the entries that Make
 * has put there, whereas Shaped only sets further ones.
 */
namespace Moxaris.Components.Avatars;

/// <summary>Eight people who show how different avatars can be.</summary>
public static class People
{
    /// <summary>
    /// Made once, when the class is first used, so whoever reads the list gets the same definition
    /// objects each time. A change to one of them shows everywhere.
    /// </summary>
    public static IReadOnlyList<AvatarDefinition> All { get; } =
    [
        Make(new(), "female", "female_varQuillF", 4, "RegBrownMedium", "NewBrown", "BrownDark", "hair-0002-waves",
            "hoodie-0001-classic_skin0003", "pants-0001-jeans_skin0000", "shoes-0001-sneakers_skin0000"),
        Make(new(), "male", "male_varQuillB", 11, "RegBlack", "RegBrownDark", "Black", "hair-0012-curls", "jacket-0002-denim_skin0000",
            "shirt-0001-tee_skin0000", "pants-0002-joggers_skin0001", "socks-0001-crew_skin0000", "shoes-0001-sneakers_skin0002"),
        Make(new() { Lipstick = "lipstick-0001-classic", LipstickColor1 = "#6C2E30FF" }, "female", "female_varD", 13, "RegBlack", "RegBrownDark",
            "Black", "hair-0007-braid", "dress-0001-summer_skin0000", "shoes-0001-sneakers_skin0000", "earrings-0001-hoops_skin0000"),
        Make(new() { Freckles = "freckles-0001-sprinkle", FrecklesColor = "#C98858FF" }, "male", "male_varA", 2, "RegCopper", "RegGreen",
            "Auburn", "hair-0011-quiff", "shirt-0003-knit_skin0002", "pants-0001-jeans_skin0001", "shoes-0002-boots_skin0000"),
        Make(new(), "female", "female_varF", 8, "NewRose", "RegHazel", "BrownDark", "hair-0001-bob", "jacket-0003-puffer_skin0000",
            "shirt-0001-tee_skin0001", "skirt-0001-flared_skin0000", "shoes-0002-boots_skin0001", "glasses-0001-round_skin0000"),
        Make(new(), "male", "male_varC", 5, "RegBlack", "RegBrownDark", "Black", "hair-0026-buzz",
            "hoodie-0002-zip_skin0001", "shorts-0001-denim_skin0000", "shoes-0001-sneakers_skin0001"),
        Make(new(), "female", "female_varA", 6, "RegSilver", "RegBlue", "Grey", "hair-0004-bun",
            "dress-0002-knit_skin0001", "shoes-0002-boots_skin0000", "earrings-0002-pearls_skin0000")
            .With("jaw_male_varC")
            .Shaped(("Height", -0.2f), ("Shoulders", 0.5f), ("Chest", 1), ("Waist", 1), ("Hips", 1)),
        Make(new(), "male", "male_varC", 10, "RegSilver", "NewBrown", "Grey", "hair-0026-buzz", "facialHair-0002-fullBeard_skin0000",
            "shirt-0002-oxford_skin0000", "pants-0001-jeans_skin0000", "shoes-0002-boots_skin0000", "glasses-0001-round_skin0000")
            .With("nose_male_varA", "lips_male_varA")
            .Shaped(("Height", 0.4f), ("Shoulders", 0.7f), ("Chest", 1), ("Waist", 1), ("Hips", 0.7f)),
    ];

    /// <summary>
    /// The face names one variant for all five areas: "male_varA" becomes "eyes_male_varA",
    /// "jaw_male_varA" and so on. The hair colour also serves for facial hair, whether or not any
    /// is worn. Clothes need their full names with the skin suffix, but the hair style gets
    /// "_skin0000" here.
    /// </summary>
    private static AvatarDefinition Make(MakeupDefinition makeup, string build, string face,
        int skin, string hair, string eyes, string brows, string style, params string[] clothes)
    {
        // Numbers of skins are padded to four digits, so 4 gives "SkinMaterialData_skin0004" and
        // 11 gives "SkinMaterialData_skin0011".
        var person = new AvatarDefinition
        {
            Species = MoxariSpecies.Unified,
            Outfits = [["underwearBottom-0001-boxers_skin0000", "underwearTop-0002-tankTop_skin0000", style + "_skin0000", .. clothes]],
            DNA = new[] { build }.Concat(((string[])["eyes", "jaw", "lips", "nose", "brow"]).Select(area => $"{area}_{face}"))
                .ToDictionary(name => name, _ => 1f),
            SkinMaterial = $"SkinMaterialData_skin{skin:0000}",
            HairMaterial = "HairMaterialData_" + hair,
            FacialhairMaterial = "FacialHairMaterialData_" + hair,
            EyeMaterial = "EyeMaterialData_" + eyes,
            EyebrowMaterial = "EyeBrowMaterialData_" + brows,
        };
        // Makeup is a feature of its own beside the materials, and is set even when nothing in it
        // was chosen.
        person.SetAvatarFeature(new DecoratedSkinDefinition { Makeup = makeup });
        return person;
    }

    /// <summary>Takes these parts from other faces.</summary>
    private static AvatarDefinition With(this AvatarDefinition person, params string[] parts)
    {
        // Each part replaces the entry with the same text before its first underscore:
        // "jaw_male_varC" removes "jaw_female_varA" and leaves the eyes, lips, nose and brow
        // alone.
        foreach (var part in parts)
        {
            // Single throws unless exactly one entry belongs to that area, so a misspelt area
            // fails here instead of adding a sixth part.
            person.DNA!.Remove(person.DNA.Keys.Single(name => name.Split('_')[0] == part.Split('_')[0]));
            person.DNA[part] = 1;
        }
        return person;
    }

    /// <summary>Changes the figure by these modifiers.</summary>
    private static AvatarDefinition Shaped(this AvatarDefinition person, params (string Modifier, float Weight)[] figure)
    {
        // Weights go into the same dictionary as the face, under names such as "Height" that no
        // area uses. A name given twice keeps its last weight.
        foreach (var (modifier, weight) in figure) person.DNA![modifier] = weight;
        return person;
    }
}

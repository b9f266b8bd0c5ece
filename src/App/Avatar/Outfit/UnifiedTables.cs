/*
 * Serves the outfit, tattoo and colour code as lookup tables, all of it constants and static
 * lists. The lists of outfit slots and subcategories are derived from WearableKind, while the
 * rules between slots, the places of tattoos and the defaults are written out. Texts are compared
 * exactly, so a constant and the plain text that repeats it must change together. Static fields
 * are filled from top to bottom, so a list built from another one in its class has to stand below
 * it.
 */
using System.Numerics;
using Moxaris.Models;

namespace Moxaris.Components.Avatars;

// The fixed names of the "unified" species: what it can wear and where, its materials, and what a new avatar has.

public static class MoxariSpecies
{
    public const string Unified = "unified";
    public const string Dolls = "dolls";

    public static readonly IReadOnlyList<string> All = [Unified, Dolls];

    /// <summary>
    /// Only the unified species has slot rules; dolls, null and unknown names give null, which
    /// callers have to expect.
    /// </summary>
    public static OutfitSlotsData? GetOutfitSlotsData(string? species) => species == Unified ? UnifiedOutfitSlotsData.Instance : null;
}

public static class UnifiedOutfitSlot
{
    public const string Hair = "hair";
    public const string Eyebrows = "eyebrows";
    public const string Eyelashes = "eyelashes";
    public const string FacialHair = "facialHair";
    public const string UnderwearTop = "underwearTop";
    public const string Hoodie = "hoodie";
    public const string Shirt = "shirt";
    public const string Jacket = "jacket";
    public const string Dress = "dress";
    public const string Legs = "legs";
    public const string UnderwearBottom = "underwearBottom";
    public const string Socks = "socks";
    public const string Shoes = "shoes";
    public const string Bag = "bag";
    public const string Wrist = "wrist";
    public const string Earrings = "earrings";
    public const string Glasses = "glasses";
    public const string Hat = "hat";
    public const string Mask = "mask";

    /// <summary>
    /// Several kinds may share a slot, so Distinct keeps each slot once. A new kind in WearableKind
    /// brings its slot here by itself, but no rule in UnifiedOutfitSlotsData.
    /// </summary>
    public static readonly IReadOnlyList<string> All = [.. WearableKind.All.Select(kind => kind.Slot).Distinct().Select(slot => slot.ToString())];

    /// <summary>For what people wear under other things all the same.</summary>
    public static readonly IReadOnlyList<string> WornBelow = [Hair, FacialHair, UnderwearBottom];

    public static bool IsTop(string? slot) => WardrobeSlotExtensions.IsTop(slot);
}

/// <summary>
/// Finer than the slots: pants, shorts, skirt, bracelet and watch have no slot of the same name, so
/// a subcategory must go through TryGetSlot before it is used as a slot. For the others both texts
/// are equal, which can hide a mix-up.
/// </summary>
public static class UnifiedOutfitSubcategory
{
    public const string Hair = "hair";
    public const string Eyebrows = "eyebrows";
    public const string Eyelashes = "eyelashes";
    public const string FacialHair = "facialHair";
    public const string UnderwearTop = "underwearTop";
    public const string Hoodie = "hoodie";
    public const string Shirt = "shirt";
    public const string Jacket = "jacket";
    public const string Dress = "dress";
    public const string Pants = "pants";
    public const string Shorts = "shorts";
    public const string Skirt = "skirt";
    public const string UnderwearBottom = "underwearBottom";
    public const string Socks = "socks";
    public const string Shoes = "shoes";
    public const string Bag = "bag";
    public const string Bracelet = "bracelet";
    public const string Watch = "watch";
    public const string Earrings = "earrings";
    public const string Glasses = "glasses";
    public const string Hat = "hat";
    public const string Mask = "mask";

    public static readonly IReadOnlyList<string> All = [.. WearableKind.All.Select(kind => kind.Name.ToString())];

    /// <summary>
    /// Searches the kinds by name, one after another. Null or an unknown name finds nothing and
    /// gives false with a null slot.
    /// </summary>
    public static bool TryGetSlot(string? subcategory, out string? slot)
    {
        slot = WearableKind.All.FirstOrDefault(kind => kind.Name.ToString() == subcategory)?.Slot.ToString();
        return slot != null;
    }
}

public static class UnifiedOutfitSlotsData
{
    /// <summary>
    /// Exclusion is written down on both sides: dress lists shirt, jacket, hoodie and legs, and
    /// each of these lists dress. Suppression goes one way: legs suppress underwearBottom, which
    /// has no entry of its own. The lists use plain text, so a misspelt slot compiles and then
    /// matches nothing.
    /// </summary>
    private static readonly Dictionary<string, (string[] Incompatible, string[] Suppressed)> rules = new()
    {
        [UnifiedOutfitSlot.Hoodie] = (["dress"], []),
        [UnifiedOutfitSlot.Shirt] = (["dress"], []),
        [UnifiedOutfitSlot.Jacket] = (["dress"], []),
        [UnifiedOutfitSlot.Dress] = (["shirt", "jacket", "hoodie", "legs"], ["underwearTop", "underwearBottom"]),
        [UnifiedOutfitSlot.Legs] = (["dress"], ["underwearBottom"]),
        [UnifiedOutfitSlot.Mask] = ([], ["hair", "hat", "glasses", "earrings", "facialHair"]),
    };

    /// <summary>
    /// Slots without a rule get empty lists, not null. Within the group "tops" the layer decides
    /// what hides what in RevealSubject.LiesOver: a shirt on layer 1 lies over an underwearTop on
    /// layer 0.
    /// </summary>
    public static readonly OutfitSlotsData Instance = new(
        UnifiedOutfitSlot.All.Select(slot => rules.TryGetValue(slot, out var rule)
            ? new OutfitSlotsData.Slot(slot, rule.Incompatible, rule.Suppressed) : new(slot, [], [])),
        [new("tops", [UnifiedOutfitSlot.Shirt, UnifiedOutfitSlot.Hoodie, UnifiedOutfitSlot.Jacket, UnifiedOutfitSlot.UnderwearTop])]);
}

/// <summary>Where a tattoo lies on the skin.</summary>
public readonly record struct TattooTransformPreset(string Id, float PositionX, float PositionY, float Rotation, float Scale);

/// <summary>
/// A place needs an entry in both tables under the same constant. Without one in Middles,
/// RevealTattoo throws when it looks the place up, and RevealSubject takes the name for a
/// garment's. In Middles, Y is height, the left side has negative X, and the front higher Z: the
/// lower back has -0.038, the lower stomach 0.134.
/// </summary>
public static class UnifiedTattooSlot
{
    public const string LeftTopForearm = "LeftTopForearmTattoos";
    public const string LeftTopOuterArm = "LeftTopOuterArmTattoos";
    public const string RightSideThigh = "RightSideThighTattoos";
    public const string RightSideAboveTheKnee = "RightSideAboveTheKneeTattoos";
    public const string LeftSideCalf = "LeftSideCalfTattoos";
    public const string LeftSideBelowKnee = "LeftSideBelowKneeTattoos";
    public const string LowerBack = "LowerBackTattoos";
    public const string LowerStomach = "LowerStomachTattoos";

    /// <summary>In the order of the skin's tattoo pictures.</summary>
    public static readonly IReadOnlyList<TattooTransformPreset> TattooTransformPresets =
    [
        new(LeftTopForearm, 0.82f, 0.5f, 2, 11.6f),
        new(LeftTopOuterArm, 0.82f, 0.74f, 0, 17.5f),
        new(RightSideThigh, 0.17f, -0.12f, -3, 22.3f),
        new(RightSideAboveTheKnee, 0.22f, -0.22f, -7, 11),
        new(LeftSideCalf, 0.77f, -0.44f, -1, 16.8f),
        new(LeftSideBelowKnee, 0.59f, -0.53f, 8, 16.8f),
        new(LowerBack, 0.069f, 0.44f, 0, 20),
        new(LowerStomach, -0.64f, 0.4f, -8, 13.8f),
    ];

    /// <summary>
    /// Has the order of the presets, and must stay below them: above, they would still be null
    /// here.
    /// </summary>
    public static readonly IReadOnlyList<string> All = [.. TattooTransformPresets.Select(preset => preset.Id)];

    /// <summary>Where these are on the body at rest, in metres.</summary>
    public static readonly IReadOnlyDictionary<string, Vector3> Middles = new Dictionary<string, Vector3>
    {
        [LeftTopForearm] = new(-0.56f, 1.407f, -0.011f),
        [LeftTopOuterArm] = new(-0.31f, 1.415f, -0.019f),
        [RightSideThigh] = new(0.167f, 0.68f, 0.007f),
        [RightSideAboveTheKnee] = new(0.149f, 0.59f, 0.039f),
        [LeftSideCalf] = new(-0.146f, 0.394f, -0.072f),
        [LeftSideBelowKnee] = new(-0.105f, 0.312f, 0.022f),
        [LowerBack] = new(0.007f, 1.096f, -0.038f),
        [LowerStomach] = new(0, 1.066f, 0.134f),
    };
}

/// <summary>
/// These begin with a capital, those of outfits don't: "Hair" here and "hair" in UnifiedOutfitSlot
/// are different texts, and AvatarUgcMaterialLoader answers with own hair colours only to the
/// first.
/// </summary>
public static class UnifiedMaterialSlot
{
    public const string Skin = "Skin";
    public const string Hair = "Hair";
    public const string FacialHair = "FacialHair";
    public const string Eyes = "Eyes";
    public const string Eyebrows = "Eyebrows";

    public static readonly IReadOnlyList<string> All = [Skin, Hair, FacialHair, Eyes, Eyebrows];

    /// <summary>The text in the name of the body's material that shows the slot.</summary>
    public static readonly IReadOnlyDictionary<string, string> MappedBodyIdentifiers = new Dictionary<string, string>
    {
        [Skin] = "_Body_Translucency",
        [Hair] = "_Hair_Tiger",
        [FacialHair] = "FacialHair",
        [Eyes] = "_Eyes",
        [Eyebrows] = "_Eyebrow",
    };
}

public static class UnifiedBodyVariation
{
    public const string Male = "male";
    public const string Female = "female";

    public static readonly IReadOnlyList<string> All = [Male, Female];
}

/// <summary>
/// The default body and face belong together: DefaultBodyVariation is the text of
/// UnifiedBodyVariation.Female, and DefaultFacePresetId is the face that Heads gives for it. Change
/// one, and the other has to follow.
/// </summary>
public static class UnifiedDefaults
{
    public const string DefaultHairColor = "HairMaterialData_RegBrownMedium";
    public const string DefaultFacialHairColor = "FacialHairMaterialData_RegBrownMedium";
    public const string DefaultEyesColor = "EyeMaterialData_NewBrown";
    public const string DefaultEyebrowsColor = "EyeBrowMaterialData_Black";
    public const string DefaultSkinColor = "SkinMaterialData_skin0007";
    public const string DefaultFacePresetId = "_female_varQuillF";
    public const string DefaultBodyVariation = "female";

    /// <summary>The head that people of each body have until they choose something of it.</summary>
    public static readonly IReadOnlyDictionary<string, (string Hair, string Face)> Heads = new Dictionary<string, (string, string)>
    {
        [UnifiedBodyVariation.Female] = ("hair-0001-bob_skin0000", DefaultFacePresetId),
        [UnifiedBodyVariation.Male] = ("hair-0011-quiff_skin0000", "_male_varQuillB"),
    };

    public static readonly IReadOnlyList<(string? Id, string? Slot)> Materials =
    [
        (DefaultHairColor, UnifiedMaterialSlot.Hair), (DefaultFacialHairColor, UnifiedMaterialSlot.FacialHair),
        (DefaultEyesColor, UnifiedMaterialSlot.Eyes), (DefaultEyebrowsColor, UnifiedMaterialSlot.Eyebrows),
    ];

    /// <summary>
    /// The slot can't be read off the id: "Shadow_10" goes to "Eyeshadow". Both are strings, so the
    /// compiler wouldn't notice if they changed places.
    /// </summary>
    public static readonly IReadOnlyList<(string AssetId, string SlotId)> DefaultMakeupColors =
    [
        ("Lip_1_MaterialDataMakeupColor", "Lipstick"),
        ("Freckles_1_MaterialDataMakeupColor", "Freckles"),
        ("FaceGems_1_MaterialDataMakeupColor", "FaceGems"),
        ("Shadow_10_MaterialDataMakeupColor", "Eyeshadow"),
        ("Blush_1_MaterialDataMakeupColor", "Blush"),
    ];
}

/*
 * Turns avatar definitions into JSON and back, and answers questions about them, such as which
 * outfit is worn, which face shapes are set or what a feature says. The answers are computed from
 * the definition passed in; the only state held here is the table of default outfits. A definition
 * without outfits is dressed from that table by the gender in its DNA. Features are JSON texts
 * inside the definition, so TryGetAvatarFeature and SetAvatarFeature parse and write one of them
 * at a time.
 */
using Moxaris.Characters;
using Moxaris.MakeupPresets;
using Newtonsoft.Json;

namespace Moxaris.Components.Avatars;

/// <summary>Reads and writes what avatar definitions say, and holds the default ones.</summary>
public static class AvatarExtensions
{
    /// <summary>
    /// BinaryGenderStringFromDna answers with "male" or "female" and FirstOutfit looks that up
    /// here, so both keys must stay. "unified" dresses new default definitions.
    /// </summary>
    private static readonly Dictionary<string, string[]> defaultOutfitMap = new()
    {
        ["male"] = ["underwearBottom-0001-boxers_skin0000", "hair-0056-tikTok_skin0000"],
        ["female"] = ["underwearBottom-0002-panties_skin0000", "underwearTop-0003-bra_skin0000", "hair-0001-bob_skin0000"],
        ["unified"] = ["underwearBottom-0001-boxers_skin0000", "underwearTop-0002-tankTop_skin0000", "hair-0007-braid_skin0000"],
    };

    public static string SerializeDefinition(this AvatarDefinition definition) => JsonConvert.SerializeObject(definition, Formatting.Indented);

    /// <summary>An unreadable text is logged and gives the default avatar.</summary>
    public static AvatarDefinition DeserializeDefinition(string? text)
    {
        try
        {
            // A null text is read as an empty one. Json.NET gives null for that, and the exception
            // thrown here leads to the handler below, so the caller still gets a definition.
            return JsonConvert.DeserializeObject<AvatarDefinition>(text ?? "") ?? throw new JsonSerializationException("The text is empty.");
        }
        catch (JsonException exception)
        {
            CrashReporter.LogError($"[{nameof(AvatarExtensions)}] couldn't read the avatar definition, the default one is used: {exception.Message}");
            return DefaultDefinition();
        }
    }

    /// <summary>Whether two stored definitions show the same, in whichever order clothes and shapes were put on.</summary>
    public static bool IsSameAvatar(string? one, string? other)
    {
        // Equal texts, two nulls among them, need no parsing. A single null differs from any text.
        return one == other || (one != null && other != null && InOrder(one) == InOrder(other));

        static string InOrder(string text)
        {
            var definition = DeserializeDefinition(text);
            // Only the first outfit is compared; a second list is dropped. Clothes stored as b, a
            // and as a, b both become a, b.
            definition.Outfits = [[.. definition.FirstOutfit().Order(StringComparer.Ordinal)]];
            // The map is written in the order in which it was filled, so it is filled again sorted
            // by name.
            definition.DNA = definition.DNA?.OrderBy(shape => shape.Key, StringComparer.Ordinal).ToDictionary();
            return definition.SerializeDefinition();
        }
    }

    public static AvatarDefinition DefaultDefinition() => GetDefaultDefinitionForGender("female");

    /// <summary>
    /// The gender only becomes a DNA entry of weight 1. The clothes are those of "unified" whatever
    /// it is, copied so that changes to the definition don't reach the table.
    /// </summary>
    public static AvatarDefinition GetDefaultDefinitionForGender(string gender) => new()
    {
        Species = MoxariSpecies.Unified,
        Outfits = [[.. defaultOutfitMap["unified"]]],
        DNA = new() { [gender] = 1, ["eyes_female_varD"] = 1, ["jaw_female_varD"] = 1, ["lips_female_varD"] = 1, ["nose_female_varF"] = 1 },
        EyeMaterial = "EyeMaterialData_RegBrownMedium",
        SkinMaterial = "SkinMaterialData_skin0007",
        HairMaterial = "HairMaterialData_RegBrownMedium",
    };

    /// <summary>
    /// The DNA is searched in its own order and the first match ends it: "female" counts at any
    /// weight, "male" only at 1. Without a match, or without a definition, the answer is "male".
    /// </summary>
    public static string BinaryGenderStringFromDna(this AvatarDefinition? definition)
    {
        foreach (var (name, weight) in definition?.DNA ?? [])
            if (name == "female" || name == "male" && weight == 1) return name;
        return "male";
    }

    /// <summary>
    /// Hands out the definition's own array or the one in the table, not a copy, so callers must
    /// copy it before they change it.
    /// </summary>
    public static string[] FirstOutfit(this AvatarDefinition definition) =>
        definition.Outfits is { Length: > 0 } outfits ? outfits[0] : defaultOutfitMap[definition.BinaryGenderStringFromDna()];

    public static HashSet<string> GetOutfitAsHashSet(this AvatarDefinition definition) => [.. definition.FirstOutfit()];

    /// <summary>With the slot of each.</summary>
    public static (string? Id, string? Slot)[] Materials(this AvatarDefinition definition) =>
    [
        (definition.HairMaterial, UnifiedMaterialSlot.Hair), (definition.FacialhairMaterial, UnifiedMaterialSlot.FacialHair),
        (definition.EyeMaterial, UnifiedMaterialSlot.Eyes), (definition.EyebrowMaterial, UnifiedMaterialSlot.Eyebrows),
    ];

    /// <inheritdoc cref="Materials"/>
    public static (string? Id, string? Slot)[] Designs(this MakeupDefinition? makeup) =>
        [.. MakeupKind.All.Select(kind => (makeup?.Get(kind.Slot), (string?)kind.Slot))];

    /// <summary>The outfit that holds the id, and the place in it; (-1, -1) when none does.</summary>
    public static (int Outfit, int Position) AnyOutfitContains(this AvatarDefinition definition, string assetId)
    {
        // Without outfits the comparison with null is false and the loop doesn't run. With [a, b]
        // and [b], a search for b ends at the first hit, (0, 1).
        for (var outfit = 0; outfit < definition.Outfits?.Length; outfit++)
            if (Array.IndexOf(definition.Outfits[outfit], assetId) is >= 0 and var position) return (outfit, position);
        return (-1, -1);
    }

    public static string[] FaceVarBlendShapesFromDna(this AvatarDefinition? definition) =>
        [.. definition?.DNA?.Keys.Where(name => name.Contains("_var", StringComparison.Ordinal) || name.Contains("faceshape", StringComparison.Ordinal)) ?? []];

    /// <summary>The person's place in <see cref="Manners.All"/>. People with the same eyes stand alike, whatever else they change.</summary>
    public static int MannerFromDna(this AvatarDefinition? definition) => MannerOf(definition.FaceVarBlendShapesFromDna());

    /// <inheritdoc cref="MannerFromDna"/>
    public static int MannerOf(IEnumerable<string> faceShapes)
    {
        var eyes = faceShapes.FirstOrDefault(name => name.StartsWith("eyes", StringComparison.Ordinal)) ?? "";
        // Each letter's code counts as often as its place, from 1, and the remainder keeps the
        // result within the list. The name "eyes" gives 1*101 + 2*121 + 3*101 + 4*115 = 1106
        // before the remainder. Without eyes the sum is 0, so the first manner is taken. Another
        // formula would give people other manners.
        return eyes.Index().Sum(letter => (letter.Index + 1) * letter.Item) % Manners.All.Length;
    }

    /// <summary>The weight of every skeleton modifier.</summary>
    public static Dictionary<string, float> MxSkelValuesFromDna(this AvatarDefinition? definition, MxSkelModifierData? modifiers)
    {
        var weights = new Dictionary<string, float>();
        if (definition?.DNA is not { } dna) return weights;
        // A modifier that the DNA doesn't name gets 0. Without any DNA the map stays empty instead
        // of holding zeros.
        foreach (var modifier in modifiers?.MxSkelMods ?? []) weights[modifier.Name] = dna.GetValueOrDefault(modifier.Name);
        return weights;
    }

    public static bool TryGetAvatarFeature<T>(this AvatarDefinition definition, string featureKey, out T? feature) where T : AvatarFeatureDefinition
    {
        feature = null;
        try
        {
            if (!definition.AvatarFeatures.TryGetValue(featureKey, out var text))
            {
                CrashReporter.LogError("Not definition found for feature: " + featureKey);
                return false;
            }
            feature = JsonConvert.DeserializeObject<T>(text);
            // A stored text that says null parses to null and counts as a failure too, but isn't
            // logged.
            return feature != null;
        }
        catch (Exception exception)
        {
            CrashReporter.LogError(exception);
            return false;
        }
    }

    /// <summary>
    /// Stores a text of this moment under the feature's own key, replacing an earlier one. Later
    /// changes to the object need another call.
    /// </summary>
    public static void SetAvatarFeature(this AvatarDefinition definition, AvatarFeatureDefinition feature) =>
        definition.AvatarFeatures[feature.FeatureKey] = JsonConvert.SerializeObject(feature);
}

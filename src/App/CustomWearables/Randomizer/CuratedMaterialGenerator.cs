namespace Moxaris.CustomWearables.Randomizer;

/// <summary>Draws a surface for each region: two everyday ones, and mostly a special one in a single place.</summary>
internal static class CuratedMaterialGenerator
{
    /// <returns>Null when there is nothing to draw from.</returns>
    public static RegionTextures? GetRandomMaterials(int regionCount, WearableRandomizerData? data)
    {
        if (data is not { BasicMaterialIds: { Count: > 0 } basic, AccentMaterialIds: { Count: > 0 } special }) return null;
        var materials = new RegionTextures(scale: 5);
        var (one, other, accent) = (Dice.OneOf(basic), Dice.OneOf(basic), Dice.OneOf(special));
        if (regionCount == 1)
        {
            materials[0] = Dice.Whole(0, 4) switch { 0 => Basic(one), 1 => Basic(other), 2 => materials[0], _ => Accent() };
            return materials;
        }
        var hasOneAccent = Dice.Float() < 0.85f;
        var accentRegion = Dice.Whole(0, regionCount);
        for (var i = 0; i < regionCount; i++)
            materials[i] = (hasOneAccent ? i == accentRegion : Dice.Float() < 0.2f) ? Accent() : Basic(Dice.Float() < 0.5f ? one : other);
        return materials;

        (string, float) Accent() => (accent, Dice.Between(2.5f, 6));

        static (string, float) Basic(string id) => (id, Dice.Between(3, 8));
    }
}

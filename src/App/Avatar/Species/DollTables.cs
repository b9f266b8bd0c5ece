namespace Moxaris.Components.Avatars;

// The fixed names of the "dolls" species: what each part of a doll is, and which sizes there are.

public static class DollsOutfitSlot
{
    public const string Head = "head";
    public const string Torso = "torso";
    public const string ArmL = "armL";
    public const string ArmR = "armR";
    public const string LegL = "legL";
    public const string LegR = "legR";

    public static readonly IReadOnlyList<string> All = [Head, Torso, ArmL, ArmR, LegL, LegR];
}

public static class DollsBodyVariation
{
    /// <summary>Small: a head on two legs.</summary>
    public const string Smol = "smol";
    public const string Medi = "medi";

    public static readonly IReadOnlyList<string> All = [Smol, Medi];
}

public static class DollsOutfitSlotsData
{
    public static readonly OutfitSlotsData Instance = new(DollsOutfitSlot.All.Select(slot => new OutfitSlotsData.Slot(slot, [], [])), []);

    /// <summary>The parts that a body has.</summary>
    public static readonly IReadOnlyDictionary<string, IReadOnlyList<string>> SlotsByBodyVariation = new Dictionary<string, IReadOnlyList<string>>
    {
        [DollsBodyVariation.Smol] = [.. DollsOutfitSlot.All.Except([DollsOutfitSlot.Torso])],
        [DollsBodyVariation.Medi] = DollsOutfitSlot.All,
    };
}

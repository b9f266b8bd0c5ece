namespace Moxaris.CustomWearables.Randomizer;

/// <summary>A texture and its scale for each region. Regions beyond the fourth have none.</summary>
internal sealed class RegionTextures(float scale)
{
    public const int Slots = 4;

    private readonly (string? Id, float Scale)[] slots = [.. Enumerable.Repeat(((string?)null, scale), Slots)];

    /// <param name="region">From 0 on.</param>
    public (string? Id, float Scale) this[int region]
    {
        get => slots.ElementAtOrDefault(region);
        set
        {
            if (region is >= 0 and < Slots) slots[region] = value;
        }
    }
}

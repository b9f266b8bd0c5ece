using Moxaris.Characters;
using Moxaris.Characters.BonusComponents;
using Moxaris.Engine.Animation;

namespace Moxaris.Components.Avatars;

/// <summary>The body of a species.</summary>
public sealed class SpeciesAsset(string id, string lod, Race race, DnaAsset? dna, IEnumerable<SlotDataAsset> slots,
    IEnumerable<OverlayDataAsset> overlays, IEnumerable<IMoxariComponentCreator> componentCreators,
    IEnumerable<KeyValuePair<string, string>> mappedBodyIdentifiers, IDisposable? dependencies = null) : IAsset, IDisposable
{
    public string Id => id;

    public string Lod => lod;

    public bool IsDisposed { get; private set; }

    public Race Race => race;

    public DnaAsset? Dna => dna;

    public AnimatorController? IdleAnimator { get; init; }

    public SlotDataAsset[] Slots { get; } = [.. slots];

    public OverlayDataAsset[] Overlays { get; } = [.. overlays];

    /// <summary>Components that every avatar of the species gets.</summary>
    public IMoxariComponentCreator[] ComponentCreators { get; } = [.. componentCreators];

    /// <summary>Features that every avatar of the species gets after each build.</summary>
    public BonusComponentManager[] BonusComponents { get; init; } = [];

    /// <summary>From a material slot to the text in the name of the material that shows it.</summary>
    public Dictionary<string, string> MappedBodyIdentifiers { get; } = new(mappedBodyIdentifiers);

    /// <summary>Makes the parts known by name for the next build.</summary>
    public void Index()
    {
        if (IsDisposed) return;
        AssetIndex.Add(race);
        AssetIndex.Add(dna);
        AssetIndex.Add(race.TPose);
        AssetIndex.Add(race.BaseRecipe);
        foreach (var slot in Slots) AssetIndex.Add(slot);
        foreach (var overlay in Overlays) AssetIndex.Add(overlay);
    }

    public void Dispose()
    {
        if (IsDisposed) return;
        IsDisposed = true;
        dependencies?.Dispose();
    }
}

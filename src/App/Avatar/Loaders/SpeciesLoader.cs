/*
 * Builds the SpeciesAsset that gives an avatar its race, DNA, slots and overlays from a
 * BodyTypeContainer. LoadAsync hands the id to the base class without the level of detail, so
 * requests that differ only in that share one key. LoadAssetAsync then finds the container and
 * wraps it, together with its reference, in the asset.
 */
using Moxaris.Assets;
using Moxaris.Characters.BonusComponents;
using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.Components.Avatars;

/// <summary>Loads bodies by the id of their species.</summary>
public sealed class SpeciesLoader(IAssetsService assetsService) : CachedAssetRefLoader<string, SpeciesAsset>, IAssetLoader<SpeciesAsset>
{
    private const string DollBody = "DollGen1_RaceData_Container";

    private static readonly Dictionary<string, string> noMappedBodyIdentifiers = [];

    /// <summary>All levels of detail are one and the same.</summary>
    public Task<Ref<SpeciesAsset>> LoadAsync(string? assetId, string lod) =>
        assetId == null ? Task.FromResult<Ref<SpeciesAsset>>(default) : CachedLoadAssetAsync(assetId);

    protected override bool ValidateKey(string key) => !string.IsNullOrEmpty(key);

    protected override async Task<Ref<SpeciesAsset>> LoadAssetAsync(string key)
    {
        // Every avatar begins here.
        if (AddressablesCatalogService.Instance is { } catalogs) await catalogs.LoadMissingAsync();
        var container = await LoadBodyTypeContainerAsync(key);
        // A container without a race is no body, so the result is a dead reference.
        if (container.Item is not { Race: { } race } body) return default;
        return CreateRef.FromDisposable(new SpeciesAsset(key, AssetLod.Mid, race, body.DnaAsset, body.SlotDataAssets, body.Overlays,
            body.Extras.OfType<IMoxariComponentCreator>(),
            key == MoxariSpecies.Unified ? UnifiedMaterialSlot.MappedBodyIdentifiers : noMappedBodyIdentifiers, container)
        { IdleAnimator = body.IdleAnimator, BonusComponents = [.. body.Extras.OfType<BonusComponentManager>()] });
    }

    /// <summary>
    /// Dolls have one container at a fixed address. Other species are first searched by labels,
    /// then by their own name.
    /// </summary>
    private async Task<Ref<BodyTypeContainer>> LoadBodyTypeContainerAsync(string species)
    {
        if (species == MoxariSpecies.Dolls) return await assetsService.LoadAssetAsync<BodyTypeContainer>(DollBody);
        // Intersection asks for containers that carry all three labels, not just one of them.
        var found = await assetsService.LoadUnpackedAssetsAsync<BodyTypeContainer>([species, "race", RaceLabelResolver.GetRaceLabel()],
            MergingMode.Intersection);
        Ref<BodyTypeContainer> first = default;
        foreach (var container in found)
        {
            // Each result is a reference of its own, so those after the first live one are
            // released here.
            if (!first.IsAlive) first = container;
            else container.Dispose();
        }
        return first.IsAlive ? first : await assetsService.LoadAssetAsync<BodyTypeContainer>(species);
    }
}

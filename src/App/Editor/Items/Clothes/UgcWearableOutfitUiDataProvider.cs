/*
 * Lists the designs in the closet and turns their JSON definitions into UI items. ListAsync
 * fetches designs and templates, lets FindSound drop what can't be used, and then replaces the two
 * dictionaries that LoadAsync works with. LoadAsync parses a design when it is first asked for and
 * keeps the result until the next list. Read is the one parser behind both, so what passes the
 * check can also be loaded.
 */
using Moxaris.Accounts;
using Moxaris.Closet;
using Moxaris.Content;
using Moxaris.Models;
using Moxaris.Services.Model;
using Moxaris.UiDataProviders.Base;
using Newtonsoft.Json;
using Document = Moxaris.CustomWearables.Model.Wearable;

namespace Moxaris.UiDataProviders.Outfits;

/// <summary>What the closet tells of a design. The time is as the back end gives it.</summary>
public sealed record WearableInfo(string? WearableId, decimal? Created, string? DisplayName, string? Description, string? CreatedBy);

/// <summary>Something that people designed.</summary>
/// <param name="wearable">The design itself, which all items of it share.</param>
public sealed class UgcWearableOutfitAssetUiData(string displayName, string assetId, bool isNftAsset,
    bool isEditable, Ref<Sprite> thumbnail, Document wearable, WearableInfo wearableInfo)
    : OutfitAssetUiData(displayName, assetId, isNftAsset, "", isEditable, thumbnail)
{
    public Document Wearable => wearable;

    public WearableInfo WearableInfo => wearableInfo;
}

/// <summary>The designs in the user's closet, the latest first.</summary>
/// <param name="account">Without accounts, everything is one's own.</param>
public sealed class UgcWearableOutfitUiDataProvider(ImageLoader images, IWearableService wearables,
    IAvatarUgcWearableTemplateMetadataProvider templates, IAccountService? account = null)
    : RecordUiDataProvider<Wearable, UgcWearableOutfitAssetUiData>
{
    /// <summary>
    /// Filled by LoadAsync and emptied by each successful ListAsync, so a parsed design lives no
    /// longer than the list it came from.
    /// </summary>
    private Dictionary<Wearable, Document> designs = [];
    private Dictionary<string, AvatarUgcWearableTemplateMetadata> templatesByAddress = [];

    protected override async Task<List<Wearable>> ListAsync()
    {
        // Both requests start before either is awaited, so they run side by side. If one fails,
        // WhenAll throws and the dictionaries of the earlier list stay in use.
        var (owned, known) = (wearables.GetAllOwnedWearablesAsync(), templates.GetAllAvailableUgcwAssetsMetadataAsync(false));
        await Task.WhenAll(owned, known);
        var byAddress = known.Result.ToDictionaryGraceful(template => template.AssetAddress, template => template, address => address.Length > 0);
        // Parsing many definitions is slow, so it runs on a pool thread. Records still holds the
        // earlier list here, which tells FindSound what it can skip.
        var (listed, damaged) = await Task.Run(() => FindSound(owned.Result, byAddress.Keys, Records));
        foreach (var report in damaged) CrashReporter.LogWarning(report);
        (designs, templatesByAddress) = ([], byAddress);
        // Whoever edits a design begins with what the list has.
        foreach (var changed in listed.Where(wearable => Records.TryGetValue(wearable.WearableId!, out var before) && before != wearable))
            LoadAnew(changed.WearableId!);
        return listed;
    }

    protected override string? IdOf(Wearable wearable) => wearable.WearableId;

    protected override string CategoryOf(Wearable wearable) => wearable.Category!;

    protected override async Task<UgcWearableOutfitAssetUiData?> LoadAsync(string id, Wearable wearable)
    {
        // The null-forgiving mark relies on FindSound, which lists only designs that Read
        // accepted, now or for an earlier list.
        if (!designs.TryGetValue(wearable, out var design)) designs[wearable] = design = Read(wearable).Design!;
        var info = new WearableInfo(wearable.WearableId, wearable.Created, wearable.DisplayName, wearable.Description, wearable.CreatedBy);
        // A listed design can still miss its template: FindSound accepts a name that is merely
        // part of an address, while this lookup needs the exact address. The design is then
        // returned without name and picture instead of being lost.
        if (!templatesByAddress.TryGetValue(design.TemplateId, out var template))
        {
            CrashReporter.LogHandledException(
                new InvalidOperationException($"{nameof(UgcWearableOutfitUiDataProvider)} can't find: {id} , {design.TemplateId}"));
            return new("", id, isNftAsset: false, isEditable: true, default, design, info);
        }
        var isOwn = account == null || wearable.CreatedBy == await account.GetUserId();
        // The item is named after its template; the name of the design itself travels in info.
        return new(template.DisplayName ?? "", id, template.Domain == CmsAssetDomain.NFT,
            isOwn, await images.LoadItemPictureAsync(wearable.IconUrl), design, info);
    }

    /// <summary>Those whose templates are known, the latest first, and what is wrong with others.</summary>
    /// <param name="before">Those that could be read. Reading thousands again with each list would make so much garbage that frames wait for it.</param>
    private static (List<Wearable> Listed, List<string> Damaged) FindSound(List<Wearable> owned,
        IReadOnlyCollection<string> templates, Dictionary<string, Wearable> before)
    {
        var (listed, damaged) = (new List<Wearable>(), new List<string>());
        // Each name is compared with the addresses once, not once per design. For 5000 designs
        // with 40 names and 200 templates that is at most 8000 comparisons instead of a million.
        var known = owned.Select(wearable => wearable.BaseAssetName).OfType<string>().Distinct()
            .Where(name => templates.Any(address => address.Contains(name, StringComparison.Ordinal))).ToHashSet();
        foreach (var wearable in owned.DistinctBy(wearable => wearable.WearableId).OrderByDescending(wearable => wearable.LastModified))
        {
            // A design of an unknown template is skipped without a report. One that has no
            // template name at all goes on to Read, which gives the reason for the report.
            if (wearable.BaseAssetName is { } name && !known.Contains(name)) continue;
            if (before.GetValueOrDefault(wearable.WearableId ?? "") != wearable && Read(wearable) is (null, var error))
                damaged.Add($"The design {wearable.WearableId} is left out: {error}");
            else listed.Add(wearable);
        }
        return (listed, damaged);
    }

    /// <summary>
    /// Gives either a design and an empty error, or null and the reason. A missing definition
    /// counts as a blank design, but the JSON text null is refused. Only JSON errors become a
    /// reason; other exceptions reach the caller.
    /// </summary>
    private static (Document? Design, string Error) Read(Wearable wearable)
    {
        if (wearable is not { WearableId.Length: > 0, Category.Length: > 0, BaseAssetName: { } name }) return (null, "it has no id, category or template.");
        try
        {
            var design = string.IsNullOrEmpty(wearable.WearableDefinition) ? new() : JsonConvert.DeserializeObject<Document>(wearable.WearableDefinition);
            if (design == null) return (null, "its definition is empty.");
            // Set after parsing, so it overrides whatever template the definition names.
            design.TemplateId = UgcTemplate.AddressOf(name);
            return (design, "");
        }
        catch (JsonException exception)
        {
            return (null, exception.Message);
        }
    }
}

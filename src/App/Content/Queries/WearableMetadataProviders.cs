/*
 * Lists the ready-made clothes and the design templates that a user may pick, sorted for display.
 * The two abstract providers ask the closet service what the user owns, then fetch the rows of
 * their source through the base class, handing over a filter and a sort. Ownership decides for
 * them which NFT rows pass. The sealed classes supply the queries, whose list of subcategories
 * comes from the helper.
 */
using Moxaris.Closet;
using Moxaris.Models;

namespace Moxaris.Content;

public interface IAvatarPresetWearableMetadataProvider
{
    /// <param name="showNonOwnedNfts">Also what only its owners may wear.</param>
    Task<List<AvatarPresetWearableMetadata>> GetAllAvailableAndOwnedAssetsAsync(bool showNonOwnedNfts);

    /// <summary>The rewards that the user has claimed.</summary>
    Task<List<AvatarPresetWearableMetadata>> GetAllUnlockablesAvailableAsync();
}

public interface IAvatarUgcWearableTemplateMetadataProvider
{
    /// <inheritdoc cref="IAvatarPresetWearableMetadataProvider.GetAllAvailableAndOwnedAssetsAsync"/>
    Task<List<AvatarUgcWearableTemplateMetadata>> GetAllAvailableUgcwAssetsMetadataAsync(bool showNonOwnedNfts);
}

public static class WearableSubcategoriesHelper
{
    /// <summary>
    /// Each member's name stands in single quotes, joined by commas as in 'A','B', to fit the
    /// brackets of an SQL IN. A new member of the enumeration so reaches both queries below without
    /// a change here.
    /// </summary>
    private static readonly string all = string.Join(',', Enum.GetValues<WardrobeSubcategory>().Order().Select(value => $"'{value}'"));

    /// <summary>All kinds of clothes, as queries name them.</summary>
    public static string GetAllSubcategoriesJoinedString() => all;
}

/// <summary>Who may see which piece.</summary>
internal static class Ownership
{
    /// <summary>A bought piece is known by its guid, or by one that holds its address in the warehouse.</summary>
    public static bool Owns(IReadOnlyCollection<string?> owned, string? guid, string? warehouseAddress) =>
        (guid != null && owned.Contains(guid))
            || (!string.IsNullOrEmpty(warehouseAddress) && owned.Any(one => one?.Contains(warehouseAddress, StringComparison.Ordinal) == true));

    /// <summary>
    /// A piece outside the NFT domain passes without a look at what is owned. For an NFT the guid
    /// must equal an owned entry, while the warehouse address need only occur within one: if
    /// "x/abc" is owned, the address "abc" matches and the guid "abc" doesn't.
    /// </summary>
    public static bool MaySee(IReadOnlyCollection<string?> owned, AvatarPresetWearableMetadata piece) =>
        piece.Domain != CmsAssetDomain.NFT || Owns(owned, piece.Guid, piece.WarehouseCmsAssetAddress);

    /// <summary>
    /// Owning a parent piece opens the template too. Parent guids are compared as whole entries and
    /// parent warehouse addresses as text within an entry, so each goes into its own argument of
    /// Owns. A missing list counts as no match.
    /// </summary>
    public static bool MaySee(IReadOnlyCollection<string?> owned, AvatarUgcWearableTemplateMetadata template) =>
        template.Domain != CmsAssetDomain.NFT || Owns(owned, template.Guid, null)
        || template.ParentAssetGuids?.Exists(parent => Owns(owned, parent, null)) == true
        || template.ParentAssetWarehouseCmsGuids?.Exists(parent => Owns(owned, null, parent)) == true;
}

/// <summary>What is ready to wear, of one source.</summary>
public abstract class PresetWearables(
    CmsApiService cmsApiService, IClosetService closetService,
    IEnumerable<CmsRecordsFilter<AvatarPresetWearableMetadata>> filters, ICmsFetchRequestParameters all)
    : CmsMetadataProviderBase<AvatarPresetWearableMetadata>(cmsApiService, filters), IAvatarPresetWearableMetadataProvider
{
    public async Task<List<AvatarPresetWearableMetadata>> GetAllAvailableAndOwnedAssetsAsync(bool showNonOwnedNfts)
    {
        // When everything is to be shown, the closet isn't asked; the filter then answers before
        // it looks at this empty list.
        var owned = showNonOwnedNfts ? [] : await closetService.GetOwnedNftGuids();
        return await FetchRecordsAsync(all, new(piece => showNonOwnedNfts || Ownership.MaySee(owned, piece), Sorted),
            records => CrashReporter.LeaveBreadcrumb($"Loaded {records.Count} Static Wardrobe Assets from CMS"));
    }

    public async Task<List<AvatarPresetWearableMetadata>> GetAllUnlockablesAvailableAsync()
    {
        var unlocked = (await closetService.GetOwnedUnlockablesInfo()).Select(reward => reward.Guid).ToHashSet();
        // With nothing claimed no piece could pass, so the rows needn't be fetched.
        if (unlocked.Count == 0) return [];
        // The guid alone decides here, whatever the domain, and a piece without one is left out.
        return await FetchRecordsAsync(all, new(piece => piece.Guid != null && unlocked.Contains(piece.Guid), Sorted),
            records => CrashReporter.LeaveBreadcrumb($"Loaded {records.Count} Unlockable Assets from CMS"));
    }

    /// <summary>
    /// Within a subcategory NFTs come first, because true sorts above false: an NFT of order 9
    /// precedes a default piece of order 1. Ties in order are settled by address in the current
    /// culture, so they can fall differently under another language.
    /// </summary>
    private static List<AvatarPresetWearableMetadata> Sorted(List<AvatarPresetWearableMetadata> pieces) =>
    [
        .. pieces.OrderBy(piece => piece.Subcategory).ThenByDescending(piece => piece.Domain == CmsAssetDomain.NFT).ThenBy(piece => piece.Order)
            .ThenBy(piece => piece.AssetAddress, StringComparer.CurrentCulture),
    ];
}

/// <summary>
/// The IN list also keeps out rows whose subcategory this build has no name for, which the
/// converter couldn't read.
/// </summary>
public sealed class AvatarPresetWearableMetadataFromApi(
    CmsApiService cmsApiService, IClosetService closetService, IEnumerable<CmsRecordsFilter<AvatarPresetWearableMetadata>> filters)
    : PresetWearables(cmsApiService, closetService, filters, new CmsMoxarisApiFetchRequestParameters(
        $"SELECT * FROM airtable.avatar_static_wearables_cms WHERE final_status='Active' AND subcategory IN "
            + $"({WearableSubcategoriesHelper.GetAllSubcategoriesJoinedString()})"));

/// <summary>What clothes can be designed from, of one source.</summary>
public abstract class WearableTemplates(
    CmsApiService cmsApiService, IClosetService closetService,
    IEnumerable<CmsRecordsFilter<AvatarUgcWearableTemplateMetadata>> filters, ICmsFetchRequestParameters all)
    : CmsMetadataProviderBase<AvatarUgcWearableTemplateMetadata>(cmsApiService, filters), IAvatarUgcWearableTemplateMetadataProvider
{
    public async Task<List<AvatarUgcWearableTemplateMetadata>> GetAllAvailableUgcwAssetsMetadataAsync(bool showNonOwnedNfts)
    {
        var owned = showNonOwnedNfts ? [] : await closetService.GetOwnedNftGuids();
        return await FetchRecordsAsync(all, new(template => showNonOwnedNfts || Ownership.MaySee(owned, template), Sorted),
            records => CrashReporter.LeaveBreadcrumb($"Loaded {records.Count} UGCW Template Assets from CMS"));
    }

    /// <summary>
    /// The type outranks domain and order. Generative is 1 and Basic 0, so a default generative
    /// template of order 9 still precedes a basic NFT of order 1 in the same subcategory.
    /// </summary>
    private static List<AvatarUgcWearableTemplateMetadata> Sorted(List<AvatarUgcWearableTemplateMetadata> templates) =>
    [
        .. templates.OrderBy(template => template.Subcategory).ThenByDescending(template => template.AssetType)
            .ThenByDescending(template => template.Domain == CmsAssetDomain.NFT).ThenBy(template => template.Order)
            .ThenBy(template => template.AssetAddress, StringComparer.CurrentCulture),
    ];
}

/// <summary>
/// The lookup by parent searches what this user may see and takes the first match in the sorted
/// order. It compares parent guids, not parent warehouse addresses.
/// </summary>
public sealed class AvatarUgcWearableTemplateMetadataFromApi(
    CmsApiService cmsApiService, IClosetService closetService, IEnumerable<CmsRecordsFilter<AvatarUgcWearableTemplateMetadata>> filters)
    : WearableTemplates(cmsApiService, closetService, filters, new CmsMoxarisApiFetchRequestParameters(
        $"SELECT * FROM airtable.avatar_ugcw_wearables_cms WHERE final_status ='Active' AND subcategory IN "
            + $"({WearableSubcategoriesHelper.GetAllSubcategoriesJoinedString()})"))
{
    /// <summary>The template that whoever owns that piece may use; an empty record when there is none.</summary>
    public async Task<AvatarUgcWearableTemplateMetadata> GetUgcwAssetForParent(string parentGuid) =>
        (await GetAllAvailableUgcwAssetsMetadataAsync(false)).Find(template => template.ParentAssetGuids?.Contains(parentGuid) == true);
}

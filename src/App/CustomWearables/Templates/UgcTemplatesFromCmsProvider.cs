/*
 * Finds the templates that are available to the user and sorts their resource locations by
 * category. Requests for a category and those of the base class both go through ReadAsync, which
 * shares one kept answer between them. FindAsync makes that answer from the metadata records, and
 * LocateAsync turns records into locations. InitializeAsync drops the kept answer first, so that
 * it reads again.
 */
using Moxaris.Assets;
using Moxaris.Content;
using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.CustomWearables.Service;

/// <summary>The templates that the user may design on.</summary>
public interface IUgcTemplatesProvider
{
    bool IsInitialized { get; }

    /// <summary>Reads them anew.</summary>
    Task InitializeAsync();

    /// <param name="category">A wardrobe subcategory in lower case, "generative", or "Purchased".</param>
    /// <returns>Null when there is no such category.</returns>
    Task<IReadOnlyList<IResourceLocation>?> LoadAllResourceLocationsAsync(string? category);
}

/// <summary>Lists them as the content records do. They are read at the first use, and again after a failure or when the catalogues change.</summary>
public sealed class UgcTemplatesFromCmsProvider(IAssetsService assetLoadingService, IAvatarUgcWearableTemplateMetadataProvider templateMetadataProvider)
    : AssetsProvider<UgcTemplate>(assetLoadingService), IUgcTemplatesProvider
{
    private const string GenerativeCategoryFilter = "generative", PurchaseCategoryFilter = "Purchased";

    private readonly KeptAnswer<Templates> templates = new(version: () => AssetCatalogs.Version);

    private sealed record Templates(FamilyMembers All, Dictionary<string, IReadOnlyList<IResourceLocation>> ByCategory);

    public bool IsInitialized { get; private set; }

    public Task InitializeAsync()
    {
        // Without this, ReadAsync could hand back the answer that it already has.
        templates.Forget();
        return ReadAsync();
    }

    /// <summary>
    /// Keys are matched by case: "generative" is found, "Generative" is not. A null category is
    /// looked up as an empty one, which has no entry.
    /// </summary>
    public async Task<IReadOnlyList<IResourceLocation>?> LoadAllResourceLocationsAsync(string? category) =>
        (await ReadAsync()).ByCategory.GetValueOrDefault(category ?? "");

    protected override async Task<FamilyMembers> GetFamilyAsync() => (await ReadAsync()).All;

    private Task<Templates> ReadAsync() => templates.Get(async () =>
    {
        // Lowered for the time of reading, and it stays so if that fails.
        IsInitialized = false;
        try
        {
            var found = await FindAsync();
            IsInitialized = true;
            return found;
        }
        catch (Exception exception)
        {
            CrashReporter.Log("Failed to load ugc templates", LogSeverity.Log);
            CrashReporter.LogHandledException(exception);
            // Thrown on after logging, so that callers don't take a failure for an empty list.
            throw;
        }
    });

    private async Task<Templates> FindAsync()
    {
        var records = await templateMetadataProvider.GetAllAvailableUgcwAssetsMetadataAsync(showNonOwnedNfts: false);
        var byCategory = new Dictionary<string, IReadOnlyList<IResourceLocation>>();
        // Lower case here is what callers have to ask with.
        foreach (var group in records.GroupBy(record => record.Subcategory)) byCategory[group.Key.ToString().ToLowerInvariant()] = await LocateAsync(group);
        // This list and the next cut across the subcategories: a generative template is found
        // under its subcategory as well. They are set last, so they would win over a subcategory
        // of the same name.
        byCategory[GenerativeCategoryFilter] = await LocateAsync(records.Where(record => record.AssetType == AvatarUgcWearableType.Generative));
        byCategory[PurchaseCategoryFilter] = await LocateAsync(records.Where(record => record.Domain == CmsAssetDomain.NFT));
        return new(new(await LocateAsync(records)), byCategory);
    }

    /// <summary>
    /// OfType leaves out records without an address. Union asks for what lies at any of the
    /// addresses, not only for what they have in common.
    /// </summary>
    private Task<IReadOnlyList<IResourceLocation>> LocateAsync(IEnumerable<AvatarUgcWearableTemplateMetadata> records) =>
        AssetsService.LoadResourceLocationsAsync<UgcTemplate>(records.Select(record => record.AssetAddress).OfType<object>(), MergingMode.Union);
}

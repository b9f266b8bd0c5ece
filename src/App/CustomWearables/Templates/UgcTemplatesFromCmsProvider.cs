using Moxaris.Assets;
using Moxaris.Content;
using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.CustomWearables.Service;

/// <summary>The templates that the user may design on.</summary>
public interface IUgcTemplatesProvider
{
    bool IsInitialized { get; }

    /// <summary>Reads them anew. Until then, others see those of before.</summary>
    Task InitializeAsync();

    /// <param name="category">A wardrobe subcategory in lower case, "generative", or "Purchased".</param>
    /// <returns>Null when there is no such category.</returns>
    Task<IReadOnlyList<IResourceLocation>?> LoadAllResourceLocationsAsync(string? category);
}

/// <summary>Lists them as the content records do. They are read at the first use, and again at the next one after a failure.</summary>
public sealed class UgcTemplatesFromCmsProvider(IAssetsService assetLoadingService, IAvatarUgcWearableTemplateMetadataProvider templateMetadataProvider)
    : AssetsProvider<UgcTemplate>(assetLoadingService), IUgcTemplatesProvider
{
    private const string GenerativeCategoryFilter = "generative", PurchaseCategoryFilter = "Purchased";

    private Task<Templates>? reading;
    private Templates? templates;

    private sealed record Templates(FamilyMembers All, Dictionary<string, IReadOnlyList<IResourceLocation>> ByCategory);

    public bool IsInitialized => templates != null && reading == null;

    public Task InitializeAsync() => ReadAsync();

    public async Task<IReadOnlyList<IResourceLocation>?> LoadAllResourceLocationsAsync(string? category)
    {
        var known = templates ?? await ReadAsync();
        return known.ByCategory.GetValueOrDefault(category ?? "");
    }

    protected override async Task<FamilyMembers> GetFamilyAsync() => (templates ?? await ReadAsync()).All;

    /// <summary>All who ask meanwhile get the same answer, or the same error.</summary>
    private async Task<Templates> ReadAsync()
    {
        var own = reading ??= FindAsync();
        try
        {
            return templates = await own;
        }
        catch (Exception exception)
        {
            if (reading == own)
            {
                CrashReporter.Log("Failed to load ugc templates", LogSeverity.Log);
                CrashReporter.LogHandledException(exception);
            }
            throw;
        }
        finally
        {
            if (reading == own) reading = null;
        }
    }

    private async Task<Templates> FindAsync()
    {
        var records = await templateMetadataProvider.GetAllAvailableUgcwAssetsMetadataAsync(showNonOwnedNfts: false);
        var byCategory = new Dictionary<string, IReadOnlyList<IResourceLocation>>();
        foreach (var group in records.GroupBy(record => record.Subcategory)) byCategory[group.Key.ToString().ToLowerInvariant()] = await LocateAsync(group);
        byCategory[GenerativeCategoryFilter] = await LocateAsync(records.Where(record => record.AssetType == AvatarUgcWearableType.Generative));
        byCategory[PurchaseCategoryFilter] = await LocateAsync(records.Where(record => record.Domain == CmsAssetDomain.NFT));
        return new(new(await LocateAsync(records)), byCategory);
    }

    private Task<IReadOnlyList<IResourceLocation>> LocateAsync(IEnumerable<AvatarUgcWearableTemplateMetadata> records) =>
        AssetsService.LoadResourceLocationsAsync<UgcTemplate>(records.Select(record => record.AssetAddress).OfType<object>(), MergingMode.Union);
}

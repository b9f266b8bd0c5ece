using Moxaris.Components.DataRepositoryFramework;
using Moxaris.CustomWearables.Model;
using Newtonsoft.Json;

namespace Moxaris.CustomWearables.Styles;

public static class StyleServiceStates
{
    /// <summary>The app state that has the kept styles of this device.</summary>
    public const string CustomStyle = nameof(CustomStyle);

    /// <summary>A copy as it comes back later. Stored colours are less fine, and the id goes by the colours.</summary>
    internal static Style AsStored(this Style style) => JsonConvert.DeserializeObject<Style>(JsonConvert.SerializeObject(style))!;
}

/// <summary>Styles that somebody keeps to use them again, on this device. Equal styles are one.</summary>
public sealed class DiskStyleDataRepository(IDataRepository<Style> dataSource) : MemoryCachedDataRepository<Style>(dataSource, style => style.Id)
{
    public DiskStyleDataRepository(string storageId, MoxarisAppStateManager appStateManager) : this(new LocalStyleDataSource(storageId, appStateManager)) { }

    public sealed class LocalStyleDataSource(string storageId, MoxarisAppStateManager appStateManager) : IDataRepository<Style>
    {
        private readonly LocalStyleStore store = new(storageId, appStateManager);

        private Dictionary<string, string> Styles => store.Kept.styles;

        public Task<int> GetCountAsync() => Task.FromResult(Styles.Count);

        public Task<List<string>> GetIdsAsync() => Task.FromResult<List<string>>([.. Styles.Keys]);

        public Task<List<Style>> GetAllAsync() => store.Kept.ReadAsync();

        public Task<Style?> GetByIdAsync(string id) =>
            Task.FromResult(Styles.TryGetValue(id, out var json) ? JsonConvert.DeserializeObject<Style>(json) : null);

        public async Task<Style?> CreateAsync(Style style) => (await BatchCreateAsync([style]))?[0];

        /// <summary>What comes back are copies: whoever goes on editing a style doesn't change the kept one.</summary>
        public async Task<List<Style>?> BatchCreateAsync(List<Style> styles)
        {
            var kept = styles.ConvertAll(style => style.AsStored());
            await store.Change(kept.DistinctBy(style => style.Id).ToDictionary(style => style.Id, string? (style) => JsonConvert.SerializeObject(style)));
            return kept;
        }

        public Task<Style?> UpdateAsync(Style style) => CreateAsync(style);

        public Task<List<Style>?> BatchUpdateAsync(List<Style> styles) => BatchCreateAsync(styles);

        public async Task<bool> DeleteAsync(string id)
        {
            var isThere = Styles.ContainsKey(id);
            if (isThere) await BatchDeleteAsync([id]);
            return isThere;
        }

        public async Task<bool> BatchDeleteAsync(List<string> ids)
        {
            await store.Change(ids.Distinct().ToDictionary(id => id, string? (_) => null));
            return true;
        }

        public async Task<bool> DeleteAllAsync() => await BatchDeleteAsync(await GetIdsAsync());
    }
}

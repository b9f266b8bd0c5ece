using Moxaris.Components.DataRepositoryFramework;
using Moxaris.CustomWearables.Model;
using Moxaris.Engine.Files;
using Newtonsoft.Json;

namespace Moxaris.CustomWearables.Styles;

public static class StyleServiceStates
{
    /// <summary>The app state that has the kept styles of this device.</summary>
    public const string CustomStyle = nameof(CustomStyle);

    /// <summary>A copy as it comes back later. Stored colours are less fine, and the id goes by the colours.</summary>
    internal static Style AsStored(this Style style) => JsonConvert.DeserializeObject<Style>(JsonConvert.SerializeObject(style))!;
}

/// <summary>Kept styles as JSON, by their ids.</summary>
[Stored("LocalStoredStyleStates")]
public sealed class LocalStoredStyleStates
{
    public Dictionary<string, string> styles = [];

    /// <summary>Those that can be read. The others are reported.</summary>
    public List<Style> Read()
    {
        var read = new List<Style>();
        foreach (var (id, json) in styles)
        {
            try
            {
                read.Add(JsonConvert.DeserializeObject<Style>(json) ?? throw new InvalidDataException($"Style {id} is empty."));
            }
            catch (Exception exception)
            {
                CrashReporter.LogHandledException(exception);
            }
        }
        return read;
    }
}

/// <summary>Styles that somebody keeps to use them again, on this device. Equal styles are one.</summary>
public sealed class DiskStyleDataRepository(IDataRepository<Style> dataSource) : MemoryCachedDataRepository<Style>(dataSource, style => style.Id)
{
    public DiskStyleDataRepository(string storageId, MoxarisAppStateManager appStateManager) : this(new LocalStyleDataSource(storageId, appStateManager)) { }

    public sealed class LocalStyleDataSource : IDataRepository<Style>
    {
        private readonly string storageId;
        private readonly MoxarisAppStateManager appStateManager;
        private readonly LocalStoredStyleStates loadedState;

        public LocalStyleDataSource(string storageId, MoxarisAppStateManager appStateManager)
        {
            (this.storageId, this.appStateManager) = (storageId, appStateManager);
            loadedState = (appStateManager.HasState(storageId) ? appStateManager.GetState<LocalStoredStyleStates>(storageId) : null) ?? new();
        }

        public Task<int> GetCountAsync() => Task.FromResult(loadedState.styles.Count);

        public Task<List<string>> GetIdsAsync() => Task.FromResult<List<string>>([.. loadedState.styles.Keys]);

        public Task<List<Style>> GetAllAsync() => Task.FromResult(loadedState.Read());

        public Task<Style?> GetByIdAsync(string id) =>
            Task.FromResult(loadedState.styles.TryGetValue(id, out var json) ? JsonConvert.DeserializeObject<Style>(json) : null);

        public async Task<Style?> CreateAsync(Style style) => (await BatchCreateAsync([style]))?[0];

        /// <summary>What comes back are copies: whoever goes on editing a style doesn't change the kept one.</summary>
        public Task<List<Style>?> BatchCreateAsync(List<Style> styles)
        {
            var kept = styles.ConvertAll(style => style.AsStored());
            foreach (var style in kept) loadedState.styles[style.Id] = JsonConvert.SerializeObject(style);
            SyncStates();
            return Task.FromResult<List<Style>?>(kept);
        }

        public Task<Style?> UpdateAsync(Style style) => CreateAsync(style);

        public Task<List<Style>?> BatchUpdateAsync(List<Style> styles) => BatchCreateAsync(styles);

        public async Task<bool> DeleteAsync(string id)
        {
            var isThere = loadedState.styles.ContainsKey(id);
            if (isThere) await BatchDeleteAsync([id]);
            return isThere;
        }

        public Task<bool> BatchDeleteAsync(List<string> ids)
        {
            foreach (var id in ids) loadedState.styles.Remove(id);
            SyncStates();
            return Task.FromResult(true);
        }

        public async Task<bool> DeleteAllAsync() => await BatchDeleteAsync(await GetIdsAsync());

        private void SyncStates() => appStateManager.SetPermanentState(storageId, loadedState);
    }
}

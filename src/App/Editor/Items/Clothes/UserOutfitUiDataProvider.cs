using Moxaris.Models;

namespace Moxaris.UiDataProviders.Outfits;

/// <summary>All that the user can wear, by the names of <see cref="WardrobeSubcategory"/>.</summary>
public interface IUserOutfitUiDataProvider : IAssetUiDataProvider<OutfitAssetUiData>;

/// <summary>What belongs to the user: designs by their kind, and what was bought or earned.</summary>
public interface IUserClosetUiDataProvider : IUserOutfitUiDataProvider
{
    /// <summary>Whether the last list lacks nothing that the user has.</summary>
    bool IsComplete { get; }
}

/// <summary>
/// Joins what several providers have: the user's designs come first, then rewards, then ready-made clothes. Those providers keep all ids and
/// items. What one of them can't get is missing, and asked for again with the next list.
/// </summary>
/// <param name="unlockablesOutfitProvider">Null where nothing can be earned.</param>
public class UserOutfitUiDataProvider(
    IPresetOutfitAssetUiDataProvider presetOutfitProvider, IAssetUiDataProvider<UgcWearableOutfitAssetUiData> ugcOutfitProvider,
    IUserUnlockablesUiDataProvider? unlockablesOutfitProvider = null) : IUserOutfitUiDataProvider
{
    /// <summary>Clothes come first, and what belongs to the avatar itself last.</summary>
    private static readonly string[] kinds = [.. WearableKind.All.OrderBy(kind => kind.Group == WearableGroup.None).Select(kind => $"{kind.Name}")];

    private readonly PresetOutfitAssetUiDataProvider presets = (PresetOutfitAssetUiDataProvider)presetOutfitProvider;
    private readonly Member[] members =
    [
        new(ugcOutfitProvider.ReloadAsync, ugcOutfitProvider.ListAnewAsync, ugcOutfitProvider.GetAllIdsAsync,
            async id => AsOutfit(await ugcOutfitProvider.GetDataAsync(id))),
        .. unlockablesOutfitProvider == null ? [] : (Member[])[Member.Of(unlockablesOutfitProvider)],
        Member.Of(presetOutfitProvider),
    ];

    private Dictionary<string, Member> membersById = [];
    private JoinedIds? joined;

    public bool IsComplete => joined?.Lists.Contains(null) != true;

    protected virtual IEnumerable<string> Categories => kinds;

    private bool HidesOpenRewards => unlockablesOutfitProvider != null && FeatureManager.IsOn(SharedFeatureFlags.UnlockablesMiniScope);

    public async Task ReloadAsync()
    {
        await Task.WhenAll(members.Select(member => CrashReporter.GuardAsync(member.Reload)));
        (membersById, joined) = ([], null);
    }

    public Task ListAnewAsync() => Task.WhenAll(members.Select(member => CrashReporter.GuardAsync(member.ListAnew)));

    public Task InitializeAsync(IReadOnlyList<string>? categories = null) => GetAllIdsCategorizedAsync();

    public async Task<bool> HasIdAsync(string id) => (await GetAllIdsAsync())!.Contains(id);

    public async Task<bool> HasCategoryAsync(string category) => (await GetAllIdsCategorizedAsync()).ContainsKey(category);

    public async Task<IReadOnlyList<string>?> GetAllIdsAsync(string? category = null)
    {
        var ids = await JoinAsync();
        return string.IsNullOrEmpty(category) ? ids.All : ids.Categorized.GetValueOrDefault(category);
    }

    public async Task<Ref<OutfitAssetUiData>> GetDataAsync(string id)
    {
        if (!membersById.ContainsKey(id)) await GetAllIdsCategorizedAsync();
        return membersById.TryGetValue(id, out var member) ? await member.Get(id) : Unknown(id);
    }

    /// <summary>A ready-made piece by the guid of its content record, also one that is still to be earned.</summary>
    public async Task<Ref<OutfitAssetUiData>> GetUnlockableDataAsyncFromGUID(string guid)
    {
        await presets.InitializeAsync();
        return await presets.GetDataAsyncFromGuid(guid);
    }

    /// <exception cref="AggregateException">None of the providers has a list.</exception>
    public async Task<OrderedDictionary<string, List<string>>> GetAllIdsCategorizedAsync() => (await JoinAsync()).Categorized;

    private async Task<JoinedIds> JoinAsync()
    {
        var lists = await ListMembersAsync();
        var hidden = HidesOpenRewards ? presets.UnlockablesNotOwned : null;
        // There may be thousands, and lists are asked for by each of their kinds.
        if (joined is { } known && known.Hidden == hidden && known.Lists.SequenceEqual(lists, ReferenceEqualityComparer.Instance)) return known;

        var byCategory = new List<(string Category, IReadOnlyList<string> Ids)>();
        foreach (var category in Categories)
        {
            foreach (var (member, all) in members.Zip(lists))
                if (all != null && await member.Ids(category) is { } ids) byCategory.Add((category, ids));
        }
        var hiddenIds = hidden?.Select(reward => reward.AssetAddress).ToHashSet() ?? [];
        (membersById, joined) = await BesideFrames.Run(byCategory.Sum(part => part.Ids.Count), Join);
        return joined;

        (Dictionary<string, Member>, JoinedIds) Join()
        {
            var (found, categorized) = (new Dictionary<string, Member>(), new OrderedDictionary<string, List<string>>());
            foreach (var (member, all) in members.Zip(lists))
                foreach (var id in all ?? []) found.TryAdd(id, member);
            foreach (var (category, ids) in byCategory)
            {
                if (!categorized.TryGetValue(category, out var listed)) categorized[category] = listed = [];
                listed.AddRange(ids.Where(id => !hiddenIds.Contains(id)));
            }
            return (found, new(lists, hidden, categorized));
        }
    }

    /// <summary>All ids of each. Null stands for those that can't be had.</summary>
    private async Task<IReadOnlyList<string>?[]> ListMembersAsync()
    {
        var failures = new List<Exception>();
        var lists = await Task.WhenAll(members.Select(async member =>
        {
            try
            {
                return await member.Ids(null);
            }
            catch (Exception exception)
            {
                failures.Add(exception);
                return null;
            }
        }));
        if (failures.Count == members.Length) throw new AggregateException(failures);
        failures.ForEach(CrashReporter.LogHandledException);
        return lists;
    }

    private static Ref<OutfitAssetUiData> AsOutfit(Ref<UgcWearableOutfitAssetUiData> design) =>
        design.Item is { } item ? CreateRef.FromDependentResource<OutfitAssetUiData>(item, (Ref)design) : default;

    private static Ref<OutfitAssetUiData> Unknown(string id)
    {
        CrashReporter.LogHandledException(new InvalidOperationException($"Trying to request data for an id that doesn't exist! {id}"));
        return default;
    }

    /// <param name="Lists">What it was joined of.</param>
    private sealed record JoinedIds(IReadOnlyList<string>?[] Lists, object? Hidden, OrderedDictionary<string, List<string>> Categorized)
    {
        public IReadOnlyList<string> All { get; } = [.. Categorized.Values.SelectMany(ids => ids).Distinct()];
    }

    private sealed record Member(Func<Task> Reload, Func<Task> ListAnew,
        Func<string?, Task<IReadOnlyList<string>?>> Ids, Func<string, Task<Ref<OutfitAssetUiData>>> Get)
    {
        public static Member Of(IAssetUiDataProvider<OutfitAssetUiData> provider) =>
            new(provider.ReloadAsync, provider.ListAnewAsync, provider.GetAllIdsAsync, provider.GetDataAsync);
    }
}

/// <inheritdoc cref="IUserClosetUiDataProvider"/>
public sealed class UserClosetUiDataProvider(
    INFTPresetOutfitAssetUiDataProvider presetOutfitProvider, IAssetUiDataProvider<UgcWearableOutfitAssetUiData> ugcOutfitProvider,
    IUserUnlockablesUiDataProvider? unlockablesOutfitProvider = null)
    : UserOutfitUiDataProvider(presetOutfitProvider, ugcOutfitProvider, unlockablesOutfitProvider), IUserClosetUiDataProvider
{
    protected override IEnumerable<string> Categories =>
        [.. Enum.GetNames<WardrobeSubcategory>(), NFTPresetOutfitAssetUiDataProvider.Category, UserUnlockablesUiDataProvider.Category];
}

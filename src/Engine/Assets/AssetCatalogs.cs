using System.Text;

namespace Moxaris.Engine.Assets;

/// <summary>
/// Finds assets by key in the catalogues that are loaded now. A key is an asset's address, its id or one of its labels.
/// Looking up never waits and never fails: an unknown key finds nothing.
/// </summary>
public static class AssetCatalogs
{
    private static readonly OrderedDictionary<string, CatalogLocation[]> catalogs = [];
    private static readonly Dictionary<string, List<CatalogLocation>> byKey = [];
    private static readonly Dictionary<(string Key, Type? Type), IReadOnlyList<IResourceLocation>> answers = [];

    /// <summary>The folder of all content for the running system. Empty where nobody makes any.</summary>
    public static string Platform { get; } =
        OperatingSystem.IsWindows() ? "StandaloneWindows64"
        : OperatingSystem.IsMacOS() ? "StandaloneOSX"
        : OperatingSystem.IsLinux() ? "StandaloneLinux64"
        : "";

    /// <summary>Gets the bytes of a file by its address. What came from another source before is forgotten.</summary>
    public static Func<string, Task<byte[]>> Fetch
    {
        get;
        set
        {
            FetchedFiles.Clear();
            field = value;
        }
    } = path => File.ReadAllBytesAsync(path);

    /// <summary>What names in braces stand for inside the paths of catalogues that are loaded from now on.</summary>
    public static Dictionary<string, string> Properties { get; } = [];

    /// <summary>Changes whenever something may be found that wasn't there, or is gone.</summary>
    public static int Version { get; private set; }

    /// <summary>
    /// Adds a catalogue, in place of an earlier one of the same name. Their order is that of the calls. After a failure,
    /// what was known stays.
    /// </summary>
    public static async Task LoadAsync(string address, string name)
    {
        catalogs.TryAdd(name, []);
        var properties = Properties.ToArray();
        var bytes = await Fetch(address);
        var locations = await Task.Run(() => Read(bytes, properties));
        catalogs[name] = locations;
        Index();
    }

    /// <summary>The first catalogue that is read takes longest. So another thread reads a tiny one before any is needed.</summary>
    public static void LookAhead() =>
        Task.Run(() => CatalogFile.Parse("""{"entries": [{"address": "", "id": "", "type": "", "path": "", "labels": [""], "deps": [""]}]}"""));

    /// <summary>Forgets all catalogues and their files. Loaded assets stay with those who use them.</summary>
    public static void Clear()
    {
        FetchedFiles.Clear();
        catalogs.Clear();
        Index();
    }

    /// <param name="key">Without one nothing is found.</param>
    /// <param name="type">Only assets that can be loaded as this type.</param>
    public static IReadOnlyList<IResourceLocation> Find(object? key, Type? type = null)
    {
        var text = key as string ?? key?.ToString() ?? "";
        return answers.TryGetValue((text, type), out var known) ? known : Search(text, type);
    }

    /// <inheritdoc cref="Find(object, Type?)"/>
    public static IReadOnlyList<IResourceLocation> Find(IEnumerable<object> keys, MergingMode mode, Type? type = null) =>
        mode.Merge(keys.Select(key => Find(key, type)));

    internal static CatalogLocation? FindFirst(object? key, Type? type) => Find(key, type).FirstOrDefault() as CatalogLocation;

    private static CatalogLocation[] Read(byte[] bytes, KeyValuePair<string, string>[] properties)
    {
        var all = CatalogFile.Parse(Encoding.UTF8.GetString(bytes)).Entries;
        CatalogEntry[] entries = [.. all.Where(entry => entry is { IsWhole: true })];
        if (entries.Length < all.Count) Log.Error($"{all.Count - entries.Length} assets are left out: their entries in the catalogue are damaged.");
        foreach (var unknown in entries.Select(entry => entry.Type).Distinct().Where(type => AssetTypes.Find(type) == null))
            Log.Warning($"Assets of the type {unknown} are left out: nothing here can read them.");
        return
        [
            .. from entry in entries
               let type = AssetTypes.Find(entry.Type)
               where type != null
               select new CatalogLocation(entry, type,
                   properties.Aggregate(entry.Path, (path, property) => path.Replace($"{{{property.Key}}}", property.Value))),
        ];
    }

    private static IReadOnlyList<IResourceLocation> Search(string key, Type? type) =>
        byKey.TryGetValue(key, out var found) ? answers[(key, type)] = [.. found.Where(location => location.CanBe(type))] : [];

    private static void Index()
    {
        Version++;
        answers.Clear();
        byKey.Clear();
        foreach (var location in catalogs.Values.SelectMany(locations => locations))
        {
            Add(location.Entry.Address, location);
            if (location.Entry.Id is { } id && id != location.Entry.Address) Add(id, location);
            foreach (var label in location.Entry.Labels) Add(label, location);
        }
    }

    private static void Add(string key, CatalogLocation location)
    {
        if (!byKey.TryGetValue(key, out var known)) byKey[key] = known = [];
        if (known.LastOrDefault() != location) known.Add(location);
    }
}

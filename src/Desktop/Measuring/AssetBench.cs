/*
 * Times look-ups of ten thousand made-up keys in the asset catalogs, then the same keys in a plain
 * dictionary as the measure to compare with. The entries go through JSON and
 * AssetCatalogs.LoadAsync, with Fetch replaced for that one load.
 */
using Moxaris.Engine.Assets;
using Moxaris.Engine.Graphics;

namespace Moxaris.Desktop.Measuring;

/// <summary>What finding an asset costs. Start-up asks for each record of the content.</summary>
internal static class AssetBench
{
    private const int Entries = 10_000;

    public static Measurement LookUps()
    {
        string[] keys = [.. Enumerable.Range(0, Entries).Select(number => $"wearable_{number:x8}")];
        var catalog = new CatalogFile { Entries = [.. keys.Select(key => new CatalogEntry { Address = key, Type = "Texture", Path = key, Labels = ["all"] })] };
        var bytes = System.Text.Encoding.UTF8.GetBytes(catalog.ToJson());
        // Fetch is static, so it is kept here and put back once Wait has seen the load end;
        // otherwise later loads would get these bytes too.
        var fetch = AssetCatalogs.Fetch;
        AssetCatalogs.Fetch = _ => Task.FromResult(bytes);
        Task.Run(() => AssetCatalogs.LoadAsync("bench", "bench")).Wait(); // on the pool: nobody runs frames here
        AssetCatalogs.Fetch = fetch;
        var found = 0;
        var time = Bench.Time(100, () =>
        {
            foreach (var key in keys) found += AssetCatalogs.Find(key, typeof(Texture)).Count;
        });
        AssetCatalogs.Clear();
        var plain = keys.ToDictionary(key => key, key => key.Length);
        return new(time, "as many look-ups in a plain dictionary", Bench.Time(100, () =>
        {
            foreach (var key in keys) found += plain[key];
        }));
    }
}

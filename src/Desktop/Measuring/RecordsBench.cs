/*
 * Measures what 10,000 rows of the wearables table cost, in two ways. Read parses their JSON into
 * the app's own row class and compares that with a plain class of nine properties. Choose runs the
 * app's path from source through filter to the available clothes, and leaves the measuring to
 * AvatarBench. Both get their text from Table, which is written before the clock runs.
 */
using Moxaris.Closet;
using Moxaris.Content;
using Moxaris.Engine.Loop;
using Moxaris.Gallery;
using Moxaris.Models;
using Newtonsoft.Json;

namespace Moxaris.Desktop.Measuring;

/// <summary>What reading the content tables costs.</summary>
internal static class RecordsBench
{
    private const int Rows = 10_000, Runs = 30;

    public static Measurement Read()
    {
        var text = Table();
        return new(Bench.Time(Runs, () => JsonConvert.DeserializeObject<List<AvatarPresetWearableMetadata>>(text)),
            "the JSON library alone, into plain classes", Bench.Time(Runs, () => JsonConvert.DeserializeObject<List<PlainRow>>(text)));
    }

    /// <summary>What pickers ask for: of all rows those that one may wear and the catalogues have, in their order.</summary>
    public static Measurement Choose()
    {
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        // Waits until the content is open, so that opening it isn't part of what is measured.
        Stage.Run(BuiltContent.OpenAsync());
        var clothes = new AvatarPresetWearableMetadataFromApi(new(new Answer(Table())), new LocalClosetService(),
            [new CmsRecordsFilterByAddressables<AvatarPresetWearableMetadata>(row => row.AssetAddress)]);
        return AvatarBench.MainThreadShare(() => clothes.GetAllAvailableAndOwnedAssetsAsync(showNonOwnedNfts: false));
    }

    private static string Table()
    {
        // Repeats the known rows until there are enough: with 300 of them, number 301 would be row
        // 1 again. The table must have at least one row, as the remainder can't be taken by zero.
        var known = BuiltContent.Rows("avatar_static_wearables_cms");
        return JsonConvert.SerializeObject(Enumerable.Range(0, Rows).Select(number => known[number % known.Count]));
    }

    private sealed class Answer(string rows) : ICmsDataSource
    {
        /// <summary>
        /// Ignores the request and parses the whole text anew at each fetch. Task.Run does this on
        /// the pool, so the parsing isn't the main thread's work.
        /// </summary>
        public Task<List<T>> FetchRecordsAsync<T>(ICmsFetchRequestParameters requestParams) => Task.Run(() => JsonConvert.DeserializeObject<List<T>>(rows)!);
    }

    /// <summary>
    /// Names in the text that have no property here are read over and dropped.
    /// </summary>
    private sealed class PlainRow
    {
        [JsonProperty("asset_address")] public string? AssetAddress { get; set; }

        [JsonProperty("guid")] public string? Guid { get; set; }

        [JsonProperty("name")] public string? Name { get; set; }

        [JsonProperty("final_status")] public string? Status { get; set; }

        [JsonProperty("asset_domain")] public string? Domain { get; set; }

        [JsonProperty("tags")] public List<string>? Tags { get; set; }

        [JsonProperty("order_")] public double Order { get; set; }

        [JsonProperty("subcategory")] public string? Subcategory { get; set; }

        [JsonProperty("warehouse_cms_asset_address")] public string? WarehouseAddress { get; set; }
    }
}

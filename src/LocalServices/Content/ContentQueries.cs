using System.Text.RegularExpressions;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Content;

/// <summary>The app asks for content rows with nine fixed query texts. Each names a file; none is ever run as SQL.</summary>
internal static partial class ContentQueries
{
    private const string ByAddress = "status = 'Active' ORDER BY order_, asset_address ASC";
    private const string ByCollection = "final_usage = 'Active' ORDER BY order_, collection ASC";

    private static readonly Dictionary<string, string> Tables = new (string Table, string Condition)[]
    {
        ("avatar_dna_assets_cms", ByAddress),
        ("avatar_makeup_assets_cms", ByAddress),
        ("avatar_tattoo_assets_cms", ByAddress),
        ("image_library_cms", ByAddress),
        ("avatar_material_assets_cms", ByAddress),
        ("avatar_static_wearables_cms", "final_status='Active' AND subcategory IN ()"),
        ("avatar_ugcw_wearables_cms", "final_status ='Active' AND subcategory IN ()"),
        ("scenes_cms", ByCollection),
        ("animation_collections_cms", ByCollection),
    }.ToDictionary(query => $"SELECT * FROM airtable.{query.Table} WHERE {query.Condition}", query => query.Table);

    public static bool IsTable(string name) => Tables.ContainsValue(name);

    public static void AddTo(Service main) => main.Get("/mobilecms", Needs.Nothing, call =>
        Tables.TryGetValue(Kinds().Replace(call.Query("sqlQuery") ?? "", ""), out var table)
            ? new Answer.Bytes(200, "application/json", call.Backend.Content.Rows(table))
            : throw Refusal.Unreadable("This query is not known"));

    /// <summary>The app asks for wearables of all kinds that it knows, which is the same as all.</summary>
    [GeneratedRegex(@"(?<=subcategory IN \()'\w+'(,'\w+')*(?=\)$)")]
    private static partial Regex Kinds();
}

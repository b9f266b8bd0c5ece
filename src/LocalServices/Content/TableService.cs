/*
 * Answers queries for a content table in pages of records with display names. Each request reads
 * the rows from the content folder, filters them by subcategory, sorts them and cuts out one page.
 * Nothing is remembered between pages but the offset that the caller sends back. Fields then
 * renames the members of each row.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Content;

/// <summary>The same rows under their display names, for the demo scenes that run without sign-in.</summary>
internal static partial class TableService
{
    private const int PageSize = 100;

    /// <summary>
    /// Names missing here stay as they are. "name" and "display_name" lead to the same name, so a
    /// row may have only one of them, as a JsonObject takes each key once.
    /// </summary>
    private static readonly Dictionary<string, string> DisplayNames = new()
    {
        ["asset_address"] = "Asset Address",
        ["display_name"] = "Display Name",
        ["name"] = "Display Name",
        ["asset_name"] = "Asset Name",
        ["guid"] = "Guid",
        ["tags"] = "Tags",
        ["order_"] = "Order",
        ["asset_type"] = "Asset Type",
        ["subcategory"] = "Subcategory",
        ["category"] = "Category",
        ["asset_domain"] = "Asset Domain",
        ["warehouse_cms_asset_address"] = "Warehouse CMS Asset Address",
        ["parent_static_asset_guid"] = "Parent Static Asset Guid",
        ["parent_static_asset_warehouse_cms_asset_address"] = "Parent Static Asset Warehouse CMS Asset Address",
        ["final_status"] = "Final Status",
    };

    /// <summary>
    /// The status of these tables is shown as "Status", that of others as "Final Status".
    /// </summary>
    private static readonly string[] TablesWithPlainStatus = ["image_library_cms", "avatar_material_assets_cms"];

    public static Service Service()
    {
        var service = new Service();
        service.Get("/v0/{base}/{table}/", Needs.Nothing, call =>
        {
            if (string.IsNullOrEmpty(call.Query("api_key"))) throw new Refusal(401, "The key is missing");
            var table = call["table"];
            if (!ContentQueries.IsTable(table)) throw Refusal.Unknown("table");
            // Without a matching formula this is "", and all rows pass. Both 'Tops','Hats' and
            // Tops,Hats find rows of Tops, the first by its quotes, the second by the split.
            // Quotes and commas also keep "Top" from matching "Tops". Parts are not trimmed, so no
            // space may follow a comma.
            var wanted = Subcategories().Match(call.Query("filterByFormula") ?? "").Groups[1].Value;
            // Rows without order_ sort as 0, and the address settles ties, so that pages follow
            // one order.
            var rows = call.Backend.Content.RowObjects(table)
                .Where(row => wanted == "" || wanted.Contains($"'{row["subcategory"]}'") || wanted.Split(',').Contains($"{row["subcategory"]}"))
                .OrderBy(row => (double?)row["order_"] ?? 0)
                .ThenBy(row => $"{row["asset_address"]}", StringComparer.Ordinal)
                .ToList();
            // With 250 rows the offsets returned are "100", "200" and then null. With exactly 200,
            // the second page already returns null, so no empty page follows.
            var start = (int)(call.Number("offset") ?? 0);
            return new
            {
                Records = rows.Skip(start).Take(PageSize).Select(row => new
                {
                    Id = $"rec{row["guid"]}",
                    CreatedTime = "2023-03-08T20:22:11.000Z",
                    Fields = Fields(row, TablesWithPlainStatus.Contains(table) ? "Status" : "Final Status"),
                }),
                Offset = start + PageSize < rows.Count ? $"{start + PageSize}" : null,
            };
        });
        foreach (var method in new[] { "POST", "PATCH", "PUT" })
            service.Unused(method, "/v0/{base}/{table}/", Needs.Nothing, new { Records = Array.Empty<object>() });
        return service;
    }

    /// <summary>
    /// A JsonNode can have only one parent, and these values still belong to the row, so each is
    /// cloned.
    /// </summary>
    private static JsonObject Fields(JsonObject row, string statusName) => new(row.Select(member => KeyValuePair.Create(
        member.Key is "status" or "final_status" ? statusName : DisplayNames.GetValueOrDefault(member.Key, member.Key),
        member.Value?.DeepClone())));

    [GeneratedRegex("""FIND\(\{Subcategory\}, "(.*)"\)""")]
    private static partial Regex Subcategories();
}

using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json;

namespace Moxaris.ContentBuilder.Catalogue;

/// <summary>The rows of the content tables, by which the app lists what there is to choose.</summary>
internal sealed class ContentRows
{
    private readonly SortedDictionary<string, List<Dictionary<string, object?>>> tables = new(StringComparer.Ordinal);

    public void AddWearable(string id, string subcategory, bool isForOwners)
    {
        var row = Add("avatar_static_wearables_cms", id, "final_status", subcategory);
        row["name"] = ReadableName(id.Split('-')[^1].Split('_')[0]);
        row["asset_domain"] = isForOwners ? "NFT" : "DefaultCloset";
    }

    /// <summary>A face shape or a colour of the avatar.</summary>
    public void AddFeature(string id, string kind, string name, string subcategory = "None", bool isForThisBody = false)
    {
        var row = Add("avatar_dna_assets_cms", id, "status", subcategory);
        row["asset_type"] = kind;
        row["display_name"] = name;
        if (isForThisBody) row["tags"] = new[] { "gen6" };
    }

    public void AddMakeupColor(string id, string name, string category)
    {
        var row = Add("avatar_makeup_assets_cms", id, "status", category);
        row["asset_type"] = "MakeupColorPreset";
        row["display_name"] = name;
    }

    public void Write(string root)
    {
        var folder = Directory.CreateDirectory(Path.Combine(root, "rows")).FullName;
        foreach (var (table, rows) in tables) File.WriteAllText(Path.Combine(folder, table + ".json"), JsonConvert.SerializeObject(rows, Formatting.Indented));
    }

    /// <summary>"tankTop" becomes "Tank top".</summary>
    public static string ReadableName(string name)
    {
        var words = string.Concat(name.Select(letter => char.IsUpper(letter) ? " " + char.ToLowerInvariant(letter) : letter.ToString())).Trim();
        return char.ToUpper(words[0], CultureInfo.InvariantCulture) + words[1..];
    }

    private Dictionary<string, object?> Add(string table, string address, string statusColumn, string subcategory)
    {
        if (!tables.TryGetValue(table, out var rows)) tables[table] = rows = [];
        var row = new Dictionary<string, object?>
        {
            ["asset_address"] = address,
            ["guid"] = new Guid(MD5.HashData(Encoding.UTF8.GetBytes(table + "/" + address))).ToString(),
            [statusColumn] = "Active",
            ["tags"] = Array.Empty<string>(),
            ["order_"] = rows.Count + 1,
            ["subcategory"] = subcategory,
        };
        rows.Add(row);
        return row;
    }
}

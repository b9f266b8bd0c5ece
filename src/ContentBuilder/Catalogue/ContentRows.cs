/*
 * Gathers table rows in memory and writes them as one indented JSON file per table. The public Add
 * methods get a row from one of the two private Add overloads, which puts it into its table, and
 * then set more columns on that same dictionary. The order of calls matters, because a row's place
 * in its table becomes its order_ value. Write has to come last, since rows added later stay out
 * of the files. Nothing here locks, so rows must be added by one thread at a time.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Moxaris.MakeupPresets;
using Moxaris.Models;
using Newtonsoft.Json;

namespace Moxaris.ContentBuilder.Catalogue;

/// <summary>The rows of the content tables, by which the app lists what there is to choose.</summary>
internal sealed class ContentRows
{
    private const string Wearables = "avatar_static_wearables_cms";

    /// <summary>
    /// Keyed by table name. Ordinal sorting makes Write go through the tables in the same order
    /// under any culture.
    /// </summary>
    private readonly SortedDictionary<string, List<Dictionary<string, object?>>> tables = new(StringComparer.Ordinal);

    public void AddWearable(string id, string name, string subcategory)
    {
        var row = Add(Wearables, id, "final_status", subcategory);
        row["name"] = name;
        // FindIndex gives -1 for a wearable that is not a reward. Otherwise it counts from zero,
        // so the third entry of Earned gives 2 and the tag "reward-3"; moving entries there
        // changes the tags.
        var earned = Array.FindIndex(Collectibles.Earned, reward => reward.Id == id);
        row["asset_domain"] = earned >= 0 || Collectibles.Sold.Contains(id) ? "NFT" : "DefaultCloset";
        row["warehouse_cms_asset_address"] = row["guid"];
        if (earned < 0) return;
        row["tags"] = new[] { $"reward-{earned + 1}" };
        row["description"] = Collectibles.Earned[earned].Description;
    }

    /// <param name="parent">The wearable whose owners alone have the template; null for everyone.</param>
    public void AddTemplate(string address, string name, string subcategory, bool isBasic, string? parent)
    {
        var row = Add("avatar_ugcw_wearables_cms", address, "final_status", subcategory);
        row["display_name"] = name;
        row["asset_type"] = isBasic ? "UGCW Basic" : "UGCW Generative";
        row["asset_domain"] = parent != null ? "NFT" : "DefaultCloset";
        // Works only because GuidOf gives the same result here as for the wearable's own row:
        // table and id are the same. The wearable need not have been added yet, and nothing checks
        // that it ever is.
        row["parent_static_asset_guid"] = parent != null ? new[] { GuidOf(Wearables, parent) } : [];
    }

    /// <summary>A face shape or a colour of the avatar.</summary>
    public void AddFeature(string id, string kind, string name, string subcategory = "None", bool isForThisBody = false)
    {
        var row = Add("avatar_dna_assets_cms", id, "status", subcategory);
        row["asset_type"] = kind;
        row["display_name"] = name;
        // Replaces the empty tags that the private Add has set.
        if (isForThisBody) row["tags"] = new[] { "gen6" };
    }

    /// <summary>Make-up ("Makeup") or colours for it ("MakeupColorPreset").</summary>
    public void AddMakeup(string id, string kind, string name, MakeupPresetCategory category)
    {
        var row = Add("avatar_makeup_assets_cms", id, "status", category.ToString());
        row["asset_type"] = kind;
        row["display_name"] = name;
    }

    public void AddTattoo(string id, string name)
    {
        var row = Add("avatar_tattoo_assets_cms", id, "status", "None");
        row["asset_type"] = nameof(TattooTemplate);
        row["display_name"] = name;
    }

    /// <summary>A surface that things can be made of, such as knit.</summary>
    public void AddSurface(string id, string name, string category)
    {
        // The shorter overload sets no tags and no subcategory; this table has a category column
        // instead.
        var row = Add("avatar_material_assets_cms", id);
        row["asset_type"] = "material";
        row["display_name"] = name;
        row["category"] = category;
    }

    /// <summary>A picture of the library, with the name of who made it where that is told.</summary>
    public void AddPicture(string id, ImageLibraryAssetType kind, ImageLibraryCategory category, string creator = "")
    {
        var row = Add("image_library_cms", id);
        row["asset_name"] = id;
        row["asset_type"] = kind.ToString();
        row["category"] = category.ToString();
        row["creator"] = row["creator_attribution"] = creator;
    }

    /// <param name="collection">The group that it is listed in.</param>
    public void AddScene(string id, string collection, SceneLighting lighting, ScenePostProcessing finish)
    {
        var row = Add("scenes_cms", id, "final_usage");
        row["asset_name"] = id;
        row["collection"] = collection;
        // Lighting and finish become JSON text inside a JSON value, so a reader has to parse these
        // two columns a second time.
        row["scenelighting"] = JsonConvert.SerializeObject(lighting);
        row["scenepostprocessing"] = JsonConvert.SerializeObject(finish);
    }

    /// <summary>A movement of one clip, or of several that follow each other.</summary>
    /// <param name="isOnGround">The stage keeps the lowest point of the body on the floor.</param>
    public void AddMovement(string name, string[] clips, bool isOnGround)
    {
        var row = Add("animation_collections_cms", name, "final_usage");
        // The name of a movement is no address of an asset; the clips are listed below instead.
        // The guid stays, and is still derived from the name.
        row.Remove("asset_address");
        row["collection"] = name;
        row["asset_name_from_link"] = clips;
        // Type, address, order and snaptoground hold one entry per clip, in the order of the
        // clips: "a" and "b" give the orders 0 and 1 and the joined text "a,b". The Select results
        // are worked out only when Write serialises them, so the array must not change before
        // then.
        row["animation_type_from_link"] = clips.Select(_ => "Moxari");
        row["asset_address_from_link"] = clips;
        row["asset_addresses_in_use"] = string.Join(',', clips);
        row["order_montagenum_from_link"] = Enumerable.Range(0, clips.Length);
        row["cms_tags_from_link"] = Array.Empty<string>();
        // The first clip lends its picture to the whole movement. An empty array throws here, when
        // the row is already in its table.
        row["thumbnailassetid"] = new[] { clips[0] };
        row["thumbnailfullname"] = clips[0] + "_thumbnail";
        row["snaptoground"] = clips.Select(_ => isOnGround ? "true" : "false");
    }

    public void Write(string root)
    {
        // An existing folder is kept, and files of the same name are overwritten. A table without
        // rows gets no file.
        var folder = Directory.CreateDirectory(Path.Combine(root, "rows")).FullName;
        foreach (var (table, rows) in tables) File.WriteAllText(Path.Combine(folder, table + ".json"), JsonConvert.SerializeObject(rows, Formatting.Indented));
    }

    /// <summary>"tankTop" becomes "Tank top".</summary>
    public static string ReadableName(string name)
    {
        // Each capital becomes a space and a small letter, so "tankTop" turns into "tank top".
        // Trim takes away the space that a leading capital leaves. An empty name throws on the
        // next line, which needs a first letter.
        var words = string.Concat(name.Select(letter => char.IsUpper(letter) ? " " + char.ToLowerInvariant(letter) : letter.ToString())).Trim();
        return char.ToUpper(words[0], CultureInfo.InvariantCulture) + words[1..];
    }

    /// <summary>
    /// Adds the two columns that only some tables have. The subcategory has no default here, so
    /// leaving it out picks the other overload.
    /// </summary>
    private Dictionary<string, object?> Add(string table, string address, string statusColumn, string subcategory)
    {
        var row = Add(table, address, statusColumn);
        row["tags"] = Array.Empty<string>();
        row["subcategory"] = subcategory;
        return row;
    }

    private Dictionary<string, object?> Add(string table, string address, string statusColumn = "status")
    {
        if (!tables.TryGetValue(table, out var rows)) tables[table] = rows = [];
        // The count is taken before the row joins the list, so order_ begins at 1 in each table.
        var row = new Dictionary<string, object?>
        {
            ["asset_address"] = address,
            ["guid"] = GuidOf(table, address),
            [statusColumn] = "Active",
            ["order_"] = rows.Count + 1,
        };
        // The list and the caller share this one dictionary, which is why columns set after the
        // return still reach the file.
        rows.Add(row);
        return row;
    }

    /// <summary>
    /// MD5 yields just the 16 bytes that a Guid takes. The result depends only on table and
    /// address, so it is the same in each build, and equal addresses in different tables still
    /// differ. Renaming a table or an asset changes its guid.
    /// </summary>
    private static string GuidOf(string table, string address) => new Guid(MD5.HashData(Encoding.UTF8.GetBytes(table + "/" + address))).ToString();
}

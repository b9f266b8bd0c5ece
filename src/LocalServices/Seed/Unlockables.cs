using System.Text.Json.Nodes;
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Content;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Seed;

/// <summary>
/// Makes the wearables that not everybody has things to own. The main test user has bought all bought ones but the last, which casimir
/// has; the others are rewards for rating looks.
/// </summary>
internal static class Unlockables
{
    private const string Table = "avatar_static_wearables_cms";
    private const long FirstNumber = 1001;

    /// <summary>How far the main test user is with each reward.</summary>
    private static readonly (long Required, long Met, bool Claimed)[] Progress =
        [(3, 3, true), (5, 5, false), (10, 4, false), (15, 4, false), (25, 4, false), (50, 4, false)];

    public static void Add(SqliteConnection db, ContentFolder content, long now)
    {
        if (!content.HasRows(Table)) return;
        var owned = Owned(content);
        AddBought(db, [.. owned[false]], now);
        AddRewards(db, [.. owned[true].OrderBy(RewardOf, StringComparer.Ordinal).Take(Progress.Length)], now);
    }

    /// <summary>As the shop would do it. False when nothing of that name is sold.</summary>
    public static bool Buy(SqliteConnection db, ContentFolder content, string userId, string name, long now)
    {
        if (!content.HasRows(Table) || Owned(content)[false].FirstOrDefault(row => $"{row["name"]}" == name) is not { } item) return false;
        var number = db.ExecuteScalar<long>("select coalesce(max(flowId), @before) + 1 from nfts", new { before = FirstNumber - 1 });
        var (edition, serial) = db.QuerySingleOrDefault<(long, long)>(
            "select max(editionFlowId), max(serialNumber) from nfts where name = @name having count(*) > 0", new { name });
        var values = new
        {
            userId,
            guid = $"{item["guid"]}",
            nftId = $"{number}",
            number,
            edition,
            serial = serial + 1,
            name,
            description = Describe(name),
            now,
        };
        db.Execute("insert into nfts values (@number, @edition, @serial, @name, @description, 'quillforge', null)", values);
        db.Execute("insert into closet_nfts values (@userId, @guid, @nftId, @serial, @now)", values);
        return true;
    }

    /// <summary>What not everybody has: the rewards, and what is sold.</summary>
    private static ILookup<bool, JsonObject> Owned(ContentFolder content) =>
        content.RowObjects(Table).Where(row => $"{row["asset_domain"]}" == "NFT").ToLookup(row => RewardOf(row) != null);

    private static string Describe(string name) => $"{name}. Only a few were made.";

    /// <summary>Wearables that are earned are tagged with the id of their reward.</summary>
    private static string? RewardOf(JsonObject row) =>
        (row["tags"] as JsonArray)?.Select(tag => $"{tag}").FirstOrDefault(tag => tag.StartsWith("reward-", StringComparison.Ordinal));

    private static void AddBought(SqliteConnection db, JsonObject[] items, long now)
    {
        foreach (var (i, item) in items.Index())
        {
            var (number, serial, guid, name) = (FirstNumber + i, i + 7, $"{item["guid"]}", $"{item["name"]}");
            db.Execute(
                "insert into nfts values (@number, @edition, @serial, @name, @description, 'quillforge', null)",
                new { number, edition = i + 1, serial, name, description = Describe(name) });
            var owner = People.IdOf(i > 0 && i == items.Length - 1 ? "casimir" : "mirabel");
            db.Execute("insert into closet_nfts values (@owner, @guid, @nftId, @serial, @now)",
                new { owner, guid, nftId = $"{number}", serial = $"{serial}", now });
        }
    }

    private static void AddRewards(SqliteConnection db, JsonObject[] items, long now)
    {
        foreach (var (item, (required, met, claimed)) in items.Zip(Progress))
        {
            var values = new
            {
                id = RewardOf(item),
                item = $"{item["guid"]}",
                address = $"{item["asset_address"]}",
                owner = People.IdOf("mirabel"),
                required,
                met,
                claimed,
                completed = met >= required ? now : (long?)null,
                now,
            };
            db.Execute("insert into rewards values (@id, 'rating', @item, @address, @required)", values);
            db.Execute("insert into reward_progress values (@owner, @id, @met, @claimed, @completed, @now)", values);
            if (claimed) db.Execute("insert into closet_nfts values (@owner, @item, 'REWARD', null, @now)", values);
        }

        // The last reward has progress and no description, as happens when one is taken out of the configuration.
        var described = items.SkipLast(1).Select(item => (JsonNode)new JsonObject
        {
            ["AssetIds"] = new JsonArray($"{item["guid"]}"),
            ["RewardId"] = RewardOf(item),
            ["CreatorUsername"] = "quillforge",
            ["AssetDescription"] = $"{item["description"]}",
        });
        var config = new JsonObject { ["rewards_v1"] = new JsonArray([.. described]) };
        db.Execute("insert into configs values ('unlockables_config', @text)", new { text = config.ToJsonString(Json.Options) });
    }
}

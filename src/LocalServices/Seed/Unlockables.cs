using System.Text.Json.Nodes;
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Content;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Seed;

/// <summary>
/// Makes some of the shipped wearables things to own: the main test user has bought all bought ones but the last,
/// and six others are rewards for rating looks.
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
        var rows = content.RowObjects(Table).ToList();
        var owner = People.IdOf("mirabel");

        var bought = rows.Where(row => $"{row["asset_domain"]}" == "NFT").ToList();
        for (var i = 0; i < bought.Count; i++)
        {
            var (number, guid, name) = (FirstNumber + i, $"{bought[i]["guid"]}", $"{bought[i]["name"]}");
            db.Execute(
                "insert into nfts values (@number, @edition, @serial, @name, @description, 'quillforge', null)",
                new { number, edition = i + 1, serial = i + 7, name, description = $"One of a small number of {name} pieces." });
            if (i < Math.Max(1, bought.Count - 1))
                db.Execute("insert into closet_nfts values (@owner, @guid, @nftId, @serial, @now)", new { owner, guid, nftId = $"{number}", serial = $"{i + 7}", now });
        }

        // One of each kind of clothes, so that no part of the wardrobe stays empty before it is earned.
        var items = rows.Where(row => $"{row["asset_domain"]}" != "NFT").GroupBy(row => $"{row["subcategory"]}").Where(kind => kind.Count() > 1)
            .Select(kind => kind.Last()).Take(Progress.Length).ToList();
        for (var i = 0; i < items.Count; i++)
        {
            var (required, met, claimed) = Progress[i];
            var values = new
            {
                id = $"reward-{i + 1}",
                item = $"{items[i]["guid"]}",
                address = $"{items[i]["asset_address"]}",
                owner,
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
        var described = items.SkipLast(1).Select((item, i) => (JsonNode)new JsonObject
        {
            ["AssetIds"] = new JsonArray($"{item["guid"]}"),
            ["RewardId"] = $"reward-{i + 1}",
            ["CreatorUsername"] = "quillforge",
            ["AssetDescription"] = $"{item["name"]}",
        });
        var config = new JsonObject { ["rewards_v1"] = new JsonArray([.. described]) };
        db.Execute("insert into configs values ('unlockables_config', @text)", new { text = config.ToJsonString(Json.Options) });
    }
}

/*
 * Serves the closet of the signed-in user, and the list of designs that a creator offers to
 * others. Updates to the closet are carried out one by one, deposits through Deposit. Two tables
 * tell where a design stands: closet_wearables has what a user holds now, thrifts who took it from
 * its maker. Withdrawing touches only the first, so that a later deposit can still rely on the
 * second.
 */
using Dapper;
using Moxaris.Limits;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.People;

namespace Moxaris.LocalServices.Wardrobe;

/// <summary>What a user owns: own and thrifted designs, bought and unlocked items.</summary>
internal static class ClosetRoutes
{
    private sealed record Held(string? WearableId, string? FullAssetName);
    private sealed record Item(Held? Wearables);
    private sealed record Update(string? Op, Item? Item);
    private sealed record Updates(Update[]? ClosetUpdates);

    public static void AddTo(Service social)
    {
        // Written while it is read: thousands of things needn't be in memory at once.
        social.Get("/user/{me}/closet", Needs.AccessToken, call => Answer.Json(new
        {
            Nfts = call.Db.Query<(string Guid, string NftId, string? Serial, long Updated)>(
                    "select guid, nftId, nftSerialNumber, updated from closet_nfts where userId = @Me order by rowid", new { call.Me }, buffered: false)
                .Select(nft => new { nft.Guid, nft.NftId, NftSerialNumber = nft.Serial, nft.Updated }),
            Wearables = call.Db.Query<(string Id, string Name, string CreatedBy, long Updated)>(
                    """
                    select wearableId, c.fullAssetName, createdBy, updated from closet_wearables c join wearables using (wearableId)
                    where userId = @Me order by c.rowid
                    """, new { call.Me }, buffered: false)
                .Select(held => new { WearableId = held.Id, FullAssetName = held.Name, held.CreatedBy, held.Updated }),
            Things = Array.Empty<object>(),
        }));
        social.Patch("/user/{me}/closet", Needs.AccessToken, call =>
        {
            // The order counts: a deposit followed by a withdrawal of the same design leaves it
            // out. An empty list is answered with ok, and so is withdrawing what isn't held.
            foreach (var update in call.Read<Updates>().ClosetUpdates ?? throw Refusal.Unreadable("'closetUpdates' is missing"))
            {
                if (update.Item?.Wearables is not { WearableId: { } id } held) throw Refusal.Unreadable("An update names no wearable");
                if (update.Op == "deposit") Deposit(call, id, held.FullAssetName);
                else if (update.Op == "withdraw")
                    call.Db.Execute("delete from closet_wearables where userId = @Me and wearableId = @id", new { call.Me, id });
                else throw Refusal.Unreadable("An update must deposit or withdraw");
            }
            return new { Message = "ok" };
        });
        // The running sum 'letters' starts at the newest design, so the page holds the newest ones
        // that fit together. If there were room for 100, lengths of 60, 30 and 20 would give 60,
        // 90 and 110, and the first two would be sent. The rowid decides between equal times.
        social.Get("/wearable/thrift", Needs.AccessToken, call =>
        {
            // A creator who takes a design out of the own closet no longer offers it. The app asks for one page.
            var wearables = Wearable.Query(
                call.Db,
                $"""
                wearableId in (
                  select wearableId from (
                    select wearableId, sum(length(wearableDefinition)) over (order by lastModified desc, rowid desc) as letters
                    from wearables where createdBy = @userId and thriftable and {Reach.To("createdBy")}
                      and exists (select 1 from closet_wearables c where c.userId = createdBy and c.wearableId = wearables.wearableId)
                  ) where letters <= {Most.Page})
                order by lastModified desc, rowid desc
                """, new { call.Me, userId = Wearable.PlainUserId(call.Query("userId")) }).Select(wearable => wearable.ForSocial()).ToList();
            return new { Wearables = wearables, wearables.Count };
        });
    }

    /// <summary>Whoever took a design once may have it again, whatever its maker did meanwhile.</summary>
    private static void Deposit(Call call, string wearableId, string? fullAssetName)
    {
        const string Taken = "wearableId in (select wearableId from thrifts where userId = @Me)";
        // Without the parentheses, 'or' would let in everything the user ever took, whatever id is
        // asked for. When a taken design changes, TakenDesigns moves the row in thrifts to the
        // copy's id, so from then on it is the copy that can be had again this way.
        var wearable = Wearable.Query(call.Db, $"wearableId = @wearableId and ({Reach.Designs} or {Taken})", new { wearableId, call.Me }).FirstOrDefault()
            ?? throw Refusal.Unknown("wearable");
        var values = new { call.Me, wearableId, name = fullAssetName ?? wearable.FullAssetName, call.Now };
        call.Db.Execute("insert or ignore into closet_wearables values (@Me, @wearableId, @name, @Now)", values);
        // A maker must not be listed as a taker: TakenDesigns would then move the maker's own
        // closet to the earlier copy when the design changes.
        if (wearable.CreatedBy != call.Me) call.Db.Execute("insert or ignore into thrifts values (@wearableId, @Me, @Now)", values);
    }
}

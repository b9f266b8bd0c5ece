using Dapper;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Wardrobe;

/// <summary>Designs that others took from their maker, or see in published looks.</summary>
internal static class TakenDesigns
{
    /// <summary>Stores a design as its maker has changed it.</summary>
    public static void Replace(Call call, Wearable design, Wearable changed)
    {
        // Whether others can take it is between its maker and those who haven't yet.
        if (changed with { Thriftable = design.Thriftable, LastModified = design.LastModified } != design) LeaveAsItIs(call, design);
        changed.Store(call.Db);
    }

    /// <summary>
    /// Before a design changes, whoever took it gets one of its own that stays as it was: in the closet, and on their avatars and looks.
    /// So do all published looks, also the maker's, as their pictures show it like that.
    /// </summary>
    private static void LeaveAsItIs(Call call, Wearable design)
    {
        const string IsPosted = "exists (select 1 from posts where feedId = document or lookId = document)";
        const string IsSeen = $"select exists (select 1 from thrifts where wearableId = @id) or exists (select 1 from names where name = @id and {IsPosted})";
        const string Wears = "in (select document from names where name = @left)";
        var values = new { id = design.WearableId, left = Guid.NewGuid().ToString() };
        if (!call.Db.ExecuteScalar<bool>(IsSeen, values)) return;
        (design with { WearableId = values.left }).Store(call.Db);
        call.Db.Execute(
            $"""
            insert into earlier_designs values (@left, @id);
            insert into names select name, @left, userId from names where document = @id;
            update thrifts set wearableId = @left where wearableId = @id;
            update names set name = @left where name = @id and ({IsPosted} or userId in (select userId from thrifts where wearableId = @left));
            update closet_wearables set wearableId = @left, fullAssetName = (select fullAssetName from wearables where wearableId = @left)
              where wearableId = @id and userId in (select userId from thrifts where wearableId = @left);
            update avatars set definition = {Names.Exchanged("definition")} where avatarId {Wears};
            update avatars set definition = json_replace(definition, '$.Definition', {Names.Exchanged("definition ->> '$.Definition'")} || '')
              where avatarId {Wears};
            update looks set avatarDefinition = {Names.Exchanged("avatarDefinition")} where lookId {Wears};
            update posts set avatarDefinition = {Names.Exchanged("avatarDefinition")} where feedId {Wears}
            """, values);
    }
}

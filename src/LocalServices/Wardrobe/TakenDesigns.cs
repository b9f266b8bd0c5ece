using Dapper;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Wardrobe;

/// <summary>Designs that others took from their maker, or see in published looks.</summary>
internal static class TakenDesigns
{
    /// <summary>
    /// Before the caller changes a design, whoever took it gets one of its own that stays as it was: in the closet, and on their avatars and looks.
    /// So do all published looks, also the maker's, as their pictures show it like that.
    /// </summary>
    public static void LeaveAsTheyAre(Call call, string id)
    {
        const string IsSeen =
            "select exists (select 1 from thrifts where wearableId = @id) or exists (select 1 from post_wearables where wearableId = @id)";
        if (!call.Db.ExecuteScalar<bool>(IsSeen, new { id })) return;
        const string Takers = "in (select userId from thrifts where wearableId = @left)";
        call.Db.Execute(
            $"""
            insert into wearables (wearableId, createdBy, fullAssetName, baseAssetName, category, displayName, description, tags,
              wearableDefinition, thriftable, iconUrl, icons, created, lastModified)
            select @left, createdBy, replace(fullAssetName, @id, @left), baseAssetName, category, displayName, description, tags,
              wearableDefinition, thriftable, iconUrl, icons, created, lastModified from wearables where wearableId = @id;
            update thrifts set wearableId = @left where wearableId = @id;
            update closet_wearables set wearableId = @left, fullAssetName = replace(fullAssetName, @id, @left)
              where wearableId = @id and userId {Takers};
            update avatars set definition = replace(definition, @id, @left) where userId {Takers};
            update looks set avatarDefinition = replace(avatarDefinition, @id, @left)
              where userId {Takers} or lookId in (select lookId from posts where instr(avatarDefinition, @id));
            update posts set avatarDefinition = replace(avatarDefinition, @id, @left) where instr(avatarDefinition, @id);
            update post_wearables set wearableId = @left where wearableId = @id
            """, new { id, left = Guid.NewGuid().ToString() });
    }
}

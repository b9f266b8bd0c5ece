using Dapper;
using Moxaris.LocalServices.Accounts;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.People;

/// <summary>
/// What users see of each other, and may do to each other. Every route that shows or changes what belongs to somebody else asks here:
/// lists leave out what is out of reach, and a single thing is unknown then. The conditions are SQL that takes the caller as @Me.
/// </summary>
internal static class Reach
{
    /// <summary>Avatars that are shown.</summary>
    public static readonly string Avatars = $"(userId = @Me or coalesce(status, 'visible') = 'visible' and {To("userId")})";

    /// <summary>Looks, but no drafts of others.</summary>
    public static readonly string Looks = $"(userId = @Me or status = 'published' and {To("userId")})";

    /// <summary>Designs that the caller may take.</summary>
    public static readonly string Designs =
        $"(createdBy = @Me or exists (select 1 from offered_designs o where o.wearableId = wearables.wearableId) and {To("createdBy")})";

    /// <summary>Neither of the two has blocked the other.</summary>
    /// <param name="userId">The column that names the other one. Nobody is in reach, too.</param>
    public static string To(string userId) => $"not exists (select 1 from blocked_pairs where one = @Me and other = {userId})";

    /// <summary>Somebody else whom the caller wants to do something to.</summary>
    public static string Find(Call call, string userId)
    {
        if (!Sees(call, userId)) throw Refusal.Unknown("user");
        return Other(call, userId);
    }

    public static bool Sees(Call call, string userId) => call.Db.ExecuteScalar<bool>($"select {To("@userId")}", new { call.Me, userId });

    /// <summary>Whoever blocked somebody still sees who that is, and may take it back.</summary>
    public static bool IsBlockedBy(Call call, string userId) =>
        call.Db.ExecuteScalar<bool>("select exists (select 1 from blocks where userId = @userId and blockedId = @Me)", new { call.Me, userId });

    /// <summary>The same for what a block doesn't hinder.</summary>
    public static string Other(Call call, string userId) =>
        userId == call.Me ? throw Refusal.Unreadable("Nobody can do that to themself") : Users.Find(call.Db, userId).UserId;
}

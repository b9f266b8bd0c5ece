/*
 * Serves the social routes through which a caller follows, unfollows and blocks other users and
 * lists the results. The reading routes map rows straight onto Person, while the three changing
 * routes settle the other user's id first and then pass it with one SQL statement to Change. Which
 * check settles that id differs by route, because a block must stop a new follow but not an
 * unfollow or another block.
 */
using Dapper;
using Moxaris.LocalServices.Accounts;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.People;

/// <summary>Who follows and who blocks whom.</summary>
internal static class FollowRoutes
{
    private const int Recommendations = 25;

    /// <summary>
    /// Dapper fills this by column name, which is why the queries alias name as username.
    /// </summary>
    private sealed class Person
    {
        public string UserId { get; init; } = "";
        public string? Username { get; init; }
    }

    public static void AddTo(Service social)
    {
        // In Recommend, recommended = 0 sorts as 0 or 1, so values 2, 0, 1 come out as 1, 2, 0.
        social.Get("/follow/recommend", Needs.AccessToken, Recommend);
        // Without userId the caller's own follows are listed. Giving both userId and followeeId
        // asks whether one follows the other, and the list then holds that user or nobody. Both
        // ends must be in the caller's reach.
        social.Get("/follow", Needs.AccessToken, call => new
        {
            Users = call.Db.Query<Person>(
                $"""
                select userId, name as username from follows join users on userId = followeeId
                where followerId = @follower and (@followee is null or followeeId = @followee) and {Reach.To("followerId")} and {Reach.To("followeeId")}
                order by follows.created desc, name
                """, new { call.Me, follower = call.Query("userId") ?? call.Me, followee = call.Query("followeeId") }),
        });
        social.Post("/follow/{userId}", Needs.AccessToken, call =>
        {
            // Find refuses the caller's own id and anybody on either side of a block.
            Change(call, Reach.Find(call, call["userId"]), "insert or ignore into follows values (@Me, @other, @Now)");
            return new { };
        });
        social.Delete("/follow/{userId}", Needs.AccessToken, call =>
        {
            // Reach isn't asked, so a follow can be taken back even while a block stands.
            Change(call, Users.Find(call.Db, call["userId"]).UserId, "delete from follows where followerId = @Me and followeeId = @other");
            return new { };
        });

        social.Post("/user/{userId}/block", Needs.AccessToken, call =>
        {
            var type = call.Query("type");
            // Other is used instead of Find, since a block by either side would make the user
            // unknown and UNBLOCK impossible. Arguments are evaluated in order, so a bad user is
            // refused before a bad type, and both before anything is written.
            Change(call, Reach.Other(call, call["userId"]), type switch
            {
                "BLOCK" => "insert or ignore into blocks values (@Me, @other, @Now)",
                "UNBLOCK" => "delete from blocks where userId = @Me and blockedId = @other",
                _ => throw Refusal.Unreadable("'type' must be BLOCK or UNBLOCK"),
            });
            return new Dictionary<string, string> { ["Type"] = type, ["blockedUserId"] = call["userId"] };
        });
        // Neither list is filtered by Reach, which would hide exactly the people they are about.
        social.Get("/user/{me}/block", Needs.AccessToken, call => new
        {
            BlockedUsers = call.Db.Query<Person>(
                "select u.userId, name as username from blocks b join users u on u.userId = blockedId where b.userId = @Me order by b.created",
                new { call.Me }),
            BlockedByUsers = call.Db.Query<Person>(
                "select u.userId, name as username from blocks b join users u using (userId) where blockedId = @Me order by b.created", new { call.Me }),
        });
    }

    private static void Change(Call call, string other, string sql) => call.Db.Execute(sql, new { call.Me, other, call.Now });

    /// <summary>The chosen users first, then those with the most followers.</summary>
    private static object Recommend(Call call) => new
    {
        Users = call.Db.Query<Person>(
            $"""
            select userId, name as username from users u
            where name is not null and userId <> @Me and {Reach.To("u.userId")}
            order by recommended = 0, recommended, (select count(*) from follows where followeeId = u.userId) desc, created, userId
            limit @Recommendations
            """, new { call.Me, Recommendations }),
    };
}

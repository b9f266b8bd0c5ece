/*
 * Answers what others did around the caller and what a user has reached. The newer activity route
 * reads the activity table, while the older one derives its lists from likes and follows; both
 * take their time span and limit from Window. Stats counts tags, outfits and thrifted items for
 * any user named in the route. Each query includes a Reach.To condition on the other person, or on
 * the user whose numbers are asked for.
 */
using Dapper;
using Moxaris.LocalServices.Feed;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.People;

/// <summary>What happened around a user, and what the user has reached so far.</summary>
internal static class ActivityRoutes
{
    /// <summary>
    /// One row of the activity query with the columns of all types together, so many are null for a
    /// given type. Answer picks the members that belong to the type, and a type without a branch of
    /// its own gets the sender and the post.
    /// </summary>
    private sealed class Item
    {
        public string Type { get; init; } = "";
        public string UserId { get; init; } = "";
        public long Created { get; init; }
        public string? SenderId { get; init; }
        public string? SenderUsername { get; init; }
        public string? FeedId { get; init; }
        public string? FeedThumbnail { get; init; }
        public string? TagType { get; init; }
        public string? ItemId { get; init; }
        public string? WearableIconUrl { get; init; }
        public string? RewardType { get; init; }
        public string? RewardItemId { get; init; }
        public long? Rank { get; init; }
        public long? OutfitCount { get; init; }

        /// <summary>Each type with its own members.</summary>
        public object Answer() => Type switch
        {
            "TAG" => new { Type, TagType, FeedId, SenderId, SenderUsername, Created },
            "FOLLOW" => new { Type, FolloweeId = UserId, FollowerId = SenderId, FollowerUsername = SenderUsername, Created },
            "LEADERBOARD" => new { Type, TagType, Rank, OutfitCount, Created },
            "REWARD" => new { Type, RewardType, RewardId = ItemId, RewardItemId, Created },
            "THRIFTING" => new { Type, SenderId, SenderUsername, WearableIconUrl, Created },
            _ => new { Type, SenderId, SenderUsername, FeedId, FeedThumbnail, Created },
        };
    }

    public static void AddTo(Service social)
    {
        // The left joins keep activities that lack a sender, post or item. ItemId is matched
        // against both wearables and rewards, since the type decides which it means: THRIFTING
        // shows the icon, REWARD the reward. The thumbnail comes from the look behind the post.
        social.Get("/v2/user/{me}/activity", Needs.AccessToken, call => new
        {
            Activity = call.Db.Query<Item>(
                $"""
                select a.*, name as senderUsername, thumbnail as feedThumbnail, iconUrl as wearableIconUrl, rewardType, rewardItemId
                from activity a left join users on users.userId = senderId left join posts using (feedId) left join looks using (lookId)
                  left join wearables on wearableId = itemId left join rewards on rewardId = itemId
                where a.userId = @Me and {Reach.To("senderId")} and a.created between @start and @end order by a.created desc limit @limit
                """, Window(call)).Select(item => item.Answer()),
        });
        social.Get("/user/{me}/activity", Needs.AccessToken, OlderActivity);
        social.Get("/user/{userId}/stats", Needs.AccessToken, Stats);
    }

    /// <summary>
    /// Without parameters this covers all time and 25 rows, and both ends of the span are included.
    /// The limit is held between 0 and 1000, so 5000 becomes 1000 and -1 becomes 0; the lower bound
    /// matters because SQLite takes a negative limit as none.
    /// </summary>
    private static object Window(Call call) => new
    {
        call.Me,
        start = call.Number("startTime") ?? 0,
        end = call.Number("endTime") ?? long.MaxValue,
        limit = Math.Clamp(call.Number("limit") ?? 25, 0, 1000),
    };

    /// <summary>Likes, or follows when they are asked for.</summary>
    private static object OlderActivity(Call call)
    {
        // Only the exact word "follow" selects follows; any other value, or none, gives likes.
        var follows = call.Query("activityType") == "follow";
        // Both lists are in the answer, but only one query runs and the other list stays empty.
        // Dapper fills these tuples by position, so the selected columns must keep the order of
        // the tuple's members. What the caller did to themselves is left out.
        return new
        {
            Activity = follows ? [] : call.Db.Query<(string FeedId, string SenderId, string? SenderUsername, long Created)>(
                    $"""
                    select feedId, l.userId, name, l.created from likes l join posts using (feedId) join users u using (userId)
                    where creatorId = @Me and l.userId <> @Me and {Reach.To("l.userId")} and l.created between @start and @end
                    order by l.created desc, l.seq desc limit @limit
                    """, Window(call))
                .Select(like => (object)new { like.FeedId, like.SenderId, ReceiverId = call.Me, like.SenderUsername, like.Created }),
            FollowingActivity = !follows ? [] : call.Db.Query<(string FollowerId, string? FollowerUsername, long Created)>(
                    $"""
                    select followerId, name, f.created from follows f join users on userId = followerId
                    where followeeId = @Me and followerId <> @Me and {Reach.To("followerId")} and f.created between @start and @end
                    order by f.created desc limit @limit
                    """, Window(call))
                .Select(follow => (object)new { FolloweeId = call.Me, follow.FollowerId, follow.Created, follow.FollowerUsername }),
        };
    }

    private static object Stats(Call call)
    {
        var values = new { call.Me, userId = Accounts.Users.Find(call.Db, call["userId"]).UserId };
        long Count(string rows) => call.Db.ExecuteScalar<long>($"select count(*) from {rows} = @userId and {Reach.To("@userId")}", values);
        // Tags that users gave their own posts don't count. Of the types the three most frequent
        // are kept, and on a tie the one whose first tag is older wins: with counts of 4, 2, 2 and
        // 2, the last place goes to the second oldest of the three equal ones.
        return new
        {
            Tags = call.Db.Query<TagCount>(
                $"""
                select tagType, count(*) as count from tags join shown_posts using (feedId) where creatorId = @userId and userId <> @userId and {Reach.To("creatorId")}
                group by tagType order by count desc, min(tags.seq) limit 3
                """, values),
            Counts = new[]
            {
                new { CountType = "OUTFIT", Count = Count("shown_posts where creatorId") },
                new { CountType = "THRIFTED_ITEMS", Count = Count("thrifts join wearables using (wearableId) where createdBy") },
            },
        };
    }
}

/*
 * Lets a user rate a post with a tag, take the rating back, and read the leaderboard of a tag.
 * Adding and removing both move the rating reward step, in opposite directions, and then record
 * who stands in the top ten. Ranks are not kept here: they are read from leaderboards, so
 * NoteTopTen must run after the rating has been written or deleted. Leaderboard reads the same
 * source for the list and for the caller's own place.
 */
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Accounts;
using Moxaris.LocalServices.Experiments;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.People;

namespace Moxaris.LocalServices.Feed;

/// <summary>Ratings of posts, and the leaderboards that follow from them.</summary>
internal static class TagRoutes
{
    private const int LeaderboardSize = 100;
    /// <summary>
    /// The lowest place that NoteTopTen records.
    /// </summary>
    private const int TopSize = 10;

    private sealed class Entry
    {
        public string UserId { get; init; } = "";
        public string? PreferredUsername { get; init; }
        /// <summary>
        /// Null when the caller has no row in the leaderboard and the entry is made by hand.
        /// </summary>
        public long? Rank { get; init; }
        public long OutfitCount { get; init; }
        public long Rates { get; init; }
        public string ProfileImageUrl => User.PictureOf(UserId);
    }

    public static void AddTo(Service social)
    {
        social.Post("/feed/{feedId}/tag", Needs.AccessToken, Add);
        social.Delete("/feed/{feedId}/tag", Needs.AccessToken, call =>
        {
            // The tag is not compared with the configured types here, so a rating can still be
            // removed after its type has left the configuration.
            var (creatorId, tagType) = (FeedRoutes.CreatorOf(call, takesBack: true), TagType(call));
            var removed = call.Db.Execute(
                "delete from tags where feedId = @id and userId = @Me and tagType = @tagType", new { id = call["feedId"], call.Me, tagType });
            // Mirrors the step in Add: just a row that was really deleted counts, and a rating of
            // one's own post does not, or the number would drift.
            if (removed > 0 && creatorId != call.Me) Rewards.Step(call, "rating", -1);
            // A removal can lift someone else: when the tenth falls behind, the eleventh moves up
            // and is recorded now.
            NoteTopTen(call.Db, tagType, call.Now);
            return new { };
        });
        social.Get("/leaderboard", Needs.AccessToken, Leaderboard);
    }

    private static object Add(Call call)
    {
        // Evaluated from left to right, so an unknown or unreachable post is refused before a
        // missing tag type is.
        var (feedId, creatorId, tagType) = (call["feedId"], FeedRoutes.CreatorOf(call), TagType(call));
        // Anything else would bring a text of the caller's own to the creator.
        Refusal.UnlessKnown(tagType, [.. ExperimentService.TagTypes(call.Db)]);
        // Gives 0 when the same user has already put this tag on the post; then neither the reward
        // nor the top ten is touched.
        var added = call.Db.Execute(
            "insert or ignore into tags (feedId, userId, tagType, created) values (@feedId, @Me, @tagType, @Now)",
            new { feedId, call.Me, tagType, call.Now });
        if (added > 0)
        {
            if (creatorId != call.Me) Rewards.Step(call, "rating", 1);
            NoteTopTen(call.Db, tagType, call.Now);
        }
        // Read from the row, so a repeated rating answers with the time of the first one.
        var created = call.Db.ExecuteScalar<long>(
            "select created from tags where feedId = @feedId and userId = @Me and tagType = @tagType", new { feedId, call.Me, tagType });
        return new { TagType = tagType, FeedId = feedId, SenderId = call.Me, ReceiverId = creatorId, Created = created };
    }

    /// <summary>Keeps the place of those who stand among the best ten for the first time.</summary>
    public static void NoteTopTen(SqliteConnection db, string tagType, long now) => db.Execute(
        """
        insert or ignore into top_tens
        select userId, tagType, rank, outfitCount, @now from leaderboards where tagType = @tagType and rank <= @TopSize
        """, new { tagType, now, TopSize });

    /// <summary>The app shows no leaderboard without the caller's own entry, so there is one even without a rank.</summary>
    private static object Leaderboard(Call call)
    {
        var tagType = TagType(call);
        // Takes the ranked rows up to the limit and the caller's row whatever its rank. A caller
        // at rank 250 is fetched too, then filtered out of the list below and returned as
        // RequestorRank alone.
        var entries = call.Db.Query<Entry>(
            $"""
            select userId, name as preferredUsername, rank, outfitCount, rates from leaderboards join users using (userId)
            where tagType = @tagType and (rank <= @LeaderboardSize or userId = @Me) and {Reach.To("userId")} order by rank
            """, new { tagType, LeaderboardSize, call.Me }).ToList();
        return new
        {
            TagType = tagType,
            Leaderboard = entries.Where(entry => entry.Rank <= LeaderboardSize),
            RequestorRank = entries.Find(entry => entry.UserId == call.Me)
                ?? new Entry { UserId = call.Me, PreferredUsername = Users.Find(call.Db, call.Me).Name },
        };
    }

    /// <summary>
    /// An empty value is refused like a missing one.
    /// </summary>
    private static string TagType(Call call) => call.Query("tagType") is { Length: > 0 } type ? type : throw Refusal.Unreadable("'tagType' is missing");
}

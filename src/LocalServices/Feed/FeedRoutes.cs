/*
 * Registers the routes that list, publish and delete posts and that give, list and take back
 * likes. Routes that concern one post first go through CreatorOf, which finds its creator or
 * refuses when the post is unknown or out of the caller's reach. Listing is handed to Post, while
 * likes are read here with the same paging helper. Publishing copies values from a look into a
 * post row, so the look must exist and pass the ownership check first.
 */
using Dapper;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Looks;
using Moxaris.LocalServices.People;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Feed;

internal static class FeedRoutes
{
    private const int MostLikes = 25;

    /// <summary>
    /// Apart from the look's ID, a value left out here is taken from the look itself.
    /// </summary>
    private sealed record Publication(string? LookId, string? AnimationId, string? SceneId, string? AvatarDefinition, string? DollDefinition);

    /// <summary>
    /// Filled by two queries: the list selects all its columns, but AddLike reads back just the
    /// time and the name, so there the IDs stay empty and the answer uses its own.
    /// </summary>
    private sealed class Like : Listed
    {
        public string Type => "LIKE";
        public string FeedId { get; init; } = "";
        public string SenderId { get; init; } = "";
        public string? SenderUsername { get; init; }
    }

    public static void AddTo(Service social)
    {
        social.Post("/feed", Needs.AccessToken, Publish);
        // The conditions become part of the SQL text and so have to be fixed strings; values from
        // the request, such as a user ID, travel as parameters.
        social.Get("/feed", Needs.AccessToken, call => call.Query("type") switch
        {
            "recent" => Post.List(call, "true"),
            "following" => Post.List(call, "creatorId in (select followeeId from follows where followerId = @Me)"),
            "trending" => Post.ListByRatings(call),
            var type => throw Refusal.Unreadable($"Unknown feed '{type}'"),
        });
        social.Get("/feed/user/{userId}", Needs.AccessToken, call => Post.List(call, "creatorId = @userId", userId: call["userId"]));
        social.Delete("/feed/{feedId}", Needs.AccessToken, call =>
        {
            // The creator is looked up before the delete, since the row that names them is gone
            // afterwards.
            call.Own(CreatorOf(call));
            call.Db.Execute("delete from posts where feedId = @id", new { id = call["feedId"] });
            return new { };
        });

        social.Post("/feed/{feedId}/like", Needs.AccessToken, AddLike);
        social.Get("/feed/{feedId}/like", Needs.AccessToken, Likes);
        social.Delete("/feed/{feedId}/like", Needs.AccessToken, call =>
        {
            // Called just for its refusal when the post does not exist. With takesBack the reach
            // test is skipped, so a like can be withdrawn even if the two users can no longer see
            // each other. Taking back a like that was never given deletes nothing and still
            // succeeds.
            CreatorOf(call, takesBack: true);
            call.Db.Execute("delete from likes where feedId = @id and userId = @Me", new { id = call["feedId"], call.Me });
            return new { };
        });
    }

    /// <param name="takesBack">Whoever takes something back may do so whatever stands between the two.</param>
    public static string CreatorOf(Call call, bool takesBack = false) =>
        call.Db.QueryFirstOrDefault<string>($"select creatorId from posts where feedId = @id and (@takesBack or {Reach.To("creatorId")})",
            new { id = call["feedId"], call.Me, takesBack })
        ?? throw Refusal.Unknown("post");

    /// <summary>A look is posted once; asking again gives the same post.</summary>
    private static object Publish(Call call)
    {
        var sent = call.Read<Publication>();
        var look = LookRoutes.Own(call, sent.LookId);
        var feedId = call.Db.QueryFirstOrDefault<string>("select feedId from posts where lookId = @LookId", look);
        // Returns before anything is written, so overrides sent with a repeated request do not
        // change the existing post.
        if (feedId is not null) return new { FeedId = feedId };

        feedId = Guid.NewGuid().ToString();
        // Each coalesce prefers the sent value: with a sceneId sent and no animationId, the post
        // gets the new scene and the look's animation. Values are copied into the post's row,
        // which is where Post later reads them. The second statement marks the look as published
        // with the same time.
        call.Db.Execute(
            """
            insert into posts (feedId, lookId, creatorId, animationId, sceneId, avatarDefinition, dollDefinition, created)
            select @feedId, lookId, userId, coalesce(@AnimationId, animationId), coalesce(@SceneId, sceneId),
              coalesce(@AvatarDefinition, avatarDefinition), coalesce(@DollDefinition, dollDefinition), @Now from looks where lookId = @LookId;
            update looks set status = 'published', lastModified = @Now where lookId = @LookId
            """, new { feedId, sent.LookId, sent.AnimationId, sent.SceneId, sent.AvatarDefinition, sent.DollDefinition, call.Now });
        // Comes after the insert, and is not reached for a look that was posted before.
        Names.Read(call, feedId);
        return new { FeedId = feedId };
    }

    private static object AddLike(Call call)
    {
        var (feedId, creatorId) = (call["feedId"], CreatorOf(call));
        // A second like is ignored and keeps the first row, so a like given at 100 and repeated at
        // 200 still has the time 100.
        call.Db.Execute("insert or ignore into likes (feedId, userId, created) values (@feedId, @Me, @Now)", new { feedId, call.Me, call.Now });
        // Read back instead of answering with the current time, which would be wrong for a
        // repeated like.
        var like = call.Db.QueryFirst<Like>(
            "select likes.created, name as senderUsername from likes join users using (userId) where feedId = @feedId and userId = @Me",
            new { feedId, call.Me });
        return new { FeedId = feedId, SenderId = call.Me, ReceiverId = creatorId, like.SenderUsername, like.Created };
    }

    private static object Likes(Call call)
    {
        // Refuses an unknown or unreachable post; without this the answer would be an empty list.
        CreatorOf(call);
        var page = new Page(call, MostLikes);
        // Likes have no rating, so a constant score of 0 lets them use the paging condition that
        // rated posts use. Likers out of the caller's reach are left out here but are counted in
        // Post's CountOfLikes, so the list can be shorter than that number.
        var (likes, nextCursor) = page.Cut(call.Db.Query<Like>(
            $"""
            select * from (select 0 as score, l.created, l.seq, feedId, userId as senderId, name as senderUsername
              from likes l join users using (userId) where feedId = @feedId and {Reach.To("l.userId")})
            where {Page.Sql}
            """, new { feedId = call["feedId"], call.Me, page.Score, page.Created, page.Seq, page.Rows }));
        return new { Likes = likes, NextCursor = nextCursor };
    }
}

/*
 * Builds pages of posts, either newest first or by rating, for the feed routes. Both public
 * methods compose a subquery that filters and bounds the rows; Read wraps it, adds the creator's
 * name and the likes, and cuts the page. Complete then fetches looks, tags and wearables in one
 * query per kind for the whole page and hands them out to the posts. A rating is a like or a tag
 * from someone other than the creator, so two likes and one tag from others score 3.
 */
using Dapper;
using Moxaris.Limits;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Looks;
using Moxaris.LocalServices.People;
using Moxaris.LocalServices.Wardrobe;

namespace Moxaris.LocalServices.Feed;

internal sealed class TagCount
{
    public string TagType { get; init; } = "";
    public long Count { get; init; }
}

/// <summary>A post as it is sent. The app drops a whole page when one of its lists is missing.</summary>
internal sealed class Post : Listed
{
    public string FeedId { get; init; } = "";
    public string CreatorId { get; init; } = "";
    public string? CreatorPreferredUsername { get; init; }
    public long CountOfLikes { get; init; }
    public bool LikedByUser { get; init; }
    /// <summary>
    /// The members with a private setter are not selected by Read's query; Complete fills them once
    /// the page is cut.
    /// </summary>
    public long OutfitCount { get; private set; }
    public IEnumerable<string> TaggedByUser { get; private set; } = [];
    public Look? Look { get; private set; }
    public IEnumerable<TagCount> Tags { get; private set; } = [];
    public IEnumerable<Wearable> Thriftables { get; private set; } = [];

    /// <summary>Posts that the caller may see and that have a video, the newest first.</summary>
    public static object List(Call call, string condition, string? userId = null) =>
        Read(call, $"select *, 0 as score from shown_posts as post where {condition} and {Reach.To("post.creatorId")} and {Page.Newest}", userId);

    /// <summary>The same, those first that most people liked or rated.</summary>
    public static object ListByRatings(Call call) => Read(
        call,
        $"""
        select * from (
          select shown_posts.*, coalesce(ratings, 0) as score from shown_posts
          left join (select feedId, count(*) as ratings from (select feedId, userId from likes union all select feedId, userId from tags)
            join posts using (feedId) where userId <> creatorId group by feedId) using (feedId)
        ) as post where {Reach.To("post.creatorId")} and {Page.Sql}
        """);

    // What is told of a post is looked up only for those on the page.
    private static object Read(Call call, string rows, string? userId = null)
    {
        var page = new Page(call);
        // The inserted subquery must deliver feedId, creatorId, score, created and seq, and has to
        // apply the page bounds itself, so that the counts here run for few rows. The sort is
        // repeated outside because SQL promises no order from a subquery. userId is bound even
        // when the condition does not use it.
        var (posts, nextCursor) = page.Cut(call.Db.Query<Post>(
            $"""
            select feedId, score, created, seq, creatorId,
              (select name from users where userId = creatorId) as creatorPreferredUsername,
              (select count(*) from likes where feedId = post.feedId) as countOfLikes,
              exists (select 1 from likes where feedId = post.feedId and userId = @Me) as likedByUser
            from ({rows}) as post
            order by score desc, created desc, seq desc
            """,
            new { call.Me, userId, page.Score, page.Created, page.Seq, page.Rows }));
        // Works on the list left after the cut, and changes those post objects in place.
        Complete(call, posts);
        return new { Data = posts, NextCursor = nextCursor };
    }

    private static void Complete(Call call, List<Post> posts)
    {
        // Dapper turns an empty array after 'in' into a list that matches nothing, so an empty
        // page passes through the queries below without a special case.
        var values = new { ids = posts.Select(post => post.FeedId).ToArray(), call.Me };
        // Selected from users rather than from posts, so that a creator whose count is 0 still has
        // an entry; the indexer used below throws for a missing key.
        var counts = call.Db.Query<(string CreatorId, long Count)>(
            "select userId, (select count(*) from shown_posts where creatorId = userId) from users where userId in @creators",
            new { creators = posts.Select(post => post.CreatorId).Distinct().ToArray() }).ToDictionary(creator => creator.CreatorId, creator => creator.Count);
        // The app shows the looks of a person by their age, and a draft may have lain for long: a look that is posted is as old as its post.
        var looks = call.Db.Query<PostedLook>(
            """
            select feedId, lookId, userId, posts.animationId, posts.sceneId, posts.avatarDefinition, posts.dollDefinition,
              thumbnail, videoClip, status, exportedAt, posts.created, lastModified
            from posts join looks using (lookId) where feedId in @ids
            """, values).ToDictionary(look => look.FeedId);
        // Most frequent first; at equal counts the tag that was given earliest on that post comes
        // first. The lookup keeps this order within each post.
        var tags = call.Db.Query<(string FeedId, string TagType, long Count)>(
            "select feedId, tagType, count(*) as count from tags where feedId in @ids group by feedId, tagType order by count desc, min(seq)",
            values).ToLookup(tag => tag.FeedId, tag => new TagCount { TagType = tag.TagType, Count = tag.Count });
        var ownTags = call.Db.Query<(string FeedId, string TagType)>(
            "select feedId, tagType from tags where feedId in @ids and userId = @Me order by seq", values)
            .ToLookup(tag => tag.FeedId, tag => tag.TagType);
        // Keeps the leading wearables of a post up to a number and a total length. Both are
        // running values in rowid order: definitions of 400, 500 and 300 letters add up to 400,
        // 900 and 1200, so under a limit of 1000 the third is dropped, and so are those after it,
        // as the sum does not shrink. Rows that fail the inner condition are removed before the
        // window is computed and use up nothing.
        var worn = call.Db.Query<(string FeedId, string WearableId)>(
            $"""
            select feedId, wearableId from (
              select document as feedId, wearableId, names.rowid as place,
                count(*) over before as number, sum(length(wearableDefinition)) over before as letters
              from names join wearables on wearableId = name where thriftable and {Reach.Designs} and document in @ids
              window before as (partition by document order by names.rowid)
            ) where number <= {Most.Worn} and letters <= {Most.Document} order by place
            """, values)
            .ToLookup(row => row.FeedId, row => row.WearableId);
        // A wearable worn in several posts is loaded once and shared between them.
        var wearables = Wearable.Query(call.Db, "wearableId in @ids", new { ids = worn.SelectMany(ids => ids).Distinct().ToArray() })
            .ToDictionary(wearable => wearable.WearableId!, wearable => wearable.ForSocial());
        // Counts and looks are dictionaries and must have an entry for each post. Tags, own tags
        // and worn items are lookups, which give an empty sequence for a post without any, so
        // those lists are never null.
        foreach (var post in posts)
        {
            post.OutfitCount = counts[post.CreatorId];
            post.Look = looks[post.FeedId];
            post.Tags = tags[post.FeedId];
            post.TaggedByUser = ownTags[post.FeedId];
            post.Thriftables = worn[post.FeedId].Select(id => wearables[id]);
        }
    }

    /// <summary>
    /// Carries the feed ID beside the look, so that the rows can be matched to their posts.
    /// </summary>
    private sealed class PostedLook : Look
    {
        public string FeedId { get; init; } = "";
    }
}

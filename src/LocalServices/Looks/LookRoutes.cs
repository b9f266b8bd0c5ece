/*
 * Handles creating, listing, reading, changing and deleting looks, which are rows of the looks
 * table. Reads of one's own and other people's looks pass through Visible, which adds the
 * Reach.Looks condition to the query, while Update and the delete handler first call Own, which
 * checks the owner. Create and Update write the row, call Names.Read with its id and then answer
 * with the row read back. Deleting calls Names.ReadFolder while the row is still there, and
 * Names.Read once it is gone.
 */
using Dapper;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.People;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Looks;

internal class Look : Listed
{
    public string LookId { get; init; } = "";
    public string UserId { get; init; } = "";
    public string? AnimationId { get; init; }
    public string? SceneId { get; init; }
    public string? AvatarDefinition { get; init; }
    public string? DollDefinition { get; init; }
    public string? Thumbnail { get; init; }
    public string? VideoClip { get; init; }
    public string Status { get; init; } = "";
    public long? ExportedAt { get; init; }
    public long LastModified { get; init; }
}

internal static class LookRoutes
{
    /// <summary>
    /// The body of both Create and Update. Null means that the app sent nothing for that member;
    /// Create doesn't store ExportedAt.
    /// </summary>
    private sealed class Change
    {
        public string? AnimationId { get; init; }
        public string? SceneId { get; init; }
        public string? AvatarDefinition { get; init; }
        public string? DollDefinition { get; init; }
        public string? Thumbnail { get; init; }
        public string? VideoClip { get; init; }
        public long? ExportedAt { get; init; }
    }

    public static void AddTo(Service social)
    {
        social.Post("/look", Needs.AccessToken, Create);
        social.Get("/look", Needs.AccessToken, List);
        social.Get("/look/{ids}", Needs.AccessToken, call =>
        {
            // The query returns rows in no promised order, so the dictionary puts them back into
            // the order of the request. Ids that are unknown or out of reach drop out without an
            // error: a, x, b with x hidden gives a, b.
            var ids = call.Ids("ids");
            var found = Visible(call, "lookId in @ids", new { ids, call.Me }).ToDictionary(look => look.LookId);
            return new { Looks = ids.Select(found.GetValueOrDefault).Where(look => look is not null) };
        });
        social.Patch("/look/{lookId}", Needs.AccessToken, Update);
        social.Delete("/look/{lookId}", Needs.AccessToken, call =>
        {
            // This comes first so that nothing is touched when the look is unknown or the caller
            // doesn't pass call.Own.
            var look = Own(call, call["lookId"]);
            Names.ReadFolder(call, look.LookId, look.UserId, $"Looks/{look.LookId}");
            // What is still on its way there would stay for good.
            call.Db.Execute("delete from upload_keys where userId = @UserId and path like 'Looks/' || @LookId || '/%'", look);
            call.Db.Execute("delete from looks where lookId = @LookId", look);
            Names.Read(call, look.LookId);
            return new { };
        });
    }

    /// <summary>
    /// Serves as a guard and as the way to read a row back. A null id matches no row in SQL and so
    /// ends as an unknown look too.
    /// </summary>
    public static Look Own(Call call, string? lookId)
    {
        var look = call.Db.QueryFirstOrDefault<Look>("select * from looks where lookId = @lookId", new { lookId }) ?? throw Refusal.Unknown("look");
        call.Own(look.UserId);
        return look;
    }

    private static Look Create(Call call)
    {
        var sent = call.Read<Change>();
        if (sent.AnimationId is null || sent.SceneId is null || sent.AvatarDefinition is null)
            throw Refusal.Unreadable("A look needs an animation, a scene and an avatar");
        var lookId = Guid.NewGuid().ToString();
        // A new look starts as a draft, with created and lastModified set to the same moment.
        call.Db.Execute(
            """
            insert into looks (lookId, userId, animationId, sceneId, avatarDefinition, dollDefinition, thumbnail, videoClip, status, created, lastModified)
            values (@lookId, @Me, @AnimationId, @SceneId, @AvatarDefinition, @DollDefinition, @Thumbnail, @VideoClip, 'draft', @Now, @Now)
            """,
            new { lookId, call.Me, call.Now, sent.AnimationId, sent.SceneId, sent.AvatarDefinition, sent.DollDefinition, sent.Thumbnail, sent.VideoClip });
        Names.Read(call, lookId);
        return Own(call, lookId);
    }

    private static object List(Call call)
    {
        var page = new Page(call, nextSize: 250);
        // Without a userId the caller's own looks are listed, and without a status those of every
        // status. Page.Newest takes its values from Created, Seq and Rows, so these must stay
        // among the parameters.
        var (looks, nextCursor) = page.Cut(Visible(
            call, $"userId = @userId and (@status is null or status = @status) and {Page.Newest}",
            new { call.Me, userId = call.Query("userId") ?? call.Me, status = call.Query("status"), page.Created, page.Seq, page.Rows }));
        return new { Looks = looks, NextCursor = nextCursor };
    }

    /// <summary>
    /// The condition becomes part of the SQL text, so it must be a constant fragment with its
    /// values as parameters. A bare "or" in it would bypass Reach.Looks, because "and" binds
    /// tighter; that is why List puts its status test in parentheses. Both callers pass Me although
    /// their own conditions don't name it.
    /// </summary>
    private static IEnumerable<Look> Visible(Call call, string condition, object values) =>
        call.Db.Query<Look>($"select *, 0 as score from looks where {Reach.Looks} and {condition}", values);

    private static Look Update(Call call)
    {
        var lookId = call["lookId"];
        Own(call, lookId);
        var sent = call.Read<Change>();
        // Coalesce keeps the stored value where the body has null. A body with only a thumbnail
        // changes the thumbnail and lastModified; null can't clear a column, but an empty text
        // overwrites it.
        call.Db.Execute(
            """
            update looks set animationId = coalesce(@AnimationId, animationId), sceneId = coalesce(@SceneId, sceneId),
              avatarDefinition = coalesce(@AvatarDefinition, avatarDefinition), dollDefinition = coalesce(@DollDefinition, dollDefinition),
              thumbnail = coalesce(@Thumbnail, thumbnail), videoClip = coalesce(@VideoClip, videoClip),
              exportedAt = coalesce(@ExportedAt, exportedAt), lastModified = @Now
            where lookId = @lookId
            """,
            new
            {
                lookId,
                call.Now,
                sent.AnimationId,
                sent.SceneId,
                sent.AvatarDefinition,
                sent.DollDefinition,
                sent.Thumbnail,
                sent.VideoClip,
                sent.ExportedAt,
            });
        Names.Read(call, lookId);
        return Own(call, lookId);
    }
}

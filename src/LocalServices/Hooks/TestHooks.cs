/*
 * Gives tests and the developer panel a way into the backend, with the hooks key needed on every
 * route. Push, attribution and customer messages are queued in the pending table, which a client
 * polls by number, while analytics and crash reports land in records. Other routes show one-time
 * codes and tickets, or change gates, configs, settings and faults. AddPosts and AddBelongings
 * multiply rows that exist already, so they make nothing from empty tables; a reset fills the data
 * first. Faults are held in memory, all else in the request's database transaction.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Dapper;
using Moxaris.LocalServices.Experiments;
using Moxaris.LocalServices.Helpdesk;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Identity;
using Moxaris.LocalServices.Seed;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Hooks;

/// <summary>
/// Stands in for the services that have no protocol of their own (push, attribution, customer messaging,
/// analytics, crash reports), and lets tests and the developer panel steer the others.
/// </summary>
internal static class TestHooks
{
    private sealed record Record(string Kind, string Name, JsonNode? Properties);
    /// <summary>
    /// Both may be left out: the reset then takes the full seed and the current time.
    /// </summary>
    private sealed record Reset(string? Seed, long? Now);
    private sealed record Posts(int Count);
    /// <summary>
    /// A count that is left out is 0 and makes nothing of its kind.
    /// </summary>
    private sealed record Belongings(string? UserId, int Looks, int Designs, int Posts);
    private sealed record Purchase(string UserId, string Name);

    /// <summary>
    /// The only kinds that the route for records takes, in just this spelling. Records.Add checks
    /// nothing itself.
    /// </summary>
    private static readonly string[] RecordKinds = ["event", "identity", "crash", "span"];

    public static Service Service()
    {
        var service = new Service();
        // Each turn of the loop has its own kind, which its handler keeps and writes into the row.
        foreach (var kind in new[] { "push", "attribution", "message" })
        {
            service.Post($"/{kind}", Needs.HooksKey, call =>
            {
                var data = call.Read<JsonObject>().ToJsonString(Json.Options);
                call.Db.Execute("insert into pending (kind, data) values (@kind, @data)", new { kind, data });
                // The new row still belongs to an open transaction here, so the signal is left to
                // Afterwards and not given at once.
                call.Backend.Database.Afterwards(_ => call.Backend.Options.MessageSent());
                return Answer.Empty(202);
            });
        }
        // Reading removes nothing. The client remembers the last n it saw and sends it as after:
        // with 5 it gets 6, 7 and so on, oldest first. Without it, counting starts above 0.
        service.Get("/pending", Needs.HooksKey, call => new
        {
            Items = call.Db.Query<(long N, string Kind, string Data)>(
                    "select n, kind, data from pending where n > @after order by n", new { after = call.Number("after") ?? 0 })
                .Select(item => new { item.N, item.Kind, Data = JsonNode.Parse(item.Data) }),
        });
        service.Post("/records", Needs.HooksKey, call =>
        {
            var record = call.Read<Record>();
            // The serializer leaves a missing name null although its type doesn't allow for that,
            // so it is checked here.
            if (!RecordKinds.Contains(record.Kind) || record.Name is null) throw Refusal.Unreadable("A record needs a known kind and a name");
            Records.Add(call, record.Kind, record.Name, record.Properties?.ToJsonString(Json.Options));
            return Answer.Empty(202);
        });
        // A filter that is left out is null and lets all rows through; two filters must both
        // match.
        service.Get("/records", Needs.HooksKey, call => new
        {
            Records = call.Db.Query<(string Kind, string Name, string? Properties, long Created)>(
                    """
                    select kind, name, properties, created from records
                    where (@kind is null or kind = @kind) and (@name is null or name = @name) order by n
                    """, new { kind = call.Query("kind"), name = call.Query("name") })
                .Select(r => new { r.Kind, r.Name, Properties = r.Properties is null ? null : JsonNode.Parse(r.Properties), r.Created }),
        });
        service.Get("/codes", Needs.HooksKey, call =>
            new { Code = OneTimeCodes.Latest(call.Db, call.Query("phone")) ?? throw Refusal.Unknown("phone") });
        service.Get("/tickets", Needs.HooksKey, call => new { Tickets = HelpdeskService.Tickets(call.Db) });
        // The body is a bare true or false. Numbers and texts such as "true" are refused.
        service.Put("/gates/{name}", Needs.HooksKey, call =>
            Change(call, "gates", call.Read<JsonNode>().GetValueKind() switch
            {
                JsonValueKind.True => true,
                JsonValueKind.False => false,
                _ => throw Refusal.Unreadable("A gate is true or false"),
            }));
        service.Put("/configs/{name}", Needs.HooksKey, call => Change(call, "configs", call.Read<JsonObject>().ToJsonString(Json.Options)));
        service.Post("/settings", Needs.HooksKey, ChangeSettings);
        service.Post("/faults", Needs.HooksKey, call =>
        {
            // Goes to the end of the list, and Take uses the first fault that fits, so an older,
            // wider one is used up before this one.
            call.Backend.Faults.Add(call.Read<Fault>());
            return Answer.Empty();
        });
        service.Post("/posts", Needs.HooksKey, AddPosts);
        service.Post("/belongings", Needs.HooksKey, AddBelongings);
        service.Post("/bought", Needs.HooksKey, call =>
        {
            var purchase = call.Read<Purchase>();
            if (!Unlockables.Buy(call.Db, call.Backend.Content, purchase.UserId, purchase.Name, call.Now)) throw Refusal.Unknown("piece");
            return Answer.Empty();
        });
        service.Post("/reset", Needs.HooksKey, call =>
        {
            // Read refuses an empty body, so that case is handled before it is called.
            var reset = call.Body.Length == 0 ? new Reset(null, null) : call.Read<Reset>();
            // Faults are in no table, so they are cleared apart from the data.
            call.Backend.Faults.Clear();
            Seeding.Fill(call.Db, call.Backend, reset.Seed ?? "full", reset.Now ?? call.Now);
            return Answer.Empty();
        });
        return service;
    }

    /// <summary>
    /// Sets a named value, whether it is new or known. The table's name becomes part of the SQL, so
    /// callers pass only fixed names.
    /// </summary>
    private static Answer Change(Call call, string table, object value)
    {
        call.Db.Execute($"insert or replace into {table} values (@name, @value)", new { name = call["name"], value });
        return Answer.Empty();
    }

    /// <summary>New posts of the looks that are shown already, by the same people.</summary>
    private static Answer AddPosts(Call call)
    {
        // Numbers the shown looks from 0 and goes round them until there are enough: with 3 looks
        // and a Count of 5 it copies places 0, 1, 2, 0, 1. If none is shown, n % 0 is null and
        // nothing joins. The posts are then made from looks with the prefix "again-" that have
        // none yet, so earlier copies aren't posted twice. The temporary table must be dropped, or
        // creating it again on the same connection would fail.
        call.Db.Execute(
            """
            create temp table shown as select row_number() over (order by posts.seq) - 1 as place, looks.* from looks join posts using (lookId);
            with recursive numbers (n) as (select 0 union all select n + 1 from numbers where n + 1 < @Count)
            insert into looks (lookId, userId, animationId, sceneId, avatarDefinition, dollDefinition, thumbnail, videoClip, status,
                exportedAt, created, lastModified)
            select 'again-' || lower(hex(randomblob(12))), userId, animationId, sceneId, avatarDefinition, dollDefinition, thumbnail, videoClip, status,
                exportedAt, @Now, @Now
            from numbers join shown on place = n % (select count(*) from shown) order by n;
            insert into posts (feedId, lookId, creatorId, animationId, sceneId, avatarDefinition, dollDefinition, created)
            select replace(lookId, 'again', 'post'), lookId, userId, animationId, sceneId, avatarDefinition, dollDefinition, created
            from looks where lookId like 'again-%' and lookId not in (select lookId from posts) order by seq;
            drop table shown;
            """, new { call.Read<Posts>().Count, call.Now });
        return Answer.Empty(202);
    }

    /// <summary>
    /// Somebody made so many looks and designs, like those that are there already. What can be scrolled past has pictures with
    /// addresses of their own.
    /// </summary>
    private static Answer AddBelongings(Call call)
    {
        // Each of the three counts drives its own "numbers" query, whose "where" keeps a count of
        // 0 from making one row.
        var sent = call.Read<Belongings>();
        // Copies go round the existing rows by n modulo their count, as in AddPosts. Drafts get
        // the prefix "more-"; published looks get "shown-", come only from looks with a video, and
        // each get a post. Those are inserted with n falling, so seq rises with time: three posts
        // are made at Now - 2, Now - 1 and Now. The "?n" after a picture's address makes it differ
        // from the others. Last, the user's own designs enter the closet, where "or ignore" skips
        // those already there.
        call.Db.Execute(
            """
            create temp table known_looks as select row_number() over (order by seq) - 1 as place, * from looks;
            with recursive numbers (n) as (select 0 where @Looks > 0 union all select n + 1 from numbers where n + 1 < @Looks)
            insert into looks (lookId, userId, animationId, sceneId, avatarDefinition, dollDefinition, thumbnail, videoClip, status,
                created, lastModified)
            select 'more-' || lower(hex(randomblob(16))), @UserId, animationId, sceneId, avatarDefinition, dollDefinition, thumbnail, videoClip, 'draft',
                @Now - n, @Now - n
            from numbers join known_looks on place = n % (select count(*) from known_looks) order by n;
            create temp table known_videos as select row_number() over (order by seq) - 1 as place, * from looks where videoClip is not null;
            with recursive numbers (n) as (select 0 where @Posts > 0 union all select n + 1 from numbers where n + 1 < @Posts)
            insert into looks (lookId, userId, animationId, sceneId, avatarDefinition, dollDefinition, thumbnail, videoClip, status,
                exportedAt, created, lastModified)
            select 'shown-' || lower(hex(randomblob(16))), @UserId, animationId, sceneId, avatarDefinition, dollDefinition, thumbnail || '?' || n, videoClip,
                'published', @Now, @Now - n, @Now - n
            from numbers join known_videos on place = n % (select count(*) from known_videos) order by n desc;
            drop table known_videos;
            insert into posts (feedId, lookId, creatorId, animationId, sceneId, avatarDefinition, dollDefinition, created)
            select replace(lookId, 'shown', 'post'), lookId, userId, animationId, sceneId, avatarDefinition, dollDefinition, created
            from looks where lookId like 'shown-%' and lookId not in (select lookId from posts) order by seq;
            drop table known_looks;

            create temp table known_designs as select row_number() over (order by rowid) - 1 as place, * from wearables;
            with recursive numbers (n) as (select 0 where @Designs > 0 union all select n + 1 from numbers where n + 1 < @Designs)
            insert into wearables (wearableId, createdBy, fullAssetName, baseAssetName, category, displayName, description, tags, wearableDefinition,
                thriftable, iconUrl, created, lastModified)
            select 'more-' || lower(hex(randomblob(16))), @UserId, fullAssetName, baseAssetName, category, displayName, description, tags, wearableDefinition,
                0, iconUrl || '?' || n, @Now - n, @Now - n
            from numbers join known_designs on place = n % (select count(*) from known_designs) order by n;
            drop table known_designs;
            insert or ignore into closet_wearables select createdBy, wearableId, fullAssetName, @Now from wearables where createdBy = @UserId;
            """, new { sent.UserId, sent.Looks, sent.Designs, sent.Posts, call.Now });
        return Answer.Empty(202);
    }

    private static Answer ChangeSettings(Call call)
    {
        // Settings are written one by one. A refusal halfway ends the request, and those written
        // before it are not kept. Numbers must be at least 0 and below 1e9, and lose their
        // fraction: 12.9 is stored as "12".
        foreach (var (name, value) in call.Read<JsonObject>())
        {
            if (name == "gateSet" && ExperimentService.GateSets.Contains(value?.ToString() ?? "")) Settings.Set(call.Db, name, value!.ToString());
            else if (Settings.Defaults.ContainsKey(name) && decimal.TryParse(value?.ToString(), out var number) && number is >= 0 and < 1e9m)
                Settings.Set(call.Db, name, ((long)number).ToString());
            else throw Refusal.Unreadable($"'{name}' cannot be set to {value}");
        }
        return Answer.Empty();
    }
}

using System.Text.RegularExpressions;
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Storage;
using Moxaris.LocalServices.Wardrobe;

namespace Moxaris.LocalServices.Media;

/// <summary>
/// Objects go with the last that names them. What a request deletes or replaces is noted with it, and looked at once that is committed,
/// or at the next start when the program ended in between.
/// </summary>
internal static partial class Leftovers
{
    /// <summary>Everything that shows objects of a user, by their addresses or by the ids of patterns. Both have the user's id in them.</summary>
    private const string Naming =
        """
        select thumbnail from looks where instr(thumbnail, @userId) union all select videoClip from looks where instr(videoClip, @userId)
        union all select iconUrl from wearables where instr(iconUrl, @userId)
        union all select wearableDefinition from wearables where createdBy = @userId or instr(wearableDefinition, @userId)
        union all select gameFeatureDefinitionJson from game_features where instr(gameFeatureDefinitionJson, @userId)
        """;

    private sealed record Leftover(string UserId, string Path);

    /// <param name="texts">What named objects of the caller until now: addresses, or documents with some.</param>
    public static void Note(Call call, params IEnumerable<string?> texts)
    {
        Note(call.Db, call.Me, texts);
        call.Backend.Database.Afterwards(db => DeleteNoted(db, call.Backend.Media, "path not like 'Patterns/%'"));
    }

    /// <summary>
    /// Designs that are in nobody's closet and on nobody. Whoever has just taken one out may still be trying it on, so they go at the next start.
    /// </summary>
    public static void DeleteDesigns(SqliteConnection db)
    {
        const string Unused =
            """
            wearableId not in (select wearableId from closet_wearables union all select wearableId from thrifts union all select wearableId from post_wearables)
            and not exists (select 1 from looks where instr(avatarDefinition, wearableId))
            and not exists (select 1 from avatars where instr(definition, wearableId))
            """;
        foreach (var design in Wearable.Query(db, Unused, new { }).ToList())
        {
            Note(db, design.CreatedBy!, [design.IconUrl, design.WearableDefinition]);
            db.Execute("delete from wearables where wearableId = @WearableId", design);
        }
    }

    /// <summary>
    /// Those that something else names stay. Whoever has just deleted a pattern may be designing something with it, so patterns go at the next start.
    /// </summary>
    public static void DeleteNoted(SqliteConnection db, MediaFolder media, string which = "true")
    {
        foreach (var user in db.Query<Leftover>($"select userId, path from leftovers where {which}").GroupBy(leftover => leftover.UserId))
            DeleteUnnamed(db, media, user.Key, [.. user.Select(leftover => leftover.Path)]);
        db.Execute($"delete from leftovers where {which}");
    }

    /// <summary>What is left of users that are gone, but for what others took of theirs.</summary>
    public static void DeleteOfGone(SqliteConnection db, MediaFolder media)
    {
        var users = db.Query<string>("select userId from users").ToHashSet();
        foreach (var userId in media.Owners().Where(userId => !users.Contains(userId))) DeleteUnnamed(db, media, userId, media.ObjectsOf(userId));
    }

    private static void Note(SqliteConnection db, string userId, IEnumerable<string?> texts) => db.Execute(
        "insert into leftovers values (@userId, @path)",
        texts.SelectMany(text => Addresses().Matches(text ?? "")).Where(match => match.Groups[1].Value == userId)
            .Select(match => new { userId, path = match.Groups[2].Value }));

    private static void DeleteUnnamed(SqliteConnection db, MediaFolder media, string userId, IReadOnlyCollection<string> paths)
    {
        var unnamed = paths.ToHashSet();
        if (unnamed.Count > 0)
            foreach (var text in db.Query<string>(Naming, new { userId }, buffered: false))
                unnamed.RemoveWhere(path => text.Contains(NameOf(path), StringComparison.Ordinal));
        foreach (var path in unnamed) media.Delete(userId, path);
    }

    /// <summary>Designs name their patterns by the ids alone.</summary>
    private static string NameOf(string path) => path.StartsWith("Patterns/", StringComparison.Ordinal) ? Path.GetFileNameWithoutExtension(path) : path;

    [GeneratedRegex("""users/([^/"\\?]+)/([^"\\?]+)""")]
    private static partial Regex Addresses();
}

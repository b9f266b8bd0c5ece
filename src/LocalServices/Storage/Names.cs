using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Storage;

/// <summary>
/// What avatars, looks, posts, designs and styles name: designs by their ids, and objects by their paths. It is read when one of them is stored,
/// and kept in a table. Nothing counts but what belongs to whoever stores it, or what they took. Designs and objects go with the last that names them.
/// </summary>
internal static class Names
{
    private const string Outfit = "'$.Outfits[0]'", Pictures = "key in ('TextureName', 'TextureRemoteUrl', 'ProjectionRemoteUrl')";

    /// <summary>An avatar is stored as it is, or as a text within what else is known of it.</summary>
    private static readonly string avatar = $"ifnull(json_extract({Json("definition")}, '$.Definition'), definition)";

    /// <summary>All places in which ids of designs, and ids or addresses of objects, stand, but for styles.</summary>
    private static readonly string places =
        $"""
        select avatarId as document, userId, value from avatars, json_each({Json(avatar)}, {Outfit})
        union all select lookId, userId, value from looks, json_each({Json("avatarDefinition")}, {Outfit})
        union all select feedId, creatorId, value from posts, json_each({Json("avatarDefinition")}, {Outfit})
        union all select lookId, userId, value from looks, json_each(json_array(thumbnail, videoClip))
        union all select wearableId, createdBy, iconUrl from wearables
        union all select wearableId, createdBy, value from wearables, json_tree({Json("wearableDefinition")}) where {Pictures}
        """;

    /// <summary>Others' may have the same ids, which are the app's choice.</summary>
    private static readonly string styles =
        $"""
        select userId || '/' || gameFeatureId as document, userId, value from game_features, json_tree({Json("gameFeatureDefinitionJson")}) where {Pictures}
        """;

    /// <summary>
    /// For one that was stored or deleted. What nothing names any more goes once that is committed, or at the next start when the program ends in
    /// between. Whoever has just deleted a pattern may be designing something with it, so patterns always go at the next start.
    /// </summary>
    public static void Read(Call call, string document) =>
        Read(call, "= @document", $"select * from ({places}) where document = @document and userId = @Me", new { document, call.Me });

    /// <summary>The same for styles, of which thousands may come at once.</summary>
    public static void ReadStyles(Call call, IEnumerable<string> ids) =>
        Read(call, "in (select @Me || '/' || value from json_each(@ids))",
            $"{styles} and userId = @Me and gameFeatureId in (select value from json_each(@ids))", new { ids = Http.Json.Write(ids), call.Me });

    private static void Read(Call call, string which, string texts, object values)
    {
        call.Db.Execute($"update names set document = null where document {which} and userId = @Me", values);
        Add(call.Db, texts, values);
        call.Backend.Database.Afterwards(db => DeleteUnnamed(db, call.Backend.Media, "name not like 'users/%/Patterns/%'"));
    }

    /// <summary>
    /// For a look or a user about to be deleted: takes along all in their folder, also what was stored there and never named. It is known by its
    /// name then, whatever ends the deletion early.
    /// </summary>
    public static void ReadFolder(Call call, string document, string userId, string folder = "") => call.Db.Execute(
        "insert or ignore into names select 'users/' || @userId || '/' || value, @document, @userId from json_each(@objects)",
        new { document, userId, objects = Http.Json.Write(call.Backend.Media.ObjectsOf(userId, folder)) });

    /// <summary>Whether anything has the id, or something of others names it, such as a look with a design that is gone.</summary>
    public static bool IsUsed(Call call, string id) => call.Db.ExecuteScalar<bool>(
        """
        select exists (
          select 1 from users where userId = @id
          union all select 1 from game_features where gameFeatureId = @id
          union all select 1 from earlier_designs where changedId = @id
          union all select 1 from avatars where avatarId = @id or userId <> @Me and instr(definition, @id)
          union all select 1 from looks where lookId = @id or userId <> @Me and instr(avatarDefinition, @id)
          union all select 1 from posts where feedId = @id or creatorId <> @Me and instr(avatarDefinition, @id))
        """, new { id, call.Me });

    /// <summary>Whether a design has that object on it.</summary>
    public static bool IsOnDesign(SqliteConnection db, string userId, string path) => db.ExecuteScalar<bool>(
        "select exists (select 1 from names join wearables on wearableId = document where name = 'users/' || @userId || '/' || @path)", new { userId, path });

    /// <summary>What was taken from somebody's design counts only once that one is read.</summary>
    public static void ReadAll(SqliteConnection db)
    {
        while (Add(db, $"{places} union all {styles}") > 0) { }
    }

    /// <summary>SQL that gives the definition of an avatar with the design @left in the place of @id. What is none stays as it is.</summary>
    public static string Exchanged(string definition) =>
        $"""
        iif(json_valid({definition}), json_replace({definition}, {Outfit},
          json((select json_group_array(iif(value = @id, @left, value)) from json_each({definition}, {Outfit})))), {definition})
        """;

    /// <summary>
    /// Designs that are in nobody's closet and on nobody. Whoever has just taken one out may still be trying it on, so they go at the next start.
    /// </summary>
    public static void DeleteDesigns(SqliteConnection db) => db.Execute(
        """
        delete from wearables where wearableId not in (select wearableId from closet_wearables union all select wearableId from thrifts)
          and not exists (select 1 from names where name = wearableId and document is not null)
        """);

    /// <summary>
    /// Only what lost its last name goes. Objects that the database doesn't know are somebody's: it may be an older one, or what is left of a damaged one.
    /// </summary>
    public static void DeleteUnnamed(SqliteConnection db, MediaFolder media, string which = "true")
    {
        const string IsNamed = "select exists (select 1 from names where name = @name and document is not null)";
        var unnamed = db.Query<string>($"select distinct name from names where document is null and name like 'users/%' and {which}").ToList();
        var held = unnamed.Where(name => !db.ExecuteScalar<bool>(IsNamed, new { name })
            && name.Split('/', 3) is [_, var userId, var path] && !media.TryDelete(userId, path)).ToList();
        db.Execute($"delete from names where document is null and {which} and name not in (select value from json_each(@held))",
            new { held = Http.Json.Write(held) });
    }

    // The id of a pattern has that of its owner in it, unless it was made before there was an account.
    private static int Add(SqliteConnection db, string texts, object? values = null) => db.Execute(
        $"""
        insert or ignore into names (name, document, userId)
        select name, document, userId from (
          select document, userId, iif(value like 'custom-pattern%',
            'users/' || iif(substr(value, 15, 1) = '_', substr(value, 16, 36), userId) || '/Patterns/' || value || '.jpg',
            substr(value, instr(value, 'users/'))) as name
          from ({texts})) as found
        where name like 'users/' || userId || '/%' or exists (select 1 from wearables where wearableId = name and createdBy = found.userId)
          or exists (select 1 from thrifts where thrifts.userId = found.userId
            and wearableId in (select found.name union all select document from names where names.name = found.name))
        """, values);

    /// <summary>People may store what is none.</summary>
    private static string Json(string text) => $"iif(json_valid({text}), {text}, '[]')";
}

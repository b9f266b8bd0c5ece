/*
 * Keeps documents by user in the table game_features. Each route takes the owner from the query's
 * userId by way of Owner. Post brings many features and Patch one, but both end in Save, which
 * checks them, writes them and then passes their ids to Names.ReadStyles. The definition must be
 * present but is not parsed here.
 */
using Dapper;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Accounts;

/// <summary>The user's own styles, patterns and colours, each a document that only the app reads.</summary>
internal static class GameFeatures
{
    private static readonly string[] Types = ["UgcStyles", "UgcCustomPatterns", "UgcCustomHair", "UgcCustomSkin"];

    private sealed class GameFeature
    {
        public string? GameFeatureId { get; init; }
        public string? GameFeatureType { get; init; }
        public string? GameFeatureDefinitionJson { get; init; }
    }

    /// <summary>
    /// The two bodies differ: Post wraps a list, Patch a single object. A missing member is read as
    /// null, which the routes refuse.
    /// </summary>
    private sealed record Creation(GameFeature[]? GameFeatures);
    private sealed record Update(GameFeature? GameFeature);

    public static void AddTo(Service main)
    {
        main.Get("/gameFeature", Needs.IdToken, call => call.Db.Query<GameFeature>(
            "select * from game_features where userId = @userId order by rowid", new { userId = Owner(call) }));
        main.Post("/gameFeature", Needs.IdToken, call =>
        {
            var features = call.Read<Creation>().GameFeatures ?? throw Refusal.Unreadable("'gameFeatures' is missing");
            Save(call, features);
            // Counts what was sent, not what is new: two new features and a known one give 3.
            return features.Length;
        });
        main.Patch("/gameFeature", Needs.IdToken, call =>
        {
            // As Save inserts what it does not find, a Patch with an unknown id creates the
            // feature.
            var feature = call.Read<Update>().GameFeature ?? throw Refusal.Unreadable("'gameFeature' is missing");
            Save(call, feature);
            return feature;
        });
        // "a,b" deletes both a and b. Without the parameter the list holds one empty id, which
        // matches nothing, as Save refuses empty ids.
        main.Delete("/gameFeature", Needs.IdToken, call => call.Db.Execute(
            "delete from game_features where userId = @userId and gameFeatureId in @ids",
            new { userId = Owner(call), ids = (call.Query("gameFeatureIds") ?? "").Split(',') }));
    }

    private static string Owner(Call call) => call.Own(call.Query("userId"));

    /// <summary>
    /// All features are checked before the first is written, so a bad third one does not leave the
    /// first two stored.
    /// </summary>
    private static void Save(Call call, params GameFeature[] features)
    {
        foreach (var feature in features)
        {
            if (string.IsNullOrEmpty(feature.GameFeatureId) || feature.GameFeatureDefinitionJson is null || feature.GameFeatureType is null)
                throw Refusal.Unreadable("A game feature needs an id, a type and a definition");
            Refusal.UnlessKnown(feature.GameFeatureType, Types);
        }
        var userId = Owner(call);
        // Dapper runs this once for each feature, so of two with the same id the later one stays.
        // An updated row keeps its rowid and with it its place in the list.
        call.Db.Execute(
            """
            insert into game_features values (@userId, @GameFeatureId, @GameFeatureType, @GameFeatureDefinitionJson)
            on conflict do update set gameFeatureType = excluded.gameFeatureType, gameFeatureDefinitionJson = excluded.gameFeatureDefinitionJson
            """,
            features.Select(feature => new { userId, feature.GameFeatureId, feature.GameFeatureType, feature.GameFeatureDefinitionJson }));
        Names.ReadStyles(call, features.Select(feature => feature.GameFeatureId!));
    }
}

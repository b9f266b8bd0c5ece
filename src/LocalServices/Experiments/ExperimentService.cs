/*
 * Serves gates and configurations to clients that send a client key, and records the events they
 * post. The built-in values are read once from an embedded resource into a static field that
 * requests share, so they are copied before database rows are laid on top. Gates are layered as
 * first set, chosen set, then single rows; configurations as built-in, computed from tables, then
 * stored rows. Rating routes take their permitted tag types from the same merged configurations.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Experiments;

/// <summary>Gates and configurations: the built-in ones, with those on top that a test or the developer panel changed.</summary>
internal static class ExperimentService
{
    /// <summary>A gate set is the first set with some gates turned round.</summary>
    private sealed record Defaults(Dictionary<string, Dictionary<string, bool>> GateSets, JsonObject Configs);

    private sealed record Event(string? Name, string? UserId, JsonNode? Value, JsonNode? Metadata);

    public const string FirstGateSet = "full";
    /// <summary>
    /// Loaded when the type is initialised; a missing or unreadable resource therefore fails the
    /// first use of this class, not startup as such.
    /// </summary>
    private static readonly Defaults BuiltIn = ReadDefaults();

    public static IEnumerable<string> GateSets => BuiltIn.GateSets.Keys;

    /// <summary>The words that looks can be rated with.</summary>
    public static IEnumerable<string> TagTypes(SqliteConnection db) =>
        (Configs(db)["feed_tags_list"]?["tags"] as JsonArray ?? []).Select(tag => $"{tag?["tagType"]}");

    public static Service Service()
    {
        var service = new Service();
        service.Get("/v1/values", Needs.Nothing, call =>
        {
            RequireKey(call);
            return new { Gates = Gates(call.Db), Configs = Configs(call.Db) };
        });
        service.Post("/v1/events", Needs.Nothing, call =>
        {
            RequireKey(call);
            var sent = call.Read<Event>();
            // The name is checked while the arguments are built, so an event without one is
            // refused before anything is recorded.
            Hooks.Records.Add(call, "event", sent.Name ?? throw Refusal.Unreadable("An event needs a name"),
                Json.Write(new { sent.UserId, sent.Value, sent.Metadata }));
            return new { };
        });
        return service;
    }

    private static void RequireKey(Call call)
    {
        if (string.IsNullOrEmpty(call.Query("key"))) throw new Refusal(401, "The client key is missing");
    }

    private static Dictionary<string, bool> Gates(SqliteConnection db)
    {
        // A copy, because the loops below write into it and would otherwise change the built-in
        // set for later requests.
        var gates = new Dictionary<string, bool>(BuiltIn.GateSets[FirstGateSet]);
        // Later writes win: a gate that is true in the first set, false in the chosen set and true
        // in the table ends up true.
        foreach (var (name, value) in BuiltIn.GateSets[Settings.Text(db, "gateSet") ?? FirstGateSet]) gates[name] = value;
        foreach (var (name, value) in db.Query<(string, bool)>("select name, value from gates")) gates[name] = value;
        return gates;
    }

    private static JsonObject Configs(SqliteConnection db)
    {
        // Cloned for the same reason as the gates: the assignments below would otherwise alter the
        // shared object.
        var configs = BuiltIn.Configs.DeepClone().AsObject();
        configs["recommended-followers"] = Object(db.Query<(string, string)>(
            "select name, userId from users where recommended between 1 and 6 and name is not null order by recommended"));
        // Two rows with the same purpose become one member whose value is an array of both
        // numbers, in row order.
        configs["moxaris_test_accounts"] = new JsonObject(db
            .Query<(string Purpose, string Phone)>("select purpose, phoneNumber from test_phones order by rowid")
            .GroupBy(phone => phone.Purpose)
            .Select(group => KeyValuePair.Create(group.Key, JsonSerializer.SerializeToNode(group.Select(phone => phone.Phone)))));
        // Runs last, so a stored row replaces the whole configuration of that name, even one
        // computed just above; its parts are not merged.
        foreach (var (name, value) in db.Query<(string, string)>("select name, value from configs")) configs[name] = JsonNode.Parse(value);
        return configs;
    }

    private static JsonObject Object(IEnumerable<(string Name, string Value)> members) =>
        new(members.Select(member => KeyValuePair.Create(member.Name, (JsonNode?)member.Value)));

    private static Defaults ReadDefaults()
    {
        using var stream = typeof(ExperimentService).Assembly.GetManifestResourceStream("experiments.json")!;
        return JsonSerializer.Deserialize<Defaults>(stream, Json.Options)!;
    }
}

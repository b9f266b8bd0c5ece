/*
 * Lets makers create, replace and change their designs, and lets apps look designs up by id. Both
 * ways of writing follow the same path: find the stored design, check that it is the caller's,
 * make a changed copy, and hand both to TakenDesigns.Replace. That needs the old state next to the
 * new one, to keep the old for those who took the design or show it in a post.
 */
using Dapper;
using Moxaris.Limits;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Media;
using Moxaris.LocalServices.People;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Wardrobe;

internal static class WearableRoutes
{
    private sealed class Creation
    {
        public string? BaseAssetName { get; init; }
        public string? WearableDefinition { get; init; }
        public string? CreatedBy { get; init; }
        public byte[]? Icon { get; init; }
        public string? FullAssetName { get; init; }
        public string? Category { get; init; }
        public bool? Thriftable { get; init; }
        public string? DisplayName { get; init; }
        public string[]? Tags { get; init; }
        public string? Description { get; init; }
    }

    /// <summary>
    /// Here Thriftable is a word, unlike in Creation: 'THRIFTABLE' means yes, any other text no,
    /// and null leaves it as it is.
    /// </summary>
    private sealed record Change(string? WearableId, string? DisplayName, string? Description, string? Thriftable);
    private sealed record Changes(Change[]? Wearables);

    public static void AddTo(Service main)
    {
        main.Post("/wearable", Needs.IdToken, Save);
        main.Patch("/wearable", Needs.IdToken, ChangeSeveral);
        main.Get("/wearable/{ids}", Needs.IdToken, call => Find(call, call.Ids("ids")));
        main.Get("/wearable/{fullAssetName}/thriftable", Needs.IdToken, call =>
        {
            var id = IdOf(call["fullAssetName"]);
            // A design that doesn't exist is refused, while one that exists but can't be taken by
            // this user gives false.
            if (!Find(call, [id]).Any()) throw Refusal.Unknown("wearable");
            return new { Message = Wearable.Query(call.Db, $"wearableId = @id and thriftable and {Reach.Designs}", new { id, call.Me }).Any() };
        });
    }

    private static IEnumerable<Wearable> Find(Call call, string[] ids)
    {
        // The ids go in as one JSON array, so their number doesn't change the SQL. The database
        // may return rows in any order; the dictionary brings back that of the ids. Unknown ids
        // are left out, and one that is asked for twice comes twice.
        var found = Wearable.Query(call.Db, "wearableId in (select value from json_each(@ids))", new { ids = Json.Write(ids) })
            .ToDictionary(wearable => wearable.WearableId!);
        return ids.Select(found.GetValueOrDefault).OfType<Wearable>().ToList();
    }

    /// <summary>
    /// Creates a design, or replaces it if it is there. Whoever sends it may decide on its id, which ends the full asset name. Replacing keeps the
    /// time of creation, and whatever is said about the design and isn't sent.
    /// </summary>
    private static Wearable Save(Call call)
    {
        var sent = call.Read<Creation>();
        if (sent.BaseAssetName is null || sent.WearableDefinition is null) throw Refusal.Unreadable("A wearable needs a template and a definition");
        if (sent.Tags?.Length > Most.DesignTags) throw Refusal.Unreadable($"A design has {Most.DesignTags} tags at most");
        call.Own(Wearable.PlainUserId(sent.CreatedBy));

        // Only an id in the form with hyphens is accepted, otherwise a new one is made. Writing
        // the parsed id out again gives small letters, so the same id in capitals finds the same
        // design.
        var id = Guid.TryParseExact(IdOf(sent.FullAssetName ?? ""), "D", out var decided) ? decided : Guid.NewGuid();
        var wearable = Find(call, [id.ToString()]).FirstOrDefault() ?? New(call, id.ToString());
        // The check above concerns only the creator that was sent; this one concerns the creator
        // of the design that is stored under the id.
        call.Own(wearable.CreatedBy);
        // Not everything that is missing is kept: without a category the old one is cleared, and
        // without Thriftable the design is no longer offered.
        var changed = wearable with
        {
            BaseAssetName = sent.BaseAssetName,
            WearableDefinition = sent.WearableDefinition,
            Category = sent.Category,
            DisplayName = sent.DisplayName ?? wearable.DisplayName,
            Description = sent.Description ?? wearable.Description,
            Tags = sent.Tags ?? wearable.Tags,
            Thriftable = sent.Thriftable ?? false,
            LastModified = call.Now,
        };
        // The icon goes into the copy, so 'wearable' keeps the old address and count for the
        // comparison in Replace. A new icon thereby counts as a change of the design.
        if (sent.Icon is { Length: > 0 }) SaveIcon(call, changed, sent.Icon);
        TakenDesigns.Replace(call, wearable, changed);
        // This has to follow Replace, which may copy the design's rows in names to the earlier
        // version and needs them as they were.
        Names.Read(call, changed.WearableId!);
        return changed;
    }

    /// <summary>
    /// Nothing is stored yet; the row appears when Replace stores the changed copy.
    /// </summary>
    private static Wearable New(Call call, string id) =>
        Names.IsUsed(call, id) ? throw new Refusal(409, "Something else has this id") : new() { WearableId = id, CreatedBy = call.Me, Created = call.Now };

    /// <summary>Every save gives the icon a new address, so that no cache shows the old one.</summary>
    private static void SaveIcon(Call call, Wearable wearable, byte[] icon)
    {
        MediaHeader.Check(new MemoryStream(icon), Most.ListedPixels);
        // The count goes up before the name is made: after 2 icons the next file ends in '-3.png'.
        // The file before it isn't overwritten, and an earlier version of the design still refers
        // to it.
        wearable.Icons++;
        var name = $"Wearables/{wearable.WearableId}-{wearable.Icons}.png";
        call.Backend.Media.Save(call.Backend.Media.Find(call.Me, name)!, icon);
        wearable.IconUrl = MediaFolder.AddressOf(call.Me, name);
    }

    private static object ChangeSeveral(Call call)
    {
        var changes = call.Read<Changes>().Wearables ?? throw Refusal.Unreadable("'wearables' is missing");
        foreach (var change in changes)
        {
            // Each change reads the design anew, so a second change to the same one builds on the
            // first instead of undoing it.
            var wearable = Find(call, [change.WearableId ?? ""]).FirstOrDefault() ?? throw Refusal.Unknown("wearable");
            call.Own(wearable.CreatedBy);
            TakenDesigns.Replace(call, wearable, wearable with
            {
                DisplayName = change.DisplayName ?? wearable.DisplayName,
                Description = change.Description ?? wearable.Description,
                Thriftable = change.Thriftable is null ? wearable.Thriftable : change.Thriftable == "THRIFTABLE",
                LastModified = call.Now,
            });
        }
        // A design that was changed several times is sent once, in its final state.
        return new { Wearables = Find(call, changes.Select(change => change.WearableId!).Distinct().ToArray()) };
    }

    /// <summary>
    /// Without any underscore, LastIndexOf gives -1 and the whole text is taken as the id.
    /// </summary>
    private static string IdOf(string fullAssetName) => fullAssetName[(fullAssetName.LastIndexOf('_') + 1)..];
}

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

    private sealed record Change(string? WearableId, string? DisplayName, string? Description, string? Thriftable);
    private sealed record Changes(Change[]? Wearables);

    public static void AddTo(Service main)
    {
        main.Post("/wearable", Needs.IdToken, Save);
        main.Patch("/wearable", Needs.IdToken, ChangeSeveral);
        main.Get("/wearable/{ids}", Needs.IdToken, call => Find(call, call.Ids("ids")));
        main.Get("/wearable/{fullAssetName}/thriftable", Needs.IdToken, call =>
        {
            var wearable = Find(call, [IdOf(call["fullAssetName"])]).FirstOrDefault() ?? throw Refusal.Unknown("wearable");
            return new { Message = wearable.Thriftable && Reach.Sees(call, wearable.CreatedBy!) };
        });
    }

    private static IEnumerable<Wearable> Find(Call call, string[] ids)
    {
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

        var id = Guid.TryParseExact(IdOf(sent.FullAssetName ?? ""), "D", out var decided) ? decided : Guid.NewGuid();
        var wearable = Find(call, [id.ToString()]).FirstOrDefault() ?? new() { WearableId = id.ToString(), CreatedBy = call.Me, Created = call.Now };
        call.Own(wearable.CreatedBy);
        if (wearable.WearableDefinition != sent.WearableDefinition) TakenDesigns.LeaveAsItIs(call, wearable);

        (wearable.BaseAssetName, wearable.WearableDefinition, wearable.Category) = (sent.BaseAssetName, sent.WearableDefinition, sent.Category);
        wearable.DisplayName = sent.DisplayName ?? wearable.DisplayName;
        wearable.Description = sent.Description ?? wearable.Description;
        wearable.Tags = sent.Tags ?? wearable.Tags;
        wearable.Thriftable = sent.Thriftable ?? false;
        wearable.LastModified = call.Now;
        if (sent.Icon is { Length: > 0 }) SaveIcon(call, wearable, sent.Icon);
        wearable.Store(call.Db);
        Names.Read(call, wearable.WearableId!);
        return wearable;
    }

    /// <summary>Every save gives the icon a new address, so that no cache shows the old one.</summary>
    private static void SaveIcon(Call call, Wearable wearable, byte[] icon)
    {
        MediaHeader.Check(new MemoryStream(icon), Most.ListedPixels);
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
            var wearable = Find(call, [change.WearableId ?? ""]).FirstOrDefault() ?? throw Refusal.Unknown("wearable");
            call.Own(wearable.CreatedBy);
            wearable.DisplayName = change.DisplayName ?? wearable.DisplayName;
            wearable.Description = change.Description ?? wearable.Description;
            wearable.Thriftable = change.Thriftable is null ? wearable.Thriftable : change.Thriftable == "THRIFTABLE";
            wearable.LastModified = call.Now;
            wearable.Store(call.Db);
        }
        return new { Wearables = Find(call, changes.Select(change => change.WearableId!).Distinct().ToArray()) };
    }

    private static string IdOf(string fullAssetName) => fullAssetName[(fullAssetName.LastIndexOf('_') + 1)..];
}

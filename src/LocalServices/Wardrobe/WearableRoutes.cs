using System.Text.RegularExpressions;
using Dapper;
using Moxaris.Limits;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Media;
using Moxaris.LocalServices.People;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Wardrobe;

internal static partial class WearableRoutes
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
    /// Creates a design, or replaces the one whose id ends the full asset name. Replacing keeps the id, the time of creation, and
    /// whatever is said about the design and isn't sent.
    /// </summary>
    private static Wearable Save(Call call)
    {
        var sent = call.Read<Creation>();
        if (sent.BaseAssetName is null || sent.WearableDefinition is null) throw Refusal.Unreadable("A wearable needs a template and a definition");
        if (sent.Tags?.Length > Most.DesignTags) throw Refusal.Unreadable($"A design has {Most.DesignTags} tags at most");
        call.Own(Wearable.PlainUserId(sent.CreatedBy));

        var id = string.IsNullOrEmpty(sent.FullAssetName) ? Guid.NewGuid().ToString() : IdOf(sent.FullAssetName);
        if (!PlainId().IsMatch(id)) throw Refusal.Unreadable("The full asset name does not end in an id");
        var old = Find(call, [id]).FirstOrDefault();
        if (old is not null) call.Own(old.CreatedBy);
        if (old is not null && old.WearableDefinition != sent.WearableDefinition) TakenDesigns.LeaveAsTheyAre(call, id);

        var wearable = new Wearable
        {
            WearableId = id,
            CreatedBy = call.Me,
            FullAssetName = string.IsNullOrEmpty(sent.FullAssetName) ? $"{sent.BaseAssetName.Replace('_', '-')}_{id}" : sent.FullAssetName,
            BaseAssetName = sent.BaseAssetName,
            Category = sent.Category,
            DisplayName = sent.DisplayName ?? old?.DisplayName,
            Description = sent.Description ?? old?.Description,
            Tags = sent.Tags ?? old?.Tags,
            WearableDefinition = sent.WearableDefinition,
            Thriftable = sent.Thriftable ?? false,
            IconUrl = old?.IconUrl,
            Icons = old?.Icons ?? 0,
            Created = old?.Created ?? call.Now,
            LastModified = call.Now,
        };
        if (sent.Icon is { Length: > 0 }) SaveIcon(call, wearable, sent.Icon);
        call.Db.Execute(
            """
            insert into wearables (wearableId, createdBy, fullAssetName, baseAssetName, category, displayName, description, tags,
              wearableDefinition, thriftable, iconUrl, icons, created, lastModified)
            values (@WearableId, @CreatedBy, @FullAssetName, @BaseAssetName, @Category, @DisplayName, @Description, @TagsJson,
              @WearableDefinition, @Thriftable, @IconUrl, @Icons, @Created, @LastModified)
            on conflict do update set fullAssetName = excluded.fullAssetName, baseAssetName = excluded.baseAssetName,
              category = excluded.category, displayName = excluded.displayName, description = excluded.description, tags = excluded.tags,
              wearableDefinition = excluded.wearableDefinition, thriftable = excluded.thriftable, iconUrl = excluded.iconUrl,
              icons = excluded.icons, lastModified = excluded.lastModified
            """, wearable);
        return wearable;
    }

    /// <summary>Every save gives the icon a new address, so that no cache shows the old one.</summary>
    private static void SaveIcon(Call call, Wearable wearable, byte[] icon)
    {
        MediaHeader.Check(new MemoryStream(icon), Most.ListedPixels);
        Leftovers.Note(call, wearable.IconUrl);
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
            var old = Find(call, [change.WearableId ?? ""]).FirstOrDefault() ?? throw Refusal.Unknown("wearable");
            call.Own(old.CreatedBy);
            call.Db.Execute(
                """
                update wearables set displayName = coalesce(@DisplayName, displayName), description = coalesce(@Description, description),
                  thriftable = coalesce(@thriftable, thriftable), lastModified = @now where wearableId = @WearableId
                """,
                new
                {
                    change.WearableId,
                    change.DisplayName,
                    change.Description,
                    thriftable = change.Thriftable is null ? (bool?)null : change.Thriftable == "THRIFTABLE",
                    now = call.Now,
                });
        }
        return new { Wearables = Find(call, changes.Select(change => change.WearableId!).Distinct().ToArray()) };
    }

    private static string IdOf(string fullAssetName) => fullAssetName[(fullAssetName.LastIndexOf('_') + 1)..];

    [GeneratedRegex("^[A-Za-z0-9-]{1,64}$")]
    private static partial Regex PlainId();
}

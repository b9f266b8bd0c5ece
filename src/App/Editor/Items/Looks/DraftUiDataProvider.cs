/*
 * Lists the user's drafts and loads the picture of each one asked for by its url.
 * FindLocalLookThumbnail stands apart from that path: it only works out where the disk cache would
 * keep a picture and whether the file exists.
 */
using Moxaris.Assets;
using Moxaris.Looks;
using Moxaris.MetadataProviders.Base;
using Moxaris.Services.Model;
using Moxaris.UiDataProviders.Base;

namespace Moxaris.UiDataProviders.Drafts;

/// <summary>A look that isn't published yet.</summary>
public sealed class DraftUiData(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<Sprite> thumbnail)
    : SpriteUiData(displayName, assetId, isNftAsset, isEditable, thumbnail);

/// <summary>The user's drafts, what changed last first.</summary>
public sealed class DraftUiDataProvider(ILooksService looks, ImageLoader images) : RecordUiDataProvider<LookData, DraftUiData>
{
    protected override string[] FixedCategories => [All];

    /// <summary>The copy of a look's picture on this device, or nothing.</summary>
    public static string FindLocalLookThumbnail(string url)
    {
        var address = url.Split('?', '#')[0];
        var path = address.IndexOf("/Looks", StringComparison.Ordinal);
        if (path < 0) return "";
        try
        {
            // "x/Looks/7.png?v=2" has lost its query above, "/Looks" is found at 1, and the text
            // from 2 on, "Looks/7.png", is the path in the cache.
            var copy = DiskCache.PathOf(address[(path + 1)..]);
            return File.Exists(copy) ? copy : "";
        }
        catch (ArgumentException exception)
        {
            // Reported, then answered like a missing copy, so callers need only test for empty
            // text.
            CrashReporter.LogHandledException(exception);
            return "";
        }
    }

    protected override async Task<List<LookData>> ListAsync()
    {
        var drafts = await looks.GetAllLooksAsync(Look.StatusEnum.Draft);
        // Asked after the call, so that an answer given while the service is out of reach isn't
        // taken for the user's real list.
        if (looks.IsOutOfReach) throw new LookServiceException("Nobody says which drafts there are.");
        return [.. drafts.OrderByDescending(look => look.LastModified)];
    }

    protected override string? IdOf(LookData look) => look.Id;

    /// <summary>
    /// A draft whose picture is missing still gives an item.
    /// </summary>
    protected override async Task<DraftUiData?> LoadAsync(string id, LookData look) =>
        new(id, id, isNftAsset: false, isEditable: false, await images.LoadItemPictureAsync(look.ThumbnailUrl));
}

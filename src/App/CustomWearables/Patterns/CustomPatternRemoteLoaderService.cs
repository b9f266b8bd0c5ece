/*
 * Keeps each of the user's patterns as a record in the cloud save and a picture in object storage.
 * Saving uploads the picture first and then writes a record with its address. Loading goes from
 * that address to a downloaded file and then to a texture. For deleted patterns and those of other
 * users there is no record to read, so the address is built from user id and pattern id. Changes
 * to a known id run through one shared queue, and most failures inside are reported and come back
 * as null, false or an empty reference.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Assets;
using Moxaris.Components.Api.CloudSave;
using Moxaris.CustomWearables.Model;
using Moxaris.Engine.Assets;

namespace Moxaris.Components.Avatars.Context;

/// <summary>Keeps them in the cloud: the record among the user's own things, the picture in object storage.</summary>
public sealed class CustomPatternRemoteLoaderService(
    IMoxarisS3Service s3Service, ICloudFeatureSaveService<Pattern> patternCloudSave, ImageLoader imageLoader,
    IAccountService account) : ICustomPatternService
{
    // A save that came after the deletion would bring the pattern back.
    private readonly ChangesInOrder changes = new();

    // The ids of new patterns whose storing nobody has confirmed, by their pictures: another try is the same pattern.
    private readonly ConditionalWeakTable<Texture, string> unanswered = [];

    public Task InitializeAsync() => GetAllCustomPatternIdsAsync();

    /// <summary>What the catalogues hold never waits for the cloud.</summary>
    public async Task<bool> DoesCustomPatternExistAsync(string? patternId) =>
        !string.IsNullOrEmpty(patternId) && AssetCatalogs.Find(patternId).Count == 0 && await patternCloudSave.ExistsAsync(patternId);

    /// <summary>
    /// The owner is the second of the four parts of an id, so an id of any other shape gives null,
    /// just as the user's own ids do.
    /// </summary>
    public async Task<string?> DoesCustomPatternFromOtherUser(string patternId) =>
        CustomPatternNameFactory.GetUserIdFromCustomPatternId(patternId) is { } owner && owner != await account.GetUserId() ? owner : null;

    public Task<int> GetCustomPatternsCountAsync() => patternCloudSave.GetCountAsync();

    public Task<List<string>> GetAllCustomPatternIdsAsync() => patternCloudSave.GetIdsAsync();

    /// <summary>
    /// An empty id or one from the catalogues ends at the existence check, so its record is never
    /// requested.
    /// </summary>
    public Task<Pattern?> LoadCustomPatternAsync(string customPatternId) => Reported.OrDefault(async () =>
        await DoesCustomPatternExistAsync(customPatternId) ? await patternCloudSave.GetByIdAsync(customPatternId) : null);

    public Task<Ref<Texture>> LoadCustomPatternTextureAsync(string customPatternId) => Reported.OrDefault(async () =>
        await LoadCustomPatternAsync(customPatternId) is { TextureRemoteUrl: { } address } ? await Load(address, customPatternId) : default);

    /// <summary>
    /// The record went with the deletion, so the address is made anew from the signed-in user.
    /// Without a user id, or with an id that isn't a custom pattern's, the result is empty.
    /// </summary>
    public Task<Ref<Texture>> LoadDeletedPatternTextureAsync(string customPatternId) => Reported.OrDefault(async () =>
        CustomPatternNameFactory.IsId(customPatternId) && await account.GetUserId() is { Length: > 0 } me
            ? await Load(AddressOf(me, customPatternId), customPatternId) : default);

    public async Task<Ref<Texture>> LoadCustomPatternTextureAsync(string userId, string customPatternId)
    {
        // Own patterns are refused here: their address stands in the record, which the overload
        // without a user id reads.
        if (userId != await account.GetUserId()) return await Load(AddressOf(userId, customPatternId), customPatternId);
        CrashReporter.LogError("[CustomPatternRemoteLoaderService] invalid call, use LoadCustomPatternTextureAsync instead");
        return default;
    }

    /// <summary>
    /// Without an id there is nothing to queue behind, as Save gives such a pattern an id of its
    /// own.
    /// </summary>
    public Task<string?> CreateOrUpdateCustomPatternAsync(Texture newPattern, Pattern? pattern, string? customPatternId) =>
        string.IsNullOrEmpty(customPatternId) ? Save(newPattern, pattern, customPatternId)
            : changes.Run(customPatternId, () => Save(newPattern, pattern, customPatternId));

    public Task<bool> DeletePatternAsync(string customPatternId) => changes.Run(customPatternId, () => Delete(customPatternId));

    public async Task DeleteAllPatternsAsync() => await Task.WhenAll((await GetAllCustomPatternIdsAsync()).Select(DeletePatternAsync));

    private async Task<string?> Save(Texture newPattern, Pattern? pattern, string? customPatternId)
    {
        // An empty id counts as new. So does an id that the cloud doesn't know, and it is then
        // created under that same id, which the migration relies on.
        var isUpdate = await DoesCustomPatternExistAsync(customPatternId);
        if (customPatternId is not { Length: > 0 } id)
        {
            if (CustomPatternNameFactory.CreateNewName(await account.GetUserId()) is not { } name) return null;
            // GetValue returns the name already noted for this texture, if there is one, and drops
            // the fresh one. A second try after a failed write thus uploads under the same name.
            id = unanswered.GetValue(newPattern, _ => name);
        }
        return await Reported.OrDefault(async () =>
        {
            // With no address the save ends here, before a record could point to a missing
            // picture.
            var address = await s3Service.UploadObject($"Patterns/{PatternFiles.NameOf(id)}", await PatternFiles.EncodeAsync(newPattern));
            if (string.IsNullOrEmpty(address)) return null;
            pattern ??= new();
            (pattern.TextureId, pattern.TextureRemoteUrl) = (id, address);
            // Null from the store means not stored. The noted id stays in that case, ready for the
            // next try.
            if (await (isUpdate ? patternCloudSave.UpdateAsync(pattern) : patternCloudSave.CreateAsync(pattern)) == null) return null;
            unanswered.Remove(newPattern);
            return id;
        });
    }

    private Task<bool> Delete(string customPatternId) => Reported.OrDefault(async () =>
    {
        // The exception stays inside Reported.OrDefault, so callers get false for an unknown
        // pattern. The record has to be read before its deletion, because the address is needed
        // afterwards.
        var pattern = await LoadCustomPatternAsync(customPatternId) ?? throw new KeyNotFoundException($"There is no pattern {customPatternId}.");
        if (!await patternCloudSave.DeleteAsync(customPatternId)) return false;
        s3Service.DeleteObject(pattern.TextureRemoteUrl ?? "");
        return true;
    });

    /// <summary>
    /// This has to match the name used for the upload: id "a" is stored as Patterns/a.jpg and must
    /// be found under the same ending.
    /// </summary>
    private static string AddressOf(string userId, string id) =>
        $"https://{AppSettings.ImageHost}/users/{Uri.EscapeDataString(userId)}/Patterns/{Uri.EscapeDataString(id)}.jpg";

    private async Task<Ref<Texture>> Load(string address, string id)
    {
        var copy = await s3Service.DownloadObject(address, PatternFiles.NameOf(id));
        return copy.wasDownloaded ? await imageLoader.LoadPrintAsync(copy.downloadedFilePath!, PatternFiles.Size) : default;
    }
}

/// <summary>
/// Rules for picture files that saving and loading share. A single pixel whose top byte is below
/// 0xFF, such as 0xFEFFFFFF, makes EncodeAsync choose PNG, while a picture without any becomes a
/// JPEG.
/// </summary>
internal static class PatternFiles
{
    /// <summary>Pixels along a side.</summary>
    public const int Size = 512;

    /// <summary>Others find it by its name, which is the same for both kinds. Whoever opens it sees which one it is.</summary>
    public static Task<byte[]> EncodeAsync(Texture picture) =>
        MemoryMarshal.Cast<byte, uint>(picture.Pixels).ContainsAnyExceptInRange(0xFF000000, uint.MaxValue)
            ? ImageCodec.EncodePngAsync(picture) : ImageCodec.EncodeJpegAsync(picture);

    /// <exception cref="ArgumentException">Ids come with other people's designs; one that leads to another folder is none.</exception>
    public static string NameOf(string id) =>
        IsName(id) ? id + ".jpg" : throw new ArgumentException($"\"{id}\" is no id of a pattern.");

    /// <summary>
    /// "a.b" passes, while "a..b" and "a/b" don't. Projected pictures are checked with it too.
    /// </summary>
    public static bool IsName(string id) => !id.Contains("..", StringComparison.Ordinal) && id.IndexOfAny(['/', '\\', ':', '\0']) < 0;
}

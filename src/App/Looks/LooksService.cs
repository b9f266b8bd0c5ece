using Moxaris.Accounts;
using Moxaris.Assets;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Services.Api;
using Moxaris.Services.Model;
using Moxaris.Social;

namespace Moxaris.Looks;

/// <summary>
/// The user's saved looks with their pictures and videos. What fails is reported, and gives an empty look, an empty list or
/// false. A look that comes back without the address of a medium that was given could not store that medium.
/// </summary>
public interface ILooksService
{
    /// <summary>The looks couldn't be had when they were last asked for, so that what looks empty may not be.</summary>
    bool IsOutOfReach { get; }

    /// <summary>Reads all looks anew.</summary>
    Task Initialize();

    Task<LookData> GetLastModifiedLook();

    Task<LookData> GetLastCreatedLook();

    Task<LookData> GetLookForIdAsync(string id);

    /// <summary>Asks anew, and unlike all others it throws when there is no answer.</summary>
    Task<bool> IsLookStoredAsync(string id);

    /// <summary>The newest draft that looks like it, if there is one. Asks anew and throws in the same way.</summary>
    Task<LookData> FindDraftAsync(LookData look);

    Task<int> GetAllLooksCountAsync(Look.StatusEnum? status = null);

    Task<List<LookData>> GetAllLooksAsync(Look.StatusEnum? status = null);

    /// <summary>All of them if they are known, else the first that come: the newest ones, as soon as there are any.</summary>
    Task<List<LookData>> GetNewestLooksAsync(Look.StatusEnum status);

    /// <summary>Why the latest look wasn't stored, when the back end said so.</summary>
    Exception? Refusal { get; }

    /// <summary>The look loses a medium that isn't given.</summary>
    Task<LookData> UpdateLookAsync(LookData updatedData, byte[]? thumbnail, byte[]? videoClip);

    /// <inheritdoc cref="UpdateLookAsync(LookData, byte[], byte[])"/>
    Task<LookData> UpdateLookAsync(LookData updatedData, string? thumbnailLocalPath = null, string? videoClipLocalPath = null);

    Task<LookData> CreateLookAsync(LookData newData, byte[]? thumbnail, byte[]? videoClip);

    Task<LookData> CreateLookAsync(LookData newData, string? thumbnailLocalPath = null, string? videoClipLocalPath = null);

    Task<bool> DeleteLookAsync(string id);

    void ClearCache();
}

/// <summary>Keeps them on the back end, or on this device for those who have no account.</summary>
public sealed class LooksService : ILooksService
{
    private const string LocalStorageKey = "LooksDataLocal";

    private readonly IDataRepository<LookData> source;
    private readonly MemoryCachedDataRepository<LookData> dataRepository;
    private readonly IMoxarisS3Service s3Service;
    private readonly bool isLocal;

    /// <exception cref="LookServiceException">Looks on the back end need both services.</exception>
    public LooksService(IAccountService? accountService, IMoxarisS3Service? s3Service, bool isLocal)
    {
        this.isLocal = isLocal;
        if (isLocal)
        {
            this.s3Service = s3Service ?? new MoxarisLocalS3Service();
            source = new LocalDiskDataRepository<LookData>(LocalStorageKey, look => look.Id);
            dataRepository = new(source, look => look.Id);
            return;
        }
        if (accountService == null) throw new LookServiceException("Can't pass a null account service for non local looks service");
        this.s3Service = s3Service ?? throw new LookServiceException("Can't pass a null s3 service for non local looks service");
        source = new LooksApiDataRepository(accountService, new LookApi(new SocialApiConfiguration(accountService)));
        dataRepository = new(source, look => look.Id);
        accountService.UserChanged += ClearCache;
    }

    public bool IsOutOfReach => dataRepository.IsOutOfReach;

    public Exception? Refusal => (source as LooksApiDataRepository)?.Refusal;

    /// <summary>Starts to store a medium under a path, and gives its address.</summary>
    private delegate Task<string> Upload(string storagePath);

    public static string GetThumbnailUploadPath(string? lookId) => $"Looks/{lookId}/thumbnail/{lookId}.png";

    public static string GetVideoUploadPath(string? lookId) => $"Looks/{lookId}/video/{lookId}.mp4";

    public async Task Initialize()
    {
        ClearCache();
        await dataRepository.GetAllAsync();
    }

    public async Task<LookData> GetLastModifiedLook() => (await dataRepository.GetAllAsync()).OrderByDescending(look => look.LastModified).FirstOrDefault();

    public async Task<LookData> GetLastCreatedLook() => (await dataRepository.GetAllAsync()).OrderByDescending(look => look.CreatedAt).FirstOrDefault();

    public Task<LookData> GetLookForIdAsync(string id) => dataRepository.GetByIdAsync(id);

    public async Task<bool> IsLookStoredAsync(string id) =>
        source is LooksApiDataRepository looks ? await looks.IsStoredAsync(id) : (await source.GetIdsAsync()).Contains(id);

    public async Task<LookData> FindDraftAsync(LookData look) =>
        (await source.GetAllAsync()).Find(draft => draft.Status == Look.StatusEnum.Draft && draft.LooksLike(look));

    public async Task<int> GetAllLooksCountAsync(Look.StatusEnum? status = null) => (await GetAllLooksAsync(status)).Count;

    public async Task<List<LookData>> GetAllLooksAsync(Look.StatusEnum? status = null)
    {
        var looks = await dataRepository.GetAllAsync();
        if (status != null) looks.RemoveAll(look => look.Status != status);
        return looks;
    }

    public async Task<List<LookData>> GetNewestLooksAsync(Look.StatusEnum status)
    {
        var all = GetAllLooksAsync(status);
        while (!all.IsCompleted)
        {
            await Waits.NextFrame();
            if (source is LooksApiDataRepository { Arrived: var arrived }
                && arrived.Where(look => look.Status == status).ToList() is { Count: > 0 } newest) return newest;
        }
        return await all;
    }

    public Task<LookData> UpdateLookAsync(LookData updatedData, byte[]? thumbnail, byte[]? videoClip) =>
        UploadLooksMediaAndUpdateLook(updatedData, Of(thumbnail), Of(videoClip));

    public Task<LookData> UpdateLookAsync(LookData updatedData, string? thumbnailLocalPath, string? videoClipLocalPath) =>
        UploadLooksMediaAndUpdateLook(updatedData, Of(thumbnailLocalPath), Of(videoClipLocalPath));

    public Task<LookData> CreateLookAsync(LookData newData, byte[]? thumbnail, byte[]? videoClip) => Create(newData, Of(thumbnail), Of(videoClip));

    public Task<LookData> CreateLookAsync(LookData newData, string? thumbnailLocalPath, string? videoClipLocalPath) =>
        Create(newData, Of(thumbnailLocalPath), Of(videoClipLocalPath));

    public async Task<bool> DeleteLookAsync(string id)
    {
        // The back end clears up by itself.
        var local = isLocal ? await dataRepository.GetByIdAsync(id) : default;
        if (!await dataRepository.DeleteAsync(id)) return false;
        foreach (var medium in new[] { local.ThumbnailUrl, local.VideoUrl }) if (!string.IsNullOrEmpty(medium)) s3Service.DeleteObject(medium);
        return true;
    }

    public void ClearCache()
    {
        (source as LooksApiDataRepository)?.Forget();
        dataRepository.ClearCache();
    }

    /// <summary>An id for a look on this device.</summary>
    public async Task<string> GenerateValidGuid()
    {
        var taken = await dataRepository.GetIdsAsync();
        string id;
        do id = Guid.NewGuid().ToString();
        while (taken.Contains(id));
        return id;
    }

    private Upload? Of(byte[]? medium) => medium is { Length: > 0 } ? path => s3Service.UploadObject(path, medium) : null;

    private Upload? Of(string? localPath) => string.IsNullOrEmpty(localPath) ? null : path => s3Service.UploadObject(path, localPath);

    /// <summary>The media lie under the look's id, which the back end gives it; so it is there before them.</summary>
    private async Task<LookData> Create(LookData look, Upload? thumbnail, Upload? video)
    {
        if (isLocal) look = await WithId(look);
        var created = await dataRepository.CreateAsync(look with { ThumbnailUrl = "", VideoUrl = "" });
        if (created.Id == null || (thumbnail == null && video == null)) return created;
        var complete = await UploadLooksMediaAndUpdateLook(created, thumbnail, video);
        return complete.Id == null ? created : complete;
    }

    private async Task<LookData> UploadLooksMediaAndUpdateLook(LookData look, Upload? thumbnail, Upload? video)
    {
        if (isLocal) look = await WithId(look);
        var id = look.Id ?? "";
        var addresses = await Task.WhenAll(
            thumbnail?.Invoke(GetThumbnailUploadPath(id)) ?? Task.FromResult(""), video?.Invoke(GetVideoUploadPath(id)) ?? Task.FromResult(""));
        var (lostThumbnail, lostVideo) = (thumbnail != null && addresses[0] == "", video != null && addresses[1] == "");
        // What couldn't be replaced stays stored: a published look without its video would vanish from all feeds. While nobody
        // can tell what that is, nothing changes.
        var before = lostThumbnail || lostVideo ? await dataRepository.GetByIdAsync(id) : look;
        if (before.Id == null) return default;
        var stored = await dataRepository.UpdateAsync(look with
        {
            ThumbnailUrl = lostThumbnail ? before.ThumbnailUrl : addresses[0], VideoUrl = lostVideo ? before.VideoUrl : addresses[1],
        });
        return stored with { ThumbnailUrl = lostThumbnail ? "" : stored.ThumbnailUrl, VideoUrl = lostVideo ? "" : stored.VideoUrl };
    }

    private async Task<LookData> WithId(LookData look) => string.IsNullOrEmpty(look.Id) ? look with { Id = await GenerateValidGuid() } : look;
}

/// <summary>For those who are signed in.</summary>
[AutoResolve(17)]
public sealed class LooksServicesInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register<LooksService>().As<ILooksService>().WithParameter(false);
        builder.Register<UnsavedLook>();
    }
}

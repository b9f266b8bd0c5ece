using System.Collections.Concurrent;
using Moxaris.Accounts;
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Services.Model;
using Moxaris.Social;
using Newtonsoft.Json;
using Document = Moxaris.CustomWearables.Model.Wearable;

namespace Moxaris.Closet;

/// <summary>Clothes that people designed. Reads that fail throw.</summary>
public interface IWearableService
{
    /// <summary>
    /// Saves a design, and puts it into the closet. Whoever may have to try again decides on the id of something new, and gives it each time: so
    /// there is one, also after a lost answer.
    /// </summary>
    /// <returns>Its id. Null when it isn't saved, or isn't in the closet.</returns>
    Task<string?> CreateWearableAsync(Document wearable, byte[] icon, string? wearableId, bool isThriftable);

    /// <summary>Null when there is none.</summary>
    Task<Wearable?> GetWearableByIdAsync(string id);

    Task<List<Wearable>> GetWearablesByIdsAsync(List<string> ids);

    /// <summary>What is in the closet now.</summary>
    Task<List<Wearable>> GetAllOwnedWearablesAsync();

    Task<List<string>> GetAllOwnedWearableIds();

    void ClearCache();

    /// <summary>What a user lets others take.</summary>
    Task<WearableThriftList?> GetThriftableWearbles(string userId);
}

public sealed class WearableService : IWearableService
{
    private const int MostIdsInARequest = 50;
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(30);

    private readonly IClosetService closetService;
    private readonly IAccountService accountService;
    private readonly IWearableApi wearableApi;
    private readonly IWearableApi thriftingWearableApi;
    private readonly ConcurrentDictionary<string, Wearable> known = [];
    private readonly UnfinishedSaves unfinished = new();
    private readonly ChangesInOrder saves = new();
    private Task finishing = Task.CompletedTask;

    /// <param name="wearableApi">Designs are kept by the main back end.</param>
    public WearableService(IClosetService closetService, IAccountService accountService, IWearableApi? wearableApi = null)
    {
        (this.closetService, this.accountService, this.wearableApi) = (closetService, accountService, wearableApi ?? new WearableApi());
        thriftingWearableApi = new WearableApi(new SocialApiConfiguration(accountService));
        accountService.UserChanged += ClearCache;
    }

    public static string GetCategoryFromId(string id) => id.Split('-')[0];

    public async Task<string?> CreateWearableAsync(Document wearable, byte[] icon, string? wearableId, bool isThriftable)
    {
        var entry = new UnfinishedSaves.Entry(
            await accountService.GetUserId(), wearable.TemplateId, wearableId, JsonConvert.SerializeObject(wearable), icon, isThriftable);
        var file = unfinished.Keep(entry);
        try
        {
            return await Save(entry);
        }
        finally
        {
            // Somebody else may have signed in. Then it goes on when its own user is back.
            if (await accountService.GetUserId() == entry.UserId) CrashReporter.Guard(() => unfinished.Finish(file));
            else unfinished.Left[file] = entry;
        }
    }

    public async Task<Wearable?> GetWearableByIdAsync(string id) => (await GetWearablesByIdsAsync([id])).FirstOrDefault();

    public Task<List<Wearable>> GetWearablesByIdsAsync(List<string> ids) => BesideFrames.Run(ids.Count, () => FindAsync(ids));

    public async Task<List<Wearable>> GetAllOwnedWearablesAsync() => await GetWearablesByIdsAsync(await GetAllOwnedWearableIds());

    public async Task<List<string>> GetAllOwnedWearableIds()
    {
        if (unfinished.Left.Count > 0)
        {
            if (finishing.IsCompleted) finishing = CrashReporter.GuardAsync(FinishSaves);
            await finishing;
        }
        return [.. (await closetService.GetClosetItems())!.Wearables!.Select(item => item.WearableId).OfType<string>()];
    }

    public void ClearCache() => known.Clear();

    public Task<WearableThriftList?> GetThriftableWearbles(string userId) => thriftingWearableApi.GetWearablesAsync(userId);

    private async Task<List<Wearable>> FindAsync(List<string> ids)
    {
        foreach (var page in ids.Where(id => !known.ContainsKey(id)).Distinct().Chunk(MostIdsInARequest))
            foreach (var found in await wearableApi.GetWearablesByIdAsync([.. page]) ?? []) known[found.WearableId!] = found;
        return [.. ids.Select(known.GetValueOrDefault).OfType<Wearable>()];
    }

    /// <summary>The end of the program may have come before or after a design was stored.</summary>
    private async Task FinishSaves()
    {
        var user = await accountService.GetUserId();
        foreach (var (file, save) in unfinished.Left.Where(left => left.Value.UserId == user).ToArray())
        {
            try
            {
                if (await Save(save) != null) unfinished.Finish(file);
            }
            catch (Exception exception) when (ApiException.ReasonIn(exception) != null)
            {
                // It would be refused each time, while the others wait behind it. The next start tries again.
                CrashReporter.LogHandledException(exception);
                unfinished.Left.Remove(file);
            }
        }
    }

    private async Task<string?> Save(UnfinishedSaves.Entry entry)
    {
        var userId = await accountService.GetUserId();
        var content = new WearableCreate(fullAssetName: $"{entry.TemplateId.Replace('_', '-')}_{entry.WearableId}", baseAssetName: entry.TemplateId,
            category: GetCategoryFromId(entry.TemplateId), icon: entry.Icon, wearableDefinition: entry.Definition, createdBy: userId,
            thriftable: entry.IsThriftable);
        // Of two saves of one design, the later stays.
        var saving = saves.Run(entry.WearableId, () => LostAnswer.Replace<Wearable?>(() => wearableApi.CreateWearableAsync(content), async () =>
            (await wearableApi.GetWearablesByIdAsync([entry.WearableId!]))?.Find(stored => stored.WearableDefinition == entry.Definition)));
        // Whoever signed in meanwhile has another closet.
        if (await Task.WhenAny(saving, Task.Delay(patience)) != saving || await saving is not { WearableId: { } stored } saved
            || await accountService.GetUserId() != userId) return null;
        known[stored] = saved;
        Engine.Log.Info($"Saved the asset = {stored}");
        return await CrashReporter.GuardAsync(() => closetService.AddWearableToCloset(stored, saved.FullAssetName)) ? stored : null;
    }
}

[AutoResolve(20)]
public sealed class WearableServiceInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder) => builder.Register<WearableService>().As<IWearableService>();
}

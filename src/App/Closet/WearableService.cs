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
    /// <summary>Saves a design, anew or under the id that it has, and puts it into the closet.</summary>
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
    private readonly List<Homeless> homeless = [];
    private readonly UnfinishedSaves unfinished = new();
    private readonly ChangesInOrder saves = new();
    private Task finishing = Task.CompletedTask;

    /// <param name="wearableApi">Designs are kept by the main back end.</param>
    public WearableService(IClosetService closetService, IAccountService accountService, IWearableApi? wearableApi = null)
    {
        (this.closetService, this.accountService, this.wearableApi) = (closetService, accountService, wearableApi ?? new WearableApi());
        thriftingWearableApi = new WearableApi(new SocialApiConfiguration(accountService));
        accountService.UserChanged += () =>
        {
            ClearCache();
            homeless.Clear();
        };
    }

    /// <summary>A new design that is stored, and perhaps in no closet. The next save of it goes on with its id.</summary>
    private sealed record Homeless(object Design, string Definition, string Id);

    public static string GetCategoryFromId(string id) => id.Split('-')[0];

    public async Task<string?> CreateWearableAsync(Document wearable, byte[] icon, string? wearableId, bool isThriftable)
    {
        var entry = new UnfinishedSaves.Entry(
            await accountService.GetUserId(), wearable.TemplateId, wearableId, JsonConvert.SerializeObject(wearable), icon, isThriftable);
        var file = unfinished.Keep(entry);
        try
        {
            return await Save(entry, wearable);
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
        return await ListAsync();
    }

    public void ClearCache() => known.Clear();

    public Task<WearableThriftList?> GetThriftableWearbles(string userId) => thriftingWearableApi.GetWearablesAsync(userId);

    private async Task<List<Wearable>> FindAsync(List<string> ids)
    {
        foreach (var page in ids.Where(id => !known.ContainsKey(id)).Distinct().Chunk(MostIdsInARequest))
            foreach (var found in await wearableApi.GetWearablesByIdAsync([.. page]) ?? []) known[found.WearableId!] = found;
        return [.. ids.Select(known.GetValueOrDefault).OfType<Wearable>()];
    }

    private async Task<List<string>> ListAsync() => [.. (await closetService.GetClosetItems())!.Wearables!.Select(item => item.WearableId).OfType<string>()];

    /// <summary>The end of the program may have come before or after a design was stored. It is in the closet once then.</summary>
    private async Task FinishSaves()
    {
        var user = await accountService.GetUserId();
        foreach (var (file, save) in unfinished.Left.Where(left => left.Value.UserId == user).ToArray())
        {
            var stored = await GetWearablesByIdsAsync(await ListAsync());
            try
            {
                if (stored.Exists(known => known.WearableDefinition == save.Definition)
                    || await Save(save, save) != null)
                    unfinished.Finish(file);
            }
            catch (Exception exception) when (ApiException.ReasonIn(exception) != null)
            {
                // It would be refused each time, while the others wait behind it. The next start tries again.
                CrashReporter.LogHandledException(exception);
                unfinished.Left.Remove(file);
            }
        }
    }

    /// <param name="design">By which the next try knows it.</param>
    private async Task<string?> Save(UnfinishedSaves.Entry entry, object design)
    {
        var userId = await accountService.GetUserId();
        var content = new WearableCreate(baseAssetName: entry.TemplateId, category: GetCategoryFromId(entry.TemplateId),
            icon: entry.Icon, wearableDefinition: entry.Definition, createdBy: userId, thriftable: entry.IsThriftable);
        var former = homeless.Find(one => one.Design == design || one.Definition == entry.Definition);
        var id = string.IsNullOrEmpty(entry.WearableId) ? former?.Id : entry.WearableId;
        var saving = id == null ? wearableApi.CreateWearableAsync(content) : Replace(id, content);
        // Whoever signed in meanwhile has another closet.
        if (await Task.WhenAny(saving, Task.Delay(patience)) != saving || await saving is not { WearableId: { } stored } saved
            || await accountService.GetUserId() != userId) return null;
        known[stored] = saved;
        Engine.Log.Info($"{(string.IsNullOrEmpty(entry.WearableId) ? "Created" : "Updated")} the asset = {stored}");
        if (id == null) homeless.Add(new(design, entry.Definition, stored));
        if (!await CrashReporter.GuardAsync(() => closetService.AddWearableToCloset(stored, saved.FullAssetName))) return null;
        homeless.RemoveAll(one => one.Id == stored);
        return stored;
    }

    /// <summary>Of two saves of one design, the later stays.</summary>
    private Task<Wearable?> Replace(string wearableId, WearableCreate content) => saves.Run(wearableId, () =>
    {
        content.FullAssetName = $"{content.BaseAssetName.Replace('_', '-')}_{wearableId}";
        return wearableApi.CreateWearableAsync(content);
    });
}

public sealed class WearableServiceInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder) => builder.Register<WearableService>().As<IWearableService>();
}

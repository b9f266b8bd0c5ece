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
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    private readonly IClosetService closetService;
    private readonly IAccountService accountService;
    private readonly IWearableApi wearableApi;
    private readonly IWearableApi thriftingWearableApi;
    private readonly ConcurrentDictionary<string, Wearable> known = [];
    private readonly List<LateSave> lateSaves = [];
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

    /// <summary>A save whose answer hadn't come when its caller gave up.</summary>
    private sealed record LateSave(Document Document, string Json, Task<string?> Id);

    public static string GetCategoryFromId(string id) => id.Split('-')[0];

    public async Task<string?> CreateWearableAsync(Document wearable, byte[] icon, string? wearableId, bool isThriftable)
    {
        var json = JsonConvert.SerializeObject(wearable);
        if (string.IsNullOrEmpty(wearableId) && lateSaves.Find(save => save.Document == wearable || save.Json == json) is { } late)
        {
            // The design may be there already. A second save of it changes that one.
            if (!await InTime(late.Id)) return null;
            wearableId = await late.Id;
            if (wearableId != null && late.Json == json) return wearableId;
        }
        var entry = new UnfinishedSaves.Entry(await accountService.GetUserId(), wearable.TemplateId, wearableId, json, icon, isThriftable);
        var file = unfinished.Keep(entry);
        try
        {
            var saving = SaveInOrder(wearable.TemplateId, wearableId, json, icon, isThriftable);
            if (await InTime(saving)) return await saving;
            Remember(new(wearable, json, saving));
            return null;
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

    private static async Task<bool> InTime(Task task) => await Task.WhenAny(task, Task.Delay(Patience)) == task;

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
                    || await SaveInOrder(save.TemplateId, save.WearableId, save.Definition, save.Icon, save.IsThriftable) != null)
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

    /// <summary>Of two saves of one design, the later stays.</summary>
    private Task<string?> SaveInOrder(string templateId, string? wearableId, string json, byte[] icon, bool isThriftable) =>
        string.IsNullOrEmpty(wearableId) ? Save(templateId, wearableId, json, icon, isThriftable)
            : saves.Run(wearableId, () => Save(templateId, wearableId, json, icon, isThriftable));

    private async Task<string?> Save(string templateId, string? wearableId, string json, byte[] icon, bool isThriftable)
    {
        var (isNew, userId) = (string.IsNullOrEmpty(wearableId), await accountService.GetUserId());
        var saved = await wearableApi.CreateWearableAsync(new(
            fullAssetName: isNew ? null : $"{templateId.Replace('_', '-')}_{wearableId}", baseAssetName: templateId, category: GetCategoryFromId(templateId),
            icon: icon, wearableDefinition: json, createdBy: userId, thriftable: isThriftable));
        // Whoever signed in meanwhile has another closet.
        if (saved?.WearableId == null || await accountService.GetUserId() != userId) return null;
        known[saved.WearableId] = saved;
        Engine.Log.Info($"{(isNew ? "Created" : "Updated")} the asset = {saved.WearableId}");
        return await Deposit(saved) || await Deposit(saved) ? saved.WearableId : null;
    }

    private async Task<bool> Deposit(Wearable wearable)
    {
        try
        {
            await closetService.AddWearableToCloset(wearable.WearableId, wearable.FullAssetName);
            return true;
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return false;
        }
    }

    private void Remember(LateSave late)
    {
        lateSaves.Add(late);
        Finish().Forget();

        async Task Finish()
        {
            try
            {
                await late.Id;
            }
            finally
            {
                // Whoever waits for it goes first.
                await Waits.NextFrame();
                lateSaves.Remove(late);
            }
        }
    }
}

public sealed class WearableServiceInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder) => builder.Register<WearableService>().As<IWearableService>();
}

using Moxaris.Accounts;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Services.Model;
using Moxaris.Social;

namespace Moxaris.Looks;

public class LookServiceException : Exception
{
    public LookServiceException() { }

    public LookServiceException(string message) : base(message) { }

    public LookServiceException(string message, Exception? inner) : base(message, inner) { }
}

/// <summary>
/// The signed-in user's looks on the back end. Reads that fail throw. A write that fails is reported, and gives the empty
/// look or false.
/// </summary>
public sealed class LooksApiDataRepository(IAccountService accountService, ILookApi lookApi) : IDataRepository<LookData>
{
    private readonly ChangesInOrder changes = new();
    private Task<List<LookData>>? fetching;

    /// <summary>What the latest reading of all looks has brought until now: the newest come first.</summary>
    public IReadOnlyList<LookData> Arrived { get; private set; } = [];

    /// <summary>Why the latest look wasn't stored, when the back end said so.</summary>
    public ApiException? Refusal { get; private set; }

    public async Task<int> GetCountAsync() => (await GetAllAsync()).Count;

    public async Task<List<string>> GetIdsAsync() => [.. (await GetAllAsync()).Select(look => look.Id!)];

    /// <summary>Callers that come while it reads share the reading, also when it fails.</summary>
    public async Task<List<LookData>> GetAllAsync()
    {
        var running = fetching ??= FetchAll();
        try
        {
            return await running;
        }
        finally
        {
            if (fetching == running) fetching = null;
        }
    }

    public async Task<LookData> GetByIdAsync(string recordId) => (LookData)(await lookApi.GetLooksByIdAsync([recordId]))!.Looks[0];

    public async Task<bool> IsStoredAsync(string id) => (await lookApi.GetLooksByIdAsync([id]))!.Looks.Count > 0;

    public Task<LookData> CreateAsync(LookData data) => Write(async () => (LookData)(await lookApi.CreateLookAsync(data.ToLookCreate()))!);

    public Task<List<LookData>?> BatchCreateAsync(List<LookData> data) =>
        Reported.OrDefault<List<LookData>>(async () => [.. await Task.WhenAll(data.Select(CreateAsync))]);

    public Task<LookData> UpdateAsync(LookData data) =>
        Write(() => changes.Run(data.Id, () => LostAnswer.Replace(
            async () => (LookData)(await lookApi.UpdateLookByIdAsync(data.ToLookUpdate(), data.Id))!,
            async () => await GetByIdAsync(data.Id!) is var stored && stored.ToLookUpdate().Equals(data.ToLookUpdate()) ? stored : default)));

    public Task<List<LookData>?> BatchUpdateAsync(List<LookData> data) =>
        Reported.OrDefault<List<LookData>>(async () => [.. await Task.WhenAll(data.Select(UpdateAsync))]);

    public Task<bool> DeleteAsync(string id) => Reported.OrDefault(() => changes.Delete(id, () => LostAnswer.Replace(async () =>
    {
        await lookApi.DeleteLookByIdAsync(id);
        return true;
    }, async () => !await IsStoredAsync(id))));

    /// <summary>False when any of them is still there.</summary>
    public Task<bool> BatchDeleteAsync(List<string> ids) =>
        Reported.OrDefault(async () => (await Task.WhenAll(ids.Select(DeleteAsync))).All(deleted => deleted));

    public Task<bool> DeleteAllAsync() => Reported.OrDefault(async () => await BatchDeleteAsync(await GetIdsAsync()));

    /// <summary>Whoever asks from now on gets none of those that are still on their way, as another user does.</summary>
    public void Forget() => (fetching, Arrived) = (null, []);

    private Task<LookData> Write(Func<Task<LookData>> request) => Reported.OrDefault(async () =>
    {
        Refusal = null;
        try
        {
            return await request();
        }
        catch (ApiException exception)
        {
            Refusal = exception;
            throw;
        }
    });

    private async Task<List<LookData>> FetchAll()
    {
        var looks = new List<LookData>();
        Arrived = looks;
        var userId = await accountService.GetSignedInUserId();
        var seen = new HashSet<string>();
        string? cursor = null;
        do
        {
            var page = (await lookApi.GetLooksByAsync(userId, cursor))!;
            looks.AddRange((page.Looks ?? []).Select(look => (LookData)look));
            cursor = page.NextCursor;
        }
        while (!string.IsNullOrEmpty(cursor) && seen.Add(cursor));
        return looks;
    }
}

using Moxaris.Accounts;
using Moxaris.Api.Web;
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Looks;

/// <summary>
/// Makes looks on the back end, each once. No answer doesn't mean that nothing was stored, so it asks whether the look is there, all
/// within one limit of time. When nobody says it until then, the next try with the same content begins with that question.
/// </summary>
public sealed class LookCreation(IAccountService accountService, ILookApi lookApi, TimeSpan patience)
{
    /// <summary>Clocks differ by less.</summary>
    private const decimal SecondsOfDoubt = 60;

    private readonly Dictionary<LookData, Try> unsettled = [];

    // Another look may have the same content.
    private readonly HashSet<string> made = [];

    /// <param name="Look">May still come.</param>
    /// <param name="Begun">When it was tried first, in seconds since 1970.</param>
    private sealed record Try(Task<LookData> Look, decimal Begun);

    /// <exception cref="Exception">It was refused, or nobody answered in time.</exception>
    public async Task<LookData> Create(LookData data)
    {
        unsettled.Remove(data, out var former);
        var begun = former?.Begun ?? DateTimeOffset.UtcNow.ToUnixTimeSeconds();
        var making = Make(data, former);
        try
        {
            var look = await making.WaitAsync(patience, Http.Clock);
            made.Add(look.Id!);
            return look;
        }
        catch (Exception exception) when (exception is TimeoutException || HasNoAnswer(exception))
        {
            unsettled[data] = new(making, begun);
            throw;
        }
    }

    private static bool HasNoAnswer(Exception? exception) => exception is ApiException { ErrorCode: 0 };

    private async Task<LookData> Make(LookData data, Try? former)
    {
        if (former != null)
        {
            await former.Look.Settled();
            if (former.Look.IsCompletedSuccessfully) return former.Look.Result;
            if (await Find(data, former.Begun) is { } late) return late;
        }
        var begun = DateTimeOffset.UtcNow.ToUnixTimeSeconds();
        var request = lookApi.CreateLookAsync(data.ToLookCreate());
        // The other half of the time is for the question.
        var isSilent = await Task.WhenAny(request, Task.Delay(patience / 2, Http.Clock)) != request;
        if ((isSilent || HasNoAnswer(request.Exception?.InnerException)) && await Find(data, begun) is { } stored) return stored;
        return (LookData)(await request)!;
    }

    /// <summary>Looks for one with that content among the newest.</summary>
    private async Task<LookData?> Find(LookData data, decimal begun)
    {
        var newest = (await lookApi.GetLooksByAsync(await accountService.GetUserId()))?.Looks ?? [];
        var found = newest
            .Where(look => look.Created >= begun - SecondsOfDoubt && !made.Contains(look.LookId!) && look.AvatarDefinition == data.AvatarDefinition
                && look.SceneId == (data.SceneId ?? "") && look.AnimationId == (data.AnimationId ?? "")).MaxBy(look => look.Created);
        return found == null ? null : (LookData)found;
    }
}

using System.Net;
using Moxaris.Services.Client;

namespace Moxaris.Utils;

/// <summary>Changes of one thing reach the back end one after another, so that the last wish is the one that stays.</summary>
public sealed class ChangesInOrder
{
    private readonly Dictionary<string, Task> last = [];

    /// <summary>Ends when those that were asked for until now are over, however they turned out.</summary>
    public Task Answered => Task.WhenAll(last.Values);

    /// <param name="thing">Changes of different things don't wait for each other.</param>
    public async Task<T> Run<T>(string? thing, Func<Task<T>> change)
    {
        var key = thing ?? "";
        var before = last.GetValueOrDefault(key);
        var done = new TaskCompletionSource();
        last[key] = done.Task;
        try
        {
            if (before != null) await before;
            return await change();
        }
        finally
        {
            if (last[key] == done.Task) last.Remove(key);
            done.SetResult();
        }
    }

    /// <summary>What is gone already counts as deleted.</summary>
    public Task<bool> Delete(string? thing, Func<Task<bool>> delete) => Run(thing, async () =>
    {
        try
        {
            return await delete();
        }
        catch (ApiException exception) when (exception.ErrorCode == (int)HttpStatusCode.NotFound)
        {
            return true;
        }
    });
}

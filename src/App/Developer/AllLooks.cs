using Moxaris.Accounts;
using Moxaris.Looks;

namespace Moxaris.Developer;

/// <summary>Deletes all that the user ever saved, and so all posts: looks take theirs along.</summary>
internal static class AllLooks
{
    /// <summary>So many at a time: a thousand requests in one frame would halt it.</summary>
    private const int Portion = 25;

    /// <returns>What to tell about it.</returns>
    /// <exception cref="MenuException">Some are still there.</exception>
    public static async Task<string> Delete()
    {
        // Requests would wait for somebody.
        if (ServiceManager.TryGet<AccountService>()?.DidCompleteOnUserSignedIn != true) throw new MenuException("Nobody is signed in.");
        var looks = ServiceManager.Need<ILooksService>();
        await looks.Initialize();
        var all = await looks.GetAllLooksAsync();
        // Without an answer the list looks empty, too; this question fails then.
        if (all.Count == 0) await looks.IsLookStoredAsync("any");
        var left = 0;
        foreach (var portion in all.Chunk(Portion))
            left += (await Task.WhenAll(portion.Select(look => looks.DeleteLookAsync(look.Id!)))).Count(isGone => !isGone);
        return left == 0 ? "All posts and looks are gone." : throw new MenuException($"{left} looks could not be deleted.");
    }
}

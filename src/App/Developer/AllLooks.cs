using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Components.Social.Model;
using Moxaris.Looks;
using Moxaris.Social;

namespace Moxaris.Developer;

/// <summary>Deletes all that the user ever posted and saved.</summary>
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
        var (posts, looks) = (await DeletePosts(), await DeleteLooks());
        if (posts == null) throw new MenuException($"Nobody can tell which posts there are. {looks} looks could not be deleted.");
        return posts + looks == 0 ? "All posts and looks are gone." : throw new MenuException($"{posts} posts and {looks} looks could not be deleted.");
    }

    /// <returns>How many are left, or null when nobody can tell.</returns>
    private static async Task<int?> DeletePosts()
    {
        try
        {
            var (feed, user) = (ServiceManager.Need<IFeedService>(), await ServiceManager.Need<IAccountService>().GetUserId());
            while (true)
            {
                // Always the first page: what was on it before is gone.
                var (page, _) = await Read(feed, user, null);
                if (page.Count == 0) return 0;
                if (!(await Task.WhenAll(page.Select(post => feed.DeleteFeedAsync(post.FeedId)))).Contains(true)) return await Count(feed, user);
            }
        }
        catch (Exception exception)
        {
            CrashReporter.LogError("[Delete Feed]: Exception occured while deleting all feeds, unblocking");
            CrashReporter.LogHandledException(exception);
            return null;
        }
    }

    /// <returns>How many are left.</returns>
    private static async Task<int> DeleteLooks()
    {
        var looks = ServiceManager.Need<ILooksService>();
        await looks.Initialize();
        var all = await looks.GetAllLooksAsync();
        // Without an answer the list looks empty, too; this question fails then.
        if (all.Count == 0) await looks.IsLookStoredAsync("any");
        var left = 0;
        foreach (var portion in all.Chunk(Portion))
            left += (await Task.WhenAll(portion.Select(look => looks.DeleteLookAsync(look.Id!)))).Count(isGone => !isGone);
        return left;
    }

    private static async Task<int> Count(IFeedService feed, string? user)
    {
        var (count, cursor) = (0, (string?)null);
        do
        {
            (var page, cursor) = await Read(feed, user, cursor);
            count += page.Count;
        } while (!string.IsNullOrEmpty(cursor));
        return count;
    }

    private static async Task<(List<FeedData> Page, string? Next)> Read(IFeedService feed, string? user, string? cursor)
    {
        var (page, next) = await feed.GetUserFeedsAsync(user, Portion, cursor);
        return (page ?? throw new InvalidOperationException("The posts could not be read."), next);
    }
}

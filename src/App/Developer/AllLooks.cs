using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Looks;

namespace Moxaris.Developer;

/// <summary>Deletes all that the user ever posted and saved.</summary>
internal static class AllLooks
{
    /// <summary>So many at a time: a thousand requests in one frame would halt it.</summary>
    private const int Portion = 25;

    /// <returns>What to tell about it.</returns>
    public static async Task<string> Delete()
    {
        var postsLeft = await DeletePosts();
        var looks = ServiceManager.Get<ILooksService>()!;
        await looks.Initialize();
        var looksLeft = 0;
        foreach (var portion in (await looks.GetAllLooksAsync()).Chunk(Portion))
            looksLeft += (await Task.WhenAll(portion.Select(look => looks.DeleteLookAsync(look.Id!)))).Count(isGone => !isGone);
        if (postsLeft + looksLeft > 0) throw new MenuException($"{postsLeft} posts and {looksLeft} looks could not be deleted.");
        return "All posts and looks are gone.";
    }

    private static async Task<int> DeletePosts()
    {
        var (feed, user) = (MoxarisSceneContext.Context.FeedService!, await AccountServiceProvider.Instance!.GetUserId());
        while (true)
        {
            // Always the first page: what was on it before is gone.
            if ((await feed.GetUserFeedsAsync(user, Portion, null)).Feeds is not { } page) throw new MenuException("Nobody can tell which looks there are.");
            if (page.Count == 0) return 0;
            if (!(await Task.WhenAll(page.Select(post => feed.DeleteFeedAsync(post.FeedId)))).Contains(true)) return await Count(feed, user);
        }
    }

    private static async Task<int> Count(Social.IFeedService feed, string? user)
    {
        var (count, cursor) = (0, (string?)null);
        do
        {
            (var page, cursor) = await feed.GetUserFeedsAsync(user, Portion, cursor);
            count += page?.Count ?? 0;
        } while (!string.IsNullOrEmpty(cursor));
        return count;
    }
}

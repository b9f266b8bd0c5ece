/*
 * Starts the services with the repository's built content and checks what the main test user sees:
 * a varied feed with readable media, drafts, a closet, custom features, activity and leaderboards.
 * The tests sign in with the same phone number and read through the app's clients, or through a
 * plain request where the raw answer is easier to count. Numbers here describe the seed, so a
 * change to the content may need a change to them.
 */
using Moxaris.Services.Api;
using Moxaris.Services.Model;

namespace Moxaris.LocalServices.Tests;

/// <summary>What the main test user finds after a fresh start with the built content.</summary>
public sealed class FreshStartTests : ServicesTest
{
    protected override string Seed => "full";

    /// <summary>
    /// Climbs from the folder of the test binaries until one contains `content/seed`, so the depth
    /// of the build output doesn't matter. If there is none up to the root, the parent becomes null
    /// and `Path.Combine` throws.
    /// </summary>
    protected override string Content
    {
        get
        {
            var folder = AppContext.BaseDirectory;
            while (!Directory.Exists(Path.Combine(folder, "content", "seed"))) folder = Path.GetDirectoryName(folder)!;
            return Path.Combine(folder, "content");
        }
    }

    [Fact]
    public async Task TheFeedIsFullOfLooksOfManyPeople()
    {
        var main = await SignIn("+17715558300");
        var posts = new List<Services.Model.Feed>();
        // Reads the feed ten posts at a time, handing each page's cursor to the next request,
        // until a page comes back without one. With 30 posts or more, this also tests paging.
        for (string? cursor = null; posts.Count == 0 || !string.IsNullOrEmpty(cursor);)
        {
            var page = (await new FeedApi(main.Social).GetFeedsAsync("recent", 10, cursor))!;
            posts.AddRange(page.Data!);
            cursor = page.NextCursor;
        }
        Assert.InRange(posts.Count, 30, 100);
        Assert.Equal(3, posts.Count(post => post.CreatorId == main.UserId));
        Assert.InRange(posts.Select(post => post.CreatorId).Distinct().Count(), 6, posts.Count);
        // Compares each post with its neighbour: a, b, c gives the pairs (a, b) and (b, c). No
        // person may have two posts in a row.
        Assert.DoesNotContain(posts.SkipLast(1).Zip(posts.Skip(1)), pair => pair.First.CreatorId == pair.Second.CreatorId);
        // Times are in seconds since 1970, and none may lie in the future.
        Assert.All(posts, post => Assert.InRange(post.Look!.Created!.Value, 1678305731, DateTimeOffset.UtcNow.ToUnixTimeSeconds()));
        Assert.Contains(posts, post => post.LikedByUser == true);
        Assert.Contains(posts, post => post.TaggedByUser!.Count > 0);
        Assert.Contains(posts, post => post.Thriftables!.Count > 0);
        foreach (var look in posts.Select(post => post.Look!))
        {
            // The first four bytes are compared for the picture, and the four from byte 4 on for
            // the video. `unchecked` is needed because the constant is larger than an `int` can
            // hold as a positive number.
            Assert.Equal(unchecked((int)0x89504E47), await Start(look.Thumbnail!, 0));
            Assert.Equal(0x66747970, await Start(look.VideoClip!, 4));
        }
    }

    [Fact]
    public async Task EverythingThatTheMainUserCanHaveIsThere()
    {
        var main = await SignIn("+17715558300");
        var drafts = (await new LookApi(main.Social).GetLooksByAsync(status: "draft"))!.Looks!;
        // False sorts before true, so this asks for exactly two drafts, one with a thumbnail and
        // one without.
        Assert.Equal([false, true], drafts.Select(look => string.IsNullOrEmpty(look.Thumbnail)).Order());

        var closet = (await new ClosetApi(main.Social).GetClosetAsync(main.UserId))!;
        // After `Distinct` both values must be left: the closet holds things that the user made
        // and things by others.
        Assert.Equal([false, true], closet.Wearables!.Select(item => item.CreatedBy == main.UserId).Distinct().Order());
        Assert.Contains(closet.Nfts!, item => item.NftId == "REWARD");
        var own = await Send("GET", $"{Main}/gameFeature?userId={main.UserId}", token: main.Id);
        // Counts the features by type and sorts the pairs by name, which makes the order of the
        // answer irrelevant. The seed gives eight in all.
        Assert.Equal([("UgcCustomHair", 2), ("UgcCustomPatterns", 1), ("UgcCustomSkin", 2), ("UgcStyles", 3)],
            own.Json.AsArray().CountBy(feature => $"{feature!["gameFeatureType"]}").Select(entry => (entry.Key, entry.Value)).Order());
        var avatar = Assert.Single((await new AvatarApi(main.Main).GetAvatarsAsync(main.UserId))!).Definition!;
        // Of the two hairs and two skins, the avatar wears one each. Its definition must mention
        // their ids, and none of a pattern or style.
        Assert.Equal(["UgcCustomHair", "UgcCustomSkin"],
            own.Json.AsArray().Where(feature => avatar.Contains($"{feature!["gameFeatureId"]}", StringComparison.Ordinal))
                .Select(feature => $"{feature!["gameFeatureType"]}").Order());

        var activity = (await new UserV2Api(main.Social).GetUserActivtyV2Async(main.UserId, 0, 9_999_999_999, 1000))!.Activity!;
        // Counts the different classes among the entries, so each of six kinds of activity must
        // occur at least once.
        Assert.Equal(6, activity.Select(item => item!.GetType()).Distinct().Count());
        Assert.NotEmpty((await new SocialUserApi(main.Social).GetUserActivtyAsync(main.UserId, 0, 9_999_999_999, 25))!.Activity!);
    }

    [Theory]
    [InlineData("bold", 12, true), InlineData("sleek", 4, true), InlineData("retro", 5, false)]
    public async Task LeaderboardsAreLongShortAndOfOthers(string tag, int length, bool hasMain)
    {
        var main = await SignIn("+17715558300");
        var board = (await new LeaderboardApi(main.Social).GetLeaderboardAsync(tag))!;
        // Length and membership are compared together: "retro" has five entries, and the main user
        // must not be among them.
        Assert.Equal((length, hasMain), (board.Leaderboard!.Count, board.Leaderboard.Exists(entry => entry.UserId == main.UserId)));
    }

    [Fact]
    public Task AResetTakesLessThanASecond() => ResetQuickly();

    /// <summary>Four bytes of a stored file, which tell its kind.</summary>
    private static async Task<int> Start(string address, int at)
    {
        // Stored addresses lack the scheme, so it is added here. The file must have at least four
        // bytes from `at` on, or the read throws.
        var bytes = await Client.GetByteArrayAsync("https://" + address);
        return System.Buffers.Binary.BinaryPrimitives.ReadInt32BigEndian(bytes.AsSpan(at));
    }
}

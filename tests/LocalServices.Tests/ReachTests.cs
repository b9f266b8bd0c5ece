/*
 * Checks who can see and do what, from the view of a stranger and of somebody whom the maker has
 * blocked. The first test sets up one maker with shown and hidden things, then sends each request
 * in a table as both accounts and compares the outcome with the table. The second test covers
 * requests that people aim at themselves. The helpers create things as the maker, so that field
 * has to be set before they are called.
 */
using Moxaris.Services.Api;
using Moxaris.Services.Model;

namespace Moxaris.LocalServices.Tests;

/// <summary>What people see of each other, and what they can do to each other.</summary>
public sealed class ReachTests : ServicesTest
{
    /// <summary>
    /// Signed in at the start of each test. The helpers that make things use its id and tokens.
    /// </summary>
    private Account maker = null!;

    [Fact]
    public async Task NobodyReachesWhatIsNotMeantForThem()
    {
        maker = await SignIn("+12025550101", "Mira");
        var (blocked, stranger) = (await SignIn("+12025550102", "Noor"), await SignIn("+12025550103", "Orla"));
        // Pairs that differ in one property only: the avatar's status, and whether the design is
        // thriftable. So an outcome that differs comes from that property.
        var (shown, hidden, offered, kept) = (await MakeAvatar("visible"), await MakeAvatar("hidden"), await MakeDesign(true), await MakeDesign(false));
        // Only the first look is posted. The draft is expected to be out of reach even by its
        // exact id.
        var (look, draft) = (await MakeLook(), await MakeLook());
        var post = (await new FeedApi(maker.Social).CreateFeedAsync(new FeedCreate(look)))!.FeedId;
        await new FollowApi(maker.Social).FollowUserAsync(stranger.UserId);
        // This follow has to come before the block. It gives the maker a follower whose name must
        // be missing from the activity below.
        await new FollowApi(blocked.Social).FollowUserAsync(maker.UserId);
        await new SocialUserApi(maker.Social).BlockUserAsync(blocked.UserId, "BLOCK");

        // What has to stand in the answer, and whether it does for a stranger. For who is blocked it never does.
        var routes = new (string Method, string Address, object? Body, string Answer, bool IsReached)[]
        {
            ("POST", $"{Social}/follow/{maker.UserId}", null, "", true),
            ("POST", $"{Social}/feed/{post}/like", null, "", true),
            ("GET", $"{Social}/feed/{post}/like", null, "", true),
            ("POST", $"{Social}/feed/{post}/tag?tagType=bold", null, "", true),
            ("POST", $"{Social}/feed/{post}/tag?tagType=You%20are%20ugly", null, "", false),
            ("GET", $"{Social}/leaderboard?tagType=bold", null, maker.UserId, true),
            ("GET", $"{Social}/feed?type=recent", null, post!, true),
            ("GET", $"{Social}/feed/user/{maker.UserId}", null, post!, true),
            ("GET", $"{Social}/follow?userId={maker.UserId}", null, stranger.UserId, true),
            ("GET", $"{Social}/look?userId={maker.UserId}", null, look, true),
            ("GET", $"{Social}/look/{look}", null, look, true),
            ("GET", $"{Social}/look/{draft}", null, draft, false),
            ("GET", $"{Social}/wearable/thrift?userId={maker.UserId}", null, offered, true),
            ("GET", $"{Social}/wearable/thrift?userId={maker.UserId}", null, kept, false),
            ("PATCH", $"{Social}/user/ME/closet", Deposit(offered), "", true),
            ("PATCH", $"{Social}/user/ME/closet", Deposit(kept), "", false),
            ("GET", $"{Main}/avatar?userId={maker.UserId}", null, shown, true),
            ("GET", $"{Main}/avatar?userId={maker.UserId}", null, hidden, false),
            ("GET", $"{Main}/avatar/{hidden}", null, hidden, false),
        };
        // The rows share one state and run in order. The stranger's bold tag, for example, is sent
        // before the leaderboard for bold is read.
        foreach (var (method, address, body, wanted, isReached) in routes)
        {
            async Task<bool> Reaches(Account by)
            {
                // ME stands for the id of whoever sends, and it is replaced wherever it occurs, so
                // no other part of an address may contain it in capitals.
                var answer = await Send(method, address.Replace("ME", by.UserId), body, address.StartsWith(Main, StringComparison.Ordinal) ? by.Id : by.Access);
                // Both a refusal and a list that leaves the thing out count as not reached.
                return answer.Status == 200 && answer.Text.Contains(wanted);
            }
            // Method and address stand on both sides only so that a failure names its row. The
            // stranger's request goes first, then that of the blocked one.
            Assert.Equal((method, address, isReached, false), (method, address, await Reaches(stranger), await Reaches(blocked)));
        }
        var activity = (await Send("GET", $"{Social}/v2/user/{maker.UserId}/activity", token: maker.Access)).Text;
        Assert.Contains("Orla", activity);
        Assert.DoesNotContain("Noor", activity);
        // A profile that can't be read comes back as null within the data.
        async Task<bool> Reads(Account by, object who) => (await Graph(by, "GetUserProfile", who))["data"]!["getUserProfile"] != null;
        // Looking up by name must not get round what looking up by id refuses.
        Assert.Equal((false, false), (await Reads(blocked, new { sub = maker.UserId }), await Reads(blocked, new { prefUsername = "Mira" })));
        // Whoever can't see the other any more can still be unblocked.
        Assert.True(await Reads(maker, new { sub = blocked.UserId }));
        await new SocialUserApi(maker.Social).BlockUserAsync(blocked.UserId, "UNBLOCK");
        // The same like was refused in the table while the block stood.
        Assert.Equal(200, (await Send("POST", $"{Social}/feed/{post}/like", token: blocked.Access)).Status);
    }

    /// <summary>
    /// Both the social host and the helpdesk have to answer 400 when the one who acts is also the
    /// target.
    /// </summary>
    [Fact]
    public async Task NobodyFollowsBlocksOrReportsThemself()
    {
        maker = await SignIn("+12025550101", "Mira");
        foreach (var address in new[] { $"follow/{maker.UserId}", $"user/{maker.UserId}/block?type=BLOCK" })
            Assert.Equal(400, (await Send("POST", $"{Social}/{address}", token: maker.Access)).Status);
        var report = new { properties = new { subject = "User profile report", reporterid = maker.UserId, creatorid = maker.UserId } };
        Assert.Equal(400, (await Send("POST", "https://help.moxaris.test/crm/v3/objects/tickets", report, Options.HelpdeskToken)).Status);
    }

    /// <summary>
    /// Shapes the body of a closet update. The maker and those who try to take a design send the
    /// same one.
    /// </summary>
    private static object Deposit(string id) => new { closetUpdates = new[] { new { op = "deposit", item = new { wearables = new { wearableId = id } } } } };

    private async Task<string> MakeAvatar(string status) =>
        (await Send("POST", $"{Main}/avatar", new { userId = maker.UserId, status, definition = "{}" }, maker.Id)).Json["avatarId"]!.ToString();

    private async Task<string> MakeLook() =>
        (await new LookApi(maker.Social).CreateLookAsync(new LookCreate("", "", "scene", "{}", "t.png", "v.mp4")))!.LookId!;

    /// <summary>
    /// The design also goes into its maker's closet. The status is checked here, so that a failed
    /// setup isn't mistaken for a design that can't be reached.
    /// </summary>
    private async Task<string> MakeDesign(bool thriftable)
    {
        var sent = new { baseAssetName = "tee", wearableDefinition = "{}", createdBy = maker.UserId, thriftable };
        var id = (await Send("POST", $"{Main}/wearable", sent, maker.Id)).Json["wearableId"]!.ToString();
        Assert.Equal(200, (await Send("PATCH", $"{Social}/user/{maker.UserId}/closet", Deposit(id), maker.Access)).Status);
        return id;
    }
}

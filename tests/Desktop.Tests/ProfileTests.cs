/*
 * Drives the whole app as the signed-in test user and compares what the screens show with what the
 * services hold. Each test runs through Signed, which replays the start of a journey and hands
 * over a Driver; Do then sends it command lines, and Wait steps the app until a task has ended.
 * The app's time moves on with these steps, so a test must not block on a task that needs them.
 * Trouble comes from LateServices, which delays answers, and from commands that spoil requests or
 * switch the services off.
 */
using System.Globalization;
using Moxaris.Accounts;
using Moxaris.Api.Web;
using Moxaris.Apps;
using Moxaris.Components.DI;
using Moxaris.Desktop.Drive;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Looks;
using Moxaris.Screens;
using Moxaris.Social;
using Moxaris.Social.SocialUtils;
using Moxaris.Stage;
using Moxaris.Thrifting;
using Moxaris.UI;
using Moxaris.Utils;
using static Moxaris.Api.Graph.ConsumerTypes;

namespace Moxaris.Desktop.Tests;

/// <summary>People are who the screen says, and have written what it says, while answers come late or not at all.</summary>
public sealed class ProfileTests(StageFixture stage) : IClassFixture<StageFixture>
{
    /// <summary>
    /// The seed repeats the same choices in each run; the delays in LateServices come from another
    /// source and differ.
    /// </summary>
    private readonly Random random = new(24);

    /// <summary>A few, or as many as somebody asks for.</summary>
    private static readonly int rounds = Setting.Read("ROUNDS", 8);

    private static UserProfileScreen Profile => ServiceManager.Need<IScreenService>().GetScreen<UserProfileScreen>()!;

    [Fact]
    public void A_profile_that_was_reached_quickly_belongs_to_one_person() => Signed(driver =>
    {
        var looking = MoxarisSceneContext.Context.HomeFeed.Provider.GetFeedElements(0, 100, getNewestFeedsForTheFirstPage: false, FeedTypes.Recent);
        Wait(driver, looking);
        UserInfo[] people = [.. looking.Result.Select(post => new UserInfo(post.FeedData!.CreatorPreferredUsername, post.FeedData.CreatorId)).Distinct()];
        // With few people, jumps would often lead back to the same profile and prove little.
        Assert.True(people.Length > 3);
        var late = new LateServices(Http.Handler);
        Http.Handler = late;
        var followed = 0;
        for (var i = 0; i < rounds; i++)
        {
            var person = people[random.Next(people.Length)];
            // Cases 3 and 4 both go straight to a profile, so that happens in two of five rounds.
            // Nothing waits for it to load, so the next jump may come while answers for the last
            // are still out.
            switch (random.Next(5))
            {
                case 0: Do(driver, "link quillapp://follow/params?userid=" + person.UserId); break;
                case 1: Tap(driver, "Top/Back"); break;
                case 2: Tap(driver, "Looks/Cell"); break;
                default: UserProfileTransitioner.GoToUserProfile(person.Username, person.UserId).Forget(); break;
            }
            // Up to two seconds, as long as an answer may take, so the checks meet profiles that
            // are empty, half filled or complete.
            Do(driver, FormattableString.Invariant($"step {random.NextSingle() * 2}"));
            if (ServiceManager.Need<IScreenService>().CurrentScreenId != ScreenName.UserProfileScreen) continue;
            var shown = Profile.Page.UsernameText.Content;
            // The name on the screen decides whose profile it is, and the rest must agree with it.
            // Single throws when that name isn't one of the people from the feed.
            var id = people.Single(known => "@" + known.Username == shown).UserId;
            // Passes on an empty list, as the looks may still be on their way.
            Assert.All(Profile.Page.Looks.Items, post => Assert.Equal(id, post.CreatorId));
            Assert.All(Profile.Page.Designs.Items, design => Assert.Equal(id, Thrifts.WithoutPrefix(design.CreatorId)));
            // Forgets the presses of earlier rounds, so that what is recorded below belongs to
            // this one.
            late.Follows.Clear();
            // A link may lead on before the button is pressed.
            if ((!Tap(driver, "Follow") && !Tap(driver, "Unfollow")) || Profile.Page.UsernameText.Content != shown) continue;
            // Longer than the longest delay of two seconds, so the answer to the press can arrive
            // before the next round.
            Do(driver, "step 2.1");
            followed += late.Follows.Count;
            Assert.All(late.Follows, address => Assert.EndsWith("/" + id, address));
        }
        // Without a single press that reached the services, the check of the addresses would have
        // passed on nothing.
        Assert.NotEqual(0, followed);
    });

    [Fact]
    public void A_profile_is_as_it_was_or_as_it_was_typed() => Signed(driver =>
    {
        var outcomes = new HashSet<bool>();
        Fault[] faults = [Fault.Vanishes, Fault.Fails, Fault.Breaks, Fault.Hangs];
        // Two rounds by default. With fewer than 8 set there is one at most, and the count of
        // outcomes at the end fails.
        for (var i = 0; i < rounds / 4; i++)
        {
            // The stored profile is read before anything is spoiled. Even rounds spoil before the
            // screen opens and odd ones just before saving; after 16 rounds this turns round.
            var (before, isSpoiledFirst) = (Stored(driver), i % 2 == i / 16 % 2);
            // The request number changes each round and the fault every four, so 16 rounds go
            // through all pairs but the one that round 1 gives up for having no services. Round 6,
            // for example, is request 3 with Fails.
            var spoil = i == 1 ? "services off" : $"request {i % 4 + 1} {faults[i / 4 % faults.Length]}";
            if (isSpoiledFirst) Do(driver, spoil);
            Do(driver, "open AccountScreen", "step 0.3", "tap Panel/Bio");
            // The number at the end makes the words of each round new, so a bio from an earlier
            // round can't pass for this one. Accents and the emoji take more than one byte each in
            // UTF-8.
            var words = new string('é', random.Next(1, 140)) + " 🦊" + i;
            Do(driver, "key Control+A", "type " + words, "step 1");
            if (!isSpoiledFirst) Do(driver, spoil);
            Do(driver, "tap Panel/Save", "step 0.3", "gone Busy", "step 1.5");
            // What the app tells the user is the claim that the stored profile is then held to.
            var isSaved = ScreenReader.TextOf(ScreenReader.Find("Toast")!).Contains("Profile saved.", StringComparison.Ordinal);
            outcomes.Add(isSaved);
            // The services must be back before the profile is read again.
            Do(driver, "services on", "open SettingsScreen");
            // What couldn't be saved is asked for.
            if (ScreenReader.Find("DiscardProfile/Panel/Ok") != null) Do(driver, "tap DiscardProfile/Panel/Ok", "wait SettingsScreen");
            var after = Stored(driver);
            Assert.Equal(isSaved ? words : before.bio, after.bio);
            // Saving the bio must leave the other fields alone, whether it worked or not.
            Assert.Equal((before.prefUsername, before.firstname, before.lastname, before.instagram),
                (after.prefUsername, after.firstname, after.lastname, after.instagram));
        }
        // Both a saved and a failed round must have occurred, or one half of the promise went
        // untested.
        Assert.Equal(2, outcomes.Count);
    });

    [Fact]
    public void A_new_profile_picture_takes_the_place_of_the_former_one() => Signed(driver =>
    {
        Do(driver, "tap NavBar/MyProfile", "wait MyProfileScreen", "tap Looks/Cell", "wait SelectedFeedLookWithTagsScreen", "gone Loading/Spinner", "step 1");
        // Asked for once and used before and after the upload, so the picture has to change under
        // the same address.
        var address = ServiceManager.Need<IAccountService>().GetMyProfileIconURL();
        Wait(driver, address);
        var former = HeldPicture();
        Assert.NotNull(former);
        var face = SingleRealtimeLook.RenderAvatarIcon();
        Wait(driver, face);
        using var icon = face.Result;
        Wait(driver, SingleRealtimeLook.UploadAvatarIcon(icon.Item!));
        // Either nothing is held any more or it is another sprite; only the former one is wrong.
        Assert.NotSame(former, HeldPicture());

        // Without services, only what somebody still holds.
        Sprite? HeldPicture()
        {
            Do(driver, "services off");
            var loading = ServiceManager.Need<ImageLoader>().LoadImageAsSpriteAsync(address.Result);
            Wait(driver, loading);
            Do(driver, "services on");
            using var picture = loading.Result;
            return picture.Item;
        }
    });

    [Fact]
    public void A_look_that_was_deleted_is_gone_with_its_post() => Signed(driver =>
    {
        Do(driver, "open MyProfileScreen", "tap Looks/Cell", "wait SelectedFeedLookWithTagsScreen", "gone Loading/Spinner");
        // Read while the look is still on the screen, as it is needed after the deletion.
        var id = SingleRealtimeLook.GetFeedData()!.Look.Id!;
        // Whoever goes elsewhere before the answer doesn't find it on the way back.
        Do(driver, "tap Buttons/Delete", "see Content Your look will be deleted", "services held", "tap Panel/Action1", "step 0.5");
        // Leaves while the answer to the deletion is still held back.
        UserProfileTransitioner.GoToUserProfile("casimir", "3f251bf7-5754-8484-ba3c-84183422e252").Forget();
        Do(driver, "wait UserProfileScreen", "services on", "see Bio", "step 1", "key Escape", "wait MyProfileScreen", "see Tabs/Outfits 2");
        // The tab only shows that the post is gone; this asks for the look itself.
        var asking = ServiceManager.Need<ILooksService>().IsLookStoredAsync(id);
        Wait(driver, asking);
        Assert.False(asking.Result);
    });

    [Fact]
    public void The_avatar_is_drawn_only_while_it_tries_something_on() => Signed(driver =>
    {
        var asking = ServiceManager.Need<IConsumerGQLService>().GetUserProfile("casimir", "");
        Wait(driver, asking);
        UserProfileTransitioner.GoToUserProfile("casimir", asking.Result!.sub).Forget();
        Do(driver, "wait UserProfileScreen", "tap Tabs/Designs", "see Designs/Cell", "step 1");
        // No camera may be active while the designs are merely listed; the first tap on one starts
        // the avatar and the second ends it.
        Assert.Empty(Camera.Active);
        Do(driver, "tap Designs/Cell", "see Frame/Video");
        Assert.Single(Camera.Active);
        Do(driver, "tap Designs/Cell", "gone Frame/Video");
        Assert.Empty(Camera.Active);
    });

    [Fact]
    public void Who_has_deleted_the_account_is_gone() => Signed(driver =>
    {
        // A new random id belongs to nobody, so the services have no such person. The screen must
        // say so and offer neither another try nor a follow button.
        UserProfileTransitioner.GoToUserProfile("gone", Guid.NewGuid().ToString()).Forget();
        Do(driver, "wait UserProfileScreen", "see Failure no longer available", "gone Failure/Again", "gone NoLooks", "gone Follow");
    });

    private static void Do(Driver driver, params string[] lines)
    {
        foreach (var line in lines) driver.Do(line, TextWriter.Null);
    }

    /// <summary>
    /// Doesn't throw when the task fails: that shows only when the caller reads its Result.
    /// </summary>
    private static void Wait(Driver driver, Task task)
    {
        while (!task.IsCompleted) Do(driver, "step 0.02");
    }

    private static UserProfile Stored(Driver driver)
    {
        var reading = ServiceManager.Need<IConsumerGQLService>().GetMyProfile();
        Wait(driver, reading);
        return reading.Result!;
    }

    /// <summary>False when there is no such button now.</summary>
    private static bool Tap(Driver driver, string name)
    {
        // WhyNotPressable gives null for a button that can be pressed, and the pixel at which to
        // press it.
        if (ScreenReader.Find(name) is not { } node || ScreenReader.WhyNotPressable(node, out var pixel) != null) return false;
        Wait(driver, PointerScript.Tap(pixel));
        return true;
    }

    /// <summary>With the main test user signed in.</summary>
    private void Signed(Action<Driver> test) => stage.Run(() =>
    {
        // Takes the journey's lines up to the tap on the avatar tab, without blank lines and
        // comments, so a change to that file changes where these tests begin.
        using var driver = new Driver();
        Do(driver, [.. File.ReadAllLines(Path.Combine(AppContext.BaseDirectory, "journeys", "home.txt"))
            .TakeWhile(line => line != "tap NavBar/Avatar").Where(line => line.Length > 0 && line[0] != '#')]);
        test(driver);
    });

    /// <summary>Answers come after up to two seconds of the app's time, in any order.</summary>
    private sealed class LateServices(HttpMessageHandler services) : DelegatingHandler(services)
    {
        public List<string> Follows { get; } = [];

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            // Noted before it is sent, so a press counts even while its answer is out.
            if (request.Method != HttpMethod.Get && request.RequestUri!.AbsolutePath.Contains("/follow/", StringComparison.Ordinal))
                Follows.Add(request.RequestUri.AbsolutePath);
            // The request goes out at once and only its answer waits. One asked at 10.0 with a
            // delay of 1.5 comes at 11.5, after one asked at 10.2 with a delay of 0.1.
            var due = Clock.Now + Random.Shared.NextSingle() * 2;
            var answer = await base.SendAsync(request, stop).ConfigureAwait(false);
            while (Clock.Now < due) await Task.Delay(1, stop).ConfigureAwait(false);
            return answer;
        }
    }
}

/*
 * Takes the app's own sign-in and API clients through one long story: Mira signs in, has her token
 * renewed, saves an avatar, a feature and a wearable, and publishes a look, to which Ben responds.
 * `Seam` must be in place first, because it replaces the handler and the default configuration
 * that clients in this process share. `SignIn` then goes through the phone code exchange, reading
 * the code from the services' hooks. Clients made without a configuration follow the default one,
 * while those for the social address get their own with a copied token.
 */
using System.Diagnostics;
using Moxaris.Api.Web;
using Moxaris.Services.Api;
using Moxaris.Services.Auth;
using Moxaris.Services.Client;
using Moxaris.Services.Model;
using AuthClient = Moxaris.Services.Auth.Auth;

namespace Moxaris.LocalServices.Tests;

/// <summary>The app's own clients against the services.</summary>
public sealed class ClientTests : ServicesTest
{
    [Fact]
    public async Task A_signed_in_user_saves_and_publishes_and_others_answer()
    {
        // This is declared before the users, and `using` disposes in reverse order, so both
        // sign-in clients are gone before the old handler comes back.
        using var seam = new Seam(Port, HooksKey);
        using var mira = await SignIn("+12025550111");
        // With 302 seconds of life and a renewal 300 seconds before the end, the client should
        // renew by itself after about 2 seconds.
        await Send("POST", $"{Hooks}/settings", new { tokenSeconds = 302.0 });
        // The tokens from signing in were given out before the setting changed, so a new set is
        // fetched that has the short life. `first` is read after this, and a later change must
        // then come from the client's own renewal.
        await mira.RefreshTokens();

        // Five minutes before the end is in two seconds.
        var (main, first, waited) = (new UserApi(), Configuration.Default.AccessToken, Stopwatch.StartNew());
        while (Configuration.Default.AccessToken == first && waited.Elapsed.TotalSeconds < 120) await Task.Delay(50);
        // The loop above gives up after 120 seconds, so without a renewal it is this line that
        // fails.
        Assert.NotEqual(first, Configuration.Default.AccessToken);
        var me = (await main.GetUserAsync())!.UserId;
        Assert.Equal("Mira", (await main.UpdateUserAsync(new UserUpdate("Mira"), mira.AccessToken, me))!.PreferredUsername);

        var avatars = new AvatarApi();
        var avatar = (await avatars.CreateAvatarAsync(new Avatar(me, Avatar.StatusEnum.Visible, Avatar.GenderEnum.Female, definition: "{ }")))!;
        // The new definition has a letter outside ASCII, and it must come back unchanged.
        // `Assert.Single` below also shows that the change didn't add a second avatar.
        avatar.Definition = """{"name":"é"}""";
        Assert.NotNull(await avatars.UpdateAvatarAsync(avatar, avatar.AvatarId, me));
        Assert.Equal(avatar.Definition, Assert.Single((await avatars.GetAvatarsAsync(me))!).Definition);

        var features = new GameFeatureApi();
        var feature = new GameFeature("f1", GameFeature.GameFeatureTypeEnum.UgcCustomHair, "{}");
        await features.CreateGameFeatureAsync(new GameFeatureCreate([feature]), me);
        Assert.Equal([feature], await features.GetGameFeatureAsync(me));
        // `f2` was never made. The answer counts what was really removed, so two ids give 1.
        Assert.Equal(1, features.DeleteGameFeature(me, "f1,f2"));

        var wearables = new WearableApi();
        var wearable = (await wearables.CreateWearableAsync(new WearableCreate(
            baseAssetName: "shirt_1", wearableDefinition: "{}", createdBy: me, icon: Picture(), thriftable: true)))!;
        // An unknown id is left out of the answer and doesn't make the request fail. The looks
        // below are asked for in the same way.
        Assert.Equal([wearable.WearableId], (await wearables.GetWearablesByIdAsync([wearable.WearableId!, "none"]))!.Select(w => w.WearableId));

        await Deposit(new(me!, "", mira.AccessToken!, ""), wearable.WearableId);
        // The token is copied as text, so a later renewal doesn't reach this configuration or the
        // clients made with it.
        var social = new Configuration { BasePath = Social, AccessToken = mira.AccessToken };
        var looks = new LookApi(social);
        // `Wearing` puts the wearable's id into the look's avatar definition. That is how the post
        // can list it among its `Thriftables` further down.
        var look = (await looks.CreateLookAsync(new LookCreate("a", "", "s", Wearing(wearable.WearableId),
            "media.moxaris.test/t.png", "media.moxaris.test/v.mp4")))!;
        Assert.Equal(look, Assert.Single((await looks.GetLooksByAsync(me))!.Looks!));
        Assert.Equal([look], (await looks.GetLooksByIdAsync([look.LookId!, "none"]))!.Looks);
        var feedId = (await new FeedApi(social).CreateFeedAsync(new FeedCreate(look.LookId, "a", "", "s", look.AvatarDefinition)))!.FeedId;

        // Ben's clients have a configuration of their own, so that what follows counts as done by
        // him and not by Mira.
        using var ben = await SignIn("+12025550112");
        var other = new Configuration { BasePath = Social, AccessToken = ben.AccessToken };
        var feed = new FeedApi(other);
        await feed.LikeFeedAsync(feedId);
        Assert.Equal(feedId, (await feed.TagFeedAsync(feedId, "bold"))!.FeedId);
        await new FollowApi(other).FollowUserAsync(me);
        var post = Assert.Single((await feed.GetFeedsAsync("recent", 25))!.Data!);
        // The name shows that the rename reached the feed. The like is counted once, and
        // `LikedByUser` is true because Ben, who liked it, is the one reading.
        Assert.Equal((feedId, "Mira", 1m, true), (post.FeedId, post.CreatorPreferredUsername, post.CountOfLikes, post.LikedByUser));
        Assert.Equal(["bold"], post.TaggedByUser!);
        Assert.Equal(wearable.WearableId, Assert.Single(post.Thriftables!).WearableId);
        Assert.Single((await feed.GetFeedLikeDataAsync(feedId, 25))!.Likes);

        // Here Mira reads again: Ben's tag and his follow must both appear in her activity, and
        // the tag in her counts.
        var activity = (await new UserV2Api(social).GetUserActivtyV2Async(me, 0, 4000000000, 25))!.Activity!;
        Assert.Contains(activity, item => item is FeedTagActivityResponse { TagType: "bold" });
        Assert.Contains(activity, item => item is FollowActivityResponseV2);
        Assert.Equal([new FeedTag("bold", 1)], (await new SocialUserApi(social).TagsUserAsync(me))!.Tags);

        mira.SignOut();
        ben.SignOut();
        Assert.Null(Configuration.Default.AccessToken);
        // `main` was made while Mira was signed in, yet it is refused now, since the default
        // configuration has lost its token.
        Assert.Equal(401, (await Assert.ThrowsAsync<ApiException>(() => main.GetUserAsync())).ErrorCode);
    }

    /// <summary>
    /// Signs up and signs in by a code. Every answer needs the session from the response before it:
    /// `started.Session` goes with the first and `sent.Session` with the second.
    /// </summary>
    private async Task<AuthClient> SignIn(string phone)
    {
        var auth = new AuthClient("moxaris");
        await auth.SignUp(phone, "placeholder", new Dictionary<string, string> { ["phone_number"] = phone });
        var started = await auth.Idp.InitiateAuth(new InitiateAuthRequest
        {
            AuthFlow = "CUSTOM_AUTH",
            ClientId = auth.ClientId,
            AuthParameters = new AuthParameters { Username = phone },
        });
        // This answer is not the code yet. It names the medium in its metadata, and the code is
        // looked up after it.
        var sent = await Answer(started.Session, "__bzhpo__", new() { ["medium"] = "sms" });
        // The number is escaped because a plain `+` in a query can be read as a space:
        // `+12025550111` is sent as `%2B12025550111`.
        var code = (await Send("GET", $"{Hooks}/codes?phone={Uri.EscapeDataString(phone)}")).Json["code"]!.ToString();
        // Null is the good outcome here; the test stops if the client returns something else.
        Assert.Null(auth.HandleInitiateAuthResponse(await Answer(sent.Session, code, null), phone));
        return auth;

        Task<InitiateAuthResponse> Answer(string? session, string answer, Dictionary<string, string>? metadata) =>
            auth.Idp.RespondToAuthChallenge(new RespondToAuthChallengeRequest
            {
                ClientId = auth.ClientId,
                ChallengeName = "CUSTOM_CHALLENGE",
                ChallengeResponses = new() { ["USERNAME"] = phone, ["ANSWER"] = answer },
                ClientMetadata = metadata,
                Session = session,
            });
    }

    /// <summary>Leads the clients' requests here, and puts everything back.</summary>
    private sealed class Seam : IDisposable
    {
        /// <summary>
        /// Field initializers run before the constructor's body, so these two hold the earlier
        /// values by the time it overwrites them.
        /// </summary>
        private readonly HttpMessageHandler handler = Api.Web.Http.Handler;
        private readonly Configuration usual = Configuration.Default;

        public Seam(int port, string hooksKey)
        {
            Api.Web.Http.Handler = new HostMapHandler(port) { HooksKey = hooksKey };
            // Clients made with no configuration take this one, which is how `new UserApi()`
            // reaches the main address.
            Configuration.Default = new Configuration { BasePath = Main };
        }

        public void Dispose()
        {
            Api.Web.Http.Handler = handler;
            Configuration.Default = usual;
        }
    }
}

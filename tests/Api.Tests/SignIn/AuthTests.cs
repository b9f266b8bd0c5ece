/*
 * Follows the sign-in client from sign-in through renewal and retry to sign-out, with scripted
 * answers and a clock that the tests move. An answer has to be set before the call or the clock
 * step that sends the request. Timers run inside the clock's Advance, and the tests look at the
 * result right after it. The tokens end up in Configuration.Default, which the whole process
 * shares, so each test gets a fresh one and Dispose puts the old one back.
 */
using Moxaris.Services.Api;
using Moxaris.Services.Auth;
using Moxaris.Services.Client;
using Newtonsoft.Json;
using AuthClient = Moxaris.Services.Auth.Auth;

namespace Moxaris.Api.Tests.SignIn;

public sealed class AuthTests : IDisposable
{
    private const string Refused = """{"__type":"NotAuthorizedException","message":"Refresh Token has been revoked"}""";

    private readonly Wire wire = new();
    private readonly FakeClock clock = new();
    /// <summary>
    /// Field initializers run before the constructor's body, so this still holds the configuration
    /// that the constructor then replaces.
    /// </summary>
    private readonly Configuration before = Configuration.Default;
    private readonly AuthClient auth;

    public AuthTests()
    {
        Configuration.Default = new Configuration { BasePath = "https://api.moxaris.test/v1" };
        auth = new AuthClient("client", clock: clock);
    }

    public void Dispose()
    {
        Configuration.Default = before;
        wire.Dispose();
    }

    [Fact]
    public async Task Tokens_are_renewed_before_they_expire_and_the_next_request_carries_the_new_one()
    {
        Answer(Tokens(1, 3600, "refresh1"));
        Assert.Null(await auth.SignIn("mira", "secret"));
        Assert.Equal(
            """{"AuthFlow":"USER_PASSWORD_AUTH","ClientId":"client","AuthParameters":"""
                + """{"USERNAME":"mira","PASSWORD":"secret","REFRESH_TOKEN":null,"SECRET_HASH":null}}""",
            wire.Requests[0].Body);
        Assert.Equal("AWSCognitoIdentityProviderService.InitiateAuth", wire.Requests[0].Header("X-Amz-Target"));
        Assert.Equal("application/x-amz-json-1.1", wire.Requests[0].Request.Content!.Headers.ContentType!.ToString());
        // The hour is added in UTC and made local afterwards, which stays right when the clocks
        // change within that hour.
        Assert.Equal(clock.GetUtcNow().AddHours(1).LocalDateTime, auth.Expires);

        Answer(Tokens(2, 3600));
        // Renewal comes five minutes before the end: 60 minutes of life less 5 are 55.
        Assert.Equal(TimeSpan.FromMinutes(55), UntilNextRequest());
        Assert.Contains("\"REFRESH_TOKEN\":\"refresh1\"", wire.Requests[1].Body);
        // The second answer brought no refresh token, so the first one must be kept, or the next
        // renewal would have nothing to send.
        Assert.Equal(("access2", "id2", "refresh1"), (auth.AccessToken, auth.IdToken, auth.RefreshToken));
        Assert.Equal(TimeSpan.FromMinutes(55), UntilNextRequest());

        wire.Answer = _ => Wire.Reply(200, "null");
        await new UserApi().GetUserAsync();
        // API requests carry the ID token, not the access token.
        Assert.Equal("Bearer id2", wire.Requests[^1].Header("Authorization"));
    }

    /// <summary>
    /// 302 seconds less the usual five minutes leave 2. 200 seconds are shorter than that margin,
    /// so half of them is waited. Half of 40 would be 20, but the wait is 30.
    /// </summary>
    [Theory]
    [InlineData(302, 2)]
    [InlineData(200, 100)]
    [InlineData(40, 30)]
    public async Task Short_lived_tokens_are_not_renewed_in_a_loop(int lifetime, int wait)
    {
        Answer(Tokens(1, lifetime));
        await auth.RefreshTokens("refresh");
        Assert.Equal(TimeSpan.FromSeconds(wait), UntilNextRequest());
    }

    [Fact]
    public async Task Tokens_that_expired_while_the_machine_slept_are_renewed_at_once()
    {
        Answer(Tokens(1, 3600, "refresh1"));
        await auth.SignIn("mira", "secret");
        // The clock moves on but the timer still has its 55 minutes to go, although the tokens ran
        // out an hour ago. A client that trusted one long timer would notice far too late.
        clock.Sleep(TimeSpan.FromHours(2));

        // The network is there a little later.
        wire.Answer = _ => throw new HttpRequestException("no network");
        Assert.Equal(TimeSpan.FromSeconds(5), UntilNextRequest());
        Answer(Tokens(2, 3600));
        // With tokens that have run out the next try comes after 10 seconds; while they are still
        // good it comes after a minute, as another test shows.
        Assert.Equal(TimeSpan.FromSeconds(10), UntilNextRequest());
        Assert.Equal("id2", Configuration.Default.AccessToken);
    }

    [Fact]
    public async Task Requests_wait_for_new_tokens_when_theirs_have_run_out_or_were_refused()
    {
        Answer(Tokens(1, 3600, "refresh1"));
        await auth.SignIn("mira", "secret");
        var renewals = 1;
        // The count starts at 1 for the sign-in, so the first renewal hands out id2. GetUserAsync
        // sends no body, hence the comparison with true.
        wire.Answer = sent => sent.Body?.Contains("REFRESH_TOKEN") == true ? Wire.Reply(200, Tokens(++renewals, 3600)) : Wire.Reply(200, "null");
        wire.Requests.Clear();
        clock.Sleep(TimeSpan.FromHours(8));
        await Task.WhenAll(new UserApi().GetUserAsync(), new UserApi().GetUserAsync());
        // The request without the header is the renewal. There is just one, though two calls
        // needed it, and both waited for it.
        Assert.Equal([null, "Bearer id2", "Bearer id2"], wire.Requests.ConvertAll(sent => sent.Header("Authorization")));

        // Somebody else may know that they are good no more.
        var renew = wire.Answer;
        wire.Answer = sent => sent.Header("Authorization") == "Bearer id2" ? Wire.Reply(401, "") : renew(sent);
        wire.Requests.Clear();
        await Assert.ThrowsAsync<ApiException>(() => new UserApi().GetUserAsync());
        await new UserApi().GetUserAsync();
        // The refused request fails and is not repeated, but it marks the tokens as spent, so the
        // next one renews them before it goes out.
        Assert.Equal(["Bearer id2", null, "Bearer id3"], wire.Requests.ConvertAll(sent => sent.Header("Authorization")));

        // The identity provider has another way to say so.
        wire.Answer = sent => sent.Body?.Contains("access3") == true ? Wire.Reply(400, Refused) : renew(sent);
        await Assert.ThrowsAsync<NotAuthorizedException>(() => auth.GetUserAttributes());
        await new UserApi().GetUserAsync();
        Assert.Equal("Bearer id4", wire.Requests[^1].Header("Authorization"));
    }

    [Fact]
    public async Task Who_signs_out_during_a_refresh_stays_signed_out()
    {
        Answer(Tokens(1, 3600, "refresh1"));
        await auth.SignIn("mira", "secret");
        // Signing out inside the answer places it after the refresh was sent and before its tokens
        // are read. Those late tokens must be dropped.
        wire.Answer = _ =>
        {
            auth.SignOut();
            return Wire.Reply(200, Tokens(2, 3600, "refresh2"));
        };
        clock.Advance(TimeSpan.FromMinutes(55));

        Assert.Equal((null, null, null), (auth.AccessToken, auth.IdToken, auth.RefreshToken));
        Assert.Null(Configuration.Default.AccessToken);
        // A timer left behind would renew the tokens of somebody who is signed out.
        Assert.False(clock.HasTimers);
    }

    [Fact]
    public async Task A_client_that_is_gone_leaves_the_next_user_alone()
    {
        Answer(Tokens(1, 3600, "refresh1"));
        await auth.SignIn("mira", "secret");
        // While the refresh is under way the client is disposed and another user's token takes its
        // place. Neither the late answer nor SignOut on the disposed client may overwrite or clear
        // it.
        wire.Answer = _ =>
        {
            auth.Dispose();
            Configuration.Default.AccessToken = "next user";
            return Wire.Reply(200, Tokens(2, 3600));
        };
        await auth.RefreshTokens();
        auth.SignOut();

        Assert.Equal("next user", Configuration.Default.AccessToken);
        Assert.False(clock.HasTimers);
    }

    [Fact]
    public async Task A_failed_refresh_is_tried_again_until_it_is_refused()
    {
        var revoked = 0;
        auth.Revoked += () => revoked++;
        Answer(Tokens(1, 3600, "refresh1"));
        await auth.SignIn("mira", "secret");

        wire.Answer = _ => throw new HttpRequestException("no network");
        Assert.Equal(TimeSpan.FromMinutes(55), UntilNextRequest());
        Assert.Equal(TimeSpan.FromMinutes(1), UntilNextRequest());
        // A network failure is no refusal: the old tokens stay in use, as they have four minutes
        // left, and Revoked is not raised.
        Assert.Equal(("id1", 0), (Configuration.Default.AccessToken, revoked));

        wire.Answer = _ => Wire.Reply(400, Refused);
        clock.Advance(TimeSpan.FromMinutes(1));
        // A refusal by the provider is final, so no further try is planned and Revoked is raised
        // once.
        Assert.False(clock.HasTimers);
        Assert.Equal(1, revoked);
    }

    [Fact]
    public async Task A_refresh_that_was_asked_for_in_vain_is_tried_again()
    {
        Answer(Tokens(1, 3600, "refresh1"));
        await auth.SignIn("mira", "secret");
        wire.Answer = _ => throw new HttpRequestException("no network");
        // The caller gets the exception, yet a retry is planned as well, one minute later instead
        // of at the regular time.
        await Assert.ThrowsAsync<HttpRequestException>(() => auth.RefreshTokens());

        Answer(Tokens(2, 3600));
        Assert.Equal(TimeSpan.FromMinutes(1), UntilNextRequest());
        Assert.Equal("id2", auth.IdToken);
    }

    [Fact]
    public async Task A_new_password_is_asked_for_and_answered()
    {
        Answer("""{"ChallengeName":"NEW_PASSWORD_REQUIRED","Session":"s1"}""");
        // SignIn returns null when tokens came and a challenge when more is asked for. The
        // challenge keeps the user name and the session, which must go back with the new password.
        var challenge = Assert.IsType<AuthClient.NewPasswordRequiredChallenge>(await auth.SignIn("mira", "old"));
        Assert.Null(auth.IdToken);

        Answer(Tokens(1, 3600));
        Assert.Null(await challenge.NewPassword("new"));
        Assert.Contains("""{"USERNAME":"mira","NEW_PASSWORD":"new"}""", wire.Requests[1].Body);
        Assert.Contains("\"Session\":\"s1\"", wire.Requests[1].Body);
        Assert.Equal("id1", Configuration.Default.AccessToken);
    }

    /// <summary>
    /// A known type in the body gives its own exception class, and another one the general class
    /// with the type before the message. The body counts even with status 201. Status 500 is a
    /// fault of the network kind whatever the body says, and so is an answer that is no JSON.
    /// </summary>
    [Theory]
    [InlineData(400, """{"__type":"CodeMismatchException","message":"m"}""", typeof(CodeMismatchException), "m")]
    [InlineData(400, """{"__type":"UserLambdaValidationException","message":"m"}""", typeof(Services.Auth.Exception), "UserLambdaValidationException: m")]
    [InlineData(201, """{"__type":"NotAuthorizedException","message":"m"}""", typeof(NotAuthorizedException), "m")]
    [InlineData(500, """{"__type":"InternalErrorException","message":"m"}""", typeof(HttpRequestException), "The identity provider is out of order: 500")]
    [InlineData(200, "<html>", typeof(HttpRequestException), "Somebody else answered than the identity provider.")]
    public async Task Refusals_have_types(int status, string body, Type type, string message)
    {
        wire.Answer = _ => Wire.Reply(status, body);
        var error = await Assert.ThrowsAnyAsync<System.Exception>(() => auth.ChangePassword("old", "new"));
        Assert.Equal((type, message), (error.GetType(), error.Message));
    }

    /// <summary>
    /// Case counts: "SMS" is known and "sms" is not. A missing entry is Unknown too and no error.
    /// </summary>
    [Theory]
    [InlineData("""{"CodeDeliveryDetails":{"DeliveryMedium":"SMS"}}""", AuthClient.ConfirmationDeliveryMedium.Sms)]
    [InlineData("""{"CodeDeliveryDetails":{"DeliveryMedium":"sms"}}""", AuthClient.ConfirmationDeliveryMedium.Unknown)]
    [InlineData("{}", AuthClient.ConfirmationDeliveryMedium.Unknown)]
    public async Task Tells_where_a_code_went(string body, AuthClient.ConfirmationDeliveryMedium medium)
    {
        Answer(body);
        Assert.Equal(medium, await auth.SignUp("mira", "secret", new Dictionary<string, string> { ["email"] = "m@x.test" }));
        Assert.Contains("""[{"Name":"email","Value":"m@x.test"}]""", wire.Requests[0].Body);

        Answer("""{"CodeDeliveryDetailsList":[{"AttributeName":"email","DeliveryMedium":"email"}]}""");
        var changed = await auth.UpdateUserAttributes(new Dictionary<string, string> { ["email"] = "n@x.test" });
        Assert.Equal(AuthClient.ConfirmationDeliveryMedium.Email, changed["email"]);
    }

    /// <summary>Lets the time pass, for two hours at most.</summary>
    private TimeSpan UntilNextRequest()
    {
        var (sent, passed) = (wire.Requests.Count, TimeSpan.Zero);
        // Steps of one second show when a timer fires, where one big step would only show that it
        // did. A request during the fifth step gives 5 seconds. If none comes the result is two
        // hours, which no test expects.
        for (; wire.Requests.Count == sent && passed < TimeSpan.FromHours(2); passed += TimeSpan.FromSeconds(1)) clock.Advance(TimeSpan.FromSeconds(1));
        return passed;
    }

    private void Answer(string body) => wire.Answer = _ => Wire.Reply(200, body);

    /// <summary>
    /// Without a third argument the answer has a null refresh token, as in a renewal that keeps the
    /// old one.
    /// </summary>
    private static string Tokens(int number, int lifetime, string? refresh = null) =>
        JsonConvert.SerializeObject(new InitiateAuthResponse
        {
            AuthenticationResult = new AuthenticationResult
            {
                AccessToken = $"access{number}",
                IdToken = $"id{number}",
                ExpiresIn = lifetime,
                RefreshToken = refresh,
            },
        });
}

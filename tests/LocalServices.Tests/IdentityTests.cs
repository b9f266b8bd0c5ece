/*
 * Drives accounts from sign-up to deletion over HTTP and checks the limits on one-time codes. The
 * tests begin by signing in the same phone number with SignIn; later steps reuse the tokens or the
 * challenge that an earlier answer gave. Their order matters, as the service counts code requests
 * and wrong answers, and a deletion makes earlier tokens useless.
 */
using System.Security.Cryptography;
using System.Text;

namespace Moxaris.LocalServices.Tests;

public sealed class IdentityTests : ServicesTest
{
    private const string Phone = "+12025550147";

    [Fact]
    public async Task SignsUpInRefreshesAndDeletes()
    {
        var account = await SignIn(Phone, "Mira");

        // SignIn has already made an account for this number, so a second sign-up must fail.
        var again = await Identity("SignUp", new { Username = Phone, UserAttributes = new[] { new { Name = "phone_number", Value = Phone } } });
        Assert.Equal(400, again.Status);
        Assert.Equal("UsernameExistsException", again.Json["__type"]!.ToString());
        Assert.Equal("An account with the given phone_number already exists.", again.Json["message"]!.ToString());

        var attributes = (await Identity("GetUser", new { AccessToken = account.Access })).Json["UserAttributes"]!.AsArray();
        // The lists are compared in order, so a changed order of the attributes fails here too.
        Assert.Equal(
            [("sub", account.UserId), ("phone_number", Phone), ("preferred_username", "Mira")],
            attributes.Select(a => (a!["Name"]!.ToString(), a["Value"]!.ToString())));

        // The same refresh is sent twice: now, when it works, and after the deletion, when it must
        // be refused.
        var refresh = new { AuthFlow = "REFRESH_TOKEN_AUTH", AuthParameters = new { REFRESH_TOKEN = account.Refresh } };
        // The lifetime has to be set before the refresh. GetValue<int> would throw if the answer
        // said 302.0 in place of 302.
        await Send("POST", $"{Hooks}/settings", new { tokenSeconds = 302.0 });
        var refreshed = (await Identity("InitiateAuth", refresh)).Json["AuthenticationResult"]!;
        Assert.Equal(302, refreshed["ExpiresIn"]!.GetValue<int>());
        Assert.Null(refreshed["RefreshToken"]);

        await Restart();
        // This token was given before the restart and must still be accepted after it.
        Assert.Equal(200, (await Send("GET", $"{Main}/user", token: account.Id)).Status);

        var deleted = await Send("DELETE", $"{Main}/user/{account.UserId}?accessToken={account.Access}", token: account.Id);
        Assert.Equal((200, ""), (deleted.Status, deleted.Text));
        Assert.Equal(401, (await Send("GET", $"{Main}/user", token: account.Id)).Status);
        Assert.Equal("NotAuthorizedException", (await Identity("InitiateAuth", refresh)).Json["__type"]!.ToString());
        Assert.NotEqual(account.UserId, (await SignIn(Phone, "mira")).UserId);
    }

    [Fact]
    public async Task LimitsCodesAndWrongCodes()
    {
        await SignIn(Phone);
        var start = await Identity("InitiateAuth", new { AuthFlow = "CUSTOM_AUTH", AuthParameters = new { USERNAME = Phone } });
        var challenge = start;
        // InitiateAuth counts as the first request and i = 2 to 5 adds four, so the sixth is the
        // one refused. Passing the same start again and again must not reset the count.
        for (var i = 2; i <= 5; i++) challenge = await Answer(start, "__bzhpo__", new { medium = "sms" });
        Assert.Equal(
            "CreateAuthChallenge failed with error Too many OTP requests!.",
            (await Answer(challenge, "__bzhpo__", new { medium = "sms" })).Json["message"]!.ToString());

        // %2B stands for the plus sign, as a bare one in a query is read as a space.
        var code = (await Send("GET", $"{Hooks}/codes?phone=%2B12025550147")).Json["code"]!.ToString();
        for (var i = 1; i <= 3; i++)
        {
            // The new challenge is carried into the next answer. Three wrong codes still get a
            // 200, and the fourth ends the sign-in.
            challenge = await Answer(challenge, "wrong");
            Assert.Equal(200, challenge.Status);
        }
        const string ended = "VerifyAuthChallengeResponse failed with error *Too many wrong OTP entries!*.";
        Assert.Equal(ended, (await Answer(challenge, "wrong")).Json["message"]!.ToString());
        // The right code comes too late: otherwise the limit would stop nobody from guessing on.
        Assert.Equal(ended, (await Answer(challenge, code)).Json["message"]!.ToString());
    }

    [Fact]
    public async Task ChecksTheSignatureOfACodeRequest()
    {
        await SignIn(Phone);
        var start = await Identity("InitiateAuth", new { AuthFlow = "CUSTOM_AUTH", AuthParameters = new { USERNAME = Phone } });
        // Signs as a client would: HMAC-SHA256 in lower-case hex over nonce, number and timestamp,
        // here "n_+12025550147_17".
        string Sign(string message) => Convert.ToHexStringLower(
            HMACSHA256.HashData(Encoding.UTF8.GetBytes(Options.SigningKey), Encoding.UTF8.GetBytes(message)));
        object Metadata(string signature) => new { medium = "sms", nonce = "n", timestamp = "17", clientName = "desktop", signature };

        Assert.Equal(200, (await Answer(start, "__bzhpo__", Metadata(Sign($"n_{Phone}_17")))).Status);
        // This signature is well formed but made for a number ending in 8, while the sign-in is
        // for the one ending in 7.
        var refused = await Answer(start, "__bzhpo__", Metadata(Sign("n_+12025550148_17")));
        Assert.Equal("NotAuthorizedException", refused.Json["__type"]!.ToString());
    }
}

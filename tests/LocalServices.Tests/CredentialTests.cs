/*
 * Sends each listed route without a token, with the wrong kind and, save for the account changes,
 * with the right one. The main address wants the id token and the social address the access token,
 * so `Check` runs once per list with the two swapped. Routes that behave otherwise are collected
 * and reported together.
 */
namespace Moxaris.LocalServices.Tests;

public sealed class CredentialTests : ServicesTest
{
    /// <summary>
    /// One route a line: the method, a space and the path, where `{me}` becomes the user's id. A
    /// new route must keep this form, as `Check` splits it at the space.
    /// </summary>
    private const string IdTokenRoutes =
        """
        GET /user
        PATCH /user/{me}/user
        DELETE /user/{me}
        GET /avatar
        POST /avatar
        PATCH /avatar/1
        DELETE /avatar/1
        POST /wearable
        GET /wearable/1,2
        GET /gameFeature?userId={me}
        POST /gameFeature?userId={me}
        PATCH /gameFeature?userId={me}
        DELETE /gameFeature?userId={me}&gameFeatureIds=1
        POST /image/{me}
        """;

    private const string AccessTokenRoutes =
        """
        GET /user/{me}/closet
        PATCH /user/{me}/closet
        GET /wearable/thrift?userId={me}
        POST /look
        GET /look?userId={me}
        GET /look/1,2
        PATCH /look/1
        DELETE /look/1
        POST /feed
        GET /feed?type=recent&limit=1
        GET /feed/user/{me}?limit=1
        DELETE /feed/1
        POST /feed/1/like
        DELETE /feed/1/like
        GET /feed/1/like?limit=1
        POST /feed/1/tag?tagType=bold
        DELETE /feed/1/tag?tagType=bold
        POST /follow/1
        DELETE /follow/1
        GET /follow?userId={me}
        GET /follow/recommend
        GET /v2/user/{me}/activity
        GET /user/{me}/activity
        GET /user/{me}/stats
        GET /user/{me}/reward
        PATCH /reward/1/{me}
        POST /user/1/block?type=BLOCK
        GET /user/{me}/block?type=BOTH
        GET /leaderboard?tagType=bold
        """;

    /// <summary>A missing token and the other kind are refused; the right one is let through to the handler.</summary>
    [Fact]
    public async Task EveryRouteAsksForItsToken()
    {
        var mira = await SignIn("+12025550101");
        var wrong = new List<string>();
        async Task Check(string address, string routes, string right, string other)
        {
            // Trimming also removes a carriage return, should the source have Windows line ends.
            foreach (var route in routes.Split('\n', StringSplitOptions.TrimEntries))
            {
                var (method, path) = (route.Split(' ')[0], address + route.Split(' ')[1].Replace("{me}", mira.UserId));
                var body = method is "POST" or "PATCH" ? "{}" : null;
                // For paths with `/v1/user/` and the user's id, `||` skips the third request, so
                // the account isn't asked to go while later routes still need it. Elsewhere the
                // pattern means "not 401, and below 500": a 404 for a record 1 that doesn't exist
                // passes, as the token was accepted, while a 500 doesn't.
                var statuses = new[] { (await Send(method, path, body)).Status, (await Send(method, path, body, other)).Status };
                // The two account changes also want the access token in their query, and answer 401 without it.
                var passed = path.Contains($"/v1/user/{mira.UserId}") || (await Send(method, path, body, right)).Status is not 401 and < 500;
                if (statuses is not [401, 401] || !passed) wrong.Add(route);
            }
        }
        // The last two arguments are the right token and the one that must be refused.
        await Check(Main, IdTokenRoutes, mira.Id, mira.Access);
        await Check(Social, AccessTokenRoutes, mira.Access, mira.Id);
        Assert.Empty(wrong);
    }
}

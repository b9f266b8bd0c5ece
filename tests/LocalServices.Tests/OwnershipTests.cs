/*
 * Checks that a signed-in stranger can't alter what another account has by calling the writing
 * routes. The test gives an owner and a stranger the same set of things with Settle, lets the
 * owner take one of the stranger's designs, and records the owner's state with WhatHas. Routes
 * then lists what to call, and SendAsStranger sends each call with every id and address from both
 * sets. After two restarts the state is recorded again and compared as text. SendAsStranger reads
 * the stranger field, so that has to hold a fresh sign-in before each route.
 */
using System.Net.Http.Headers;
using System.Text;
using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Agreements;
using Moxaris.LocalServices.Graph;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Identity;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Tests;

/// <summary>What is somebody's own stays as it is, whatever others send.</summary>
public sealed class OwnershipTests : ServicesTest
{
    /// <summary>
    /// The same number signs in again before each route, possibly after its account was ended.
    /// </summary>
    private const string StrangersPhone = "+12025550102";

    /// <summary>What may be new about a person by what others do: ratings, tries to sign in, and what is written with the app's own keys.</summary>
    private static readonly string[] ofOthers = ["top_tens", "sign_ins", "agreements", "helpdesk_", "records"];

    /// <summary>
    /// Replaced before each route, because an earlier one may have ended the session or the
    /// account. The stranger's things are made only once, after the first sign-in.
    /// </summary>
    private Account stranger = null!;

    /// <summary>
    /// Somebody has one of everything, also a design of the stranger. That one sends all requests that write, with every id and address in each place
    /// that takes one. A new route joins by itself: the test says so when it doesn't know what that takes, which then belongs into the address or the body.
    /// </summary>
    [Fact]
    public async Task AStrangerChangesNothingThatSomebodyHas()
    {
        var owner = await SignIn("+12025550101", "Mira");
        stranger = await SignIn(StrangersPhone, "Noor");
        // Raised before the loop, in which the stranger signs in once per route.
        await Send("POST", $"{Hooks}/settings", new { codeLimit = 1000 });
        var (theirs, own) = (await Settle(owner), await Settle(stranger));
        var taken = own["wearableId"];
        // The stranger's set gets a number that isn't the stranger's, the owner's set the owner's
        // real one, so whatever takes a user name is tried with both.
        own["phone"] = "+12025550103";
        theirs["phone"] = "+12025550101";
        // The reward is written straight into the table. Its id joins the stranger's set under the
        // name that a placeholder {rewardId} would look up.
        using (var db = new SqliteConnection($"Data Source={Database.In(Options.DataFolder)};Pooling=False"))
            db.Execute("insert into rewards values (@id, 'rating', 'item', null, 3)", new { id = own["rewardId"] = "reward" });
        // The owner takes the stranger's design and wears it in a look. Its maker goes on sending
        // changes and deletions for it, and these must not reach what the owner holds.
        await Deposit(owner, taken);
        await Send("POST", $"{Social}/look", new { animationId = "", sceneId = "", avatarDefinition = Wearing(taken) }, owner.Access);
        var before = WhatHas(owner.UserId, taken);

        var unknown = new List<string>();
        // False sorts before true, so changes run first, then deletions of single things, then
        // whatever ends the account. In another order the stranger's things would be gone before
        // the requests that need them.
        foreach (var (host, route, operation) in Routes())
        {
            stranger = await SignIn(StrangersPhone);
            var answers = new List<int>();
            // Three rounds per route, each with one concurrent request for every thing of both
            // sets: first with the stranger's own ids in the address and the foreign thing in the
            // body, then with the thing in both places, then also naming the owner as the user.
            foreach (var (isFirst, user) in new[] { (true, stranger), (false, stranger), (false, owner) })
                answers.AddRange(await Task.WhenAll(theirs.Values.Concat(own.Values)
                    .Select(thing => SendAsStranger(host, route, operation, thing, own, user.UserId, isFirst))));
            // One 2xx or 409 among all answers is enough to show that the request was understood.
            // With refusals alone, an unchanged owner would prove nothing about this route.
            if (!answers.Exists(status => status is >= 200 and < 300 or 409))
                unknown.Add($"{route.Method} {host}/{string.Join('/', route.Segments)} {operation}");
        }
        Assert.True(unknown.Count == 0, $"No request got through to {string.Join(", ", unknown)}: the test doesn't know what that takes.");
        // Compared only after starting again, so that what a start clears away or rewrites counts
        // as well.
        for (var starts = 0; starts < 2; starts++) await Restart();
        var after = WhatHas(owner.UserId, taken);
        // A row that changed appears twice, as lost with its old text and as new with its current
        // one. Only new rows are excused by their table's name, so a lost row fails the test even
        // in those tables.
        var changed = before.Except(after).Select(row => "lost: " + row)
            .Concat(after.Except(before).Where(row => !ofOthers.Any(row.StartsWith)).Select(row => "new: " + row)).ToList();
        Assert.True(changed.Count == 0, string.Join('\n', changed));
    }

    /// <summary>All but those that need a secret of others. Those that end the account come last.</summary>
    private static IEnumerable<(string Host, Route Route, string Operation)> Routes() =>
        from service in ServiceTable.Create()
        from route in service.Value.Routes.Reverse()
        where route.Method != "GET" && route.Needs != Needs.HooksKey && route.Segments[0] != "files"
        from operation in service.Key switch
        {
            // On these two hosts one route serves many operations, so each name is tried as if it
            // were a route. SendAsStranger passes the name on in a header and in the body.
            HostNames.Identity => IdentityProvider.Operations.Keys.Where(name => name != "RespondToAuthChallenge"),
            HostNames.Graph => GraphService.Operations.Keys,
            _ => [""],
        }
        orderby operation == "DeleteUser" || route is { Method: "DELETE", Segments: [.., "user", "{me}"] }, route.Method == "DELETE"
        select (service.Key, route, operation);

    /// <param name="user">Whom the request names where one says who one is.</param>
    private async Task<int> SendAsStranger(
        string host, Route route, string operation, string thing, Dictionary<string, string> own, string user, bool isFirst)
    {
        // An address in the stranger's folder is cut to the part after the user id. Another one is
        // rewritten to climb out of that folder: users/U/profile.png on the media host becomes
        // ../U/profile.png. Plain ids stay as they are.
        var path = thing.Contains($"/{stranger.UserId}/") ? thing.Split($"/{stranger.UserId}/")[1] : thing.Replace($"{HostNames.Media}/users", "..");
        // In the first round {lookId} becomes the stranger's own look, and a placeholder without
        // an entry in the set becomes the thing. Escaping keeps an address within one segment, as
        // a/b turns into a%2Fb.
        var address = string.Join('/', route.Segments.Select(segment => Uri.EscapeDataString(segment switch
        {
            "{me}" => user,
            ['{', ..] => isFirst ? own.GetValueOrDefault(segment.Trim('{', '}'), thing) : thing,
            _ => segment,
        })));
        // A raw upload needs a key that was handed out beforehand, so one is requested for this
        // path and cut from the address after its first equals sign. If that is refused, the
        // upload is still tried with a made-up key.
        var slot = route.Raw ? await Send("POST", $"{Main}/image/{stranger.UserId}", new { path }, stranger.Id) : null;
        var (contract, version) = AgreementService.Published[0];
        // Holds the parameters of all routes at once, so a request needn't know which of them its
        // route reads. A new route's parameter is added here.
        var query = new Dictionary<string, string?>
        {
            ["accessToken"] = stranger.Access, ["userId"] = user, ["gameFeatureIds"] = thing, ["tagType"] = "bold", ["type"] = isFirst ? "BLOCK" : "UNBLOCK",
            ["sid"] = Options.AgreementsKey, ["gid"] = "1", ["cid"] = contract, ["vid"] = version, ["et"] = "disagreed", ["sig"] = thing,
            ["key"] = slot?.Status == 200 ? slot.Json["presignedUrl"]!.ToString().Split('=')[1] : "any",
        };
        using var request = new HttpRequestMessage(new(route.Method),
            $"https://{host}/{address}?{string.Join('&', query.Select(value => $"{value.Key}={Uri.EscapeDataString(value.Value!)}"))}");
        // The owner's tokens are never sent, even where the user named is the owner.
        request.Headers.Authorization = route.Needs switch
        {
            Needs.IdToken => new AuthenticationHeaderValue("Bearer", stranger.Id),
            Needs.AccessToken => new("Bearer", stranger.Access),
            Needs.HelpdeskToken => new("Bearer", Options.HelpdeskToken),
            _ => null,
        };
        request.Headers.Add("x-id-token", stranger.Id);
        request.Headers.Add("X-Amz-Target", IdentityProvider.OperationPrefix + operation);
        var feature = new { gameFeatureId = thing, gameFeatureType = "UgcStyles", gameFeatureDefinitionJson = Design(thing) };
        var held = new { wearableId = thing, fullAssetName = thing };
        // One body with the fields of all routes, or a bare picture for raw ones. The rounds
        // differ here too: the first deposits and uses the stranger's own print, the later ones
        // withdraw and put the thing itself into the design.
        request.Content = route.Raw ? new ByteArrayContent(Picture("other")) : new StringContent(JsonSerializer.Serialize(new
        {
            userId = user, createdBy = user, definition = Wearing(thing), lookId = thing, path, preferredUsername = "Other",
            animationId = "other", sceneId = "other", avatarDefinition = Wearing(thing), thumbnail = thing, videoClip = thing,
            baseAssetName = "other", fullAssetName = $"other_{thing}", category = "other", displayName = "Other", thriftable = true, icon = Picture("other"),
            wearableDefinition = isFirst ? Design(own["print"]) : Design(thing),
            wearables = new[] { new { wearableId = thing, displayName = "Another", description = "Other" } },
            closetUpdates = new[] { new { op = isFirst ? "deposit" : "withdraw", item = new { wearables = held } } },
            gameFeature = feature, gameFeatures = new[] { feature },
            operationName = operation, variables = new { input = new { sub = user, firstName = "Other" } },
            username = thing, accessToken = stranger.Access, authFlow = "CUSTOM_AUTH", authParameters = new { USERNAME = thing },
            userAttributes = new[] { new { name = "email", value = "other@example.com" } }, userAttributeNames = new[] { "email" },
            name = "other", properties = new { email = $"{thing}@example.com" },
        }), Encoding.UTF8, "application/json");
        using var answer = await Client.SendAsync(request);
        return (int)answer.StatusCode;
    }

    /// <summary>Makes one of everything.</summary>
    /// <returns>All ids and addresses. Those that stand in addresses of routes have their names there.</returns>
    private async Task<Dictionary<string, string>> Settle(Account me)
    {
        // Without the scheme, the addresses begin with the media host, which is the form that
        // SendAsStranger rewrites.
        async Task<string> Store(string path) => (await Upload(me, path)).Replace("https://", "");
        // The main host takes the id token, the others the access token. If the answer lacks the
        // id, this throws, so a failed setup doesn't pass unnoticed.
        async Task<string> Make(string address, string id, object body) =>
            (await Send("POST", address, body, address.StartsWith(Main, StringComparison.Ordinal) ? me.Id : me.Access)).Json[id]!.ToString();
        var things = new Dictionary<string, string>
        {
            ["userId"] = me.UserId, ["profile"] = await Store("profile.png"), ["print"] = await Store("ProjectedTextures/1.png"),
            ["pattern"] = await Store($"Patterns/custom-pattern_{me.UserId}_1.jpg"),
            ["thumbnail"] = await Store("Looks/1/thumbnail/1.png"), ["videoClip"] = await Store("Looks/1/video/1.mp4"),
            ["draftPicture"] = await Store("Looks/2/thumbnail/2.png"),
        };
        foreach (var (id, type) in new[] { ("style", "UgcStyles"), ($"custom-pattern_{me.UserId}_1", "UgcCustomPatterns") })
        {
            things[type] = id;
            var feature = new { gameFeatureId = id, gameFeatureType = type, gameFeatureDefinitionJson = Design(things["pattern"]) };
            await Send("POST", $"{Main}/gameFeature?userId={me.UserId}", new { gameFeatures = new[] { feature } }, me.Id);
        }
        var design = new { baseAssetName = "tee", wearableDefinition = Design(things["print"]), createdBy = me.UserId, thriftable = true, icon = Picture() };
        var wearableId = things["wearableId"] = await Make($"{Main}/wearable", "wearableId", design);
        // Put together here instead of read from an answer, so it has to follow the service's
        // naming of icons.
        things["icon"] = $"{HostNames.Media}/users/{me.UserId}/Wearables/{wearableId}-1.png";
        await Deposit(me, wearableId);
        things["avatarId"] = await Make($"{Main}/avatar", "avatarId", new { userId = me.UserId, definition = Wearing(wearableId) });
        object Look(string thumbnail) =>
            new { animationId = "", sceneId = "", avatarDefinition = Wearing(wearableId), thumbnail = things[thumbnail], videoClip = things["videoClip"] };
        // Two looks with different thumbnails: the first is posted to the feed, the second stays
        // unposted.
        var lookId = things["lookId"] = await Make($"{Social}/look", "lookId", Look("thumbnail"));
        things["draftId"] = await Make($"{Social}/look", "lookId", Look("draftPicture"));
        things["feedId"] = await Make($"{Social}/feed", "feedId", new { lookId });
        foreach (var address in new[] { "like", "tag?tagType=bold" }) await Send("POST", $"{Social}/feed/{things["feedId"]}/{address}", token: me.Access);
        return things;
    }

    /// <summary>The definition of a design with that picture on it.</summary>
    private static string Design(string picture) => JsonSerializer.Serialize(new { ProjectionRemoteUrl = picture });

    /// <summary>Every row and file of somebody, and of the design that they took. That one may have another id by now.</summary>
    private List<string> WhatHas(string userId, string taken)
    {
        using var db = new SqliteConnection($"Data Source={Database.In(Options.DataFolder)};Pooling=False");
        db.Open();
        // Throws unless this user has taken exactly one design, so the deposit has to come before
        // the first call.
        var id = db.QuerySingle<string>("select wearableId from thrifts where userId = @userId", new { userId });
        // Dapper prints a row as {DapperRow, column = 'value', ...}, so a user id is found in
        // whichever column it stands. The taken design is matched by its id, as its row may name
        // only its maker.
        var rows = Database.Tables(db).SelectMany(table => db.Query($"select * from {table}").Select(row => $"{table} {row}"))
            .Where(row => row.Contains(userId) || row.StartsWith($"wearables {{DapperRow, wearableId = '{id}'", StringComparison.Ordinal));
        var objects = db.Query<string>("select name from names where document = @id and name like 'users/%'", new { id }).ToList();
        var media = Path.Combine(Options.DataFolder, "media");
        // The content is part of the text, so an overwritten file shows up just like a missing
        // one.
        var files = Directory.GetFiles(media, "*", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(media, file))
            .Where(file => file.Contains(userId) || objects.Contains(file)).Select(file => $"{file} {File.ReadAllText(Path.Combine(media, file))}");
        // The current id is replaced by the one from before, otherwise a mere change of id would
        // look like a change of every row that mentions it.
        return [.. rows.Select(row => row.Replace(id, taken)), .. files];
    }
}

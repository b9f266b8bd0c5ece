/*
 * Sends damaged requests to the local services and accepts any answer below 500, or a 503. The
 * requests are kept as lines of text with names in braces; MakeAll resets the services, signs a
 * user in, creates one thing of each kind and fills their ids in. Each trial picks one request,
 * damages one part of it and sends it through the client of the base class. As damaged requests
 * may change what the services hold, the list is made anew from time to time.
 */
using System.Net.Http.Headers;
using System.Text;
using Moxaris.LocalServices.Tests;

namespace Moxaris.Fuzzing.Tests;

/// <summary>Requests such as the app sends, each with a fault in its address, its headers or its body.</summary>
public class RequestTrials : ServicesTest
{
    /// <summary>Method, address, and a body. Names in braces stand for what a signed-in user has.</summary>
    private const string MainRequests =
        """
        GET /user
        PATCH /user/{me}/user?accessToken={access} {"preferredUsername":"Mira"}
        GET /avatar?userId={me}
        GET /avatar/{avatar}
        POST /avatar {"userId":"{me}","status":"visible","gender":"female","defType":"normal","definition":"{}"}
        PATCH /avatar/{avatar} {"avatarId":"{avatar}","userId":"{me}","status":"hidden","gender":"male","definition":"{\"a\":1}","created":1.0}
        POST /wearable {"baseAssetName":"shirt_1","wearableDefinition":"{}","createdBy":"{me}","icon":"iVBORw0KGgoAAAANSUhEUgAAAAEAAAAB","thriftable":true,"tags":["a","b"],"category":"top"}
        POST /wearable {"baseAssetName":"shirt_1","fullAssetName":"shirt-1_{wearable}","wearableDefinition":"{\"TextureName\":\"custom-pattern_{me}_1_2\"}","createdBy":"{me}"}
        PATCH /wearable {"wearables":[{"wearableId":"{wearable}","displayName":"Shirt","thriftable":"THRIFTABLE"}]}
        GET /wearable/{wearable},2
        GET /wearable/shirt-1_{wearable}/thriftable
        GET /gameFeature?userId={me}
        POST /gameFeature?userId={me} {"gameFeatures":[{"gameFeatureId":"f1","gameFeatureType":"UgcStyles","gameFeatureDefinitionJson":"{}"}]}
        PATCH /gameFeature?userId={me} {"gameFeature":{"gameFeatureId":"f1","gameFeatureType":"UgcStyles","gameFeatureDefinitionJson":"[]"}}
        DELETE /gameFeature?userId={me}&gameFeatureIds=f1,f2
        POST /image/{me} {"path":"Looks/1/picture.png"}
        GET /mobilecms?sqlQuery=SELECT
        POST /log {"a":{"b":[1,null]}}
        """;

    /// <summary>
    /// These go out with the access token, while the main ones take the id token. The look and the
    /// post named here exist because MakeAll creates them first.
    /// </summary>
    private const string SocialRequests =
        """
        GET /user/{me}/closet
        PATCH /user/{me}/closet {"closetUpdates":[{"op":"deposit","item":{"wearables":{"wearableId":"{wearable}","fullAssetName":"shirt-1_{wearable}"}}}]}
        GET /wearable/thrift?userId=USER%23{me}
        POST /look {"animationId":"a","sceneId":"s","avatarDefinition":"{\"Outfits\":[[\"{wearable}\"]]}","dollDefinition":"","thumbnail":"t.png","videoClip":"v.mp4"}
        GET /look?userId={me}&status=draft&limit=10
        GET /look/{look},2
        PATCH /look/{look} {"thumbnail":"u.png","exportedAt":17.0}
        POST /feed {"lookId":"{look}","animationId":"a","sceneId":"s","avatarDefinition":"{\"Outfits\":[[\"{wearable}\",1.0]]}"}
        GET /feed?type=trending&limit=5&nextCursor=1.2.3
        GET /feed/user/{me}?limit=5
        POST /feed/{post}/like
        GET /feed/{post}/like?limit=5
        DELETE /feed/{post}/like
        POST /feed/{post}/tag?tagType=bold
        DELETE /feed/{post}/tag?tagType=bold
        POST /follow/{me}
        GET /follow?userId={me}&followeeId={me}
        GET /follow/recommend
        GET /v2/user/{me}/activity?startTime=0&endTime=4000000000&limit=25
        GET /user/{me}/activity?activityType=follow
        GET /user/{me}/stats
        GET /user/{me}/reward
        PATCH /reward/1/{me}
        POST /user/{me}/block?type=BLOCK
        GET /user/{me}/block?type=BOTH
        GET /leaderboard?tagType=bold
        """;

    /// <summary>
    /// These lines hold whole addresses, so no host is put before them, and they are sent without a
    /// token. The upload address is one that the image request gave out.
    /// </summary>
    private const string OpenRequests =
        """
        GET https://config.moxaris.test/v1/values?key=k
        POST https://config.moxaris.test/v1/events?key=k {"name":"seen","userId":"{me}","value":1,"metadata":{"a":"b"}}
        GET https://search.moxaris.test/search?query=mi
        GET https://agreements.moxaris.test/latest?sid={agreements}&gkey=2&sig={me}
        POST https://agreements.moxaris.test/send?sid={agreements}&gid=2&cid=10241&vid=64010f2b7c1e5a0012d3b901&et=agreed&sig={me}
        GET https://tables.moxaris.test/v0/base/scenes_cms/?api_key=k&offset=100
        GET https://media.moxaris.test/users/{me}/profile.png
        GET https://cdn.moxaris.test/StandaloneLinux64/static/catalog.json
        PUT {upload} bytes
        GET https://www.moxaris.test/privacy
        """;

    /// <summary>
    /// Each line is the name of an action and its body. The action does not go into the address but
    /// into a header, as they are all posted to the same place.
    /// </summary>
    private const string IdentityRequests =
        """
        SignUp {"Username":"+12025550102","UserAttributes":[{"Name":"phone_number","Value":"+12025550102"}]}
        InitiateAuth {"AuthFlow":"CUSTOM_AUTH","AuthParameters":{"USERNAME":"+12025550101"}}
        InitiateAuth {"AuthFlow":"REFRESH_TOKEN_AUTH","AuthParameters":{"REFRESH_TOKEN":"1"}}
        RespondToAuthChallenge {"Session":"{session}","ChallengeResponses":{"USERNAME":"1","ANSWER":"__bzhpo__"},"ClientMetadata":{"medium":"sms","nonce":"n","timestamp":"17","signature":"00"}}
        GetUser {"AccessToken":"{access}"}
        UpdateUserAttributes {"AccessToken":"{access}","UserAttributes":[{"Name":"email","Value":"mira@moxaris.test"}]}
        DeleteUserAttributes {"AccessToken":"{access}","UserAttributeNames":["email"]}
        ForgotPassword {"Username":"+12025550101"}
        """;

    /// <summary>
    /// Each line is a whole body, posted to one address with both tokens: access as the bearer, id
    /// in a header of its own.
    /// </summary>
    private const string GraphRequests =
        """
        {"operationName":"GetUserProfile","variables":{"input":{"sub":"{me}","prefUsername":"Mira"}}}
        {"operationName":"GetMyProfile","variables":{"input":{}}}
        {"operationName":"UpsertUserProfile","variables":{"input":{"sub":"{me}","idempotencyKey":"1","prefUsername":"Mira","bio":"b","socialAccounts":{"instagram":"mi"},"setDollName":true}}}
        {"operationName":"SearchNFTs","variables":{"input":{"base":{"pagination":{"cursor":"","limit":25}},"filters":{"byFlowID":[1,2]}}}}
        """;

    /// <summary>
    /// Path and body, parted by the first blank. The line breaks of the form are spelled out as
    /// backslash sequences, since a real one would split the request in two; MakeAll turns them
    /// into real ones afterwards.
    /// </summary>
    private const string HelpdeskRequests =
        """
        /crm/v3/objects/contacts {"properties":{"email":"mira@moxaris.test"}}
        /crm/v3/objects/tickets {"properties":{"subject":"Hat"},"associations":[{"to":{"id":"101"}}]}
        /engagements/v1/engagements {"engagement":{"type":"NOTE"}}
        /files/v3/files --edge\r\nContent-Disposition: form-data; name="file"; filename="a.png"\r\n\r\nbytes\r\n--edge--\r\n
        """;

    /// <summary>
    /// Sent to the hooks address without a token. Some of these change settings of the services,
    /// which last until something sets them again or resets them.
    /// </summary>
    private const string HookRequests =
        """
        POST /push {"title":"Hi"}
        GET /pending?after=0
        POST /records {"kind":"event","name":"seen","properties":{"a":1}}
        GET /records?kind=event
        GET /codes?phone=%2B12025550101
        GET /tickets
        PUT /gates/force_upgrade true
        PUT /configs/dev_accounts {"a":"b"}
        POST /settings {"tokenSeconds":3600,"gateSet":"full"}
        """;

    /// <summary>
    /// Header holds name and value in one string, as in "x-id-token=abc", so that damage can hit
    /// either. Without a Body no content is sent, and without a Token no authorization.
    /// </summary>
    private sealed record Request(string Method, string Address, string? Body = null,
        string? Token = null, string? Header = null, string Type = "application/json");

    private List<Request> good = [];
    /// <summary>
    /// Counts runs of the trial, repeats of slow ones included. At 0, 500, 1000 and so on the list
    /// is made anew; the run at 0 must do so, as nothing can be chosen from an empty list.
    /// </summary>
    private int number;

    [Fact]
    public Task A_damaged_request_is_refused_and_ends_nothing() => Trials.Run(async damage =>
    {
        // What was there may have been changed or taken away by then.
        if (number++ % 500 == 0) good = [.. await MakeAll()];
        // Requests are records and the changes below make copies, so the list keeps the good ones
        // for later trials.
        var sent = damage.Choose(good);
        sent = damage.Next(sent.Body == null ? 2 : 5) switch
        {
            0 => sent with { Address = sent.Address[..15] + damage.In(sent.Address[15..]) },
            1 when sent.Header != null => sent with { Header = damage.In(sent.Header) },
            1 => sent with { Type = damage.In(sent.Type) },
            _ => sent with { Body = damage.In(sent.Body!) },
        };
        // Others would not leave this program.
        if (!Uri.TryCreate(sent.Address, UriKind.Absolute, out var address)
            || !address.Host.EndsWith(".moxaris.test", StringComparison.Ordinal) || !address.Host.All(char.IsAscii)) return;
        // A trial whose address was refused above has already ended as passed, with nothing sent.
        using var request = new HttpRequestMessage(new(sent.Method), address);
        // Byte content brings no content type of its own, so the one added next, damaged or not,
        // is the only one.
        if (sent.Body != null) request.Content = new ByteArrayContent(Encoding.UTF8.GetBytes(sent.Body));
        // Added without validation, as a damaged type would otherwise be refused here and not by
        // the service.
        request.Content?.Headers.TryAddWithoutValidation("Content-Type", Plain(sent.Type));
        if (sent.Token != null) request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", sent.Token);
        // The name is what stands before the first equals sign; whatever is not exactly
        // "x-id-token" goes out as the other header. If damage took the sign away, IndexOf gives
        // -1 and the slice begins at 0, so the whole string becomes the value.
        if (sent.Header != null) request.Headers.TryAddWithoutValidation(sent.Header.Split('=')[0] is "x-id-token" ? "x-id-token" : "X-Amz-Target",
            Plain(sent.Header[(sent.Header.IndexOf('=') + 1)..]));
        using var answer = await Client.SendAsync(request);
        // A 503 passes as a refusal, but any other status from 500 up fails the trial and shows
        // the damaged request.
        Assert.True((int)answer.StatusCode is < 500 or 503, $"{sent} gives {(int)answer.StatusCode}");
    });

    /// <summary>
    /// Line breaks and letters outside ASCII cannot go into a header as they are, so they are
    /// dropped: "a\r\né" becomes "a".
    /// </summary>
    private static string Plain(string header) => string.Concat(header.Where(char.IsAscii).Where(letter => !char.IsControl(letter)));

    /// <summary>
    /// The order matters: the reset comes before the sign-in, and the wearable before the look that
    /// wears it, which comes before the post that shows it.
    /// </summary>
    private async Task<IEnumerable<Request>> MakeAll()
    {
        await Send("POST", $"{Hooks}/reset");
        var me = await SignIn("+12025550101", "Mira");
        // Posts the body and gives back one field of the answer as text. An answer without that
        // field throws, which ends the trial as failed.
        async Task<string> Make(string address, object body, string id, string token) => (await Send("POST", address, body, token)).Json[id]!.ToString();
        var wearable = await Make($"{Main}/wearable", new { baseAssetName = "shirt_1", wearableDefinition = "{}", createdBy = me.UserId }, "wearableId", me.Id);
        var worn = new { animationId = "a", sceneId = "s", avatarDefinition = Wearing(wearable), videoClip = "v" };
        var look = await Make($"{Social}/look", worn, "lookId", me.Access);
        var known = new Dictionary<string, string>
        {
            ["{me}"] = me.UserId,
            ["{access}"] = me.Access,
            ["{agreements}"] = Options.AgreementsKey,
            ["{avatar}"] = await Make($"{Main}/avatar", new { userId = me.UserId, definition = "{}" }, "avatarId", me.Id),
            ["{wearable}"] = wearable,
            ["{look}"] = look,
            ["{post}"] = await Make($"{Social}/feed", new { lookId = look }, "feedId", me.Access),
            ["{upload}"] = await Make($"{Main}/image/{me.UserId}", new { path = "Looks/1.png" }, "presignedUrl", me.Id),
            ["{session}"] = (await Identity("InitiateAuth",
                new { AuthFlow = "CUSTOM_AUTH", AuthParameters = new { USERNAME = "+12025550101" } })).Json["Session"]!.ToString(),
        };
        // Only the known names are replaced, so an empty "{}" in a body stays. The filling comes
        // before the splitting, so a value must not hold a line break.
        IEnumerable<string> Lines(string text) => known.Aggregate(text, (filled, value) => filled.Replace(value.Key, value.Value)).Split('\n');
        // At most three parts, so blanks inside a body stay in it. "GET /pending?after=0" has only
        // two, and its body becomes null.
        IEnumerable<Request> Requests(string text, string host = "", string? token = null) =>
            Lines(text).Select(line => line.Split(' ', 3)).Select(parts => new Request(parts[0], host + parts[1], parts.ElementAtOrDefault(2), token));
        // For "GetUser {...}" the header ends in ".GetUser" and the body keeps the blank before
        // its brace, which JSON allows.
        return
        [
            .. Requests(MainRequests, Main, me.Id),
            .. Requests(SocialRequests, Social, me.Access),
            .. Requests(OpenRequests),
            .. Requests(HookRequests, Hooks),
            .. Lines(IdentityRequests).Select(line => new Request("POST", "https://identity.us-west-2.moxaris.test/",
                line[line.IndexOf(' ')..], null, $"X-Amz-Target=AWSCognitoIdentityProviderService.{line.Split(' ')[0]}")),
            .. Lines(GraphRequests).Select(line => new Request("POST", "https://graph.moxaris.test/consumer/graphql", line, me.Access, $"x-id-token={me.Id}")),
            .. Lines(HelpdeskRequests).Select(line => line.Split(' ', 2))
                .Select(parts => new Request("POST", "https://help.moxaris.test" + parts[0], parts[1].Replace("\\r\\n", "\r\n"), Options.HelpdeskToken,
                    null, parts[0].EndsWith("files") ? "multipart/form-data; boundary=edge" : "application/json")),
        ];
    }
}

/*
 * Checks the smaller services: profiles, search, subscriptions, agreements, helpdesk, content and
 * configuration, along with the hooks that steer them from outside. Most tests call a service by
 * its host name through Send or Graph, change something and read it back. The subscription tests
 * connect to the port directly and name the host in the path, as they need a socket. Faults, gates
 * and pushed messages are set through the hooks first and then show in what the services answer.
 */
using System.Net.Http.Headers;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.LocalServices.Tests;

/// <summary>The services beside the two back ends.</summary>
public sealed class OutsideServicesTests : ServicesTest
{
    [Fact]
    public async Task ProfilesChange()
    {
        var (mira, noor) = (await SignIn("+12025550101", "Mira"), await SignIn("+12025550102", "Noor"));
        // The bio is null if none is given, and the second change below relies on that.
        object Change(string name, string? bio = null) => new { sub = mira.UserId, prefUsername = name, firstName = "M", bio };
        Assert.Null((await Graph(mira, "UpsertUserProfile", Change("Vela", "hello")))["errors"]);
        await Graph(mira, "UpsertUserProfile", Change("Orla"));

        // Found by "orla" though the name is "Orla". The bio from the first change is still there,
        // so null in an update leaves the old value.
        var seen = (await Graph(noor, "GetUserProfile", new { sub = "", prefUsername = "orla" }))["data"]!["getUserProfile"]!;
        Assert.Equal((mira.UserId, "Orla", "M", "hello"),
            (seen["sub"]!.ToString(), seen["prefUsername"]!.ToString(), seen["firstName"]!.ToString(), seen["bio"]!.ToString()));
        // "noor" differs from the other user's name only by its capital, and that counts as taken.
        Assert.Equal("This user name is taken", (await Graph(mira, "UpsertUserProfile", Change("noor")))["errors"]![0]!["message"]!.ToString());
        // The first name is left out here and must stay "M".
        await Graph(mira, "UpsertUserProfile", new { sub = mira.UserId, prefUsername = "Orla", socialAccounts = new { instagram = "orla" } });
        var own = (await Graph(mira, "GetMyProfile"))["data"]!["getMyProfile"]!;
        // The own profile comes with other field names, such as "firstname", and without the bio
        // that GetUserProfile gave.
        Assert.Equal(("M", "orla", null), (own["firstname"]!.ToString(), own["instagram"]!.ToString(), own["bio"]?.ToString()));
        // An unknown user is no error: the whole answer is compared, and it holds null and no
        // "errors".
        Assert.Equal("""{"data":{"getUserProfile":null}}""", (await Graph(mira, "GetUserProfile", new { sub = "x", prefUsername = "" })).ToJsonString());
    }

    /// <summary>
    /// The text may begin the user name, or run from the first name into the last. Capitals don't
    /// matter, nor whether an accent is part of its letter or follows it as U+0308. The last name
    /// and the user name aren't joined, so "ek mira" finds nobody, and U+FFFE finds nobody though
    /// the last name holds it.
    /// </summary>
    [Theory]
    [InlineData("mir", 1)]
    [InlineData("ÄLVA e", 1)]
    [InlineData("A\u0308lva", 1)]
    [InlineData("zoë", 1)]
    [InlineData("\uFFFE", 0)]
    [InlineData("ek mira", 0)]
    public async Task PeopleAreFoundByEitherOfTheirNames(string text, int found)
    {
        var mira = await SignIn("+12025550101", "Mira");
        await Graph(mira, "UpsertUserProfile",
            new { sub = mira.UserId, prefUsername = "Mira", firstName = "Älva", lastName = "Ek Zoe\u0308\uFFFE" });
        var answer = await Send("GET", $"https://search.moxaris.test/search?query={Uri.EscapeDataString(text)}");
        Assert.Equal(found, answer.Json["creators"]!["hits"]!["hits"]!.AsArray().Count);
    }

    [Fact]
    public async Task SubscriptionsAnswerInBothProtocols()
    {
        // The two protocols differ in the words for starting and for data. The damaged messages
        // are JSON that breaks off, a key given twice and an escape for half a surrogate pair,
        // which can't become a text.
        foreach (var (protocol, start, data, damaged) in new[]
        {
            ("graphql-transport-ws", "subscribe", "next", "[{"), ("graphql-ws", "start", "data", """{"type":"ping","type":"ping"}"""),
            ("graphql-ws", "start", "data", """{"type":"\ud800"}"""),
        })
        {
            using var socket = new ClientWebSocket();
            socket.Options.AddSubProtocol(protocol);
            await socket.ConnectAsync(new Uri($"ws://127.0.0.1:{Port}/_host/graph.moxaris.test/consumer/graphql"), default);
            async Task Say(object message) => await socket.SendAsync(JsonSerializer.SerializeToUtf8Bytes(message), WebSocketMessageType.Text, true, default);
            async Task<string> Hear()
            {
                // One receive is taken as a whole message, so an answer has to fit into 1000
                // bytes.
                var buffer = new byte[1000];
                return JsonNode.Parse(Encoding.UTF8.GetString(buffer, 0, (await socket.ReceiveAsync(buffer, default)).Count))!["type"]!.ToString();
            }
            await Say(new { type = "connection_init" });
            Assert.Equal("connection_ack", await Hear());
            await Say(new { type = start, id = "7" });
            // The calls run from left to right, so the data has to come before "complete".
            Assert.Equal((data, "complete"), (await Hear(), await Hear()));
            await socket.SendAsync(Encoding.UTF8.GetBytes(damaged), WebSocketMessageType.Text, true, default);
            // The services must answer a damaged message with a proper close, not just drop the
            // connection.
            Assert.Equal(WebSocketMessageType.Close, (await socket.ReceiveAsync(new byte[9], default)).MessageType);
            await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, default);
        }
    }

    /// <summary>What fails in the services is logged, and each test looks there when it ends.</summary>
    [Fact]
    public async Task ADamagedFrameEndsASubscriptionQuietly()
    {
        // A plain TCP connection, because ClientWebSocket sends only valid frames.
        using var client = new TcpClient("127.0.0.1", Port);
        var stream = client.GetStream();
        // The handshake is written by hand; the empty line at its end completes the request.
        await stream.WriteAsync(Encoding.ASCII.GetBytes(
            "GET /_host/graph.moxaris.test/consumer/graphql HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n"
            + "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n\r\n"));
        using var reader = new StreamReader(stream);
        Assert.Contains("101", await reader.ReadLineAsync());
        // A first byte of 0xff sets all reserved bits and an unknown opcode, so a WebSocket reader
        // has to give up at the first frame.
        await stream.WriteAsync(Enumerable.Repeat((byte)0xff, 20).ToArray());
        // The services may hang up before all of it has reached them.
        await Record.ExceptionAsync(reader.ReadToEndAsync);
    }

    [Fact]
    public async Task AgreementsAreSignedOneByOne()
    {
        const string service = "https://agreements.moxaris.test";
        var key = Options.AgreementsKey;
        var mira = await SignIn("+12025550101");
        var published = (await Send("GET", $"{service}/published?sid={key}&gkey=g")).Json.AsObject();
        // Joins the states of the agreements in the order in which the service lists them, so
        // "false true" means that only the second is signed.
        async Task<string> Latest() => string.Join(
            ' ', (await Send("GET", $"{service}/latest?sid={key}&sig={mira.UserId}&gkey=g&tm=False")).Json.AsObject().Select(c => c.Value));
        Assert.Equal("false false", await Latest());
        // Takes the contract and its version from what was published, so the test needs no fixed
        // ids.
        Task<Reply> Sign(int index, string kind)
        {
            var (contract, version) = published.ElementAt(index);
            return Send("POST", $"{service}/send?sid={key}&sig={mira.UserId}&gid=1&cid={contract}&vid={version}&et={kind}&tm=False&server_side=true");
        }
        // Having seen an agreement isn't signing it, so the first one stays false below.
        await Sign(0, "displayed");
        await Sign(1, "agreed");
        Assert.Equal("false true", await Latest());
        await Sign(0, "agreed");
        Assert.Equal("true true", await Latest());
        // An unknown kind of event is refused with 400, an unknown key with 401.
        Assert.Equal(400, (await Sign(0, "liked")).Status);
        Assert.Equal(401, (await Send("POST", $"{service}/send?sid=s&sig={mira.UserId}&gid=1&cid=10241&vid=1&et=agreed")).Status);
    }

    [Fact]
    public async Task TheHelpdeskKeepsTickets()
    {
        const string service = "https://help.moxaris.test";
        var contact = new { properties = new { email = "a@b.test", firstname = "A" } };
        Assert.Equal(401, (await Send("POST", $"{service}/crm/v3/objects/contacts", contact, "wrong")).Status);
        Assert.Equal((201, """{"id":"101"}"""), Parts(await Send("POST", $"{service}/crm/v3/objects/contacts", contact, Options.HelpdeskToken)));
        // The same address again gives 409, and the text names the contact that exists, 101 from
        // the call before.
        Assert.Equal((409, "Contact already exists. Existing ID: 101"),
            Parts(await Send("POST", $"{service}/crm/v3/objects/contacts", contact, Options.HelpdeskToken)));

        // Built by hand, as this service takes the file as a multipart form and not as JSON.
        using var request = new HttpRequestMessage(HttpMethod.Post, $"{service}/files/v3/files");
        request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", Options.HelpdeskToken);
        request.Content = new MultipartFormDataContent
        {
            { new ByteArrayContent([1, 2, 3]), "file", "Screenshot.png" }, { new StringContent("/test"), "folderPath" },
        };
        using var file = await Client.SendAsync(request);
        Assert.Equal("""{"id":"301"}""", await file.Content.ReadAsStringAsync());

        // The quote and the SQL in the subject must come back letter for letter, which they
        // wouldn't if the text became part of a statement.
        await Send("POST", $"{service}/crm/v3/objects/tickets", new { properties = new { subject = "Hat '); drop table users" } }, Options.HelpdeskToken);
        Assert.Equal("Hat '); drop table users", (await Send("GET", $"{Hooks}/tickets")).Json["tickets"]![0]!["properties"]!["subject"]!.ToString());
    }

    [Fact]
    public async Task ContentIsRefusedUntilItIsReady()
    {
        const string query = "SELECT * FROM airtable.scenes_cms WHERE final_usage = 'Active' ORDER BY order_, collection ASC";
        var scenes = new MobilecmsApi(new Configuration { BasePath = Main });
        // There is no file with rows yet, and the services say so with 503 rather than with an
        // empty list.
        Assert.Equal(503, (await Assert.ThrowsAsync<ApiException>(() => scenes.GetMobileCmsAsync<JsonObject>(query))).ErrorCode);
        // The file is added while the services run, and the next request must find it without a
        // restart.
        var rows = Directory.CreateDirectory(Path.Combine(Options.ContentFolder, "rows")).FullName;
        File.WriteAllText(Path.Combine(rows, "scenes_cms.json"), """[{"asset_name":"plain","order_":1}]""");
        Assert.Equal("""[{"asset_name":"plain","order_":1}]""", (await Send("GET", $"{Main}/mobilecms?sqlQuery={Uri.EscapeDataString(query)}")).Text);
        // The known query with a second statement behind it must be refused.
        Assert.Equal(400, (await Send("GET", $"{Main}/mobilecms?sqlQuery={Uri.EscapeDataString(query + "; drop table users")}")).Status);

        // The other service reads the same rows but names the columns in its own way: asset_name
        // becomes "Asset Name".
        var table = (await Send("GET", "https://tables.moxaris.test/v0/base/scenes_cms/?api_key=k&filterByFormula={Status} = 'Active'")).Json;
        Assert.Equal("plain", table["records"]![0]!["fields"]!["Asset Name"]!.ToString());
    }

    [Fact]
    public async Task HooksSteerTheOtherServices()
    {
        await Send("POST", $"{Hooks}/push", new { title = "Hi", ab_uri = "quillapp://feed" });
        var pending = (await Send("GET", $"{Hooks}/pending?after=0")).Json["items"]!.AsArray();
        Assert.Equal(("push", "quillapp://feed"), (pending[0]!["kind"]!.ToString(), pending[0]!["data"]!["ab_uri"]!.ToString()));
        // The number n of an item serves as a cursor: asking after the last one seen gives only
        // newer items, here none.
        Assert.Empty((await Send("GET", $"{Hooks}/pending?after={pending[0]!["n"]}")).Json["items"]!.AsArray());

        const string values = "https://config.moxaris.test/v1/values?key=k&userId=u";
        // The set of gates is chosen first, then single values are put over it.
        await Send("POST", $"{Hooks}/settings", new { gateSet = "plain_feed" });
        await Send("PUT", $"{Hooks}/gates/force_upgrade", "true");
        await Send("PUT", $"{Hooks}/configs/dev_accounts", new { a = "b" });
        var seen = (await Send("GET", values)).Json;
        var gates = seen["gates"]!;
        // look_rating and trending come from the chosen set, force_upgrade from the value put by
        // hand.
        Assert.Equal("false true true", $"{gates["look_rating"]} {gates["trending"]} {gates["force_upgrade"]}");
        Assert.Equal("b", seen["configs"]!["dev_accounts"]!["a"]!.ToString());

        // Faults wait in a queue for their host and are used up in order: the first request gets a
        // 500, the second a broken connection, and the third works again.
        await Send("POST", $"{Hooks}/faults", new { host = "config.moxaris.test", status = 500, times = 1 });
        await Send("POST", $"{Hooks}/faults", new { host = "config.moxaris.test", status = "drop", times = 1 });
        Assert.Equal(500, (await Send("GET", values)).Status);
        await Assert.ThrowsAnyAsync<HttpRequestException>(() => Send("GET", values));
        Assert.Equal(200, (await Send("GET", values)).Status);
    }

    /// <summary>
    /// The cases are JSON that breaks off, a list and null in place of an object, and an object
    /// where a text belongs.
    /// </summary>
    [Theory]
    [InlineData("{")]
    [InlineData("[]")]
    [InlineData("null")]
    [InlineData("{\"animationId\":{}}")]
    public async Task BrokenBodiesAreRefused(string body)
    {
        var mira = await SignIn("+12025550101");
        Assert.Equal(400, (await Send("POST", $"{Social}/look", body, mira.Access)).Status);
        // A refused body must leave nothing behind, so the user still has no looks.
        Assert.Empty((await new LookApi(mira.Social).GetLooksByAsync(mira.UserId))!.Looks!);
    }

    [Fact]
    public async Task OversizedBodiesAreRefused()
    {
        var mira = await SignIn("+12025550101");
        // 25 << 20 is 26,214,400, so the body has 25 MiB.
        Assert.Equal(400, (await Send("POST", $"{Social}/look", new string(' ', 25 << 20), mira.Access)).Status);
    }

    private static (int, string) Parts(Reply reply) => (reply.Status, reply.Text);
}

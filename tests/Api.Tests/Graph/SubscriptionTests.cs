/*
 * Runs subscriptions of GraphQLClient against a real WebSocket on the loopback address. The
 * constructor starts an HttpListener and registers two callbacks, which write into received; the
 * test then plays the server, using Say and Hear. Subscribe and Unsubscribe each need the server
 * to act before they finish, so the tests start them, do the server's part and await them
 * afterwards. The socket state behind HttpUtils is static, so PreInit is called at both ends of a
 * test.
 */
using System.Net;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Text;
using Moxaris.Api.Graph;

namespace Moxaris.Api.Tests.Graph;

/// <summary>The far end is a socket here, which says what a test wants, also what the local services never say.</summary>
public sealed class SubscriptionTests : IDisposable
{
    private static readonly Request Request = new() { Query = "abc", OperationName = "Changes" };

    private readonly HttpListener listener = new();
    private readonly LogOfClients log = new();
    private readonly List<string> received = [];
    private readonly GraphQLClient client;
    /// <summary>
    /// Bounds the server's waits, so a client that stays silent fails the test instead of hanging
    /// it.
    /// </summary>
    private readonly CancellationTokenSource patience = new(TimeSpan.FromSeconds(20));

    public SubscriptionTests()
    {
        // HttpListener needs a definite port. Port 0 lets the system pick a free one, which is
        // read and released before the listener takes it.
        using var free = new TcpListener(IPAddress.Loopback, 0);
        free.Start();
        var address = $"http://127.0.0.1:{((IPEndPoint)free.LocalEndpoint).Port}/http/";
        free.Stop();
        listener.Prefixes.Add(address);
        listener.Start();
        client = new(new(address), new());
        HttpUtils.PreInit();
        // The first callback hears the data of any subscription, the second only that of Request.
        client.RegisterListener(data => received.Add("all: " + data));
        client.RegisterListener(Request, data => received.Add("one: " + data));
    }

    public void Dispose()
    {
        HttpUtils.PreInit();
        listener.Close();
        log.Dispose();
        patience.Dispose();
    }

    /// <summary>
    /// With graphql-transport-ws the headers travel in the payload of connection_init and the
    /// handshake carries none; with graphql-ws it is the other way round. The words for starting,
    /// data and stopping differ too.
    /// </summary>
    [Theory]
    [InlineData("graphql-transport-ws", """{"content-type":"application/json","Authorization":"Bearer t"}""", null, "subscribe", "next", "complete")]
    [InlineData("graphql-ws", "{}", "Bearer t", "start", "data", "stop")]
    public async Task Both_protocols_bring_data_whole(string protocol, string payload, string? header, string start, string data, string stop)
    {
        var subscribing = client.Subscribe(Request, authToken: "t", protocol: protocol);
        var context = await listener.GetContextAsync().WaitAsync(patience.Token);
        Assert.Equal(header, context.Request.Headers["Authorization"]);
        Assert.Equal(header == null ? null : "application/json", context.Request.ContentType);
        var server = (await context.AcceptWebSocketAsync(protocol)).WebSocket;
        Assert.True(await subscribing);
        Assert.Equal($$$"""{"type":"connection_init","payload":{{{payload}}}}""", await Hear(server));
        // The id is a fixed number here, so it must be the same in each process, which
        // string.GetHashCode would not give.
        Assert.Equal($$$"""{"id":"710393862","type":"{{{start}}}","payload":{"query":"abc","operationName":"Changes"}}""", await Hear(server));

        // This one must go unanswered: a reply to it would be heard below in place of the pong.
        await Say(server, """{"type":"ka"}""");
        await Say(server, """{"type":"ping"}""");
        Assert.Equal("""{"type":"pong"}""", await Hear(server));
        // Letters of several bytes lie across the ends of the pieces in which this is read.
        var text = "x" + string.Concat(Enumerable.Repeat("äé", 2000));
        // In UTF-8 the text has 1 + 2000 × 4 = 8001 bytes, sent as a single message, and each
        // callback must get it once.
        await Say(server, $$"""{"type":"{{data}}","id":"710393862","payload":"{{text}}"}""");
        // An id nobody subscribed to reaches only the general callback, which makes three entries
        // in all. Payloads arrive as JSON text, so strings keep their quotes.
        await Say(server, $$"""{"type":"{{data}}","id":"other","payload":1}""");
        while (received.Count < 3) await Task.Delay(5, patience.Token);
        Assert.Equal([$"all: \"{text}\"", $"one: \"{text}\"", "all: 1"], received);

        // Not awaited yet, because the client first sends its stop message and then a close, which
        // Hear has to answer.
        var leaving = client.Unsubscribe(Request);
        Assert.Contains($"\"type\":\"{stop}\"", await Hear(server));
        Assert.Equal("1000 Socket closed.", await Hear(server));
        await leaving;
        Assert.False(HttpUtils.IsWebSocketReady());
        Assert.DoesNotContain(log.Lines, line => line.StartsWith("error"));
    }

    [Fact]
    public async Task A_refused_connection_is_told_by_the_answer()
    {
        // With the listener gone the connection is refused, and Subscribe must return false, not
        // throw.
        listener.Close();
        Assert.False(await client.Subscribe(Request));
        Assert.Contains("error: Attempted to subscribe to a query without connecting to a WebSocket first!", log.Lines);
    }

    private Task Say(WebSocket server, string message) =>
        server.SendAsync(Encoding.UTF8.GetBytes(message), WebSocketMessageType.Text, true, patience.Token);

    /// <summary>
    /// Returns the next message as text, or code and reason of a close, such as "1000 Socket
    /// closed.", after answering it. It reads once into 1000 bytes, so it suits short messages
    /// only.
    /// </summary>
    private async Task<string> Hear(WebSocket server)
    {
        var buffer = new byte[1000];
        var message = await server.ReceiveAsync(buffer, patience.Token);
        if (message.MessageType != WebSocketMessageType.Close) return Encoding.UTF8.GetString(buffer, 0, message.Count);
        await server.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, patience.Token);
        return $"{(int)message.CloseStatus!} {message.CloseStatusDescription}";
    }
}

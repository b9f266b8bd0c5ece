/*
 * Sends one request with each client to a small TCP server on this machine, which stays silent,
 * breaks the connection or answers 500, and checks that the caller gets a message and the server
 * no second request. HostMapHandler leads the service addresses to the server's port. The
 * connections are real but the time limits run on the fake clock, so the test has to wait for the
 * server before it moves the time. Http.Handler and Http.Clock are shared by the process and are
 * put back in Dispose.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Moxaris.Api.Graph;
using Moxaris.Api.Helpdesk;
using Moxaris.Api.Web;
using Moxaris.Services.Api;
using Moxaris.Services.Auth;
using Moxaris.Services.Client;
using WebRequest = Moxaris.Api.Web.WebRequest;

namespace Moxaris.Api.Tests.Web;

/// <summary>Over real connections.</summary>
public sealed class SentOnceTests : IDisposable
{
    private static readonly HubspotConfig helpdesk = new()
    {
        AccessToken = "t", Address = "https://helpdesk.moxaris.test", Pipelines = new Dictionary<HubspotConfig.HubspotConfigType, (string, string)>(),
    };

    /// <summary>
    /// Read before the constructor's body replaces the handler, so that Dispose can restore it.
    /// </summary>
    private readonly HttpMessageHandler before = Http.Handler;
    private readonly FakeClock clock = new();
    private readonly LogOfClients log = new();
    private readonly Server server = new();

    public SentOnceTests() => (Http.Handler, Http.Clock) = (new HostMapHandler(server.Port), clock);

    /// <summary>What the server does once it has the whole request.</summary>
    public enum Fate { Silent, Breaks, Answers500 }

    /// <summary>
    /// Each client meets each fate, as a test case of its own.
    /// </summary>
    public static TheoryData<string, Fate> Requests() =>
        [.. from client in Clients.Keys from fate in Enum.GetValues<Fate>() select new TheoryDataRow<string, Fate>(client, fate)];

    /// <summary>Each gives what its caller hears.</summary>
    private static Dictionary<string, Func<Task<string>>> Clients { get; } = new()
    {
        ["REST, GET"] = () => Problem(new UserApi(new Configuration { BasePath = "https://api.moxaris.test" }).GetUserAsync()),
        ["REST, GET, blocking"] = () => Problem(Task.Run(() => new UserApi(new Configuration { BasePath = "https://api.moxaris.test" }).GetUser())),
        ["REST, POST"] = () => Problem(new WearableApi(new Configuration { BasePath = "https://api.moxaris.test" })
            .CreateWearableAsync(new(baseAssetName: "shirt", category: "c", createdBy: "u", wearableDefinition: new string('x', 1 << 20)))),
        ["Identity"] = () => Problem(new CognitoIDP("us-west-2").ChangePassword(new())),
        ["GraphQL"] = () => HttpUtils.PostRequest("https://graph.moxaris.test/", new Request { Query = "query Q { a }" }),
        ["Helpdesk"] = () => Problem(new HubspotService(helpdesk).CreateTicketAsync("1", "Lost", "", null, "")),
        ["Upload"] = async () =>
        {
            var request = new WebRequest("https://media.moxaris.test/video", "PUT", new byte[3 << 20]);
            // Send does not throw on failure here; what went wrong is read from Error.
            await request.Send();
            return request.Error;
        },
    };

    public void Dispose()
    {
        (Http.Handler, Http.Clock) = (before, TimeProvider.System);
        log.Dispose();
        server.Dispose();
    }

    [Theory, MemberData(nameof(Requests))]
    public async Task A_request_goes_out_once_and_ends_with_a_message(string client, Fate fate)
    {
        // The fate has to be set before the client starts, as the server reads it as soon as the
        // request is complete.
        server.Fate = fate;
        var problem = Clients[client]();
        // Moving the clock earlier could end the request while it is still being sent. The 20
        // seconds are real time and only keep a broken test from hanging.
        await server.HasAll.Task.WaitAsync(TimeSpan.FromSeconds(20));
        if (fate == Fate.Silent)
        {
            // The limit is 15 seconds: after 14.9 the call must still be waiting, and after 15.1
            // it must end. The short real delay gives a call that ended too early the time to show
            // it.
            clock.Advance(TimeSpan.FromSeconds(14.9));
            await Task.Delay(50);
            Assert.False(problem.IsCompleted);
            clock.Advance(TimeSpan.FromSeconds(0.2));
        }
        // Not every client hands its problem to the caller in full, so the log is searched along
        // with the returned text.
        var message = await problem.WaitAsync(TimeSpan.FromSeconds(20)) + string.Concat(log.Lines);
        Assert.Contains(fate switch { Fate.Silent => "No answer came in time.", Fate.Answers500 => "500", _ => "An error occurred while sending" }, message);
        // Nothing follows.
        clock.Advance(TimeSpan.FromMinutes(1));
        // The minute on the clock would set off a delayed retry, and the real delay lets it reach
        // the server to be counted.
        await Task.Delay(50);
        Assert.Equal(1, server.Requests);
    }

    private static async Task<string> Problem(Task request) => (await Assert.ThrowsAnyAsync<System.Exception>(() => request)).Message;

    private sealed class Server : IDisposable
    {
        /// <summary>
        /// Port 0 lets the system choose a free one, which Port reads once the listener has
        /// started.
        /// </summary>
        private readonly TcpListener listener = new(IPAddress.Loopback, 0);
        private readonly List<TcpClient> connections = [];
        private int requests;

        public Server()
        {
            listener.Start();
            _ = Accept();
        }

        public Fate Fate { get; set; }

        public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

        public int Requests => requests;

        /// <summary>
        /// Without this option the waiting test could go on inside Answer, on the server's own
        /// call.
        /// </summary>
        public TaskCompletionSource HasAll { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);

        public void Dispose()
        {
            listener.Dispose();
            connections.ForEach(connection => connection.Dispose());
        }

        private async Task Accept()
        {
            // The loop ends when Dispose stops the listener, which makes the pending accept throw
            // into a task that nobody awaits.
            while (true)
            {
                var connection = await listener.AcceptTcpClientAsync();
                // Keeping the connection holds it open in the silent case, until Dispose closes
                // it.
                connections.Add(connection);
                _ = Answer(connection);
            }
        }

        private async Task Answer(TcpClient connection)
        {
            var stream = connection.GetStream();
            // Latin-1 makes one character of each byte, so Content-Length, which counts bytes, can
            // be used as a number of characters.
            var reader = new StreamReader(stream, Encoding.Latin1);
            var length = 0;
            while (await reader.ReadLineAsync() is { Length: > 0 } line)
                if (line.StartsWith("Content-Length:", StringComparison.OrdinalIgnoreCase)) length = Convert.ToInt32(line[15..].Trim(), 10);
            var body = new char[length];
            // The client left before its body was complete, so this does not count as a request.
            if (length > 0 && await reader.ReadBlockAsync(body) < length) return;
            Interlocked.Increment(ref requests);
            if (Fate == Fate.Answers500) await stream.WriteAsync("HTTP/1.1 500 Internal Server Error\r\nContent-Length: 3\r\n\r\n500"u8.ToArray());
            if (Fate == Fate.Breaks) connection.Close();
            // The count is raised before this signal, so the test finds it up to date.
            // TrySetResult allows for a second request, where SetResult would throw and hide it.
            HasAll.TrySetResult();
        }
    }
}

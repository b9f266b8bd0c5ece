using System.Net;
using System.Net.Sockets;

namespace Moxaris.Api.Web;

/// <summary>All web traffic of the program leaves through here, so that one handler can lead or replace it.</summary>
public static class Http
{
    private static HttpMessageHandler handler = NewHandler();
    private static volatile HttpMessageInvoker sender = new(handler, disposeHandler: false);
    private static volatile Listener listener = new(TimeProvider.System);

    /// <summary>
    /// What requests really go through. May be replaced at any time; every client sends its next request through
    /// the new one. It must answer blocking sends as well as asynchronous ones.
    /// </summary>
    public static HttpMessageHandler Handler
    {
        get => handler;
        set
        {
            handler = value;
            sender = new HttpMessageInvoker(value, disposeHandler: false);
        }
    }

    /// <summary>
    /// Serves every caller; websockets connect through it too. It has no time-out of its own: pass a token that ends
    /// the wait.
    /// </summary>
    public static HttpClient Client { get; } = new(new CurrentHandler()) { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>Measures how long the answers to requests take, and when that is too long.</summary>
    public static TimeProvider Clock
    {
        get => listener.Clock;
        set => listener = new(value);
    }

    /// <summary>How long nobody has answered anything, although somebody asked.</summary>
    public static TimeSpan Silence => listener.Silence;

    /// <summary>
    /// Gets a request that was refused as nobody's, as after a long sleep, and puts newer tokens into it. False when there are none.
    /// Whoever is signed in sets it.
    /// </summary>
    public static Func<HttpRequestMessage, Task<bool>>? RenewTokens { get; set; }

    internal static Listener Listener => listener;

    /// <summary>A handler that uses the network as it is.</summary>
    public static SocketsHttpHandler NewHandler() => new()
    {
        AutomaticDecompression = DecompressionMethods.All,
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        UseCookies = false,
    };

    /// <summary>Through the network as it is now: it may have come back while somebody waited.</summary>
    internal static Task<HttpResponseMessage> SendOnce(HttpRequestMessage request, CancellationToken stop) => sender.SendAsync(request, stop);

    private sealed class CurrentHandler : HttpMessageHandler
    {
        protected override HttpResponseMessage Send(HttpRequestMessage request, CancellationToken stop) =>
            sender.Send(request, stop);

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            try
            {
                var answer = await listener.Hear(request, end => Resending.Send(request, end), stop).ConfigureAwait(false);
                if (answer.StatusCode != HttpStatusCode.Unauthorized || RenewTokens is not { } renew) return answer;
                if (!await renew(request).WaitAsync(stop).ConfigureAwait(false)) return answer;
                answer.Dispose();
                return await Resending.Send(request, stop).ConfigureAwait(false);
            }
            catch (SocketException exception)
            {
                // A connection that breaks in the moment in which it is made is told in another way than all others.
                throw new HttpRequestException(exception.Message, exception);
            }
        }
    }
}

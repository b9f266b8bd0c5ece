using System.Net;
using System.Net.Sockets;

namespace Moxaris.Api.Web;

/// <summary>All web traffic of the program leaves through here, so that one handler can lead or replace it. Each request is sent once.</summary>
public static class Http
{
    /// <summary>Gives a request so long as a whole, whether anything moves or not.</summary>
    public static readonly HttpRequestOptionsKey<TimeSpan> Limit = new(nameof(Limit));

    private static HttpMessageHandler handler = NewHandler();
    private static volatile HttpMessageInvoker sender = new(handler, disposeHandler: false);

    /// <summary>What requests really go through. May be replaced at any time; every client sends its next request through the new one.</summary>
    public static HttpMessageHandler Handler
    {
        get => handler;
        set
        {
            handler = value;
            sender = new HttpMessageInvoker(value, disposeHandler: false);
        }
    }

    /// <summary>Serves every caller; websockets connect through it too. How long it waits says <see cref="Standstill"/>.</summary>
    public static HttpClient Client { get; } = new(new CurrentHandler()) { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>Measures how long requests take.</summary>
    public static TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <summary>Hears the token of each request that was refused as nobody's. Whoever is signed in sets it.</summary>
    public static Action<string?>? Refused { get; set; }

    /// <summary>A handler that uses the network as it is.</summary>
    public static SocketsHttpHandler NewHandler() => new()
    {
        AutomaticDecompression = DecompressionMethods.All,
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        UseCookies = false,
    };

    private sealed class CurrentHandler : HttpMessageHandler
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            var standstill = new Standstill(request.Options.TryGetValue(Limit, out var limit) ? limit : null);
            try
            {
                // When a connection breaks, the platform would send again what has no body at all.
                request.Content = await standstill.Watch(request.Content ?? new ByteArrayContent([])).ConfigureAwait(false);
                var answer = await standstill.End(end => new ValueTask<HttpResponseMessage>(sender.SendAsync(request, end)), stop).ConfigureAwait(false);
                if (answer.StatusCode == HttpStatusCode.Unauthorized) Refused?.Invoke(request.Headers.Authorization?.Parameter);
                // From now on a websocket may be silent.
                if (answer.StatusCode != HttpStatusCode.SwitchingProtocols) answer.Content = await standstill.Watch(answer.Content).ConfigureAwait(false);
                return answer;
            }
            catch (SocketException exception)
            {
                // A connection that breaks in the moment in which it is made is told in another way than all others.
                throw new HttpRequestException(exception.Message, exception);
            }
        }
    }
}

using System.Net.WebSockets;
using System.Text;
using Moxaris.Api.Web;
using Moxaris.Services.Client;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Moxaris.Api.Graph;

/// <summary>The one websocket of all subscriptions. Whoever lost it opens a new one with the next subscription.</summary>
public static partial class HttpUtils
{
    public const string OlderProtocol = "graphql-ws";
    public const string NewerProtocol = "graphql-transport-ws";

    private static readonly JsonSerializerSettings reading = new() { DateParseHandling = DateParseHandling.None };
    private static readonly JsonSerializerSettings writing = new() { NullValueHandling = NullValueHandling.Ignore };

    /// <summary>For the server's part of the end.</summary>
    private static readonly TimeSpan longestFarewell = TimeSpan.FromSeconds(8);

    /// <summary>A websocket takes one message at a time. Whoever opens it holds this until it is open.</summary>
    private static readonly SemaphoreSlim sending = new(1);

    private static ClientWebSocket? webSocket;

    /// <summary>Gets the data of every subscription, as JSON.</summary>
    public static event Action<string>? SubscriptionDataReceived;

    /// <summary>The same for single subscriptions, by their ids.</summary>
    public static Dictionary<string, Action<string>?> SubscriptionDataReceivedPerChannel { get; private set; } = [];

    private static bool IsNewer => webSocket?.SubProtocol == NewerProtocol;

    /// <summary>Forgets the connection and all listeners.</summary>
    public static void PreInit()
    {
        Dispose();
        SubscriptionDataReceived = null;
        SubscriptionDataReceivedPerChannel = [];
    }

    public static bool IsWebSocketReady() => webSocket?.State is WebSocketState.Connecting or WebSocketState.Open;

    /// <summary>Opens the connection. One that fails is logged, and then the socket isn't ready.</summary>
    public static async Task WebSocketConnect(
        string url, IReadOnlyDictionary<string, string>? headers = null, string? authToken = null, string protocol = OlderProtocol)
    {
        var address = new UriBuilder(url);
        address.Scheme = address.Scheme == Uri.UriSchemeHttps ? Uri.UriSchemeWss : Uri.UriSchemeWs;
        Dispose();
        var socket = webSocket = new ClientWebSocket();
        socket.Options.AddSubProtocol(protocol);

        // The newer protocol proves who calls in its first message, the older one in the headers.
        var payload = new Dictionary<string, string>();
        if (protocol == NewerProtocol) payload["content-type"] = "application/json";
        if (authToken != null && protocol == NewerProtocol) payload["Authorization"] = "Bearer " + authToken;
        else if (authToken != null) socket.Options.SetRequestHeader("Authorization", "Bearer " + authToken);
        foreach (var (name, value) in headers ?? new Dictionary<string, string>()) socket.Options.SetRequestHeader(name, value);

        await sending.WaitAsync();
        try
        {
            ApiLog.Info("Websocket is connecting");
            await socket.ConnectAsync(address.Uri, protocol == NewerProtocol ? Http.Client : new HttpMessageInvoker(new JsonHandshake()), default);
            ApiLog.Info("Websocket is starting");
            await SendNow(socket, new { type = "connection_init", payload });
            ApiLog.Info("Websocket is updating");
            WebSocketUpdate();
        }
        catch (Exception exception)
        {
            ApiLog.Error(exception.Message);
        }
        finally
        {
            sending.Release();
        }
    }

    public static async Task<bool> WebSocketSubscribe(string id, Request request)
    {
        if (!IsWebSocketReady())
        {
            ApiLog.Error("Attempted to subscribe to a query without connecting to a WebSocket first!");
            return false;
        }
        await Send(() => new
        {
            id,
            type = IsNewer ? "subscribe" : "start",
            payload = new { query = request.Query, variables = request.Variables, operationName = request.OperationName },
        });
        return true;
    }

    public static async Task WebSocketUnsubscribe(string id)
    {
        if (IsWebSocketReady()) await Send(() => new { type = IsNewer ? "complete" : "stop", id });
        else ApiLog.Error("Attempted to unsubscribe to a query without connecting to a WebSocket first!");
    }

    public static async Task WebSocketDisconnect()
    {
        if (webSocket is not { State: WebSocketState.Open })
        {
            ApiLog.Error("Attempted to disconnect from a socket that was not open!");
            return;
        }
        using var end = new CancellationTokenSource(longestFarewell, Http.Clock);
        await webSocket.CloseAsync(WebSocketCloseStatus.NormalClosure, "Socket closed.", end.Token);
        Dispose();
    }

    /// <summary>Begins to hand out what arrives, until the connection ends.</summary>
    public static async void WebSocketUpdate()
    {
        try
        {
            while (webSocket is { } socket && IsWebSocketReady())
                if (!await Receive(socket)) return;
            ApiLog.Info("websocket was closed, stop the loop");
        }
        catch (Exception exception)
        {
            ApiLog.Error(exception.ToString());
        }
    }

    public static void Dispose()
    {
        webSocket?.Dispose();
        webSocket = null;
    }

    /// <summary>Takes one message. Tells whether others can follow it.</summary>
    private static async Task<bool> Receive(ClientWebSocket socket)
    {
        var text = await ReceiveText(socket);
        if (text == "") return false;
        var message = JsonConvert.DeserializeObject<JObject>(text, reading)!;
        var id = (string?)message["id"];
        switch ((string?)message["type"])
        {
            case "connection_ack": ApiLog.Info($"Websocket connection acknowledged ({id})."); return true;
            case "ka": return true;
            case "ping": await Send(() => new { type = "pong" }); return true;
            case "next" or "data": Deliver(id, message["payload"]); return true;
            case "complete": ApiLog.Info("Server sent complete, it's done sending data."); return true;
            case "error": throw new WebSocketException("Handshake error. Error: " + text);
            case "connection_error": throw new WebSocketException("Connection error. Error: " + text);
            case "subscription_fail": throw new WebSocketException("Subscription failed. Error: " + text);
            default: return false;
        }
    }

    /// <summary>Pieces can end within a letter, so they are joined before they are read.</summary>
    private static async Task<string> ReceiveText(ClientWebSocket socket)
    {
        using var whole = new MemoryStream();
        var piece = new byte[1024];
        WebSocketReceiveResult received;
        do
        {
            received = await socket.ReceiveAsync(piece, default);
            whole.Write(piece, 0, received.Count);
        }
        while (!received.EndOfMessage);
        return Encoding.UTF8.GetString(whole.GetBuffer(), 0, (int)whole.Length);
    }

    private static void Deliver(string? id, JToken? payload)
    {
        if (payload == null) return;
        var text = payload.ToString(Formatting.Indented);
        SubscriptionDataReceived?.Invoke(text);
        if (id != null) SubscriptionDataReceivedPerChannel.GetValueOrDefault(id)?.Invoke(text);
    }

    /// <summary>The message is made when its turn has come: only then it is known which protocol the server chose.</summary>
    private static async Task Send(Func<object> message)
    {
        await sending.WaitAsync();
        try
        {
            await SendNow(webSocket ?? throw new WebSocketException("The connection was closed."), message());
        }
        finally
        {
            sending.Release();
        }
    }

    private static Task SendNow(ClientWebSocket socket, object message) => socket.SendAsync(
        Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(message, writing)), WebSocketMessageType.Text, endOfMessage: true, default);

    /// <summary>Says in the handshake what will be sent. The platform leaves that out of the headers, as it belongs to a body.</summary>
    private sealed class JsonHandshake : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            request.Content = new ByteArrayContent([]) { Headers = { ContentType = new("application/json") } };
            return Http.Client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, stop);
        }
    }
}

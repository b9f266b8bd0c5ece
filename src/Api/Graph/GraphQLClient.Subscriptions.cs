/*
 * Runs GraphQL subscriptions over the websocket kept in HttpUtils. Subscribe opens the socket if
 * needed and records the id once the request was sent; Unsubscribe removes it and closes the
 * socket when no id is left. Listeners are kept in HttpUtils, apart from the running ids, so
 * registering one neither starts nor stops a subscription.
 */
using Moxaris.Services.Client;

namespace Moxaris.Api.Graph;

/// <summary>
/// Subscriptions. The websocket below is one for the whole program, but each client closes it after its own last
/// subscription: they all go through one client. A subscription without an id of its own goes by its text.
/// </summary>
public sealed partial class GraphQLClient
{
    /// <summary>
    /// An id enters only after a successful send, and an empty set is what lets CloseUnused
    /// disconnect.
    /// </summary>
    private readonly HashSet<string> runningSubscriptions = [];

    public Task<bool> Subscribe(
        Request request, IReadOnlyDictionary<string, string>? headers = null, string? authToken = null, string protocol = HttpUtils.OlderProtocol) =>
        Subscribe(IdOf(request), request, headers, authToken, protocol);

    /// <summary>Tells whether the subscription was sent. Listeners get what it brings.</summary>
    public async Task<bool> Subscribe(
        string id, Request request, IReadOnlyDictionary<string, string>? headers = null, string? authToken = null,
        string protocol = HttpUtils.OlderProtocol)
    {
        var all = WithDefaults(headers);
        if (!HttpUtils.IsWebSocketReady())
        {
            // Headers, token and protocol are used only here, so on a socket that is already open
            // this call's values have no effect.
            ApiLog.Info("websocket not ready: open connection");
            await HttpUtils.WebSocketConnect(endpoint, all, authToken, protocol);
        }
        if (await HttpUtils.WebSocketSubscribe(id, request))
        {
            runningSubscriptions.Add(id);
            return true;
        }
        // Keeps a socket opened just for this failed request from staying open; with other
        // subscriptions running it does nothing.
        await CloseUnused();
        return false;
    }

    public Task Unsubscribe(Request request) => Unsubscribe(IdOf(request));

    public async Task Unsubscribe(string id)
    {
        if (!HttpUtils.IsWebSocketReady()) return;
        if (!runningSubscriptions.Contains(id))
        {
            ApiLog.Error("Attempted to unsubscribe to a query without subscribing first!");
            return;
        }
        await HttpUtils.WebSocketUnsubscribe(id);
        // Has to come before CloseUnused, which would otherwise still count this id and leave the
        // socket open.
        runningSubscriptions.Remove(id);
        if (await CloseUnused()) ApiLog.Info("connection closed");
    }

    /// <summary>Hears of every subscription.</summary>
    public void RegisterListener(Action<string> listener) => HttpUtils.SubscriptionDataReceived += listener;

    public void UnregisterListener(Action<string> listener) => HttpUtils.SubscriptionDataReceived -= listener;

    /// <summary>
    /// Delegates are immutable, so the combined one must be stored back. For a new id the old value
    /// is null, and null + listener is just the listener.
    /// </summary>
    public void RegisterListener(string id, Action<string> listener) =>
        HttpUtils.SubscriptionDataReceivedPerChannel[id] = HttpUtils.SubscriptionDataReceivedPerChannel.GetValueOrDefault(id) + listener;

    public void UnregisterListener(string id, Action<string> listener)
    {
        // Removing the last listener leaves the key with a null value, which RegisterListener
        // copes with.
        if (HttpUtils.SubscriptionDataReceivedPerChannel.TryGetValue(id, out var listeners))
            HttpUtils.SubscriptionDataReceivedPerChannel[id] = listeners - listener;
    }

    public void RegisterListener(Request request, Action<string> listener) => RegisterListener(IdOf(request), listener);

    public void UnregisterListener(Request request, Action<string> listener) => UnregisterListener(IdOf(request), listener);

    private async Task<bool> CloseUnused()
    {
        if (runningSubscriptions.Count > 0) return false;
        ApiLog.Info("No running subscription remain: close connection");
        await HttpUtils.WebSocketDisconnect();
        return true;
    }

    /// <summary>
    /// Query must not be null. Only its text counts, so two requests with the same text share an id
    /// whatever else they hold; give them ids of their own to run them side by side.
    /// </summary>
    private static string IdOf(Request request) => request.Query!.ToMurmur2Hash().ToString();
}

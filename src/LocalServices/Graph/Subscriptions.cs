/*
 * Holds the WebSocket side of the GraphQL path. AnswerAsync accepts the socket with the first
 * offered protocol it knows, then answers messages one at a time until ReceiveAsync returns null.
 * A subscription gets its data and its completion at once, so no state is kept between messages.
 */
using System.Net.WebSockets;
using System.Text.Json;
using System.Text.Json.Nodes;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Graph;

/// <summary>Subscriptions in both protocols that the client speaks. Each gets one empty piece of data and ends.</summary>
internal static class Subscriptions
{
    private const string Newer = "graphql-transport-ws";
    private const string Older = "graphql-ws";
    /// <summary>
    /// In bytes: 1,048,576.
    /// </summary>
    private const int LargestMessage = 1 << 20;

    public static async Task<Answer?> AnswerAsync(Call call)
    {
        var sockets = call.Http.WebSockets;
        if (!sockets.IsWebSocketRequest) throw new Refusal(405, "Operations are sent with POST");
        // Null when the client offers neither name; the socket is then accepted without a protocol
        // and spoken to in the older form.
        var protocol = sockets.WebSocketRequestedProtocols.FirstOrDefault(name => name is Newer or Older);
        using var socket = await sockets.AcceptWebSocketAsync(protocol);
        var stop = call.Http.RequestAborted;
        while (await ReceiveAsync(socket, stop) is { } message)
        {
            switch (message["type"]?.ToString())
            {
                case "connection_init":
                    await SendAsync(socket, new { Type = "connection_ack" }, stop);
                    break;
                case "ping":
                    await SendAsync(socket, new { Type = "pong" }, stop);
                    break;
                // The first word belongs to the newer protocol and the second to the older. The ID
                // is echoed because the client matches answers to subscriptions by it. Types
                // without a case here are ignored.
                case "subscribe" or "start":
                    var id = message["id"]?.ToString();
                    await SendAsync(socket, new { Type = protocol == Newer ? "next" : "data", Id = id, Payload = new { Data = new { } } }, stop);
                    await SendAsync(socket, new { Type = "complete", Id = id }, stop);
                    break;
            }
        }
        // Open means that reading stopped on an unreadable or oversized message, CloseReceived
        // that the client ended. In other states, such as after a broken connection, closing would
        // throw.
        if (socket.State is WebSocketState.Open or WebSocketState.CloseReceived) await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, stop);
        return null;
    }

    /// <summary>Nothing when the client ends, or sends what can't be read.</summary>
    private static async Task<JsonObject?> ReceiveAsync(WebSocket socket, CancellationToken stop)
    {
        using var message = new MemoryStream();
        var buffer = new byte[4096];
        try
        {
            ValueWebSocketReceiveResult part;
            // A message may come in several parts, and JSON can be read only once the last has
            // arrived.
            do
            {
                part = await socket.ReceiveAsync(buffer.AsMemory(), stop);
                // Compares what was gathered before this part, so an accepted message can reach
                // the limit plus one buffer: 1,048,576 + 4,096 = 1,052,672 bytes.
                if (part.MessageType == WebSocketMessageType.Close || message.Length > LargestMessage) return null;
                message.Write(buffer, 0, part.Count);
            }
            while (!part.EndOfMessage);
            return Call.Read<JsonObject>(message.ToArray());
        }
        catch (Exception error) when (error is JsonException or WebSocketException or Refusal)
        {
            // Cancellation is not caught, so an aborted request leaves the loop as an exception
            // instead of going on to the close.
            return null;
        }
    }

    private static ValueTask SendAsync(WebSocket socket, object message, CancellationToken stop) => socket.SendAsync(
        JsonSerializer.SerializeToUtf8Bytes(message, Json.Options).AsMemory(), WebSocketMessageType.Text, endOfMessage: true, stop);
}

using System.Buffers;
using System.Net;

namespace Moxaris.Api.Web;

/// <summary>A body that tells of each piece that went out.</summary>
internal sealed class PiecewiseContent(byte[] bytes) : HttpContent
{
    private const int Piece = 1 << 16;

    public Action? Moved { get; set; }

    /// <summary>Takes a body that comes in, and tells how long each piece is before it is kept.</summary>
    public static async Task Read(HttpContent content, Stream target, Action<int> arrived, CancellationToken stop)
    {
        using var source = await content.ReadAsStreamAsync(stop).ConfigureAwait(false);
        // New memory for each answer would soon have to be tidied up, which halts the whole program.
        var piece = ArrayPool<byte>.Shared.Rent(Piece);
        for (int length; (length = await source.ReadAsync(piece, stop).ConfigureAwait(false)) > 0;)
        {
            arrived(length);
            await target.WriteAsync(piece.AsMemory(0, length), stop).ConfigureAwait(false);
        }
        // After a failure somebody may still write to it.
        ArrayPool<byte>.Shared.Return(piece);
    }

    protected override Task SerializeToStreamAsync(Stream stream, TransportContext? context) => SerializeToStreamAsync(stream, context, default);

    protected override async Task SerializeToStreamAsync(Stream stream, TransportContext? context, CancellationToken stop)
    {
        for (var start = 0; start < bytes.Length; start += Piece)
        {
            await stream.WriteAsync(bytes.AsMemory(start, Math.Min(Piece, bytes.Length - start)), stop).ConfigureAwait(false);
            Moved?.Invoke();
        }
    }

    protected override void SerializeToStream(Stream stream, TransportContext? context, CancellationToken stop) => stream.Write(bytes);

    protected override bool TryComputeLength(out long length)
    {
        length = bytes.Length;
        return true;
    }
}

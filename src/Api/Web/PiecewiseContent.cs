using System.Net;

namespace Moxaris.Api.Web;

/// <summary>A body that tells of each piece that went out.</summary>
internal sealed class PiecewiseContent(byte[] bytes) : HttpContent
{
    public const int Piece = 1 << 16;

    public Action? Moved { get; set; }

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

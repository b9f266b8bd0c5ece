/*
 * Guards one request with a single timer, which starts when the object is made. Watch wraps the
 * body that goes out and later the one that comes in, and each read of either passes through End,
 * which sets the timer back. So an upload that moves also prolongs the wait for the answer,
 * although that wait is one long step of End itself.
 */
namespace Moxaris.Api.Web;

/// <summary>Ends a request when for 15 s nothing moves, neither out nor in.</summary>
/// <param name="limit">Ends it after that time in place of this.</param>
internal sealed class Standstill(TimeSpan? limit)
{
    private const int Piece = 1 << 16;
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(15);

    private readonly CancellationTokenSource over = new(limit ?? patience, Http.Clock);

    /// <exception cref="HttpRequestException">The time is over.</exception>
    public async ValueTask<T> End<T>(Func<CancellationToken, ValueTask<T>> step, CancellationToken stop)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(stop, over.Token);
        try
        {
            var result = await step(end.Token).ConfigureAwait(false);
            // A step that ends after 10 s moves the deadline to 25 s. With a limit of 20 s it
            // stays at 20 s, however much arrives. A timer that has fired can't be revived here.
            if (limit == null) over.CancelAfter(patience);
            return result;
        }
        catch (OperationCanceledException late) when (over.IsCancellationRequested && !stop.IsCancellationRequested)
        {
            // A stop by the caller doesn't come here, but goes on as OperationCanceledException.
            throw new HttpRequestException("No answer came in time.", late);
        }
    }

    /// <summary>The same body, each piece of which counts as a movement.</summary>
    public async Task<HttpContent> Watch(HttpContent body)
    {
        var watched = new StreamContent(new Pieces(await body.ReadAsStreamAsync().ConfigureAwait(false), this), Piece);
        // The new content starts without the body's headers, so its type and encoding would be
        // lost.
        foreach (var (name, values) in body.Headers.NonValidated) watched.Headers.TryAddWithoutValidation(name, values);
        return watched;
    }

    private sealed class Pieces(Stream body, Standstill standstill) : Stream
    {
        public override bool CanRead => true;

        public override bool CanSeek => body.CanSeek;

        public override bool CanWrite => false;

        public override long Length => body.Length;

        public override long Position { get => body.Position; set => body.Position = value; }

        /// <summary>
        /// The timer also runs between reads: whoever pauses too long fails at the next one.
        /// </summary>
        public override ValueTask<int> ReadAsync(Memory<byte> piece, CancellationToken stop = default) =>
            standstill.End(end => body.ReadAsync(piece, end), stop);

        public override Task<int> ReadAsync(byte[] piece, int start, int length, CancellationToken stop) =>
            ReadAsync(piece.AsMemory(start, length), stop).AsTask();

        public override int Read(byte[] piece, int start, int length) => ReadAsync(piece, start, length, default).GetAwaiter().GetResult();

        public override long Seek(long offset, SeekOrigin origin) => body.Seek(offset, origin);

        public override void SetLength(long value) => throw new NotSupportedException();

        public override void Write(byte[] piece, int start, int length) => throw new NotSupportedException();

        public override void Flush()
        {
        }

        protected override void Dispose(bool disposing) => body.Dispose();
    }
}

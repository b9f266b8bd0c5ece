using System.IO.Pipes;
using System.Security.Cryptography;
using System.Text;

namespace Moxaris.Desktop;

/// <summary>
/// Keeps a data folder to one running program. Whoever starts another on it brings the window of the first to the front.
/// </summary>
public sealed class OnlyStart : IDisposable
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(5);

    private const byte Heard = 1;

    private readonly FileStream mark;
    private readonly string name;
    private readonly CancellationTokenSource end = new();

    private OnlyStart(FileStream mark, string name) => (this.mark, this.name) = (mark, name);

    /// <summary>Null when another program has the folder; it was told then.</summary>
    /// <exception cref="HangingException">The other program doesn't answer.</exception>
    /// <exception cref="IOException">Nobody can write there.</exception>
    /// <exception cref="UnauthorizedAccessException">This user may not write there.</exception>
    public static OnlyStart? Claim(string folder)
    {
        var name = "Moxaris-" + Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(folder)))[..16];
        // The other one may be about to end, or not yet listen.
        for (var begun = Environment.TickCount64; ;)
        {
            try
            {
                return new(new(Path.Combine(folder, "running"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None), name);
            }
            catch (IOException) when (Tell(name))
            {
                return null;
            }
            catch (IOException) when (CanWrite(folder))
            {
                if (Environment.TickCount64 - begun > patience.TotalMilliseconds) throw new HangingException();
            }
        }
    }

    /// <summary>Calls the action, on any thread, for each further start.</summary>
    public async Task ListenAsync(Action called)
    {
        while (!end.IsCancellationRequested)
        {
            try
            {
                using var pipe = new NamedPipeServerStream(name, PipeDirection.InOut, 1,
                    PipeTransmissionMode.Byte, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
                await pipe.WaitForConnectionAsync(end.Token).ConfigureAwait(false);
                called();
                pipe.WriteByte(Heard);
            }
            catch (OperationCanceledException)
            {
            }
            catch (IOException)
            {
                // The caller has gone, or the name is still taken for a moment.
                await Task.Delay(100).ConfigureAwait(false);
            }
        }
    }

    public void Dispose()
    {
        end.Cancel();
        mark.Dispose();
    }

    private static bool CanWrite(string folder)
    {
        try
        {
            File.Create(Path.Combine(folder, "probe"), 1, FileOptions.DeleteOnClose).Dispose();
            return true;
        }
        catch (IOException)
        {
            return false;
        }
    }

    private static bool Tell(string name)
    {
        try
        {
            using var pipe = new NamedPipeClientStream(".", name, PipeDirection.InOut, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
            pipe.Connect(200);
            // A connection alone may be one that the other never looked at.
            var answer = new byte[1];
            return pipe.ReadAsync(answer).AsTask().Wait(1000) && answer[0] == Heard;
        }
        catch (Exception exception) when (exception is TimeoutException or IOException or AggregateException)
        {
            return false;
        }
    }
}

public sealed class HangingException() : IOException("Moxaris is open already, but doesn't answer. End it, or restart the computer.");

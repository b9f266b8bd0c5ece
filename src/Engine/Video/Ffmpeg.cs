using System.ComponentModel;
using System.Diagnostics;

namespace Moxaris.Engine.Video;

/// <summary>A run of the ffmpeg program, which reads or writes what it is asked to through pipes.</summary>
public sealed class Ffmpeg : IDisposable
{
    private const int KeptLines = 5;

    private readonly Process process;
    private readonly Queue<string> complaints = new();

    /// <exception cref="VideoException">The program is not installed.</exception>
    public Ffmpeg(IEnumerable<string> arguments, bool takesInput = false)
    {
        var start = new ProcessStartInfo(Program)
        {
            RedirectStandardInput = takesInput,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            CreateNoWindow = true,
        };
        // It would read what somebody types into the terminal that the app was started from, and leave that without an echo.
        foreach (var argument in (string[])["-nostdin", "-hide_banner", "-loglevel", "error", "-y", .. arguments]) start.ArgumentList.Add(argument);
        process = new() { StartInfo = start };
        process.ErrorDataReceived += (_, line) => Remember(line.Data);
        try
        {
            process.Start();
        }
        catch (Win32Exception)
        {
            const string Missing = "Videos need the program ffmpeg, which isn't installed. Please install it.";
            throw new VideoException(Missing, Missing);
        }
        process.BeginErrorReadLine();
        // Asked for later, it could be closed twice at once.
        if (takesInput) Input = process.StandardInput.BaseStream;
    }

    /// <summary>Its name, or its path where the system doesn't find it by name.</summary>
    public static string Program { get; set; } = "ffmpeg";

    public Stream Input { get; } = Stream.Null;

    public Stream Output => process.StandardOutput.BaseStream;

    /// <summary>What it said went wrong.</summary>
    public string Complaint
    {
        get
        {
            lock (complaints) return complaints.Count > 0 ? string.Join(" ", complaints) : "ffmpeg gave no reason";
        }
    }

    /// <summary>Waits until it ends; false when it failed.</summary>
    public async Task<bool> WaitAsync(CancellationToken stop = default)
    {
        await process.WaitForExitAsync(stop).ConfigureAwait(false);
        return process.ExitCode == 0;
    }

    public void Dispose()
    {
        try
        {
            process.Kill();
            // Until then its files may not be touched everywhere.
            process.WaitForExit(1000);
        }
        catch (InvalidOperationException)
        {
            // It has ended by itself.
        }
        process.Dispose();
        Input.Dispose();
    }

    private void Remember(string? line)
    {
        if (string.IsNullOrWhiteSpace(line)) return;
        lock (complaints)
        {
            complaints.Enqueue(line.Trim());
            if (complaints.Count > KeptLines) complaints.Dequeue();
        }
    }
}

/// <summary>Says in plain words why a video can't be played or written.</summary>
/// <param name="advice">What people can do about it.</param>
public sealed class VideoException(string message, string? advice = null) : Exception(message)
{
    public string? Advice => advice;
}

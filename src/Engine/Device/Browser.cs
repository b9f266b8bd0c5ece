using System.Diagnostics;

namespace Moxaris.Engine.Device;

/// <summary>Opens pages in the user's own browser, and other things in the programs that the user has for them.</summary>
public static class Browser
{
    private static readonly TimeSpan LongestSearch = TimeSpan.FromSeconds(5);

    /// <summary>Gives the address under which this machine finds a page.</summary>
    public static Func<Uri, Uri> Lead { get; set; } = address => address;

    /// <summary>Opens the page for real. Tests and the driver put their own in its place.</summary>
    public static Action<Uri> Opener { get; set; } = Start;

    /// <summary>Gets the pages that no browser showed, so that people can be told where they are.</summary>
    public static Action<Uri>? Refused { get; set; }

    /// <summary>Only pages of the web and mail addresses ("mailto:") are opened; anything else is logged.</summary>
    public static void Open(string? address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var page) || page.Scheme is not ("https" or "http" or "mailto"))
        {
            Log.Warning($"This is no page to open: {address}");
            return;
        }
        page = page.Scheme == "mailto" ? page : Lead(page);
        if (!TryOpen(page)) Refused?.Invoke(page);
    }

    /// <summary>False when no program took the file.</summary>
    public static bool OpenFile(string path) => TryOpen(new(Path.GetFullPath(path)));

    private static bool TryOpen(Uri address)
    {
        try
        {
            Opener(address);
            return true;
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            return false;
        }
    }

    private static void Start(Uri page)
    {
        if (Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true }) is { } opener) Watch(opener, page);
    }

    // On some systems, what looks for a browser starts in any case, and soon ends without having found one.
    private static async void Watch(Process opener, Uri page)
    {
        using (opener)
        {
            var isOver = opener.WaitForExitAsync();
            if (await Task.WhenAny(isOver, Task.Delay(LongestSearch)) == isOver && opener.ExitCode != 0) Refused?.Invoke(page);
        }
    }
}

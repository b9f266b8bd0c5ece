using System.Diagnostics;

namespace Moxaris.Engine.Device;

/// <summary>Opens pages in the user's own browser, and other things in the programs that the user has for them.</summary>
public static class Browser
{
    private static readonly TimeSpan longestSearch = TimeSpan.FromSeconds(3);

    /// <summary>Gives the address under which this machine finds a page.</summary>
    public static Func<Uri, Uri> Lead { get; set; } = address => address;

    /// <summary>Opens the page for real; false when nothing did. Tests and the driver put their own in its place.</summary>
    public static Func<Uri, Task<bool>> Opener { get; set; } = Start;

    /// <summary>Gets the pages that no browser showed, so that people can be told where they are.</summary>
    public static Action<Uri>? Refused { get; set; }

    /// <summary>Only pages of the web and mail addresses ("mailto:") are opened; anything else is logged.</summary>
    public static async void Open(string? address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var page) || page.Scheme is not ("https" or "http" or "mailto"))
        {
            Log.Warning($"This is no page to open: {address}");
            return;
        }
        page = page.Scheme == "mailto" ? page : Lead(page);
        if (!await TryOpen(page)) Refused?.Invoke(page);
    }

    /// <summary>False when no program took the file.</summary>
    public static Task<bool> OpenFileAsync(string path) => TryOpen(new(Path.GetFullPath(path)));

    private static async Task<bool> TryOpen(Uri address)
    {
        try
        {
            return await Opener(address);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            return false;
        }
    }

    private static async Task<bool> Start(Uri address)
    {
        using var opener = Process.Start(new ProcessStartInfo(address.AbsoluteUri) { UseShellExecute = true });
        if (opener == null) return true;
        // On some systems, what looks for a program starts in any case, and soon ends without having found one.
        var end = opener.WaitForExitAsync();
        return await Task.WhenAny(end, Task.Delay(longestSearch)) != end || opener.ExitCode == 0;
    }
}

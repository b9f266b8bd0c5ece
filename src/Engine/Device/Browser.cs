using System.Diagnostics;

namespace Moxaris.Engine.Device;

/// <summary>Opens pages in the user's own browser, and other things in the programs that the user has for them.</summary>
public static class Browser
{
    /// <summary>Gives the address under which this machine finds a page.</summary>
    public static Func<Uri, Uri> Lead { get; set; } = address => address;

    /// <summary>Opens the page for real. Tests and the driver put their own in its place.</summary>
    public static Action<Uri> Opener { get; set; } = Start;

    /// <summary>Only pages of the web and mail addresses ("mailto:") are opened; anything else is logged.</summary>
    public static void Open(string? address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var page) || page.Scheme is not ("https" or "http" or "mailto"))
        {
            Log.Warning($"This is no page to open: {address}");
            return;
        }
        TryOpen(page.Scheme == "mailto" ? page : Lead(page));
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
        using var _ = Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true });
    }
}

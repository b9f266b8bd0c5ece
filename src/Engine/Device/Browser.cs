using System.Diagnostics;

namespace Moxaris.Engine.Device;

/// <summary>Opens pages in the user's own browser.</summary>
public static class Browser
{
    /// <summary>Gives the address under which this machine finds a page.</summary>
    public static Func<Uri, Uri> Lead { get; set; } = address => address;

    /// <summary>Opens the page for real. Tests and the driver put their own in its place.</summary>
    public static Action<Uri> Opener { get; set; } = Start;

    /// <summary>Only pages of the web are opened; anything else is logged.</summary>
    public static void Open(string? address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var page) || page.Scheme is not ("https" or "http"))
        {
            Log.Warning($"This is no page to open: {address}");
            return;
        }
        try
        {
            Opener(Lead(page));
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    private static void Start(Uri page)
    {
        using var _ = Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true });
    }
}

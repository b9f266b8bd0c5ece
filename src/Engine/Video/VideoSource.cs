using System.Globalization;

namespace Moxaris.Engine.Video;

/// <summary>How ffmpeg reaches a video: a file, or an address of the web.</summary>
internal static class VideoSource
{
    /// <param name="address">A path, a file:// address or one of the web.</param>
    public static string[] Arguments(string address, double start)
    {
        string[] from = start > 0 ? ["-ss", start.ToString("0.###", CultureInfo.InvariantCulture)] : [];
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.IsFile)
            return [.. from, "-protocol_whitelist", "file", "-i", "file:" + (uri?.LocalPath ?? Path.GetFullPath(address))];
        if (uri.Scheme is not ("http" or "https")) throw new VideoException($"Videos don't come from {uri.Scheme}: addresses.");
        // What a video from the web refers to may not be a file of this machine.
        var led = VideoPlayer.LeadAddress(uri);
        string[] host = led == uri ? [] : ["-headers", $"Host: {uri.IdnHost}\r\n"];
        return [.. from, "-protocol_whitelist", "http,https,tcp,tls", .. host, "-i", led.AbsoluteUri];
    }
}

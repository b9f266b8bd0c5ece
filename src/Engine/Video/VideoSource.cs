using System.Buffers.Binary;
using System.Globalization;

namespace Moxaris.Engine.Video;

/// <summary>How ffmpeg reaches a video: a file, or an address of the web.</summary>
internal static class VideoSource
{
    /// <param name="address">A path, a file:// address or one of the web.</param>
    public static string[] Arguments(string address, double start)
    {
        // What only looks like a video may be a list of other files, such as those of this machine.
        string[] from = ["-f", "mp4", .. start > 0 ? (string[])["-ss", start.ToString("0.###", CultureInfo.InvariantCulture)] : []];
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.IsFile)
            return [.. from, "-protocol_whitelist", "file", "-i", "file:" + (uri?.LocalPath ?? Path.GetFullPath(address))];
        if (uri.Scheme is not ("http" or "https")) throw new VideoException($"Videos don't come from {uri.Scheme}: addresses.");
        // What a video from the web refers to may not be a file of this machine.
        var led = VideoPlayer.LeadAddress(uri);
        string[] host = led == uri ? [] : ["-headers", $"Host: {uri.IdnHost}\r\n"];
        return [.. from, "-protocol_whitelist", "http,https,tcp,tls", .. host, "-i", led.AbsoluteUri];
    }

    /// <summary>False for an MP4 file without a sound track, which spares a program that would find none.</summary>
    public static bool MayHaveSound(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && !uri.IsFile) return true;
        try
        {
            using var file = File.OpenRead(uri?.LocalPath ?? address);
            // Boxes of a length and a name; "moov" describes the tracks.
            Span<byte> head = stackalloc byte[8];
            while (file.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) == head.Length)
            {
                var length = (int)BinaryPrimitives.ReadUInt32BigEndian(head) - head.Length;
                if (length < 0 || length > file.Length - file.Position) return true;
                if (!head[4..].SequenceEqual("moov"u8))
                {
                    file.Seek(length, SeekOrigin.Current);
                    continue;
                }
                var tracks = new byte[length];
                file.ReadExactly(tracks);
                return tracks.AsSpan().IndexOf("soun"u8) >= 0;
            }
        }
        catch (IOException)
        {
            // Whoever plays it tells what is wrong.
        }
        return true;
    }
}

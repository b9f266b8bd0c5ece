using Moxaris.Api.Web;
using Moxaris.Engine.Files;
using Moxaris.Limits;

namespace Moxaris.SocialFeeds;

/// <summary>
/// Videos of the web as files, each fetched once in a run of the app. When they take too much room, those go that nobody
/// asked for lately.
/// </summary>
public static class VideoFiles
{
    /// <summary>Of all together.</summary>
    private const long MostBytes = 100 << 20;

    private static readonly OrderedDictionary<string, Task<string?>> files = [];
    private static string? folder;

    static VideoFiles() => ProcessStatics.OnReset(() =>
    {
        files.Clear();
        folder = null;
    });

    /// <summary>The path of the whole video; null when it can't be had now, and the next call tries again.</summary>
    public static Task<string?> Get(string url)
    {
        // A finished one is among the latest again, unless its file is gone.
        if (files.Remove(url, out var known) && (!known.IsCompleted || File.Exists(known.Result)))
        {
            files.Add(url, known);
            return known;
        }
        return files[url] = Fetch(url, Path.Combine(folder ??= EmptyFolder(), $"{Guid.NewGuid():N}.mp4"));
    }

    /// <summary>The file is damaged: the next call gets the video anew.</summary>
    public static void Forget(string url, string path)
    {
        if (files.GetValueOrDefault(url) is not { IsCompletedSuccessfully: true } known || known.Result != path) return;
        files.Remove(url);
        try
        {
            File.Delete(path);
        }
        catch (IOException)
        {
            // It still plays somewhere; the next run of the app empties the folder.
        }
    }

    private static async Task<string?> Fetch(string url, string path)
    {
        try
        {
            var request = await Save(url, path);
            if (request.Result == WebRequestResult.Success)
            {
                MakeRoom();
                return path;
            }
            CrashReporter.LogWarning($"The video {url} can't be had: {request.Error}");
            File.Delete(path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            CrashReporter.LogHandledException(exception);
        }
        return null;
    }

    private static async Task<WebRequest> Save(string url, string path)
    {
        await using var file = File.Create(path);
        var request = new WebRequest(url) { MostBytes = Most.File, Target = file };
        await request.Send();
        return request;
    }

    private static void MakeRoom()
    {
        var room = MostBytes;
        for (var i = files.Count - 1; i >= 0; i--)
        {
            if (files.GetAt(i).Value is not { IsCompletedSuccessfully: true, Result: { } path } || !File.Exists(path)) continue;
            if ((room -= new FileInfo(path).Length) < 0) Forget(files.GetAt(i).Key, path);
        }
    }

    private static string EmptyFolder()
    {
        var videos = LocalCopies.WatchedVideos;
        if (Directory.Exists(videos)) Directory.Delete(videos, recursive: true);
        return Directory.CreateDirectory(videos).FullName;
    }
}

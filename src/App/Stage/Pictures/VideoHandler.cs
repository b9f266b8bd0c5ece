using Moxaris.Engine.Files;

namespace Moxaris.Stage;

/// <summary>The recorded videos of looks on this device, each under the id of its look.</summary>
public static class VideoHandler
{
    private const string defaultExtension = ".mp4";

    private static string VideoFolder => LocalCopies.Recordings;

    public static bool IsVideoAvailable(string fileName) => GetPathFor(fileName) != null;

    /// <summary>Null when there is none.</summary>
    public static string? GetPathFor(string fileName)
    {
        var path = PathOf(fileName);
        if (File.Exists(path)) return path;
        CrashReporter.Log(path + " doesn't exist", LogSeverity.Log);
        return null;
    }

    /// <summary>Takes the place of an older one, and tells where it is now.</summary>
    /// <param name="overrideFileName">Without one it keeps its own name.</param>
    public static string MoveVideo(string videoPath, string? overrideFileName)
    {
        var target = PathOf(overrideFileName ?? Path.GetFileNameWithoutExtension(videoPath));
        Directory.CreateDirectory(VideoFolder);
        SafeFile.Place(videoPath, target);
        return target;
    }

    public static void RenameFile(string oldFileName, string newFileName)
    {
        if (GetPathFor(oldFileName) is { } path) File.Move(path, PathOf(newFileName));
    }

    public static void DeleteVideo(string videoPath) => File.Delete(videoPath);

    public static void DeleteVideoInLibrary(string filename)
    {
        if (Directory.Exists(VideoFolder)) File.Delete(PathOf(filename));
    }

    /// <summary>All that lies directly in the folder.</summary>
    public static string[] GetVideoFilePaths() => Directory.GetFileSystemEntries(Directory.CreateDirectory(VideoFolder).FullName);

    /// <summary>Those directly in the folder.</summary>
    public static void DeleteAllVideosAt(string folder)
    {
        foreach (var file in Directory.CreateDirectory(folder).EnumerateFiles())
            if (file.Extension == defaultExtension) file.Delete();
    }

    /// <summary>What recordings that never ended have left behind.</summary>
    public static void DeleteAllVideosInProjectDirectory() => DeleteAllVideosAt(Folders.Data);

    /// <summary>Null when there is none.</summary>
    public static byte[]? ConvertVideoToByteArray(string fileName) => GetPathFor(fileName) is { } path ? File.ReadAllBytes(path) : null;

    /// <summary>Puts a copy into the user's gallery. False when there is none there now.</summary>
    public static async Task<bool> SaveVideoToCameraRoll(string fullPathToVideo)
    {
        if (File.Exists(fullPathToVideo))
            return await MobileGalleryManager.SaveFileToGallery(fullPathToVideo, $"MoxariRecording_{DateTime.Now:yyyy_MM_dd_HH_mm_ss_fff}{defaultExtension}");
        CrashReporter.LogWarning("Video File does not exist");
        return false;
    }

    /// <exception cref="ArgumentException">No video can be called so.</exception>
    internal static void CheckName(string fileName) => PathOf(fileName);

    /// <exception cref="ArgumentException">The name would lead out of the folder.</exception>
    private static string PathOf(string fileName) =>
        fileName != "" && Path.GetFileName(fileName) == fileName ? Path.Combine(VideoFolder, fileName + defaultExtension)
            : throw new ArgumentException($"No video can be called \"{fileName}\".", nameof(fileName));
}

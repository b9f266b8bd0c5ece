using Moxaris.Engine.Files;

namespace Moxaris.Core;

/// <summary>
/// Where copies lie on this device of what people made, shared, watched and were told. All of it can be had again, and goes when one of them
/// deletes their account: whoever keeps such copies has their place here.
/// </summary>
public static class LocalCopies
{
    public static string Uploads => Path.Combine(Folders.Data, "S3UploadCache");

    public static string Recordings => Path.Combine(Folders.Data, "VideoCaptures");

    public static string OwnFaces => Path.Combine(Folders.Data, "AvatarIcon");

    public static string SharedPictures => Path.Combine(Folders.Data, "Share");

    public static string ForOtherPrograms => Path.Combine(Folders.Data, "Opened");

    public static string WatchedVideos => Path.Combine(Folders.Downloads, "Videos");

    /// <summary>A file.</summary>
    public static string Experiments => Path.Combine(Folders.Data, "experiments.json");

    /// <summary>The folders stay, for those who go on.</summary>
    public static void Delete()
    {
        CrashReporter.Guard(() => File.Delete(Experiments));
        foreach (var folder in (string[])[Uploads, Recordings, OwnFaces, SharedPictures, ForOtherPrograms, WatchedVideos])
        {
            CrashReporter.Guard(() =>
            {
                if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
                Directory.CreateDirectory(folder);
            });
        }
    }
}

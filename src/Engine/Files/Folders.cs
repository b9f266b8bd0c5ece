namespace Moxaris.Engine.Files;

/// <summary>Where the app keeps its files. Tests and the driver point <see cref="Data"/> at a folder of their own.</summary>
public static class Folders
{
    private static string? data;

    /// <summary>What must survive a restart. It belongs to the app alone.</summary>
    public static string Data
    {
        get => data ??= Made(Path.Combine(Environment.GetFolderPath(
            Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Moxaris"));
        set
        {
            data = Made(Path.GetFullPath(value));
            Pictures = Path.Combine(data, "Pictures");
        }
    }

    /// <summary>The user's own pictures, or a folder of the tests.</summary>
    public static string Pictures { get; private set; } = UserPictures();

    /// <summary>Files that the app hands out beside its own data, such as exported pictures.</summary>
    public static string StreamingAssets => Made(Path.Combine(Data, "StreamingAssets"));

    /// <summary>What can be downloaded again. Anyone may empty it between runs.</summary>
    public static string Downloads => Made(Path.Combine(Data, "Downloads"));

    private static string UserPictures()
    {
        var folder = Environment.GetFolderPath(Environment.SpecialFolder.MyPictures);
        return folder.Length > 0 ? folder : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), "Pictures");
    }

    private static string Made(string path) => Directory.CreateDirectory(path).FullName;
}

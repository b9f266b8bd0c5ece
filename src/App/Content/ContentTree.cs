namespace Moxaris.Content;

/// <summary>Where the built content lies: beside an installed program, or among the build's results.</summary>
public static class ContentTree
{
    public static string Folder { get; set; } = Find();

    private static string Find()
    {
        for (var folder = AppContext.BaseDirectory; folder != null; folder = Path.GetDirectoryName(folder))
            if (Directory.Exists(Path.Combine(folder, "content", "StandaloneLinux64"))) return Path.Combine(folder, "content");
        return Path.Combine(AppContext.BaseDirectory, "content");
    }
}

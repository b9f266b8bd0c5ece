using Moxaris.Engine.Assets;

namespace Moxaris.Content;

/// <summary>Where the built content lies: beside an installed program, or among the build's results.</summary>
public static class ContentTree
{
    public static string Folder { get; set; } = Find();

    /// <summary>The catalogues and their assets.</summary>
    public static string Assets => Path.Combine(Folder, AssetCatalogs.Platform);

    private static string Find()
    {
        for (var folder = AppContext.BaseDirectory; folder != null; folder = Path.GetDirectoryName(folder))
            if (Directory.Exists(Path.Combine(folder, "content", AssetCatalogs.Platform))) return Path.Combine(folder, "content");
        return Path.Combine(AppContext.BaseDirectory, "content");
    }
}

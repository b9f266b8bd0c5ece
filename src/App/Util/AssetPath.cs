using Moxaris.Engine.Resources;

namespace Moxaris.Utils;

/// <summary>Finds built-in resources by the paths that settings name them with: "Assets/UI/Resources/Screens/Home.asset".</summary>
public static class AssetPath
{
    private const string RESOURCES_FOLDER_NAME = "Resources/";

    /// <summary>What follows the resources folder, without extension; empty for a path outside.</summary>
    public static string ConvertToResourcesPath(string? projectPath)
    {
        var folder = projectPath?.IndexOf(RESOURCES_FOLDER_NAME, StringComparison.OrdinalIgnoreCase) ?? -1;
        if (folder < 0) return "";
        var path = projectPath![(folder + RESOURCES_FOLDER_NAME.Length)..];
        path = path[..^Path.GetExtension(path).Length];
        return path.EndsWith('.') ? path[..^1] : path;
    }

    public static EngineObject? Load(string? projectPath, Type type) =>
        ConvertToResourcesPath(projectPath) is { Length: > 0 } path ? BuiltInResources.Load(path, type) : null;

    public static T? Load<T>(string? projectPath) where T : class => Load(projectPath, typeof(T)) as T;
}

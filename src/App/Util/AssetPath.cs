using Moxaris.Engine.Resources;

namespace Moxaris.Utils;

/// <summary>Finds built-in resources by the paths that settings name them with: "Assets/UI/Resources/Screens/Home.asset".</summary>
public static class AssetPath
{
    public const string ASSETS_FOLDER_NAME = "Assets/", RESOURCES_FOLDER_NAME = "/Resources/";

    private static readonly string folderName = RESOURCES_FOLDER_NAME[1..];

    public enum PathType { Project = 0, Resources = 1 }

    /// <summary>Says of which type the asset is that a text leads to.</summary>
    [AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
    public sealed class Attribute(Type type, PathType pathType = PathType.Project) : System.Attribute
    {
        public Type type { get; } = type;

        public PathType pathType { get; } = pathType;
    }

    /// <summary>What follows the resources folder, without extension; empty for a path outside.</summary>
    public static string ConvertToResourcesPath(string? projectPath)
    {
        var folder = projectPath?.IndexOf(folderName, StringComparison.OrdinalIgnoreCase) ?? -1;
        if (folder < 0) return "";
        var path = projectPath![(folder + folderName.Length)..];
        path = path[..^Path.GetExtension(path).Length];
        return path.EndsWith('.') ? path[..^1] : path;
    }

    public static EngineObject? Load(string? projectPath, Type type) =>
        ConvertToResourcesPath(projectPath) is { Length: > 0 } path ? BuiltInResources.Load(path, type) : null;

    public static T? Load<T>(string? projectPath) where T : class => Load(projectPath, typeof(T)) as T;
}

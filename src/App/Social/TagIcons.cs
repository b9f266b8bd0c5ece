using Moxaris.Components.Social.Model;
using Moxaris.Engine.Files;

namespace Moxaris.Social;

/// <summary>The pictures of tags, which stay on this device once they were loaded.</summary>
public static class TagIcons
{
    private static string Folder => Path.Combine(Folders.Data, "Tags", "Icons");

    /// <summary>The caller's reference; empty when nobody knows the tag, or its picture can't be had.</summary>
    public static async Task<Ref<Sprite>> Load(ITagsService tags, string? tagType)
    {
        if ((await tags.FetchAllTags()).Find(tag => tag.Type == tagType) is not { Url: { Length: > 0 } url })
        {
            CrashReporter.LogWarning("Could not find tag type: " + tagType);
            return default;
        }
        Directory.CreateDirectory(Folder);
        var file = Path.Combine(Folder, Path.GetFileName(new Uri(url).LocalPath) + ".png");
        if (!File.Exists(file)) await TextureUtils.PreloadAndSaveTextureFromUrl(url, file);
        var texture = TextureUtils.LoadTextureFromFile(file);
        if (texture.Item is { } picture) return CreateRef.FromDependentResource(CreateRef.FromEngineObject(new Sprite(picture)), texture);
        // A damaged copy is of no use: the next one who asks gets it anew.
        if (Directory.Exists(file)) Directory.Delete(file, recursive: true);
        else File.Delete(file);
        CrashReporter.LogWarning($"Tag type: {tagType} could not generate a thumbnail.");
        return default;
    }
}

using System.Globalization;
using System.Text.RegularExpressions;

namespace Moxaris.Components.Shaders;

/// <summary>Makes copies of textures that don't need their source any more. One that is still in use is given out again.</summary>
public sealed partial class TextureCopier : DataAsset
{
    public enum CopyType { SameAsSource = 0, Texture2D = 1, RenderTexture = 2 }

    public CopyType copyType;
    public bool cacheCopies = true;

    /// <summary>A texture that somebody holds by a reference is shared and not copied.</summary>
    public bool createNewRefForReferencedTextures;
    public bool cacheAndEnsureUniqueNames;
    public bool noWhiteSpacesInNames;
    public bool ensureFileSystemCompatibleNames;

    /// <summary>Copies are as readable as their source, and not compressed.</summary>
    public bool useSameConfigAsSource;
    public bool nonReadableCopies = true;
    public bool compressedCopies = true;
    public bool highQualityCompression;

    private readonly HandleCache<Texture, Texture> copiesCache = new();
    private readonly HashSet<string> usedNames = [];
    private readonly Dictionary<string, int> nameDuplicatesCount = [];

    /// <summary>The same as <see cref="Copy"/>, in a frame that has time for it.</summary>
    public async Task<Ref<Texture>> CopyAsync(Texture? texture, string? name = null)
    {
        await OperationQueue.EnqueueAsync(OperationCost.Unknown);
        return Copy(texture, name);
    }

    /// <summary>Empty when there is no texture, or none that can be copied.</summary>
    public Ref<Texture> Copy(Texture? texture, string? name = null)
    {
        if (!texture.IsAlive()) return default;
        if (createNewRefForReferencedTextures && ReferencedResourcesTracker.TryGetNewReference(texture, out var source)) return source;
        if (cacheCopies && copiesCache.TryGetNewReference(texture, out var known)) return known;
        Texture copy;
        try
        {
            copy = CreateCopyBasedOnConfig(texture);
        }
        catch (Exception exception)
        {
            CrashReporter.LogError($"[TextureCopier] something went wrong while trying to copy {texture}\n{exception}");
            return default;
        }
        copy.Name = CacheAndValidateTextureName(name ?? texture.Name);
        var reference = CreateRef.FromEngineObject(copy);
        if (cacheCopies) copiesCache.CacheHandle(texture, reference);
        return reference;
    }

    /// <summary>The name as the settings want it. The second texture of a name gets "(1)" behind it, and so on.</summary>
    public string CacheAndValidateTextureName(string? name)
    {
        if (string.IsNullOrEmpty(name)) name = "unnamed";
        else
        {
            name = name.Trim();
            if (noWhiteSpacesInNames) name = WhiteSpace().Replace(name, "_");
            if (ensureFileSystemCompatibleNames) name = FileSystemUtils.RemoveInvalidFileNameChars(name);
        }
        if (!cacheAndEnsureUniqueNames || usedNames.Add(name)) return name;
        name += $"({nameDuplicatesCount[name] = nameDuplicatesCount.GetValueOrDefault(name) + 1})";
        usedNames.Add(name);
        return name;
    }

    /// <summary>A name for the copy out of those of material (0), texture (1) and property (2). Null for an empty format.</summary>
    internal static string? NameOf(string format, Material material, Texture texture, string property) =>
        format.Length > 0 ? string.Format(CultureInfo.InvariantCulture, format, material.Name, texture.Name, property) : null;

    /// <summary>Forgets copies and names. Whoever holds a copy keeps it.</summary>
    public void ClearCache()
    {
        copiesCache.Clear();
        usedNames.Clear();
        nameDuplicatesCount.Clear();
    }

    private Texture CreateCopyBasedOnConfig(Texture texture)
    {
        if (texture is RenderTexture { Layers: > 1 })
            throw new NotSupportedException($"Texture type {texture.GetType()} with layers is not supported for copying");
        if (copyType == CopyType.RenderTexture || copyType == CopyType.SameAsSource && texture is RenderTexture) return texture.ToRenderTexture();
        if (useSameConfigAsSource) return texture.ToTexture2D(nonReadable: !texture.IsReadable, TextureCompression.None);
        return texture.ToTexture2D(nonReadableCopies,
            !compressedCopies ? TextureCompression.None : highQualityCompression ? TextureCompression.High : TextureCompression.Normal);
    }

    [GeneratedRegex(@"\s+")]
    private static partial Regex WhiteSpace();
}

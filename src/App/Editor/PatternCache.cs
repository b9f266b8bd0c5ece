using System.Diagnostics.CodeAnalysis;
using Moxaris.CustomWearables.Model;

namespace Moxaris.Customization.Designer;

/// <summary>Patterns as they were last adjusted, by their textures. Whoever goes back to one finds it as it was.</summary>
public sealed class PatternCache
{
    private readonly Dictionary<string, Pattern> patterns = [];

    /// <summary>Keeps a copy, which stays until the pattern looks different.</summary>
    public void CachePattern(Pattern? pattern)
    {
        if (pattern?.TextureId is { Length: > 0 } id && !pattern.IsEquivalentTo(patterns.GetValueOrDefault(id))) patterns[id] = pattern.DeepCopy();
    }

    /// <summary>Whoever changes it copies it before.</summary>
    public bool TryGetCachedPattern(string? patternId, [NotNullWhen(true)] out Pattern? pattern)
    {
        pattern = patternId == null ? null : patterns.GetValueOrDefault(patternId);
        return pattern != null;
    }

    public void Forget(string patternId) => patterns.Remove(patternId);

    public void ClearCache() => patterns.Clear();
}

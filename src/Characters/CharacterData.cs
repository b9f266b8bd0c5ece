using Moxaris.Engine.Objects;

namespace Moxaris.Characters;

/// <summary>The weight of a blend shape, 0 to 1, and whether the next build works it into the vertices.</summary>
public readonly record struct BlendShapeRecord(float Weight, bool IsBaked);

/// <summary>What a character remembers over all its builds.</summary>
public sealed class CharacterData : Component
{
    [Authored] private readonly Dictionary<string, BlendShapeRecord> blendShapes = [];

    /// <summary>Fires when a build is finished and everything is in its place.</summary>
    public event Action? CharacterUpdated;

    /// <summary>Exists whether or not a mesh has the shape.</summary>
    public IReadOnlyDictionary<string, BlendShapeRecord> BlendShapes => blendShapes;

    internal event Action<string, BlendShapeRecord>? BlendShapeChanged;

    /// <summary>Shows at once, unless the shape is baked.</summary>
    public void SetBlendShapeWeight(string name, float weight) => Set(name, blendShapes.GetValueOrDefault(name) with { Weight = weight });

    public void SetBlendShapeBaked(string name, bool isBaked) => Set(name, blendShapes.GetValueOrDefault(name) with { IsBaked = isBaked });

    public bool RemoveBlendShape(string name)
    {
        if (!blendShapes.Remove(name)) return false;
        BlendShapeChanged?.Invoke(name, default);
        return true;
    }

    internal void NotifyUpdated() => CharacterUpdated?.Invoke();

    private void Set(string name, BlendShapeRecord record)
    {
        blendShapes[name] = record;
        BlendShapeChanged?.Invoke(name, record);
    }
}

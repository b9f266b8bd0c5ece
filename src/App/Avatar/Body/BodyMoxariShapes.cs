/*
 * Reads and writes the body's DNA and blend shape values by name, straight in moxari.Avatar,
 * keeping no copy. Writes that need a build to show call SetBodyAvatarDirty, and setting a value
 * that is there already is dropped to spare a build. Unknown names read as 0, so only the Contains
 * methods tell them from a true 0.
 */
using Moxaris.Characters;

namespace Moxaris.Components.Avatars;

/// <summary>The DNA values of the body that is worn now.</summary>
internal sealed class BodyMoxariDnaManager(BodyMoxari moxari)
{
    /// <summary>
    /// True says that the body has the name, even if the value was there already; false changes
    /// nothing.
    /// </summary>
    public bool SetDna(string? name, float value)
    {
        if (name == null || !moxari.Avatar.DnaSetters.TryGetValue(name, out var setter)) return false;
        if (setter.Value == value) return true;
        setter.Set(value);
        moxari.SetBodyAvatarDirty();
        return true;
    }

    public float GetDna(string? name) =>
        name != null && moxari.Avatar.DnaSetters.TryGetValue(name, out var setter) ? setter.Value : 0;

    public bool ContainsDna(string? name) => name != null && moxari.Avatar.DnaSetters.ContainsKey(name);
}

/// <summary>Blend shapes by name. Only baked ones need a build to show.</summary>
internal sealed class BodyMoxariBlendShapesManager(BodyMoxari moxari)
{
    public void SetBlendShape(string? name, float value)
    {
        // A name without a record passes this test even with the value 0, and is handed on to
        // Data.
        if (name == null || moxari.Avatar.Data.BlendShapes.TryGetValue(name, out var record) && record.Weight == value) return;
        moxari.Avatar.Data.SetBlendShapeWeight(name, value);
        if (IsBlendShapeBaked(name)) moxari.SetBodyAvatarDirty();
    }

    public void SetBlendShape(string? name, float value, bool baked)
    {
        if (name == null || moxari.Avatar.Data.BlendShapes.TryGetValue(name, out var record) && record.Weight == value && record.IsBaked == baked) return;
        // Read before the change, because a shape that stops being baked needs a build too: there
        // baked is false and only wasBaked is true.
        var wasBaked = IsBlendShapeBaked(name);
        moxari.Avatar.Data.SetBlendShapeBaked(name, baked);
        moxari.Avatar.Data.SetBlendShapeWeight(name, value);
        if (baked || wasBaked) moxari.SetBodyAvatarDirty();
    }

    public float GetBlendShape(string? name) =>
        name != null && moxari.Avatar.Data.BlendShapes.TryGetValue(name, out var record) ? record.Weight : 0;

    public bool RemoveBlendShape(string? name)
    {
        if (name == null || !moxari.Avatar.Data.RemoveBlendShape(name)) return false;
        moxari.SetBodyAvatarDirty();
        return true;
    }

    public bool IsBlendShapeBaked(string? name) =>
        name != null && moxari.Avatar.Data.BlendShapes.TryGetValue(name, out var record) && record.IsBaked;

    public bool ContainsBlendShape(string? name) => name != null && moxari.Avatar.Data.BlendShapes.ContainsKey(name);
}

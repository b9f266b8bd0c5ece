namespace Moxaris.Components.Avatars;

/// <summary>A whole figure: a body and how far each of its modifiers goes.</summary>
public sealed class MxSkelModifierPreset : DataAsset
{
    public string? StartingBodyVariation;
    public List<MxSkelModValue> MxSkelModValues = [];

    /// <summary>Whether both give the same figure, whatever the order of their values.</summary>
    public bool EqualsVisually(MxSkelModifierPreset other) =>
        StartingBodyVariation == other.StartingBodyVariation && MxSkelModValues.Count == other.MxSkelModValues.Count &&
        MxSkelModValues.TrueForAll(value => other.MxSkelModValues.Exists(same => same == value));
}

/// <summary>The weight of a modifier; sorts by name.</summary>
public readonly record struct MxSkelModValue(string Name, float Value) : IComparable<MxSkelModValue>
{
    public int CompareTo(MxSkelModValue other) => string.CompareOrdinal(Name, other.Name);
}

/// <summary>How pickers show a preset.</summary>
public sealed class MxSkelModifierPresetIcon : DataAsset
{
    /// <summary>Where the preset lies among the built-in resources.</summary>
    public string PresetAddress = "";

    public Sprite? Icon;
    public MxSkelPresetGender FilterGender;
}

public enum MxSkelPresetGender { None = 0, Female = 1, Male = 2, Androgynous = 3 }

namespace Moxaris.Components.Avatars;

public readonly record struct DnaEntry(string Name, float Value);

/// <summary>One shape of an area of the face, the slot.</summary>
public sealed class BlendShapeAsset(string? id, string lod, string slot, DnaEntry[]? dna) : IAsset
{
    public string? Id => id;

    public string Lod => lod;

    public string Slot => slot;

    public DnaEntry[]? Dna => dna;
}

/// <summary>A whole face.</summary>
public sealed class BlendShapePresetAsset(string? id, BlendShapeAsset[]? blendShapeAssets) : IAsset
{
    public string? Id => id;

    public string Lod => AssetLod.Mid;

    public BlendShapeAsset[]? BlendShapeAssets => blendShapeAssets;
}

using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Models;

public enum BlendShapeType { None = 0, Eyes = 1, Jaw = 2, Lips = 3, Nose = 4, Brow = 5 }

/// <summary>The generation of avatars that a face shape belongs to.</summary>
public enum BlendShapeTag { Gen4 = 0, Quill = 1 }

/// <summary>A part of the body's shape, and how much of it.</summary>
public sealed class DNAItem
{
    public string? Name { get; set; }

    public float Value { get; set; }
}

/// <summary>One shape of one area of the face.</summary>
public sealed class BlendShapeDataContainer : OrderedDataAsset
{
    public BlendShapeType Type { get; set; }

    public BlendShapeTag Tag { get; set; }

    public Texture? MaleIcon { get; set; }

    public Texture? FemaleIcon { get; set; }

    public Texture? UnifiedIcon { get; set; }

    public string? BlendShapeIdentifier { get; set; }

    public List<DNAItem> DNA { get; set; } = [];
}

/// <summary>Shapes that their authors keep together.</summary>
public sealed class BlendShapesList : DataAsset
{
    public List<BlendShapeDataContainer> BlendShapeContainers { get; set; } = [];
}

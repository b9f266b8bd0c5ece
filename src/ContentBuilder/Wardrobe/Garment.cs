using System.Numerics;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>A garment as its designer sees it: how it is cut, how it hangs, and what it is made of in each colour.</summary>
public sealed partial record Garment
{
    /// <summary>Its kind, a number and a word. All ids of its things begin with it.</summary>
    public required string Style { get; init; }

    public WearableKind Kind => WearableKind.Of(Style);

    public required string Name { get; init; }

    /// <summary>Cuts its right half out of the skin of the body.</summary>
    public required Func<BodySurface, Cloth> Cut { get; init; }

    /// <summary>What it is sewn of; each piece is laid flat to be painted.</summary>
    public required Piece[] Pieces { get; init; }

    /// <summary>Whether left and right are sewn together in the middle.</summary>
    public bool HasCentreSeam { get; init; }

    /// <summary>How wide it is, and how it hangs.</summary>
    public Fit Fit { get; init; } = new();

    /// <summary>Rounds of evening out how bones and builds move what was sewn on.</summary>
    public int BoneBlending { get; init; } = 12;

    /// <summary>What may be worn below it and must not come through.</summary>
    public Garment[] Over { get; init; } = [];

    /// <summary>Garments that may be worn under this open one. What nobody sees of them is hidden.</summary>
    public Garment[] Covers { get; init; } = [];

    /// <summary>Where open garments show their inside.</summary>
    public Func<Vector3, bool> IsLined { get; init; } = _ => false;

    public float Thickness { get; init; } = 0.0022f;

    public float Hem { get; init; } = 0.012f;

    /// <summary>How far from the hems the skin below is hidden. What swings needs more.</summary>
    public float Margin { get; init; } = 0.03f;

    public int TextureSize { get; init; } = 1024;

    /// <summary>Whether long hair and bags must lie over a collar or a hood.</summary>
    public bool HasCollar { get; init; }

    public Collision Collision { get; init; } = new();

    /// <summary>The colours that it comes in; the first one is "skin0000". New ones go to the end.</summary>
    public required (string Name, int Rgb)[] Colors { get; init; }

    /// <summary>What a spot of the cloth looks like, in one of the colours.</summary>
    public required Func<Spot, Vector3, Ink> Paint { get; init; }
}

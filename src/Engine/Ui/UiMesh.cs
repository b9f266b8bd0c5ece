using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.Engine.Ui;

/// <summary>Quads of one graphic in the coordinates of its rectangle, each with a texture.</summary>
public sealed class UiMesh
{
    /// <summary>Four vertices a quad: bottom left, top left, top right, bottom right.</summary>
    public List<UiVertex> Vertices { get; } = [];

    /// <summary>Where quads with another texture than before begin.</summary>
    internal List<(int FirstQuad, Texture? Texture)> Textures { get; } = [];

    /// <summary>By how much the quads were moved to stand on whole pixels, in real ones. Placing the mesh makes up for it.</summary>
    internal Vector2 Rounding { get; set; }

    internal int Version { get; set; }

    internal int QuadCount => Vertices.Count / 4;

    public void Clear()
    {
        Vertices.Clear();
        Textures.Clear();
    }

    /// <summary>The quads that follow show this texture; null, and the start, is plain white.</summary>
    public void Use(Texture? texture)
    {
        if (Textures.Count == 0 ? texture != null : Textures[^1].Texture != texture) Textures.Add((QuadCount, texture));
    }

    /// <summary>Adds a quad of any shape; its corners go round.</summary>
    public void AddQuad(UiVertex a, UiVertex b, UiVertex c, UiVertex d)
    {
        Vertices.Add(a);
        Vertices.Add(b);
        Vertices.Add(c);
        Vertices.Add(d);
    }

    public void AddQuad(Rect rect, Vector2 uvMin, Vector2 uvMax, Color color)
    {
        var packed = color.ToRgba32();
        Vertices.Add(new(rect.Min, uvMin, packed));
        Vertices.Add(new(new(rect.Min.X, rect.Max.Y), new(uvMin.X, uvMax.Y), packed));
        Vertices.Add(new(rect.Max, uvMax, packed));
        Vertices.Add(new(new(rect.Max.X, rect.Min.Y), new(uvMax.X, uvMin.Y), packed));
    }
}

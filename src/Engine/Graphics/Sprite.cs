using System.Numerics;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Graphics;

/// <summary>A part of a texture that is drawn as a picture of its own. It does not own the texture.</summary>
public sealed class Sprite : EngineObject
{
    public Sprite(Texture texture, Rect? area = null, Vector2? pivot = null, float pixelsPerUnit = 100)
    {
        (Texture, Area) = (texture, area ?? new Rect(Vector2.Zero, texture.Size));
        (Pivot, PixelsPerUnit, Name) = (pivot ?? new(0.5f), pixelsPerUnit, texture.Name);
    }

    public Texture Texture { get; }

    /// <summary>In the texture's pixels, from its lower left corner.</summary>
    public Rect Area { get; }

    public Vector2 Pivot { get; }

    public float PixelsPerUnit { get; }

    /// <summary>Widths of the edges that keep their size when the picture is sliced: left, bottom, right, top.</summary>
    public Vector4 Border { get; init; }

    /// <summary>Names the icon that it shows. Images draw that at the size of their own pixels.</summary>
    internal string? Symbol { get; init; }

    public Vector2 UvMin => Area.Min / Texture.Size;

    public Vector2 UvMax => Area.Max / Texture.Size;
}

/// <summary>Sprites of one texture by name.</summary>
public sealed class SpriteAtlas(Texture texture) : EngineObject
{
    private readonly Dictionary<string, Sprite> sprites = [];

    public Texture Texture => texture;

    public void Add(string name, Sprite sprite)
    {
        sprite.Name = name;
        sprites[name] = sprite;
    }

    public Sprite? Find(string name) => sprites.GetValueOrDefault(name);
}

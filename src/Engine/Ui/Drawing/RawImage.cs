using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>Shows any texture, also one that a camera or a video draws into; a plain rectangle without one.</summary>
public sealed class RawImage : Picture
{
    [Authored] private Texture? texture;
    [Authored] private float headroom, footroom;

    public Texture? Texture { get => texture; set => Set(ref texture, value); }

    /// <summary>So much of the picture's height is added above it, where a texture that doesn't repeat goes on as its upper edge.</summary>
    public float Headroom { get => headroom; set => Set(ref headroom, value); }

    /// <summary>The same below it.</summary>
    public float Footroom { get => footroom; set => Set(ref footroom, value); }

    protected internal override void Paint(UiMesh mesh)
    {
        mesh.Use(texture);
        var whole = new Vector2(1, 1 + headroom + footroom);
        PaintPicture(mesh, new(new(0, -footroom), whole), (texture?.Size ?? Rect.Size) * whole);
    }
}

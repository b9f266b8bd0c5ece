using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>Shows any texture, also one that a camera or a video draws into; a plain rectangle without one.</summary>
public sealed class RawImage : Picture
{
    [Authored] private Texture? texture;

    public Texture? Texture { get => texture; set => Set(ref texture, value); }

    protected internal override void Paint(UiMesh mesh)
    {
        mesh.Use(texture);
        PaintPicture(mesh, new(Vector2.Zero, Vector2.One), texture?.Size ?? Rect.Size);
    }
}

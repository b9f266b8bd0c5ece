/*
 * Marks a Bounds in the scene with a coloured box or ball. The base class owns one node and one
 * material, and both property setters go through Set, which stores the values and then places,
 * scales, colours and shows the node. A subclass only brings its mesh and turns the bounds into a
 * scale. The node stays hidden until the first Set, and Dispose destroys node and material.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Utils;

/// <summary>Shows how much room something takes.</summary>
public interface IBoundsRender
{
    Bounds Bounds { get; set; }

    Color Color { get; set; }

    Node? Root { get; }

    void Set(Bounds bounds, Color color);
}

public abstract class BoundsRenderBase : IBoundsRender, IDisposable
{
    private readonly Material _material = new(Shader.Get("Moxaris/Bounds"));
    private Bounds _bounds;
    private Color _color = new(1, 0, 1, 0.5f);

    protected BoundsRenderBase(string name, Mesh mesh)
    {
        Root = new(name, null, active: false);
        var renderer = Root.Add<MeshRenderer>();
        renderer.SetMesh(mesh);
        (renderer.SharedMaterial, renderer.CastsShadows) = (_material, false);
    }

    public Node? Root { get; private set; }

    public Bounds Bounds { get => _bounds; set => Set(value, _color); }

    public Color Color { get => _color; set => Set(_bounds, value); }

    public void Set(Bounds bounds, Color color)
    {
        (_bounds, _color) = (bounds, color);
        // Without a living node, as after Dispose, the values are still kept but nothing is drawn.
        if (!Root.IsAlive()) return;
        _material.SetColor("_Color", color);
        (Root.LocalPosition, Root.LocalScale, Root.IsActive) = (bounds.Center, ScaleFor(bounds), true);
    }

    public void Dispose()
    {
        Root?.Destroy();
        Root = null;
        _material.Destroy();
        GC.SuppressFinalize(this);
    }

    protected abstract Vector3 ScaleFor(Bounds bounds);
}

public sealed class BoxBoundsRender() : BoundsRenderBase(nameof(BoxBoundsRender), Mesh.CreateCube())
{
    protected override Vector3 ScaleFor(Bounds bounds) => bounds.Size;
}

/// <summary>A ball through the corners of the box.</summary>
public sealed class SphereBoundsRender() : BoundsRenderBase(nameof(SphereBoundsRender), Mesh.CreateSphere())
{
    /// <summary>
    /// The length of the size is the diagonal of the box: 2 by 2 by 1 gives a scale of 3 on each
    /// axis.
    /// </summary>
    protected override Vector3 ScaleFor(Bounds bounds) => new(bounds.Size.Length());
}

/*
 * Draws a box or a ball where some bounds are, with a node and material made in the constructor.
 * The setters of Bounds and Color both go through Set, which stores the values, places the node
 * and shows it; until the first call it is inactive. Subclasses supply the mesh and its scale.
 */
using System.Numerics;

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
    private readonly Material material = new(Shader.Get("Moxaris/Bounds"));
    private Bounds bounds;
    private Color color = new(1, 0, 1, 0.5f);

    protected BoundsRenderBase(string name, Mesh mesh)
    {
        Root = new(name, null, active: false);
        var renderer = Root.Add<MeshRenderer>();
        renderer.SetMesh(mesh);
        (renderer.SharedMaterial, renderer.CastsShadows) = (material, false);
    }

    public Node? Root { get; private set; }

    public Bounds Bounds { get => bounds; set => Set(value, color); }

    public Color Color { get => color; set => Set(bounds, value); }

    public void Set(Bounds bounds, Color color)
    {
        (this.bounds, this.color) = (bounds, color);
        // Once the node is gone the values are still stored, but nothing is drawn. Dispose
        // destroys the material too, so this check must come before its use.
        if (!Root.IsAlive()) return;
        material.SetColor("_Color", color);
        (Root.LocalPosition, Root.LocalScale, Root.IsActive) = (bounds.Center, ScaleFor(bounds), true);
    }

    public void Dispose()
    {
        Root?.Destroy();
        Root = null;
        material.Destroy();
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
    /// The length of the size is the box's diagonal, used on each axis: 3 by 4 by 12 gives 13.
    /// </summary>
    protected override Vector3 ScaleFor(Bounds bounds) => new(bounds.Size.Length());
}

using System.Numerics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Graphics;

/// <summary>Which things are meant, by whether a picture of them can be kept.</summary>
[Flags]
internal enum Things { Still = 1, Moving = 2, All = 3 }

/// <summary>Something solid that cameras draw: a mesh, and one material for each of its submeshes.</summary>
public abstract class Renderer : Component
{
    private static readonly List<Renderer> active = [];

    [Authored] private Material?[] materials = [];
    private Material? ownMaterial;

    /// <summary>Everything that is drawn at present.</summary>
    public static IReadOnlyList<Renderer> Active => active;

    /// <summary>Shared with whoever else uses them; written as a whole.</summary>
    public Material?[] SharedMaterials { get => materials; set => materials = value; }

    public Material? SharedMaterial
    {
        get => materials.FirstOrDefault();
        set => materials = [value];
    }

    /// <summary>The renderer's own copy of its first material, made at the first use.</summary>
    public Material OwnMaterial
    {
        get
        {
            if (ownMaterial.IsAlive() && ownMaterial == SharedMaterial) return ownMaterial;
            ownMaterial = new(SharedMaterial ?? throw new InvalidOperationException($"{Name} has no material."));
            materials = [ownMaterial, .. materials.Skip(1)];
            return ownMaterial;
        }
    }

    /// <summary>Overrides values of all materials, for this renderer alone.</summary>
    public PropertyBlock? Overrides { get; set; }

    [Authored] public bool CastsShadows { get; set; } = true;

    /// <summary>The box around it in the world, exact at the moment of reading.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>A box that surely holds it and costs little, to tell what a camera sees.</summary>
    internal virtual Bounds RoughBounds => Bounds;

    public abstract Mesh? Mesh { get; }

    internal abstract void Draw(int submesh);

    internal virtual bool IsSkinned => false;

    /// <summary>Whether it has been where it is for a while.</summary>
    internal virtual bool IsStill => false;

    internal bool IsAmong(Things things) => (things & (IsStill ? Things.Still : Things.Moving)) != 0;

    /// <summary>Sends what changed since the last frame to the graphics card.</summary>
    internal virtual void Prepare() { }

    protected internal override void OnEnabled() => active.Add(this);

    protected internal override void OnDisabled() => active.Remove(this);

    protected override void OnReleased() => ownMaterial?.DestroyImmediate();
}

public sealed class MeshRenderer : Renderer
{
    private const int RestingFrames = 10;

    [Authored] private Mesh? mesh;
    private Matrix4x4 place;
    private int placedAt;

    public override Mesh? Mesh => mesh.OrNull();

    internal override bool IsStill => Overrides == null && Loop.Clock.Frame - placedAt >= RestingFrames;

    public override Bounds Bounds => Mesh?.Bounds.Transform(Node.WorldMatrix) ?? default;

    public void SetMesh(Mesh? value) => mesh = value;

    internal override void Prepare()
    {
        if (Node.WorldMatrix != place) (place, placedAt) = (Node.WorldMatrix, Loop.Clock.Frame);
    }

    internal override void Draw(int submesh) => GpuMesh.Use(mesh!).Draw(submesh);
}

using System.Numerics;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Scenes;

/// <summary>What stands around the avatar in one scene, in parts that share a material, with its light. The avatar stands at the origin and faces +z.</summary>
internal sealed class Scenery(string id)
{
    private sealed record Part(string Name, Sculpture Shape, Material Material, bool IsSolid, Action<Node>? SetUp, Vector3 Origin);

    private readonly List<Part> parts = [];
    private readonly PaintBox paints = new();
    private Material? matte, shining;

    public string Id => id;

    /// <summary>The group of scenes that it is listed in.</summary>
    public required string Collection { get; init; }

    public required Mood Mood { get; init; }

    /// <summary>Things of plain colours that throw shadows and darken corners.</summary>
    public Sculpture Solid(string name) => Add(name, matte ??= NewMaterial("paint", "Custom/Scene"), isSolid: true);

    /// <summary>The same, without a shadow: what surrounds all others.</summary>
    /// <param name="origin">Where its node stands.</param>
    public Sculpture Backdrop(string name, Action<Node>? setUp = null, Vector3 origin = default) =>
        Add(name, matte ??= NewMaterial("paint", "Custom/Scene"), isSolid: false, setUp, origin);

    /// <summary>A wall in front of the avatar, so far away. The camera looks in through it, as far as it may have to stand back, and light falls in.</summary>
    public Sculpture FrontWall(float distance)
    {
        // Measured from outside: who stands nearer looks in. From so far away, that is the same all along the wall.
        var outside = new Vector3(0, 1.4f, 200);
        return Backdrop("FrontWall", node => node.Add<SeeThroughController>(wall =>
            (wall.UseCameraPosition, wall.CameraDirection, wall.MaxCameraDistance) = (true, CameraDirection.Behind, outside.Z - distance)), outside);
    }

    /// <summary>Things that shine by themselves.</summary>
    public Sculpture Shining(string name) => Add(name, shining ??= NewMaterial("glow", "Engine/Unlit"), isSolid: false);

    /// <summary>A surface with a picture of its own.</summary>
    public Sculpture Painted(string name, Texture picture, bool isLit = true, float smoothness = 0.25f)
    {
        picture.Name = $"{id}_{name}";
        var material = NewMaterial(name + "_material", isLit ? "Custom/Scene" : "Engine/Unlit");
        material.SetTexture("_MainTex", picture);
        if (isLit) material.SetFloat("_Smoothness", smoothness);
        return Add(name, material, isSolid: false);
    }

    /// <summary>A dome around everything.</summary>
    /// <param name="lowest">In degrees above the horizon; the picture runs from there to the top.</param>
    public void AddSky(Texture picture, float lowest = -12) => Painted("Sky", picture, isLit: false).Sheet(32, 16, (u, v) =>
    {
        const float Radius = 60;
        var ((sin, cos), (up, flat)) = (MathF.SinCos(MathF.Tau * u), MathF.SinCos(float.Lerp(lowest, 90, v) * VectorMath.DegreesToRadians));
        return new Vector3(sin * flat, up, cos * flat) * Radius;
    }, (u, v) => new(u, v));

    public Template Build()
    {
        var colors = paints.ToTexture(id + "_colors");
        foreach (var material in (Material?[])[matte, shining]) material?.SetTexture("_MainTex", colors);
        var shades = Occlusion.Of([.. parts.Select(part => part.Shape.ToMesh("", []))], strength: 0.8f, reach: 0.9f);
        return new(id, root =>
        {
            foreach (var (part, shade) in parts.Zip(shades))
            {
                var node = new Node(part.Name, root) { LocalPosition = part.Origin };
                var renderer = node.Add<MeshRenderer>();
                renderer.SetMesh(part.Shape.ToMesh($"{id}_{part.Name}_mesh", part.Material.Shader.Name == "Engine/Unlit" ? [] : shade, part.Origin));
                (renderer.SharedMaterial, renderer.CastsShadows) = (part.Material, part.IsSolid);
                part.SetUp?.Invoke(node);
            }
        });
    }

    private Material NewMaterial(string name, string shader) => new(Shader.Get(shader)) { Name = $"{id}_{name}" };

    private Sculpture Add(string name, Material material, bool isSolid, Action<Node>? setUp = null, Vector3 origin = default)
    {
        var shape = new Sculpture(paints);
        parts.Add(new(name, shape, material, isSolid, setUp, origin));
        return shape;
    }
}

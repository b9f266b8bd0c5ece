using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Movement;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>How people stand or sit while clothes hang on them. Bodies and clothes are made with straight arms, and bent by their bones.</summary>
public sealed class Stance
{
    private readonly Matrix4x4[] bones;

    private Stance(Pose pose) => (Shape, bones) = (pose.Drape, (pose with { Hips = default }).ToBones());

    /// <summary>With lowered arms, as people are seen most.</summary>
    public static Stance Upright { get; } =
        new(new() { Turns = new() { ["Shoulder"] = new(Raise: -4), ["UpperArm"] = new(Bend: 4, Raise: -62), ["LowerArm"] = new(Bend: 12) } });

    /// <summary>With room between arms and chest, where straps pass.</summary>
    public static Stance ArmsAside { get; } =
        new(new() { Drape = "armsAside", Turns = new() { ["Shoulder"] = new(Raise: -3), ["UpperArm"] = new(Raise: -42) } });

    /// <summary>Those in which legs lead cloth so far that it hangs anew.</summary>
    public static Stance[] OfLegs { get; } = [.. Clips.OfLegs.Select(pose => new Stance(pose))];

    /// <summary>The same for skirts, which hang anew in more of them.</summary>
    public static Stance[] OfSkirts { get; } = [.. OfLegs, .. Clips.AtEase.Select(pose => new Stance(pose))];

    /// <summary>Those in which most is seen under hems: nothing is hidden that shows in one of them.</summary>
    public static Stance[] Revealing { get; } = [.. OfLegs, new(Dances.StarJump().At(1))];

    /// <summary>The ways in which feet turn most.</summary>
    public static Stance[] OfFeet { get; } =
        [.. ((Pose.Turn[])[new(), new(12, -3), new(-9, -5), new(5, 0, 21), new(5, 0, -14), new(-40, -18)])
            .Select(turn => new Stance(new() { Turns = new() { ["Foot"] = turn } }))];

    /// <summary>The blend shape that clothes have for it.</summary>
    public string Shape { get; }

    /// <summary>Whether the thighs lie.</summary>
    public bool IsSeated => Vector3.TransformNormal(-Vector3.UnitY, bones[Skeleton.Index("RightUpperLeg")]).Y > -0.5f;

    public Vector3 Joint(string bone) => Vector3.Transform(Skeleton.Joint(bone), bones[Skeleton.Index(bone)]);

    /// <summary>Where the mesh of a garment is on a build, which it knows by the name of a shape.</summary>
    public Vector3[] Of(MeshData mesh, string build)
    {
        var places = (Vector3[])mesh.Vertices.Clone();
        var worn = new Dictionary<string, float> { [build] = 1 };
        foreach (var shape in mesh.BlendShapes.Select(shape => shape.On(worn)).OfType<BlendShape>().Where(shape => shape.Name == build || shape.Name == Shape))
            for (var i = 0; i < shape.Vertices.Length; i++) places[shape.Vertices[i]] += shape.Positions[i];
        return [.. places.Zip(mesh.Weights, (place, weight) => Vector3.Transform(place, Of(BoneMix.Of(weight))))];
    }

    /// <summary>Leads from the place where something is made to the one where it hangs.</summary>
    public Matrix4x4 Of(BoneMix mix)
    {
        var sum = new Matrix4x4();
        for (var bone = 0; bone < bones.Length; bone++)
            if (mix[bone] != 0) sum += bones[bone] * mix[bone];
        return sum;
    }
}

using System.Numerics;
using Moxaris.Characters;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>A bone of the resting body: its parent's name, and where its joint is.</summary>
public sealed record Bone(string Name, string? Parent, Vector3 Position);

/// <summary>The bones of the body in T-pose. All people share them: shapes move the skin only.</summary>
public static class Skeleton
{
    private static readonly (string Name, string? Parent, float X, float Y, float Z)[] Middle =
    [
        ("Position", null, 0, 0, 0),
        ("Hips", "Position", 0, .935f, .012f),
        ("Spine", "Hips", 0, 1.035f, .010f),
        ("Chest", "Spine", 0, 1.170f, .002f),
        ("Neck", "Chest", 0, 1.452f, .008f),
        ("Head", "Neck", 0, 1.545f, .030f),
    ];

    /// <summary>The right side; the left one mirrors it.</summary>
    private static readonly (string Name, string Parent, float X, float Y, float Z)[] Side =
    [
        ("Eye", "Head", .0345f, 1.6200f, .1295f),
        ("Shoulder", "Chest", .024f, 1.395f, .014f),
        ("UpperArm", "Shoulder", .180f, 1.385f, .012f),
        ("LowerArm", "UpperArm", .435f, 1.385f, .012f),
        ("Hand", "LowerArm", .682f, 1.385f, .012f),
        ("ThumbProximal", "Hand", .712f, 1.381f, .036f),
        ("ThumbIntermediate", "ThumbProximal", .737f, 1.368f, .058f),
        ("ThumbDistal", "ThumbIntermediate", .763f, 1.356f, .075f),
        ("IndexProximal", "Hand", .773f, 1.386f, .037f),
        ("IndexIntermediate", "IndexProximal", .811f, 1.386f, .040f),
        ("IndexDistal", "IndexIntermediate", .836f, 1.384f, .042f),
        ("MiddleProximal", "Hand", .775f, 1.388f, .013f),
        ("MiddleIntermediate", "MiddleProximal", .817f, 1.388f, .014f),
        ("MiddleDistal", "MiddleIntermediate", .845f, 1.386f, .014f),
        ("RingProximal", "Hand", .771f, 1.386f, -.009f),
        ("RingIntermediate", "RingProximal", .810f, 1.386f, -.011f),
        ("RingDistal", "RingIntermediate", .836f, 1.384f, -.0125f),
        ("LittleProximal", "Hand", .764f, 1.383f, -.0255f),
        ("LittleIntermediate", "LittleProximal", .794f, 1.382f, -.0300f),
        ("LittleDistal", "LittleIntermediate", .813f, 1.380f, -.0325f),
        ("UpperLeg", "Hips", .098f, .905f, .003f),
        ("LowerLeg", "UpperLeg", .100f, .503f, .004f),
        ("Foot", "LowerLeg", .104f, .070f, -.018f),
        ("Toes", "Foot", .112f, .018f, .125f),
    ];

    public static Bone[] Bones { get; } =
    [
        .. Middle.Select(bone => new Bone(bone.Name, bone.Parent, new(bone.X, bone.Y, bone.Z))),
        .. Side.Select(bone => new Bone("Left" + bone.Name, SideParent("Left", bone.Parent), new(-bone.X, bone.Y, bone.Z))),
        .. Side.Select(bone => new Bone("Right" + bone.Name, SideParent("Right", bone.Parent), new(bone.X, bone.Y, bone.Z))),
    ];

    private static readonly Dictionary<string, int> Indices = Bones.Select((bone, index) => (bone.Name, index)).ToDictionary();

    /// <summary>The bones as a mesh knows them. At rest none of them is turned.</summary>
    public static MeshBone[] MeshBones { get; } =
        [.. Bones.Select(bone => new MeshBone(bone.Name, bone.Parent, Below(bone), Quaternion.Identity, Vector3.One, Matrix4x4.CreateTranslation(-bone.Position)))];

    /// <summary>How far joints may turn about x, y and z, in degrees, for the sides' joints on the right.</summary>
    private static readonly (string Bone, Vector3 Min, Vector3 Max)[] Limits =
    [
        ("Spine", new(-20, -30, -20), new(40, 30, 20)), ("Chest", new(-20, -30, -20), new(30, 30, 20)),
        ("Neck", new(-30, -45, -25), new(35, 45, 25)), ("Head", new(-30, -45, -25), new(35, 45, 25)),
        ("Shoulder", new(-10, -15, -10), new(10, 15, 30)), ("UpperArm", new(-90, -100, -95), new(90, 60, 90)), ("LowerArm", new(-90, -150, -5), new(90, 5, 5)),
        ("Hand", new(-10, -25, -80), new(10, 35, 80)), ("UpperLeg", new(-120, -50, -30), new(40, 50, 60)), ("LowerLeg", new(-5, -10, -5), new(150, 10, 5)),
        ("Foot", new(-30, -20, -20), new(50, 20, 20)), ("Toes", new(-60, 0, 0), new(30, 0, 0)),
    ];

    /// <summary>The skeleton as an asset. Human bones and bones have the same names.</summary>
    public static TPose TPose(string name)
    {
        var limits = new Dictionary<string, (Vector3, Vector3)>();
        foreach (var (bone, min, max) in Limits)
        {
            if (Indices.ContainsKey(bone)) limits[bone] = (min, max);
            else
            {
                limits["Right" + bone] = (min, max);
                limits["Left" + bone] = (new(min.X, -max.Y, -max.Z), new(max.X, -min.Y, -min.Z));
            }
        }
        return new()
        {
            Name = name,
            Bones = [.. Bones.Select(bone => new PoseBone(bone.Name, bone.Parent, Below(bone), Quaternion.Identity, Vector3.One))],
            Human = new(Bones.Skip(1).ToDictionary(bone => bone.Name, bone => bone.Name), limits),
        };
    }

    /// <summary>Every vertex follows one bone alone.</summary>
    public static BoneWeight[] All(string bone, int count) => [.. Enumerable.Repeat(new BoneWeight((ushort)Index(bone), 0, 0, 0, Vector4.UnitX), count)];

    private static Vector3 Below(Bone bone) => bone.Parent == null ? bone.Position : bone.Position - Joint(bone.Parent);

    public static int Index(string name) => Indices[name];

    public static Vector3 Joint(string name) => Bones[Index(name)].Position;

    public static int Opposite(int bone) =>
        bone < Middle.Length ? bone : bone < Middle.Length + Side.Length ? bone + Side.Length : bone - Side.Length;

    private static string SideParent(string side, string parent) => Middle.Any(bone => bone.Name == parent) ? parent : side + parent;
}

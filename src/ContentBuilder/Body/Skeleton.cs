using System.Numerics;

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

    public static int Index(string name) => Indices[name];

    public static Vector3 Joint(string name) => Bones[Index(name)].Position;

    public static int Opposite(int bone) =>
        bone < Middle.Length ? bone : bone < Middle.Length + Side.Length ? bone + Side.Length : bone - Side.Length;

    private static string SideParent(string side, string parent) => Middle.Any(bone => bone.Name == parent) ? parent : side + parent;
}

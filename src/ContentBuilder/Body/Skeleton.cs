using System.Numerics;
using Moxaris.Characters;
using Moxaris.Engine.Animation;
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
        ("Cheeks", "Head", 0, 1.560f, .050f),
        ("Hood", "Chest", 0, 1.170f, .002f),
    ];

    /// <summary>The right side; the left one mirrors it.</summary>
    private static readonly (string Name, string Parent, float X, float Y, float Z)[] Side =
    [
        ("Eye", "Head", .0365f, 1.6195f, .1252f),
        ("Shoulder", "Chest", .024f, 1.395f, .014f),
        ("UpperArm", "Shoulder", .180f, 1.385f, .012f),
        ("LowerArm", "UpperArm", .435f, 1.385f, .012f),
        ("Hand", "LowerArm", .682f, 1.385f, .012f),
        ("Thumb1", "Hand", .712f, 1.381f, .036f),
        ("Thumb2", "Thumb1", .737f, 1.368f, .058f),
        ("Thumb3", "Thumb2", .763f, 1.356f, .075f),
        ("Index1", "Hand", .773f, 1.3785f, .0365f),
        ("Index2", "Index1", .811f, 1.3775f, .0385f),
        ("Index3", "Index2", .836f, 1.3765f, .0405f),
        ("Middle1", "Hand", .775f, 1.3810f, .0130f),
        ("Middle2", "Middle1", .817f, 1.3805f, .0130f),
        ("Middle3", "Middle2", .845f, 1.3790f, .0130f),
        ("Ring1", "Hand", .771f, 1.3810f, -.0095f),
        ("Ring2", "Ring1", .810f, 1.3810f, -.0105f),
        ("Ring3", "Ring2", .836f, 1.3800f, -.0115f),
        ("Little1", "Hand", .764f, 1.3790f, -.0265f),
        ("Little2", "Little1", .794f, 1.3785f, -.0300f),
        ("Little3", "Little2", .813f, 1.3780f, -.0320f),
        ("UpperLeg", "Hips", .098f, .905f, .003f),
        ("LowerLeg", "UpperLeg", .100f, .503f, .004f),
        ("Foot", "LowerLeg", .104f, .070f, -.018f),
        ("Toes", "Foot", .112f, .018f, .125f),
    ];

    /// <summary>Bones that carry their surroundings larger or smaller than measured, with all that is worn there.</summary>
    private static readonly Dictionary<string, float> sizes = new() { ["Head"] = 1.25f, ["LeftHand"] = 1.10f, ["RightHand"] = 1.10f };

    /// <summary>Joints that people have elsewhere than the measured body: narrower shoulders, and a chin above the collar.</summary>
    private static readonly Dictionary<string, Vector3> shifts = new()
    {
        ["Head"] = new(0, 0.005f, 0.002f), ["LeftUpperArm"] = new(0.012f, -0.004f, 0), ["RightUpperArm"] = new(-0.012f, -0.004f, 0),
    };

    private static readonly Bone[] joints =
    [
        .. Middle.Select(bone => new Bone(bone.Name, bone.Parent, new(bone.X, bone.Y, bone.Z))),
        .. Side.Select(bone => new Bone("Left" + bone.Name, SideParent("Left", bone.Parent), new(-bone.X, bone.Y, bone.Z))),
        .. Side.Select(bone => new Bone("Right" + bone.Name, SideParent("Right", bone.Parent), new(bone.X, bone.Y, bone.Z))),
    ];

    private static readonly string[] fleshy =
        ["Hips", "Spine", "Chest", "Neck", .. Both("UpperArm"), .. Both("LowerArm"), .. Both("UpperLeg"), .. Both("LowerLeg")];

    /// <summary>
    /// Some bones have another one at the same joint, on which nothing hangs: it carries the flesh, and all that is worn there. When it
    /// grows, people are fuller, and stand, sit and reach as before.
    /// </summary>
    public static Bone[] Bones { get; } =
        [.. joints, .. fleshy.Select(name => joints.Single(bone => bone.Name == name) with { Name = name + "Flesh", Parent = name })];

    private static readonly Dictionary<string, int> Indices = Bones.Select((bone, index) => (bone.Name, index)).ToDictionary();

    private static readonly int[] carriers = [.. Bones.Select((bone, i) => i < joints.Length ? i : Indices[bone.Parent!])];

    private static readonly int[] carried = [.. Bones.Select((_, i) => Array.LastIndexOf(carriers, i) is var flesh and >= 0 ? flesh : i)];

    /// <summary>The bones as a mesh knows them. At rest none of them is turned.</summary>
    public static MeshBone[] MeshBones { get; } =
        [.. Bones.Select(bone => new MeshBone(bone.Name, bone.Parent, Below(bone),
            Quaternion.Identity, Vector3.One, Matrix4x4.CreateTranslation(-bone.Position)))];

    /// <summary>The skeleton as an asset. Parts of the human body and bones have the same names.</summary>
    public static TPose TPose(string name) => new()
    {
        Name = name,
        Bones = [.. Bones.Select(bone => new PoseBone(bone.Name, bone.Parent, Below(bone) + ShiftOf(bone.Name),
            Quaternion.Identity, new(SizeOf(bone.Name))))],
        Human = new([.. Enum.GetValues<HumanBone>()
            .Where(part => Indices.ContainsKey(part.ToString()))
            .Select(part => new HumanBoneEntry(part, part.ToString()))]),
    };

    /// <summary>How much larger a bone carries its surroundings than they were measured.</summary>
    public static float SizeOf(string bone) => sizes.GetValueOrDefault(bone, 1);

    /// <summary>How far people have a joint from where it was measured.</summary>
    public static Vector3 ShiftOf(string bone) => shifts.GetValueOrDefault(bone);

    /// <summary>Every vertex follows one bone alone.</summary>
    public static BoneWeight[] All(string bone, int count) => [.. Enumerable.Repeat(new BoneWeight((ushort)Index(bone), 0, 0, 0, Vector4.UnitX), count)];

    private static Vector3 Below(Bone bone) => bone.Parent == null ? bone.Position : bone.Position - Joint(bone.Parent);

    public static int Index(string name) => Indices[name];

    public static Vector3 Joint(string name) => Bones[Index(name)].Position;

    /// <summary>The bone that carries the flesh of another one: often that itself.</summary>
    public static int FleshOf(int bone) => carried[bone];

    /// <summary>The bone whose flesh this one carries.</summary>
    public static int Within(int flesh) => carriers[flesh];

    /// <summary>The same bone on the other side.</summary>
    public static int Opposite(int bone) =>
        bone >= joints.Length ? FleshOf(Opposite(Within(bone)))
        : bone < Middle.Length ? bone
        : bone < Middle.Length + Side.Length ? bone + Side.Length
        : bone - Side.Length;

    private static string[] Both(string bone) => ["Left" + bone, "Right" + bone];

    private static string SideParent(string side, string parent) => Middle.Any(bone => bone.Name == parent) ? parent : side + parent;
}

using System.Numerics;
using Moxaris.Characters;
using Moxaris.Characters.BonusComponents;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Species.Dolls;

/// <summary>
/// The bones of dolls at rest, in metres. They have the names of people's bones, and legs have people's proportions: dolls move
/// as people do, and their feet stay on the ground.
/// </summary>
internal static class DollSkeleton
{
    private const string Root = "Position";

    /// <summary>How long legs are beside those of people.</summary>
    private const float LegLength = 0.17f;

    /// <summary>How large small dolls are beside the others. Their heads are nearly as large.</summary>
    private const float Smaller = 0.62f, Head = 1.06f, Arm = 0.85f, LegWidth = 0.85f;

    /// <summary>Where a small doll's head is, with the arms at its sides. All that would bend a back turns it on the spot.</summary>
    private static readonly Vector3 smallHead = new(0, 0.21f, 0), smallShoulder = smallHead + new Vector3(0.08f, -0.02f, 0),
        smallArm = smallHead + new Vector3(0.135f, -0.035f, 0);

    private static readonly (string Name, string? Parent, Vector3 Place)[] bones =
    [
        (Root, null, default),
        ("Hips", Root, new(0, 0.159f, 0)),
        ("Spine", "Hips", new(0, 0.19f, 0)),
        ("Chest", "Spine", new(0, 0.25f, 0)),
        ("Neck", "Chest", new(0, 0.37f, 0)),
        ("Head", "Neck", new(0, 0.43f, 0)),
        .. Side("Left", -1),
        .. Side("Right", 1),
    ];

    public static MeshBone[] MeshBones { get; } = [.. bones.Select(bone => new MeshBone(
        bone.Name, bone.Parent, Below(bone.Name), Quaternion.Identity, SizeOf(bone.Name), ToBone(bone.Place)))];

    /// <summary>What makes a doll a small one.</summary>
    public static BoneEffect[] Small { get; } =
    [
        new(Root, new(Smaller - 1), default),
        .. ((string[])["Spine", "Chest", "Neck"]).Select(name => Move(name, Vector3.One)),
        Move("Head", new(Head / Smaller)),
        .. ((string[])["Left", "Right"]).SelectMany(side => (BoneEffect[])
        [
            Move(side + "Shoulder", Vector3.One), Move(side + "UpperArm", new(Arm / Smaller)),
            new(side + "UpperLeg", new(LegWidth / Smaller - 1, 0, LegWidth / Smaller - 1), default),
        ]),
    ];

    public static TPose TPose { get; } = new()
    {
        Name = "dolls_TPose",
        Bones = [.. bones.Select(bone => new PoseBone(bone.Name, bone.Parent, Below(bone.Name), Quaternion.Identity, SizeOf(bone.Name)))],
        Human = new([.. bones.Skip(1).Select(bone => new HumanBoneEntry(Enum.Parse<HumanBone>(bone.Name), bone.Name))]),
    };

    public static Vector3 Joint(string name) => bones[Index(name)].Place;

    /// <summary>A bone that only one part has.</summary>
    public static MeshBone Bone(string name, string parent, Vector3 place, Vector3 parentPlace) =>
        new(name, parent, (place - parentPlace) / LegLength, Quaternion.Identity, Vector3.One, ToBone(place));

    public static RoundPart Round(string bone, Vector3 middle, Vector3 radii) => new(bone, (middle - Joint(bone)) / LegLength, radii / LegLength);

    /// <summary>The second bone moves a point by the given share, the first one by the rest.</summary>
    public static BoneWeight Between(string first, string second, float share) =>
        new((ushort)Index(first), (ushort)Index(second), 0, 0, new(1 - share, share, 0, 0));

    private static IEnumerable<(string, string?, Vector3)> Side(string side, int way)
    {
        yield return (side + "Shoulder", "Chest", new(way * 0.035f, 0.288f, 0));
        yield return (side + "UpperArm", side + "Shoulder", new(way * 0.074f, 0.285f, 0));
        yield return (side + "LowerArm", side + "UpperArm", new(way * 0.145f, 0.285f, 0));
        yield return (side + "Hand", side + "LowerArm", new(way * 0.195f, 0.285f, 0));
        var hip = Skeleton.Joint("RightUpperLeg");
        foreach (var (name, parent) in new[] { ("UpperLeg", "Hips"), ("LowerLeg", side + "UpperLeg"), ("Foot", side + "LowerLeg"), ("Toes", side + "Foot") })
        {
            var place = (Skeleton.Joint("Right" + name) - hip) * LegLength + new Vector3(0.055f, hip.Y * LegLength, 0);
            yield return (side + name, parent, place * new Vector3(way, 1, 1));
        }
    }

    private static Matrix4x4 ToBone(Vector3 place) => Matrix4x4.CreateTranslation(-place) * Matrix4x4.CreateScale(1 / LegLength);

    private static int Index(string name) => Array.FindIndex(bones, bone => bone.Name == name);

    private static Vector3 SizeOf(string name) => new(name == Root ? LegLength : 1);

    /// <summary>In the measure of the root, as movements of the hips are: they fit people.</summary>
    private static Vector3 Below(string name) => bones[Index(name)].Parent is { } parent ? (Joint(name) - Joint(parent)) / LegLength : Joint(name);

    /// <summary>Puts the joint where small dolls have it.</summary>
    private static BoneEffect Move(string name, Vector3 size)
    {
        var way = SmallJoint(name) - SmallJoint(bones[Index(name)].Parent!);
        return new(name, size - Vector3.One, way / (LegLength * Smaller) - Below(name));
    }

    private static Vector3 SmallJoint(string name)
    {
        var side = new Vector3(MathF.Sign(Joint(name).X), 1, 1);
        return name.EndsWith("Shoulder", StringComparison.Ordinal) ? smallShoulder * side
            : name.EndsWith("UpperArm", StringComparison.Ordinal) ? smallArm * side
            : name is "Spine" or "Chest" or "Neck" or "Head" ? smallHead
            : Joint(name) * Smaller;
    }
}

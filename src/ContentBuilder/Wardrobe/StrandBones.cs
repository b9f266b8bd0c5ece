using System.Numerics;
using Moxaris.Characters;
using Moxaris.Characters.BonusComponents;
using Moxaris.Characters.Dynamics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>A line of bones on which something swings.</summary>
/// <param name="Bone">The bone of the body on which it hangs.</param>
/// <param name="Joints">The first one holds fast.</param>
public sealed record Strand(string Bone, Vector3[] Joints);

/// <summary>How far down a strand a point is, in links, and by what share it follows that one.</summary>
public readonly record struct Hold(int Strand, float Down, float Share);

/// <summary>How something swings.</summary>
/// <param name="Firmness">How strongly it goes back to its place at rest.</param>
/// <param name="Limit">How far it can bend: 0 all the way, 1 not at all.</param>
/// <param name="Weight">1 for what hangs as it falls; 0 for what keeps its form.</param>
public readonly record struct Swing(float Firmness, float Limit, float Weight)
{
    /// <summary>It hangs a little lower than it was made, and rests a second after the head.</summary>
    public static Swing Long { get; } = new(0.2f, 0.3f, 1);

    /// <summary>Gives a little and comes back.</summary>
    public static Swing Short { get; } = new(0.6f, 0.8f, 0);
}

/// <summary>All strands of something worn, and how its mesh follows them.</summary>
public sealed class StrandBones(string style, Strand[] made, Swing swing)
{
    private const float Friction = 0.08f, Settling = 2;

    /// <summary>How much room hair takes around its bones, where the body leaves it so much.</summary>
    private const float Thickness = 0.047f;

    private readonly Strand[] all = swing.Weight > 0 ? [.. made.Select(strand => strand with { Joints = Hanging(strand.Joints) })] : made;

    private readonly int[] first = [.. made.Select((_, i) => Skeleton.Bones.Length + made.Take(i).Sum(strand => strand.Joints.Length))];

    /// <summary>Nodes are found by their names, so two styles must not share any.</summary>
    public MeshBone[] Bones => [.. all.SelectMany((strand, number) => strand.Joints.Select((joint, i) => new MeshBone(
        NameOf(style, number, i), i == 0 ? strand.Bone : NameOf(style, number, i - 1), joint - (i == 0 ? Skeleton.Joint(strand.Bone) : strand.Joints[i - 1]),
        Quaternion.Identity, Vector3.One, Matrix4x4.CreateTranslation(-joint))))];

    /// <summary>
    /// A link turns as one with the bone at its lower end; near its ends the links beside it have their share. What is above
    /// the first link stays with the body.
    /// </summary>
    public BoneWeight Follow(BoneWeight body, IEnumerable<Hold> holds)
    {
        var weights = new Dictionary<int, float>();
        var left = 1f;
        foreach (var (strand, down, share) in holds)
        {
            var (last, at) = (all[strand].Joints.Length - 1, MathF.Max(down + 0.5f, 0));
            var (upper, part) = (int.Min((int)at, last), MathF.Min(at, last) % 1);
            if (upper > 0) Add(first[strand] + upper, share * (1 - part));
            if (part > 0) Add(first[strand] + upper + 1, share * part);
            left -= share * MathF.Min(at, 1);
        }
        Add(body.Bone0, left * body.Weights.X);
        Add(body.Bone1, left * body.Weights.Y);
        Add(body.Bone2, left * body.Weights.Z);
        Add(body.Bone3, left * body.Weights.W);
        var four = weights.OrderByDescending(weight => weight.Value).Concat(Enumerable.Repeat(new KeyValuePair<int, float>(0, 0), 3)).Take(4).ToArray();
        var shares = new Vector4(four[0].Value, four[1].Value, four[2].Value, four[3].Value);
        return new((ushort)four[0].Key, (ushort)four[1].Key, (ushort)four[2].Key, (ushort)four[3].Key, shares / Vector4.Dot(shares, Vector4.One));

        void Add(int bone, float weight) => weights[bone] = weights.GetValueOrDefault(bone) + weight;
    }

    /// <summary>The same mesh on these bones, too.</summary>
    public MeshData Carry(MeshData mesh, Func<Vector3, IEnumerable<Hold>> hold) => new()
    {
        Vertices = mesh.Vertices, Normals = mesh.Normals, Tangents = mesh.Tangents, Uv0 = mesh.Uv0, Colors = mesh.Colors,
        Submeshes = mesh.Submeshes, Bones = [.. mesh.Bones, .. Bones], BlendShapes = mesh.BlendShapes,
        Weights = [.. mesh.Weights.Zip(mesh.Vertices, (weight, place) => Follow(weight, hold(place)))],
    };

    /// <summary>What makes them swing on whoever wears it.</summary>
    public BonusComponentManager Recipe => new()
    {
        Name = style + "_bonus",
        bonusComponents = [new DynamicsRecipe
        {
            Name = style + "_dynamics",
            parentName = NameOf(style, 0, 0),
            generatedChildName = style + "_dynamics",
            StructureName = style + "_structure",
            DynamicsUpdateMethod = UpdateMethod.Update,
            // Few bones can afford to hang less low.
            Iterations = all.Length == 1 ? 8 : 4,
            PreWarmTime = Settling,
            Gravity = new(0, -9.8f * swing.Weight, 0),
            Friction = Friction,
            ParticleRecipes = [.. all.SelectMany((strand, number) => strand.Joints.Select((joint, i) =>
                new ParticleRecipe(NameOf(style, number, i), Room(joint), i == 0 ? 1 : 0, i == 0 ? 1 : 0, i > 0)))],
            LinkRecipes = [.. all.SelectMany((strand, number) => Enumerable.Range(1, strand.Joints.Length - 1).Select(i =>
                new LinkRecipe(NameOf(style, number, i - 1), NameOf(style, number, i), swing.Firmness, swing.Limit)))],
            CapsuleColliderRecipes = [.. BodyCollider.All.Select(collider => collider.Recipe)],
        }],
    };

    /// <summary>
    /// Where a line would come to rest below its first joint. Bones that are there already don't move what was made until the
    /// body moves, whatever its form is.
    /// </summary>
    private static Vector3[] Hanging(Vector3[] joints)
    {
        const float Gap = 0.020f;
        var hanging = (Vector3[])joints.Clone();
        for (var i = 1; i < joints.Length; i++)
        {
            var (above, length) = (hanging[i - 1], Vector3.Distance(joints[i - 1], joints[i]));
            var place = above - new Vector3(0, length, 0);
            for (var round = 0; round < 20; round++)
            {
                place = BodyCollider.Off(place, Gap);
                place = above + Vector3.Normalize(place - above) * length;
            }
            hanging[i] = place;
        }
        return hanging;
    }

    /// <summary>At rest nothing may push it away.</summary>
    private static float Room(Vector3 joint) =>
        float.Clamp(BodyCollider.All.Min(collider => collider.Distance(joint) * Skeleton.SizeOf(collider.Bone)) - 0.001f, 0.001f, Thickness);

    private static string NameOf(string style, int strand, int joint) => $"{style}_strand{strand}_{joint}";
}

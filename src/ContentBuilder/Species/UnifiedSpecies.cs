using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Species;

/// <summary>The "unified" body as the app loads it: its slots, skeleton, shapes and surfaces.</summary>
public static class UnifiedSpecies
{
    public const string Name = "unified";

    /// <summary>The name of each surface tells the app which material slot it shows.</summary>
    private const string Skin = "unified_Body_Translucency", EyeSurface = "unified_Eyes", BrowSurface = "unified_Eyebrow", LashSurface = "unified_Lashes";

    private static readonly Dictionary<string, string> surfaces = new()
    {
        [Eyes.Left] = EyeSurface, [Eyes.Right] = EyeSurface, [Brows.Name] = BrowSurface, [Lashes.Name] = LashSurface,
    };

    public static CharacterPackage Build()
    {
        var parts = BodyMesh.Build();
        var materials = SpeciesMaterials.Build(Skin, EyeSurface, BrowSurface, LashSurface);
        var slots = parts.Select(part => new SlotDataAsset
        {
            Name = part.Name,
            Material = materials.Single(material => material.Name == surfaces.GetValueOrDefault(part.Name, Skin)),
            MeshData = ToMeshData(part),
        }).ToArray();
        return new()
        {
            Name = Name,
            Materials = materials,
            Slots = slots,
            Overlays = [.. materials.Select(material => new OverlayDataAsset { Name = material.Name + "_Overlay", Material = material, Textures = [] })],
            Race = new()
            {
                Name = Name,
                TPose = new() { Name = Name + "_TPose", Bones = [.. Skeleton.Bones.Select(ToPoseBone)], Human = new(HumanBones()) },
                BaseRecipe = new() { Name = Name + "_Recipe", Entries = [.. slots.Select(slot => new RecipeEntry(slot.Name, [slot.Material.Name + "_Overlay"]))] },
            },
            Dna = new()
            {
                Name = Name + "_Dna",
                Entries = [.. Variations.All.Where(variation => !variation.IsMovement).Select(variation => new DnaEntry(variation.Name, [new ShapeEffect(variation.Name)], 0))],
            },
        };
    }

    public static MeshData ToMeshData(BodyPart part)
    {
        var mesh = new Mesh { Positions = part.Points, Normals = part.Normals, Uv = part.Uvs };
        mesh.Submeshes.Add(part.Triangles);
        mesh.RecalculateTangents();
        return new()
        {
            Vertices = part.Points,
            Normals = part.Normals,
            Tangents = mesh.Tangents,
            Uv0 = part.Uvs,
            Submeshes = [part.Triangles],
            Bones = [.. Skeleton.Bones.Select(bone => ToMeshBone(bone))],
            Weights = [.. part.Bones.Select(ToWeight)],
            BlendShapes = [.. part.Shapes.Select(shape => BlendShape.FromAll(shape.Name, shape.Points, shape.Normals))],
        };
    }

    private static MeshBone ToMeshBone(Bone bone)
    {
        var pose = ToPoseBone(bone);
        return new(pose.Name, pose.Parent, pose.Position, pose.Rotation, pose.Scale, Matrix4x4.CreateTranslation(-bone.Position));
    }

    // No bone is turned at rest: all look along the world's axes.
    private static PoseBone ToPoseBone(Bone bone) =>
        new(bone.Name, bone.Parent, bone.Position - (bone.Parent == null ? Vector3.Zero : Skeleton.Joint(bone.Parent)), Quaternion.Identity, Vector3.One);

    private static BoneWeight ToWeight((int Bone, float Weight)[] bones)
    {
        var strongest = bones.OrderByDescending(bone => bone.Weight).Take(4).ToArray();
        var sum = strongest.Sum(bone => bone.Weight);
        ushort Bone(int i) => (ushort)(i < strongest.Length ? strongest[i].Bone : 0);
        float Weight(int i) => i < strongest.Length ? strongest[i].Weight / sum : 0;
        return new(Bone(0), Bone(1), Bone(2), Bone(3), new(Weight(0), Weight(1), Weight(2), Weight(3)));
    }

    private static List<HumanBoneEntry> HumanBones()
    {
        var found = new List<HumanBoneEntry>();
        foreach (var bone in Skeleton.Bones)
        {
            var name = bone.Name.Replace("Proximal", "1").Replace("Intermediate", "2").Replace("Distal", "3");
            if (Enum.TryParse<HumanBone>(name, out var part)) found.Add(new(part, bone.Name));
        }
        return found;
    }
}

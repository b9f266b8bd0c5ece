/*
 * Draws a dressed person in a given pose. OfPose collects the packages that the model wears, with
 * the body first, and removes the triangles that any of them hides. Stand then shapes each
 * remaining mesh to the model's build and face and moves it with the bones of the pose. The
 * framing needs the finished vertices of all meshes, so they are all posed before the first is
 * drawn.
 */
using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Fitting;
using Moxaris.ContentBuilder.Wardrobe;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Catalogue;

/// <summary>Somebody who shows movements.</summary>
internal sealed record Model(string Build, string Face, int Skin, int Hair, params string[] Clothes)
{
    /// <summary>The body itself, and what it wears.</summary>
    public IEnumerable<string> Worn => Clothes.Prepend("unified");
}

internal static partial class Thumbnails
{
    /// <summary>Somebody in a pose.</summary>
    /// <param name="lowest">The picture begins at this height.</param>
    public static Texture OfPose(Model model, IReadOnlyDictionary<string, CharacterPackage> packages, Still pose, float lowest, string name)
    {
        // Each name that the model wears, "unified" included, must be a key of packages.
        CharacterPackage[] worn = [.. model.Worn.Select(thing => packages[thing])];
        // Collected over everything worn before any mesh is cut, as a garment may hide parts of
        // the body or of other garments. Packages without a recipe hide nothing, and a slot that
        // nobody hides gives an empty set.
        var hidden = worn.SelectMany(package => package.Recipe?.Hides ?? []).ToLookup(hide => hide.Slot, hide => hide.Triangles);
        var figures = (from package in worn
                       from slot in package.Slots
                       where slot.MeshData != null
                       let mesh = slot.MeshData!.Without([.. hidden[slot.Name].SelectMany(triangles => triangles)])
                       select (Mesh: mesh, Figure: Stand(mesh, model, pose), Paint: PaintOf(package, slot, model))).ToArray();
        // The height limit affects the frame only; the meshes are still drawn whole.
        var picture = new Picture { Frame = Frame([.. figures.SelectMany(figure => figure.Figure.Vertices).Where(vertex => vertex.Y >= lowest)]) };
        foreach (var (mesh, (vertices, normals), paint) in figures) picture.Draw(mesh, vertices, normals, paint);
        return picture.Finish(name);
    }

    private static (Vector3[] Vertices, Vector3[] Normals) Stand(MeshData mesh, Model model, Still pose)
    {
        // Who looks at people sees their right side on the left.
        var mirror = Matrix4x4.CreateScale(-1, 1, 1);
        // Any build other than "male" takes the women's shape.
        string[] own = [model.Build, model.Build == "male" ? Tailor.Men : Tailor.Women];
        // Shapes of the model's build and face count fully. With the face "Quill", any shape
        // ending in "_Quill" gets 1. Others take their share from the pose, or 0 if it does not
        // name them.
        var (vertices, normals) = Shaped(mesh, shape => own.Contains(shape) || shape.EndsWith("_" + model.Face, StringComparison.Ordinal) ? 1
            : pose.Shapes.FirstOrDefault(moved => moved.Name == shape).Share);
        // Strands and straps have bones of their own, which go with the body's.
        var ways = mesh.Bones.Select(bone =>
        {
            while (!Skeleton.Bones.Any(known => known.Name == bone.Name)) bone = mesh.Bones.First(parent => parent.Name == bone.Parent);
            // Vectors are multiplied from the left, so the pose applies first and the mirror last.
            // In the other order the pose would act on a body already mirrored.
            return pose.Bones[Skeleton.Index(bone.Name)] * mirror;
        }).ToArray();
        for (var i = 0; i < vertices.Length; i++)
        {
            // Blends the matrices of up to four bones by weight. TransformNormal leaves out the
            // movement, since a normal has a direction but no place.
            var weight = mesh.Weights[i];
            var matrix = ways[weight.Bone0] * weight.Weights.X + ways[weight.Bone1] * weight.Weights.Y
                + ways[weight.Bone2] * weight.Weights.Z + ways[weight.Bone3] * weight.Weights.W;
            (vertices[i], normals[i]) = (Vector3.Transform(vertices[i], matrix), Vector3.TransformNormal(normals[i], matrix));
        }
        return (vertices, normals);
    }

    private static MeshData Without(this MeshData mesh, HashSet<int> hidden)
    {
        // Triangles are numbered through all submeshes without starting again: if the first has
        // two, number 2 is the first triangle of the second. The count therefore has to rise for
        // each triangle, hidden or not, and in order. Vertices stay as they are, so the remaining
        // corners still point to the right ones.
        var at = 0;
        return hidden.Count == 0 ? mesh : new()
        {
            Vertices = mesh.Vertices, Normals = mesh.Normals, Tangents = mesh.Tangents,
            Uv0 = mesh.Uv0, Bones = mesh.Bones, Weights = mesh.Weights, BlendShapes = mesh.BlendShapes,
            Submeshes = [.. mesh.Submeshes.Select(triangles => triangles.Chunk(3).Where(_ => !hidden.Contains(at++)).SelectMany(corners => corners).ToArray())],
        };
    }
}

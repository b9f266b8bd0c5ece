using System.Numerics;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters;

/// <summary>The bones of a character as nodes. A bone that stays in use keeps its node, and what sits on it.</summary>
internal sealed class Skeleton(Node root)
{
    private readonly Dictionary<string, Node> bones = [];

    public Node? Find(string name) => bones.GetValueOrDefault(name).OrNull();

    /// <summary>
    /// Puts bones into their rest places, adds those that are missing and destroys those that nothing needs any more.
    /// The posed bones never count as rest.
    /// </summary>
    public void Update(TPose pose, IEnumerable<MeshData> meshes, IReadOnlyDictionary<string, (Vector3 Scale, Vector3 Offset)> changes)
    {
        var wanted = new List<PoseBone>(pose.Bones);
        var names = pose.Bones.Select(bone => bone.Name).ToHashSet();
        foreach (var bone in meshes.SelectMany(mesh => mesh.Bones))
            if (names.Add(bone.Name)) wanted.Add(new(bone.Name, bone.Parent, bone.Position, bone.Rotation, bone.Scale));

        foreach (var (name, node) in bones.ToArray())
        {
            if (names.Contains(name) && node.IsAlive()) continue;
            bones.Remove(name);
            node.Destroy();
        }
        names.Clear();
        foreach (var bone in wanted)
        {
            // Parents come before their children. Bones that name each other would go round in a circle.
            var parent = bone.Parent != null && names.Contains(bone.Parent) ? Find(bone.Parent) : root;
            names.Add(bone.Name);
            if (Find(bone.Name) is not { } node) bones[bone.Name] = node = new(bone.Name, parent);
            else if (node.Parent != parent) node.SetParent(parent, keepWorldPlacement: false);
            var (scale, offset) = changes.GetValueOrDefault(bone.Name, (Vector3.One, Vector3.Zero));
            node.LocalPosition = bone.Position + offset;
            node.LocalRotation = bone.Rotation;
            node.LocalScale = bone.Scale * scale;
        }
    }
}

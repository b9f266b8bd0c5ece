/*
 * Builds one skinned mesh out of the meshes of all worn slots and reuses what it can of the mesh
 * built before. Assemble asks the former BuiltMesh for the leading parts that are still the same,
 * copies their share of the arrays and appends the other parts one after another. Each BuiltPart
 * notes the running totals after its part, which lets a later call cut the mesh off at that point.
 * Shapes named in the amounts move the vertices for good; the others are gathered from all parts
 * and joined by name at the end.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;

namespace Moxaris.Characters;

/// <summary>A slot with everything that its names stood for.</summary>
internal sealed record ResolvedPart(SlotDataAsset Slot, OverlayDataAsset[] Overlays, IReadOnlySet<int>[] Hides)
{
    // Both may be replaced while it is worn.
    public PackageMaterial Material { get; } = Slot.Material;

    public List<BlendShape> Shapes { get; } = Slot.MeshData!.BlendShapes;

    /// <summary>
    /// Material and Shapes are compared as they were when each record was made, so one replaced on
    /// the asset in between shows as a difference. Lists of shapes are told apart by identity:
    /// shapes added to the same list in place would go unnoticed.
    /// </summary>
    public bool IsSameAs(ResolvedPart other) =>
        Slot == other.Slot && Material == other.Material && Shapes == other.Shapes
            && Overlays.SequenceEqual(other.Overlays) && Hides.SequenceEqual(other.Hides);
}

/// <summary>A bone of the built mesh: the skeleton's bone of that name, seen from the mesh's rest pose.</summary>
internal readonly record struct BuiltBone(string Name, Matrix4x4 BindPose);

/// <summary>A part in a built mesh: the shapes that aren't worked into it, and how much of everything there is up to its end.</summary>
internal sealed record BuiltPart(ResolvedPart Part, List<BlendShape> Shapes, int Start, int End, int Bones, int Surface, int Corners, Bounds Bounds);

/// <param name="Shapes">What each of the mesh's shapes was joined of.</param>
internal sealed record BuiltMesh(Mesh Mesh, BuiltBone[] Bones, (PackageMaterial Material, OverlayDataAsset[] Overlays)[] Surfaces, BuiltPart[] Parts,
    IReadOnlyDictionary<string, float> Amounts, Dictionary<string, List<(BlendShape Shape, int Start)>> Shapes)
{
    /// <summary>Its own parts up to the first one that isn't the same in a mesh of these.</summary>
    public List<BuiltPart> PartsBefore(IReadOnlyList<ResolvedPart> parts, IReadOnlyDictionary<string, float> amounts) =>
        amounts.Count == Amounts.Count && amounts.All(entry => Amounts.TryGetValue(entry.Key, out var amount) && amount == entry.Value)
            ? [.. Parts.Zip(parts).TakeWhile(pair => pair.First.Part.IsSameAs(pair.Second)).Select(pair => pair.First)] : [];
}

/// <summary>Joins the meshes of all slots into one. Pure computing, for a pool thread.</summary>
internal static class MeshAssembler
{
    /// <summary>
    /// Works the amounts (shapes of DNA and baked ones) into the vertices and keeps all other shapes as shapes. Up to the first part
    /// that changed, all is as in the former mesh.
    /// </summary>
    public static BuiltMesh Assemble(IReadOnlyList<ResolvedPart> parts, IReadOnlyDictionary<string, float> amounts, BuiltMesh? former)
    {
        var total = parts.Sum(part => part.Slot.MeshData!.Vertices.Length);
        var (positions, normals, tangents) = (new Vector3[total], new Vector3[total], new Vector4[total]);
        var (uv, colors, weights) = (new Vector2[total], new uint[total], new BoneWeight[total]);
        // The value is the bone's number in the built mesh, given in order of adding. BindPoses
        // and the returned bones are read from Keys in that same order, so nothing may be removed
        // here. Name and bind pose form the key together: two parts that bind one bone differently
        // get two entries.
        var bones = new Dictionary<BuiltBone, ushort>();
        var surfaces = new List<(PackageMaterial Material, OverlayDataAsset[] Overlays)>();
        var triangles = new List<int[]>();
        var shapes = new Dictionary<string, List<(BlendShape Shape, int Start)>>();

        // Empty without a former mesh, and also when any amount differs, since amounts are already
        // worked into the former vertices.
        var built = former?.PartsBefore(parts, amounts) ?? [];
        var kept = built.Count;
        if (kept > 0)
        {
            var (before, end) = (former!.Mesh, built[^1].End);
            // Kept vertices have their shapes applied and their normals normalised already, so
            // copying is enough.
            Array.Copy(before.Positions, positions, end);
            Array.Copy(before.Normals, normals, end);
            Array.Copy(before.Tangents, tangents, end);
            Array.Copy(before.Uv, uv, end);
            Array.Copy(before.Colors, colors, end);
            Array.Copy(before.Weights, weights, end);
            // Count is read before the bone goes in, so the first gets 0 and each kept bone gets
            // its former number, as the copied weights expect.
            foreach (var bone in former.Bones.AsSpan(0, built[^1].Bones)) bones[bone] = (ushort)bones.Count;
            // Surfaces are numbered by first use, so the kept parts use just the numbers up to
            // their highest. With parts on surfaces 0, 1 and 0 the highest is 1 and two surfaces
            // are taken, though the last part sits on 0.
            surfaces.AddRange(former.Surfaces.AsSpan(0, built.Max(part => part.Surface) + 1));
            // The last kept part on a surface knows how many corners that surface had after it;
            // what follows belongs to parts that are gone or built anew.
            triangles.AddRange(surfaces.Select((_, surface) => First(before.Submeshes[surface], built.FindLast(part => part.Surface == surface)!.Corners)));
        }

        foreach (var part in parts.Skip(kept))
        {
            var data = part.Slot.MeshData!;
            var (start, count) = (built.Count > 0 ? built[^1].End : 0, data.Vertices.Length);
            data.Vertices.CopyTo(positions, start);
            data.Normals.CopyTo(normals, start);
            data.Tangents.CopyTo(tangents, start);
            data.Uv0.CopyTo(uv, start);
            if (data.Colors.Length > 0) data.Colors.CopyTo(colors, start);
            else colors.AsSpan(start, count).Fill(uint.MaxValue);
            CopyWeights(data, weights.AsSpan(start, count), bones);

            // Parts share a submesh only if their overlays also come in the same order.
            var surface = surfaces.FindIndex(known => known.Material == part.Material && known.Overlays.SequenceEqual(part.Overlays));
            if (surface < 0)
            {
                surface = surfaces.Count;
                surfaces.Add((part.Material, part.Overlays));
                triangles.Add([]);
            }
            // This makes a new array, because the present one may still belong to the former mesh.
            triangles[surface] = [.. triangles[surface], .. VisibleCorners(data, part.Hides, start)];

            var ownShapes = new List<BlendShape>();
            // On settles variants before the amounts are asked: with refitting.male above 0.5,
            // "refitting.male/drape.seated" is looked up as "drape.seated", otherwise it drops
            // out.
            foreach (var shape in part.Shapes.Select(shape => shape.On(amounts)).OfType<BlendShape>())
            {
                // An amount of 0 counts as well: the shape then moves nothing and isn't kept as a
                // shape either.
                if (amounts.TryGetValue(shape.Name, out var amount)) Apply(shape, amount, start, positions, normals);
                else ownShapes.Add(shape);
            }
            // Added shapes change the length of normals. Where they cancel out to almost nothing
            // there is no direction left to normalise, so UnitY is taken.
            foreach (ref var normal in normals.AsSpan(start, count)) normal = normal.LengthSquared() > 1e-12f ? Vector3.Normalize(normal) : Vector3.UnitY;
            // Positions are final only after the shapes above. Shapes that stay shapes don't widen
            // the bounds.
            var bounds = Bounds.Of(positions.AsSpan(start, count));
            built.Add(new(part, ownShapes, start, start + count, bones.Count, surface,
                triangles[surface].Length, built.Count > 0 ? bounds.Union(built[^1].Bounds) : bounds));
        }

        // Kept parts go through this too, as their shapes weren't copied above.
        foreach (var part in built)
        {
            foreach (var shape in part.Shapes)
            {
                if (shapes.TryGetValue(shape.Name, out var joined)) joined.Add((shape, part.Start));
                else shapes[shape.Name] = [(shape, part.Start)];
            }
        }

        var mesh = new Mesh
        {
            Name = "Character",
            Positions = positions,
            Normals = normals,
            Tangents = tangents,
            Uv = uv,
            Colors = colors,
            Weights = weights,
            BindPoses = [.. bones.Keys.Select(bone => bone.BindPose)],
            Bounds = built.Count > 0 ? built[^1].Bounds : default,
        };
        mesh.Submeshes.AddRange(triangles);
        // A joined shape holds vertex numbers of the whole mesh, so it is reused only if it comes
        // from equal shapes at the same starts. If an earlier part gains vertices, the starts move
        // and Join runs again.
        mesh.BlendShapes.AddRange(
            shapes.Select(entry => former != null && former.Shapes.TryGetValue(entry.Key, out var before) && before.SequenceEqual(entry.Value)
                ? former.Mesh.BlendShapes.Find(shape => shape.Name == entry.Key)! : Join(entry.Key, entry.Value)));
        // The amounts are held, not copied, and the next PartsBefore compares them, so the caller
        // must not change them afterwards.
        return new(mesh, [.. bones.Keys], [.. surfaces], [.. built], amounts, shapes);
    }

    /// <summary>
    /// Translates each weight from the part's own bone numbers to those of the built mesh, and adds
    /// bones not met before. If the built mesh has 5 bones with Hips as 0, a part with Hips and a
    /// new Tail gets the map 0, 5.
    /// </summary>
    private static void CopyWeights(MeshData data, Span<BoneWeight> target, Dictionary<BuiltBone, ushort> bones)
    {
        // A mesh without bones still has weights that name bone 0, so the map needs one entry.
        var map = new ushort[Math.Max(data.Bones.Length, 1)];
        for (var i = 0; i < data.Bones.Length; i++)
        {
            var bone = new BuiltBone(data.Bones[i].Name, data.Bones[i].BindPose);
            if (!bones.TryGetValue(bone, out map[i])) bones[bone] = map[i] = (ushort)bones.Count;
        }
        for (var i = 0; i < target.Length; i++)
        {
            var weight = data.Weights[i];
            target[i] = new(map[weight.Bone0], map[weight.Bone1], map[weight.Bone2], map[weight.Bone3], weight.Weights);
        }
    }

    // Nobody changes the corners of a built mesh, so the next one may have the same.
    private static int[] First(int[] corners, int count) => count == corners.Length ? corners : corners[..count];

    /// <summary>
    /// Gives the corners of all submeshes as one list, moved by start. Hidden numbers count
    /// triangles through all submeshes: with 2 triangles in the first and 3 in the second, number 3
    /// is the second one of the second.
    /// </summary>
    private static int[] VisibleCorners(MeshData data, IReadOnlySet<int>[] hides, int start)
    {
        var isHidden = new bool[data.Submeshes.Sum(list => list.Length / 3)];
        // Flags make a triangle hidden by two sets count once. The cast turns negative numbers
        // into huge ones, so one test skips whatever is out of range.
        foreach (var hidden in hides.SelectMany(hide => hide))
            if ((uint)hidden < isHidden.Length) isHidden[hidden] = true;
        var corners = new int[isHidden.Count(false) * 3];
        var (triangle, next) = (0, 0);
        foreach (var list in data.Submeshes)
        {
            for (var i = 0; i < list.Length; i += 3)
            {
                // The number must go up for hidden triangles too, or all later ones would be taken
                // for others.
                if (isHidden[triangle++]) continue;
                for (var corner = 0; corner < 3; corner++) corners[next++] = list[i + corner] + start;
            }
        }
        return corners;
    }

    /// <summary>
    /// A shape lists only the vertices it moves, numbered within its part: with start 100, vertex 5
    /// and amount 0.5, position 105 moves by half the stored way.
    /// </summary>
    private static void Apply(BlendShape shape, float amount, int start, Vector3[] positions, Vector3[] normals)
    {
        if (amount == 0) return;
        for (var i = 0; i < shape.Vertices.Length; i++)
        {
            positions[start + shape.Vertices[i]] += shape.Positions[i] * amount;
            if (shape.Normals != null) normals[start + shape.Vertices[i]] += shape.Normals[i] * amount;
        }
    }

    /// <summary>
    /// Puts the shapes of one name from several parts in a row and renumbers their vertices: 4 and
    /// 7 of a part that starts at 100 become 104 and 107.
    /// </summary>
    private static BlendShape Join(string name, List<(BlendShape Shape, int Start)> parts)
    {
        var count = parts.Sum(part => part.Shape.Vertices.Length);
        var (vertices, positions) = (new int[count], new Vector3[count]);
        // One part with normals is enough to need the array; the entries of parts without them
        // stay zero and so change nothing.
        var normals = parts.Exists(part => part.Shape.Normals != null) ? new Vector3[count] : null;
        var next = 0;
        foreach (var (shape, start) in parts)
        {
            for (var i = 0; i < shape.Vertices.Length; i++) vertices[next + i] = shape.Vertices[i] + start;
            shape.Positions.CopyTo(positions, next);
            shape.Normals?.CopyTo(normals!, next);
            next += shape.Vertices.Length;
        }
        return new(name, vertices, positions, normals);
    }
}

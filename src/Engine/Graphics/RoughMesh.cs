using System.Numerics;
using System.Runtime.InteropServices;

namespace Moxaris.Engine.Graphics;

/// <summary>
/// Finds fewer triangles for a mesh that look much like all of it. Vertices are left out, one after the other, where the surface
/// changes least; those that stay are as they were, so bones and blend shapes move them as ever.
/// </summary>
public sealed class RoughMesh
{
    private const int Passes = 12;

    // A pass that leaves out fewer of the vertices isn't worth its time.
    private const float FewVertices = 0.01f;

    // How strongly edges of cloth and seams of textures hold their place, compared with surfaces.
    private const float EdgeWeight = 4;

    /// <summary>The squares of the distances to planes, each counted by its area.</summary>
    private struct Planes
    {
        private Vector3 squares, products, toOrigin;
        private float constant;

        public float Weight { get; private set; }

        public void Add(Vector3 normal, Vector3 point, float weight)
        {
            var distance = -Vector3.Dot(normal, point);
            squares += normal * normal * weight;
            products += new Vector3(normal.X * normal.Y, normal.Y * normal.Z, normal.Z * normal.X) * weight;
            toOrigin += normal * distance * weight;
            constant += distance * distance * weight;
            Weight += weight;
        }

        public void Add(in Planes other)
        {
            squares += other.squares;
            products += other.products;
            toOrigin += other.toOrigin;
            constant += other.constant;
            Weight += other.Weight;
        }

        /// <summary>The mean square of the distances from here.</summary>
        public readonly float From(Vector3 p) =>
            MathF.Abs(Vector3.Dot(squares, p * p) + 2 * Vector3.Dot(products, new(p.X * p.Y, p.Y * p.Z, p.Z * p.X)) + 2 * Vector3.Dot(toOrigin, p) + constant) /
            MathF.Max(Weight, 1e-20f);
    }

    private readonly record struct Step(float Cost, int From, int To);

    private readonly Vector3[] positions;

    // Vertices at the same place, with other normals or textures, go together: the first stands for all.
    private readonly int[] places;
    private readonly Planes[] planes;
    private readonly int[] corners;
    private readonly HashSet<long> edges = [];

    private RoughMesh(Vector3[] positions, int[] corners)
    {
        (this.positions, this.corners) = (positions, corners);
        (places, planes) = (new int[positions.Length], new Planes[positions.Length]);
        var known = new Dictionary<Vector3, int>(positions.Length);
        for (var i = 0; i < positions.Length; i++)
        {
            ref var first = ref CollectionsMarshal.GetValueRefOrAddDefault(known, positions[i], out var isKnown);
            if (!isKnown) first = i;
            places[i] = first;
        }
    }

    /// <param name="tolerance">How far the surface may move.</param>
    public static int[][] Reduce(Vector3[] positions, IReadOnlyList<int[]> submeshes, float tolerance)
    {
        var mesh = new RoughMesh(positions, [.. submeshes.SelectMany(triangles => triangles)]);
        mesh.Measure();
        for (var pass = 0; pass < Passes && mesh.LeaveOut(tolerance * tolerance); pass++) { }
        var (result, start) = (new int[submeshes.Count][], 0);
        for (var i = 0; i < result.Length; i++)
        {
            var left = new List<int>();
            for (var end = start + submeshes[i].Length; start < end; start += 3)
                if (mesh.IsThere(start)) left.AddRange(mesh.corners.AsSpan(start, 3));
            result[i] = [.. left];
        }
        return result;
    }

    private bool IsThere(int triangle)
    {
        var (a, b, c) = (places[corners[triangle]], places[corners[triangle + 1]], places[corners[triangle + 2]]);
        return a != b && b != c && c != a;
    }

    private Vector3 Across(int a, int b, int c) => Vector3.Cross(positions[b] - positions[a], positions[c] - positions[a]);

    private long Edge(int from, int to) => (long)from * positions.Length + to;

    private void Measure()
    {
        FindEdges();
        for (var i = 0; i < corners.Length; i += 3)
        {
            var across = Across(corners[i], corners[i + 1], corners[i + 2]);
            var area = across.Length();
            if (area < 1e-14f) continue;
            var normal = across / area;
            for (var k = 0; k < 3; k++)
            {
                var (from, to) = (corners[i + k], corners[i + (k + 1) % 3]);
                planes[places[from]].Add(normal, positions[from], area);
                if (edges.Contains(Edge(to, from))) continue;
                var way = positions[to] - positions[from];
                var side = Vector3.Cross(normal, way);
                if (side == Vector3.Zero) continue;
                var weight = way.LengthSquared() * EdgeWeight;
                planes[places[from]].Add(Vector3.Normalize(side), positions[from], weight);
                planes[places[to]].Add(Vector3.Normalize(side), positions[from], weight);
            }
        }
    }

    private void FindEdges()
    {
        edges.Clear();
        for (var i = 0; i < corners.Length; i += 3)
            if (IsThere(i))
                for (var k = 0; k < 3; k++) edges.Add(Edge(corners[i + k], corners[i + (k + 1) % 3]));
    }

    /// <summary>Leaves out vertices whose surroundings don't touch. False when hardly any is left that could go.</summary>
    private bool LeaveOut(float limit)
    {
        FindEdges();
        // The triangles around each place.
        var starts = new int[positions.Length + 1];
        for (var i = 0; i < corners.Length; i += 3)
            if (IsThere(i))
                for (var k = 0; k < 3; k++) starts[places[corners[i + k]] + 1]++;
        for (var i = 0; i < positions.Length; i++) starts[i + 1] += starts[i];
        var (around, filled) = (new int[starts[^1]], starts.ToArray());
        for (var i = 0; i < corners.Length; i += 3)
            if (IsThere(i))
                for (var k = 0; k < 3; k++) around[filled[places[corners[i + k]]]++] = i;

        var steps = new List<Step>();
        for (var place = 0; place < positions.Length; place++)
        {
            var best = new Step(limit, -1, -1);
            foreach (var triangle in around.AsSpan(starts[place]..starts[place + 1]))
            {
                for (var k = 0; k < 3; k++)
                {
                    var to = places[corners[triangle + k]];
                    if (to == place) continue;
                    var cost = planes[place].From(positions[to]);
                    if (cost < best.Cost && CanGo(place, to, around.AsSpan(starts[place]..starts[place + 1]))) best = new(cost, place, to);
                }
            }
            if (best.From >= 0) steps.Add(best);
        }
        steps.Sort(static (a, b) => a.Cost.CompareTo(b.Cost));

        var (touched, leftOut) = (new bool[positions.Length], 0);
        foreach (var (_, from, to) in steps)
        {
            var triangles = around.AsSpan(starts[from]..starts[from + 1]);
            var isFree = true;
            foreach (var triangle in triangles)
                for (var k = 0; k < 3; k++) isFree &= !touched[places[corners[triangle + k]]];
            if (!isFree) continue;
            foreach (var triangle in triangles)
                for (var k = 0; k < 3; k++) touched[places[corners[triangle + k]]] = true;
            Move(from, to, triangles);
            leftOut++;
        }
        return leftOut > positions.Length * FewVertices;
    }

    /// <summary>Whether all that meets in the place can meet in the other: no triangle turns over, and no edge or seam tears.</summary>
    private bool CanGo(int from, int to, ReadOnlySpan<int> triangles)
    {
        var shared = 0;
        foreach (var triangle in triangles)
        {
            var (a, b, c) = (corners[triangle], corners[triangle + 1], corners[triangle + 2]);
            var own = places[a] == from ? a : places[b] == from ? b : c;
            if (FindTarget(own, to, triangles) < 0) return false;
            if (places[a] == to || places[b] == to || places[c] == to)
            {
                shared++;
                continue;
            }
            var (before, after) = (Across(a, b, c), Across(own == a ? to : a, own == b ? to : b, own == c ? to : c));
            if (Vector3.Dot(before, after) < 0.5f * before.Length() * after.Length()) return false;
        }
        return shared <= 2;
    }

    /// <summary>The vertex at the other place that has an edge with this one; -1 unless there is exactly one, and an edge of the mesh stays one.</summary>
    private int FindTarget(int own, int to, ReadOnlySpan<int> triangles)
    {
        var (target, isEdge, joins) = (-1, false, false);
        foreach (var triangle in triangles)
        {
            var at = corners[triangle] == own ? 0 : corners[triangle + 1] == own ? 1 : corners[triangle + 2] == own ? 2 : -1;
            if (at < 0) continue;
            var (next, last) = (corners[triangle + (at + 1) % 3], corners[triangle + (at + 2) % 3]);
            var (isNextOpen, isLastOpen) = (!edges.Contains(Edge(next, own)), !edges.Contains(Edge(own, last)));
            isEdge |= isNextOpen || isLastOpen;
            foreach (var (other, isOpen) in (ReadOnlySpan<(int, bool)>)[(next, isNextOpen), (last, isLastOpen)])
            {
                if (places[other] != to) continue;
                if (target >= 0 && target != other) return -1;
                (target, joins) = (other, joins | isOpen);
            }
        }
        return isEdge && !joins ? -1 : target;
    }

    private void Move(int from, int to, ReadOnlySpan<int> triangles)
    {
        var targets = new List<(int Own, int Target)>();
        foreach (var triangle in triangles)
            for (var k = 0; k < 3; k++)
                if (places[corners[triangle + k]] == from) targets.Add((triangle + k, FindTarget(corners[triangle + k], to, triangles)));
        foreach (var (corner, target) in targets) corners[corner] = target;
        planes[to].Add(planes[from]);
    }
}

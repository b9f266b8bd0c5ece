using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>A point of cloth: the place on the skin where it belongs, and what that skin knows about bones and builds.</summary>
public sealed record ClothPoint(Vector3 Place, Vector3 Normal, BoneMix Bones, Vector3 Male, Vector3 Female)
{
    /// <summary>
    /// The way to the hem that this was sewn on to: collars, hoods and skirts stand away from the body. 0 for all else.
    /// </summary>
    public float SewnOn { get; init; }

    public bool IsExtension => SewnOn > 0;

    /// <summary>Where the cloth itself is once it hangs.</summary>
    public Vector3 Position { get; set; } = Place;

    /// <summary>Where it is on a man, and on a woman.</summary>
    public Vector3 OnMan { get; set; } = Place + Male;

    public Vector3 OnWoman { get; set; } = Place + Female;

    /// <summary>The way that it gives in when something open is worn over it.</summary>
    public Vector3 DrawnIn { get; set; }

    /// <summary>Where it is when low shoes are worn below it, and high ones.</summary>
    public Vector3 OverShoes { get; set; } = Place;

    public Vector3 OverBoots { get; set; } = Place;

    /// <summary>Where it is on a man, and on a woman, who are in one of <see cref="Stance.OfSkirts"/>; trousers know the first ones only.</summary>
    public (Vector3 OnMan, Vector3 OnWoman)[] InStances { get; set; } = [];

    public ClothPoint Mirrored() =>
        new(Flip(Place), Flip(Normal), Bones.Mirrored(), Flip(Male), Flip(Female)) { Position = Flip(Position), SewnOn = SewnOn, DrawnIn = Flip(DrawnIn) };

    public ClothPoint Centred() => new(Place with { X = 0 }, Vector3.Normalize(Normal with { X = 0 }), Bones.Centred(), Male with { X = 0 },
        Female with { X = 0 })
    { Position = Position with { X = 0 }, SewnOn = SewnOn, DrawnIn = DrawnIn with { X = 0 } };

    private static Vector3 Flip(Vector3 value) => value with { X = -value.X };

    public static ClothPoint Lerp(ClothPoint a, ClothPoint b, float share) => new(
        Vector3.Lerp(a.Place, b.Place, share), Vector3.Normalize(Vector3.Lerp(a.Normal, b.Normal, share)),
        BoneMix.Lerp(a.Bones, b.Bones, share), Vector3.Lerp(a.Male, b.Male, share), Vector3.Lerp(a.Female, b.Female, share))
    {
        Position = Vector3.Lerp(a.Position, b.Position, share),
        SewnOn = float.Lerp(a.SewnOn, b.SewnOn, share),
        DrawnIn = Vector3.Lerp(a.DrawnIn, b.DrawnIn, share),
    };
}

/// <summary>
/// Cloth in the making. It starts as a copy of the skin's right half; lines cut parts away and divide the rest into pieces,
/// and at last the left half is added. A line is a function of the place: positive on one side, negative on the other, in
/// metres near the line.
/// </summary>
public sealed partial class Cloth
{
    /// <summary>Points this near to a line, as a share of an edge, move onto it; so no slivers arise.</summary>
    private const float Snap = 0.35f;

    private readonly HashSet<int> onLines = [];

    /// <summary>Edges at which it is sewn to other parts.</summary>
    private readonly HashSet<(int, int)> joints = [];

    public Cloth(BodySurface body, Func<Vector3, bool> region)
    {
        var indices = new Dictionary<int, int>();
        for (var t = 0; t < body.Triangles.Length; t += 3)
        {
            int[] corners = [body.Triangles[t], body.Triangles[t + 1], body.Triangles[t + 2]];
            if (corners.Any(corner => body.Points[corner].X < -0.0001f) || !corners.Any(corner => region(body.Points[corner]))) continue;
            foreach (var corner in corners)
            {
                if (indices.TryAdd(corner, Points.Count))
                    Points.Add(new(body.Points[corner], body.Normals[corner], body.Bones[corner], body.Male[corner], body.Female[corner]));
                Corners.Add(indices[corner]);
            }
        }
    }

    /// <summary>Takes the right half of a form that was made without the skin.</summary>
    public Cloth(IEnumerable<ClothPoint> points, IEnumerable<int> corners) => (Points, Corners) = ([.. points], [.. corners]);

    public List<ClothPoint> Points { get; private set; } = [];

    /// <summary>Three for each triangle.</summary>
    public List<int> Corners { get; private set; } = [];

    /// <summary>The point on the other side of the body, of each point; those in the middle are their own.</summary>
    public int[] Twins { get; private set; } = [];

    /// <summary>Keeps the largest part of what hangs together, and adds the left half.</summary>
    public Cloth Mirror()
    {
        DropScraps();
        var count = Points.Count;
        Twins = new int[count];
        for (var i = 0; i < count; i++)
        {
            if (MathF.Abs(Points[i].Place.X) < 1e-5f)
            {
                Points[i] = Points[i].Centred();
                Twins[i] = i;
                continue;
            }
            Twins[i] = Points.Count;
            Points.Add(Points[i].Mirrored());
        }
        Twins = [.. Twins, .. Enumerable.Range(0, count).Where(i => Twins[i] != i)];
        Corners.AddRange(Enumerable.Range(0, Corners.Count / 3)
            .SelectMany(t => new[] { Twins[Corners[t * 3]], Twins[Corners[t * 3 + 2]], Twins[Corners[t * 3 + 1]] })
            .ToArray());
        return this;
    }

    /// <summary>What this is a part of, if it is one.</summary>
    public Cloth? Whole { get; private init; }

    /// <summary>
    /// Some triangles of the finished cloth; the points keep their numbers. Towards those that are always worn with them there is a seam, towards
    /// others a hem.
    /// </summary>
    public Cloth Part(Func<int, bool> holds, Func<int, bool> isWornWith)
    {
        var part = new Cloth(Points, Triangles(holds).SelectMany(t => Corners.GetRange(t * 3, 3))) { Twins = Twins, Whole = this };
        part.joints.UnionWith(Triangles(t => isWornWith(t) && !holds(t))
            .SelectMany(t => Enumerable.Range(0, 3).Select(i => Edge(Corners[t * 3 + i], Corners[t * 3 + (i + 1) % 3]))));
        return part;

        IEnumerable<int> Triangles(Func<int, bool> which) => Enumerable.Range(0, Corners.Count / 3).Where(which);
    }

    public Vector3 Middle(int triangle) =>
        (Points[Corners[triangle * 3]].Place + Points[Corners[triangle * 3 + 1]].Place + Points[Corners[triangle * 3 + 2]].Place) / 3;

    /// <summary>Cuts along the line and throws away what is on its negative side.</summary>
    public Cloth Keep(Func<Vector3, float> line)
    {
        Divide(line);
        Corners = [.. Enumerable.Range(0, Corners.Count / 3).Where(t => line(Middle(t)) > 0).SelectMany(t => Corners.GetRange(t * 3, 3))];
        DropLoosePoints();
        return this;
    }

    /// <summary>Moves everything off the skin, for things with a form of their own.</summary>
    public Cloth Lift(Func<Vector3, float> lift)
    {
        Points = [.. Points.Select(point => point.IsExtension ? point : point with { Place = point.Place + point.Normal * lift(point.Place) })];
        foreach (var point in Points) (point.Position, point.OnMan, point.OnWoman) = (point.Place, point.Place + point.Male, point.Place + point.Female);
        return this;
    }

    /// <summary>Gives it another form than the skin has.</summary>
    public Cloth Reshape(Func<Vector3, Vector3> form)
    {
        Points = [.. Points.Select(point => point with { Place = form(point.Place) })];
        return this;
    }

    /// <summary>Joins points that are closer to each other than needed. Lines, hems and the middle stay as they are.</summary>
    public Cloth Thin(float length)
    {
        var kept = new HashSet<int>(onLines.Concat(Rim().SelectMany(edge => new[] { edge.From, edge.To })));
        var around = Enumerable.Range(0, Points.Count).Select(_ => new HashSet<int>()).ToArray();
        for (var i = 0; i < Corners.Count; i++) around[Corners[i]].Add(i / 3 * 3);
        var edges = Enumerable.Range(0, Corners.Count).Select(i => Edge(Corners[i], Corners[i % 3 == 2 ? i - 2 : i + 1])).Distinct()
            .Select(edge => (edge.Low, edge.High, Length: Vector3.Distance(Points[edge.Low].Place, Points[edge.High].Place)))
            .Where(edge => edge.Length < length).OrderBy(edge => edge.Length).ToArray();
        var touched = new HashSet<int>();
        foreach (var (a, b, _) in edges)
        {
            var (to, from) = kept.Contains(b) ? (b, a) : (a, b);
            if (kept.Contains(from) || touched.Contains(from) || touched.Contains(to)) continue;
            var near = Ring(from);
            if (near.Intersect(Ring(to)).Count() != 2 || around[from].Any(Flips)) continue;
            foreach (var t in around[from].ToArray())
            {
                for (var i = t; i < t + 3; i++)
                    if (Corners[i] == from) Corners[i] = to;
                if (Corners[t] == Corners[t + 1] || Corners[t + 1] == Corners[t + 2] || Corners[t + 2] == Corners[t])
                {
                    foreach (var corner in (int[])[Corners[t], Corners[t + 1], Corners[t + 2]]) around[corner].Remove(t);
                    Corners[t] = Corners[t + 1] = Corners[t + 2] = to;
                }
                else around[to].Add(t);
            }
            around[from].Clear();
            touched.UnionWith(near);

            bool Flips(int t)
            {
                int[] corners = [Corners[t], Corners[t + 1], Corners[t + 2]];
                if (corners.Contains(to)) return false;
                var (before, after) = (Normal(corners), Normal([.. corners.Select(corner => corner == from ? to : corner)]));
                return Vector3.Dot(Vector3.Normalize(before), Vector3.Normalize(after)) < 0.8f || after.Length() < 0.25f * before.Length();
            }
        }
        Corners = [.. Enumerable.Range(0, Corners.Count / 3).Where(t => Corners[t * 3] != Corners[t * 3 + 1]).SelectMany(t => Corners.GetRange(t * 3, 3))];
        DropLoosePoints();
        return this;

        HashSet<int> Ring(int point) => [.. around[point].SelectMany(t => new[] { Corners[t], Corners[t + 1], Corners[t + 2] }).Where(other => other != point)];

        Vector3 Normal(int[] corners) =>
            Vector3.Cross(Points[corners[1]].Place - Points[corners[0]].Place, Points[corners[2]].Place - Points[corners[0]].Place);
    }

    /// <summary>Makes the line run along edges of the triangles, at least of those that are asked for.</summary>
    public Cloth Divide(Func<Vector3, float> line, Func<Vector3, bool>? where = null)
    {
        var sides = Points.Select(point => line(point.Place)).ToArray();
        bool IsAsked(int triangle) => where == null || where(Middle(triangle));
        var edges = Enumerable.Range(0, Corners.Count / 3).Where(IsAsked)
            .SelectMany(t => Enumerable.Range(0, 3).Select(i => Edge(Corners[t * 3 + i], Corners[t * 3 + (i + 1) % 3]))).Distinct().ToArray();

        var before = Points.ToArray();
        var around = Enumerable.Range(0, Corners.Count).ToLookup(i => Corners[i], i => i / 3 * 3);
        foreach (var (point, to, share) in edges.Where(edge => sides[edge.Low] * sides[edge.High] < 0).Select(NearerEnd)
            .Where(end => end.Share < Snap && (!onLines.Contains(end.Point) || onLines.Contains(end.To))
                && (Points[end.Point].Place.X > 1e-5f || Points[end.To].Place.X < 1e-5f))
            .OrderBy(end => end.Share).ToArray())
        {
            // a triangle with all its corners on the line would belong to neither side
            if (sides[point] == 0 || sides[to] == 0 || around[point].Any(t => Enumerable.Range(t, 3).Count(i => sides[Corners[i]] == 0) == 2)) continue;
            Points[point] = ClothPoint.Lerp(before[point], before[to], share);
            sides[point] = 0;
            onLines.Add(point);
        }

        var halves = new Dictionary<(int, int), int>();
        foreach (var (a, b) in edges)
        {
            if (sides[a] * sides[b] >= 0) continue;
            halves[(a, b)] = Points.Count;
            onLines.Add(Points.Count);
            Points.Add(ClothPoint.Lerp(Points[a], Points[b], sides[a] / (sides[a] - sides[b])));
        }
        var corners = new List<int>();
        for (var t = 0; t < Corners.Count; t += 3) Halve(Corners[t], Corners[t + 1], Corners[t + 2]);
        Corners = corners;
        return this;

        // The end of an edge that is nearer to the line, and its share of the way to the other end.
        (int Point, int To, float Share) NearerEnd((int Low, int High) edge)
        {
            var share = sides[edge.Low] / (sides[edge.Low] - sides[edge.High]);
            return share < 0.5f ? (edge.Low, edge.High, share) : (edge.High, edge.Low, 1 - share);
        }

        void Halve(int a, int b, int c)
        {
            if (halves.TryGetValue(Edge(a, b), out var ab))
            {
                Halve(a, ab, c);
                Halve(ab, b, c);
            }
            else if (halves.TryGetValue(Edge(b, c), out var bc))
            {
                Halve(a, b, bc);
                Halve(a, bc, c);
            }
            else if (halves.TryGetValue(Edge(c, a), out var ca))
            {
                Halve(a, b, ca);
                Halve(ca, b, c);
            }
            else corners.AddRange([a, b, c]);
        }
    }

    /// <summary>The open edges as they run with the triangles, each with the point opposite.</summary>
    public List<(int From, int To, int Opposite)> Rim()
    {
        var edges = new Dictionary<(int, int), (int From, int To, int Opposite, int Count)>();
        for (var t = 0; t < Corners.Count; t += 3)
        {
            for (var i = 0; i < 3; i++)
            {
                var (from, to, opposite) = (Corners[t + i], Corners[t + (i + 1) % 3], Corners[t + (i + 2) % 3]);
                var count = edges.TryGetValue(Edge(from, to), out var known) ? known.Count : 0;
                edges[Edge(from, to)] = (from, to, opposite, count + 1);
            }
        }
        return [.. edges.Values
            .Where(edge => edge.Count == 1 && !joints.Contains(Edge(edge.From, edge.To)))
            .Select(edge => (edge.From, edge.To, edge.Opposite))];
    }

    /// <summary>
    /// The same cloth with four triangles for each. First come the points as they are, then those in the middle of edges, which
    /// the second result finds.
    /// </summary>
    public (Cloth Finer, Dictionary<(int, int), int> Halves) Divided()
    {
        var (points, corners, halves) = (new List<ClothPoint>(Points), new List<int>(), new Dictionary<(int, int), int>());
        int Half(int a, int b)
        {
            if (halves.TryGetValue(Edge(a, b), out var half)) return half;
            points.Add(ClothPoint.Lerp(Points[a], Points[b], 0.5f));
            return halves[Edge(a, b)] = points.Count - 1;
        }
        for (var t = 0; t < Corners.Count; t += 3)
        {
            var (a, b, c) = (Corners[t], Corners[t + 1], Corners[t + 2]);
            var (ab, bc, ca) = (Half(a, b), Half(b, c), Half(c, a));
            corners.AddRange([a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca]);
        }
        return (new(points, corners), halves);
    }

    /// <summary>The surface as it hangs, with smooth normals.</summary>
    public Mesh Surface() => Surface(point => point.Position);

    public Mesh Surface(Func<ClothPoint, Vector3> place)
    {
        var mesh = new Mesh { Positions = [.. Points.Select(place)] };
        mesh.Submeshes.Add([.. Corners]);
        mesh.RecalculateNormals();
        return mesh;
    }

    /// <summary>Where its points are on a man or a woman in a stance.</summary>
    public Vector3[] In(Stance stance, bool isMan)
    {
        var hanging = Array.IndexOf(Stance.OfSkirts, stance);
        return [.. Points.Select(point => hanging >= 0 && point.InStances.Length > hanging
            ? isMan ? point.InStances[hanging].OnMan : point.InStances[hanging].OnWoman
            : Vector3.Transform(isMan ? point.OnMan : point.OnWoman, stance.Of(BoneMix.Of(point.Bones.Strongest()))))];
    }

    public int[][] Neighbours()
    {
        var near = Points.Select(_ => new SortedSet<int>()).ToArray();
        for (var t = 0; t < Corners.Count; t += 3)
        {
            for (var i = 0; i < 3; i++)
            {
                near[Corners[t + i]].Add(Corners[t + (i + 1) % 3]);
                near[Corners[t + (i + 1) % 3]].Add(Corners[t + i]);
            }
        }
        return [.. near.Select(set => set.ToArray())];
    }

    /// <summary>The same in both directions.</summary>
    public static (int Low, int High) Edge(int a, int b) => a < b ? (a, b) : (b, a);

    private void DropScraps()
    {
        var part = Enumerable.Range(0, Points.Count).ToArray();
        int Root(int point)
        {
            while (part[point] != point) point = part[point] = part[part[point]];
            return point;
        }
        for (var i = 0; i < Corners.Count; i++) part[Root(Corners[i])] = Root(Corners[i / 3 * 3]);
        var largest = Corners.GroupBy(Root).MaxBy(group => group.Count())!.Key;
        Corners = [.. Corners.Where(corner => Root(corner) == largest)];
        DropLoosePoints();
    }

    private void DropLoosePoints()
    {
        var kept = Corners.Distinct().Order().ToArray();
        var places = kept.Select((old, now) => (old, now)).ToDictionary(pair => pair.old, pair => pair.now);
        Points = [.. kept.Select(point => Points[point])];
        Corners = [.. Corners.Select(corner => places[corner])];
        int[] lines = [.. onLines.Where(places.ContainsKey).Select(point => places[point])];
        onLines.Clear();
        onLines.UnionWith(lines);
    }
}

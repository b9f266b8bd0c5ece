/*
 * Works out one smoothing step as weights from the faces alone, so that any positions or bone
 * mixes on the same cage can be run through it later. The constructor finds the edges, then writes
 * a row of weights for each new point, then the new faces, and last the limit rows, which are
 * built from the finished source rows. Refine and Limit only sum given values by those rows.
 * Values must come in the order of the points that the faces index.
 */
using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>One step of Catmull-Clark: every face becomes four-sided ones around its middle, and the surface comes closer to a smooth one.</summary>
public sealed class Subdivision
{
    /// <summary>
    /// One row per new point: first the given points under their old indices, then one per edge,
    /// then one per face. Between and the new faces compute indices from this order.
    /// </summary>
    private readonly List<(int Point, float Weight)[]> sources = [];
    /// <summary>
    /// Rows for the given points only, in terms of the points before the step, so Limit takes
    /// unrefined input.
    /// </summary>
    private readonly List<(int Point, float Weight)[]> limits = [];
    /// <summary>
    /// The key holds the smaller index first, so both faces at an edge find the same entry. Between
    /// fails for two points that share no edge.
    /// </summary>
    private readonly Dictionary<(int, int), int> edges = [];
    private readonly int points;

    public List<Face> Faces { get; } = [];

    public int Count => sources.Count;

    public Subdivision(int points, IReadOnlyList<Face> faces)
    {
        this.points = points;
        var edgeFaces = new List<(int A, int B, List<int> Faces)>();
        var around = Enumerable.Range(0, points).Select(_ => (Faces: new List<int>(), Edges: new HashSet<int>())).ToArray();
        for (var f = 0; f < faces.Count; f++)
        {
            var corners = faces[f].Corners;
            for (var i = 0; i < corners.Length; i++)
            {
                int a = corners[i], b = corners[(i + 1) % corners.Length];
                var key = a < b ? (a, b) : (b, a);
                if (!edges.TryGetValue(key, out var edge))
                {
                    edges[key] = edge = edgeFaces.Count;
                    edgeFaces.Add((key.Item1, key.Item2, []));
                }
                edgeFaces[edge].Faces.Add(f);
                // Only the first corner takes the face, as each corner comes first once per face.
                // Edges turn up again from the neighbouring face, which the set absorbs.
                around[a].Faces.Add(f);
                around[a].Edges.Add(edge);
                around[b].Edges.Add(edge);
            }
        }

        Dictionary<int, float> Mix() => [];
        // Adds rather than sets, because a point gets shares both directly and through the faces
        // around it.
        static void Put(Dictionary<int, float> mix, int point, float weight) => mix[point] = mix.GetValueOrDefault(point) + weight;
        void PutFace(Dictionary<int, float> mix, int face, float weight)
        {
            foreach (var corner in faces[face].Corners) Put(mix, corner, weight / faces[face].Corners.Length);
        }

        for (var v = 0; v < points; v++)
        {
            var mix = Mix();
            var border = around[v].Edges.Where(edge => edgeFaces[edge].Faces.Count == 1).ToArray();
            if (border.Length > 0)
            {
                // An edge with one face is a border. Its points follow border neighbours alone, so
                // the rim's shape doesn't depend on the inside: with two of them, 3/4 and twice
                // 1/8.
                Put(mix, v, 0.75f);
                foreach (var edge in border) Put(mix, Other(edge, v), 0.25f / border.Length);
            }
            else
            {
                float n = around[v].Edges.Count;
                // Weights add up to 1. With four edges and four-sided faces, the point gets 1/2
                // here and 4 × 1/64 through its faces, 9/16 in all.
                Put(mix, v, (n - 3) / n + 1 / n);
                foreach (var edge in around[v].Edges) Put(mix, Other(edge, v), 1 / (n * n));
                foreach (var face in around[v].Faces) PutFace(mix, face, 1 / (n * n));
            }
            sources.Add(Pack(mix));
        }
        foreach (var (a, b, beside) in edgeFaces)
        {
            var mix = Mix();
            // A border edge gets its plain midpoint; others give half to their ends and half to
            // the middles of their faces.
            var share = beside.Count == 1 ? 0.5f : 0.25f;
            Put(mix, a, share);
            Put(mix, b, share);
            if (beside.Count > 1) foreach (var face in beside) PutFace(mix, face, 0.5f / beside.Count);
            sources.Add(Pack(mix));
        }
        for (var f = 0; f < faces.Count; f++)
        {
            var face = faces[f];
            var mix = Mix();
            PutFace(mix, f, 1);
            sources.Add(Pack(mix));
            var (middle, place) = (points + edgeFaces.Count + f, face.Places.Aggregate(Vector2.Zero, (sum, p) => sum + p) / face.Places.Length);
            for (var i = 0; i < face.Corners.Length; i++)
            {
                var (before, after) = ((i + face.Corners.Length - 1) % face.Corners.Length, (i + 1) % face.Corners.Length);
                // Starting at the old corner and going on to the next edge keeps the winding.
                // Places are averaged within this face only, so seams in the chart stay apart.
                Faces.Add(face with
                {
                    Corners = [face.Corners[i], Between(face.Corners[i], face.Corners[after]), middle, Between(face.Corners[before], face.Corners[i])],
                    Places = [face.Places[i], (face.Places[i] + face.Places[after]) / 2, place, (face.Places[before] + face.Places[i]) / 2],
                });
            }
        }

        // where each point ends after endless subdivision, seen from its neighbours after this step
        for (var v = 0; v < points; v++)
        {
            var limit = Mix();
            var border = around[v].Edges.Where(edge => edgeFaces[edge].Faces.Count == 1).ToArray();
            // The shares n², 4 per edge and 1 per face add up to n(n + 5): with four edges, 16/36,
            // 4 × 4/36 and 4 × 1/36.
            float n = around[v].Edges.Count, whole = n * (n + 5);
            void PutSource(int row, float weight)
            {
                foreach (var (point, share) in sources[row]) Put(limit, point, share * weight);
            }
            PutSource(v, border.Length > 0 ? 2 / 3f : n * n / whole);
            if (border.Length > 0) foreach (var edge in border) PutSource(points + edge, 1 / 3f / border.Length);
            else
            {
                foreach (var edge in around[v].Edges) PutSource(points + edge, 4 / whole);
                foreach (var face in around[v].Faces) PutSource(points + edgeFaces.Count + face, 1 / whole);
            }
            limits.Add(Pack(limit));
        }

        int Other(int edge, int point) => edgeFaces[edge].A == point ? edgeFaces[edge].B : edgeFaces[edge].A;
        static (int, float)[] Pack(Dictionary<int, float> mix) => [.. mix.Select(pair => (pair.Key, pair.Value))];
    }

    /// <summary>The new point between two neighbours.</summary>
    public int Between(int a, int b) => points + edges[a < b ? (a, b) : (b, a)];

    public Vector3[] Refine(IReadOnlyList<Vector3> points) => Apply(sources, points);

    /// <summary>Where each given point ends on the endlessly smooth surface.</summary>
    public Vector3[] Limit(IReadOnlyList<Vector3> points) => Apply(limits, points);

    /// <summary>
    /// Uses the same rows as the positions, so the mixes line up with the refined points.
    /// </summary>
    public BoneMix[] Refine(IReadOnlyList<BoneMix> mixes) =>
        [.. sources.Select(source => source.Aggregate(new BoneMix(), (mix, part) => mix.Add(mixes[part.Point], part.Weight)))];

    private static Vector3[] Apply(List<(int Point, float Weight)[]> rows, IReadOnlyList<Vector3> points)
    {
        var result = new Vector3[rows.Count];
        // Each pass writes only its own slot, so the order of the passes doesn't matter.
        Parallel.For(0, rows.Count, i =>
        {
            var sum = Vector3.Zero;
            foreach (var (point, weight) in rows[i]) sum += points[point] * weight;
            result[i] = sum;
        });
        return result;
    }
}

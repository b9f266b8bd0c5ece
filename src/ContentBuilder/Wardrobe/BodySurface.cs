using System.Collections.Concurrent;
using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>
/// A build of the body: how far places are from its skin, with straight arms and in each stance, how the skin differs from that
/// of the common build, and where cloth hangs on it.
/// </summary>
public sealed record BodyForm(Vector3[] Points, DistanceField Distance,
    Func<Stance, DistanceField> Posed, Func<ClothPoint, Vector3> Move, Func<ClothPoint, Vector3> Hung)
{
    private readonly ConcurrentDictionary<Stance, Lazy<DistanceField>> stances = [];

    public DistanceField In(Stance stance) => stances.GetOrAdd(stance, _ => new(() => Posed(stance))).Value;

    /// <summary>The room that garments take on it, by their styles, for what is worn over them.</summary>
    public ConcurrentDictionary<string, Lazy<DistanceField>> Dressed { get; } = [];

    /// <summary>The way that leads away from the skin fastest.</summary>
    public Vector3 Away(Vector3 place)
    {
        Distance.At(place, out var away);
        return away;
    }

    /// <summary>The place, or the nearest one that far from the skin.</summary>
    public Vector3 Off(Vector3 place, float lift)
    {
        for (var round = 0; round < 3 && Distance.At(place, out var away) is var distance && distance < lift; round++) place += away * (lift - distance);
        return place;
    }
}

/// <summary>The skin of head and body as one closed surface: what clothes are cut from, lie on and hide.</summary>
public sealed class BodySurface
{
    private readonly List<(string Part, int[] Points, int[] Triangles)> parts = [];

    public BodySurface(BodyMesh body)
    {
        var points = new List<Vector3>();
        var normals = new List<Vector3>();
        var bones = new List<BoneMix>();
        var male = new List<Vector3>();
        var female = new List<Vector3>();
        var known = new Dictionary<Vector3, int>();
        var triangles = new List<int>();
        foreach (var name in (string[])["headOnly_geo", "body_geo"])
        {
            var mesh = body.Part(name).Mesh;
            var (toMale, toFemale) = (Moves(mesh, "male"), Moves(mesh, "female"));
            var indices = new int[mesh.Vertices.Length];
            for (var i = 0; i < indices.Length; i++)
            {
                if (!known.TryGetValue(mesh.Vertices[i], out indices[i]))
                {
                    known[mesh.Vertices[i]] = indices[i] = points.Count;
                    points.Add(mesh.Vertices[i]);
                    normals.Add(mesh.Normals[i]);
                    bones.Add(BoneMix.Of(mesh.Weights[i]));
                    male.Add(toMale[i]);
                    female.Add(toFemale[i]);
                }
            }
            int[] all = [.. mesh.Submeshes.SelectMany(list => list).Select(corner => indices[corner])];
            parts.Add((name, indices, all));
            triangles.AddRange(all);
        }
        Points = [.. points];
        Normals = [.. normals];
        Bones = [.. bones];
        Male = [.. male];
        Female = [.. female];
        Triangles = [.. triangles];
        Common = Form(Points, _ => default, point => point.Position);
        Man = Form(Moved(Male), point => point.Male, point => point.OnMan);
        Woman = Form(Moved(Female), point => point.Female, point => point.OnWoman);
        Mesh = new() { Positions = Points, Normals = Normals };
        Mesh.Submeshes.Add(Triangles);
    }

    public Vector3[] Points { get; }

    public Vector3[] Normals { get; }

    public BoneMix[] Bones { get; }

    /// <summary>How each point moves when the body becomes a man's, or a woman's.</summary>
    public Vector3[] Male { get; }

    public Vector3[] Female { get; }

    public int[] Triangles { get; }

    public Mesh Mesh { get; }

    /// <summary>Finished garments by their styles, for those that are worn over them.</summary>
    public ConcurrentDictionary<string, Lazy<(Cloth Cloth, Pattern Pattern, MeshData Mesh)>> Sewn { get; } = [];

    private readonly ConcurrentDictionary<Stance, Lazy<Seat>> seats = [];

    /// <summary>Null where people stand.</summary>
    public Seat? SeatIn(Stance stance) => stance.IsSeated ? seats.GetOrAdd(stance, _ => new(() => new(this, stance))).Value : null;

    private readonly ConcurrentDictionary<(BodyForm, Stance), Lazy<Lap>> laps = [];

    /// <summary>How clothes lie on a build that sits.</summary>
    public Lap LapOf(BodyForm build, Stance stance) => laps.GetOrAdd((build, stance), _ => new(() => FindLap(build, stance))).Value;

    private Lap FindLap(BodyForm build, Stance stance)
    {
        Vector3[] places = [.. build.Points.Zip(Bones, (point, bones) => Vector3.Transform(point, stance.Of(bones)))];
        bool IsLower(int point) => MathF.Abs(Points[point].X) < 0.22f && Points[point].Y < 1.25f;
        var edges = Triangles.Chunk(3)
            .Where(corners => corners.All(IsLower))
            .SelectMany(corners => new[] { Cloth.Edge(corners[0], corners[1]), Cloth.Edge(corners[1], corners[2]), Cloth.Edge(corners[2], corners[0]) })
            .Distinct();
        return new([.. edges.Select(edge => (places[edge.Low], places[edge.High]))],
            stance.Joint("RightUpperLeg"), (stance.Joint("RightLowerLeg") + stance.Joint("LeftLowerLeg")) / 2);
    }

    public BodyForm Common { get; }

    public BodyForm Man { get; }

    public BodyForm Woman { get; }

    public DistanceField Distance => Common.Distance;

    /// <summary>The skin of a man and of a woman in a stance.</summary>
    public IEnumerable<(bool IsMan, Vector3[] Places, Vector3[] Normals)> In(Stance stance)
    {
        Matrix4x4[] carries = [.. Bones.Select(stance.Of)];
        Vector3[] normals = [.. Normals.Zip(carries, (normal, carry) => Vector3.Normalize(Vector3.TransformNormal(normal, carry)))];
        return ((BodyForm[])[Man, Woman]).Select(build => (build == Man, (Vector3[])[.. build.Points.Zip(carries, Vector3.Transform)], normals));
    }

    public int Nearest(Vector3 place)
    {
        var (best, nearest) = (float.MaxValue, 0);
        for (var i = 0; i < Points.Length; i++)
            if (Vector3.DistanceSquared(Points[i], place) is var distance && distance < best) (best, nearest) = (distance, i);
        return nearest;
    }

    /// <summary>A point of cloth that stands away from the skin and follows the skin nearest to it.</summary>
    public ClothPoint Follow(Vector3 place)
    {
        var nearest = Nearest(place);
        return new(place, Normals[nearest], Bones[nearest], Male[nearest], Female[nearest]);
    }

    /// <summary>The triangles of the body's slots that lie under covered points only.</summary>
    public HiddenTriangles[] Hide(bool[] covered) =>
        [.. parts.Select(part => new HiddenTriangles(part.Part, Enumerable.Range(0, part.Triangles.Length / 3)
            .Where(i => covered[part.Triangles[i * 3]] && covered[part.Triangles[i * 3 + 1]] && covered[part.Triangles[i * 3 + 2]]).ToHashSet()))
            .Where(hide => hide.Triangles.Count > 0)];

    private BodyForm Form(Vector3[] places, Func<ClothPoint, Vector3> move, Func<ClothPoint, Vector3> hung) =>
        new(places, new(places, Normals, Triangles, 0.048f), stance => Posed(places, stance), move, hung);

    // Hands that rest on the thighs lie on the cloth.
    private DistanceField Posed(Vector3[] places, Stance stance) =>
        Posed(places, stance, stance == Stance.Upright ? _ => true : point => MathF.Abs(point.X) <= 0.22f);

    public DistanceField HandsOf(BodyForm build, Stance stance) => Posed(build.Points, stance, point => MathF.Abs(point.X) > 0.66f);

    private DistanceField Posed(Vector3[] places, Stance stance, Func<Vector3, bool> isAsked)
    {
        Matrix4x4[] carries = [.. Bones.Select(stance.Of)];
        int[] triangles = [.. Triangles.Chunk(3).Where(corners => corners.All(corner => isAsked(Points[corner]))).SelectMany(corners => corners)];
        int[] used = [.. triangles.Distinct()];
        var indices = used.Index().ToDictionary(point => point.Item, point => point.Index);
        return new([.. used.Select(point => Vector3.Transform(places[point], carries[point]))],
            [.. used.Select(point => Vector3.Normalize(Vector3.TransformNormal(Normals[point], carries[point])))],
            [.. triangles.Select(point => indices[point])], 0.048f);
    }

    private Vector3[] Moved(Vector3[] by) => [.. Points.Zip(by, (point, move) => point + move)];

    private static Vector3[] Moves(MeshData mesh, string shape)
    {
        var moves = new Vector3[mesh.Vertices.Length];
        if (mesh.BlendShapes.Find(known => known.Name == shape) is not { } found) return moves;
        for (var i = 0; i < found.Vertices.Length; i++) moves[found.Vertices[i]] = found.Positions[i];
        return moves;
    }
}

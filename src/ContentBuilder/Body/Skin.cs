using System.Numerics;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>
/// The whole skin as one smooth surface. All shapes have the same points and faces, so that their difference is a blend shape.
/// </summary>
public sealed class Skin
{
    private readonly Cage cage;
    private readonly Subdivision smooth;

    private Skin(BodyShape shape, Cage cage, Subdivision smooth, Vector3[] points,
        (int[] Outer, int[] Inner) rightLids, (int[] Outer, int[] Inner) leftLids, int[] upperLip)
    {
        Shape = shape;
        this.cage = cage;
        this.smooth = smooth;
        Points = points;
        RightLids = rightLids;
        LeftLids = leftLids;
        UpperLip = upperLip;
        Triangles = [.. smooth.Faces.SelectMany(face => new[] { face.Corners[0], face.Corners[1],
            face.Corners[2], face.Corners[0], face.Corners[2], face.Corners[3] })];
        var mesh = new Mesh { Positions = points };
        mesh.Submeshes.Add(Triangles);
        mesh.RecalculateNormals();
        Normals = mesh.Normals;
        LightLips();
    }

    public BodyShape Shape { get; }

    public Vector3[] Points { get; }

    public Vector3[] Normals { get; }

    public int[] Triangles { get; }

    public IReadOnlyList<Face> Faces => smooth.Faces;

    /// <summary>The edges of the lids: where lashes grow, and where the ball is touched.</summary>
    public (int[] Outer, int[] Inner) RightLids { get; }

    public (int[] Outer, int[] Inner) LeftLids { get; }

    /// <summary>The edge of the upper lip, from the left corner of the mouth to the right one.</summary>
    public int[] UpperLip { get; }

    public BoneMix[] Bones() => smooth.Refine(cage.Bones);

    public static Skin Build(BodyShape shape)
    {
        var (cage, right) = BuildCage(shape, shape.RightEye);
        var count = cage.Points.Count;
        var other = cage.Mirror();
        if (shape.LeftEye != shape.RightEye)
        {
            var left = BuildCage(shape, shape.LeftEye).Cage.Points;
            for (var i = 0; i < count; i++)
                if (other[i] != i) cage.Points[other[i]] = left[i] with { X = -left[i].X };
        }
        for (var i = 0; i < cage.Points.Count; i++)
        {
            if (shape.Open > 0) cage.Points[i] = Head.Opened(cage.Points[i], cage.LowerLip.Contains(i), shape.Open / 1000);
            if (shape.Smile > 0) cage.Points[i] = Head.Smiling(cage.Points[i], shape.Smile / 1000);
            foreach (var move in shape.Moves) cage.Points[i] = move.Apply(cage.Points[i]);
        }

        var smooth = new Subdivision(cage.Points.Count, cage.Faces);
        int[] Fine(int[] loop) => [.. loop.SelectMany((point, i) => new[] { point, smooth.Between(point, loop[(i + 1) % loop.Length]) })];
        int[] Left(int[] loop) => [.. loop.Select(point => other[point])];
        return new(shape, cage, smooth, smooth.Refine(Inflate(cage, smooth)),
            (Fine(right.Outer), Fine(right.Inner)), (Fine(Left(right.Outer)), Fine(Left(right.Inner))), [.. Left(right.Lip[1..]).Reverse(), .. right.Lip]);
    }

    private static (Cage Cage, (int[] Outer, int[] Inner, int[] Lip) Edges) BuildCage(BodyShape shape, EyeShape eye)
    {
        var cage = new Cage();
        var man = shape.Man;
        var (leg, arm, neck, hips) = Torso.Build(cage, man);
        var thigh = cage.Points.Count;
        Foot.Build(cage, Leg.Build(cage, leg, man), man);
        var shoulder = cage.Points.Count;
        Hand.Build(cage, Arm.Build(cage, arm, man), man);
        cage.Soften([.. Enumerable.Range(0, thigh + Leg.Columns * 3), .. Enumerable.Range(shoulder, Arm.Columns * 3)], 2);
        cage.Polish([.. Enumerable.Range(0, thigh + Leg.Columns * Leg.RingCount), .. Enumerable.Range(shoulder, Arm.Columns * Arm.RingCount)], 2);
        var edges = Head.Build(cage, neck, eye);
        cage.Settle([.. leg, .. hips, .. Enumerable.Range(thigh, Leg.Columns)], 2);
        cage.Settle([.. arm, .. Enumerable.Range(shoulder, Arm.Columns)], 2);
        return (cage, edges);
    }

    /// <summary>
    /// Where lips meet, they take the light as if they faced ahead. The upper one turns down there, and from afar its shade would look
    /// like a gap before open teeth.
    /// </summary>
    private void LightLips()
    {
        const float Reach = 0.007f;
        Vector2[] edge = [.. UpperLip.Select(point => new Vector2(Points[point].X, Points[point].Y))];
        var behind = UpperLip.Min(point => Points[point].Z) - 2 * Reach;
        for (var i = 0; i < Points.Length; i++)
        {
            if (Points[i].Z < behind) continue;
            var share = Soft.Step(Reach, 0.002f, Head.Distance(edge, new(Points[i].X, Points[i].Y)));
            Normals[i] = Vector3.Normalize(Normals[i] * new Vector3(1, 1 - 0.85f * share, 1) + new Vector3(0, 0, 0.3f * share));
        }
    }

    /// <summary>Smoothing pulls the surface inside the cage; this moves the cage out until the surface meets the measured points.</summary>
    private static Vector3[] Inflate(Cage cage, Subdivision smooth)
    {
        var points = cage.Points.ToArray();
        for (var round = 0; round < 6; round++)
        {
            var limit = smooth.Limit(points);
            for (var i = 0; i < points.Length; i++)
                if (!cage.Loose.Contains(i)) points[i] += (cage.Points[i] - limit[i]) * 0.8f;
        }
        return points;
    }
}

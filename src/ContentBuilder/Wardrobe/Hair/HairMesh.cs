using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>Joins all that a hairstyle is made of.</summary>
public sealed class HairMesh(HatRoom room)
{
    private const float CapLift = 0.0013f;

    /// <summary>How far the edge of a lock turns away from its middle, in radians.</summary>
    private const float Arch = 0.4f * MathF.PI;

    private readonly List<Vector3> places = [], normals = [], belowHat = [];
    private readonly List<Vector2> uv = [];

    /// <summary>The same as light sees it, which runs along the strands.</summary>
    private readonly List<Vector2> unfolded = [];

    private readonly List<int> triangles = [];
    private int lockCount;

    /// <summary>What swings of it; null where all of it lies on the head.</summary>
    public Tail? Tail { get; private set; }

    /// <summary>Where its vertices lie under a hat.</summary>
    public Vector3[] BelowHat => [.. belowHat];

    /// <summary>Everything that is added from now on hangs on a line.</summary>
    public void Hang(Func<int, Tail> tail) => Tail = tail(places.Count);

    /// <summary>Short hair on the skin, so thick at each place.</summary>
    public void Add(Cloth cap, Pattern pattern, Func<Vector3, float> thickness)
    {
        var first = places.Count;
        foreach (var (corner, flat) in pattern.Corners.Zip(pattern.Flat))
        {
            var point = cap.Points[corner.Point];
            // From the front one looks past the temples: between the skin and thin hairs off it there would be a slit of light.
            var atTemple = Soft.Step(0, 0.04f, point.Place.Z) * Soft.Step(0.02f, 0.002f, Scalp.Edge(point.Place));
            var lift = CapLift - 0.0009f * atTemple;
            Add(point.Place + point.Normal * (lift + thickness(point.Place)), point.Normal, HairPainter.OnScalp(flat));
        }
        triangles.AddRange(pattern.Triangles.Select(corner => first + corner));
    }

    public void Add(IEnumerable<Lock> locks)
    {
        foreach (var strand in locks) Add(strand);
    }

    private void Add(Lock strand) => AddNet(strand.Way.Length, strand.Across + 1, (i, j) =>
    {
        var along = Vector3.Normalize(strand.Way[Math.Min(i + 1, strand.Way.Length - 1)] - strand.Way[Math.Max(i - 1, 0)]);
        var side = Vector3.Normalize(Vector3.Cross(strand.Out[i], along));
        var share = (float)j / strand.Across;
        var (sin, cos) = MathF.SinCos(strand.IsCord ? MathF.Tau * share : Arch * (share * 2 - 1));
        var (offset, normal) = strand.IsCord
            ? ((side * sin + strand.Out[i] * cos) * strand.Width[i], side * sin + strand.Out[i] * cos)
            : (side * ((share * 2 - 1) * strand.Width[i]) + strand.Out[i] * ((cos - 1) * strand.Bulge * strand.Width[i]),
                strand.Out[i] * cos + side * (sin * 0.6f));
        return (strand.Way[i] + offset, null, normal, HairPainter.OnStrip(strand.Strip, strand.IsCord ? AroundCord(share) : share,
            float.Lerp(strand.Span.X, strand.Span.Y, i / (strand.Way.Length - 1f))));
    });

    /// <summary>Around a cord the texture goes to and fro, so that it has no seam. It turns at the sides.</summary>
    private static float AroundCord(float share) => 0.2f + 0.6f * MathF.Abs(2 * ((share + 0.25f) % 1) - 1);

    /// <summary>A dome that shows one tuft of <see cref="Ringlets"/>.</summary>
    /// <param name="side">From its middle to its edge.</param>
    /// <param name="up">From its middle to its top.</param>
    public void AddTuft(Vector3 middle, Vector3 side, Vector3 up, int tuft)
    {
        const int Around = 6;
        var (top, outwards) = (places.Count, Vector3.Normalize(up));
        var ahead = Vector3.Cross(outwards, side);
        Add(middle + up, outwards, Ringlets.OnTuft(tuft, default));
        for (var i = 0; i < Around; i++)
        {
            AddCorner(i, 0.58f, 0.74f, 0.72f);
            AddCorner(i + 0.5f, 1, 1, -0.1f);
            var (inner, next) = (top + 1 + 2 * i, top + 1 + 2 * ((i + 1) % Around));
            triangles.AddRange([top, inner, next, inner, inner + 1, next, next, inner + 1, next + 1]);
        }

        void AddCorner(float step, float onPicture, float away, float height)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * step / Around);
            var way = (side * cos + ahead * sin) * away;
            Add(middle + way + up * height, Vector3.Normalize(outwards + way * (0.8f / side.Length())),
                Ringlets.OnTuft(tuft, new Vector2(cos, sin) * onPicture));
        }
    }

    /// <summary>A closed sheet, and locks that lie on it.</summary>
    public void Add(Mass mass, Locks locks)
    {
        const float Shorter = 0.97f;
        // Locks lie all over it, and have its outline; so half of its ways will do.
        var (first, last, toSkin) = (places.Count, (mass.Columns - 1) / 2, mass.Spread(room.ToSkin));
        AddNet(locks.Parts + 1, last + 1, (row, i) =>
        {
            var (share, column) = (mass.Down(row, locks.Parts), (mass.Columns - 1f) * i / last);
            var (place, normal) = mass.At(column, share);
            // The texture goes to and fro, so that it has no seams; strips fade at their edges.
            var across = !mass.IsRing && i % last == 0 ? 0 : i % 2 == 0 ? 0.75f : 0.25f;
            return (place, room.Press(place, toSkin(column, share)), normal,
                HairPainter.OnStrip(0, across, locks.Along(mass.IsRing ? share : MathF.Min(1, share / Shorter))));
        });
        for (var i = 0; i < places.Count - first; i++) unfolded[first + i] = new(i % (last + 1), i / (last + 1));
        // Thick and thin ones lie side by side.
        float[] shares = [.. Enumerable.Range(lockCount, locks.Count).Select(number => 0.45f + Noise.Hash(number, 1, 4))];
        var (start, all) = (0f, shares.Sum());
        foreach (var share in shares)
        {
            var width = share / all * (mass.Columns - 1);
            AddLock(mass, toSkin, locks, start + width / 2, width, lockCount++);
            start += width;
        }
    }

    /// <summary>A piece of the mass that stands out. Both have their rows at the same places, so that neither cuts through the other.</summary>
    /// <param name="middle">The column of the mass on which it lies.</param>
    /// <param name="width">How many columns it covers.</param>
    private void AddLock(Mass mass, Func<float, float, Vector3> toSkin, Locks locks, float middle, float width, int number)
    {
        const int Across = 2;
        const float AtRoot = 0.0005f, Lowest = 0.0015f, Overlap = 1.25f;
        float Random(int kind) => Noise.Hash(number, kind, 4);
        var (last, length, metres) = (mass.Columns - 1, 1 - Random(3) * locks.Ragged, mass.Height(middle));
        var phase = 0.8f * number + 2.2f * Random(4);
        AddNet(locks.Parts + 1, Across + 1, (row, i) =>
        {
            var (down, across) = (MathF.Min(mass.Down(row, locks.Parts), length), 2f * i / Across - 1);
            var (share, spacing) = (down / length, mass.Spacing(middle, down));
            var half = MathF.Min(Overlap * width, last) / 2 * Lock.Taper(share, 0.8f, locks.Tip);
            // Waves begin below the crown.
            var (sin, cos) = MathF.SinCos(MathF.Tau * down * metres / locks.Wave.Length + phase);
            var swing = locks.Wave.Size * Soft.Step(0.06f, 0.22f, down * metres);
            var column = Math.Clamp(middle + sin * swing / MathF.Max(spacing, 0.004f), half, last - half) + across * half;
            var (place, normal) = mass.At(column, down);
            var (side, up) = MathF.SinCos(Arch * across);
            // It grows out of the mass without a step, and its edges stay on it.
            var height = MathF.Min(locks.Height * (0.4f + 0.6f * Random(5)), 0.7f * half * spacing) + 0.5f * (1 + cos) * swing;
            var lift = AtRoot + (Lowest + (up - MathF.Cos(Arch)) * height) * Soft.Step(-0.01f, 0.15f, share);
            return (place + normal * lift, room.Press(place, toSkin(column, down)) + normal * (lift * HatRoom.LockShare(place)),
                normal * up + mass.Across(column, down) * (side * 0.6f),
                HairPainter.OnStrip(number % HairPainter.Strips, i / (float)Across, locks.Along(share)));
        });
    }

    public Mesh Finish()
    {
        var mesh = new Mesh { Positions = [.. places], Normals = [.. normals], Uv = [.. unfolded], Submeshes = { triangles.ToArray() } };
        mesh.RecalculateTangents();
        mesh.Uv = [.. uv];
        return mesh;
    }

    /// <summary>A net of vertices, from the roots to the tips.</summary>
    private void AddNet(int rows, int columns, Func<int, int, (Vector3 Place, Vector3? BelowHat, Vector3 Normal, Vector2 Uv)> vertex)
    {
        for (var row = 0; row < rows; row++)
        {
            for (var column = 0; column < columns; column++)
            {
                var (place, low, normal, at) = vertex(row, column);
                Add(place, Vector3.Normalize(normal), at, low);
                if (row == 0 || column == 0) continue;
                var (a, b) = (places.Count - columns - 2, places.Count - 2);
                triangles.AddRange([a, b + 1, a + 1, a, b, b + 1]);
            }
        }
    }

    private void Add(Vector3 place, Vector3 normal, Vector2 at, Vector3? low = null)
    {
        places.Add(place);
        belowHat.Add(low ?? room.Press(place));
        normals.Add(normal);
        uv.Add(at);
        unfolded.Add(at);
    }
}

using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Moxaris.Characters;

/// <summary>
/// A smooth movement of space that takes some points to given places. What lies between them goes along, most of all with
/// those near to it; a movement that turns, scales or shifts all points alike does so everywhere.
/// </summary>
public sealed class RbfInterpolation
{
    /// <summary>Metres, more than any two points are apart: it makes the system positive, so that it needs no pivots.</summary>
    private const double Reach = 4;

    /// <summary>Points that lie on each other would have no solution without it. It costs less than a hundredth of a millimetre.</summary>
    private const double Softness = 1e-5, AffineSoftness = 1e-9;

    private readonly (Pack Points, Pack Weights)[] packs;
    private readonly Vector3[] affine;

    /// <param name="weights">What <see cref="Solve"/> found for these points: one for each, then a shift and the effects of x, y and z.</param>
    public RbfInterpolation(Vector3[] points, Vector3[] weights)
    {
        affine = weights[^4..];
        packs = new (Pack, Pack)[(points.Length + Vector<float>.Count - 1) / Vector<float>.Count];
        for (var i = 0; i < packs.Length; i++) packs[i] = (new(points, i), new(weights.AsSpan(..^4), i));
    }

    /// <summary>As many vectors as the processor handles at once.</summary>
    private readonly struct Pack
    {
        public readonly Vector<float> X, Y, Z;

        public Pack(ReadOnlySpan<Vector3> all, int index)
        {
            Span<float> x = stackalloc float[Vector<float>.Count], y = stackalloc float[x.Length], z = stackalloc float[x.Length];
            var packed = all[(index * x.Length)..Math.Min(all.Length, (index + 1) * x.Length)];
            for (var i = 0; i < packed.Length; i++) (x[i], y[i], z[i]) = (packed[i].X, packed[i].Y, packed[i].Z);
            (X, Y, Z) = (new(x), new(y), new(z));
        }
    }

    /// <summary>The weights that move the points to the places.</summary>
    public static Vector3[] Solve(Vector3[] points, Vector3[] places)
    {
        if (points.Length != places.Length) throw new ArgumentException($"{points.Length} points can't go to {places.Length} places.");
        var size = points.Length + 4;
        // The lower half of the symmetric system, and below it a row for each coordinate of the movement.
        var rows = new double[size + 3][];
        var pivots = new double[size + 3];
        for (var i = 0; i < rows.Length; i++)
        {
            var row = rows[i] = new double[Math.Min(i, size)];
            for (var j = 0; j < Math.Min(i, points.Length); j++)
            {
                row[j] = i < points.Length ? Reach - Vector3.Distance(points[i], points[j])
                    : i == points.Length ? 1
                    : i < size ? points[j][i - points.Length - 1]
                    : places[j][i - size] - points[j][i - size];
            }
            pivots[i] = i < points.Length ? Reach + Softness : -AffineSoftness;
        }
        Eliminate(rows, pivots);
        for (var i = size - 1; i > 0; i--)
            for (var j = 0; j < i; j++)
                for (var coordinate = size; coordinate < rows.Length; coordinate++) rows[coordinate][j] -= rows[i][j] * rows[coordinate][i];
        return [.. Enumerable.Range(0, size).Select(i => new Vector3((float)rows[size][i], (float)rows[size + 1][i], (float)rows[size + 2][i]))];
    }

    /// <summary>How far each of the places moves.</summary>
    public Vector3[] Move(Vector3[] places)
    {
        var result = new Vector3[places.Length];
        for (var i = 0; i < places.Length; i++)
            result[i] = affine[0] + affine[1] * places[i].X + affine[2] * places[i].Y + affine[3] * places[i].Z - Pull(places[i]);
        return result;
    }

    // These two do nearly all the work in one short moment, so they are compiled well at once.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Vector3 Pull(Vector3 place)
    {
        var (x, y, z) = (Vector<float>.Zero, Vector<float>.Zero, Vector<float>.Zero);
        foreach (ref readonly var pack in packs.AsSpan())
        {
            var (awayX, awayY, awayZ) = (pack.Points.X - new Vector<float>(place.X),
                pack.Points.Y - new Vector<float>(place.Y), pack.Points.Z - new Vector<float>(place.Z));
            var distance = Vector.SquareRoot(awayX * awayX + awayY * awayY + awayZ * awayZ);
            x += pack.Weights.X * distance;
            y += pack.Weights.Y * distance;
            z += pack.Weights.Z * distance;
        }
        return new(Vector.Sum(x), Vector.Sum(y), Vector.Sum(z));
    }

    /// <summary>Splits the symmetric matrix into L·D·Lᵀ; rows below it become solutions of L·D.</summary>
    private static void Eliminate(double[][] rows, double[] pivots)
    {
        for (var i = 0; i < rows.Length; i++)
        {
            var row = rows[i];
            for (var j = 1; j < row.Length; j++) row[j] -= Dot(row.AsSpan(0, j), rows[j]);
            for (var j = 0; j < row.Length; j++)
            {
                var scaled = row[j] / pivots[j];
                pivots[i] -= scaled * row[j];
                row[j] = scaled;
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static double Dot(ReadOnlySpan<double> a, ReadOnlySpan<double> b)
    {
        var fastA = MemoryMarshal.Cast<double, Vector<double>>(a);
        var fastB = MemoryMarshal.Cast<double, Vector<double>>(b);
        var sums = Vector<double>.Zero;
        for (var i = 0; i < fastA.Length; i++) sums += fastA[i] * fastB[i];
        var sum = Vector.Sum(sums);
        for (var i = fastA.Length * Vector<double>.Count; i < a.Length; i++) sum += a[i] * b[i];
        return sum;
    }
}

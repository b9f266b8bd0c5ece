using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>Hair that lies along ways side by side, as one smooth surface.</summary>
public sealed class Mass
{
    private readonly Vector3[][] ways, normals;
    private readonly int last;

    /// <summary>How much of all rows come before each place of the ways.</summary>
    private readonly float[] rows;

    /// <param name="ways">From the roots to the tips, all with equally many places; seen from outside with the roots up, from right to left.</param>
    /// <param name="off">Keeps a place off what is below the hair.</param>
    public Mass(Vector3[][] ways, Func<Vector3, Vector3>? off = null)
    {
        (this.ways, last) = (Smoothed(ways, off ?? (place => place)), ways[0].Length - 1);
        normals = [.. this.ways.Select((way, column) => way.Select((_, i) => Normal(column, i)).ToArray())];
        rows = Rows();
    }

    public int Columns => ways.Length;

    /// <summary>Goes all around the head, and ends where it begins.</summary>
    public bool IsRing => ways[0][0] == ways[^1][0];

    /// <summary>A place between the ways, that share of the way down, and the direction out of the hair.</summary>
    public (Vector3 Place, Vector3 Normal) At(float column, float share) =>
        (Between(ways, column, share), Vector3.Normalize(Between(normals, column, share)));

    /// <summary>What changes along the hair without a jump, by a column and the share of the way, from what it is at the places of the ways.</summary>
    public Func<float, float, Vector3> Spread(Func<Vector3, Vector3> at)
    {
        const int Rounds = 8;
        Vector3[][] values = [.. ways.Select(way => way.Select(at).ToArray())];
        for (var round = 0; round < Rounds; round++)
        {
            var before = values;
            values = [.. before.Select((way, column) =>
            {
                var (left, right) = (before[Math.Max(column - 1, 0)], before[Math.Min(column + 1, Columns - 1)]);
                return way.Select((own, i) => own / 2 + (left[i] + right[i] + way[Math.Max(i - 1, 0)] + way[Math.Min(i + 1, last)]) / 8).ToArray();
            })];
        }
        return (column, share) => Between(values, column, share);
    }

    private Vector3 Between(Vector3[][] values, float column, float share)
    {
        var (left, high) = (Math.Min((int)column, Columns - 2), Math.Min((int)(share * last), last - 1));
        var (across, down) = (column - left, share * last - high);
        return Vector3.Lerp(Vector3.Lerp(values[left][high], values[left][high + 1], down),
            Vector3.Lerp(values[left + 1][high], values[left + 1][high + 1], down), across);
    }

    /// <summary>The share of the way at which a row of vertices lies. Rows are closer where hair bends, so that its outline is round.</summary>
    public float Down(int row, int count)
    {
        var wanted = (float)row / count;
        var i = Math.Clamp(Array.FindIndex(rows, share => share >= wanted), 1, last);
        return (i - 1 + (wanted - rows[i - 1]) / (rows[i] - rows[i - 1])) / last;
    }

    /// <summary>Metres from the roots down to the tips.</summary>
    public float Height(float column) => At(column, 0).Place.Y - At(column, 1).Place.Y;

    /// <summary>Metres between neighbours.</summary>
    public float Spacing(float column, float share) => Step(column, share).Length();

    /// <summary>The direction from a way to the next one.</summary>
    public Vector3 Across(float column, float share) => Step(column, share).Normalized();

    private Vector3 Step(float column, float share)
    {
        var left = Math.Clamp((int)column, 0, Columns - 2);
        return At(left + 1, share).Place - At(left, share).Place;
    }

    /// <summary>Neighbours lie alike, the more so the farther they hang from the head. Roots stay.</summary>
    private static Vector3[][] Smoothed(Vector3[][] ways, Func<Vector3, Vector3> off)
    {
        const int Rounds = 20;
        for (var round = 0; round < Rounds; round++)
        {
            var before = ways;
            ways = [.. before.Select((way, column) => column == 0 || column == before.Length - 1 ? way : way.Select((place, i) =>
                off(Vector3.Lerp(place, (before[column - 1][i] + before[column + 1][i]) / 2,
                    float.Lerp(0.12f, 0.5f, Soft.Step(1.64f, 1.56f, place.Y)) * Soft.Step(0, 0.08f, (float)i / way.Length))))
                    .ToArray())];
        }
        return ways;
    }

    private float[] Rows()
    {
        // A bend by this angle gets as many rows as a metre of straight hair.
        const float Turn = 12;
        const int Soft = 2;
        var needs = new float[last + 1];
        for (var i = 1; i <= last; i++)
        {
            needs[i] = ways.Average(way => Vector3.Distance(way[i - 1], way[i]));
            if (i < last) needs[i] += ways.Average(way => Angle(way[i] - way[i - 1], way[i + 1] - way[i])) / Turn;
        }
        var sums = new float[last + 1];
        for (var i = 1; i <= last; i++) sums[i] = sums[i - 1] + needs[Math.Max(i - Soft, 1)..Math.Min(i + Soft + 1, last + 1)].Average();
        return [.. sums.Select(sum => sum / sums[^1])];

        static float Angle(Vector3 a, Vector3 b) => MathF.Atan2(Vector3.Cross(a, b).Length(), Vector3.Dot(a, b));
    }

    private Vector3 Normal(int column, int i)
    {
        var (left, right) = (ways[Math.Max(column - 1, 0)][i], ways[Math.Min(column + 1, Columns - 1)][i]);
        // Where all ways meet there is no surface yet.
        var normal = Vector3.Cross(ways[column][Math.Min(i + 1, last)] - ways[column][Math.Max(i - 1, 0)], right - left);
        return normal.LengthSquared() > 1e-14f ? Vector3.Normalize(normal) : Vector3.UnitY;
    }
}

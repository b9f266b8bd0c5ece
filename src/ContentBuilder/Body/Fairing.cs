using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>
/// Takes bumps off measured skin. Each point moves up or down onto the bend that fits its surroundings best, so the form keeps its
/// size, however unevenly the points are spread.
/// </summary>
public static class Fairing
{
    /// <summary>Terms of a bend: its height, two slopes and three curvatures.</summary>
    private const int Terms = 6;

    /// <param name="around">What tells the form, on the right side and the middle; the left side mirrors it.</param>
    /// <param name="inside">A place that the skin bends around.</param>
    /// <param name="reach">How far the surroundings go, in metres.</param>
    public static void Smooth(Cage cage, IEnumerable<int> points, IEnumerable<int> around, Vector3 inside, float reach)
    {
        Vector3[] known = [.. around.Select(point => cage.Points[point])];
        known = [.. known, .. known.Where(place => place.X > 1e-5f).Select(place => place with { X = -place.X })];
        foreach (var (point, place) in points.Select(point => (point, Fit(cage.Points[point]))).ToArray()) cage.Points[point] = place;

        Vector3 Fit(Vector3 place)
        {
            var up = Vector3.Normalize(place - inside);
            var right = Vector3.Normalize(Vector3.Cross(up, place.X == 0 ? Vector3.UnitX : Vector3.UnitY));
            var ahead = Vector3.Cross(up, right);
            // least squares: the sums of all products of the terms, and of the terms with the heights
            var sums = new double[Terms, Terms + 1];
            var terms = new double[Terms + 1];
            foreach (var other in known)
            {
                var away = (other - place) / reach;
                var near = 1 - away.LengthSquared();
                if (near <= 0) continue;
                double x = Vector3.Dot(away, right), y = Vector3.Dot(away, ahead);
                terms[0] = 1;
                terms[1] = x;
                terms[2] = y;
                terms[3] = x * x;
                terms[4] = x * y;
                terms[5] = y * y;
                terms[6] = Vector3.Dot(away, up);
                for (var row = 0; row < Terms; row++)
                    for (var column = 0; column <= Terms; column++) sums[row, column] += near * near * terms[row] * terms[column];
            }
            // where little is known, the skin is flat
            for (var term = 1; term < Terms; term++) sums[term, term] += 0.002;
            return place + up * (float)HeightOf(sums) * reach;
        }
    }

    /// <summary>Solves the sums for the first term, from the last one up.</summary>
    private static double HeightOf(double[,] sums)
    {
        for (var last = Terms - 1; last > 0; last--)
            for (var row = 0; row < last; row++)
            {
                var share = sums[row, last] / sums[last, last];
                for (var column = 0; column <= Terms; column++) sums[row, column] -= share * sums[last, column];
            }
        return sums[0, Terms] / sums[0, 0];
    }
}

/*
 * Turns a SoftForm into points and triangles. Around first samples the form's distance on a grid,
 * then looks for neighbouring samples on different sides of the surface; Square lays two triangles
 * across each such edge, and Point gives each of the four cells around it one shared point. Last,
 * the points move from the middles of their cells onto the surface.
 */
using System.Numerics;

namespace Moxaris.ContentBuilder.Species.Dolls;

/// <summary>Lays a net of squares around a form: one point in each cell of a grid that the surface goes through.</summary>
internal static class SurfaceNet
{
    public static (Vector3[] Points, int[] Triangles) Around(SoftForm form, float cell)
    {
        var (min, max) = form.Bounds;
        // The margin keeps the surface off the grid's border, so that each crossed edge has four
        // cells around it. An extent of 0.1 with cells of 0.01 gives (int)11.5 + 3 = 14 samples,
        // the last 0.015 beyond the form.
        min -= new Vector3(cell * 1.5f);
        var (width, height, depth) = ((int)((max.X - min.X) / cell) + 3, (int)((max.Y - min.Y) / cell) + 3, (int)((max.Z - min.Z) / cell) + 3);
        var distances = new float[width * height * depth];
        int At(int x, int y, int z) => (z * height + y) * width + x;
        // Each z writes only its own slice of the array, so the threads need no lock.
        Parallel.For(0, depth, z =>
        {
            for (var y = 0; y < height; y++)
                for (var x = 0; x < width; x++) distances[At(x, y, z)] = form.DistanceTo(min + new Vector3(x, y, z) * cell);
        });

        var (points, numbers, triangles) = (new List<Vector3>(), new Dictionary<int, int>(), new List<int>());
        for (var z = 1; z < depth - 1; z++)
            for (var y = 1; y < height - 1; y++)
                for (var x = 1; x < width - 1; x++)
                {
                    var isInside = distances[At(x, y, z)] < 0;
                    if (isInside != distances[At(x + 1, y, z)] < 0) Square(isInside, (x, y - 1, z - 1), (x, y, z - 1), (x, y, z), (x, y - 1, z));
                    if (isInside != distances[At(x, y + 1, z)] < 0) Square(isInside, (x - 1, y, z - 1), (x - 1, y, z), (x, y, z), (x, y, z - 1));
                    if (isInside != distances[At(x, y, z + 1)] < 0) Square(isInside, (x - 1, y - 1, z), (x, y - 1, z), (x, y, z), (x - 1, y, z));
                }
        // The triangles hold indices into the points, so AsOrdered is needed to keep their order.
        return ([.. points.AsParallel().AsOrdered().Select(form.OnSurface)], [.. triangles]);

        void Square(bool looksAhead, params ReadOnlySpan<(int X, int Y, int Z)> cells)
        {
            var (a, b, c, d) = (Point(cells[0]), Point(cells[1]), Point(cells[2]), Point(cells[3]));
            // The cells go round so that the cross product of b - a and c - a points along the
            // axis; the other order turns it back when the outside lies behind.
            triangles.AddRange(looksAhead ? [a, b, c, a, c, d] : [a, c, b, a, d, c]);
        }

        int Point((int X, int Y, int Z) place)
        {
            var key = At(place.X, place.Y, place.Z);
            if (numbers.TryGetValue(key, out var number)) return number;
            points.Add(min + new Vector3(place.X + 0.5f, place.Y + 0.5f, place.Z + 0.5f) * cell);
            return numbers[key] = points.Count - 1;
        }
    }
}

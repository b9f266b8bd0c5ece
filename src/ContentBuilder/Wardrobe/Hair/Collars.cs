using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>
/// The room that collars and hoods take around the neck, as one smooth form without hollows: long hair falls over it. How far out it
/// reaches is known for each direction and height.
/// </summary>
public sealed class Collars
{
    private const int Directions = 72;
    private const float Lowest = 1.22f, Row = 0.01f, Rows = 40;

    /// <summary>How much nearer to the neck it may be one row above, one row below, and one direction further.</summary>
    private const float Upwards = 0.012f, Downwards = 0.010f, Aside = 0.010f;

    private static readonly Vector2 neck = new(0, 0.01f);

    /// <summary>
    /// What hair falls over: a build of the body in a shirt, or the common one in a jacket ("collar") or in a hoodie ("hood").
    /// </summary>
    public static DistanceField Below(BodySurface body, string name)
    {
        // Hair lies so much nearer to a collar than to the skin, and a jacket is so thick.
        const float Nearer = 0.010f, Thick = 0.008f;
        var (form, worn, thick) = name switch
        {
            "male" => (body.Man, WardrobeSubcategory.shirt, 0),
            "female" => (body.Woman, WardrobeSubcategory.shirt, 0),
            "collar" => (body.Common, WardrobeSubcategory.jacket, Thick),
            "hood" => (body.Common, WardrobeSubcategory.hoodie, Thick),
            _ => (body.Common, WardrobeSubcategory.shirt, 0f),
        };
        return form.Dressed.GetOrAdd("below hair: " + name, _ => new(() =>
        {
            var collars = new Collars(body, form.Move, [.. WardrobeContent.Garments.Where(garment => garment.HasCollar && garment.Kind.Name == worn)]);
            return form.Distance.With((place, skin) => MathF.Min(skin - thick * Soft.Step(1.50f, 1.44f, place.Y), collars.Distance(place) + Nearer));
        })).Value;
    }

    private readonly float[,] reach = new float[(int)Rows, Directions];

    /// <param name="move">How a build of the body moves what was sewn on.</param>
    public Collars(BodySurface body, Func<ClothPoint, Vector3> move, params Garment[] garments)
    {
        foreach (var garment in garments)
        {
            var cloth = garment.Cut(body).Mirror();
            foreach (var corners in cloth.Corners.Chunk(3).Select(corners => corners.Select(corner => cloth.Points[corner]).ToArray()))
                if (corners.All(point => point.IsExtension && point.Place.Y > Lowest)) Add([.. corners.Select(point => point.Place + move(point))]);
        }
        for (var round = 0; round < Directions; round++) Fill();
        for (var round = 0; round < 3; round++) Round();
    }

    /// <summary>Metres from its outside, negative inside.</summary>
    public float Distance(Vector3 place)
    {
        const float Slope = 0.75f;
        var row = (place.Y - Lowest) / Row;
        if (row < 0 || row > Rows - 1) return 1;
        var way = new Vector2(place.X, place.Z) - neck;
        var direction = (MathF.Atan2(way.X, way.Y) / MathF.Tau + 1) % 1 * Directions;
        var (low, left) = (Math.Min((int)row, (int)Rows - 2), (int)direction % Directions);
        var (up, aside) = (row - low, direction - (int)direction);
        var right = (left + 1) % Directions;
        var from = float.Lerp(float.Lerp(reach[low, left], reach[low, right], aside), float.Lerp(reach[low + 1, left], reach[low + 1, right], aside), up);
        return (way.Length() - from) * Slope;
    }

    private void Add(Vector3[] corners)
    {
        const int Parts = 5;
        for (var i = 0; i <= Parts; i++)
            for (var j = 0; j <= Parts - i; j++)
            {
                var place = (corners[0] * i + corners[1] * j + corners[2] * (Parts - i - j)) / Parts;
                var way = new Vector2(place.X, place.Z) - neck;
                ref var known = ref reach[Math.Clamp((int)MathF.Round((place.Y - Lowest) / Row), 0, (int)Rows - 1),
                    (int)MathF.Round((MathF.Atan2(way.X, way.Y) / MathF.Tau + 1) * Directions) % Directions];
                known = MathF.Max(known, way.Length());
            }
    }

    private void Fill()
    {
        for (var row = 0; row < Rows; row++)
            for (var at = 0; at < Directions; at++)
            {
                ref var here = ref reach[row, at];
                if (row > 0) here = MathF.Max(here, reach[row - 1, at] - Upwards);
                if (row < Rows - 1) here = MathF.Max(here, reach[row + 1, at] - Downwards);
                here = MathF.Max(here, MathF.Max(reach[row, (at + 1) % Directions], reach[row, (at + Directions - 1) % Directions]) - Aside);
            }
    }

    private void Round()
    {
        var before = (float[,])reach.Clone();
        for (var row = 1; row < Rows - 1; row++)
            for (var at = 0; at < Directions; at++)
                reach[row, at] = MathF.Max(before[row, at],
                    (before[row - 1, at] + before[row + 1, at] + before[row, (at + 1) % Directions] + before[row, (at + Directions - 1) % Directions]) / 4);
    }
}

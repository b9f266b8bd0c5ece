using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Masks go over the whole head, as nothing else is worn there with them.</summary>
public static class Masks
{
    private const int Columns = 40, Dome = 14, Sides = 26;

    /// <summary>Where the dome above begins, and where the neck ends.</summary>
    private const float Temples = 1.665f, Neck = 1.478f;

    private const float Lift = 0.005f, EyeRadius = 0.016f;

    private static readonly Vector2 eye = new(0.0355f, 1.6185f), mouth = new(0, 1.546f);

    /// <summary>Forehead, face, and back of the head.</summary>
    private static Piece[] Pieces { get; } =
    [
        new(place => place.Z > Middle(place.Y) && place.Y > eye.Y, new(0, 1.6f, 0.03f), Vector3.UnitY, Vector3.UnitZ),
        new(place => place.Z > Middle(place.Y), new(0, 1.6f, 0.03f), Vector3.UnitY, Vector3.UnitZ),
        new(_ => true, new(0, 1.6f, 0.03f), Vector3.UnitY, -Vector3.UnitZ),
    ];

    public static Garment[] All { get; } =
    [
        new()
        {
            Style = "mask-0001-cloth",
            Name = "Balaclava",
            Cut = body => Sew(Hood(body).Keep(place => (Slot(place) - 1) * 0.03f)),
            Pieces = Pieces,
            HasCentreSeam = true,
            Fit = new() { Hangs = false },
            IsLined = IsSeenInside,
            Margin = 0.035f,
            Thickness = 0.004f,
            Hem = 0.006f,
            Colors = [("navy", 0x2B3040), ("red", 0xB9473B), ("cream", 0xE9E4DA)],
            Paint = (spot, color) => spot.Hem < 0.014f
                ? Fabrics.Rib(spot with { Flat = new(spot.Along, spot.Hem) }, color * 0.92f, 0.005f).Seamed(MathF.Abs(spot.Hem - 0.0135f), 0.002f)
                : Fabrics.Knit(spot, color, 0.007f),
        },
        new()
        {
            Style = "mask-0002-party",
            Name = "Wrestling mask",
            Cut = body => Sew(Hood(body).Keep(place => (Eye(place) - 1) * 0.02f).Keep(place => (Mouth(place) - 1) * 0.02f)),
            Pieces = Pieces,
            HasCentreSeam = true,
            Fit = new() { Hangs = false },
            IsLined = IsSeenInside,
            Margin = 0.035f,
            Thickness = 0.0025f,
            Hem = 0.004f,
            Colors = [("blue", 0x2A3F8F), ("red", 0xB3263A), ("black", 0x17161C)],
            Paint = Wrestler,
        },
    ];

    /// <summary>Through the openings one looks past the face at the cloth beyond it, and so one does beside the neck.</summary>
    private static bool IsSeenInside(Vector3 place) => place.Y < Neck + 0.02f || place is { Z: > 0.095f, Y: < 1.655f };

    /// <summary>1 at the edge of one opening for both eyes.</summary>
    private static float Slot(Vector3 place) =>
        place.Z < 0.06f ? 2 : MathF.Pow(MathF.Pow(MathF.Abs(place.X) / 0.066f, 4) + MathF.Pow(MathF.Abs(place.Y - eye.Y - 0.001f) / 0.0235f, 4), 0.25f);

    /// <summary>1 at the edge of an opening that rises outwards.</summary>
    private static float Eye(Vector3 place) =>
        place.Z < 0.06f ? 2 : new Vector2((place.X - eye.X) / 0.029f, (place.Y - eye.Y - 0.002f - 0.15f * (place.X - eye.X)) / 0.0205f).Length();

    private static float Mouth(Vector3 place) => place.Z < 0.06f ? 2 : new Vector2(place.X / 0.036f, (place.Y - mouth.Y) / 0.0165f).Length();

    private static Ink Wrestler(Spot spot, Vector3 color)
    {
        var gold = Palette.Of(0xE3B65C);
        if (spot.Hem < 0.0045f) return new(gold, 1.2f, 0.6f);
        // Flames around the eyes, and a band over the crown.
        var place = spot.Place with { X = MathF.Abs(spot.Place.X) };
        var flame = Eye(place) - 1.75f - 0.25f * MathF.Cos(7 * MathF.Atan2(place.Y - eye.Y, place.X - eye.X));
        var inside = MathF.Min(place.Z < 0.06f ? 1 : flame * 0.02f, place.Y > 1.66f ? place.X - 0.016f : 1);
        var ink = Fabrics.Satin(spot, inside < 0 ? new Vector3(0.93f, 0.92f, 0.89f) : color).Seamed(MathF.Abs(inside), 0.0015f);
        return ink.Seamed(spot.Seam, 0.004f);
    }

    /// <summary>The axis of head and neck.</summary>
    private static float Middle(float height) => float.Lerp(0.008f, 0.032f, Soft.Step(Neck, 1.56f, height));

    private static Cloth Sew(Cloth hood) =>
        hood.Divide(place => place.Z - Middle(place.Y)).Divide(place => place.Y - eye.Y, place => place.Z > Middle(place.Y));

    /// <summary>A close hood, from the crown down the neck. It spans what is hollow, as behind the ears.</summary>
    private static Cloth Hood(BodySurface body)
    {
        var (points, corners) = (new List<ClothPoint>(), new List<int>());
        var reach = new float[Dome + Sides, Columns + 1];
        for (var row = 0; row < Dome + Sides; row++)
            for (var column = 0; column <= Columns; column++)
            {
                var (from, way) = Ray(row, column);
                ref var far = ref reach[row, column];
                far = 0.17f;
                for (var step = 0; step < 60 && Distance(body, from + way * far) is var distance && distance > Lift + 0.0002f; step++)
                    far -= (distance - Lift) * 0.8f;
            }
        reach = Softened(OverEars(WithoutTips(reach)));
        points.Add(body.Follow(new(0, Ray(0, 0).From.Y + reach[0, 0], Ray(0, 0).From.Z)));
        for (var row = 1; row < Dome + Sides; row++)
            for (var column = 0; column <= Columns; column++)
            {
                var (from, way) = Ray(row, column);
                // Some chins are longer, and end lower.
                var chin = Soft.Step(1.54f, 1.52f, from.Y) * Soft.Step(0.4f, 0.9f, way.Z);
                var far = float.Lerp(reach[row, column], MathF.Max(reach[row, column], reach[row - 1, column]), chin);
                var place = from + way * (far + 0.006f * chin + Cheek(from + way * far));
                points.Add(body.Follow(column is 0 or Columns ? place with { X = 0 } : place));
                if (column == Columns) continue;
                var (a, b) = (points.Count - 1, points.Count);
                if (row == 1) corners.AddRange([0, a, b]);
                else corners.AddRange([a - Columns - 1, a, b, a - Columns - 1, b, b - Columns - 1]);
            }
        return new Cloth(points, corners).BlendBones(20, point => point.Place.Y < 1.54f);
    }

    /// <summary>The room for full cheeks that smile.</summary>
    private static float Cheek(Vector3 place) =>
        place.Z < 0.03f ? 0 : 0.005f * Soft.Step(0.032f, 0.012f, Vector2.Distance(new(MathF.Abs(place.X), place.Y), new(0.052f, 1.578f)));

    /// <summary>From the skin, or from the eyes in their holes.</summary>
    private static float Distance(BodySurface body, Vector3 place) =>
        MathF.Min(body.Distance.At(place, out _), Vector3.Distance(place, Skeleton.Joint("RightEye")) - EyeRadius);

    /// <summary>From the axis outwards: rows run from the crown down, columns from the face to the back, closer where the nose is.</summary>
    private static (Vector3 From, Vector3 Way) Ray(int row, int column)
    {
        var (sin, cos) = MathF.SinCos(MathF.PI * MathF.Pow((float)column / Columns, 1.3f));
        var (up, aside) = row < Dome ? MathF.SinCos(MathF.PI / 2 * (1 - (float)row / Dome)) : (0, 1);
        var height = row < Dome ? Temples : float.Lerp(Temples, Neck, (float)(row - Dome) / (Sides - 1));
        return (new(0, height, Middle(height)), new(sin * aside, up, cos * aside));
    }

    /// <summary>Takes away what stands out at one place of the face only, as lids do at their corners.</summary>
    private static float[,] WithoutTips(float[,] reach)
    {
        var calm = (float[,])reach.Clone();
        for (var row = 1; row < Dome + Sides - 1; row++)
            for (var column = 1; column < Columns / 2; column++)
                calm[row, column] = (from up in (int[])[-1, 0, 1] from aside in (int[])[-1, 0, 1] select reach[row + up, column + aside]).Order().ElementAt(5);
        return calm;
    }

    /// <summary>Ears are pressed flat, and leave a soft bump: spanned by cloth, their tips would stand out to points.</summary>
    private static float[,] OverEars(float[,] reach)
    {
        const int Ear = 5;
        const float Bump = 0.009f;
        var flat = (float[,])reach.Clone();
        for (var row = Dome; row < Dome + Sides; row++)
            for (var column = Columns / 2 - 2; column < Columns - Ear; column++)
                flat[row, column] = MathF.Min(reach[row, column], (reach[row, column - Ear] + reach[row, column + Ear]) / 2 + Bump);
        return flat;
    }

    private static float[,] Softened(float[,] reach)
    {
        for (var round = 0; round < 10; round++)
        {
            var before = (float[,])reach.Clone();
            for (var row = 1; row < Dome + Sides - 1; row++)
                for (var column = 0; column <= Columns; column++)
                    reach[row, column] = MathF.Max(before[row, column], (before[row - 1, column] + before[row + 1, column]
                        + before[row, Math.Abs(column - 1)] + before[row, column == Columns ? Columns - 1 : column + 1]) / 4);
        }
        return reach;
    }
}

using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Masks go over the whole head, as nothing else is worn there with them.</summary>
public static class Masks
{
    private const float Lift = 0.005f;

    private static readonly Vector2 eye = new(0.0355f, 1.6185f), mouth = new(0, 1.546f);

    /// <summary>Forehead, face, and back of the head.</summary>
    private static Piece[] Pieces { get; } =
    [
        new(place => place.Z > HeadCloth.Middle(place.Y) && place.Y > eye.Y, new(0, 1.6f, 0.03f), Vector3.UnitY, Vector3.UnitZ),
        new(place => place.Z > HeadCloth.Middle(place.Y), new(0, 1.6f, 0.03f), Vector3.UnitY, Vector3.UnitZ),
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
    private static bool IsSeenInside(Vector3 place) => place.Y < HeadCloth.Neck + 0.02f || place is { Z: > 0.095f, Y: < 1.655f };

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

    private static Cloth Sew(Cloth hood) =>
        hood.Divide(place => place.Z - HeadCloth.Middle(place.Y)).Divide(place => place.Y - eye.Y, place => place.Z > HeadCloth.Middle(place.Y));

    /// <summary>A close hood, from the crown down the neck. It spans what is hollow, as behind the ears.</summary>
    private static Cloth Hood(BodySurface body)
    {
        var reach = Softened(HeadCloth.Reach(body, HeadCloth.Rows, HeadCloth.Ray, (_, _) => Lift));
        return HeadCloth.Weave(HeadCloth.Rows, (row, column) =>
        {
            var (from, way) = HeadCloth.Ray(row, column);
            // Some chins are longer, and end lower.
            var chin = Soft.Step(1.54f, 1.52f, from.Y) * Soft.Step(0.4f, 0.9f, way.Z);
            var far = float.Lerp(reach[row, column], MathF.Max(reach[row, column], reach[Math.Max(row - 1, 0), column]), chin);
            // Behind, it ends inside high collars.
            var nape = Soft.Step(1.525f, 1.500f, from.Y) * Soft.Step(0.3f, -0.1f, way.Z);
            var place = from + way * (far + 0.006f * chin - 0.004f * nape + Cheek(from + way * far));
            return body.Follow(column is 0 or HeadCloth.Columns ? place with { X = 0 } : place);
        })
            // Where it lies close to the nape, it moves nearly as the skin does: that of heavy people would come through.
            .BlendBones(20, point => point.Place.Y < 1.54f && point.Place.Z > HeadCloth.Middle(point.Place.Y))
            .BlendBones(5, point => point.Place.Y < 1.54f);
    }

    /// <summary>The room for full cheeks that smile.</summary>
    private static float Cheek(Vector3 place) =>
        place.Z < 0.03f ? 0 : 0.005f * Soft.Step(0.032f, 0.012f, Vector2.Distance(new(MathF.Abs(place.X), place.Y), new(0.052f, 1.578f)));

    private static float[,] Softened(float[,] reach)
    {
        for (var round = 0; round < 10; round++)
        {
            var before = (float[,])reach.Clone();
            for (var row = 1; row < HeadCloth.Rows - 1; row++)
                for (var column = 0; column <= HeadCloth.Columns; column++)
                    reach[row, column] = MathF.Max(before[row, column], (before[row - 1, column] + before[row + 1, column]
                        + before[row, Math.Abs(column - 1)] + before[row, column == HeadCloth.Columns ? column - 1 : column + 1]) / 4);
        }
        return reach;
    }
}

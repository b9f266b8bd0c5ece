using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>
/// It leaves the face free, and falls from the head onto shoulders and chest. Below hoodies and jackets it lies close, and ends in their collars.
/// </summary>
public static class Headscarf
{
    private const int Falling = 26, Rows = HeadCloth.Rows + Falling;

    /// <summary>Between front and back.</summary>
    private const float Middle = 0.03f;

    public static Garment Garment { get; } = new()
    {
        Style = "hat-0003-headscarf",
        Name = "Headscarf",
        Cut = body => Sew(body).Keep(place => (Face(place) - 1) * 0.08f),
        Pieces =
        [
            new(place => place.Z > Middle, new(0, 1.6f, Middle), Vector3.UnitY, Vector3.UnitZ),
            new(_ => true, new(0, 1.6f, Middle), Vector3.UnitY, -Vector3.UnitZ),
            new(_ => true, new(0, 1.4f, Middle), Vector3.UnitY, Vector3.UnitZ) { Extends = -1 },
        ],
        HasCentreSeam = true,
        Fit = new() { Hangs = false },
        IsLined = _ => true,
        Margin = 0.035f,
        Thickness = 0.002f,
        Collision = new(HatMode: "Fallback"),
        Colors = [("rose", 0xB08482), ("sand", 0xD9C7A6), ("teal", 0x2F5D5B), ("black", 0x26272E)],
        Paint = Crepe,
    };

    /// <summary>1 at the edge around the face, and more outside.</summary>
    private static float Face(Vector3 place)
    {
        var up = MathF.Abs(place.Y - 1.602f) / 0.097f;
        var aside = MathF.Atan2(MathF.Abs(place.X), place.Z - Middle) / (0.82f - (place.Y < 1.602f ? 0.36f : 0.26f) * MathF.Min(up * up, 1));
        return place.Z < 0.05f ? 2 : MathF.Pow(MathF.Pow(aside, 2.4f) + MathF.Pow(up, 2.4f), 1 / 2.4f);
    }

    /// <summary>Above this it goes with the head alone.</summary>
    private static float Jaw(Vector3 place) => float.Lerp(1.57f, 1.48f, Soft.Step(0.03f, 0.10f, place.Z));

    private static Cloth Sew(BodySurface body)
    {
        var (loose, close) = (Hang(body, isLoose: true), Hang(body, isLoose: false));
        return HeadCloth.Weave(Rows, (row, column) =>
        {
            var place = loose[row, column];
            return body.Follow(place) with
            {
                SewnOn = MathF.Max(0, Jaw(place) - place.Y),
                DrawnIn = (close[row, column] - place) * Soft.Step(1, 1.5f, Face(place)),
            };
        }).BlendBones(60, point => !point.IsExtension && Face(point.Place) > 1.3f);
    }

    /// <summary>Draws it tight over all that is hollow. From the ears down it falls rather straight.</summary>
    private static Vector3[,] Hang(BodySurface body, bool isLoose)
    {
        var skin = HeadCloth.Reach(body, Rows, Ray, (row, column) => Lift(row, column, isLoose));
        var places = new Vector3[Rows, HeadCloth.Columns + 1];
        ForAll((row, column, from, way) =>
        {
            var place = places[row, column] = from + way * skin[row, column];
            // Nothing holds it in front of the face, and it goes on below the chin. Over the ears it is drawn tight.
            if (Face(place) < (place.Y < 1.53f ? 1.15f : 0.85f) || FromEar(place) < 0.038f) skin[row, column] = 0;
        });
        for (var round = 0; round < 312; round++)
        {
            var before = (Vector3[,])places.Clone();
            ForAll((row, column, from, way) =>
            {
                if (row == 0 || (row >= HeadCloth.Rows && !isLoose)) return;
                var near = (before[row, Math.Abs(column - 1)] + before[row, column == HeadCloth.Columns ? column - 1 : column + 1]) / 2;
                if (row < Rows - 1) near = Vector3.Lerp(near, (before[row - 1, column] + before[row + 1, column]) / 2, row > HeadCloth.Rows - 12 ? 0.9f : 0.5f);
                // In the end it becomes smooth around them.
                var hold = round < 300 || before[row, column].Z > 0.07f || FromEar(before[row, column]) > 0.075f ? skin[row, column] : 0;
                places[row, column] = from + way * MathF.Max(hold, Vector3.Dot(near - from, way));
            });
        }
        ForAll((row, column, _, way) =>
        {
            places[row, column] += way * Fold(row, way, places[row, column], isLoose);
            if (column is 0 or HeadCloth.Columns) places[row, column].X = 0;
        });
        return places;
    }

    private static void ForAll(Action<int, int, Vector3, Vector3> action)
    {
        for (var row = 0; row < Rows; row++)
            for (var column = 0; column <= HeadCloth.Columns; column++)
            {
                var (from, way) = Ray(row, column);
                action(row, column, from, way);
            }
    }

    /// <summary>Around the head, then down and outwards, and up where shoulders are.</summary>
    private static (Vector3 From, Vector3 Way) Ray(int row, int column)
    {
        if (row < HeadCloth.Rows) return HeadCloth.Ray(row, column);
        var (neck, way) = HeadCloth.Ray(HeadCloth.Rows - 1, column);
        var (share, side) = ((row - HeadCloth.Rows + 1f) / Falling, way.X * way.X);
        return (neck + share * new Vector3(0.14f * way.X, float.Lerp(way.Z > 0 ? -0.20f : -0.17f, -0.085f, side), 0),
            Vector3.Normalize(way + Vector3.UnitY * (1.5f * side * share * share)));
    }

    /// <summary>How far it stays from the skin: little around the face, and so much around the neck that collars have room.</summary>
    private static float Lift(int row, int column, bool isLoose)
    {
        var ((from, way), share) = (Ray(row, column), MathF.Max(0, row - HeadCloth.Rows) / Falling);
        var below = isLoose
            ? float.Lerp(0.028f + 0.006f * Soft.Step(0.6f, 0.2f, way.Z), 0.014f + 0.002f * way.Z - 0.010f * way.Y + 0.030f * way.X * MathF.Max(0, way.Z), share)
            : float.Lerp(0.008f, -0.008f, Soft.Step(0.03f, 0.2f, share));
        var place = from + 0.1f * way;
        return float.Lerp(0.003f, float.Lerp(Room(place), below, Soft.Step(1.56f, 1.47f, from.Y)), Soft.Step(1.05f, 1.5f, Face(place)));
    }

    /// <summary>The room that ears take, and long hair that is tied up behind.</summary>
    private static float Room(Vector3 place) => 0.022f + 0.008f * Soft.Step(0.1f, 0, Vector3.Distance(place, new(0, 1.6f, -0.07f)));

    /// <summary>Seen from the side.</summary>
    private static float FromEar(Vector3 place) => Vector2.Distance(new(place.Z, place.Y), new(0.04f, 1.6f));

    /// <summary>Soft folds beside the face, and others that hang from both shoulders, below the chin and behind.</summary>
    private static float Fold(int row, Vector3 way, Vector3 place, bool isLoose)
    {
        var down = (row - HeadCloth.Rows + 8f) / (Falling + 8);
        var head = 0.0016f * Soft.Step(1.1f, 1.3f, Face(place)) * Soft.Step(-0.05f, 0.04f, place.Z) * Soft.Step(0.15f, 0, down);
        var side = way.X * way.X;
        var wave = 0.5f + 0.5f * MathF.Sin(MathF.Tau * (2.7f * down + (way.Z > 0 ? 2 : 1.2f) * side));
        var neck = 0.011f * Soft.Step(0, 0.2f, down) * (isLoose ? Soft.Step(1, 0.75f, down) : Soft.Step(0.3f, 0, down)) * Soft.Step(0.8f, 0.3f, side);
        return head * (1 + MathF.Sin(MathF.Tau * place.Z / 0.045f)) + neck * wave * (2 - wave);
    }

    /// <summary>Thin and soft.</summary>
    private static Ink Crepe(Spot spot, Vector3 color)
    {
        var wrinkle = Noise.Layered(spot.Place * new Vector3(11, 45, 11), 3);
        var ink = Fabrics.Satin(spot, color * (0.94f + 0.1f * wrinkle)) with { Height = wrinkle, Gloss = 0.32f };
        return spot.Piece < 2 ? ink.Hemmed(spot.Hem, 0.006f) : ink;
    }
}

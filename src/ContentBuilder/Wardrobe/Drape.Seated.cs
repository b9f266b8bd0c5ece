using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>How skirts lie on people who sit.</summary>
public static partial class Drape
{
    /// <summary>How many folds a wide skirt has around its whole hem, and how high they are there.</summary>
    private const float Folds = 15, FoldHeight = 0.014f;

    /// <param name="onHips">Where the cloth is as long as it follows the hips alone.</param>
    private static void Lay(Cloth cloth, Vector3[] now, Vector3[] onHips, Lap lap)
    {
        var skirt = cloth.Points.Where(IsSkirt).ToArray();
        var (first, last) = (skirt.MinBy(point => MathF.Abs(point.Place.Y - lap.Waist))!, skirt.MinBy(point => point.Place.Y)!);
        var hem = lap.HemOf(lap.Waist - last.Place.Y, Aside(last).Length() / Aside(first).Length());
        Vector3[] lying = [.. cloth.Points.Select((point, i) => point.Place.Y > lap.Waist
            ? lap.Below(Aside(point), lap.Waist - point.Place.Y)
            : lap.At(Aside(point), lap.Waist - point.Place.Y, hem))];
        foreach (var (i, place) in FallOnto(cloth, lap, onHips, lying).Index())
            if (IsSkirt(cloth.Points[i])) now[i] = place;
        EvenOut(cloth, now, lap, i => IsSkirt(cloth.Points[i]) ? Soft.Step(lap.Knees - 0.25f, lap.Knees - 0.15f, now[i].Z) : 0, _ => 0);
        Fold(cloth, now, lap, hem);
    }

    private static Vector3 Aside(ClothPoint point) => (point.Place - Skirts.Middle) with { Y = 0 };

    /// <summary>What is wide falls in soft folds over the knees.</summary>
    private static void Fold(Cloth cloth, Vector3[] now, Lap lap, Lap.Hem hem)
    {
        var mesh = new Mesh { Positions = (Vector3[])now.Clone() };
        mesh.Submeshes.Add([.. cloth.Corners]);
        mesh.RecalculateNormals();
        for (var i = 0; i < now.Length; i++)
        {
            var point = cloth.Points[i];
            if (!IsSkirt(point) || point.Place.Y > lap.Waist) continue;
            var angle = MathF.Atan2(point.Place.X, point.Place.Z - Skirts.Middle.Z);
            var wave = 0.5f + 0.5f * MathF.Sin(Folds * angle + 2 * MathF.Sin(2.3f * angle + 0.7f));
            var fold =
                FoldHeight * MathF.Min(1, hem.Width - 1) * wave * Soft.Step(lap.Knees - 0.2f, lap.Knees, now[i].Z) * Soft.Step(-0.5f, 0.1f, mesh.Normals[i].Y);
            now[i] += mesh.Normals[i] * fold;
        }
    }

    /// <summary>Lays cloth flat on the thighs below hands that rest there.</summary>
    private static void PressDown(Vector3[] now, IReadOnlyList<ClothPoint> points, DistanceField hands, DistanceField skin)
    {
        const float Flat = 0.0025f;
        for (var i = 0; i < now.Length; i++)
            if (points[i].Place.Y < Waist && hands.At(now[i], out _) is < 0.03f and var distance && skin.At(now[i], out var away) - Flat is > 0 and var more)
                now[i] -= away * (more * Soft.Step(0.03f, 0.012f, distance));
    }

    /// <summary>Keeps what is worn below tops under them.</summary>
    private static void KeepBelowTops(Vector3[] now, IReadOnlyList<ClothPoint> points, Lap lap)
    {
        const float Room = 0.001f, Below = 0.12f, Above = 0.15f;
        for (var i = 0; i < now.Length; i++)
        {
            var share = Soft.Step(lap.Front + Above, lap.Front + Below, now[i].Z) * Soft.Step(lap.Waist, lap.Waist - 0.02f, points[i].Place.Y);
            if (share > 0 && lap.Distance.At(now[i], out var away) + Room is > 0 and < Near and var more) now[i] -= away * (more * share);
        }
    }

    internal static bool IsSkirt(ClothPoint point) => point is { IsExtension: true, Place.Y: < Waist };
}

using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>How skirts lie on people who sit.</summary>
public static partial class Drape
{
    /// <summary>Where the skirt leaves the hips and lies on the lap, in metres below its first band.</summary>
    private const float Leaving = 0.06f;

    private static void Lay(Cloth cloth, Vector3[] now, Vector3[] onHips, Lap lap)
    {
        var last = cloth.Points.Where(IsSkirt).MinBy(point => point.Place.Y)!;
        var hem = lap.HemOf(lap.Waist - last.Place.Y, Aside(last).Length() / Aside(cloth.Points.Where(IsSkirt).MinBy(point => MathF.Abs(point.Place.Y - lap.Waist))!).Length());
        for (var i = 0; i < now.Length; i++)
        {
            var point = cloth.Points[i];
            if (!IsSkirt(point)) continue;
            now[i] = onHips[i];
            if (point.Place.Y < lap.Waist) now[i] = Vector3.Lerp(now[i], lap.At(Aside(point), lap.Waist - point.Place.Y, hem), Soft.Step(0, Leaving, lap.Waist - point.Place.Y));
        }

        static Vector3 Aside(ClothPoint point) => (point.Place - Skirts.Middle) with { Y = 0 };
    }

    private static bool IsSkirt(ClothPoint point) => point is { IsExtension: true, Place.Y: < Waist };
}

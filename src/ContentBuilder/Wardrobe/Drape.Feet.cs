using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>How hems stay clear of feet that turn below them.</summary>
public static partial class Drape
{
    /// <summary>Above this, feet move nothing.</summary>
    private const float Shins = 0.3f;

    /// <summary>Leads hanging hems away from what the feet wear, for each way in which feet turn. The cloth keeps its form as far as it can.</summary>
    /// <param name="on">Where the points of what the feet wear are on this build.</param>
    public static Vector3[] ClearFeet(Cloth cloth, Vector3[] places, Cloth worn, Func<ClothPoint, Vector3> on, float gap)
    {
        const int Rounds = 16;
        int[] low = [.. Enumerable.Range(0, places.Length).Where(i => places[i].Y < Shins)];
        var near = cloth.Neighbours();
        var moved = new Vector3[places.Length];
        var turned = Stance.OfFeet.AsParallel().AsOrdered().Select(stance =>
        {
            var surface = worn.Surface(point => Vector3.Transform(on(point), stance.Of(BoneMix.Of(point.Bones.Strongest()))));
            Matrix4x4[] carries = [.. low.Select(i => stance.Of(BoneMix.Of(cloth.Points[i].Bones.Strongest())))];
            return (Field: new DistanceField(surface.Positions, surface.Normals, surface.Submeshes[0]), Carries: carries,
                Back: carries.Select(carry => Matrix4x4.Invert(carry, out var back) ? back : default).ToArray());
        }).ToArray();
        for (var round = 0; round < Rounds; round++)
        {
            // Threads around a place that moves go with it.
            if (round > 0)
            {
                var before = (Vector3[])moved.Clone();
                foreach (var i in low) moved[i] = (before[i] + near[i].Aggregate(Vector3.Zero, (sum, other) => sum + before[other]) / near[i].Length) / 2;
            }
            foreach (var (field, carries, back) in turned)
                for (var n = 0; n < low.Length; n++)
                {
                    var at = Vector3.Transform(places[low[n]] + moved[low[n]], carries[n]);
                    if (field.At(at, out var away) is var distance && distance < gap)
                        moved[low[n]] = Vector3.Transform(at + away * (gap - distance), back[n]) - places[low[n]];
                }
        }
        return [.. places.Zip(moved, (place, way) => place + way)];
    }

    /// <summary>Lays what reaches down into boots onto the legs there.</summary>
    /// <param name="top">The height at which the boots end.</param>
    public static Vector3[] PressOntoLegs(Vector3[] places, BodyForm form, float top)
    {
        const float Thickness = 0.003f, Above = 0.08f;
        return [.. places.Select(place => form.Distance.At(place, out var away) - Thickness is > 0 and var more
            ? place - away * (more * Soft.Step(top + Above, top, place.Y))
            : place)];
    }
}

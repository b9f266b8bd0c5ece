using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Where tops lie on the hips of a build in a stance. What hangs from a waistband stays below them.</summary>
public sealed class TopsAbove
{
    /// <summary>How far the closest ones are from the skin.</summary>
    private const float Room = 0.0105f;

    /// <summary>What is farther away isn't below them.</summary>
    private const float Reach = 0.03f;

    /// <summary>Their lowest hems, and from where on all of them are there.</summary>
    private const float Lowest = 0.885f, All = 0.91f;

    /// <summary>How much farther down they reach behind, where shirts have tails.</summary>
    private const float Tails = 0.025f;

    /// <summary>So far skirts give way to them. More would dent those that are worn with other tops.</summary>
    private const float BelowTails = 0.008f;

    private readonly (Vector3 Place, Vector3 Normal, float Share, float Reach)[] places;

    public TopsAbove(BodySurface body, BodyForm build, Stance stance)
    {
        places = [.. Enumerable.Range(0, body.Points.Length)
            .Where(i => body.Points[i] is { X: > -0.22f and < 0.22f, Y: > Lowest - Tails and < 1.1f })
            .Select(Find)];

        (Vector3, Vector3, float, float) Find(int i)
        {
            var (place, side) = (body.Points[i], body.Points[i].X < 0 ? -1 : 1);
            var right = place with { X = place.X * side };
            var bones = Cloth.AcrossThighs(body, right, side < 0 ? body.Bones[i].Mirrored() : body.Bones[i]);
            // In front they span the thighs.
            var from = right is { X: < Cloth.InsideThigh, Z: > 0.02f } ? body.Nearest(place with { X = Cloth.InsideThigh * side }) : i;
            var (at, normal) = (build.Points[from], from == i ? body.Normals[i] : Vector3.Normalize(body.Normals[from] with { X = 0 }));
            var carry = stance.Of(BoneMix.Of((side < 0 ? bones.Mirrored() : bones).Strongest()));
            return (Vector3.Transform(at with { X = build.Points[i].X } + normal * Room, carry),
                Vector3.Normalize(Vector3.TransformNormal(normal, carry)), Soft.Step(Lowest, All, place.Y + Tails * Soft.Step(0, -0.05f, place.Z)),
                float.Lerp(BelowTails, Reach, Soft.Step(Lowest, All, place.Y)));
        }
    }

    /// <summary>The place, or the next one below them.</summary>
    public Vector3 Below(Vector3 place)
    {
        var (nearest, best) = (places[0], float.MaxValue);
        foreach (var one in places)
            if (Vector3.DistanceSquared(one.Place, place) is var distance && distance < best) (nearest, best) = (one, distance);
        var above = Vector3.Dot(place - nearest.Place, nearest.Normal);
        var aside = (place - nearest.Place - nearest.Normal * above).Length();
        return place - nearest.Normal * (Math.Clamp(above, 0, nearest.Reach) * nearest.Share * Soft.Step(0.025f, 0.012f, aside));
    }
}

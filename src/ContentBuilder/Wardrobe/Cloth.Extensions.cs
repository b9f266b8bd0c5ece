using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>What is sewn on: collars, hoods, skirts, visors.</summary>
public sealed partial class Cloth
{
    /// <summary>
    /// Sews cloth onto a hem, ring by ring, with points at even distances. The shape gives the place for a place of the hem, and
    /// for a share of the way to the new hem; the body gives its bones. A second shape is that below something open.
    /// </summary>
    public Cloth Extend(BodySurface body, Func<Vector3, bool> where, int rings,
        Func<Vector3, float, Vector3> shape, float spacing = 0.012f, Func<Vector3, float, Vector3>? below = null)
    {
        var last = Chain(Rim()
            .Where(edge => Points[edge.From].Place.X + Points[edge.To].Place.X > 2e-4f && where(Points[edge.From].Place) && where(Points[edge.To].Place))
            .ToDictionary(edge => edge.From, edge => edge.To));
        var shares = Along([.. last.Select(point => Points[point].Place)], out var length);
        var count = (int)MathF.Ceiling(length / spacing);
        var hem = Enumerable.Range(0, count + 1).Select(i => Between((float)i / count)).ToArray();
        for (var ring = 1; ring <= rings; ring++)
        {
            var next = new int[hem.Length];
            for (var i = 0; i < next.Length; i++)
            {
                var at = shape(hem[i].Place, (float)ring / rings);
                var drawnIn = below == null ? default : below(hem[i].Place, (float)ring / rings) - at;
                if (hem[i].Place.X < 1e-5f) (at.X, drawnIn.X) = (0, 0);
                var sewnOn = ring == 1 ? Vector3.Distance(hem[i].Place, at) : Points[last[i]].SewnOn + Vector3.Distance(Points[last[i]].Place, at);
                next[i] = Points.Count;
                Points.Add(body.Follow(at) with { SewnOn = sewnOn, DrawnIn = drawnIn });
            }
            Join(last, shares, next);
            (last, shares) = (next, [.. Enumerable.Range(0, hem.Length).Select(i => (float)i / count)]);
        }
        return this;

        ClothPoint Between(float share)
        {
            var i = Math.Clamp(Array.FindIndex(shares, other => other >= share), 1, shares.Length - 1);
            return ClothPoint.Lerp(Points[last[i - 1]], Points[last[i]], Math.Clamp((share - shares[i - 1]) / (shares[i] - shares[i - 1]), 0, 1));
        }
    }

    /// <summary>
    /// Gives a hood its own bone, which becomes narrower and wider with the chest but has none of its flesh: long hair reaches over it on slim
    /// and on heavy people.
    /// </summary>
    public Cloth HangAsHood()
    {
        var hood = BoneMix.Of("Hood");
        for (var i = 0; i < Points.Count; i++)
            if (Points[i].IsExtension) Points[i] = Points[i] with { Bones = BoneMix.Lerp(Points[i].Bones, hood, Soft.Step(0, 0.08f, Points[i].SewnOn)) };
        return this;
    }

    /// <summary>The points of an open line in their order.</summary>
    private static int[] Chain(Dictionary<int, int> next)
    {
        List<int> chain = [next.Keys.Except(next.Values).Single()];
        while (next.TryGetValue(chain[^1], out var point)) chain.Add(point);
        return [.. chain];
    }

    /// <summary>How far along a line each of its places is, from 0 to 1.</summary>
    private static float[] Along(Vector3[] line, out float length)
    {
        var along = new float[line.Length];
        for (var i = 1; i < line.Length; i++) along[i] = along[i - 1] + Vector3.Distance(line[i - 1], line[i]);
        var whole = length = along[^1];
        return [.. along.Select(way => way / whole)];
    }

    /// <summary>Fills the strip between two lines, the second of which has its points at even distances.</summary>
    private void Join(int[] last, float[] shares, int[] next)
    {
        for (var (i, j) = (0, 0); i < last.Length - 1 || j < next.Length - 1;)
        {
            if (j == next.Length - 1 || (i < last.Length - 1 && shares[i + 1] <= (j + 1f) / (next.Length - 1) + 1e-4f))
            {
                Corners.AddRange([last[i + 1], last[i], next[j]]);
                i++;
            }
            else
            {
                Corners.AddRange([last[i], next[j], next[j + 1]]);
                j++;
            }
        }
    }

    /// <summary>Cloth that spans the thighs lies on them from here outwards.</summary>
    internal const float InsideThigh = 0.085f;

    /// <summary>Lets the front of a top lie across both thighs when they rise. Only the right half is there yet.</summary>
    public Cloth SpanThighs(BodySurface body)
    {
        for (var i = 0; i < Points.Count; i++) Points[i] = Points[i] with { Bones = AcrossThighs(body, Points[i].Place, Points[i].Bones) };
        return this;
    }

    /// <summary>
    /// Lets a skirt go with both legs between them, evenly from one to the other: patterns would be smeared where it goes over at once.
    /// This begins below the hems of tops, through which the thighs would push it.
    /// </summary>
    public Cloth SpanLegs(BodySurface body)
    {
        for (var i = 0; i < Points.Count; i++)
        {
            var (place, bones) = (Points[i].Place, Points[i].Bones);
            // Behind, calves come near the hem.
            var outside = float.Lerp(0.05f, 0.13f, Soft.Step(-0.05f, 0.08f, place.Z));
            if (!Drape.IsSkirt(Points[i]) || place.X > outside) continue;
            var leg = body.Bones[body.Nearest(place with { X = outside })];
            var across = BoneMix.Lerp(leg.Centred(), leg, place.X / outside);
            Points[i] = Points[i] with { Bones = BoneMix.Lerp(bones, across, Soft.Step(0.87f, 0.77f, place.Y)) };
        }
        return this;
    }

    /// <summary>The bones that a top has at a place on the right: those of the skin there would lead its hem down between the thighs.</summary>
    internal static BoneMix AcrossThighs(BodySurface body, Vector3 place, BoneMix bones)
    {
        const float Top = 1.02f;
        if (place.X > InsideThigh || place.Y > Top || place.Z < 0.02f) return bones;
        var thigh = body.Bones[body.Nearest(place with { X = InsideThigh })];
        var across = BoneMix.Lerp(thigh.Centred(), thigh, place.X / InsideThigh);
        return BoneMix.Lerp(bones, across, Soft.Step(Top, Top - 0.05f, place.Y));
    }

    /// <summary>
    /// Evens out how bones and builds move what doesn't lie on the skin: a skirt would tear between the legs, and the edge of a mask below the chin.
    /// </summary>
    public Cloth BlendBones(int rounds, Func<ClothPoint, bool> where)
    {
        var near = Neighbours();
        for (var round = 0; round < rounds; round++)
        {
            var before = Points.ToArray();
            for (var i = 0; i < before.Length; i++)
            {
                if (!where(before[i])) continue;
                var (mix, male, female) = (new BoneMix().Add(before[i].Bones, 0.5f), before[i].Male * 0.5f, before[i].Female * 0.5f);
                foreach (var other in near[i])
                {
                    mix.Add(before[other].Bones, 0.5f / near[i].Length);
                    male += before[other].Male * (0.5f / near[i].Length);
                    female += before[other].Female * (0.5f / near[i].Length);
                }
                Points[i] = before[i] with { Bones = mix, Male = male, Female = female, OnMan = before[i].Place + male, OnWoman = before[i].Place + female };
            }
        }
        return this;
    }

    /// <summary>
    /// Lets hips and spine lead cloth that slid as they lead what it lies on now: where hips are much wider than the waist, it would be
    /// too narrow for what is worn below. Half of that is enough, as tops are drawn up again below something open.
    /// </summary>
    public void FollowWaist()
    {
        var (hips, spine) = (Skeleton.Index("Hips"), Skeleton.Index("Spine"));
        foreach (var (i, point) in Points.ToArray().Index())
        {
            var more = Math.Clamp(Torso.OnSpine(point.Position.Y) - Torso.OnSpine(point.Place.Y), -point.Bones[spine], point.Bones[hips]) / 2;
            Points[i] = point with { Bones = new BoneMix().Add(point.Bones, 1).Add(BoneMix.Of("Spine"), more).Add(BoneMix.Of("Hips"), -more) };
        }
    }
}

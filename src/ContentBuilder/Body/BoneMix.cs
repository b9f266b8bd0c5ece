using System.Numerics;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>How much each bone moves a point. Mixes can be added and scaled, so that they subdivide like positions.</summary>
public sealed class BoneMix
{
    private readonly float[] weights = new float[Skeleton.Bones.Length];

    public static BoneMix Of(string bone) => Between(bone, bone, 0);

    /// <summary>The second bone moves the point by the given share, the first one by the rest.</summary>
    public static BoneMix Between(string first, string second, float share)
    {
        var mix = new BoneMix();
        mix.weights[Skeleton.Index(first)] += 1 - share;
        mix.weights[Skeleton.Index(second)] += share;
        return mix;
    }

    public static BoneMix Of(BoneWeight weight)
    {
        var mix = new BoneMix();
        mix.weights[Skeleton.Within(weight.Bone0)] += weight.Weights.X;
        mix.weights[Skeleton.Within(weight.Bone1)] += weight.Weights.Y;
        mix.weights[Skeleton.Within(weight.Bone2)] += weight.Weights.Z;
        mix.weights[Skeleton.Within(weight.Bone3)] += weight.Weights.W;
        return mix;
    }

    public float this[int bone] => weights[bone];

    public BoneMix Add(BoneMix other, float factor)
    {
        for (var i = 0; i < weights.Length; i++) weights[i] += other.weights[i] * factor;
        return this;
    }

    public static BoneMix Lerp(BoneMix a, BoneMix b, float share) => new BoneMix().Add(a, 1 - share).Add(b, share);

    public BoneMix Mirrored()
    {
        var mix = new BoneMix();
        for (var i = 0; i < weights.Length; i++) mix.weights[Skeleton.Opposite(i)] = weights[i];
        return mix;
    }

    public BoneMix Centred() => Lerp(this, Mirrored(), 0.5f);

    /// <summary>The four strongest bones, as those that carry their flesh; their weights add up to 1.</summary>
    public BoneWeight Strongest()
    {
        int[] four = [.. Enumerable.Range(0, weights.Length).OrderByDescending(bone => weights[bone]).Take(4)];
        var shares = new Vector4(weights[four[0]], weights[four[1]], weights[four[2]], weights[four[3]]);
        return new(Flesh(0), Flesh(1), Flesh(2), Flesh(3), shares / Vector4.Dot(shares, Vector4.One));

        ushort Flesh(int i) => (ushort)Skeleton.FleshOf(four[i]);
    }
}

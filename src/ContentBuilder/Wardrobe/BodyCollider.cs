using System.Numerics;
using Moxaris.Characters.Dynamics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>A part of the body as hair meets it: a capsule just below the skin.</summary>
public sealed record BodyCollider(string Bone, Vector3 From, Vector3 To, float Radius)
{
    /// <summary>Head, jaw, neck, shoulders, upper arms, chest and back.</summary>
    public static BodyCollider[] All { get; } =
    [
        new("Head", new(0, 1.660f, 0.020f), new(0, 1.690f, 0.060f), 0.080f),
        new("Head", new(-0.020f, 1.565f, 0.075f), new(0.020f, 1.565f, 0.075f), 0.040f),
        new("Neck", new(0, 1.425f, 0.006f), new(0, 1.560f, 0.020f), 0.043f),
        // Broad people's shoulders are no higher.
        new("Chest", new(-0.09f, 1.360f, 0.022f), new(0.09f, 1.360f, 0.022f), 0.077f) { GrowsWithBone = false },
        new("Chest", new(-0.06f, 1.280f, 0.040f), new(0.06f, 1.280f, 0.040f), 0.098f),
        new("Chest", new(-0.045f, 1.200f, 0.049f), new(0.045f, 1.200f, 0.049f), 0.094f),
        .. Sides("Chest", "Chest", new(0.075f, 1.385f, -0.025f), new(0.115f, 1.260f, -0.018f), 0.050f),
        new("Chest", new(-0.105f, 1.325f, 0.078f), new(0.105f, 1.325f, 0.078f), 0.050f),
        new("Chest", new(-0.105f, 1.250f, 0.088f), new(0.105f, 1.250f, 0.088f), 0.050f),
        .. Both("Shoulder", new(0.050f, 1.400f, 0), new(0.170f, 1.395f, 0.003f), 0.045f),
        .. Both("UpperArm", new(0.200f, 1.385f, 0.012f), new(0.400f, 1.385f, 0.012f), 0.038f),
    ];

    /// <summary>Hair lies on broad and on slim people alike.</summary>
    public bool GrowsWithBone { get; init; } = true;

    public CapsuleColliderRecipe Recipe => new(Skeleton.Bones[Skeleton.FleshOf(Skeleton.Index(Bone))].Name, Radius, Vector3.Distance(From, To),
        (From + To) / 2 - Skeleton.Joint(Bone), Rotation.FromTo(Vector3.UnitX, To - From).ToEuler(), GrowsWithBone);

    /// <summary>Metres from its outside, negative inside.</summary>
    public float Distance(Vector3 place) => Vector3.Distance(place, Characters.Dynamics.Math.ClosestPointOnSegment(place, From, To)) - Radius;

    /// <summary>The place, or the nearest one that far from all of them.</summary>
    public static Vector3 Off(Vector3 place, float gap)
    {
        foreach (var part in All)
            if (part.Distance(place) is var distance && distance < gap)
                place += Vector3.Normalize(place - Characters.Dynamics.Math.ClosestPointOnSegment(place, part.From, part.To)) * (gap - distance);
        return place;
    }

    private static BodyCollider[] Both(string bone, Vector3 inner, Vector3 outer, float radius) =>
        Sides("Right" + bone, "Left" + bone, inner, outer, radius);

    private static BodyCollider[] Sides(string right, string left, Vector3 start, Vector3 end, float radius) =>
        [new(right, start, end, radius), new(left, start with { X = -start.X }, end with { X = -end.X }, radius)];
}

/*
 * Makes the left and right part of a limb from one right-hand form, and decides by a point's place
 * at rest which two neighbouring bones share it. Pair gives each part a function that ends in
 * Carry; Back does the same for torsos, and Only ties a whole part to one bone.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Wardrobe;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Species.Dolls;

/// <summary>Arms and legs, given as the right one, and how bones carry the parts of all animals alike.</summary>
internal static class Limb
{
    public static Func<Vector3, BoneWeight> Only(string bone) => _ => DollSkeleton.Between(bone, bone, 0);

    /// <summary>
    /// Both halves give Spine all the weight at 0.2, so the skin does not jump where they meet.
    /// </summary>
    public static BoneWeight Back(Vector3 place) => place.Y < 0.2f
        ? DollSkeleton.Between("Hips", "Spine", Soft.Step(0.15f, 0.2f, place.Y))
        : DollSkeleton.Between("Spine", "Chest", Soft.Step(0.21f, 0.27f, place.Y));

    /// <param name="kind">"arm" or "leg".</param>
    public static DollPart[] Pair(string kind, (SoftForm Form, Func<Vector3, Ink> Paint) right)
    {
        var part = new DollPart(kind + "R", right.Form, right.Paint, place => Carry(kind, "Right", place));
        // Carry measures arms along positive X, so a left point is flipped before its weights are
        // found.
        return [part.Mirrored(kind + "L") with { Bones = place => Carry(kind, "Left", place * new Vector3(-1, 1, 1)) }, part];
    }

    private static BoneWeight Carry(string kind, string side, Vector3 place)
    {
        if (kind == "arm")
        {
            // The elbow at 0.145 and the wrist at 0.195 each lie inside a blend; from 0.165 to
            // 0.18 LowerArm has all the weight.
            return place.X < 0.17f
                ? DollSkeleton.Between(side + "UpperArm", side + "LowerArm", Soft.Step(0.115f, 0.165f, place.X))
                : DollSkeleton.Between(side + "LowerArm", side + "Hand", Soft.Step(0.18f, 0.21f, place.X));
        }
        return place.Y > 0.06f
            ? DollSkeleton.Between(side + "LowerLeg", side + "UpperLeg", Soft.Step(0.065f, 0.11f, place.Y))
            : DollSkeleton.Between(side + "Foot", side + "LowerLeg", Soft.Step(0.03f, 0.055f, place.Y));
    }
}

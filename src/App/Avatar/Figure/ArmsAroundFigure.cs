using System.Numerics;
using Moxaris.Characters.BonusComponents;
using Moxaris.Engine.Animation;

namespace Moxaris.Components.Avatars;

/// <summary>When a figure makes a body larger, hands and elbows stay as far from it as the clips have them.</summary>
public sealed class ArmsAroundFigure : ArmConstraint
{
    /// <summary>Arms give way fully up to so many radii from the middle of a part, and less from there on, to not at all.</summary>
    private const float Nearest = 1.25f, Farthest = 2.2f;

    /// <summary>Elbows give way by so much more, as heavy arms are thicker themselves.</summary>
    private const float Thicker = 1.4f;

    /// <summary>Until the hand is where it should be.</summary>
    private const int Tries = 8;

    protected override void Move(Node[] arm, RigPose pose, float weight)
    {
        var (elbow, hand, lying) = (arm[1].Position, arm[2].Position, arm[2].Rotation);
        var (aside, away, ahead) = (Growth(elbow), Growth(hand), Growth(arm[2].Children[0].Position));
        if (ahead.LengthSquared() > away.LengthSquared()) away = ahead;
        if (aside.IsNear(Vector3.Zero) && away.IsNear(Vector3.Zero)) return;
        // Arms that hang may end up a little higher. Those who sit keep their hands on their thighs.
        var thigh = Body[0].Bone.Parent!.Child(arm[2].Name.Replace("Hand", "UpperLeg", StringComparison.Ordinal))!;
        var standing = Math.Clamp(2 * thigh.Up.Y, 0, 1);
        var outwards = away.Normalized();
        elbow += aside * Thicker * weight;
        hand += away * weight;
        for (var i = 0; i < Tries; i++)
        {
            Turn(pose, arm[0], arm[1].Position, elbow);
            Turn(pose, arm[1], arm[2].Position, hand);
            var missing = hand - arm[2].Position;
            elbow += Vector3.Lerp(missing, outwards * Vector3.Dot(missing, outwards), standing);
        }
        Turn(pose, arm[2], lying);
    }

    /// <summary>How far the body has grown towards a place. Where parts meet, that is far enough for each of them.</summary>
    private Vector3 Growth(Vector3 place)
    {
        var sum = Vector3.Zero;
        foreach (var (flesh, part) in Body)
        {
            var bone = flesh.Parent!;
            // Taller people are larger in all directions: that doesn't count.
            var measure = bone.LossyScale.Y;
            var way = (Vector3.Transform(place - bone.Position, Quaternion.Inverse(bone.Rotation)) / measure - part.Middle) / part.Radii;
            var distance = way.Length();
            if (distance is >= Farthest or < 1e-4f) continue;
            var skin = way / distance * part.Radii + part.Middle;
            // Hands that meet before the belly, or behind the back, stay together.
            skin.X *= MathF.Abs(way.X) / distance;
            var growth = (flesh.ToWorldPoint(skin) - bone.Position - Vector3.Transform(skin, bone.Rotation) * measure)
                * MathF.Min((Farthest - distance) / (Farthest - Nearest), 1);
            var length = growth.Length();
            if (length < 1e-5f || Vector3.Dot(growth, place - bone.Position) < 0) continue;
            sum += growth * MathF.Max(1 - Vector3.Dot(sum, growth) / (length * length), 0);
        }
        return sum;
    }
}

using System.Numerics;
using Moxaris.Engine.Animation;

namespace Moxaris.Customization.Designer;

/// <summary>
/// Somebody at ease stands with the feet farther apart, flat on the ground, for as long as something else lasts. It is laid over whatever the
/// clips make of the legs.
/// </summary>
public sealed class WideStance : Component
{
    /// <summary>How far the legs are led aside, in degrees. The right one, which carries more, stands straighter before.</summary>
    private const float Left = 3.5f, Right = 5.9f;

    /// <summary>Legs that stand apart reach less far down, by so many metres.</summary>
    private const float Sink = 0.0015f;

    /// <summary>Seconds in which most of the way there or back is done.</summary>
    private const float Ease = 0.25f;

    private Component? reason;
    private float speed;

    /// <param name="reason">The feet come together again when it is destroyed.</param>
    public static void Take(Animator person, Component reason)
    {
        var rig = new Node("WideStance", person.Node).Add<Rig>(rig => rig.Weight = 0);
        Change(HumanBone.Hips, new(0, -Sink, 0), 0);
        Change(HumanBone.LeftUpperLeg, Vector3.Zero, -Left);
        Change(HumanBone.LeftFoot, Vector3.Zero, Left);
        Change(HumanBone.RightUpperLeg, Vector3.Zero, Right);
        Change(HumanBone.RightFoot, Vector3.Zero, -Right);
        var builder = person.Node.GetOrAdd<RigBuilder>();
        builder.Layers.Add(new(rig));
        builder.Build();
        rig.Node.Add<WideStance>(stance => stance.reason = reason);

        void Change(HumanBone bone, Vector3 move, float turn) =>
            rig.Node.Add<OverrideTransform>(joint => (joint.Target, joint.Position, joint.Rotation) = (person.GetBone(bone), move, new(0, 0, turn)));
    }

    protected override void OnUpdate()
    {
        var rig = Get<Rig>()!;
        rig.Weight = VectorMath.SmoothDamp(rig.Weight, reason.IsAlive() ? 1 : 0, ref speed, Ease, Clock.Delta);
        if (reason.IsAlive() || rig.Weight > 0.001f) return;
        Node.GetAbove<RigBuilder>()?.Layers.RemoveAll(layer => layer.Rig == rig);
        Node.Destroy();
    }
}

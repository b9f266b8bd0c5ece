using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.EyeAim;

/// <summary>
/// Turns both eyes to a target, by the shapes of eyeballs, lashes and lids: the bones of the eyes only tell where ahead is.
/// </summary>
public sealed class EyeAimConstraint : RigConstraint
{
    /// <summary>Clips set this parameter of the animator to 1 while the eyes have something of their own to look at.</summary>
    public const string OwnGaze = "ownGaze";

    /// <summary>Smaller changes than this share, in percent, aren't worth new vertices.</summary>
    private const float Finest = 2;

    private readonly int[] shapes = new int[24];
    private Mesh? mesh;

    [Authored] public Animator? Animator { get; set; }

    [Authored] public SkinnedRenderer? Renderer { get; set; }

    [Authored] public Node? TargetTransform { get; set; }

    [Authored] public Node? LeftEyeTransform { get; set; }

    [Authored] public Node? RightEyeTransform { get; set; }

    /// <summary>The angle between an eye's left and what is straight ahead, in degrees.</summary>
    [Authored] public float HorizontalCenter { get; set; } = 90;

    /// <summary>How far the eyes turn to the sides.</summary>
    [Authored] public float HorizontalOffset { get; set; } = 30;

    /// <summary>The angle between up and what is straight ahead.</summary>
    [Authored] public float VerticalCenter { get; set; } = 80;

    /// <summary>How far the eyes turn up and down.</summary>
    [Authored] public float VerticalOffset { get; set; } = 30;

    public bool IsValid =>
        TargetTransform.IsAlive() && LeftEyeTransform.IsAlive() && RightEyeTransform.IsAlive()
            && Animator.IsAlive() && Renderer is { IsDestroyed: false, SharedMesh: not null };

    protected override void Apply(RigPose pose, float weight)
    {
        if (!IsValid) return;
        weight *= 1 - Math.Clamp(Animator!.GetFloat(OwnGaze), 0, 1);
        if (weight <= 0) return;
        if (mesh != Renderer!.SharedMesh) FindShapes();
        Turn(LeftEyeTransform!, first: 0, isLeft: true);
        Turn(RightEyeTransform!, first: 12, isLeft: false);

        void Turn(Node eye, int first, bool isLeft)
        {
            var way = TargetTransform!.Position - eye.Position;
            var (aside, down) = (Share(Angle(way, -eye.Right), HorizontalCenter, HorizontalOffset), Share(Angle(way, eye.Up), VerticalCenter, VerticalOffset));
            var inwards = isLeft ? aside : -aside;
            // For eyeball, lashes and lids alike: in, out, up, down.
            for (var part = first; part < first + 12; part += 4)
            {
                Set(shapes[part], inwards);
                Set(shapes[part + 1], -inwards);
                Set(shapes[part + 2], -down);
                Set(shapes[part + 3], down);
            }
        }

        void Set(int shape, float share)
        {
            if (shape < 0) return;
            var (before, wanted) = (pose.GetWeight(Renderer!, shape), MathF.Round(Math.Max(share, 0) * 100 / Finest) * Finest);
            pose.SetWeight(Renderer!, shape, before + weight * (wanted - before));
        }
    }

    /// <summary>From -1 to 1.</summary>
    private static float Share(float angle, float center, float offset) => offset == 0 ? 0 : Math.Clamp((angle - center) / offset, -1, 1);

    private static float Angle(Vector3 a, Vector3 b)
    {
        var lengths = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return lengths < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / lengths, -1, 1)) / VectorMath.DegreesToRadians;
    }

    private void FindShapes()
    {
        mesh = Renderer!.SharedMesh;
        var i = 0;
        foreach (var (eye, side) in ((string, string)[])[("eye_L_geo", "Left"), ("eye_R_geo", "Right")])
            foreach (var part in (string[])[eye, "eyelashes_geo", "headOnly_geo"])
                foreach (var way in (string[])["In", "Out", "Up", "Down"])
                    shapes[i++] = RigPose.FindWeight(Renderer, $"blendShape.{part}_blendShape.eyeLook{way}{side}");
    }
}

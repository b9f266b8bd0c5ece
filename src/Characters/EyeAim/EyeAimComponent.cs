using Moxaris.Characters.BonusComponents;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.EyeAim;

/// <summary>Has an avatar's eyes follow what <see cref="EyeContact"/> tells them to.</summary>
public sealed class EyeAimComponent : BonusComponent
{
    /// <summary>The child of the avatar that holds the constraint.</summary>
    public string RigName { get; set; } = "LookDirectionComponents";

    public string EyeAimConstraintName { get; set; } = "eyeAim_Constraint";

    public string LeftEyeName { get; set; } = "LeftEye";

    public string RightEyeName { get; set; } = "RightEye";

    /// <summary>The child of the avatar at which the eyes look.</summary>
    public string TargetName { get; set; } = EyeContact.TargetName;

    /// <inheritdoc cref="EyeAimConstraint.HorizontalCenter"/>
    public float HorizontalCenter { get; set; } = 90;

    /// <inheritdoc cref="EyeAimConstraint.HorizontalOffset"/>
    public float HorizontalOffset { get; set; } = 30;

    /// <inheritdoc cref="EyeAimConstraint.VerticalCenter"/>
    public float VerticalCenter { get; set; } = 80;

    /// <inheritdoc cref="EyeAimConstraint.VerticalOffset"/>
    public float VerticalOffset { get; set; } = 30;

    public override void Attach(Node avatarTransform)
    {
        var rig = ChildOf(avatarTransform, RigName).GetOrAdd<Rig>();
        var holder = ChildOf(rig.Node, EyeAimConstraintName);
        // Until somebody says where to look, the eyes do what clips say.
        var constraint = holder.Get<EyeAimConstraint>() ?? holder.Add<EyeAimConstraint>(set => set.Weight = 0);
        (constraint.Animator, constraint.Renderer) = (avatarTransform.Get<Animator>(), avatarTransform.GetBelow<SkinnedRenderer>(includeInactive: true));
        (constraint.LeftEyeTransform, constraint.RightEyeTransform) = (avatarTransform.Find(LeftEyeName), avatarTransform.Find(RightEyeName));
        constraint.TargetTransform = ChildOf(avatarTransform, TargetName);
        (constraint.HorizontalCenter, constraint.HorizontalOffset) = (HorizontalCenter, HorizontalOffset);
        (constraint.VerticalCenter, constraint.VerticalOffset) = (VerticalCenter, VerticalOffset);
        var builder = avatarTransform.GetOrAdd<RigBuilder>();
        if (!builder.Layers.Exists(layer => layer.Rig == rig)) builder.Layers.Add(new(rig));
        builder.Build();
    }

    private static Node ChildOf(Node parent, string name) => parent.Child(name) ?? new Node(name, parent);
}

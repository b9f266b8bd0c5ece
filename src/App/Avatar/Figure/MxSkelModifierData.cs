using System.Numerics;
using Moxaris.Characters.BonusComponents;

namespace Moxaris.Components.Avatars;

/// <summary>What people can change of their figure.</summary>
public sealed class MxSkelModifierData : DataAsset
{
    public MxSkelModifier[] MxSkelMods = [];

    /// <summary>About how large the body is in the thickest clothes, without any change. Arms give way when its flesh grows.</summary>
    public RoundPart[] Body = [];
}

/// <summary>One change of the figure, by a weight from -1 to 1. Stored avatars know it by its name.</summary>
public sealed class MxSkelModifier
{
    public string Name = "";
    public bool Enabled = true;
    public ControlledJoint[] Joints = [];
}

public record struct ControlledJoint(string JointName, ControlledAttr[] ControlledAttrs);

/// <summary>What happens to a joint: X is reached at the weight -1, Y at 1.</summary>
public record struct ControlledAttr(ControlledAttrType AttrType, TransformAxis Axis, Vector2 DisplacementMinMax);

/// <summary>An inverse scale keeps a joint as it is below one that is scaled by the same limits.</summary>
public enum ControlledAttrType { Translate = 0, Rotate = 1, Scale = 2, InverseScale = 3 }

public enum TransformAxis { x = 0, y = 1, z = 2, uniform = 3, none = 4 }

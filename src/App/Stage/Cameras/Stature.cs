using Moxaris.Engine.Animation;

namespace Moxaris.Stage;

/// <summary>How tall somebody is beside others.</summary>
internal sealed class Stature(Animator? person)
{
    /// <summary>Of somebody of the usual figure.</summary>
    private const float HipHeight = 0.94f;

    private Node? hips;

    /// <summary>How much higher somebody of this figure has what others have at that height.</summary>
    public float RiseAt(float height)
    {
        hips = hips.OrNull() ?? person.OrNull()?.GetBone(HumanBone.Hips);
        if (hips?.Parent is not { } legs) return 0;
        var legLength = Math.Min(height, HipHeight);
        return (legLength + (height - legLength) * hips.LocalScale.Y) * legs.LocalScale.Y - height;
    }
}

using Moxaris.Engine.Animation;

namespace Moxaris.Characters;

/// <summary>The ways in which people stand at ease. Each is a clip.</summary>
public static class Manners
{
    /// <summary>What animators know as their own manner: its place in <see cref="All"/>.</summary>
    public const string Parameter = "Manner";

    /// <summary>The place of one with arms that hang.</summary>
    public const int Calm = 2;

    public static readonly string[] All = ["idle", "idle-behind", "idle-calm", "idle-folded", "idle-hip", "idle-open"];

    public static string Of(Animator? animator) => All[(int)(animator?.GetFloat(Parameter) ?? 0)];

    /// <summary>The place of the one that leans to the same side, with arms that hang.</summary>
    public static int WithHangingArms(Animator? animator) => IsMirrored(Of(animator)) ? Calm : 0;

    /// <summary>The left leg carries.</summary>
    public static bool IsMirrored(string manner) => manner is "idle-calm" or "idle-hip";
}

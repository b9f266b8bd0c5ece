using System.Numerics;

namespace Moxaris.Models;

/// <summary>From where the small pictures of scenes are taken, so that an avatar fits into them that is taken from there, too.</summary>
public static class SceneThumbnail
{
    /// <summary>What they show at the avatar's place, in metres.</summary>
    public const float Height = 2.5f;

    public static readonly Vector3 Eye = new(0, 1.1f, 3.6f);

    /// <summary>In degrees.</summary>
    public static float ViewAngle => float.RadiansToDegrees(2 * MathF.Atan(Height / 2 / Eye.Z));
}

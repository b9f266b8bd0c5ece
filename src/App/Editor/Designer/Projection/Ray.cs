using System.Numerics;

namespace Moxaris.Customization.Designer;

/// <summary>From a place in the world into a direction of any length.</summary>
public readonly record struct Ray(Vector3 Org, Vector3 Dir)
{
    /// <summary>Along all that a camera may show in a pixel.</summary>
    public static Ray Through(Vector2 pixel, Camera camera)
    {
        var (origin, direction) = camera.Ray(pixel);
        return new(origin, direction * camera.Far);
    }
}

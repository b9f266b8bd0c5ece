using System.Numerics;

namespace Moxaris.Stage;

/// <summary>
/// From how far people are looked at. From too near a face has a swollen middle and a fleeing forehead, so cameras stand back and have
/// longer lenses: 2.2 to 3 metres away for faces, about 5 for whole people.
/// </summary>
public static class ViewDistance
{
    /// <param name="height">What the picture shows of the place where they stand, in metres.</param>
    public static float Of(float height) => 1.7f + 1.4f * height;

    /// <summary>The angle, in degrees, at which a camera in that distance shows so much.</summary>
    public static float AngleOf(float height) => float.RadiansToDegrees(2 * MathF.Atan(height / 2 / Of(height)));

    /// <summary>Has the camera look at a place from the front.</summary>
    /// <param name="tilt">How many degrees it looks down.</param>
    public static void Show(this Camera camera, Vector3 middle, float height, float tilt = 0)
    {
        (camera.FieldOfView, camera.Node.LocalEuler) = (AngleOf(height), new(tilt, 180, 0));
        camera.Node.Position = middle - Of(height) * camera.Node.Forward;
    }
}

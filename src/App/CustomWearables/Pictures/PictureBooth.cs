using System.Numerics;
using Moxaris.Stage;

namespace Moxaris.CustomWearables.Service;

/// <summary>
/// Takes pictures of things alone, whatever is on the stage. Each is taken in one go, so that nobody sees how and none gets
/// another's camera.
/// </summary>
internal sealed class PictureBooth
{
    private Camera? camera;
    private Node lights = null!;

    /// <summary>The ground stays clear. The picture is the caller's.</summary>
    /// <param name="height">What the picture shows, in metres.</param>
    /// <param name="place">The camera's, below the thing.</param>
    /// <param name="turn">The camera looks along it.</param>
    public Texture Take(Node thing, string name, int size, float height, Vector3 place, Quaternion turn)
    {
        var (wasActive, layer, home) = (thing.IsActive, thing.Layer, thing.Parent);
        thing.SetLayerRecursive(Layers.OffScreen);
        thing.IsActive = true;
        // Its screen may just be going.
        if (!thing.IsActiveInHierarchy) thing.SetParent(null);
        if (!camera.IsAlive()) camera = MakeCamera();
        camera.OrthographicSize = height / 2;
        camera.Node.SetPlacement(Vector3.Transform(place, thing.WorldMatrix), thing.Rotation * turn);
        try
        {
            var picture = RigLight.Take(lights, () => camera.Capture(size, size, Color.Clear));
            picture.Name = name;
            return picture;
        }
        finally
        {
            thing.SetParent(home);
            thing.IsActive = wasActive;
            thing.SetLayerRecursive(layer);
        }
    }

    private Camera MakeCamera()
    {
        var node = new Node(nameof(PictureBooth));
        lights = RigLight.Make(node);
        return new Node("Camera", node)
            .Add<Camera>(camera => (camera.CullingMask, camera.Enabled, camera.IsOrthographic) = (1 << Layers.OffScreen, false, true));
    }
}

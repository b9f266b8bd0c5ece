using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Graphics;

/// <summary>How much of the screen's picture is out of date.</summary>
public enum PictureChange
{
    Nothing,

    /// <summary>Only the poses of people, who always breathe.</summary>
    Poses,

    /// <summary>People move so that one sees it at once.</summary>
    Movement,

    Anything,
}

/// <summary>Tells whether the screen would look different if it were drawn again, so that nobody draws it in vain.</summary>
public static class PictureChanges
{
    private static int marks, drawnMarks, sceneSeen;

    /// <summary>
    /// Says that something looks different although it is the same thing at the same place: its texture has other pixels,
    /// its material other values.
    /// </summary>
    public static void Mark() => marks++;

    /// <summary>Nothing is there that could be seen, as between two scenes. A picture of that would be black.</summary>
    public static bool IsEmpty => Camera.Active.Count == 0 && DrawingOrder.Layers.Count == 0;

    internal static bool HasMarks => marks != drawnMarks;

    /// <summary>What changed since the last <see cref="Settle"/>, once cameras and layouts are done.</summary>
    public static PictureChange Find()
    {
        var hasChanged = CanvasRenderer.HasChanged() || HasMarks;
        var (scene, people) = LookAtScene();
        hasChanged |= scene != sceneSeen;
        sceneSeen = scene;
        return hasChanged ? PictureChange.Anything : people;
    }

    /// <summary>The screen is drawn, and what drawing itself has marked with it.</summary>
    public static void Settle() => drawnMarks = marks;

    /// <summary>A number for all that cameras see now, but for poses.</summary>
    private static (int Scene, PictureChange People) LookAtScene()
    {
        var (scene, people, seenLayers) = (new HashCode(), PictureChange.Nothing, 0);
        foreach (var camera in Camera.Active)
        {
            seenLayers |= camera.CullingMask;
            Add(ref scene, camera);
        }
        if (seenLayers == 0) return (scene.ToHashCode(), people);
        foreach (var renderer in Renderer.Active)
        {
            if ((seenLayers & 1 << renderer.Node.Layer) == 0 || renderer.Mesh is not { } mesh) continue;
            if (renderer is SkinnedRenderer person && people < PictureChange.Movement) people = person.HasMoved ? PictureChange.Movement : PictureChange.Poses;
            scene.Add(mesh);
            scene.Add(mesh.Version);
            scene.Add(renderer.Node.WorldMatrix);
            scene.Add(renderer.CastsShadows);
            foreach (var material in renderer.SharedMaterials) scene.Add(material);
        }
        foreach (var light in Light.Active) Add(ref scene, light);
        AddAtmosphere(ref scene);
        foreach (var volume in PostVolume.Active) scene.Add(volume.Settings);
        return (scene.ToHashCode(), people);
    }

    private static void Add(ref HashCode scene, Camera camera)
    {
        scene.Add(camera.View * camera.Projection);
        scene.Add((camera.CullingMask, camera.Clears, camera.Background, camera.Target, camera.Samples, camera.HasPostProcessing));
        foreach (var feature in camera.Setup.Features)
        {
            scene.Add((feature, feature.IsOn));
            if (feature is PostFeature post) scene.Add(post.Settings);
        }
    }

    internal static void AddAtmosphere(ref HashCode scene)
    {
        scene.Add((Atmosphere.Sky, Atmosphere.Equator, Atmosphere.Ground));
        scene.Add((Atmosphere.Fog, Atmosphere.FogColor, Atmosphere.FogStart, Atmosphere.FogEnd, Atmosphere.FogDensity));
    }

    internal static void Add(ref HashCode scene, Light light)
    {
        scene.Add(light.Node.WorldMatrix);
        scene.Add((light.Kind, light.Color, light.Intensity, light.Range, light.InnerAngle, light.OuterAngle, light.Size));
        scene.Add((light.Shadows, light.ShadowSoftness, light.Mask));
    }
}

using Moxaris.Models;

namespace Moxaris.Stage;

/// <summary>The plain stage's light, for pictures that show somebody or something alone. Nothing of the app's stage shines into them.</summary>
public static class RigLight
{
    /// <summary>Lamps for what is on the layer of such pictures. They are off.</summary>
    public static Node Make(Node parent)
    {
        var lights = new Node("Lights", parent) { IsActive = false };
        foreach (var lamp in PlainStage.Lighting.SceneLights.Where(lamp => lamp.IsEnabled))
        {
            var light = new Node(lamp.LightName!, lights) { LocalEuler = lamp.LocalRotationAngle }.Add<Light>();
            (light.Color, light.Intensity, light.Shadows, light.Mask) =
                (lamp.Color, lamp.Intensity, SceneLight.BoolToShadows(lamp.CastShadows), 1 << Layers.OffScreen);
        }
        return lights;
    }

    /// <summary>Takes a picture with these lamps as the only ones.</summary>
    public static Texture Take(Node lights, Func<Texture> take)
    {
        Light[] others = [.. Light.Active];
        var ambient = PlainStage.Lighting.EnvironmentLighting!;
        var air = (Atmosphere.Sky, Atmosphere.Equator, Atmosphere.Ground, Atmosphere.Fog);
        foreach (var light in others) light.Enabled = false;
        lights.IsActive = true;
        (Atmosphere.Sky, Atmosphere.Equator, Atmosphere.Ground, Atmosphere.Fog) =
            (ambient.AmbientSkyColor, ambient.AmbientEquatorColor, ambient.AmbientGroundColor, FogKind.None);
        try
        {
            return take();
        }
        finally
        {
            (Atmosphere.Sky, Atmosphere.Equator, Atmosphere.Ground, Atmosphere.Fog) = air;
            lights.IsActive = false;
            foreach (var light in others) light.Enabled = true;
        }
    }
}

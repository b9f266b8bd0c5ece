using System.Numerics;

namespace Moxaris.Stage;

/// <summary>The light of pictures that show somebody or something alone. Nothing of the stage shines into them.</summary>
public static class RigLight
{
    /// <summary>Lamps for what is on the layer of such pictures. They are off.</summary>
    public static Node Make(Node parent)
    {
        var lights = new Node("Lights", parent) { IsActive = false };
        Lamp("Key", new(32, 208, 0), 0xFFF1E0, 1.35f, ShadowKind.Soft);
        Lamp("Fill", new(8, 140, 0), 0xC4D2FF, 0.4f, ShadowKind.None);
        Lamp("Rim", new(28, -28, 0), 0xFFFFFF, 0.9f, ShadowKind.None);
        return lights;

        void Lamp(string name, Vector3 turn, int color, float intensity, ShadowKind shadows) =>
            new Node(name, lights) { LocalEuler = turn }.Add<Light>(light => (light.Color, light.Intensity, light.Shadows, light.Mask) = (Color.FromRgb(color), intensity, shadows, 1 << Layers.OffScreen));
    }

    /// <summary>Takes a picture with these lamps as the only ones.</summary>
    public static Texture Take(Node lights, Func<Texture> take)
    {
        Light[] others = [.. Light.Active];
        var air = (Atmosphere.Sky, Atmosphere.Equator, Atmosphere.Ground, Atmosphere.Fog);
        foreach (var light in others) light.Enabled = false;
        lights.IsActive = true;
        (Atmosphere.Sky, Atmosphere.Equator, Atmosphere.Ground, Atmosphere.Fog) = (Color.FromRgb(0xA6A8C8), Color.FromRgb(0x9C93A6), Color.FromRgb(0x9A8078), FogKind.None);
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

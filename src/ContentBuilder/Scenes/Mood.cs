using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Scenes;

/// <summary>A light's colour and strength.</summary>
internal readonly record struct Lamp(int Color, float Strength);

/// <summary>The light of a scene: the stage's five lights in their order, what comes from everywhere, and the air.</summary>
internal sealed record Mood
{
    /// <summary>Softens the avatar's shadows from the camera.</summary>
    public Lamp Fill { get; init; } = new(0xD6DEFF, 0.4f);

    public Lamp Key { get; init; } = new(0xFFF3E4, 1);

    /// <summary>Draws a bright edge around the avatar from behind.</summary>
    public Lamp Rim { get; init; } = new(0xFFFFFF, 0.5f);

    /// <summary>Off at no strength.</summary>
    public Lamp Spot { get; init; } = new(0xFFFFFF, 0);

    /// <summary>Lights what stands behind the avatar, and hardly the floor, so that the avatar's shadow stays there.</summary>
    public Lamp Background { get; init; } = new(0xFFFFFF, 0.4f);

    public int Sky { get; init; } = 0xA6A8C8;

    public int Equator { get; init; } = 0x9C93A6;

    public int Ground { get; init; } = 0x9A8078;

    /// <summary>Clear air without one.</summary>
    public (int Color, float Start, float End)? Fog { get; init; }

    public SceneLighting ToLighting() => new()
    {
        SceneLights =
        [
            Light("FrontFill", Fill, SceneLight.LightLocality.Camera, SceneLight.LightCullingMask.Avatar, Vector3.Zero),
            Light("Key", Key, SceneLight.LightLocality.World, SceneLight.LightCullingMask.Everything, new(40, 205, 0), castsShadows: true),
            Light("Rim", Rim, SceneLight.LightLocality.World, SceneLight.LightCullingMask.Avatar, new(30, 20, 0)),
            Light("Spot", Spot, SceneLight.LightLocality.World, SceneLight.LightCullingMask.Avatar,
                new(35, 180, 0), SceneLight.SceneLightType.Spot, new(0, 3, 2.5f)),
            Light("Background", Background, SceneLight.LightLocality.World, SceneLight.LightCullingMask.Background, new(15, 180, 0)),
        ],
        SpotLightSmoothing = new() { UseIntensitySmoothing = Spot.Strength > 0, UsePositionalSmoothing = Spot.Strength > 0, MinDistance = 1, MaxDistance = 5 },
        EnvironmentLighting = new()
        {
            AmbientSkyColor = Color.FromRgb(Sky),
            AmbientEquatorColor = Color.FromRgb(Equator),
            AmbientGroundColor = Color.FromRgb(Ground),
        },
        Fog = new()
        {
            FogEnabled = Fog != null, FogMode = (int)FogKind.Linear, FogColor = Color.FromRgb(Fog?.Color ?? 0xFFFFFF),
            FogStartDistance = Fog?.Start ?? 0, FogEndDistance = Fog?.End ?? 50, FogDensity = 0.02f,
        },
    };

    private static SceneLight Light(string name, Lamp lamp, SceneLight.LightLocality locality, SceneLight.LightCullingMask mask, Vector3 turn,
        SceneLight.SceneLightType type = SceneLight.SceneLightType.Directional, Vector3 place = default, bool castsShadows = false) => new()
        {
            LightName = name, IsEnabled = lamp.Strength > 0, Locality = locality, CullingMask = mask,
            LightType = type, Color = Color.FromRgb(lamp.Color), LocalPosition = place,
            LocalRotationAngle = turn, Intensity = lamp.Strength, Range = 10, InnerSpotAngle = 30, OuterSpotAngle = 50, CastShadows = castsShadows,
        };
}

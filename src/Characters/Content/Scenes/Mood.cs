/*
 * Turns a few lamps and colours into the full SceneLighting of a scene. The presets state only how
 * they differ from the property defaults, so changing a default also shifts the presets that don't
 * set that property. ToLighting passes the five lamps through Light, which derives from a lamp's
 * strength whether it is on, and converts the ambient colours and the fog beside them. Finish is
 * not part of that result and has to be read from the mood itself.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.Models;

/// <summary>A light's colour and strength.</summary>
public readonly record struct Lamp(int Color, float Strength);

/// <summary>The light of a scene: the stage's five lights in their order, what comes from everywhere, the air, and how the picture is finished.</summary>
public sealed record Mood
{
    /// <summary>
    /// Sets nothing, so it shows the defaults as they are: key 1, rim 0.5, fill and background 0.4,
    /// no spot and no fog.
    /// </summary>
    public static readonly Mood Studio = new();

    public static readonly Mood LivingRoom = new()
    {
        Key = new(0xFFE9CC, 1.05f), Background = new(0xFFEBD6, 0.27f), Sky = 0xB8A49C, Equator = 0xAD938C, Ground = 0x94705C,
    };

    /// <summary>
    /// The only preset with fog: ToLighting makes it linear, from 6.5 to 22.5. Its Finish leaves
    /// VignetteSoftness at the 0.001 from the constructor of ScenePostProcessing.
    /// </summary>
    public static readonly Mood Meadow = new()
    {
        Key = new(0xFFE6BE, 1.1f), Rim = new(0xFFD9A0, 0.9f), Background = new(0xFFE9CF, 0.25f), Sky = 0xB4BCD6, Equator = 0xC2A594, Ground = 0x7E8A5E,
        Fog = (0xFFDCC4, 6.5f, 22.5f),
        Finish = new() { Bloom = true, BloomThreshold = 0.82f, BloomSoftness = 0.2f, BloomAmount = 0.35f, BloomColor = Color.FromRgb(0xFFE4C4) },
    };

    public static readonly Mood Clouds = new()
    {
        Key = new(0xFFF0E0, 0.95f), Rim = new(0xFFD6F0, 0.9f), Background = new(0xFFE6F2, 0.17f), Sky = 0xC2B4DE, Equator = 0xC9A3BE, Ground = 0xC78FAE,
        Finish = new() { Bloom = true, BloomThreshold = 0.85f, BloomSoftness = 0.2f, BloomAmount = 0.3f, BloomColor = Color.FromRgb(0xFFE0F0) },
    };

    /// <summary>
    /// The only preset with a spot. Its strength of 7 switches on the light and, in ToLighting,
    /// both kinds of smoothing as well.
    /// </summary>
    public static readonly Mood Rooftop = new()
    {
        Fill = new(0xFFC890, 0.42f), Key = new(0xA9B4FF, 0.7f), Rim = new(0xFF7AC6, 1.1f), Spot = new(0xFFD9A8, 7), Background = new(0xB39BFF, 0.3f),
        Sky = 0x5A5490, Equator = 0x6E4F84, Ground = 0x4A3A5C,
        Finish = new()
        {
            Bloom = true, BloomThreshold = 0.55f, BloomSoftness = 0.35f, BloomAmount = 0.9f, BloomDiffuse = 0.8f, BloomColor = Color.FromRgb(0xFFD6EC),
            Vignette = true, VignetteAmount = 0.35f, VignetteSoftness = 0.5f, VignetteColor = Color.FromRgb(0x120A26),
        },
    };

    public static readonly Mood Confetti = new() { Background = new(0xFFFFFF, 0.2f), Sky = 0xBFA9C6, Equator = 0xB896A8, Ground = 0xB27F90 };

    public static readonly Mood Peach = new()
    {
        Key = new(0xFFE6CC, 1.05f),
        Rim = new(0xFFC79C, 0.8f),
        Background = new(0xFFE6D2, 0.2f),
        Sky = 0xBDA59E,
        Equator = 0xB8917F,
        Ground = 0xA9775F,
    };

    public static readonly Mood NorthernLights = new()
    {
        // Skin looks grey where all light is blue: only what comes from around and from behind is cold.
        Fill = new(0xFFD8B4, 0.6f), Key = new(0xFFF0E6, 0.83f), Rim = new(0x7CFFC4, 1.1f),
        Background = new(0x9FB4FF, 0.3f), Sky = 0x5E7A9C, Equator = 0x55608C, Ground = 0x4C4456,
    };

    /// <summary>Softens the avatar's shadows from the camera.</summary>
    public Lamp Fill { get; init; } = new(0xD6DEFF, 0.4f);

    /// <summary>
    /// The only lamp that ToLighting lets cast shadows, and the only one that shines on everything;
    /// the others reach either the avatar or the background.
    /// </summary>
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

    /// <summary>
    /// A copy made by "with" shares this object with its source unless it sets its own, so a change
    /// to its settable members would show in both moods.
    /// </summary>
    public ScenePostProcessing Finish { get; init; } = new();

    /// <summary>
    /// Builds new objects at each call, so callers may change the result without touching the
    /// shared presets. Without Fog the fog is disabled and its fields get fillers: white, from 0 to
    /// 50. At a Spot strength of 0 the smoothing is off too, though its limits of 1 and 5 are still
    /// written.
    /// </summary>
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

    /// <summary>
    /// A lamp of strength 0 still yields an entry, only disabled, so the list keeps five lights in
    /// the same places for any mood. With Rooftop the spot comes out enabled at intensity 7; with
    /// Studio it is there but off. Range and both angles are the same for all lights, and a
    /// directional light gets them too.
    /// </summary>
    private static SceneLight Light(string name, Lamp lamp, SceneLight.LightLocality locality, SceneLight.LightCullingMask mask, Vector3 turn,
        SceneLight.SceneLightType type = SceneLight.SceneLightType.Directional, Vector3 place = default, bool castsShadows = false) => new()
        {
            LightName = name, IsEnabled = lamp.Strength > 0, Locality = locality, CullingMask = mask,
            LightType = type, Color = Color.FromRgb(lamp.Color), LocalPosition = place,
            LocalRotationAngle = turn, Intensity = lamp.Strength, Range = 10, InnerSpotAngle = 30, OuterSpotAngle = 50, CastShadows = castsShadows,
        };
}

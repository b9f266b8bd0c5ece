using Moxaris.Engine.Graphics;
using Moxaris.Engine.Json;
using Moxaris.Engine.Maths;
using Newtonsoft.Json;

namespace Moxaris.Models;

// The names of the members are those of the settings' JSON texts.

/// <summary>The lights, the ambient light and the air of a scene. What is missing stays as the scene before had it.</summary>
public sealed class SceneLighting
{
    public List<SceneLight> SceneLights = [];
    public SceneSpotLightSmoothing? SpotLightSmoothing;
    public SceneEnvironmentLighting? EnvironmentLighting;
    public SceneFog? Fog;
}

/// <summary>How a spot light follows the avatar: it keeps its distance between the limits, and its brightness alike.</summary>
public sealed class SceneSpotLightSmoothing
{
    public bool UseIntensitySmoothing;
    public bool UsePositionalSmoothing;
    public float MinDistance;
    public float MaxDistance;
}

/// <summary>What comes from below, from the sides and from above.</summary>
public sealed class SceneEnvironmentLighting
{
    [JsonConverter(typeof(JsonColorConverter))] public Color AmbientGroundColor;
    [JsonConverter(typeof(JsonColorConverter))] public Color AmbientEquatorColor;
    [JsonConverter(typeof(JsonColorConverter))] public Color AmbientSkyColor;
}

public sealed class SceneFog
{
    public bool FogEnabled;

    /// <summary>A <see cref="Engine.Graphics.FogKind"/>.</summary>
    public int FogMode;

    [JsonConverter(typeof(JsonColorConverter))] public Color FogColor;
    public float FogStartDistance;
    public float FogEndDistance;
    public float FogDensity;
}

/*
 * Turns a scene's lighting data into the state of its lights and of the static Atmosphere. Make
 * builds the lights and the nodes they can hang on. ApplySceneLighting pairs lights and settings
 * by position, sets each pair through Apply, and then writes ambient light and fog. OnLateUpdate
 * keeps the avatar's node under the hips of the animator handed to
 * InitializeAnimatorTargetBoneTransform. Since Atmosphere is static, the values written last hold,
 * whichever controller wrote them.
 */
using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Models;

namespace Moxaris.Stage;

/// <summary>Has the stage's lights, its ambient light and its fog.</summary>
public sealed class SceneLightingController : Component
{
    /// <summary>
    /// PlainStage fills its own list up to this count with empty settings.
    /// </summary>
    private const int sceneLightCount = 5;
    private const HumanBone targetHumanBodyBone = HumanBone.Hips;

    private Animator? avatarAnimator;

    /// <summary>In the order in which scenes list theirs.</summary>
    [Authored] public Light[] Lights { get; private set; } = [];

    /// <summary>What the camera's lights hang on.</summary>
    [Authored] public Node CameraAttachTransform { get; private set; } = null!;

    /// <summary>What the avatar's lights hang on. It goes along on the floor.</summary>
    [Authored] public Node AvatarAttachTransform { get; private set; } = null!;

    [Authored] public SceneSpotLightController SpotLightController { get; private set; } = null!;

    /// <summary>Where the first light stands, and how it is turned, in place of going along with the camera.</summary>
    [Authored] public (Vector3 Position, Vector3 Angles)? FixedFrontLight { get; set; }

    /// <param name="camera">The one that shows the stage.</param>
    public static SceneLightingController Make(Node? parent, Node camera)
    {
        var lighting = new Node("Lighting", parent).Add<SceneLightingController>();
        lighting.CameraAttachTransform = camera;
        lighting.AvatarAttachTransform = new("Avatar", lighting.Node);
        lighting.SpotLightController = lighting.Node.Add<SceneSpotLightController>();
        lighting.Lights = [.. Enumerable.Range(0, sceneLightCount)
            .Select(i => new Node($"Light{i}", lighting.Node).Add<Light>(light => light.Enabled = false))];
        return lighting;
    }

    public void TurnOffAllSceneLights()
    {
        foreach (var light in Lights) light.Enabled = false;
    }

    public void ApplySceneLighting(SceneLighting? sceneLightingData)
    {
        if (sceneLightingData == null)
        {
            CrashReporter.LogError("SceneLighting data is null.");
            return;
        }
        if (sceneLightingData.SpotLightSmoothing == null) CrashReporter.LogError("SpotLightSmoothing data is null");
        // Zip stops at the shorter list: with three settings for five lights, the last two stay as
        // they were.
        if (sceneLightingData.SceneLights.Count != Lights.Length) CrashReporter.LogWarning("Mismatched counts between lights and their data");
        foreach (var (light, settings) in Lights.Zip(sceneLightingData.SceneLights)) Apply(settings, light, sceneLightingData.SpotLightSmoothing);
        // Comes after Apply, so that the fixed place wins over the scene's. A first light that
        // doesn't belong to the camera is left alone.
        if (FixedFrontLight is { } front && Lights.Length > 0 && sceneLightingData.SceneLights is [{ Locality: SceneLight.LightLocality.Camera }, ..])
        {
            Lights[0].Node.SetParent(Node);
            (Lights[0].Node.Position, Lights[0].Node.Rotation) = (front.Position, Rotation.FromEuler(front.Angles));
        }
        // Without this part the ambient light stays as it was.
        if (sceneLightingData.EnvironmentLighting is { } ambient)
            (Atmosphere.Sky, Atmosphere.Equator, Atmosphere.Ground) = (ambient.AmbientSkyColor, ambient.AmbientEquatorColor, ambient.AmbientGroundColor);
        // Missing fog data leaves the fog alone, while data with the fog disabled turns it off.
        if (sceneLightingData.Fog is not { } fog) return;
        Atmosphere.Fog = fog.FogEnabled ? (FogKind)fog.FogMode : FogKind.None;
        if (fog.FogEnabled) (Atmosphere.FogColor, Atmosphere.FogStart, Atmosphere.FogEnd, Atmosphere.FogDensity) =
            (fog.FogColor, fog.FogStartDistance, fog.FogEndDistance, fog.FogDensity);
    }

    /// <param name="animator">Of the avatar that lights follow.</param>
    public void InitializeAnimatorTargetBoneTransform(Animator? animator) => avatarAnimator = animator;

    protected override void OnLateUpdate()
    {
        // With nothing hanging there, or no living avatar, the node stays where it is.
        if (AvatarAttachTransform.Children.Count == 0 || !avatarAnimator.IsAlive()) return;
        // Hips at (1, 0.9, 2) put the node at (1, 0, 2).
        if (avatarAnimator.GetBone(targetHumanBodyBone) is { } hips) AvatarAttachTransform.Position = hips.Position with { Y = 0 };
    }

    private void Apply(SceneLight settings, Light light, SceneSpotLightSmoothing? smoothing)
    {
        light.Enabled = settings.IsEnabled;
        // A light that is switched off keeps its other values.
        if (!settings.IsEnabled) return;
        light.SetWithSceneLight(settings, Node, CameraAttachTransform, AvatarAttachTransform);
        // A value that the enum doesn't name, also an unnamed combination, becomes a mask without
        // layers. It has to follow SetWithSceneLight to have the last word.
        if (!Enum.IsDefined(settings.CullingMask)) light.Mask = 0;
        if (light.Kind != LightKind.Spot) return;
        SpotLightController.UpdateDefaultLightValues(light);
        // One controller serves all the lights, and missing smoothing keeps what it had.
        SpotLightController.SmoothingSetting = smoothing ?? SpotLightController.SmoothingSetting;
    }
}

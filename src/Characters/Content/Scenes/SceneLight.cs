/*
 * Carries a light's settings between the engine's Light and a form that JSON can hold. FromLight
 * reads a live light into a SceneLight, and SetWithSceneLight writes one back, each through the
 * small converters between them. The converters come in pairs that must be changed together. They
 * are coarser than the engine's values, so a light that went both ways can differ from what it
 * was.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Json;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Newtonsoft.Json;

namespace Moxaris.Models;

/// <summary>One light of a scene's settings.</summary>
public sealed class SceneLight
{
    /// <summary>
    /// The mask with all bits set, and the one with just the avatar's layer bit. Both directions of
    /// the mask conversion rest on these two.
    /// </summary>
    private const int AllLayers = -1, AvatarLayer = 1 << Layers.Avatar;

    /// <summary>What the light hangs on.</summary>
    public enum LightLocality { Camera = 0, World = 1, Avatar = 2 }

    /// <summary>What it shines on.</summary>
    public enum LightCullingMask { Everything = 1, Background = 2, Avatar = 7 }

    public enum SceneLightType { Directional = 0, Spot = 1 }

    /// <summary>
    /// Json.NET matches fields by name, so renaming one here cuts it off from existing texts.
    /// </summary>
    public string? LightName;
    public bool IsEnabled;
    public LightLocality Locality;
    /// <summary>
    /// Left out of a text, this is 0, which is none of the named values and ends up treated as
    /// Background.
    /// </summary>
    public LightCullingMask CullingMask;
    public SceneLightType LightType;
    [JsonConverter(typeof(JsonColorConverter))] public Color Color;

    /// <summary>Seen from what the light hangs on, as is its rotation.</summary>
    [JsonConverter(typeof(JsonVector3Converter))] public Vector3 LocalPosition;

    [JsonConverter(typeof(JsonVector3Converter))] public Vector3 LocalRotationAngle;
    public float Intensity;
    public float Range;
    public float InnerSpotAngle;
    public float OuterSpotAngle;
    public bool CastShadows;

    /// <summary>
    /// Place and rotation are taken relative to the parent, so they hold only together with
    /// Locality, which says what that parent was.
    /// </summary>
    public static SceneLight FromLight(Light light, Node worldAttachTransform, Node avatarAttachTransform) => new()
    {
        LightName = light.Node.Name,
        IsEnabled = light.Enabled,
        Locality = GetLightLocality(light.Node, worldAttachTransform, avatarAttachTransform),
        CullingMask = CullingMaskToSceneLightCullingMask(light.Mask),
        LightType = LightTypeToSceneLightType(light.Kind),
        Color = light.Color,
        LocalPosition = light.Node.LocalPosition,
        LocalRotationAngle = light.Node.LocalEuler,
        Intensity = light.Intensity,
        Range = light.Range,
        InnerSpotAngle = light.InnerAngle,
        OuterSpotAngle = light.OuterAngle,
        CastShadows = ShadowsToBool(light.Shadows),
    };

    /// <summary>
    /// Only exact matches are told apart. A mask of the avatar's layer plus one more counts as
    /// Background, and comes back as all layers but the avatar's.
    /// </summary>
    public static LightCullingMask CullingMaskToSceneLightCullingMask(int mask) => mask switch
    {
        AllLayers => LightCullingMask.Everything,
        AvatarLayer => LightCullingMask.Avatar,
        _ => LightCullingMask.Background,
    };

    /// <summary>
    /// The enum's numbers are not layer bits: Avatar is 7, yet its mask is the single bit in
    /// AvatarLayer. Casting instead of converting would light the wrong layers.
    /// </summary>
    public static int LightCullingMaskToCullingMask(LightCullingMask mask) => mask switch
    {
        LightCullingMask.Everything => AllLayers,
        LightCullingMask.Avatar => AvatarLayer,
        _ => ~AvatarLayer,
    };

    /// <summary>
    /// Any kind other than Spot is recorded as Directional.
    /// </summary>
    public static SceneLightType LightTypeToSceneLightType(LightKind kind) => kind == LightKind.Spot ? SceneLightType.Spot : SceneLightType.Directional;

    public static LightKind SceneLightTypeToLightType(SceneLightType type) => type == SceneLightType.Spot ? LightKind.Spot : LightKind.Directional;

    public static ShadowKind BoolToShadows(bool castShadows) => castShadows ? ShadowKind.Soft : ShadowKind.None;

    /// <summary>
    /// Any kind of shadow becomes true, and BoolToShadows turns that into Soft.
    /// </summary>
    public static bool ShadowsToBool(ShadowKind shadows) => shadows != ShadowKind.None;

    /// <summary>
    /// Looks at the direct parent only. A light deeper below the world or avatar node, or without a
    /// parent, counts as hanging on the camera.
    /// </summary>
    public static LightLocality GetLightLocality(Node light, Node world, Node avatar) =>
        light.Parent == world ? LightLocality.World : light.Parent == avatar ? LightLocality.Avatar : LightLocality.Camera;
}

public static class LightExtensions
{
    /// <summary>Makes the light what the settings say. One that is off takes them all the same.</summary>
    public static void SetWithSceneLight(this Light light, SceneLight sceneLight,
        Node worldAttachTransform, Node cameraAttachTransform, Node avatarAttachTransform)
    {
        light.Enabled = sceneLight.IsEnabled;
        // The parent is set before the local place and rotation, as those are measured from it.
        // Were they set first, a change of parent that keeps the world place would alter them.
        light.Node.SetParent(sceneLight.Locality switch
        {
            SceneLight.LightLocality.Camera => cameraAttachTransform,
            SceneLight.LightLocality.Avatar => avatarAttachTransform,
            _ => worldAttachTransform,
        });
        light.Mask = SceneLight.LightCullingMaskToCullingMask(sceneLight.CullingMask);
        light.Kind = SceneLight.SceneLightTypeToLightType(sceneLight.LightType);
        light.Color = sceneLight.Color;
        (light.Node.LocalPosition, light.Node.LocalEuler) = (sceneLight.LocalPosition, sceneLight.LocalRotationAngle);
        (light.Intensity, light.Range) = (sceneLight.Intensity, sceneLight.Range);
        (light.InnerAngle, light.OuterAngle) = (sceneLight.InnerSpotAngle, sceneLight.OuterSpotAngle);
        light.Shadows = SceneLight.BoolToShadows(sceneLight.CastShadows);
    }
}

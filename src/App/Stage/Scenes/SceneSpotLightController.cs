using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Models;

namespace Moxaris.Stage;

/// <summary>
/// Keeps a spot light useful while the avatar moves: it follows the part of the body that is nearest to the middle of the light, keeps
/// its distance within limits by sliding along the light's own direction, and keeps the brightness.
/// </summary>
public sealed class SceneSpotLightController : Component
{
    private const float rangeIntensityFactor = 10;
    private const HumanBone defaultBone = HumanBone.Chest;

    /// <summary>Of two that are equally near, the first counts.</summary>
    private static readonly HumanBone[] bonesList =
        [HumanBone.Chest, HumanBone.Head, HumanBone.Hips, HumanBone.LeftHand, HumanBone.RightHand,
            HumanBone.LeftLowerLeg, HumanBone.RightLowerLeg, HumanBone.LeftFoot, HumanBone.RightFoot];

    private readonly List<Node> avatarBones = [];
    private Light? spotLight;
    private float defaultIntensity;
    private Vector3 defaultPosition;
    private Quaternion defaultRotation;
    private bool isInDistanceRange;

    public Animator? AvatarAnimator { get; set; }

    public SceneSpotLightSmoothing? SmoothingSetting { get; set; }

    /// <summary>From now on it guides that light, from where the light stands now.</summary>
    public void UpdateDefaultLightValues(Light spotLight)
    {
        (this.spotLight, defaultIntensity, isInDistanceRange) = (spotLight, spotLight.Intensity, false);
        (defaultPosition, defaultRotation) = (spotLight.Node.LocalPosition, spotLight.Node.LocalRotation);
        avatarBones.Clear();
        if (AvatarAnimator.OrNull()?.GetBone(defaultBone) == null) return;
        avatarBones.AddRange(bonesList.Select(AvatarAnimator!.GetBone).OfType<Node>());
    }

    protected override void OnUpdate()
    {
        if (SmoothingSetting is not { } smoothing || !(smoothing.UsePositionalSmoothing || smoothing.UseIntensitySmoothing)) return;
        if (!spotLight.IsAlive() || !spotLight.Enabled || spotLight.Kind != LightKind.Spot) return;
        var parent = spotLight.Node.Parent!;
        var origin = Vector3.Transform(defaultPosition, parent.WorldMatrix);
        var forward = Vector3.Transform(Vector3.UnitZ, parent.Rotation * defaultRotation);
        if (NearestToAxis(origin, forward, spotLight) is not { } bone) return;
        if (smoothing.UsePositionalSmoothing) AdjustPosition(bone.Position, origin, forward, spotLight.Node, smoothing);
        if (smoothing.UseIntensitySmoothing) AdjustIntensity(Vector3.Distance(spotLight.Node.Position, bone.Position), spotLight);
    }

    /// <summary>Null when the light reaches none.</summary>
    private Node? NearestToAxis(Vector3 origin, Vector3 forward, Light light)
    {
        var (best, chosen) = (light.OuterAngle, (Node?)null);
        foreach (var bone in avatarBones)
        {
            if (!bone.IsAlive()) continue;
            var way = bone.Position - origin;
            var angle = float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(forward, way.Normalized()), -1, 1)));
            if (way.Length() < light.Range && angle < best) (best, chosen) = (angle, bone);
        }
        return chosen;
    }

    private void AdjustPosition(Vector3 bone, Vector3 origin, Vector3 forward, Node light, SceneSpotLightSmoothing smoothing)
    {
        var distance = Vector3.Distance(origin, bone);
        if (distance >= smoothing.MinDistance && distance <= smoothing.MaxDistance)
        {
            if (!isInDistanceRange) light.LocalPosition = defaultPosition;
            isInDistanceRange = true;
            return;
        }
        isInDistanceRange = false;
        var wanted = distance < smoothing.MinDistance ? smoothing.MinDistance : smoothing.MaxDistance;
        var along = Vector3.Dot(bone - origin, forward);
        var aside = Vector3.Distance(bone, origin + forward * along);
        // So far aside, no place on the axis has that distance: the nearest one has to do.
        var back = wanted > aside ? MathF.Sqrt(wanted * wanted - aside * aside) : 0;
        light.Position = origin + forward * (along - back);
    }

    private void AdjustIntensity(float distance, Light light)
    {
        var nearness = distance < light.Range ? distance * distance / (rangeIntensityFactor * rangeIntensityFactor) : 1;
        light.Intensity = defaultIntensity * defaultIntensity * nearness;
    }
}

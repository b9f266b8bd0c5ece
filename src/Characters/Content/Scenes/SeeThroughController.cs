using System.Numerics;
using Moxaris.Engine;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Models;

/// <summary>Where the camera is, seen from the measured object.</summary>
public enum CameraDirection { Above = 0, Below = 1, Left = 2, Right = 3, InFront = 4, Behind = 5 }

/// <summary>
/// Hides a part of a scene, such as a wall, while the camera looks through it at the avatar. What lies above or below is measured at
/// its own place; for walls the measured object stands outside, behind whoever looks in.
/// </summary>
public sealed class SeeThroughController : Component
{
    private const string AnimatedCamera = "animatedCamera", Keyword = "_SEETHROUGHENABLED", DistanceProperty = "_SEETHROUGHDISTANCE";

    private Camera? animatedCamera;

    /// <summary>Whose place is measured; without one, its own.</summary>
    [Authored] public Node? ObjectTransform { get; set; }

    /// <summary>What is hidden; without one, its own.</summary>
    [Authored] public MeshRenderer? MeshRenderer { get; set; }

    /// <summary>Whose shader opens up; without one, that of its own renderer.</summary>
    [Authored] public Material? Material { get; set; }

    [Authored] public bool UseCameraPosition { get; set; }

    /// <summary>Nearer or farther cameras always see it.</summary>
    [Authored] public float MinCameraDistance { get; set; }

    [Authored] public float MaxCameraDistance { get; set; }

    [Authored] public CameraDirection CameraDirection { get; set; }

    /// <summary>Opens it dot by dot where it is near the camera.</summary>
    [Authored] public bool UseShaderSeeThrough { get; set; }

    [Authored] public float ShaderDistanceThreshold { get; set; }

    protected override void OnEnabled() => Refresh();

    protected override void OnLateUpdate() => Refresh();

    private void Refresh()
    {
        var renderer = MeshRenderer.OrNull() ?? Get<MeshRenderer>();
        if (renderer == null) return;
        var material = Material.OrNull() ?? (renderer.SharedMaterial == null ? null : renderer.OwnMaterial);
        if (material?.HasProperty(DistanceProperty) == true) material.SetKeyword(Keyword, UseShaderSeeThrough);
        if (UseShaderSeeThrough) (renderer.Overrides ??= new()).SetFloat(DistanceProperty, ShaderDistanceThreshold);
        if (!UseCameraPosition) return;
        if (FindCamera() is { } camera) renderer.Enabled = !IsInTheWay(camera);
        else Log.Error("_CurrentActiveCameraTransform is null!");
    }

    private bool IsInTheWay(Node camera)
    {
        var way = camera.Position - (ObjectTransform.OrNull() ?? Node).Position;
        var distance = way.Length();
        if (distance < MinCameraDistance || distance > MaxCameraDistance) return false;
        var (side, view) = CameraDirection switch
        {
            CameraDirection.Above => (Vector3.UnitY, -Vector3.UnitY),
            CameraDirection.Below => (-Vector3.UnitY, Vector3.UnitY),
            CameraDirection.Left => (-Vector3.UnitX, -Vector3.UnitX),
            CameraDirection.Right => (Vector3.UnitX, Vector3.UnitX),
            CameraDirection.InFront => (Vector3.UnitZ, Vector3.UnitZ),
            CameraDirection.Behind => (-Vector3.UnitZ, -Vector3.UnitZ),
            _ => default,
        };
        return Vector3.Dot(way.Normalized(), side) > 0 && Vector3.Dot(camera.Forward, view) > 0;
    }

    /// <summary>The one that shows the stage.</summary>
    private Node? FindCamera()
    {
        if (Camera.Main is { } main) return main.Node;
        if (!animatedCamera.IsAlive() || !animatedCamera.Node.IsActiveInHierarchy)
            animatedCamera = Camera.Active.FirstOrDefault(camera => camera.Node.Name == AnimatedCamera);
        return animatedCamera?.Node;
    }
}

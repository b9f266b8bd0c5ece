using System.Numerics;
using Moxaris.Components.Avatars;

namespace Moxaris.Stage;

/// <summary>Something that a camera can frame.</summary>
public interface IFocusable
{
    /// <summary>From where it wants to be seen.</summary>
    Vector3 TargetViewDirection { get; }

    /// <summary>The vertical angle of a lens that shows it without any air around it, in degrees. Null for the usual one, which leaves some.</summary>
    float? FieldOfView => null;

    Bounds GetBounds();
}

/// <summary>An avatar as it stands at the moment, in a box that is the same for all figures.</summary>
public sealed class BodyMoxariFocusable : Component, IFocusable
{
    public Vector3 TargetViewDirection { get; set; } = Vector3.UnitZ;

    public Bounds GetBounds() => Get<BodyMoxari>()?.Renderer.OrNull()?.Bounds ?? default;
}

/// <summary>A place on the stage, where somebody of the usual figure has what is to be seen.</summary>
public sealed record CameraFocusPoint(Bounds Bounds, Vector3 ViewDirection) : IFocusable
{
    public Vector3 TargetViewDirection => ViewDirection;

    public Bounds GetBounds() => Bounds;
}

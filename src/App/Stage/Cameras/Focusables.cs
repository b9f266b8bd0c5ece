using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Components.Avatars;

/// <summary>Something that a camera can frame.</summary>
public interface IFocusable
{
    /// <summary>From where it wants to be seen.</summary>
    Vector3 TargetViewDirection { get; }

    Bounds GetBounds();
}

/// <summary>An avatar as it stands at the moment.</summary>
public sealed class BodyMoxariFocusable : Component, IFocusable
{
    public Vector3 TargetViewDirection { get; set; } = Vector3.UnitZ;

    public Bounds GetBounds() => Get<BodyMoxari>()?.Renderer.OrNull()?.Bounds ?? default;
}

using System.Numerics;
using Moxaris.Components.Avatars;

namespace Moxaris.Stage;

/// <summary>A thing that stands on the stage: what is drawn of it and below it, or a box around its node.</summary>
public sealed class FocusableComponent : Component, IFocusable
{
    private float previousAngle;

    /// <summary>Degrees around it, from which it wants to be seen.</summary>
    [Authored] public float ViewAngle { get; set; }

    [Authored] public bool GetBoundsFromChildRenderers { get; set; } = true;

    [Authored] public Bounds Bounds { get; set; }

    /// <summary>It is measured once. False has it measured anew.</summary>
    public bool IsBoundsCalculated { get; set; }

    /// <summary>At the height of its middle.</summary>
    public Vector3 TargetViewDirection { get; set; }

    public Bounds GetBounds()
    {
        if (!GetBoundsFromChildRenderers)
        {
            Bounds = new(Node.Position - Bounds.Size / 2, Node.Position + Bounds.Size / 2);
            // The view follows its height.
            previousAngle = 0;
        }
        else if (!IsBoundsCalculated && Node.GetAllBelow<Renderer>() is { Count: > 0 } renderers)
        {
            (Bounds, IsBoundsCalculated) = (renderers.Select(renderer => renderer.Bounds).Aggregate((all, next) => all.Union(next)), true);
        }
        return Bounds;
    }

    protected override void OnStart() => LookFrom(0);

    protected override void OnUpdate()
    {
        if (ViewAngle == previousAngle) return;
        LookFrom(ViewAngle);
        previousAngle = ViewAngle = ViewAngle >= 360 ? 0 : ViewAngle < 0 ? 360 : ViewAngle;
    }

    private void LookFrom(float degrees) => TargetViewDirection = Vector3.Transform(new(0, GetBounds().Center.Y, 1), Rotation.FromEuler(0, degrees, 0));
}

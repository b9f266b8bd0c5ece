using System.Numerics;
using Moxaris.Engine.Motion;

namespace Moxaris.UI;

/// <summary>How a line of views looks away from its middle: they may get smaller there, and the line may bend.</summary>
[AuthoredRecord]
public sealed class CarouselShape
{
    [Authored] private float curveRadius, curveArc = 0.5f;

    /// <summary>The new bend is to be seen.</summary>
    public event Action? Changed;

    /// <summary>The scale by the nearness to the middle, which is 1 there and 0 at the distance and beyond.</summary>
    [Authored] public Curve ScaleCurve { get; set; } = Curve.Line(0, 1, 1, 1);

    /// <summary>Zero leaves all views their size.</summary>
    [Authored] public float ScaleDistance { get; set; }

    /// <summary>Zero keeps the line straight; the sign chooses the side to which it bends.</summary>
    public float CurveRadius
    {
        get => curveRadius;
        set
        {
            if (curveRadius == value) return;
            curveRadius = value;
            Changed?.Invoke();
        }
    }

    /// <summary>On each side of the middle, the share of a half circle after which the line runs on straight.</summary>
    public float CurveArc
    {
        get => curveArc;
        set
        {
            if (curveArc == value) return;
            curveArc = Math.Clamp(value, 0, 1);
            Changed?.Invoke();
        }
    }

    /// <summary>Turns the views along the line.</summary>
    [Authored] public bool RotateChildrenWithCurve { get; set; } = true;

    public float ScaleAt(float distance) => ScaleDistance > 0 ? ScaleCurve.At(1 - Math.Min(MathF.Abs(distance) / ScaleDistance, 1)) : 1;

    /// <summary>Where a view stands that would be so far from the middle if the line were straight.</summary>
    public (Vector2 Position, Quaternion Rotation) Bend(Vector2 straight, bool isVertical)
    {
        if (curveRadius == 0 || !float.IsFinite(curveRadius)) return (straight, Quaternion.Identity);
        var distance = isVertical ? straight.Y : straight.X;
        var limit = curveArc * MathF.PI * MathF.Abs(curveRadius);
        var onArc = Math.Clamp(distance, -limit, limit);
        var (sin, cos) = MathF.SinCos(onArc / curveRadius);
        // Along the line, and away from it; beyond the arc it follows the tangent.
        var along = curveRadius * sin + (distance - onArc) * cos;
        var aside = curveRadius * (cos - 1) - (distance - onArc) * sin;
        var angle = RotateChildrenWithCurve ? onArc / curveRadius : 0;
        return (isVertical ? new(aside, along) : new(along, aside), Quaternion.CreateFromAxisAngle(Vector3.UnitZ, isVertical ? angle : -angle));
    }
}

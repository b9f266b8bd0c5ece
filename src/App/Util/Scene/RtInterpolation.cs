/*
 * Records the placements of two rectangles as plain values and writes either one, or a blend of
 * both, to other rectangles. Later changes to the recorded rectangles have no effect until they
 * are recorded again. Both ends must be recorded before anything is applied, since an unrecorded
 * one is all zeros, its scale included.
 */
using System.Numerics;

namespace Moxaris.Utils;

/// <summary>Everything that places a rectangle.</summary>
public readonly record struct RectPlacement(
    Vector2 Pivot, Vector2 AnchorMin, Vector2 AnchorMax, Vector2 OffsetMin, Vector2 OffsetMax, Vector2 Position, Quaternion Rotation, Vector3 Scale)
{
    /// <summary>
    /// Rotation and scale are relative to the parent, so the same placement can look different
    /// below another parent.
    /// </summary>
    public static RectPlacement Of(RectTransform rect) => new(
        rect.Pivot, rect.AnchorMin, rect.AnchorMax, rect.OffsetMin, rect.OffsetMax, rect.AnchoredPosition, rect.Node.LocalRotation, rect.Node.LocalScale);

    /// <summary>
    /// Pivot and anchors are set first because the offsets and the position are measured from them.
    /// </summary>
    public void ApplyTo(RectTransform rect)
    {
        (rect.Pivot, rect.AnchorMin, rect.AnchorMax) = (Pivot, AnchorMin, AnchorMax);
        (rect.OffsetMin, rect.OffsetMax, rect.AnchoredPosition) = (OffsetMin, OffsetMax, Position);
        (rect.Node.LocalRotation, rect.Node.LocalScale) = (Rotation, Scale);
    }
}

/// <summary>Two placements of a rectangle, and everything between them.</summary>
public sealed class RtInterpolation
{
    private RectPlacement from, to;

    public RtInterpolation() { }

    public RtInterpolation(RectTransform from, RectTransform to) => RecordTransforms(from, to);

    public void RecordTransforms(RectTransform from, RectTransform to)
    {
        RecordFromTransform(from);
        RecordToTransform(to);
    }

    public void RecordFromTransform(RectTransform rectTransform) => from = RectPlacement.Of(rectTransform);

    public void RecordToTransform(RectTransform rectTransform) => to = RectPlacement.Of(rectTransform);

    public void ApplyFrom(params IEnumerable<RectTransform> targets)
    {
        foreach (var target in targets) from.ApplyTo(target);
    }

    public void ApplyTo(params IEnumerable<RectTransform> targets)
    {
        foreach (var target in targets) to.ApplyTo(target);
    }

    public void ApplyInterpolation(float lerp, params IEnumerable<RectTransform> targets)
    {
        // Values outside the range stop at the ends, so 1.2 gives the second placement and not
        // something beyond it.
        var t = Math.Clamp(lerp, 0, 1);
        // Blended once and shared by all targets. At 0.25 an offset going from 0 to 40 becomes 10;
        // the rotation takes the shorter way and stays normalized.
        var between = new RectPlacement(
            Vector2.Lerp(from.Pivot, to.Pivot, t), Vector2.Lerp(from.AnchorMin, to.AnchorMin, t), Vector2.Lerp(from.AnchorMax, to.AnchorMax, t),
            Vector2.Lerp(from.OffsetMin, to.OffsetMin, t), Vector2.Lerp(from.OffsetMax, to.OffsetMax, t), Vector2.Lerp(from.Position, to.Position, t),
            Quaternion.Lerp(from.Rotation, to.Rotation, t), Vector3.Lerp(from.Scale, to.Scale, t));
        foreach (var target in targets) between.ApplyTo(target);
    }
}

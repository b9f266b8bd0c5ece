/*
 * Measures what the first two touches do from frame to frame, as a turn, a shift or a pinch.
 * IsGestureDetected fixes the order: ProcessTouchInput updates the subclass's state, CheckGesture
 * judges it, and GetGestureValues reads it only on success. Each subclass keeps its own state, so
 * several can report in the same frame. Turning and pinching must first pass a threshold, while
 * panning needs none.
 */
using System.Numerics;
using Moxaris.Engine.Input;

namespace Moxaris.UI.Gestures;

/// <summary>A gesture of two fingers.</summary>
public abstract class Gesture : IGesture
{
    public abstract string Name { get; }

    public bool IsGestureDetected(out List<float>? values)
    {
        ProcessTouchInput();
        var isDetected = CheckGesture();
        values = isDetected ? GetGestureValues() : null;
        return isDetected;
    }

    public abstract bool CheckGesture();

    public abstract List<float> GetGestureValues();

    public abstract void ProcessTouchInput();

    protected static bool IsOver(Touch touch) => touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled;

    protected static bool IsOn(Touch touch) => touch.Phase is TouchPhase.Moved or TouchPhase.Stationary;
}

/// <summary>Gives the degrees that the fingers turned since the last frame, counter-clockwise.</summary>
public sealed class RotateGesture : Gesture
{
    private const float minAngleToStartRotating = 10;

    private float lastAngle;
    private bool isRotating;
    private Vector2? start;

    public override string Name => nameof(RotateGesture);

    public override bool CheckGesture() => isRotating && lastAngle != 0;

    public override List<float> GetGestureValues() => [lastAngle];

    public override void ProcessTouchInput()
    {
        if (Touches.All is not [var first, var second, ..])
        {
            Reset();
            return;
        }
        var line = second.Position - first.Position;
        if (start == null) (start, lastAngle) = (line, 0);
        if (!isRotating)
        {
            // The ten degrees are measured from the line at the start, in either direction. The
            // frame that reaches them only switches the state; lastAngle stays 0, so reports begin
            // with a later frame and leave out the turn made so far.
            isRotating = MathF.Abs(Angle(start.Value, line)) >= minAngleToStartRotating;
        }
        else if (IsOver(first) || IsOver(second))
        {
            Reset();
        }
        else
        {
            var hasMoved = first.Phase == TouchPhase.Moved || second.Phase == TouchPhase.Moved;
            // Taking each finger's delta off its position gives the line of the frame before, so
            // no earlier line has to be stored. A frame without movement must set 0, or the last
            // angle would be reported again.
            lastAngle = hasMoved ? Angle(line - second.Delta + first.Delta, line) : 0;
        }
    }

    /// <summary>
    /// Cross and dot product give a signed angle from -180 to 180, whatever the lengths: from (1,
    /// 0) to (0, 2) is 90.
    /// </summary>
    private static float Angle(Vector2 from, Vector2 to) =>
        MathF.Atan2(from.X * to.Y - from.Y * to.X, Vector2.Dot(from, to)) * 180 / MathF.PI;

    private void Reset() => (lastAngle, isRotating, start) = (0, false, null);
}

/// <summary>Gives the way of the point between the fingers, turned around.</summary>
public sealed class PanGesture : Gesture
{
    private const float maxDistance = 10;

    private Vector2 moved, lastPos;
    private bool panning;
    private float touchDistance;

    public override string Name => nameof(PanGesture);

    public override bool CheckGesture() => moved.LengthSquared() >= 1e-10f;

    public override List<float> GetGestureValues() => [moved.X, moved.Y];

    public override void ProcessTouchInput()
    {
        if (Touches.All is not [var first, var second, ..]) return;
        var (middle, distance) = ((first.Position + second.Position) / 2, Vector2.Distance(first.Position, second.Position));
        var hasBegun = first.Phase == TouchPhase.Began || second.Phase == TouchPhase.Began;
        if (hasBegun && !IsOver(first) && !IsOver(second))
        {
            Begin(middle, distance);
        }
        else if (IsOn(first) && IsOn(second))
        {
            // After a spread stopped the pan, this starts anew from the present middle and
            // distance, so that frame yields no movement instead of a jump.
            if (!panning) Begin(middle, distance);
            // Fingers that spread are pinching.
            panning = distance <= touchDistance + maxDistance;
            // A middle that goes from (100, 50) to (110, 50) gives (-10, 0). lastPos follows even
            // when the pan stops.
            moved = panning ? lastPos - middle : Vector2.Zero;
            lastPos = middle;
        }
        else
        {
            moved = Vector2.Zero;
        }
    }

    private void Begin(Vector2 middle, float distance) => (lastPos, touchDistance, panning) = (middle, distance, true);
}

/// <summary>Gives how far the fingers closed, in shares of the screen's height; spreading is negative.</summary>
public sealed class ZoomGesture : Gesture
{
    private const float minDistance = 0.02f, zoomMultiplier = 15;

    private float factor, lastDistance, startDistance;
    private bool isZooming;

    public override string Name => nameof(ZoomGesture);

    public override bool CheckGesture() => factor != 0;

    public override List<float> GetGestureValues() => [factor];

    public override void ProcessTouchInput()
    {
        // A finger that has just come down is not on yet, so measuring starts once both are moving
        // or stationary. Losing either one clears everything, and the threshold must be passed
        // again.
        if (Touches.All is not [var first, var second, ..] || !IsOn(first) || !IsOn(second))
        {
            (factor, lastDistance, startDistance, isZooming) = (0, 0, 0, false);
            return;
        }
        var distance = Vector2.Distance(first.Position, second.Position) / VirtualScreen.Height;
        // Three stages, at least a frame each: note the start, where 0 means not yet noted, wait
        // for a change of 0.02, then report. Going from 0.30 to 0.32 while zooming gives about
        // -0.3.
        if (isZooming) (factor, lastDistance) = ((lastDistance - distance) * zoomMultiplier, distance);
        else if (startDistance == 0) startDistance = distance;
        else if (MathF.Abs(distance - startDistance) >= minDistance) (lastDistance, startDistance, isZooming) = (distance, distance, true);
    }
}

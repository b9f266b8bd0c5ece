using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Ui;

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
    private const float _minAngleToStartRotating = 10;

    private float _lastAngle;
    private bool _isRotating;
    private Vector2? _start;

    public override string Name => nameof(RotateGesture);

    public override bool CheckGesture() => _isRotating && _lastAngle != 0;

    public override List<float> GetGestureValues() => [_lastAngle];

    public override void ProcessTouchInput()
    {
        if (Touches.All is not [var first, var second, ..])
        {
            Reset();
            return;
        }
        var line = second.Position - first.Position;
        if (_start == null) (_start, _lastAngle) = (line, 0);
        if (!_isRotating)
        {
            _isRotating = MathF.Abs(Angle(_start.Value, line)) >= _minAngleToStartRotating;
        }
        else if (IsOver(first) || IsOver(second))
        {
            Reset();
        }
        else
        {
            var hasMoved = first.Phase == TouchPhase.Moved || second.Phase == TouchPhase.Moved;
            _lastAngle = hasMoved ? Angle(line - second.Delta + first.Delta, line) : 0;
        }
    }

    private static float Angle(Vector2 from, Vector2 to) =>
        MathF.Atan2(from.X * to.Y - from.Y * to.X, Vector2.Dot(from, to)) * 180 / MathF.PI;

    private void Reset() => (_lastAngle, _isRotating, _start) = (0, false, null);
}

/// <summary>Gives the way of the point between the fingers, turned around.</summary>
public sealed class PanGesture : Gesture
{
    private const float _maxDistance = 10;

    private Vector2 _value, _lastPos;
    private bool _panning;
    private float _touchDistance;

    public override string Name => nameof(PanGesture);

    public override bool CheckGesture() => _value.LengthSquared() >= 1e-10f;

    public override List<float> GetGestureValues() => [_value.X, _value.Y];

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
            if (!_panning) Begin(middle, distance);
            // Fingers that spread are pinching.
            _panning = distance <= _touchDistance + _maxDistance;
            _value = _panning ? _lastPos - middle : Vector2.Zero;
            _lastPos = middle;
        }
        else
        {
            _value = Vector2.Zero;
        }
    }

    private void Begin(Vector2 middle, float distance) => (_lastPos, _touchDistance, _panning) = (middle, distance, true);
}

/// <summary>Gives how far the fingers closed, in shares of the screen's height; spreading is negative.</summary>
public sealed class ZoomGesture : Gesture
{
    private const float _minDistance = 0.02f, _zoomMultiplier = 15;

    private float _factor, _lastDistance, _startDistance;
    private bool _isZooming;

    public override string Name => nameof(ZoomGesture);

    public override bool CheckGesture() => _factor != 0;

    public override List<float> GetGestureValues() => [_factor];

    public override void ProcessTouchInput()
    {
        if (Touches.All is not [var first, var second, ..] || !IsOn(first) || !IsOn(second))
        {
            (_factor, _lastDistance, _startDistance, _isZooming) = (0, 0, 0, false);
            return;
        }
        var distance = Vector2.Distance(first.Position, second.Position) / VirtualScreen.Height;
        if (_isZooming) (_factor, _lastDistance) = ((_lastDistance - distance) * _zoomMultiplier, distance);
        else if (_startDistance == 0) _startDistance = distance;
        else if (MathF.Abs(distance - _startDistance) >= _minDistance) (_lastDistance, _startDistance, _isZooming) = (distance, distance, true);
    }
}

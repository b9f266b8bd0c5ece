using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Cameras;

/// <summary>Where a camera stands and how it sees, at one moment.</summary>
public readonly record struct CameraState(Vector3 FinalPosition, Quaternion FinalRotation, CameraLens Lens)
{
    /// <summary>What it looks at, if it follows something with its eyes.</summary>
    public Vector3? Target { get; init; }

    public static CameraState Lerp(CameraState from, CameraState to, float t)
    {
        var rotation = Quaternion.Slerp(from.FinalRotation, to.FinalRotation, t);
        var lens = (t < 0.5f ? from.Lens : to.Lens) with { FieldOfView = from.Lens.FieldOfView + (to.Lens.FieldOfView - from.Lens.FieldOfView) * t };
        if (from.Target is not { } first || to.Target is not { } second) return new(Vector3.Lerp(from.FinalPosition, to.FinalPosition, t), rotation, lens);
        // The way from one side of a thing to the other leads around it.
        var target = Vector3.Lerp(first, second, t);
        var distance = float.Lerp(Vector3.Distance(from.FinalPosition, first), Vector3.Distance(to.FinalPosition, second), t);
        return new(target - Vector3.Transform(Vector3.UnitZ, rotation) * distance, rotation, lens) { Target = target };
    }
}

/// <summary>The angle that a virtual camera sees, and whether it gives the real one a sensor of its own.</summary>
public readonly record struct CameraLens(float FieldOfView)
{
    /// <summary>Makes the real camera a physical one with this sensor, for as long as it shows this view.</summary>
    public bool IsPhysical { get; init; }

    /// <summary>In millimetres.</summary>
    public Vector2 SensorSize { get; init; } = new(36, 24);

    public GateFit GateFit { get; init; }

    /// <summary>A lens by whose height a picture of that shape (width by height) shows as much. Only such lenses can be mixed.</summary>
    internal CameraLens FitTo(float aspect)
    {
        if (!IsPhysical || GateFit == GateFit.Vertical) return this;
        var height = MathF.Max(1, SensorSize.X / SensorSize.Y / aspect);
        return this with
        {
            GateFit = GateFit.Vertical,
            FieldOfView = float.RadiansToDegrees(2 * MathF.Atan(height * MathF.Tan(float.DegreesToRadians(FieldOfView) / 2))),
        };
    }
}

/// <summary>A view that a <see cref="CameraBrain"/> can show. Of all active ones, that of the highest priority is live.</summary>
public abstract class VirtualView : Component
{
    private static readonly List<VirtualView> active = [];
    private static int raises;
    [Authored] private int priority;

    /// <summary>Among equals, the one that was raised last is live.</summary>
    public int Priority
    {
        get => priority;
        set
        {
            if (value > priority) RaisedAt = ++raises;
            priority = value;
        }
    }

    /// <summary>Whether it is the one that shows, or is blended to.</summary>
    public bool IsLive => Live == this;

    /// <summary>Worked out anew at every reading. The node of a single camera stands there afterwards.</summary>
    public abstract CameraState State { get; }

    internal static VirtualView? Live
    {
        get
        {
            VirtualView? live = null;
            foreach (var view in active)
            {
                // The parts of a mixed view are not views of their own.
                if (view.Node.Parent?.GetAbove<MixingCamera>() != null) continue;
                if (live == null || view.priority > live.priority || (view.priority == live.priority && view.RaisedAt > live.RaisedAt)) live = view;
            }
            return live;
        }
    }

    private int RaisedAt { get; set; }

    protected internal override void OnEnabled()
    {
        RaisedAt = ++raises;
        active.Add(this);
    }

    protected internal override void OnDisabled() => active.Remove(this);
}

/// <summary>How a virtual camera finds its place.</summary>
public enum CameraBody
{
    /// <summary>It stands where its node is put.</summary>
    Still,

    /// <summary>At the follow target, moved by the tracked offset along the world's axes.</summary>
    Framing,

    /// <summary>Exactly at the follow target.</summary>
    HardLock,
}

/// <summary>How a virtual camera finds its direction.</summary>
public enum CameraAim
{
    /// <summary>It looks as its node is turned.</summary>
    Still,

    LookAtTarget,

    SameAsFollowTarget,
}

public sealed class VirtualCamera : VirtualView
{
    [Authored] public Node? FollowTarget { get; set; }

    [Authored] public Node? LookAtTarget { get; set; }

    [Authored] public CameraBody Body { get; set; }

    [Authored] public CameraAim Aim { get; set; }

    [Authored] public Vector3 TrackedOffset { get; set; }

    [Authored] public CameraLens Lens { get; set; } = new(40);

    public override CameraState State
    {
        get
        {
            var (position, rotation) = (Node.Position, Node.Rotation);
            if (FollowTarget.IsAlive())
            {
                if (Body == CameraBody.Framing) position = FollowTarget.Position + TrackedOffset;
                else if (Body == CameraBody.HardLock) position = FollowTarget.Position;
                if (Aim == CameraAim.SameAsFollowTarget) rotation = FollowTarget.Rotation;
            }
            if (Aim == CameraAim.LookAtTarget && LookAtTarget.IsAlive() && !LookAtTarget.Position.IsNear(position))
                rotation = Rotation.Look(LookAtTarget.Position - position);
            if (position != Node.Position || rotation != Node.Rotation) Node.SetPlacement(position, rotation);
            return new(Node.Position, Node.Rotation, Lens) { Target = Aim == CameraAim.LookAtTarget ? LookAtTarget.OrNull()?.Position : null };
        }
    }
}

/// <summary>A view between those of its first two children, by their weights.</summary>
public sealed class MixingCamera : VirtualView
{
    [Authored] private float[] weights = [0.5f, 0.5f];

    public VirtualView? GetChild(int index) => index < Node.Children.Count ? Node.Children[index].Get<VirtualView>() : null;

    public float GetWeight(int child) => weights[child];

    public void SetWeight(int child, float weight) => weights[child] = weight;

    public override CameraState State
    {
        get
        {
            var (first, second) = (GetChild(0), GetChild(1));
            var sum = weights[0] + weights[1];
            return (first, second) switch
            {
                (null, null) => new(Node.Position, Node.Rotation, new(40)),
                ({ } only, null) => only.State,
                (null, { } only) => only.State,
                _ => CameraState.Lerp(first.State, second.State, sum <= 0 ? 0.5f : weights[1] / sum),
            };
        }
    }
}

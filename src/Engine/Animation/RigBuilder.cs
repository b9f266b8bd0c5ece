using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Animation;

/// <summary>Holds the constraints on its node and below; the weight counts for all of them.</summary>
public sealed class Rig : Component
{
    [Authored] public float Weight { get; set; } = 1;
}

/// <summary>A rig and whether it takes part.</summary>
[AuthoredRecord]
public sealed class RigLayer
{
    public RigLayer() { }

    public RigLayer(Rig rig, bool isActive = true) => (Rig, IsActive) = (rig, isActive);

    public Rig? Rig { get; set; }

    public bool IsActive { get; set; } = true;
}

/// <summary>
/// Changes the pose after the clips, once a frame. Before the next clips run, the pose is as they left it, so that no
/// change adds up.
/// </summary>
public sealed class RigBuilder : Component
{
    private static readonly List<RigBuilder> active = [];

    // Copied, so that a copy of a changed pose knows the pose before.
    [Authored] private readonly RigPose pose = new();
    private RigConstraint[]? constraints;

    [Authored] public List<RigLayer> Layers { get; private set; } = [];

    /// <summary>Finds the constraints of the layers anew, after rigs or constraints came or went.</summary>
    public void Build()
    {
        Restore();
        constraints = [.. Layers.Where(layer => layer.Rig.IsAlive()).SelectMany(layer => layer.Rig!.Node.GetAllBelow<RigConstraint>(includeInactive: true))];
    }

    internal static void RestoreAll()
    {
        for (var i = 0; i < active.Count; i++) active[i].Restore();
    }

    internal static void ApplyAll()
    {
        for (var i = 0; i < active.Count; i++) active[i].Apply();
    }

    internal void Restore() => pose.Restore();

    internal void Apply()
    {
        if (constraints == null) Build();
        foreach (var constraint in constraints!)
        {
            if (!constraint.IsAlive() || !constraint.IsActiveAndEnabled) continue;
            var rig = constraint.Node.GetAbove<Rig>();
            if (rig == null || !IsActive(rig)) continue;
            var weight = Math.Clamp(constraint.Weight * rig.Weight, 0, 1);
            if (weight <= 0) continue;
            try
            {
                constraint.Apply(pose, weight);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }

    // Each frame asks this of each constraint, so it must leave nothing behind.
    private bool IsActive(Rig rig)
    {
        foreach (var layer in Layers)
            if (layer.IsActive && layer.Rig == rig) return true;
        return false;
    }

    protected internal override void OnEnabled() => active.Add(this);

    protected internal override void OnDisabled()
    {
        active.Remove(this);
        Restore();
    }
}

/// <summary>One change of the animated pose.</summary>
public abstract class RigConstraint : Component
{
    [Authored] public float Weight { get; set; } = 1;

    /// <summary>Runs after the clips. All changes go through the pose, which takes them back before the next clips.</summary>
    protected internal abstract void Apply(RigPose pose, float weight);
}

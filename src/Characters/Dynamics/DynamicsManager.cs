using Moxaris.Engine;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.Dynamics;

/// <summary>Knows all that swings, of all avatars, and says whether anything does at all.</summary>
public sealed class DynamicsManager : Component
{
    private const float DefaultMaxParticleVelocity = 67;

    private static DynamicsManager? instance;

    private readonly HashSet<DynamicsStructure> dynamicsStructures = [];

    public delegate bool IsDynamicsEnabledDelegate();

    /// <summary>The last answer counts.</summary>
    public event IsDynamicsEnabledDelegate? OnCheckDynamicsEnabled;

    public static DynamicsManager? Instance => instance.OrNull();

    /// <summary>Asked when hair is put on; what swings already goes on.</summary>
    public static bool DynamicsEnabled => Instance?.OnCheckDynamicsEnabled?.Invoke() ?? true;

    /// <summary>In metres a second: faster than people can move, and slow enough to notice clips that don't fit together.</summary>
    public static float MaxParticleVelocity => Instance?.Fastest ?? DefaultMaxParticleVelocity;

    public static float MaxParticleVelocitySqr => MaxParticleVelocity * MaxParticleVelocity;

    public static bool VerboseLogging => Instance?.LogsTracking ?? false;

    /// <summary>Whether each structure logs how long it took to settle.</summary>
    public static bool LogPreWarmTime => Instance?.LogsPreWarming ?? false;

    /// <inheritdoc cref="MaxParticleVelocity"/>
    [Authored] public float Fastest { get; set; } = DefaultMaxParticleVelocity;

    [Authored] public bool LogsTracking { get; set; }

    /// <inheritdoc cref="LogPreWarmTime"/>
    [Authored] public bool LogsPreWarming { get; set; }

    public void EnableDynamics() => ForAll(static structure => structure.Enabled = true);

    /// <summary>Everything returns to its place at rest.</summary>
    public void DisableDynamics() => ForAll(static structure => structure.Enabled = false);

    public void PrewarmDynamicsStructures() => ForAll(static structure => structure.RequestPrewarmOnNextFrame());

    public void PauseDynamics() => ForAll(static structure => structure.Pause());

    public void PlayDynamics() => ForAll(static structure => structure.Resume());

    /// <summary>Everything comes to rest and then holds still.</summary>
    public void InitAndPauseDynamics()
    {
        PrewarmDynamicsStructures();
        PauseDynamics();
    }

    public void InitAndPlayDynamics()
    {
        PrewarmDynamicsStructures();
        PlayDynamics();
    }

    public void DynamicsSctructureAdded(DynamicsStructure structure)
    {
        if (!dynamicsStructures.Add(structure) && LogsTracking) Log.Error($"Failed to add dynamics structure to manager tracking: ({structure.Node.Name})");
    }

    public void DynamicsStructureRemoved(DynamicsStructure structure)
    {
        if (!dynamicsStructures.Remove(structure) && LogsTracking)
            Log.Error($"Failed to remove dynamics structure from manager tracking: ({structure.Node.Name})");
    }

    protected override void OnCreated()
    {
        if (Instance == null)
        {
            instance = this;
            return;
        }
        Log.Error("Duplicate Dynamics Manager Instantiated.");
        Destroy();
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    private void ForAll(Action<DynamicsStructure> action)
    {
        foreach (var structure in dynamicsStructures)
            if (structure.IsAlive()) action(structure);
    }
}

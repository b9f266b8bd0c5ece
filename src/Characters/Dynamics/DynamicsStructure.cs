using System.Diagnostics;
using System.Numerics;
using Moxaris.Engine;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.Dynamics;

/// <summary>When a structure steps on.</summary>
public enum UpdateMethod
{
    /// <summary>At a fixed rate.</summary>
    Fixed_Update = 0,

    /// <summary>Once a frame, right after the skeleton was animated.</summary>
    Update = 1,

    /// <summary>At a rate of its own, and shown at another.</summary>
    Specified_FPS = 2,
}

/// <summary>How particles are kept out of colliders. There are no shaders for it, so both do the same.</summary>
public enum ComputeMethod { CPU_Single_Thread = 0, GPU_Compute_Shader = 8 }

/// <summary>
/// Loose parts of an avatar that swing together, such as its hair: particles on bones, links between them and colliders
/// on the body. This part says when what happens; the other one has the steps.
/// </summary>
public sealed partial class DynamicsStructure : Component
{
    public const float DefaultPreWarmTime = 0.125f;

    private const float MaxPreWarmTime = 5;

    /// <summary>The frame for which <see cref="Iterations"/> counts.</summary>
    private const float UsualFrame = 1f / 60;

    /// <summary>Nobody sees what happens in longer frames, so it is as if there had been a cut.</summary>
    private const float LongestFrame = 0.1f;

    private float untilStep, untilShown;
    private bool resetStructureForNextFrame, prewarmStructureForNextFrame;

    /// <summary>Steps in each interval; in <see cref="UpdateMethod.Update"/> in a sixtieth of a second.</summary>
    [Authored] public int Iterations { get; set; } = 1;

    /// <summary>Seconds for which it settles before it is shown.</summary>
    [Authored] public float PreWarmTime { get; set; } = DefaultPreWarmTime;

    [Authored] public Vector3 Gravity { get; set; } = new(0, -9.8f, 0);

    /// <summary>0 in a vacuum, 0.5 in water, 1 in wet cement.</summary>
    [Authored] public float Friction { get; set; } = 0.25f;

    [Authored] public bool ParticleToParticleCollision { get; set; }

    /// <summary>Those of upper bones come first.</summary>
    [Authored] public List<DynamicsParticle> Particles { get; private set; } = [];

    [Authored] public List<DynamicsCollider> Colliders { get; private set; } = [];

    [Authored] public List<DynamicsLink> Links { get; private set; } = [];

    [Authored] public ComputeMethod CollisionComputeMethod { get; set; }

    [Authored] public UpdateMethod DynamicsUpdateMethod { get; set; }

    /// <summary>Steps a second in <see cref="UpdateMethod.Specified_FPS"/>.</summary>
    [Authored] public float SfpsDynamicsFPS { get; set; } = 60;

    /// <summary>How often a second these steps show.</summary>
    [Authored] public float SfpsUpdateFPS { get; set; } = 15;

    [Authored] public bool IsPaused { get; private set; }

    /// <summary>Settles all that swings on an avatar at once, before a picture of a new pose is taken.</summary>
    public static void PreWarmBelow(Node avatar)
    {
        foreach (var structure in avatar.GetAllBelow<DynamicsStructure>())
            if (structure.Enabled) structure.PreWarm();
    }

    /// <summary>Has all that swings on an avatar settled in the next picture, after a cut.</summary>
    public static void RequestPreWarmBelow(Node avatar)
    {
        foreach (var structure in avatar.GetAllBelow<DynamicsStructure>()) structure.RequestPrewarmOnNextFrame();
    }

    /// <summary>The bones hold still where they are.</summary>
    public void Pause() => IsPaused = true;

    public void Resume() => IsPaused = false;

    public void RequestPrewarmOnNextFrame() => prewarmStructureForNextFrame = true;

    /// <summary>Puts everything home and lets it come to rest, without anybody seeing it.</summary>
    public void PreWarm()
    {
        var begun = Stopwatch.GetTimestamp();
        (prewarmStructureForNextFrame, resetStructureForNextFrame) = (false, false);
        Measure();
        foreach (var particle in Particles)
            if (particle.IsAlive()) particle.Reset();
        // Coarse steps first, last those with which it goes on: how low it hangs depends on them.
        var finest = (DynamicsUpdateMethod == UpdateMethod.Update ? UsualFrame : ReferenceStep) / Iterations;
        Span<float> steps = stackalloc float[1024];
        var count = 0;
        for (var sum = 0f; sum < PreWarmTime && count < steps.Length; sum += steps[count++])
        {
            var start = float.Clamp(1 - sum / MaxPreWarmTime, 0, 1);
            steps[count] = float.Lerp(0.125f, finest, start * start * (3 - 2 * start));
        }
        while (count > 0) PerformPhysicsStep(steps[--count]);
        foreach (var particle in Particles)
            if (particle.IsAlive()) (particle.LastHomePosition, particle.LastPosition) = (particle.GetHomePosition(), particle.CurrentPosition);
        // On the way it may have been too fast for a moment.
        resetStructureForNextFrame = false;
        UpdateSceneTransforms();
        if (DynamicsManager.LogPreWarmTime) Log.Info($"{Node.Name} settled in {Stopwatch.GetElapsedTime(begun).TotalMilliseconds:0.0} ms.");
    }

    public void ResetParticlesToHomeTransforms()
    {
        foreach (var particle in Particles)
            if (particle.IsAlive()) particle.ResetToHomeTransform();
    }

    public void UpdateParticlesFromTransforms()
    {
        foreach (var particle in Particles)
            if (particle.IsAlive()) particle.UpdateParticleFromTransform();
    }

    public void UpdateSceneTransforms()
    {
        foreach (var particle in Particles)
            if (particle.IsAlive()) particle.UpdateSceneTransforms();
    }

    /// <summary>Its own particle on that bone; others may have some there, too.</summary>
    public DynamicsParticle? ParticleOn(Node bone)
    {
        foreach (var particle in Particles)
            if (particle.IsAlive() && particle.Node == bone) return particle;
        return null;
    }

    // Copies become known in the same way.
    protected override void OnCreated() => DynamicsManager.Instance?.DynamicsSctructureAdded(this);

    protected override void OnEnabled()
    {
        Measure();
        UpdateParticlesFromTransforms();
        SettleBeforeFirstPicture().Forget();
    }

    protected override void OnFixedUpdate()
    {
        if (IsPaused || DynamicsUpdateMethod != UpdateMethod.Fixed_Update) return;
        Measure();
        PerformPhysicsSteps(Iterations, FrameLoop.FixedDelta);
    }

    protected override void OnLateUpdate()
    {
        if (!Display.IsSeen && Clock.Delta > LongestFrame)
        {
            // Its bones go along with the body until somebody looks again.
            prewarmStructureForNextFrame = true;
            return;
        }
        if (prewarmStructureForNextFrame) PreWarm();
        if (IsPaused) return;
        Measure();
        if (HasJumped() || resetStructureForNextFrame)
        {
            PreWarm();
            return;
        }
        switch (DynamicsUpdateMethod)
        {
            case UpdateMethod.Update when Clock.Delta > 0:
                PerformPhysicsSteps(int.Max((int)MathF.Round(Iterations * Clock.Delta / UsualFrame), 1), Clock.Delta);
                break;
            case UpdateMethod.Specified_FPS:
                for (untilStep -= Clock.Delta; untilStep <= 0; untilStep += 1 / SfpsDynamicsFPS) PerformPhysicsSteps(Iterations, 1 / SfpsDynamicsFPS);
                if ((untilShown -= Clock.Delta) > 0) return;
                untilShown = float.Max(untilShown + 1 / SfpsUpdateFPS, 0);
                break;
        }
        foreach (var particle in Particles)
            if (particle.IsAlive()) particle.HoldAnchors();
        HoldSolidLinksOutsideColliders();
        EnforceLinkAngleLimitsCPU();
        UpdateSceneTransforms();
    }

    protected override void OnDisabled() => ResetParticlesToHomeTransforms();

    /// <summary>What it put onto the body's bones would stay there.</summary>
    protected override void OnDestroyed()
    {
        foreach (var component in Particles.Concat<Component>(Links).Concat(Colliders))
            if (component.IsAlive()) component.Destroy();
        DynamicsManager.Instance?.DynamicsStructureRemoved(this);
    }

    /// <summary>Its late frames begin with the next one, and this one is shown, too. Once is enough, however often it came and went in this one.</summary>
    private async Task SettleBeforeFirstPicture()
    {
        RequestPrewarmOnNextFrame();
        await Waits.At(FramePoint.PostLateUpdate, Lifetime);
        if (IsActiveAndEnabled && prewarmStructureForNextFrame) PreWarm();
    }

    private void Measure()
    {
        foreach (var particle in Particles)
            if (particle.IsAlive()) particle.Measure();
        foreach (var link in Links)
            if (link.IsAlive()) link.Measure();
        foreach (var collider in Colliders)
            if (collider.IsAlive()) collider.Measure();
    }

    /// <summary>Whether the body went further than it can in that time.</summary>
    private bool HasJumped()
    {
        var (hasJumped, furthest) = (Clock.Delta > LongestFrame, Clock.Delta * Clock.Delta * DynamicsManager.MaxParticleVelocitySqr);
        foreach (var particle in Particles)
        {
            if (!particle.IsAlive()) continue;
            var home = particle.GetHomePosition();
            hasJumped |= Clock.Delta > 0 && Vector3.DistanceSquared(home, particle.LastHomePosition) > furthest;
            particle.LastHomePosition = home;
        }
        return hasJumped;
    }
}

using System.Numerics;
using Moxaris.Engine;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.Dynamics;

/// <summary>Joins two particles, as a hair joins its points.</summary>
public sealed class DynamicsLink : Component
{
    // As in DynamicsParticle.
    [Authored] private bool initialized;
    [Authored] private Vector3 endFromStart;

    [Authored] public DynamicsParticle? StartParticle { get; set; }

    [Authored] public DynamicsParticle? EndParticle { get; set; }

    /// <summary>The start turns to the end.</summary>
    [Authored] public bool MaintainStartParticleRotation { get; set; }

    /// <summary>The end turns with the link.</summary>
    [Authored] public bool MaintainEndParticleRotation { get; set; }

    /// <summary>From 0, which is solid, to 1, which stretches at will.</summary>
    [Authored] public float Stretchiness { get; set; }

    /// <summary>From 0, a free hinge, to 1, a firm one.</summary>
    [Authored] public float AnchorToStartParticleRotation { get; set; }

    /// <summary>From 0, none, over 0.5, 90 degrees, to 1, which allows no bend.</summary>
    [Authored] public float AngleLimiting { get; set; }

    /// <summary>At rest, as the start sees it.</summary>
    [Authored] public Vector3 LocalStartToEndDirection { get; private set; }

    [Authored] public Quaternion EndRotationRelativeToStartRotation { get; private set; } = Quaternion.Identity;

    /// <summary>At rest, in the skeleton's scale of this frame.</summary>
    public float OriginalLength { get; private set; }

    public bool HasParticles => StartParticle.IsAlive() && EndParticle.IsAlive();

    public void Initialize()
    {
        if (initialized) return;
        if (!HasParticles)
        {
            Log.Error("Link constraint is missing a start or end particle.");
            (Enabled, initialized) = (false, true);
            return;
        }
        var (start, end) = (StartParticle!.Node, EndParticle!.Node);
        var unturned = Quaternion.Inverse(start.Rotation);
        var way = Vector3.Transform(end.Position - start.Position, unturned);
        if (way.Length() < Math.MinVectorLength)
        {
            Log.Error("Link length is below the limit for safe normalization.");
            Enabled = false;
            return;
        }
        (LocalStartToEndDirection, EndRotationRelativeToStartRotation) = (Vector3.Normalize(way), unturned * end.Rotation);
        endFromStart = start.ToLocalPoint(end.Position);
        initialized = true;
        Measure();
    }

    /// <inheritdoc cref="DynamicsParticle.Measure"/>
    public void Measure()
    {
        if (HasParticles) OriginalLength = StartParticle!.Node.ToWorldVector(endFromStart).Length();
    }

    protected override void OnStart() => Initialize();
}

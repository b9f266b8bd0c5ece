using System.Numerics;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.Dynamics;

/// <summary>A bone that swings. Its home is where the animated skeleton alone would put it.</summary>
public sealed class DynamicsParticle : Component
{
    /// <summary>Anchors above it hold fast.</summary>
    private const float FullAnchorLimit = 0.99f;

    // What is known of the bone at rest goes along with copies, which may be made while it swings.
    [Authored] private DynamicsParticle? parentParticle;
    [Authored] private bool initialized;
    private Vector3 homeFromParent;

    /// <summary>How firmly it stays at home, 0 to 1.</summary>
    [Authored] public float PositionAnchor { get; set; }

    /// <inheritdoc cref="PositionAnchor"/>
    [Authored] public float RotationAnchor { get; set; }

    [Authored] public bool CollisionEnabled { get; set; } = true;

    [Authored] public float CollisionRadius { get; set; } = 0.05f;

    /// <summary>Turns with the particle.</summary>
    [Authored] public Vector3 CollisionOffset { get; set; }

    /// <summary>Others only show to the simulation where their bone is.</summary>
    [Authored] public bool AffectsTransform { get; set; } = true;

    [Authored] public Vector3 LocalHomePosition { get; private set; }

    [Authored] public Quaternion LocalHomeRotation { get; private set; } = Quaternion.Identity;

    public Vector3 CurrentPosition { get; set; }

    /// <summary>A step ago.</summary>
    public Vector3 LastPosition { get; set; }

    public Quaternion Rotation { get; set; } = Quaternion.Identity;

    /// <summary>A frame ago.</summary>
    public Vector3 LastHomePosition { get; set; }

    public bool HasFixedPosition => PositionAnchor > FullAnchorLimit;

    public bool HasFixedRotation => RotationAnchor > FullAnchorLimit;

    public Vector3 CurrentCollisionCenter => CollisionOffset == Vector3.Zero ? CurrentPosition : CurrentPosition + Vector3.Transform(CollisionOffset, Rotation);

    /// <param name="structure">Several may have particles on one bone; they belong to their own.</param>
    public void Initialize(DynamicsStructure? structure = null)
    {
        if (initialized) return;
        initialized = true;
        (LocalHomePosition, LocalHomeRotation) = (Node.LocalPosition, Node.LocalRotation);
        parentParticle = Node.Parent is { } parent ? structure?.ParticleOn(parent) ?? parent.Get<DynamicsParticle>() : null;
        Measure();
        (CurrentPosition, LastPosition, Rotation) = (Node.Position, Node.Position, Node.Rotation);
        LastHomePosition = GetHomePosition();
    }

    /// <summary>The skeleton's scale changes with the figure. Call this before a frame's steps.</summary>
    public void Measure()
    {
        if (parentParticle.IsAlive())
            homeFromParent = Vector3.Transform(Node.Parent!.ToWorldVector(LocalHomePosition), Quaternion.Inverse(Node.Parent.Rotation));
    }

    public Vector3 GetHomePosition() =>
        !AffectsTransform ? Node.Position
        : parentParticle.IsAlive() ? parentParticle.CurrentPosition + Vector3.Transform(homeFromParent, parentParticle.Rotation)
        : Node.Parent?.ToWorldPoint(LocalHomePosition) ?? LocalHomePosition;

    public Quaternion GetHomeRotation() =>
        !AffectsTransform ? Node.Rotation
        : parentParticle.IsAlive() ? parentParticle.Rotation * LocalHomeRotation
        : Node.Parent is { } parent ? parent.Rotation * LocalHomeRotation : LocalHomeRotation;

    public void UpdateParticleFromTransform()
    {
        CurrentPosition = LastPosition = GetHomePosition();
        Rotation = GetHomeRotation();
    }

    public void ResetToHomeTransform()
    {
        if (AffectsTransform) (Node.LocalPosition, Node.LocalRotation) = (LocalHomePosition, LocalHomeRotation);
        UpdateParticleFromTransform();
    }

    /// <summary>At rest, where the bone is.</summary>
    public void Reset()
    {
        ResetToHomeTransform();
        CurrentPosition = LastPosition = Node.Position;
    }

    /// <summary>What is anchored never leaves home, also when that moved after the last step.</summary>
    public void HoldAnchors()
    {
        if (HasFixedPosition) CurrentPosition = GetHomePosition();
        if (HasFixedRotation) Rotation = GetHomeRotation();
    }

    public void UpdateSceneTransforms()
    {
        if (AffectsTransform) Node.SetPlacement(CurrentPosition, Rotation);
    }

    protected override void OnStart() => Initialize();
}

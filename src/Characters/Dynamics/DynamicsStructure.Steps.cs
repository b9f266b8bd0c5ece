/*
 * Moves particles by their last two positions, from which velocity is derived rather than stored,
 * and then corrects them for collisions, links, colliders and angle limits in a fixed order.
 * PerformPhysicsSteps splits a stretch of time into equal steps, while pre-warming calls
 * PerformPhysicsStep directly with steps of changing length. What shifts only CurrentPosition adds
 * velocity; MoveEnd shifts both positions and adds none. Measure has to run before a frame's
 * steps, as homes depend on the skeleton's scale. A particle that is too fast sets
 * resetStructureForNextFrame, which the late update answers with a pre-warm.
 */
using System.Numerics;
using Moxaris.Engine;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.Dynamics;

public sealed partial class DynamicsStructure
{
    /// <summary>The settings are given for steps of this length; others do more or less at once.</summary>
    private const float ReferenceStep = 0.02f;

    /// <summary>
    /// Steps differ in length, so velocity is taken over lastStep and applied over step. A step of
    /// 0.01 gives a scale of 0.5.
    /// </summary>
    private float step, lastStep = ReferenceStep, scale;

    // What is anchored goes its way evenly over the steps of a frame, else it would tug at the others in the first one.
    private int stepsLeft = 1;

    /// <summary>Moves everything on by so many seconds. It shows once the transforms are updated.</summary>
    public void PerformPhysicsStep(float deltaTime)
    {
        // Velocity is divided by lastStep, so after a step of zero length this call only records
        // its own length, and the next one moves again.
        if (lastStep <= 0)
        {
            Log.Info("Last delta time invalid, skipping physics step.");
            lastStep = deltaTime;
            return;
        }
        (step, scale) = (deltaTime, deltaTime / ReferenceStep);
        // Each pass works on what the one before left: links may pull a particle into a collider,
        // so colliders come after them.
        SimulateParticleMotionCPU();
        if (ParticleToParticleCollision) CollideParticlesWithParticlesCPU();
        EnforceLinkConstraintsCPU();
        if (CollisionComputeMethod is ComputeMethod.CPU_Single_Thread or ComputeMethod.GPU_Compute_Shader) CollideParticlesWithCollidersCPU();
        EnforceLinkAngleLimitsCPU();
        lastStep = step;
    }

    private void PerformPhysicsSteps(int count, float seconds)
    {
        // An anchored particle goes 1/stepsLeft of what remains. With three steps and a home 3
        // away that is 1/3 of 3, 1/2 of 2 and all of 1, so 1 each time.
        for (stepsLeft = count; stepsLeft > 0; stepsLeft--)
        {
            PerformPhysicsStep(seconds / count);
            HoldSolidLinksOutsideColliders();
        }
        // The loop ends at 0, and pre-warming and the late update divide by this outside of it. At
        // 1 they go the whole way at once.
        stepsLeft = 1;
    }

    private void SimulateParticleMotionCPU()
    {
        // The exponent makes friction independent of step length: at 0.5, one step of 0.02 keeps
        // 0.607 of the velocity, and two of 0.01 keep 0.779 each, which is the same.
        var (kept, fastest) = (MathF.Exp(-Friction * scale), DynamicsManager.MaxParticleVelocitySqr);
        foreach (var particle in Particles)
        {
            if (!particle.IsAlive()) continue;
            var velocity = (particle.CurrentPosition - particle.LastPosition) / lastStep;
            if (velocity.LengthSquared() > fastest)
            {
                // Particles further down the list stay unmoved in this step, though the other
                // passes still run.
                resetStructureForNextFrame = true;
                return;
            }
            particle.LastPosition = particle.CurrentPosition;
            if (particle.HasFixedPosition) particle.CurrentPosition = Vector3.Lerp(particle.CurrentPosition, particle.GetHomePosition(), 1f / stepsLeft);
            else
            {
                particle.CurrentPosition += step * (velocity * kept + Gravity * step);
                if (particle.PositionAnchor > 0)
                    particle.CurrentPosition = Vector3.Lerp(particle.CurrentPosition, particle.GetHomePosition(), Pull(particle.PositionAnchor));
            }
            if (particle.HasFixedRotation) particle.Rotation = Quaternion.Slerp(particle.Rotation, particle.GetHomeRotation(), 1f / stepsLeft);
            else if (particle.RotationAnchor > 0)
                particle.Rotation = Quaternion.Lerp(particle.Rotation, particle.GetHomeRotation(), Pull(particle.RotationAnchor));
        }
    }

    private void CollideParticlesWithParticlesCPU()
    {
        // Each pair comes up twice, once from either side. The first visit moves the two just out
        // of reach, so the second finds little left unless others pushed them meanwhile.
        foreach (var first in Particles)
        {
            if (!first.IsAlive() || !first.CollisionEnabled) continue;
            foreach (var second in Particles)
            {
                if (second == first || !second.IsAlive() || !second.CollisionEnabled) continue;
                var (reach, way) = (first.CollisionRadius + second.CollisionRadius, second.CurrentCollisionCenter - first.CurrentCollisionCenter);
                if (way.LengthSquared() <= Math.MinVectorLengthSqr || way.LengthSquared() >= reach * reach) continue;
                // With radii of 0.05 and centers 0.06 apart, push is 0.04 long. Equal anchors take
                // half each; anchors of 0.2 and 0.6 give the first 0.7 of it.
                var (push, share) = (Vector3.Normalize(way) * (reach - way.Length()), ShareOf(first, second));
                second.CurrentPosition += push * (1 - share);
                first.CurrentPosition -= push * share;
            }
        }
    }

    private void EnforceLinkConstraintsCPU()
    {
        // A link may turn its end particle, and the next link down starts from that rotation, so
        // upper links should come first.
        foreach (var link in Links)
        {
            if (!link.IsAlive() || !link.Enabled || !link.HasParticles) continue;
            var (start, end) = (link.StartParticle!, link.EndParticle!);
            var way = end.CurrentPosition - start.CurrentPosition;
            if (way.LengthSquared() < Math.MinVectorLengthSqr) continue;
            var length = way.Length();
            // At scale 1, a Stretchiness of 0 removes 63% of the error and 1 removes nothing. A
            // length of 1.2 instead of 1 is corrected by 0.126.
            var correction = way / length * ((length - link.OriginalLength) * (1 - MathF.Exp((link.Stretchiness - 1) * scale)));
            var share = ShareOf(start, end);
            start.CurrentPosition += correction * share;
            end.CurrentPosition -= correction * (1 - share);

            way = end.CurrentPosition - start.CurrentPosition;
            if (way.Length() < Math.MinVectorLength) continue;
            if (link.AnchorToStartParticleRotation > 0)
            {
                var rest = Vector3.Transform(link.LocalStartToEndDirection, start.Rotation);
                way = MoveEnd(start, end, VectorMath.Slerp(way, rest * way.Length(), Pull(link.AnchorToStartParticleRotation)));
            }
            if (!link.MaintainStartParticleRotation && !link.MaintainEndParticleRotation) continue;
            var turn = Rotation.FromTo(link.LocalStartToEndDirection, Vector3.Transform(way, Quaternion.Inverse(start.Rotation)));
            // The end goes first, as it needs the start's rotation from before the turn. The other
            // way round, the turn would count twice.
            if (link.MaintainEndParticleRotation) end.Rotation = Quaternion.Normalize(start.Rotation * turn * link.EndRotationRelativeToStartRotation);
            if (link.MaintainStartParticleRotation) start.Rotation = Quaternion.Normalize(start.Rotation * turn);
        }
    }

    /// <param name="keepsVelocity">Else what is pushed out goes on that way.</param>
    private void CollideParticlesWithCollidersCPU(bool keepsVelocity = false)
    {
        foreach (var collider in Colliders)
        {
            if (!collider.IsAlive()) continue;
            collider.Approach(1f / stepsLeft);
            var ((start, end), radius) = (collider.Line, collider.Radius);
            var segment = end - start;
            // Each particle needs it.
            var perLength = segment.LengthSquared() < Math.MinVectorLengthSqr ? 0 : 1 / segment.LengthSquared();
            foreach (var particle in Particles)
            {
                if (!particle.IsAlive() || !particle.CollisionEnabled) continue;
                var (reach, way) = (particle.CollisionRadius + radius, particle.CurrentCollisionCenter - start);
                // Leaves the way from the nearest point of the segment. For a segment from 0 to 2
                // along x and a center at (3, 1), 6/4 is clamped to 1, which leaves (1, 1).
                way -= segment * float.Clamp(Vector3.Dot(way, segment) * perLength, 0, 1);
                var distance = way.LengthSquared();
                if (distance < Math.MinVectorLengthSqr || distance >= reach * reach) continue;
                var push = Vector3.Normalize(way) * (reach - way.Length());
                particle.CurrentPosition += push;
                if (keepsVelocity) particle.LastPosition += push;
            }
        }
    }

    private void EnforceLinkAngleLimitsCPU()
    {
        foreach (var link in Links)
        {
            if (!link.IsAlive() || link.AngleLimiting <= 0 || !link.HasParticles) continue;
            var (start, end) = (link.StartParticle!, link.EndParticle!);
            var way = end.CurrentPosition - start.CurrentPosition;
            var length = way.Length();
            if (length < Math.MinVectorLength) continue;
            // An AngleLimiting of 0.5 allows 90 degrees and 1 allows none. A link 120 degrees off
            // its rest is turned back by a quarter of that, to 90.
            var (rest, limit) = (Vector3.Transform(link.LocalStartToEndDirection, start.Rotation), (1 - link.AngleLimiting) * MathF.PI);
            var cosine = Vector3.Dot(way / length, rest);
            if (MathF.Cos(limit) <= cosine) continue;
            // Rounding can take the cosine just past -1, where Acos gives NaN.
            var angle = MathF.Acos(float.Clamp(cosine, -1, 1));
            MoveEnd(start, end, VectorMath.Slerp(way, rest * length, (angle - limit) / angle));
        }
    }

    /// <summary>
    /// In a leap the steps alone would let even solid links get visibly longer, and shorter where it ends. What is brought back
    /// to its length may get into the body by that, so each has its turn until both are right.
    /// </summary>
    private void HoldSolidLinksOutsideColliders()
    {
        const int Rounds = 4;
        // Stops early once no link had to be moved. After each correction the colliders have the
        // last word, also in the final round.
        for (var round = 0; round < Rounds && HoldSolidLinks(); round++) CollideParticlesWithCollidersCPU(keepsVelocity: true);
    }

    /// <returns>Whether any had to be.</returns>
    private bool HoldSolidLinks()
    {
        const float Play = 0.09f;
        var hasMoved = false;
        foreach (var link in Links)
        {
            if (!link.IsAlive() || !link.Enabled || !link.HasParticles || link.Stretchiness > 0) continue;
            var way = link.EndParticle!.CurrentPosition - link.StartParticle!.CurrentPosition;
            var length = way.Length();
            if (length < Math.MinVectorLength || MathF.Abs(length / link.OriginalLength - 1) <= Play) continue;
            // Goes only to the edge of the play: for an original length of 1, 1.3 becomes 1.09 and
            // 0.8 becomes 0.91.
            MoveEnd(link.StartParticle, link.EndParticle, way / length * (link.OriginalLength * (length > link.OriginalLength ? 1 + Play : 1 - Play)));
            hasMoved = true;
        }
        return hasMoved;
    }

    /// <summary>The end keeps its velocity.</summary>
    private static Vector3 MoveEnd(DynamicsParticle start, DynamicsParticle end, Vector3 way)
    {
        var move = start.CurrentPosition + way - end.CurrentPosition;
        end.CurrentPosition += move;
        end.LastPosition += move;
        return way;
    }

    /// <summary>How much of a correction the first one takes: the more anchored one moves less.</summary>
    private static float ShareOf(DynamicsParticle first, DynamicsParticle second) => 0.5f - (first.PositionAnchor - second.PositionAnchor) * 0.5f;

    /// <summary>
    /// Squaring keeps weak anchors soft: at scale 1, 0.1 pulls 1% of the way home and 0.5 pulls
    /// 22%.
    /// </summary>
    private float Pull(float anchor) => 1 - MathF.Exp(-anchor * anchor * scale);
}

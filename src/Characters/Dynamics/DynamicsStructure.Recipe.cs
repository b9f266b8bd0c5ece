/*
 * Turns a recipe of names and numbers into components on an avatar's bones and enters them in the
 * structure's lists, which the simulation steps then go through. Settings are copied first, then
 * particles, links and colliders are made in that order, because links look up the particles made
 * before them. A name without a bone is logged and skipped, and the rest is still built. Calling
 * it twice on one structure would add everything a second time.
 */
using Moxaris.Engine;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.Dynamics;

public sealed partial class DynamicsStructure
{
    /// <summary>Puts everything that the recipe lists onto the bones, and leaves out what has no bone here.</summary>
    /// <param name="recipe">What to build.</param>
    /// <param name="rootTransform">Holds all bones, also those of the body.</param>
    public void BuildFromRecipe(DynamicsRecipe recipe, Node rootTransform)
    {
        (DynamicsUpdateMethod, SfpsDynamicsFPS, SfpsUpdateFPS) = (recipe.DynamicsUpdateMethod, recipe.SfpsDynamicsFPS, recipe.SfpsUpdateFPS);
        (Iterations, PreWarmTime, Gravity, Friction) = (recipe.Iterations, recipe.PreWarmTime, recipe.Gravity, recipe.Friction);
        (CollisionComputeMethod, ParticleToParticleCollision) = (recipe.CollisionComputeMethod, recipe.ParticleToParticleCollision);
        // Upper bones have to come first: Initialize looks for the parent's particle among those
        // already listed. Were a child listed before its parent, its home would follow another
        // structure's particle or the bare bone.
        foreach (var wanted in recipe.ParticleRecipes)
        {
            if (Target(wanted.TargetObjectName, "particle ") is not { } bone) continue;
            var particle = bone.Add<DynamicsParticle>(particle =>
            {
                (particle.PositionAnchor, particle.RotationAnchor, particle.AffectsTransform) =
                    (wanted.PositionAnchor, wanted.RotationAnchor, wanted.AffectsTransform);
                (particle.CollisionEnabled, particle.CollisionRadius, particle.CollisionOffset) =
                    (wanted.CollisionEnabled, wanted.CollisionRadius, wanted.CollisionOffset);
            });
            // Only the first Initialize counts. With the structure given, a parent's own particle
            // is preferred to one that another structure put on the same bone.
            particle.Initialize(this);
            Particles.Add(particle);
        }
        foreach (var wanted in recipe.LinkRecipes)
        {
            // A link needs both bones. If the start is missing, the end is not looked for, so only
            // the first gap is logged.
            if (Target(wanted.StartParticleObjectName, "link ") is not { } start || Target(wanted.EndParticleObjectName, "link ") is not { } end) continue;
            var link = start.Add<DynamicsLink>(link =>
            {
                (link.Stretchiness, link.AnchorToStartParticleRotation, link.AngleLimiting) =
                    (wanted.Stretchiness, wanted.AnchorToStartParticleRotation, wanted.AngleLimiting);
                (link.MaintainStartParticleRotation, link.MaintainEndParticleRotation) =
                    (wanted.MaintainStartParticleRotation, wanted.MaintainEndParticleRotation);
                (link.StartParticle, link.EndParticle) = (ParticleOn(start) ?? start.Get<DynamicsParticle>(), ParticleOn(end) ?? end.Get<DynamicsParticle>());
            });
            link.Initialize();
            Links.Add(link);
        }
        foreach (var wanted in recipe.SphereColliderRecipes)
            if (Target(wanted.TargetObjectName, "sphere collider: ") is { } bone)
                Colliders.Add(bone.Add<DynamicsSphereCollider>(sphere => (sphere.CollisionRadius, sphere.Offset) = (wanted.CollisionRadius, wanted.Offset)));
        foreach (var wanted in recipe.CapsuleColliderRecipes)
            if (Target(wanted.TargetObjectName, "capsule collider: ") is { } bone)
            {
                Colliders.Add(bone.Add<DynamicsCapsuleCollider>(capsule =>
                {
                    (capsule.CollisionRadius, capsule.Height, capsule.GrowsWithBone) = (wanted.CollisionRadius, wanted.Height, wanted.GrowsWithBone);
                    (capsule.Offset, capsule.Rotation) = (wanted.Offset, wanted.Rotation);
                }));
            }

        Node? Target(string name, string what)
        {
            var bone = rootTransform.Find(name);
            if (bone == null) Log.Info($"Failed to find target object for dynamics {what}{name}");
            return bone;
        }
    }
}

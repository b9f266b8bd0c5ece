using System.Numerics;
using Moxaris.Characters.BonusComponents;
using Moxaris.Engine;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.Dynamics;

/// <summary>The settings of a particle, on the bone of that name.</summary>
public record struct ParticleRecipe(string TargetObjectName, float CollisionRadius, float PositionAnchor = 0, float RotationAnchor = 0,
    bool CollisionEnabled = true, Vector3 CollisionOffset = default, bool AffectsTransform = true);

/// <summary>The settings of a link between the particles of two bones.</summary>
public record struct LinkRecipe(string StartParticleObjectName, string EndParticleObjectName, float AnchorToStartParticleRotation = 0, float AngleLimiting = 0,
    float Stretchiness = 0, bool MaintainStartParticleRotation = false, bool MaintainEndParticleRotation = true);

public record struct SphereColliderRecipe(string TargetObjectName, float CollisionRadius, Vector3 Offset = default);

public record struct CapsuleColliderRecipe(string TargetObjectName, float CollisionRadius, float Height, Vector3 Offset = default, Vector3 Rotation = default,
    bool GrowsWithBone = false);

/// <summary>
/// What swings of a wearable, and how: settings of a <see cref="DynamicsStructure"/> by the names of bones. Its parent should
/// be a bone that the wearable brings, so that all of it goes when that is taken off.
/// </summary>
public sealed class DynamicsRecipe : BonusComponentWithBehavior<DynamicsRecipeBuilderBehavior>
{
    public string StructureName { get; set; } = "";

    public UpdateMethod DynamicsUpdateMethod { get; set; }

    public float SfpsDynamicsFPS { get; set; } = 60;

    public float SfpsUpdateFPS { get; set; } = 15;

    public int Iterations { get; set; } = 1;

    public float PreWarmTime { get; set; } = DynamicsStructure.DefaultPreWarmTime;

    public Vector3 Gravity { get; set; } = new(0, -9.8f, 0);

    public float Friction { get; set; }

    public bool ParticleToParticleCollision { get; set; }

    public ComputeMethod CollisionComputeMethod { get; set; }

    /// <summary>Those of upper bones come first.</summary>
    public List<ParticleRecipe> ParticleRecipes { get; set; } = [];

    public List<LinkRecipe> LinkRecipes { get; set; } = [];

    public List<SphereColliderRecipe> SphereColliderRecipes { get; set; } = [];

    public List<CapsuleColliderRecipe> CapsuleColliderRecipes { get; set; } = [];

    protected override void OnBehaviorAttached(DynamicsRecipeBuilderBehavior behaviour, Node avatarTransform)
    {
        if (!DynamicsManager.DynamicsEnabled) return;
        behaviour.Recipe = this;
        behaviour.BuildDynamicStructure(avatarTransform);
    }
}

/// <summary>Sits where the recipe says, with the structure below.</summary>
public sealed class DynamicsRecipeBuilderBehavior : Component
{
    public DynamicsRecipe? Recipe { get; set; }

    public void BuildDynamicStructure(Node avatarTransform)
    {
        if (avatarTransform.Find(Recipe!.parentName) == null)
        {
            Log.Info($"ERROR: Unable to find dynamics root transform ({Recipe.parentName}) specified in recipe for ({Recipe.StructureName}). "
                + $"Dynamics structure build cancelled.");
            return;
        }
        new Node(Recipe.StructureName, Node).Add<DynamicsStructure>().BuildFromRecipe(Recipe, avatarTransform);
    }
}

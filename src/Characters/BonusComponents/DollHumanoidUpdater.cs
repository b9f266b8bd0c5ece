/*
 * Adjusts the animator's humanoid description to a doll's size, blending between the usual values
 * and those of the smallest doll by a DNA value. When the behaviour is first made, the component
 * hands it the settings, and it then finds the animator, updates once and subscribes to
 * CharacterUpdated. Each such event repeats the update, which starts from the first description
 * seen and gives the animator a new rig.
 */
using System.Numerics;
using Moxaris.Engine;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.BonusComponents;

/// <summary>How far a bone of a small doll turns around its axes, in degrees.</summary>
public readonly record struct CustomHumanBoneLimit(string humanBoneName, Vector3 rotationMin, Vector3 rotationMax);

/// <summary>Keeps the description of a doll's skeleton true while a DNA value makes the doll smaller.</summary>
public sealed class DollHumanoidUpdaterComponent : BonusComponentWithBehavior<DollHumanoidUpdaterBehavior>
{
    public string smolDnaName = "smol";

    public bool useTranslationDOF = true;

    // Those of the smallest doll.
    public float footSpacing;
    public float legStretch;
    public CustomHumanBoneLimit[] customHumanBoneLimits = [];

    /// <summary>
    /// Runs only when the behaviour is made, so settings changed later don't reach an existing one.
    /// The character must be set before Initialize, which gets the animator through it.
    /// </summary>
    protected override void OnBehaviorAttached(DollHumanoidUpdaterBehavior behaviour, Node avatarTransform)
    {
        behaviour.smolDnaName = smolDnaName;
        behaviour.useTranslationDOF = useTranslationDOF;
        behaviour.footSpacing = footSpacing;
        behaviour.legStretch = legStretch;
        behaviour.customHumanBoneLimits = customHumanBoneLimits;
        behaviour.dca = avatarTransform.Get<Character>();
        behaviour.Initialize();
        behaviour.UpdateHumanoid();
        behaviour.SubscribeUpdateToCharacterUpdated();
    }
}

public sealed class DollHumanoidUpdaterBehavior : Component
{
    /// <summary>Without any change of the size. Later ones start from it, too.</summary>
    private HumanDescription? original;
    /// <summary>
    /// Remembered so that the handler is taken off the same object it was added to, whatever the
    /// character's data is by then.
    /// </summary>
    private CharacterData? subscribed;

    public string smolDnaName = "smol";
    public bool useTranslationDOF = true;
    public float footSpacing;
    public float legStretch;
    public CustomHumanBoneLimit[] customHumanBoneLimits = [];
    public Character? dca;
    public Animator? animator;

    public static HumanDescription CreateAdjustedHumanDescription(HumanDescription description, bool hasTranslationDoF, float footSpacing, float legStretch,
        IEnumerable<CustomHumanBoneLimit> customHumanBoneLimits, float interpDnaVal)
    {
        // A copy, because the description passed in must stay unchanged as the start of later
        // updates.
        HumanBoneEntry[] bones = [.. description.Bones];
        foreach (var (name, min, max) in customHumanBoneLimits)
        {
            // The name has to be a HumanBone member and also occur in this description. Otherwise
            // only this limit is skipped.
            if (GetHumanTraitIndex(name) < 0 || TryGetHumanBone(description, name) is not { } bone)
            {
                Log.Warning($"[DOLL HUMANOID UPDATER] Human bone {name} not found. Skipping limit update.");
                continue;
            }
            // Limits are blended from the default of the bone, not from the limit that the
            // description holds.
            var usual = BoneLimit.Default(bone.Part);
            bones[Array.IndexOf(bones, bone)] = bone with { Limit = new(Between(usual, usual.Min, min), Between(usual, usual.Max, max)) };
        }
        // Only DNA values from 0.5 to 1 count: at 0.75, half-way, a spacing of 0 with a target of
        // 0.2 becomes 0.1.
        return new(bones)
        {
            HasTranslation = hasTranslationDoF,
            FeetSpacing = InterpolateByDna(description.FeetSpacing, footSpacing, interpDnaVal),
            LegStretch = InterpolateByDna(description.LegStretch, legStretch, interpDnaVal),
        };

        Vector3 Between(BoneLimit usual, Vector3 from, Vector3 to)
        {
            // An axis that the default limit doesn't have stays 0, even if the custom limit names
            // a value.
            float Along(int axis) => usual.Has(axis) ? InterpolateByDna(from[axis], to[axis], interpDnaVal) : 0;
            return new(Along(0), Along(1), Along(2));
        }
    }

    /// <summary>The first value up to a DNA value of 0.5, the second one from 1 on.</summary>
    public static float InterpolateByDna(float inMin, float inMax, float dnaVal) => (inMax - inMin) * (Math.Clamp(dnaVal, 0.5f, 1) - 0.5f) * 2 + inMin;

    /// <summary>
    /// The comparison is exact, so upper and lower case matter.
    /// </summary>
    public static HumanBoneEntry? TryGetHumanBone(HumanDescription description, string name) =>
        description.Bones.FirstOrDefault(bone => bone.Part.ToString() == name);

    /// <summary>
    /// Gives -1 for an unknown name.
    /// </summary>
    public static int GetHumanTraitIndex(string name) => Array.IndexOf(Enum.GetNames<HumanBone>(), name);

    public void Initialize() => animator = dca?.Node.Get<Animator>();

    public void UpdateHumanoid()
    {
        // Without a rig, or without a DNA value of that name, the animator stays as it is and
        // nothing is remembered.
        if (animator?.Rig is not { } rig || dca?.DnaSetters.GetValueOrDefault(smolDnaName) is not { } size) return;
        // Taken only once. Starting from the current rig instead would blend an already adjusted
        // description again, and the changes would add up with every event.
        original ??= rig.Description;
        animator.Rig = new(CreateAdjustedHumanDescription(original, useTranslationDOF, footSpacing, legStretch, customHumanBoneLimits, size.Value));
    }

    public void SubscribeUpdateToCharacterUpdated()
    {
        // Calling this twice must not leave two handlers, which would do each update twice.
        CleanUpListeners();
        subscribed = dca?.Data;
        if (subscribed != null) subscribed.CharacterUpdated += UpdateHumanoid;
    }

    public void CleanUpListeners()
    {
        if (subscribed != null) subscribed.CharacterUpdated -= UpdateHumanoid;
        subscribed = null;
    }

    /// <summary>
    /// The character data would otherwise go on calling a destroyed behaviour.
    /// </summary>
    protected override void OnDestroyed() => CleanUpListeners();
}

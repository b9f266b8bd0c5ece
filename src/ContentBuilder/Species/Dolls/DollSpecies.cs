/*
 * Adds the dolls to the content: one package with their race, T-pose, idle animator, bonus
 * components and Dna, then a part for each piece of the bear and the rabbit. AddTo is the way in;
 * Arms and Size fill the bonus components, and Animals pairs each piece with the name of its
 * animal. The base recipe has no entries, and of the two Dna entries only "smol" changes any
 * bones.
 */
using Moxaris.Characters;
using Moxaris.Characters.BonusComponents;
using Moxaris.ContentBuilder.Catalogue;
using Moxaris.ContentBuilder.Movement;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Species.Dolls;

/// <summary>Soft toys: a body without any look of its own, and the parts of the animals that it shows.</summary>
internal static class DollSpecies
{
    public static void AddTo(ContentPart content)
    {
        content.Add(new CharacterPackage
        {
            Name = "DollGen1_RaceData_Container",
            Race = new() { Name = "dolls", TPose = DollSkeleton.TPose, BaseRecipe = new() { Name = "dolls_Recipe", Entries = [] } },
            IdleAnimator = Idles.Controller,
            Extras = [new BonusComponentManager { Name = "dolls_bonus", bonusComponents = [Arms(), Size()] }],
            Dna = new() { Name = "dolls_Dna", Entries = [new("medi", []), new("smol", [.. DollSkeleton.Small])] },
        }, nameof(BodyTypeContainer));
        // Make runs on several threads, so it must not depend on the order of its calls. AsOrdered
        // keeps the results in the order of Animals, and ToArray finishes them all before the
        // first Add, which stays on this thread.
        foreach (var part in Animals().AsParallel().AsOrdered().Select(part => part.Part.Make(part.Animal)).ToArray())
            content.Add(part, nameof(AssetContainer), "dolls");
    }

    /// <summary>Fur gives way a little, so the arms may sink in.</summary>
    private static ArmsAroundBodyComponent Arms() => new()
    {
        parentName = "Position",
        generatedChildName = "arms_around_body",
        parts = [DollSkeleton.Round("Spine", new(0, 0.225f, 0), new(0.125f, 0.13f, 0.115f)),
            DollSkeleton.Round("Head", new(0, 0.425f, 0), new(0.175f, 0.14f, 0.145f))],
    };

    private static DollHumanoidUpdaterComponent Size() => new()
    {
        parentName = "Position",
        generatedChildName = "humanoid_updater",
        footSpacing = 0.1f,
        legStretch = 0.02f,
        customHumanBoneLimits = [new("Spine", new(-15), new(15)), new("Chest", new(-15), new(15))],
    };

    private static IEnumerable<(string Animal, DollPart Part)> Animals() =>
        [.. Bear.Parts.Select(part => ("defaultBear", part)), .. Rabbit.Parts.Select(part => ("jumperRabbit", part))];
}

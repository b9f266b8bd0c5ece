using Moxaris.Characters;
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
            Dna = new() { Name = "dolls_Dna", Entries = [new("medi", []), new("smol", [.. DollSkeleton.Small])] },
        }, nameof(BodyTypeContainer));
        foreach (var part in Animals().AsParallel().AsOrdered().Select(part => part.Part.Make(part.Animal)).ToArray()) content.Add(part, nameof(AssetContainer), "dolls");
    }

    private static IEnumerable<(string Animal, DollPart Part)> Animals() =>
        [.. Bear.Parts.Select(part => ("defaultBear", part)), .. Rabbit.Parts.Select(part => ("jumperRabbit", part))];
}

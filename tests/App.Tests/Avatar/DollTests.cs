/*
 * Takes dolls through changes of build, outfit and definition text and reads the outcome in two
 * places: the parts worn on the live doll and the definition it writes. Changes to build or outfit
 * are followed by a rebuild before the doll is looked at. The two can differ on purpose, since a
 * small doll wears no torso but still lists it.
 */
using Moxaris.Components.Avatars;
using Newtonsoft.Json;

namespace Moxaris.App.Tests.Avatar;

public class DollTests : ContentTest
{
    [Fact]
    public void A_small_doll_keeps_its_torso_for_when_it_grows()
    {
        var doll = Run(AvatarsFactory.CreateDollsMoxariAsync(null))!;
        Assert.Equal("""{"JsonVersion":"1-0-0","Species":"dolls","BodyVariation":"medi","Wearabits":["""
            + string.Join(',', DollMoxariController.DefaultWearabits.Select(part => $"\"{part.AssetId}\"")) + "]}",
            doll.GetDefinition());
        // Kept from the medium build as the measure for the small one: a head at 1.0 has to come
        // down to between 0.3 and 0.6.
        var tall = doll.Moxari.Renderer!.Bones.Single(bone => bone.Name == "Head").Position.Y;

        Run(doll.BodyVariation!.SetBodyVariationAsync(DollsBodyVariation.Smol));
        Run(doll.RebuildMoxariAsync());
        Assert.Equal(DollsOutfitSlot.All.Except([DollsOutfitSlot.Torso]).Order(), Worn(doll));
        // All six parts stay in the definition, which is what lets the torso return below.
        Assert.Equal(6, Read(doll).Wearabits.Length);
        Assert.InRange(doll.Moxari.Renderer.Bones.Single(bone => bone.Name == "Head").Position.Y, tall * 0.3f, tall * 0.6f);

        Run(doll.BodyVariation.SetBodyVariationAsync(DollsBodyVariation.Medi));
        Run(doll.RebuildMoxariAsync());
        Assert.Equal(DollsOutfitSlot.All.Order(), Worn(doll));
        doll.Moxari.Root.DestroyImmediate();
        // Destroying the root is enough to end the controller's outfit; nobody calls Dispose here.
        Assert.Null(doll.Outfit);
        Assert.Empty(Problems);
    }

    [Fact]
    public void A_text_leads_to_the_same_doll_and_a_damaged_one_to_a_whole_one()
    {
        var doll = Run(AvatarsFactory.CreateDollsMoxariAsync(null))!;
        string[] rabbit = [.. DollsOutfitSlot.All.Select(slot => $"jumperRabbit_{slot}_BodyWardrobeRecipe_Container")];
        var changes = new List<Task>();
        for (var i = 0; i < 10; i++)
        {
            // Nothing is awaited inside the loop, so thirty changes overlap. Even turns equip
            // rabbit parts and odd ones default parts, for example turn 4 takes rabbit[2] and turn
            // 5 the default at 2. The last turn asks for All[1] and rabbit[0], and these must win.
            changes.Add(doll.BodyVariation!.SetBodyVariationAsync(DollsBodyVariation.All[i % 2]));
            changes.Add(doll.Outfit!.LoadAndEquipAssetAsync(i == 9 ? rabbit[0] : i % 2 == 0 ? rabbit[i / 2]
                : DollMoxariController.DefaultWearabits[i / 2].AssetId));
            changes.Add(doll.RebuildMoxariAsync());
        }
        Run(Task.WhenAll(changes));
        var text = doll.GetDefinition();
        Assert.Equal(DollsBodyVariation.Medi, Read(doll).BodyVariation);
        Assert.Contains(rabbit[0], Read(doll).Wearabits);
        var again = Run(AvatarsFactory.CreateMoxariAsync(MoxariSpecies.Dolls, text))!;
        Assert.Equal(text, again.GetDefinition());

        foreach (var damaged in (string[])["{", "null", """{"JsonVersion":"1-0-0","Species":"dolls","BodyVariation":"smol"}""",
            text.Replace("\"dolls\"", "\"unified\"")]) Run(again.SetDefinitionAsync(damaged));
        // None of the four texts may change the doll, though only three of them lead to the report
        // counted next.
        Assert.Equal(text, again.GetDefinition());
        Assert.Equal(3, Reports.Count(report => report.Contains("could not deserialize doll definition")));
        // This text is well formed but names an unknown head and an unknown build. The doll must
        // stay whole, with a part in each slot and the medium build, and report the head.
        Run(again.SetDefinitionAsync(text.Replace("jumperRabbit_head", "unicorn_head").Replace("medi", "gigantic")));
        Run(again.RebuildMoxariAsync());
        Assert.Equal(DollsOutfitSlot.All.Order(), Worn((DollMoxariController)again));
        Assert.Equal(DollsBodyVariation.Medi, Read((DollMoxariController)again).BodyVariation);
        Assert.Contains(Reports, report => report.Contains("unicorn_head"));
        again.Dispose();
        doll.Dispose();
    }

    /// <summary>
    /// Sorted, because the order in which parts are worn does not matter to the tests.
    /// </summary>
    private static IEnumerable<string?> Worn(DollMoxariController doll) => doll.Moxari.OutfitAssets.Select(asset => asset.Metadata.Slot).Order();

    private static DollDefinition Read(DollMoxariController doll) => JsonConvert.DeserializeObject<DollDefinition>(doll.GetDefinition())!;
}

/*
 * Loads the tattoo designs, puts two avatars on a stage with different turns, and lays a row of
 * design pictures over them. Build hands the running ShowAsync to Loading. At first the designs
 * are spread over the slots in turn; a tap on a picture then runs the same WearAsync with that one
 * name.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Models;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>All places of the body that can have a tattoo, from two sides, with the designs below. One that is chosen goes to all places.</summary>
public sealed class TattoosScene : GalleryScene
{
    public override float PictureAfter => 0.5f;

    public override void Build(Canvas canvas) => Loading = ShowAsync(canvas, PlainStage.Make(0.76f, 2.47f, StyleSheet.Light.Raised));

    private static async Task ShowAsync(Canvas canvas, Node stage)
    {
        var assets = await BuiltContent.OpenAsync();
        var designs = await assets.LoadAsync<TattooTemplate>(canvas.Node, "tattoo");
        // Both enter at the same time, but the results keep the order of the calls, so people[1]
        // below is the one turned by 150 degrees.
        var people = await Task.WhenAll(
            EnterAsync(0.34f, -35, "hair-0007-braid_skin0000", "underwearBottom-0002-panties_skin0000"),
            EnterAsync(-0.34f, 150, "hair-0026-buzz_skin0000", "underwearBottom-0001-boxers_skin0000"));
        people[1].Skin!.SetSkinColor(Color.FromRgb(0xC78B63));
        await WearAsync([.. designs.Select(design => design.Name)]);
        var page = Area.Overlay(canvas.Node, StyleSheet.Light, 16);
        page.Push();
        var card = page.Card("Picker", 12, 12);
        card.Node.Get<Panel>()!.Color = StyleSheet.Light.Background;
        // A list of one name makes the index i % 1, which is 0, so the tapped design lands on
        // every slot.
        card.PictureCells("Designs", 51, 4, designs.Select(design => (design.Name, design.Icon)), name => WearAsync([name]).Forget());

        Task<UnifiedMoxariController> EnterAsync(float x, float turn, string hair, string below) =>
            AvatarStage.EnterAsync(new("Place", stage) { LocalPosition = new(x, 0, 0), LocalEuler = new(0, turn, 0) },
                "female", hair, below, "underwearTop-0003-bra_skin0000");

        Task WearAsync(string[] names) => Task.WhenAll(people.Select(async person =>
        {
            // Slots take the names in turn: with three designs, slots 0 to 4 get designs 0, 1, 2,
            // 0, 1. The list must not be empty, since its length is the divisor. The rebuild waits
            // until the new tattoos of that person are loaded and set.
            await person.Tattoos!.LoadAndSetEquippedAssetsAsync(UnifiedTattooSlot.All.Select((place, i) => ((string?)names[i % names.Length], (string?)place)));
            await person.RebuildMoxariAsync();
        }));
    }
}

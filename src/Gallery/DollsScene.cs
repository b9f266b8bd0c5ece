/*
 * Puts two dolls side by side, one Medi and one Smol, with a bar of buttons that act on whichever
 * doll CustomizationContext names as current. Build lays out the stage and gives the task of
 * ShowAsync to Loading; ShowAsync opens the content, makes the dolls one after the other and only
 * then adds the buttons. A press advances the button's own counter, applies the change to the
 * current doll and rebuilds it. The counters belong to the buttons, so both dolls share them.
 */
using Moxaris.Components.Avatars;
using Moxaris.Customization.PluroEditor;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Models;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>
/// The same doll in both sizes. Dragging turns them; the buttons exchange a part of one of them, its size, or what it does. The
/// last one goes on to the other doll.
/// </summary>
public sealed class DollsScene : GalleryScene
{
    /// <summary>
    /// Arms and legs take two slots each, so one tap changes left and right together. The names are
    /// also what the script taps.
    /// </summary>
    private static readonly (string Name, string Symbol, string[] Slots)[] parts =
    [
        ("Head", "mood", [DollsOutfitSlot.Head]), ("Torso", "apparel", [DollsOutfitSlot.Torso]),
        ("Arms", "front_hand", [DollsOutfitSlot.ArmL, DollsOutfitSlot.ArmR]), ("Legs", "steps", [DollsOutfitSlot.LegL, DollsOutfitSlot.LegR]),
    ];

    private static readonly string[] movements = ["idle", "anim-0001-wave", "anim-0002-peace",
        "anim-0003-model", "anim-0004-clap", "anim-0005-hooray", "anim-0006-groove", "anim-0007-starJump"];

    public override float PictureAfter => 0.5f;

    public override string Steps => """
        step 2
        tap Head
        tap Legs
        tap Other
        tap Torso
        tap Sizes
        tap Movement
        drag 200,500 300,500 0.3
        step 1
        """;

    public override void Build(Canvas canvas)
    {
        var place = AvatarStage.Build(canvas, 0.27f, 1.7f, tilt: 8);
        Loading = ShowAsync(canvas, place);
    }

    private static async Task ShowAsync(Canvas canvas, Node place)
    {
        var assets = await BuiltContent.OpenAsync();
        var dolls = new List<DollMoxariController>();
        foreach (var (size, x) in new[] { (DollsBodyVariation.Medi, -0.185f), (DollsBodyVariation.Smol, 0.175f) })
        {
            var spot = new Node(size, place) { LocalPosition = new(x, 0, 0) };
            var doll = await AvatarsFactory.CreateDollsMoxariAsync(null, spot) ?? throw new InvalidOperationException("The content is missing.");
            await doll.BodyVariation!.SetBodyVariationAsync(size);
            await doll.RebuildMoxariAsync();
            dolls.Add(doll);
        }
        var bar = AvatarStage.Choices(canvas, StyleSheet.Light);
        string[] wearables = [.. AssetCatalogs.Find(MoxariSpecies.Dolls, typeof(AssetContainer))
            .Select(wearable => wearable.PrimaryKey).Order(StringComparer.Ordinal)];
        foreach (var (name, symbol, slots) in parts)
        {
            var at = 0;
            // One list of ids for each slot; an id belongs to a slot when the slot's name stands
            // between underscores in it. The ordinal order above makes a tap pick the same
            // wearable in every run.
            string[][] kinds = [.. slots.Select(slot => wearables.Where(id => id.Contains($"_{slot}_", StringComparison.Ordinal)).ToArray())];
            Button(name, symbol, async doll =>
            {
                // The counter is already advanced here: with three ids, the taps put on index 1,
                // 2, 0. Each slot needs at least one id, as a remainder by zero throws.
                foreach (var kind in kinds) await doll.Outfit!.LoadAndEquipAssetAsync(kind[at % kind.Length]);
            }, () => at++);
        }
        // Takes the first size that is not the current one, so with two sizes it goes back and
        // forth.
        Button("Sizes", "open_in_full", doll =>
            doll.BodyVariation!.SetBodyVariationAsync(DollsBodyVariation.All.First(size => size != doll.BodyVariation.CurrentVariation)));
        var movement = 0;
        // The first tap plays index 1, the wave; the eighth gives 8 % 8 = 0 and returns to idle.
        Button("Movement", "emoji_people", doll => doll.Moxari.StrikeAsync(assets, movements[movement % movements.Length]), () => movement++);
        CustomizationContext.SetCustomizableDoll(dolls[0]);
        bar.IconButton("Other", "switch_account").Clicked
            .Add(() => CustomizationContext.SetCustomizableDoll(dolls.Find(doll => doll != CustomizationContext.CurrentCustomizableDoll)));

        void Button(string name, string symbol, Func<DollMoxariController, Task> change, Action? next = null) => bar.IconButton(name, symbol).Clicked.Add(() =>
        {
            next?.Invoke();
            // The doll is read once, at the press, so pressing Other while a change still loads
            // does not send the rebuild to the wrong doll.
            ChangeAsync(CustomizationContext.CurrentCustomizableDoll!).Forget();

            async Task ChangeAsync(DollMoxariController doll)
            {
                await change(doll);
                await doll.RebuildMoxariAsync();
            }
        });
    }
}

/*
 * Dresses a person's face in make-up and offers the designs in a picker, one grid per category.
 * ShowAsync loads designs and colours, brings in the person, puts on the starting designs and only
 * then builds the picker. A tap on a picture goes to WearAsync, which equips the design with a
 * colour and rebuilds the person; a tap on a symbol goes to Open, which switches the visible grid.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.MakeupPresets;
using Moxaris.Models;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>Make-up on a face, with all designs of a kind below. Dragging turns the person.</summary>
public sealed class MakeupScene : GalleryScene
{
    /// <summary>
    /// Ties each category to its button symbol and to the design worn at the start. The order here
    /// is the order of the buttons, and the first category is the one open at first.
    /// </summary>
    private static readonly (MakeupPresetCategory Category, string Symbol, string Worn)[] kinds =
    [
        (MakeupPresetCategory.Eyeshadow, "visibility", "eyeMakeup-0005-sunset"), (MakeupPresetCategory.Lipstick, "lips", "lipstick-0001-classic"),
        (MakeupPresetCategory.Blush, "blur_on", "blush-0002-lifted"), (MakeupPresetCategory.Freckles, "grain", "freckles-0001-sprinkle"),
        (MakeupPresetCategory.FaceGems, "diamond", "faceGems-0003-corner"), (MakeupPresetCategory.Stickers, "sticker", ""),
    ];

    public override float PictureAfter => 0.5f;

    public override void Build(Canvas canvas) => Loading = ShowAsync(canvas, AvatarStage.Build(canvas, 1.49f, 0.72f));

    private static async Task ShowAsync(Canvas canvas, Node place)
    {
        var assets = await BuiltContent.OpenAsync();
        var designs = new List<MakeupTemplate>();
        foreach (var kind in MakeupKind.All) designs.AddRange(await assets.LoadAsync<MakeupTemplate>(canvas.Node, kind.Name));
        var colors = await assets.LoadAsync<MaterialDataMakeupColor>(canvas.Node, "makeupColorPreset");
        var person = await AvatarStage.EnterAsync(place, "female", "hair-0007-braid_skin0000", "shirt-0001-tee_skin0000");
        // The starting designs load side by side, each into the slot of its own category, and the
        // picker waits for all of them.
        await Task.WhenAll(kinds.Select(kind => WearAsync(kind.Worn)));

        var page = Area.Overlay(canvas.Node, StyleSheet.Light, 16);
        page.Push();
        var card = page.Card("Picker", 12, 12);
        card.Node.Get<Panel>()!.Color = StyleSheet.Light.Background;
        var bar = card.Row("Kinds", 4, alignment: ChildAlignment.MiddleCenter).Sized(-1, StyleSheet.Touch);
        foreach (var (category, symbol, _) in kinds)
        {
            // The node name must match the one that Open searches for, because Open takes the
            // result as present.
            card.PictureCells(category + "Designs", 51, 0, designs.Where(design => design.Category == category).Select(design => (design.Name, design.Icon)),
                name => WearAsync(name).Forget());
            bar.IconButton(category.ToString(), symbol).Clicked.Add(() => Open(category));
        }
        Open(kinds[0].Category);

        void Open(MakeupPresetCategory chosen)
        {
            // The categories in kinds are distinct, so exactly one grid stays active.
            foreach (var (category, _, _) in kinds) card.Node.Find(category + "Designs")!.IsActive = category == chosen;
        }

        // In the place of what the face has of that kind.
        async Task WearAsync(string name)
        {
            // A name that no loaded design has leaves the face as it is.
            if (designs.FirstOrDefault(design => design.Name == name) is not { } design) return;
            var slot = design.Category.ToString();
            // Design and colour share the category's name as their slot. The first colour of that
            // category is taken; if there is none, null is passed as its name.
            await Task.WhenAll(person.Makeup!.LoadAndEquipAssetAsync(name, slot),
                person.MakeupColors!.LoadAndEquipAssetAsync(colors.FirstOrDefault(color => color.MakeupPresetCategory == design.Category)?.Name, slot));
            // Waits for both loads, so that one rebuild covers design and colour.
            await person.RebuildMoxariAsync();
        }
    }
}

/*
 * Dresses a person on a stage and shows under it a card of colour swatches, one grid for each
 * kind, with chips to change between the grids. ShowAsync first brings in the person with make-up
 * on, then fills all grids, and only then lets the chips work. Open shows one grid and hides the
 * others. A press on a swatch goes to WearAsync, which picks the way to put the colour on by the
 * type and category of its data and then rebuilds the person.
 */
using Moxaris.ColorPresetManager;
using Moxaris.Components.Avatars;
using Moxaris.Components.DI;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.MakeupPresets;
using Moxaris.Models;
using Moxaris.Refs;
using Moxaris.UI;
using Moxaris.UI.Widgets;
using Moxaris.UiDataProviders.ColorPresets;

namespace Moxaris.Gallery;

/// <summary>All ready-made colours of a person, kind by kind. A press puts one on: its swatch should look like it.</summary>
public sealed class ReadyColorsScene : GalleryScene
{
    private const float Dot = 45;

    /// <summary>
    /// The name is the label of the chip, its toggle name and, with "Colors" after it, the name of
    /// the grid, so it has to be unique. The first entry is the one open at the start. Skin puts
    /// two categories into one grid.
    /// </summary>
    private static readonly (string Name, ColorPresetCategory[] Categories)[] kinds =
    [
        ("Hair", [ColorPresetCategory.HairColor]), ("Eyes", [ColorPresetCategory.EyeColor]), ("Brows", [ColorPresetCategory.EyeBrowColor]),
        ("Beard", [ColorPresetCategory.FacialHairColor]), ("Skin", [ColorPresetCategory.SkinColor, ColorPresetCategory.SkinColorIcon]),
        ("Make-up", [ColorPresetCategory.MakeupColor]),
    ];

    /// <summary>
    /// Only the categories that reach the last branch of WearAsync need a slot here. A new one in
    /// kinds that gets there without an entry would make the lookup throw.
    /// </summary>
    private static readonly Dictionary<ColorPresetCategory, string> slots = new()
    {
        [ColorPresetCategory.HairColor] = UnifiedMaterialSlot.Hair, [ColorPresetCategory.EyeColor] = UnifiedMaterialSlot.Eyes,
        [ColorPresetCategory.EyeBrowColor] = UnifiedMaterialSlot.Eyebrows, [ColorPresetCategory.FacialHairColor] = UnifiedMaterialSlot.FacialHair,
    };

    public override float PictureAfter => 0.5f;

    public override string Steps => """
        tap HairMaterialData_NewRose
        tap Kinds/Eyes
        tap EyeMaterialData_NewBrown
        """;

    public override void Build(Canvas canvas) => Loading = ShowAsync(canvas, AvatarStage.Build(canvas, 1.43f, 0.8f));

    private static async Task ShowAsync(Canvas canvas, Node place)
    {
        await BuiltContent.OpenItemsAsync();
        var person = await AvatarStage.EnterAsync(place, "male", "hair-0002-waves_skin0000", "facialHair-0002-fullBeard_skin0000", "shirt-0001-tee_skin0000");
        // The slot comes from the start of the design's id: "blush-0001-apples" goes to the first
        // kind whose name it begins with, upper and lower case being told apart. First throws if
        // no kind fits, so a design added here needs a matching kind.
        foreach (var design in (string[])["lipstick-0001-classic", "blush-0001-apples", "eyeMakeup-0001-veil", "freckles-0001-sprinkle", "faceGems-0001-tears"])
            await person.Makeup!.LoadAndEquipAssetAsync(design, MakeupKind.All.First(kind => design.StartsWith(kind.Name, StringComparison.Ordinal)).Slot);

        var page = Area.Overlay(canvas.Node, StyleSheet.Light, 16);
        page.Push();
        var card = page.Card("Picker", 12, 12);
        card.Node.Get<Panel>()!.Color = StyleSheet.Light.Background;
        var chips = card.ChipRow("Kinds", kinds.Select(kind => new ToggleConfig { ToggleName = kind.Name, Label = kind.Name }), hasIcons: false);
        var colors = ServiceManager.Make<AddressableColorPresetFromCmsProvider>();
        canvas.Node.Borrow(CreateRef.FromDisposable(colors));
        foreach (var (name, categories) in kinds)
        {
            var grid = card.Grid(name + "Colors", Dot, Dot);
            foreach (var category in categories)
                foreach (var color in await colors.LoadContainersAsync(category)) Add(grid, category, color);
        }
        // Hooked up after the loop, because Open looks for the grid of every kind and would fail
        // on one that is not made yet.
        chips.OnButtonClicked.Add(chip => Open(chip.ToggleName));
        Open(kinds[0].Name);

        void Open(string chosen)
        {
            // For "Eyes" the grid EyesColors becomes active and all others, HairColors among them,
            // inactive.
            foreach (var (name, _) in kinds) card.Node.Find(name + "Colors")!.IsActive = name == chosen;
        }

        void Add(Area grid, ColorPresetCategory category, MaterialDataContainer color)
        {
            // The item supplies the material of the swatch, so the grid's node borrows it rather
            // than this method disposing of it.
            var item = CreateRef.FromDisposable(ColorPresetUiData.Factory(category)(color.Name, color.Name, false, CreateRef.FromAny(color)));
            grid.Node.Borrow(item);
            var swatch = grid.Free(color.Name).Node.Add<Image>(set => set.Material = item.Item!.GetMaterial());
            swatch.Node.Add<Button>().Clicked.Add(() => WearAsync(category, color).Forget());
        }

        async Task WearAsync(ColorPresetCategory category, MaterialDataContainer color)
        {
            // The type of the data is asked before the category. Make-up names its own slot, and
            // an icon colour carries the colour itself, so nothing is loaded by name. SkinColor
            // must be caught before the last branch, since slots has no entry for it.
            if (color is MaterialDataMakeupColor makeup) await person.MakeupColors!.LoadAndEquipAssetAsync(color.Name, makeup.MakeupPresetCategory.ToString());
            else if (color is MaterialDataIconColor skin) person.Skin!.SetSkinColor(skin.IconColor);
            else if (category == ColorPresetCategory.SkinColor) await person.Skin!.LoadAndSetSkinColorAsync(color.Name);
            else await person.Materials!.LoadAndEquipAssetAsync(color.Name, slots[category]);
            // The rebuild waits until the branch above is through, so that it starts from the new
            // colour.
            await person.RebuildMoxariAsync();
        }
    }
}

/*
 * Visits the designer as a hasty, offline or wavering person would, and compares three things: the
 * design's data, the cells marked in the lists, and the live cloth on the avatar. Most tests go
 * from the gallery or Begin to a step with GoToStyle and ShowPage, then press cells with Choose or
 * TapManyCells. Lists and pictures load late, so presses are followed by steps or by waiting for a
 * state. The last test leaves at random moments and also watches that live handles don't pile up.
 */
using Moxaris.App.Tests.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.Components.Avatars.Context;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Graphics;
using Moxaris.UI.Scroller;
using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Editor;

public sealed class DesignerVisitTests : DesignerTest
{
    [Fact]
    public void Of_many_quick_picks_the_last_one_is_worn_marked_and_designed()
    {
        Until(() => Press("CreateNew"));
        Pick("shirt-0001");
        Until(() => Cells().Length == 8);
        var last = Cells()[0];
        for (var i = 0; i < 20; i++)
        {
            // 3 and 8 share no divisor, so the presses go round all eight cells: 0, 3, 6, 1, 4, 7,
            // 2, 5. The twentieth has i = 19, and 57 % 8 ends on cell 1. Between presses there are
            // 0, 1 or 2 steps, so that a pick overtakes the one before.
            last = Cells()[i * 3 % 8];
            last._button.onClick.Invoke();
            Step(i % 3);
        }
        Until(() => Gallery!.AcceptButton.Interactable);
        Assert.Equal((last.Node.Name, last.Index), (Design.Wearable!.TemplateId, Gallery!._galleryItemPicker.GetCurrentSelectedIndex()));
        // A template that loaded late would be worn beside the last one.
        Assert.Equal([last.Node.Name], Outfit().Where(id => id.EndsWith("_template", StringComparison.Ordinal)));
        Assert.Equal([last.Index], Cells().Where(cell => cell._selectedView.IsActive).Select(cell => cell.Index));
        GoToStyle("shirt-0001");
        ShowPage(StyleCustomizationView.CustomizationOption.Color);
        var color = TapManyCells();
        Assert.Equal((color, color), (Design.GetCurrentStyle()!.Color.ToHex(), Cloth!.GetColor("_Area1Color").ToHex()));
        ShowPage(StyleCustomizationView.CustomizationOption.Pattern);
        var pattern = TapManyCells();
        // The design knows the pattern at once, but its texture reaches the cloth later.
        Until(() => Cloth!.GetTexture("_Area1PatternTexture")?.Name == pattern);
        Assert.Equal(pattern, Design.GetCurrentPattern()!.TextureId);
        // As some kept styles are.
        Design.GetCurrentStyle()!.Pattern = null;
        // The pattern was removed behind the view's back, so it has to be told to read the style
        // again. Then the color's cell is the one that is marked.
        Editor.Customizer.Node.GetBelow<StyleCustomizationView>()!.RefreshData();
        Step(60);
        Assert.Equal([color], Editor.Cells.Where(cell => cell._selectedView.IsActive).Select(cell => cell.Node.Name));
        Assert.Equal([], Problems);

        // Sorted by index, because the order of cells in the tree need not be the order in the
        // list.
        UgcTemplateItemPickerCellView[] Cells() =>
            [.. Gallery!.Node.GetAllBelow<UgcTemplateItemPickerCellView>().Where(cell => cell._initializedView.IsActive).OrderBy(cell => cell.Index)];
    }

    [Fact]
    public void Whoever_loses_the_network_goes_on_designing_with_everything()
    {
        Until(() => Press("CreateNew"));
        // Has to be finished before the network is cut off, since nothing can be fetched from then
        // on.
        Run(ServiceManager.Need<DesignSupplies>().GatherAsync());
        using var web = Interference.CutOff(_ => true);
        Pick("jacket-0001");
        Until(() => Gallery!.AcceptButton.Interactable);
        Accept();
        Until(() => Editor.Place == "Dice");
        // A jacket opens at the dice; this goes on to its pieces.
        Editor.Customizer.GoToEditItemNode();
        Choose("jacket-0001_s01e02");
        Until(() => Cloth != null);
        GoToStyle("jacket-0001_s01e02");
        ShowPage(StyleCustomizationView.CustomizationOption.Pattern);
        Choose("pattern-0001-daisies");
        Until(() => Cloth!.GetTexture("_Area1PatternTexture")?.Name == "pattern-0001-daisies");
        // GoToStyle chose denim, and its texture must be on the cloth as well, next to the
        // pattern.
        Assert.Equal("surface-0003-denim", Cloth!.GetTexture("_Area1Material")?.Name);
    }

    [Fact]
    public void Whoever_cant_have_another_garment_can_still_take_the_one_before()
    {
        // Cuts off the jacket's pieces but not the shirt, so the second pick can't be worn and
        // accepting has to take the first.
        using var web = Interference.CutOff(request => request.RequestUri!.AbsolutePath.Contains("jacket-0001_s", StringComparison.Ordinal));
        Until(() => Press("CreateNew"));
        Pick("shirt-0001");
        Until(() => Gallery!.AcceptButton.Interactable);
        Pick("jacket-0001");
        Until(() => Gallery!.AcceptButton.Interactable);
        Accept();
        Until(() => Editor.Bar.Contains("Area 1", StringComparison.Ordinal));
        Assert.StartsWith("shirt-0001", Design.Wearable!.TemplateId, StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("hat-0003-headscarf_skin0000", false)]
    [InlineData("hat-0001-cap_skin0000", true)]
    public void Whoever_designs_a_shirt_sees_all_of_it(string hat, bool stays)
    {
        // Put on before the design begins. The scarf has to give way to the shirt, the cap stays.
        Run(Avatar.Outfit!.LoadAndSetEquippedAssetsAsync([hat]));
        Begin("shirt-0001");
        Run(Avatar.RebuildMoxariAsync());
        // Looks at what the avatar was built from, not at the ids in the outfit.
        Assert.Equal(stays, Avatar.Moxari.OutfitAssets.Any(piece => piece.Id == hat));
    }

    [Fact]
    public void What_comes_late_to_the_avatar_leaves_the_design_alone()
    {
        Begin("shirt-0001");
        // Refreshes the avatar while the design is worn. A color tapped afterwards must still
        // reach the cloth that is shown.
        Run(Avatar.RefreshAsync());
        GoToStyle("shirt-0001");
        ShowPage(StyleCustomizationView.CustomizationOption.Color);
        Assert.Equal(TapManyCells(), Cloth!.GetColor("_Area1Color").ToHex());
    }

    [Fact]
    public void Surprises_can_be_undone_again_by_whoever_comes_back_from_editing_by_hand()
    {
        Begin("jacket-0001");
        var moments = new List<Wearable> { Design.Wearable!.DeepCopy() };
        // The copy is added after each throw, so moments holds the start and the states after
        // throws 1, 2 and 3. Undoing three times has to pass 2, 1 and 0.
        for (var i = 0; i < 3; i++, moments.Add(Design.Wearable!.DeepCopy())) Run(Editor.Customizer.DoAsync(new UgcEditingRandomizeCommand(Design)));
        Editor.Customizer.GoToEditItemNode();
        Until(() => Editor.Place == "Pieces");
        // Editing by hand begins with a history of its own; that of the dice must be back after
        // returning.
        Assert.Equal((false, false), Editor.History);
        Editor.Customizer.GoBack(1);
        Until(() => Editor.Place == "Dice");
        for (var i = 2; i >= 0; i--)
        {
            Editor.Press(bar => bar._undoButton);
            Step(5);
            Assert.True(moments[i].IsEquivalentTo(Design.Wearable));
        }
        Assert.Equal((false, true), Editor.History);
    }

    [Fact]
    public void A_design_begins_with_its_areas_whatever_was_chosen_for_the_last_one()
    {
        Begin("shirt-0001");
        // The last button is Place Image. Choosing a decal there sets the image in the shared
        // context, which outlives the design unless it is cleared.
        Editor.Buttons[^1].onClick.Invoke();
        Choose("decal-0002-palms");
        Run(Editor.Customizer.StopCustomization());
        Open();
        Begin("shirt-0001");
        Assert.Equal("[Area 1] Area 2 Area 3 Place Image", Editor.Bar);
        Assert.Null(CustomizationContext.CurrentSelectedImagePlacementAssetId);
    }

    [Fact]
    public void A_new_design_is_made_of_the_surface_that_is_marked_and_one_press_leads_to_the_colors_also_from_cloth_without_any()
    {
        Begin("shirt-0001");
        Until(() => Marked().Length > 0);
        // Distinct leaves one id when all areas have the same surface, and that has to be the
        // marked one.
        Assert.Equal(Marked(), Design.Wearable!.Splits![0].Regions!.Select(region => region.Style!.SurfaceTextureId).Distinct());
        // As the dice, and older designs, leave it.
        var first = Marked()[0]!;
        Design.GetCurrentStyle()!.SurfaceTextureId = null;
        Editor.Buttons[0].onClick.Invoke();
        Choose(first);
        Until(() => Editor.Place == "Style");
        // The pressed surface was marked although the style names none, so the press leads on and
        // writes nothing into the design.
        Assert.Null(Design.GetCurrentStyle()!.SurfaceTextureId);

        string?[] Marked() => [.. Editor.Cells.Where(cell => cell._selectedView.IsActive).Select(cell => cell.Node.Name)];
    }

    [Fact]
    public void A_color_that_is_typed_anew_is_no_step_to_undo()
    {
        Begin("shirt-0001");
        GoToStyle("shirt-0001");
        ShowPage(StyleCustomizationView.CustomizationOption.Color);
        var style = (IColorPickerController)Editor.Customizer.CurrentNode!.Config!.CustomizationController!;
        Run(style.OnColorSelectedAsync(Color.FromRgb(0xFF8800)));
        Editor.Press(bar => bar._undoButton);
        Step(10);
        var before = Editor.History;
        Run(style.OnColorSelectedAsync(Design.GetCurrentStyle()!.Color));
        // A new step would have dropped what can be redone. That there was something to redo is
        // checked too, or equal histories would prove little.
        Assert.Equal((before, true), (Editor.History, before.Redo));
    }

    [Fact]
    public void Whoever_has_kept_no_style_yet_reads_all_that_the_low_sheet_says()
    {
        Run(ServiceManager.Need<IDataRepository<Style>>().DeleteAllAsync());
        Begin("shirt-0001");
        var gallery = OpenStyles();
        var notice = gallery._galleryItemPicker._notice!;
        // While the sheet still moves, the places measured below would not be the final ones.
        Until(() => notice._message.Node.IsActiveInHierarchy && !gallery._galleryItemPicker.IsTransitioning);
        Step(2);
        AssertHolds();
        notice.ShowFailure(() => { });
        Step(2);
        AssertHolds();

        // Measures the parts in the notice's own coordinates: no lower edge may lie below its
        // bottom, no upper edge above its top. It is called for the first message and again for
        // the failure.
        void AssertHolds()
        {
            var room = notice.Node.Rect!;
            Assert.All(notice._standIn!.Node.GetAllBelow<Graphic>(), part =>
            {
                var place = part.Rect.TransformBoundsTo(room);
                Assert.InRange(place.Min.Y, room.Rect.Min.Y, place.Max.Y);
                Assert.InRange(place.Max.Y, place.Min.Y, room.Rect.Max.Y);
            });
        }
    }

    [Fact]
    public void A_kept_style_that_is_deleted_while_it_is_tried_leaves_the_design_as_it_was()
    {
        var styles = ServiceManager.Need<IDataRepository<Style>>();
        Run(styles.DeleteAllAsync());
        Run(styles.CreateAsync(new() { Color = Color.FromRgb(0xFF8800) }));
        Begin("shirt-0001");
        var before = Design.GetCurrentStyle()!.Id;
        var gallery = OpenStyles();
        // Opening the gallery tries on the one kept style. The test has to wait for that, or there
        // would be nothing to take back.
        Until(() => Design.GetCurrentStyle()!.Id != before);
        gallery._deleteButton.onClick.Invoke();
        gallery.deleteConfirmationPopup.OkButton!.onClick.Invoke();
        Until(() => !gallery._deleteButton.Interactable);
        gallery._submitButton.onClick.Invoke();
        Assert.Equal(before, Design.GetCurrentStyle()!.Id);
    }

    [Fact]
    public void A_deleted_pattern_leaves_only_the_area_that_is_open_and_comes_back_by_undoing()
    {
        var own = Run(ServiceManager.Need<ICustomPatternService>().CreateOrUpdateCustomPatternAsync(new Texture(2, 2), new(), null))!;
        Begin("shirt-0001");
        // Area 0 comes last, so that it is the open one when the pattern is deleted.
        foreach (var area in (int[])[1, 0])
        {
            Design.CurrentRegionIndex = area;
            Run(Editor.Customizer.DoAsync(new UgcEditingStyleCommand(Design, new Pattern { TextureId = own }, previousPattern: null)));
        }
        Editor.Customizer.GoToEditItemNode();
        Until(() => Editor.Place == "Style");
        Choose(own);
        var menu = Editor.Customizer.Node.GetAllBelow<PopupMenu>(includeInactive: true).Single(menu => menu._menuItems.Exists(item => item.Title == "Delete"));
        Until(() => menu.Node.IsActiveInHierarchy);
        menu.Node.GetAllBelow<PopupMenuItem>().Single(item => item.Title == "Delete").Get<Button>()!.Clicked.Invoke();
        MultiOptionButton? delete = null;
        Until(() => (delete = Editor.Customizer.Node.GetAllBelow<MultiOptionButton>().FirstOrDefault(option => option.text.Content == "Delete")) != null);
        delete!.button.Clicked.Invoke();
        Until(() => Patterns().First != own);
        // The open area has lost the pattern, while the other keeps its id.
        Assert.Equal(("", own), Patterns());
        Editor.Press(bar => bar._undoButton);
        Until(() => Patterns().First == own);
        Until(() => Editor.Cells.Any(cell => cell.Node.Name == own && cell._selectedView.IsActive));

        static (string? First, string? Second) Patterns() => (PatternOf(0), PatternOf(1));

        static string? PatternOf(int area) => Design.GetCurrentSplit()!.Regions![area].Style!.Pattern!.TextureId;
    }

    [Fact]
    public void Whoever_leaves_at_any_moment_stands_there_as_before()
    {
        var random = new Random(26);
        // Live handles by type after the last whole visit, the upper limit for the end. It is
        // filled in visits 14 and 15, so ROUNDS must be at least 15.
        Dictionary<Type, int>? held = null;
        for (var visit = 0; visit < Rounds; visit++)
        {
            // Once with each garment, the steps are seen with all of their pictures. What they keep for the next time is there from then on.
            var isWhole = visit is 14 or 15;
            // How far the visit gets: 0 opens the gallery, 1 also picks, 2 also accepts, 3 also
            // presses exit. Whole visits go all the way, 14 with the jacket and 15 with the shirt.
            var way = isWhole ? 3 : random.Next(4);
            Run(Until(() => Press("CreateNew")));
            Stay(40);
            if (way > 0) Pick((isWhole ? visit - 14 : random.Next(3)) == 0 ? "jacket-0001" : "shirt-0001");
            Stay(40);
            if (way > 1) Accept();
            Stay(40);
            if (way == 3) Editor.Press(bar => bar._exitButton);
            Stay(20);
            Run(Editor.Customizer.StopCustomization());
            Assert.Equal(FirstOutfit, Outfit());
            Assert.Null(Design.Wearable);
            Open();
            if (!isWhole) continue;
            // Loads the supplies before counting, so that what a later visit would load for the
            // first time is not taken for something left behind.
            Run(ServiceManager.Need<DesignSupplies>().GatherAsync());
            Settle();
            held = LiveHandles.ByType.ToDictionary();

            void Stay(int most)
            {
                if (isWhole) Settle();
                else Step(random.Next(most));
            }
        }
        Assert.Equal(FirstCloset, Closet());
        // Waits instead of checking once, as handles may be let go some time after the designer is
        // closed.
        Run(Until(() => held!.All(kind => LiveHandles.ByType.GetValueOrDefault(kind.Key) <= kind.Value)));
        Assert.Equal([], Problems);

        static Task Until(Func<bool> condition) => Waits.Until(condition);

        // Until no more pictures come, also from a busy machine.
        static void Settle()
        {
            // Ends when a second of real time leaves the total unchanged. Totals of 40, 52 and 52
            // take two rounds; the -1 makes sure of at least one.
            for (var before = -1; before != LiveHandles.ByType.Values.Sum(); Run(Waits.RealSeconds(1))) before = LiveHandles.ByType.Values.Sum();
        }
    }

    /// <summary>The live cloth of the first piece, once it is worn.</summary>
    private Material? Cloth => Avatar.Moxari.Renderer!.SharedMaterials.FirstOrDefault(material => material!.Name == Design.Wearable!.Splits![0].ElementId);

    private StylesGallery OpenStyles()
    {
        Editor.Customizer.Node.GetAllBelow<MoxarisButton>().First(button => button.Node.Name == "RegionOptions").onClick.Invoke();
        Editor.Customizer.Node.GetAllBelow<MultiOptionButton>().First(option => option.text.Content == "Apply Saved Style").button.Clicked.Invoke();
        return Editor.Customizer.Node.GetBelow<StylesGallery>()!;
    }

    /// <summary>
    /// Waits for the cell to be loaded, since pressing it earlier would find nothing.
    /// </summary>
    private void Choose(string cell)
    {
        Until(() => Editor.Cells.Any(shown => shown._initializedView.IsActive && shown.Node.Name == cell));
        Editor.Cells.First(shown => shown.Node.Name == cell)._button.onClick.Invoke();
        Step(10);
    }

    /// <summary>From the step in which the piece is chosen, or from the gallery.</summary>
    private void GoToStyle(string piece)
    {
        if (Editor.Place == "Pieces") Choose(piece);
        else Accept();
        Until(() => Editor.Place == "Areas");
        // The first press picks denim; the second, on the marked surface, leads on to the style.
        Choose("surface-0003-denim");
        Choose("surface-0003-denim");
        Until(() => Editor.Place == "Style");
    }

    private void ShowPage(StyleCustomizationView.CustomizationOption page)
    {
        // The page's number in the enum is used as the option's index, so both must keep the same
        // order.
        Editor.Customizer.Node.GetBelow<ToggleWithAnimation>()!.SelectOption((int)page, notifyOptionSelected: true, animatedTransition: false);
        Step(30);
    }

    /// <returns>The last one, which is marked.</returns>
    private string TapManyCells()
    {
        // More than four, because the cell with index 0 is left out below and four others are
        // needed.
        Until(() => Editor.Cells.Count(cell => cell._initializedView.IsActive) > 4);
        var names = Editor.Cells.Where(cell => cell is { Index: > 0, _initializedView.IsActive: true }).Take(4).Select(cell => cell.Node.Name).ToArray();
        var last = "";
        for (var i = 0; i < 20; i++)
        {
            // With four names the order is 0, 3, 2, 1, and the last press, 57 % 4, is names[1].
            // The cell is looked up by name each time, as the list may have moved its cells since.
            last = names[i * 3 % names.Length];
            Editor.Cells.First(cell => cell.Node.Name == last)._button.onClick.Invoke();
            Step(i % 3);
        }
        Step(60);
        Assert.Equal([last], Editor.Cells.Where(cell => cell._selectedView.IsActive).Select(cell => cell.Node.Name));
        return last;
    }
}

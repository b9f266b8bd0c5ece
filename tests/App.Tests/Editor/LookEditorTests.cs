/*
 * Drives the avatar editor through its own lists, buttons and sliders and compares the avatar's
 * description before and after. The constructor makes an avatar, hands it to the shared
 * customization context, starts the editor on the graph and gathers the graph's end pages, and the
 * tests work on that common state. A typical test opens a page, clicks a cell that is not
 * selected, waits until no cell shows its processing badge, and then looks at the avatar, the
 * selection and the history. Opening must come before clicking, because the helpers look for their
 * cells in the list that is shown at that moment. Some tests hold back or break the fetching of
 * files, or answer web requests themselves, to catch the editor between a pick and its arrival.
 */
using System.Net;
using System.Numerics;
using Moxaris.Api.Web;
using Moxaris.App.Tests.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Input;
using Moxaris.Looks.Customization.Commands;
using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Editor;

/// <summary>The main person of the seed changes an avatar in the whole editor, with all services that the app starts.</summary>
public sealed class LookEditorTests : WholeAppTest
{
    private readonly EditorOnScreen editor;
    private readonly UnifiedMoxariController avatar;
    private readonly NavigationGraph graph;
    /// <summary>
    /// These are the nodes without children, in the order of the graph read depth first, so a
    /// search by name with First takes the earliest page of that name.
    /// </summary>
    private readonly INavigationNode[] pages;

    public LookEditorTests()
    {
        avatar = Run(AvatarsFactory.CreateUnifiedMoxariAsync(People.All[1].SerializeDefinition()))!;
        // The avatar goes into the shared context before the editor and its graph are made, so
        // that both begin with an avatar to work on.
        CustomizationContext.SetCustomizableAvatar(avatar, null);
        editor = new();
        graph = LookEditor.MakeAvatarGraph();
        pages = [.. Pages(graph.GetRootNode()!)];
        Run(editor.Customizer.StartCustomization(graph));
        Step(30);
    }

    // What an open editor holds would be found in the middle of another test.
    public override void Dispose()
    {
        // Stopping still needs the app, through Run, so it comes before the base class is
        // disposed.
        Run(editor.Customizer.StopCustomization());
        base.Dispose();
    }

    private ScrollingItemPicker Picker => editor.Picker;

    private ScrollingItemPicker Colors => editor.Customizer.View.SecondaryItemPicker;

    /// <summary>
    /// Leaving the mixing page takes time, so two things must hold: the mixer is gone, and the
    /// colour list has a source whose items are counted. Only then can a test rely on the cells and
    /// the selected index of that list.
    /// </summary>
    private bool AreColorsShown => !Mixer.IsAlive() && Colors is { Source: not null, IsInitializingCount: false };

    /// <summary>
    /// Inactive nodes are searched too, because the mixer still exists for a moment after its
    /// picture was switched off. Whoever needs a visible mixer must also ask for Node.IsActive.
    /// </summary>
    private CustomizeColorView? Mixer => editor.Customizer.Node.GetBelow<CustomizeColorView>(includeInactive: true);

    [Fact]
    public void Every_step_shows_what_is_worn_and_each_pick_can_be_undone_and_done_again()
    {
        var before = Describe();
        var picks = 0;
        // Pages with a slider are left out, as PickAnother needs cells to click.
        foreach (var page in pages.Where(page => !IsMeasure(page)))
        {
            Open(page);
            PickAnother();
            picks++;
            // From the second page on there is already something to undo, so it is then the
            // missing badge that tells that the pick has come.
            Until(() => editor.Customizer.HasUndo() && !IsBusy());
            Assert.True(Picker.GetCurrentSelectedIndex() >= 0, $"{editor.Way} shows nothing as worn.");
        }
        var after = Describe();
        // Undo runs exactly as often as something was picked. That nothing is left to undo
        // afterwards shows that a pick made one entry in the history, not several.
        for (var i = 0; i < picks; i++) Run(Undo());
        Assert.Equal(before, Describe());
        Assert.False(editor.Customizer.HasUndo());
        for (var i = 0; i < picks; i++) Run(Redo());
        Assert.Equal(after, Describe());
        Assert.Equal([], Problems);
    }

    [Theory]
    [InlineData("Shirts")]
    [InlineData("Dresses")]
    [InlineData("Faces")]
    [InlineData("Freckles")]
    [InlineData("Skin")]
    public void Of_many_quick_picks_the_last_one_counts_also_when_people_go_on_at_once(string name)
    {
        var before = Describe();
        var page = pages.First(page => page.Config!.BreadcrumbName == name);
        Open(page);
        // The index worn at first is kept, so that the loop can make sure to end on another one.
        var (worn, last) = (Picker.GetCurrentSelectedIndex(), -1);
        // The last one must not happen to be what was worn before.
        for (var i = 0; i < 20 || last == worn; i++)
        {
            last = PickAnother();
            // The pauses go 0, 1, 2, 0, 1, 2 and so on, so some picks follow without any step
            // between them and others while the earlier one may be on its way. If cell 0 is worn,
            // cells come in order and the selection follows at once, the picks alternate 1, 0, 1,
            // 0; the twentieth would be 0 again, so a twenty-first is made.
            Step(i % 3);
        }
        Until(() => !IsBusy());
        Assert.Equal(last, Picker.GetCurrentSelectedIndex());
        Assert.NotEqual(before, Describe());

        // People go on once to the first other page and once to a page with a slider, straight
        // after a pick. GoToNodeAsync is called directly, because Open would also wait for a cell
        // to appear there.
        foreach (var next in new[] { pages.First(other => other != page), pages.First(IsMeasure) })
        {
            last = PickAnother();
            Run(editor.Customizer.GoToNodeAsync(next, isGoingBack: false));
            // The pick goes on after its page was left. It is awaited here, so that the reopened
            // page is compared with the finished result.
            Run(CustomizationContext.Picks.Earlier);
            Open(page);
            Assert.Equal(last, Picker.GetCurrentSelectedIndex());
        }
        // Some picks are so quick that they were done before the next one.
        while (editor.Customizer.HasUndo()) Run(Undo());
        Assert.Equal(before, Describe());
        Assert.Equal([], Problems);
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void Whoever_saves_or_leaves_at_once_after_a_pick_has_it_by_then(bool isSaved)
    {
        Open(pages.First(page => page.Config!.BreadcrumbName == "Hairstyle"));
        var (before, last) = (Describe(), (string?)null);
        // The description is taken inside the event, thus at the very moment in which the app is
        // told to save or leave. Taking it later would also accept a pick that came only after the
        // event.
        editor.Customizer.SaveRequested += () => last = Describe();
        editor.Customizer.ExitRequested += () => last = Describe();
        PickAnother();
        // There is no wait between the pick and this press, since the test is about a pick that is
        // still on its way.
        editor.Press(bar => isSaved ? bar._saveButton : bar._exitButton);
        Until(() => last != null);
        Assert.NotEqual(before, last);
        Assert.Equal([], Problems);
    }

    /// <summary>
    /// An exit that waits for a pending pick must give way when people open an inner editor
    /// meanwhile. The two cases differ in whether that inner step lets people in at once or only
    /// after the picks have settled.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_wants_to_leave_and_opens_an_editor_within_before_the_last_pick_has_come_stays_there(bool waitsForPick)
    {
        var step = new ScriptedStep();
        // With this, entering the inner step waits for the same held pick as the exit does, so
        // both go on when the files are released.
        if (waitsForPick) step.Accept = async () =>
        {
            await CustomizationContext.Picks.SettleAsync();
            return true;
        };
        var (page, within) = (pages.First(page => page.Config!.BreadcrumbName == "Hats"), Contents.Editor("Design", null, step));
        ((NavigationNode)page).Leading(toEdit: within);
        Open(page);
        // The files are held before the pick, so that it stays pending until SetResult.
        var files = HoldFiles();
        PickAnother();
        editor.Press(bar => bar._exitButton);
        editor.Customizer.GoToEditItemNode();
        // If the step waits for the pick, the inner page can't be reached yet, and it is enough
        // that the step is under way. Otherwise the editor must already be there before the files
        // are released.
        Until(() => waitsForPick ? !step.IsOver : editor.Customizer.CurrentNode == within);
        files.SetResult();
        // A late exit would show only after a while, so many steps pass before the place is
        // checked.
        Step(600);
        Assert.Equal(within, editor.Customizer.CurrentNode);
    }

    [Fact]
    public void A_face_whose_nose_was_taken_off_can_be_put_on_again()
    {
        var before = Describe();
        Open(pages.First(page => page.Config!.BreadcrumbName == "Faces"));
        // The index is kept because the test must click this very face later, while PickAnother
        // would take the first cell that is not selected.
        var face = Picker.GetCurrentSelectedIndex();
        Open(pages.First(page => page.Config!.BreadcrumbName == "Nose"));
        PressNone();
        Until(() => editor.Customizer.HasUndo() && !IsBusy());
        Assert.NotEqual(before, Describe());
        Open(pages.First(page => page.Config!.BreadcrumbName == "Faces"));
        // The list may not have filled this cell yet when the page opens, so the test waits for it
        // before it clicks.
        Until(() => editor.Cells.Any(cell => cell.Index == face && cell._initializedView.IsActive));
        editor.Cells.Single(cell => cell.Index == face && cell._initializedView.IsActive)._button.onClick.Invoke();
        Until(() => !IsBusy());
        Assert.Equal(before, Describe());
    }

    /// <summary>
    /// The nose is picked on its own page, so it needn't belong to the face that is worn. None on
    /// the page of faces must still leave no shape equipped, and a single undo must bring them
    /// back.
    /// </summary>
    [Fact]
    public void None_of_the_faces_takes_off_also_a_nose_of_another_one()
    {
        Open(pages.First(page => page.Config!.BreadcrumbName == "Nose"));
        PickAnother();
        Until(() => editor.Customizer.HasUndo() && !IsBusy());
        // This is taken after the nose was picked, so one undo must lead here and not to the
        // avatar of the beginning.
        var before = Describe();
        Open(pages.First(page => page.Config!.BreadcrumbName == "Faces"));
        PressNone();
        Run(Picker.Answered);
        Assert.Empty(avatar.BlendShapes!.EquippedAssetIds);
        Run(Undo());
        Assert.Equal(before, Describe());
    }

    [Fact]
    public void None_takes_off_what_was_worn_also_while_another_pick_replaces_it()
    {
        Open(pages.First(page => page.Config!.BreadcrumbName == "Shirts"));
        // An own design, which takes a moment to come back.
        Until(() => editor.Cells.Any(IsDesign));
        editor.Cells.First(IsDesign)._button.onClick.Invoke();
        Until(() => editor.Customizer.HasUndo() && !IsBusy());
        var before = Describe();
        PickAnother();
        // The wait ends as soon as the description differs from that with the design, without
        // asking whether the pick is finished, so None is pressed as early as the change can be
        // seen.
        Until(() => Describe() != before);
        PressNone();
        Run(Picker.Answered);
        Assert.Equal(ItemIndex.None, Picker.GetCurrentSelectedIndex());
        // One undo must lead back to the design, although both a pick and None came after it.
        Run(Undo());
        Assert.Equal(before, Describe());

        // Cells carry the id of their item as the name of their node, and that of an own design is
        // a Guid.
        static bool IsDesign(ItemPickerCellView cell) => cell._initializedView.IsActive && Guid.TryParse(cell.Node.Name, out _);
    }

    /// <summary>Other lists take the same cells afterwards.</summary>
    [Fact]
    public void None_of_all_clothes_leaves_hair_and_underwear_and_what_is_worn_is_marked()
    {
        Open(pages.First(page => page.Config!.BreadcrumbName == "All"));
        var before = avatar.Outfit!.EquippedAssetIds.ToHashSet();
        // What must stay is found by the beginning of its id, and the comparison below ignores
        // order.
        string[] rest = [.. before.Where(id => new[] { "hair", "eye", "underwear" }.Any(kind => id.StartsWith(kind, StringComparison.Ordinal)))];
        var none = Picker.Node.GetBelow<Moxaris.UI.Widgets.NoneOrNewCTAController>(includeInactive: true)!;
        // The test says something only if there are things to keep and at least three others to
        // take off: with two to keep, five or more must be worn.
        Assert.True(rest.Length > 0 && before.Count > rest.Length + 2);
        none._NoneOrNewCTAConfig.NoneButton.CTAButton.onClick.Invoke();
        Until(() => editor.Customizer.HasUndo() && !IsBusy());
        Assert.Equal(rest.Order(), avatar.Outfit.EquippedAssetIds.Order());
        Until(() => none._NoneOrNewCTAConfig.NoneButton.SelectedView!.IsActive);
        // There is nothing more to take off, nor to undo.
        none._NoneOrNewCTAConfig.NoneButton.CTAButton.onClick.Invoke();
        // The second press on None must leave no entry in the history. If it did, the single undo
        // that follows would take back only that, and the clothes would still be missing.
        Step(30);
        Run(Undo());
        Assert.Equal(before.Order(), avatar.Outfit.EquippedAssetIds.Order());
        Step(30);
        // As the cells are used again for other lists, a mark could be left over from an earlier
        // item. So the check goes both ways: a cell is marked if its item is worn, and unmarked if
        // it isn't.
        Assert.All(editor.Cells.Where(cell => cell._initializedView.IsActive),
            cell => Assert.Equal(avatar.Outfit.IsAssetEquipped(cell.Node.Name), cell._selectedView.IsActive));
        Assert.Equal([], Problems);
    }

    [Fact]
    public void None_takes_off_what_cannot_be_had_now_too()
    {
        const string Missing = "shirt-0099-missing_skin0000";
        // The id is put on directly, without the editor, so the history is still empty when None
        // is pressed.
        Run(avatar.Outfit!.LoadAndSetEquippedAssetsAsync([Missing]));
        Open(pages.First(page => page.Config!.BreadcrumbName == "Shirts"));
        Picker.Node.GetBelow<NoneOrNewCTAController>(includeInactive: true)!._NoneOrNewCTAConfig.NoneButton.CTAButton.onClick.Invoke();
        // WantedAssetIds is asked, because it holds this id although nothing can be loaded for it.
        // Undo must put the wish back, even though it can't be fulfilled.
        Until(() => !avatar.Outfit.WantedAssetIds.Contains(Missing));
        Until(() => editor.Customizer.HasUndo());
        Run(Undo());
        Assert.Contains(Missing, avatar.Outfit.WantedAssetIds);
    }

    [Fact]
    public void Pictures_of_hair_follow_its_color_and_those_of_clothes_have_their_own()
    {
        Open(pages.First(page => page.Config!.BreadcrumbName == "Hairstyle"));
        var before = Shown();
        Assert.NotNull(before);
        Run(avatar.Materials!.LoadAndEquipAssetAsync("HairMaterialData_RegBlonde", UnifiedMaterialSlot.Hair));
        Assert.NotEqual(before, Shown());
        Open(pages.First(page => page.Config!.BreadcrumbName == "Shirts"));
        Assert.Null(Shown());

        // The result is null if the picture has no material of its own, which is what the test
        // expects of shirts. For hair it is the colour with which the picture is drawn.
        Color? Shown() => editor.Cells.OfType<GenericItemPickerCellView>()
            .First(cell => cell._initializedView.IsActive)
            .thumbnail.Material?.GetColor("_Own");
    }

    [Fact]
    public void Beards_keep_their_own_colors_when_a_hairstyle_comes_late()
    {
        Open(pages.First(page => page.Config!.BreadcrumbName == "Hairstyle"));
        var (before, fetch, hair) = (Describe(), AssetCatalogs.Fetch, new TaskCompletionSource());
        // Only paths with "/hair-" wait for the test; others are fetched as usual, so the page of
        // facial hair can open while the hairstyle is still missing.
        AssetCatalogs.Fetch = async path =>
        {
            if (path.Contains("/hair-", StringComparison.Ordinal)) await hair.Task;
            return await fetch(path);
        };
        PickAnother();
        Open(pages.First(page => page.Config!.BreadcrumbName == "Facial hair"));
        // The source of the colours is kept while the hairstyle is pending. After it has come, the
        // list must still have this same source and not the colours of the hair.
        var colors = Colors.Source;
        Assert.Equal(before, Describe());
        hair.SetResult();
        Until(() => Describe() != before && editor.Customizer.HasUndo());
        AssetCatalogs.Fetch = fetch;
        Step(30);
        Assert.Equal(colors, Colors.Source);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_pick_in_the_enlarged_list_is_worn_also_when_people_close_that_or_go_on_before_it_comes(bool isClosed)
    {
        Open(pages.First(page => page.Config!.BreadcrumbName == "Hats"));
        var before = Describe();
        editor.Pull(3);
        // The enlarged list is a picker of its own, so its cells are searched below it.
        var list = ((CustomizerDrawerView)editor.Customizer.View)._galleryItemPicker;
        Until(() => Shown().Any());
        // Files are held only after the list has shown something, so that its own pictures don't
        // wait as well.
        var files = HoldFiles();
        var picked = Shown().First();
        var index = picked.Index;
        picked._button.onClick.Invoke();
        if (isClosed) editor.Pull(2);
        else editor.Customizer.GoToNode(pages.First(page => page.Config!.BreadcrumbName == "Shirts"), isGoingBack: false);
        Step(60);
        Assert.Equal(before, Describe());
        // Back in the small list, exactly one cell must be marked as on its way, and it must be
        // the one that was clicked in the enlarged list.
        if (isClosed) Assert.Equal(index, editor.Cells.Single(cell => cell._processingBadge.IsActive).Index);
        files.SetResult();
        Until(() => editor.Customizer.HasUndo());
        Assert.NotEqual(before, Describe());

        IEnumerable<ItemPickerCellView> Shown() => list.Node.GetAllBelow<ItemPickerCellView>().Where(cell => cell._initializedView.IsActive);
    }

    [Fact]
    public void Analytics_learn_what_people_pick_on_which_page()
    {
        // The reporter is added after the editor has started and before a page is opened, so the
        // first event it is told is that of the page of shirts.
        var events = new EventsTold();
        AnalyticsReporter.AddReporter(events);
        foreach (var name in (string[])["Shirts", "Hairstyle", "Faces"])
        {
            Open(pages.First(page => page.Config!.BreadcrumbName == name));
            PickAnother();
            Until(() => !IsBusy());
        }
        // Of each event the first word is kept and, if it names a subcategory, also what follows
        // the last equals sign: "AssetClickEvent … subcategory=shirt" becomes "AssetClickEvent
        // shirt". Leaving a page closes its session before the next one opens. The page of faces
        // is still open at the end, so its session has no closing event.
        Assert.Equal(
            ["EnterOutfitEditingEvent", "AssetClickEvent shirt", "ExitOutfitEditingEvent",
             "ColorPresetCustomizationStarted", "AssetClickEvent hair", "ColorPresetCustomizationStopped",
             "FacePresetCustomizationStarted", "FacePresetClickEvent"],
            events.Logged.Select(told => told.Split(' ')[0] + (told.Contains("subcategory=") ? " " + told.Split('=')[^1] : "")));
    }

    [Fact]
    public void What_cannot_be_had_is_not_worn_and_the_user_is_told()
    {
        var before = Describe();
        Open(pages.First(page => page.Config!.BreadcrumbName == "Hats"));
        var fetch = AssetCatalogs.Fetch;
        // From here on a fetch throws, as it would without a connection. The old function is put
        // back before the checks.
        AssetCatalogs.Fetch = _ => throw new IOException("no network");
        PickAnother();
        Until(() => !IsBusy());
        AssetCatalogs.Fetch = fetch;
        // A failed pick must leave three things untouched: what is worn, the history, and the
        // selection, which is None because the avatar wears no hat at first.
        Assert.Equal((before, false, ItemIndex.None), (Describe(), editor.Customizer.HasUndo(), Picker.GetCurrentSelectedIndex()));
        Assert.Contains(Scenes.Find("PassingNotice")!.GetAllBelow<Engine.Text.Text>(), text => text.Content == LivePicks.Failure);
    }

    [Fact]
    public void What_was_worn_comes_back_without_a_network()
    {
        var before = Describe();
        foreach (var page in pages.Where(page => page.Config!.BreadcrumbName is "Shirts" or "Trousers" or "Hairstyle" or "Freckles"))
        {
            Open(page);
            PickAnother();
            Until(() => !IsBusy());
        }
        var fetch = AssetCatalogs.Fetch;
        // The network is cut only after the picks have come, so the undos must manage without
        // fetching again what was worn before.
        AssetCatalogs.Fetch = _ => throw new IOException("no network");
        while (editor.Customizer.HasUndo()) Run(Undo());
        AssetCatalogs.Fetch = fetch;
        Assert.Equal(before, Describe());
        // An id could be wanted again without its asset being there, so the test also asks that
        // the outfit misses nothing.
        Assert.Empty(((OutfitController)avatar.Outfit!).MissingAssetIds);
        Assert.Equal([], Problems);
    }

    [Fact]
    public void Undo_takes_back_what_does_not_come_and_nothing_else()
    {
        Open(pages.First(page => page.Config!.BreadcrumbName == "Hats"));
        PickAnother();
        Until(() => editor.Customizer.HasUndo() && !IsBusy());
        var (before, files) = (Describe(), HoldFiles());
        PickAnother();
        // The button is pressed without the helper Undo, which would wait until the editor takes
        // input again. The files are still held here, and the test releases them itself.
        editor.Press(bar => bar._undoButton);
        Step(600);
        files.SetResult();
        Until(() => !IsBusy());
        // Undo must have dropped the pending second hat and kept the first one, together with its
        // entry in the history.
        Assert.Equal((before, (true, false)), (Describe(), editor.History));
    }

    [Fact]
    public void Undo_gives_back_the_colors_of_stored_make_up_and_own_colors_as_they_are_now()
    {
        Run(avatar.MakeupColors!.LoadAndEquipAssetAsync("Lip_3_MaterialDataMakeupColor", "Lipstick"));
        // Setting the avatar's own definition again makes it read its colours from stored data,
        // which is the state that the undo must be able to restore.
        Run(avatar.SetDefinitionAsync(avatar.GetDefinition()));
        var (before, lips) = (Describe(), new ModifyAvatarMakeupColorCommand("Lip_5_MaterialDataMakeupColor", "Lipstick", avatar));
        Run(lips.ExecuteAsync(default));
        Assert.NotEqual(before, Describe());
        Run(lips.UndoAsync(default));
        Assert.Equal(before, Describe());

        var skins = ServiceManager.Need<SkinColorService>();
        var own = Run(skins.CreateOrUpdateCustomSkin(new() { BaseColor = Color.FromRgb(0xFF00FF) }))!;
        Run(avatar.Skin!.LoadAndSetSkinColorAsync(own.Id));
        var other = new ModifyAvatarSkinColorCommand(Run(skins.GetAllPresetSkinIdsAsync()).Last(), avatar);
        Run(other.ExecuteAsync(default));
        // The own colour changes while another skin is worn. Undo must therefore find the colour
        // by its id, now #008080FF, and not bring back the magenta that was worn when the command
        // ran.
        Run(skins.CreateOrUpdateCustomSkin(new() { Id = own.Id, BaseColor = Color.FromRgb(0x008080) }));
        Run(other.UndoAsync(default));
        Assert.Equal((own.Id, "#008080FF"), (avatar.Skin.CurrentColor!.Id, avatar.Skin.CurrentColor.Color.ToHex()));
    }

    [Fact]
    public void The_figure_follows_a_slider_and_each_drag_or_key_is_undone_at_once()
    {
        var before = Describe();
        Run(editor.Customizer.GoToNodeAsync(pages.First(IsMeasure), isGoingBack: false));
        var slider = editor.Customizer.Node.GetAllBelow<Slider>().Single(slider => slider.IsActiveAndEnabled);
        var finger = new PointerEvent();
        // The second drag begins in the frame in which the first one ends.
        foreach (float[] way in (float[][])[[0.6f, 0.8f, 1], [0.7f, 0.2f]])
        {
            // Press and release go to every part of the slider that listens to them, as with a
            // real finger. They enclose the values of one drag, which must become one entry in the
            // history.
            foreach (var part in slider.Node.GetAll<IPointerDown>()) part.OnPointerDown(finger);
            foreach (var value in way)
            {
                slider.Value = value;
                // The slider runs from 0 to 1 and the measure from -1 to 1: 0.6 gives 0.2, 0.2
                // gives -0.6 and 1 gives 1. It is checked during the drag, as the figure must
                // follow before the release.
                Assert.Equal(value * 2 - 1, avatar.BodyVariation!.GetMxSkelValues()["Height"], 5);
            }
            foreach (var part in slider.Node.GetAll<IPointerUp>()) part.OnPointerUp(finger);
        }
        var dragged = slider.Value;
        slider.OnArrow(Vector2.UnitX);
        // Three entries are taken back in turn: the arrow key, which leads to 0.2, the second
        // drag, which leads to 1, and the first drag, which leads to the beginning.
        Run(Undo());
        Assert.Equal(dragged, slider.Value, 5);
        Run(Undo());
        Assert.Equal((1, 1), (slider.Value, avatar.BodyVariation!.GetMxSkelValues()["Height"]));
        Run(Undo());
        Assert.Equal((before, false), (Describe(), editor.Customizer.HasUndo()));
    }

    /// <summary>
    /// Hair and nose go together here. With nothing chosen, or only a hair colour, the male figure
    /// brings both of its own. One chosen part keeps the other as well: with "Hairstyle" the female
    /// nose stays, and with "Nose" the hair stays "hair-0001-bob".
    /// </summary>
    [Theory]
    [InlineData("", "hair-0011-quiff nose_male_varQuillB")]
    [InlineData("Hair color", "hair-0011-quiff nose_male_varQuillB")]
    [InlineData("Hairstyle", "hair-0002-waves nose_female_varQuillF")]
    [InlineData("Nose", "hair-0001-bob nose_male_varC")]
    public void A_figure_brings_the_head_of_its_body_until_people_have_chosen_something_of_it(string chosen, string expected)
    {
        Run(avatar.SetDefinitionAsync(AvatarCreatorUtil.DefaultAvatarDefinition));
        var woman = Head();
        // These choices are made on the avatar directly and leave no entry in the editor's
        // history, so the two undos at the end take back just the two figures.
        Run(chosen switch
        {
            "Hair color" => avatar.Materials!.LoadAndEquipAssetAsync("HairMaterialData_RegCopper", UnifiedMaterialSlot.Hair),
            "Hairstyle" => avatar.Outfit!.LoadAndEquipAssetAsync("hair-0002-waves_skin0000"),
            "Nose" => avatar.BlendShapes!.LoadAndEquipAssetAsync("nose_male_varC"),
            _ => Task.CompletedTask,
        });
        var before = Describe();
        Pick(2, "MaleStrong");
        Assert.Equal(expected, Head());
        Pick(0, "FemaleTall");
        // Without a choice, the female figure must bring back the head of the beginning. So a head
        // that came with a figure doesn't count as chosen.
        if (chosen is "" or "Hair color") Assert.Equal(woman, Head());
        Run(Undo());
        Assert.Equal(expected, Head());
        Run(Undo());
        Assert.Equal(before, Describe());
        Assert.Equal([], Problems);

        string Head() => $"{avatar.Outfit!.EquippedAssetIds.Single(id => id.StartsWith("hair", StringComparison.Ordinal)).Split("_skin")[0]} "
            + avatar.BlendShapes!.GetEquippedBlendShapeForSlot("Nose");

        void Pick(int body, string figure)
        {
            Open(pages.First(page => page.Config!.BreadcrumbName == "Figures"));
            // The radio button changes which figures are listed, so the wanted cell must be
            // awaited before it can be clicked.
            editor.Customizer.Node.GetBelow<MultiRadio>()!._buttons[body].onClick.Invoke();
            Until(() => editor.Cells.Any(cell => cell.Node.Name == figure && cell._initializedView.IsActive));
            editor.Cells.Single(cell => cell.Node.Name == figure)._button.onClick.Invoke();
            Until(() => !IsBusy());
        }
    }

    /// <summary>
    /// The hair is copper in both cases. A beard colour of RegBrownMedium counts as not chosen and
    /// becomes RegCopper with the first beard, while RegBlack counts as chosen and stays. One undo
    /// takes back the beard and its colour together.
    /// </summary>
    [Theory]
    [InlineData("RegBrownMedium", "RegCopper")]
    [InlineData("RegBlack", "RegBlack")]
    public void The_first_beard_has_the_color_of_the_hair_unless_people_have_chosen_one(string before, string expected)
    {
        Run(avatar.Materials!.LoadAndEquipAssetAsync("HairMaterialData_RegCopper", UnifiedMaterialSlot.Hair));
        Run(avatar.Materials.LoadAndEquipAssetAsync("FacialHairMaterialData_" + before, UnifiedMaterialSlot.FacialHair));
        Open(pages.First(page => page.Config!.BreadcrumbName == "Facial hair"));
        PickAnother();
        Until(() => editor.Customizer.HasUndo() && !IsBusy());
        Assert.Equal("FacialHairMaterialData_" + expected, avatar.Materials.GetWantedAssetId(UnifiedMaterialSlot.FacialHair));
        Run(Undo());
        Assert.Equal("FacialHairMaterialData_" + before, avatar.Materials.GetWantedAssetId(UnifiedMaterialSlot.FacialHair));
    }

    [Theory]
    [InlineData("Skin")]
    [InlineData("Hairstyle")]
    public void An_own_colour_is_mixed_changed_and_deleted(string name)
    {
        Run(CustomizationContext.UpdateEquippedColorIds());
        // Going back leads to the place that the page is in.
        if (name == "Hairstyle")
            Run(editor.Customizer.GoToNodeAsync(graph.GetRootNode()!.Children.First(place => place.Config!.BreadcrumbName == "Hair"), isGoingBack: false));
        var page = pages.First(page => page.Config!.BreadcrumbName == name);
        Open(page);
        (string? Id, Color Color) Worn() => name == "Skin" ? (avatar.Skin!.CurrentColor!.Id, avatar.Skin.CurrentColor.Color)
            : (avatar.Materials!.TryGetEquippedAssetId("Hair", out var id) ? id : null,
                avatar.TryGetSharedMaterial("Hair", out var hair) ? hair!.GetColor("_ColorBase") : default);
        var before = Worn();

        if (name == "Skin")
        {
            // A colour that is only tried out is seen on the avatar at once, and discarding must
            // bring back both the id and the colour from before.
            Run(SkinColorCustomizationController.UpdateAvatarSkinColor(Color.White));
            Assert.NotEqual(before, Worn());
            Run(page.Config!.OnDiscardAsync());
            Assert.Equal(before, Worn());
        }

        // Who goes back without saving has mixed nothing.
        Mix(new(0.1f, 0.5f, 0.9f), CustomColorViewState.CreateNew);
        Assert.NotEqual(before.Color, Worn().Color);
        // Going back is not awaited, so the node is kept to notice when the editor has left it.
        var mixing = editor.Customizer.CurrentNode;
        editor.Customizer.GoBack(1);
        Until(() => editor.Customizer.CurrentNode != mixing);
        // Only its picture goes. The page itself would take presses until then.
        Assert.False(Mixer!.Node.IsActive);
        Until(() => AreColorsShown);
        Assert.Equal(before, Worn());

        // Who is led away is asked, and what is kept of the avatar then doesn't have the colour.
        Mix(new(0.1f, 0.5f, 0.9f), CustomColorViewState.CreateNew);
        // The task is not awaited yet: it must stay open until the question is answered. The
        // button OK then completes it with true, and the avatar has its former colour again.
        var leaving = editor.Customizer.MayLeaveAsync();
        Step(30);
        Assert.False(leaving.IsCompleted);
        editor.Customizer.Node.GetBelow<OkCancelPopupWidget>()!.OkButton!.onClick.Invoke();
        Assert.Equal((true, before), (Run(leaving), Worn()));
        editor.Customizer.GoBack(1);
        Until(() => AreColorsShown);

        Mix(new(0.1f, 0.5f, 0.9f), CustomColorViewState.CreateNew);
        // The handler in use is kept to check that it is back after the refused save, and to pass
        // requests on to it later. After the refusal the mixer must still be open, so that the
        // second Save can succeed with the same colour.
        var network = Http.Handler;
        using (new WebAnswers(_ => WebAnswers.Refusal(HttpStatusCode.ServiceUnavailable))) Save();
        Assert.Equal((network, true), (Http.Handler, Mixer.IsAlive()));
        Save();
        Until(() => AreColorsShown);
        var made = Worn();
        Assert.NotEqual(before.Id, made.Id);

        Mix(new(0.9f, 0.5f, 0.1f), CustomColorViewState.Edit);
        Save();
        Until(() => AreColorsShown);
        // Editing keeps the id and changes only the colour: its red goes from about 0.1 to 0.9.
        Assert.Equal((made.Id, true), (Worn().Id, Worn().Color.R > made.Color.R));

        // A deletion that fails late doesn't take away the colour that was picked meanwhile.
        var (place, refusal) = (Colors.GetCurrentSelectedIndex(), new TaskCompletionSource<HttpResponseMessage>());
        // The invoker only borrows the handler that the app uses, so disposing it must not dispose
        // that one.
        using var services = new HttpMessageInvoker(network, disposeHandler: false);
        // Deletions wait for the refusal that the test gives later, while other requests reach the
        // usual services.
        using (new WebAnswers(request => request.Method == HttpMethod.Delete ? refusal.Task : services.SendAsync(request, default)))
        {
            Delete(cell => cell.onLongPress);
            // The list moves on to the next colour before the deletion is answered. Then a third
            // one is picked, so that putting back either of the other two would be noticed.
            Until(() => Colors.GetCurrentSelectedIndex() == place + 1);
            Pick(place + 2);
            var picked = Worn();
            refusal.SetResult(new(HttpStatusCode.BadRequest));
            // A whole second passes, so that a wrong late change would have time to show.
            for (var end = Clock.RealTime + 1; Clock.RealTime < end;) Step(1);
            Assert.Equal(picked, Worn());
        }

        // As the deletion was refused, the mixed colour is still in its place. It is picked again
        // and now really deleted, this time by a click on the selected cell instead of a long
        // press.
        Pick(place);
        Delete(cell => cell.onClick);
        Until(() => Worn().Id != made.Id && !Run(Own()).Contains(made.Id!));
        Assert.True(Colors.GetCurrentSelectedIndex() >= 0);

        // The result is null as long as the list has no filled cell for the index, which is what
        // Pick waits on.
        LongPressCellView? CellAt(int index) =>
            Colors.Node.GetAllBelow<LongPressCellView>().SingleOrDefault(cell => cell.Index == index && cell._initializedView.IsActive);

        void Pick(int index)
        {
            Until(() => CellAt(index) != null);
            CellAt(index)!._button.onClick.Invoke();
            // The index changes separately from the mark on the cell, so both are awaited.
            Until(() => Colors.GetCurrentSelectedIndex() == index && CellAt(index)?._selectedView.IsActive == true);
        }

        void Delete(Func<MoxarisButton, Listeners> way)
        {
            way(CellAt(Colors.GetCurrentSelectedIndex())!._button).Invoke();
            var buttons = editor.Customizer.View.EditOrDeleteController;
            Until(() => buttons.IsActive);
            buttons.deleteButton.Clicked.Invoke();
        }

        Task<List<string>> Own() => name == "Skin" ? ServiceManager.Need<SkinColorService>().GetAllCustomSkinIdsAsync()
            : ServiceManager.Need<HairColorService>().GetAllCustomHairIdsAsync();
    }

    /// <summary>
    /// A fetch that fails must leave the worn skin as it is, and must not be remembered either: the
    /// same id is asked for again and has to work then.
    /// </summary>
    [Fact]
    public void A_skin_that_cant_be_had_for_a_moment_is_not_taken_for_another_one()
    {
        var skins = ServiceManager.Need<SkinColorService>();
        var (id, before, fetch) = (Run(skins.GetAllPresetSkinIdsAsync()).Last(), avatar.Skin!.CurrentColor, AssetCatalogs.Fetch);
        AssetCatalogs.Fetch = _ => throw new HttpRequestException("silence");
        Run(avatar.Skin.LoadAndSetSkinColorAsync(id));
        AssetCatalogs.Fetch = fetch;
        Assert.Equal(before, avatar.Skin.CurrentColor);
        Run(avatar.Skin.LoadAndSetSkinColorAsync(id));
        Assert.Equal(id, avatar.Skin.CurrentColor!.Id);
    }

    /// <summary>
    /// Places with children are replaced by what is in them: a root with a place holding A and B,
    /// followed by a page C, gives A, B, C.
    /// </summary>
    private static IEnumerable<INavigationNode> Pages(INavigationNode place) =>
        place.Children.SelectMany(child => child.Children.Count > 0 ? Pages(child) : [child]);

    private void Open(INavigationNode page)
    {
        Run(editor.Customizer.GoToNodeAsync(page, isGoingBack: false));
        // The page is reached before its list is filled. Without this wait, the selected index and
        // the cells could still be unsettled when a test reads them.
        Until(() => !Picker.IsInitializingCount && editor.Cells.Any(cell => cell._initializedView.IsActive));
    }

    /// <summary>
    /// Clicks the first filled cell that isn't selected and returns its index without waiting for
    /// the pick. The caller decides whether to wait or to go on at once. If nothing is selected,
    /// any filled cell will do.
    /// </summary>
    private int PickAnother()
    {
        var selected = Picker.GetCurrentSelectedIndex();
        Until(() => editor.Cells.Any(cell => cell._initializedView.IsActive && cell.Index != selected));
        var other = editor.Cells.First(cell => cell._initializedView.IsActive && cell.Index != selected);
        other._button.onClick.Invoke();
        return other.Index;
    }

    private void PressNone() => Walk.NoneOf(Picker)!.CTAButton.onClick.Invoke();

    private static bool IsMeasure(INavigationNode page) => page.Config!.CustomizationController is BodyVectorCustomizationController;

    /// <summary>Opens the page on which colours are mixed, as its buttons do, and chooses one.</summary>
    private void Mix(Color color, CustomColorViewState state)
    {
        // The same page serves for a new colour and for changing one, and this state tells which.
        // It is set before the page opens.
        CustomizationContext.CurrentCustomColorViewState = state;
        editor.Customizer.GoToCreateItemNode();
        Until(() => Mixer is { Node.IsActive: true });
        Mixer!.hsvColorSpectrumPicker.Color = color;
        Step(3);
    }

    private void Save()
    {
        editor.Press(bar => bar._saveButton);
        // Until then another press would be the second of a double tap.
        for (var end = Clock.RealTime + 1; Clock.RealTime < end;) Step(1);
    }

    /// <summary>
    /// Only the badges on cells count, so a pick whose page was left is not noticed here; tests
    /// that go on to another page wait for the picks themselves.
    /// </summary>
    private bool IsBusy() => editor.Cells.Any(cell => cell._processingBadge.IsActive);

    private Task Undo() => Press(bar => bar._undoButton);

    private Task Redo() => Press(bar => bar._redoButton);

    private async Task Press(Func<Customization.Framework.Actions.ActionBar, Button> button)
    {
        editor.Press(button);
        // The editor takes no input while it undoes or redoes something. Waiting for that to end
        // lets tests press again, or compare, straight afterwards.
        await Waits.Until(() => editor.Customizer._inputGroup.IsInteractable);
    }

    private string Describe() => Describe(avatar);

    /// <summary>The order in which things were put on makes no difference.</summary>
    internal static string Describe(UnifiedMoxariController avatar)
    {
        var definition = AvatarExtensions.DeserializeDefinition(avatar.GetDefinition());
        // Lists are sorted one by one and the materials keep fixed places, so two descriptions are
        // equal only if the same things are worn. Weights are rounded to three places, so that 0.2
        // and 0.2000001 count as the same.
        return string.Join('\n',
            [.. definition.Outfits!.SelectMany(outfit => outfit).Order(), .. definition.DNA!.Select(weight => $"{weight.Key} {weight.Value:F3}").Order(),
             definition.SkinMaterial, definition.HairMaterial, definition.EyeMaterial, definition.EyebrowMaterial, definition.FacialhairMaterial,
             .. definition.AvatarFeatures.Select(feature => $"{feature.Key} {feature.Value}").Order()]);
    }
}

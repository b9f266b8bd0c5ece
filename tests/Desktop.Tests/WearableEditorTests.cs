/*
 * Drives the garment editor with script lines such as taps, drags and waits, and compares what its
 * presenters export with what the panels show and the cloth wears. Do feeds the lines to a Driver,
 * Gesture invents random ones, and Check, with CheckCloth, makes the comparison once the editor
 * has come to rest. The tests share the stage of the fixture and run inside stage.Run, each
 * opening its screen before it looks at anything. SlowPatterns wraps the pattern service where a
 * load has to be late or come back empty. Discarding is proved by an export from before that
 * equals one from after.
 */
using System.Globalization;
using Moxaris.Closet;
using Moxaris.Components.Avatars.Context;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Components.DI;
using Moxaris.Components.Shaders;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Presenter;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.View;
using Moxaris.Desktop.Drive;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Gallery;
using Moxaris.Refs;

namespace Moxaris.Desktop.Tests;

/// <summary>Somebody taps everywhere in the editor of a garment, as fast as they can.</summary>
public sealed class WearableEditorTests(StageFixture stage) : IClassFixture<StageFixture>
{
    /// <summary>
    /// Pause is the number of gestures between two checks. Most is how many gestures beyond the
    /// planned ones may be spent on reaching three different states before the test gives up.
    /// </summary>
    private const int Pause = 40, Most = 2000;

    /// <summary>
    /// Buttons on the way to panels that lie several presses deep. Gesture tries those that can be
    /// pressed at the moment, so the order here doesn't matter.
    /// </summary>
    private readonly string[] deepWays = ["Bar/Styles", "StylesQuestion/Ok", "FirstStyleQuestion/Ok", "Tabs/Pattern", "My Patterns", "New", "UploadPhoto/Ok"];
    private readonly int taps = Setting.Read("ROUNDS", 160);
    /// <summary>
    /// The fixed seed repeats the same draws in each run. What they turn into still depends on the
    /// screen, since Gesture draws once more when a deep button is open.
    /// </summary>
    private readonly Random random = new(27);
    private readonly WearableEditorScene scene = (WearableEditorScene)GalleryScene.Find("wearable-editor")!;

    /// <summary>
    /// Read from the scene at each use, because the scene gets its editor when a script line opens
    /// it. Using this before the gallery line would meet a null.
    /// </summary>
    private IUgcwEditorPresenter Editor => scene.Editor!;

    [Fact]
    public void At_rest_the_garment_the_lists_and_the_design_say_the_same() => stage.Run(() =>
    {
        using var driver = new Driver();
        Do(driver, "gallery wearable-editor", "photo looks/backgrounds-0001-confetti_Picture.png", "see Style", "step 1");
        var seen = new HashSet<UgcwEditorState>();
        // How far the taps lead depends on how much is there already when they come, so they go on until all of its places were reached.
        for (var i = 1; i <= taps || seen.Count < 3; i++)
        {
            Assert.True(i < taps + Most, string.Join(" ", seen));
            // The wait is between 0.0 and 0.4, so some gestures come before anything that the last
            // one started could run.
            Do(driver, Gesture(), $"step 0.{random.Next(5)}");
            seen.Add(Editor.State);
            // With 160 gestures the state is checked after 40, 80, 120 and 160. Between these the
            // editor may be in the middle of something, and the comparison would not hold.
            if (i % Pause != 0) continue;
            // The longest load, and a region that lights up.
            Do(driver, "step 3");
            Check();
        }
    });

    /// <summary>Ten taps on the button that saves, while one request after the other is spoiled, and another try where the app offers it.</summary>
    [Fact]
    public void A_design_is_in_the_closet_once_whatever_happens_to_a_request() => stage.Run(() =>
    {
        using var driver = new Driver();
        // Plays the opening of a longer journey, up to but without the tap on the avatar. Empty
        // lines are dropped before the first character is looked at, then the ones that begin with
        // '#'.
        Do(driver, [.. File.ReadAllLines(Path.Combine(AppContext.BaseDirectory, "journeys", "home.txt"))
            .TakeWhile(line => line != "tap NavBar/Avatar").Where(line => line.Length > 0 && line[0] != '#')]);
        foreach (var fault in new[] { Fault.Fails, Fault.Breaks, Fault.Vanishes })
        {
            // The number moves the fault from the first request to the fourth, so with three kinds
            // of fault the design is saved twelve times.
            for (var number = 1; number <= 4; number++)
            {
                // Has to be counted before the fault is set, since listing what is owned may
                // itself make requests and use the fault up.
                var before = Count();
                Do(driver, "open CustomTemplateSelectionScreen", "tap hoodie-0001", "wait CustomWearableEditScreen",
                    "see Regions", "gone NavBar", "drag 250,634 290,634 0.3");
                Do(driver, $"request {number} {fault}", "tap Bar/Save", "tap SaveDesign/Panel/SaveToCloset");
                // With the tap by name above, these make ten. The loop below then waits for either
                // outcome: the panel that offers another try, or the list of templates, which
                // shows that the save went through.
                for (var i = 0; i < 9; i++) Do(driver, "tap 207,700");
                while (ScreenReader.Find("Error/Panel/Again") == null && ScreenReader.Find("hoodie-0001") == null) Do(driver, "step 0.1");
                // Comes before the other try, which would otherwise run into the same fault.
                Do(driver, "services on");
                // There is no panel when the save got through in spite of the fault.
                if (ScreenReader.Find("Error/Panel/Again") != null) Do(driver, "tap Error/Panel/Again");
                Do(driver, "wait CustomTemplateSelectionScreen");
                // One more, neither none nor two: a failed try must not lose the design, and the
                // repeated taps or the second try must not store it again.
                Assert.Equal(before + 1, Count());
            }
        }

        // Goes on stepping until the listing is done, because its work may need frames that nobody
        // else would run while this thread blocks on Result. An id that is listed twice counts
        // once.
        int Count()
        {
            var listing = ServiceManager.Need<IWearableService>().GetAllOwnedWearableIds();
            while (!listing.IsCompleted) Do(driver, "step 0.02");
            return listing.Result.Distinct().Count();
        }
    });

    [Fact]
    public void All_pieces_that_were_styled_are_as_before_when_that_is_discarded() => stage.Run(() =>
    {
        using var driver = new Driver();
        Do(driver, "gallery wearable-editor", "see Style", "step 1");
        var before = Editor.Export()!;
        // Nobody is asked who only looked.
        Do(driver, "tap Panel/Style", "see Regions", "tap Bar/Quit", "gone Regions");
        // Changes the color of one piece, moves on to its neighbour and changes that too, so there
        // is something to discard on a piece that is no longer the current one.
        Do(driver, "tap Panel/Style", "see Regions", "drag 90,686 300,686 0.3", "tap Neighbours/Next", "step 0.5", "drag 90,686 300,686 0.3", "step 0.5");
        var changed = Editor.Export()!;
        // Pairs the pieces by their position in both exports. Exactly two may differ; with fewer,
        // the comparison after discarding would prove too little.
        Assert.Equal(2, changed.Splits!.Zip(before.Splits!).Count(pair => !pair.First.IsEquivalentTo(pair.Second)));
        Do(driver, "tap Bar/Quit", "tap DiscardStyles/Ok", "gone Regions", "step 0.5");
        Assert.True(Editor.Export()!.IsEquivalentTo(before));
    });

    [Fact]
    public void A_region_is_as_before_after_each_own_pattern_that_is_discarded() => stage.Run(() =>
    {
        using var driver = new Driver();
        Do(driver, "gallery wearable-editor", "photo looks/backgrounds-0001-confetti_Picture.png",
            "see Style", "step 1", "tap Panel/Style", "see Regions", "tap Tabs/Pattern", "tap My Patterns");
        Discard("tap New", "tap UploadPhoto/Ok");
        // Single also shows that the photo stayed in the list as a pattern, although putting it on
        // the region was discarded.
        var id = ServiceManager.Need<ICustomPatternService>().GetAllCustomPatternIdsAsync().Result.Single();
        Discard($"hold {id} 0.7", "tap PatternMenu/Edit");
        Discard($"hold {id} 0.7", "tap PatternMenu/Duplicate");
        // The first tap puts the pattern on the region, and that is the state Discard then takes
        // as "before". The second tap, on what is already chosen, opens its panel.
        Do(driver, $"tap {id}", "step 0.5");
        Discard($"tap {id}");

        // Takes the given way into the panel of an own pattern, changes the size there and
        // cancels. The ways end where the panel opens.
        void Discard(params string[] ways)
        {
            var before = Editor.Export()!;
            Do(driver, [.. ways, "see OwnPattern", "tap OwnPattern/Tabs/Size", "drag 60,765 200,765 0.3", "step 0.2"]);
            // Without a visible change here, finding the old design again below would prove
            // nothing.
            Assert.False(Editor.Export()!.IsEquivalentTo(before));
            Do(driver, "tap OwnPattern/Cancel", "tap DiscardPattern/Ok", "see Regions", "step 0.5");
            Assert.True(Editor.Export()!.IsEquivalentTo(before));
            Check();
        }
    });

    [Fact]
    public void A_photo_is_a_step_to_undo_and_clothes_keep_it_when_it_is_deleted() => stage.Run(() =>
    {
        using var driver = new Driver();
        Do(driver, "gallery wearable-editor", "photo looks/backgrounds-0001-confetti_Picture.png", "see Style", "step 1");
        Do(driver, "tap Panel/Style", "see Regions", "tap Tabs/Pattern", "tap My Patterns",
            "tap New", "tap UploadPhoto/Ok", "see OwnPattern", "tap OwnPattern/Save", "step 0.5");
        // The id is given when the pattern is saved, so it is read back from the style that now
        // wears it.
        var id = Editor.StyleEditor.Export()!.Pattern!.TextureId!;
        Do(driver, "tap Bar/Undo", "step 0.3");
        Assert.Equal(0, Count());
        Do(driver, "tap Bar/Redo", "step 0.3");
        Assert.Equal(1, Count());
        // It is in view again after a look at the surfaces.
        Do(driver, "tap Tabs/Surface", "tap Tabs/Pattern", $"see {id}");
        // On the next region, too, where it was chosen and taken off again.
        Do(driver, "tap 207,584", "step 0.5", $"tap {id}", "step 0.5", "tap None", "step 0.5", $"tap {id}", "step 0.5");
        Assert.Equal(2, Count());
        Do(driver, $"hold {id} 0.7", "tap PatternMenu/Delete", "tap DeletePattern/Ok", "step 0.5");
        // Deleting takes the pattern out of the list, but both regions go on naming it.
        Assert.Equal(2, Count());
        // Asks for the picture the way clothes do, by the id alone, although the pattern is
        // deleted.
        var loading = ServiceManager.Need<ICustomWearableService>().StyleAssets.PatternsProvider.LoadAssetAsync(id);
        Do(driver, "step 0.5");
        using (var picture = loading.Result) Assert.True(picture.IsAlive);
        // Whoever comes back to it by undoing finds it in the list, where only what is kept has a menu.
        Do(driver, $"gone {id}", "tap Bar/Undo", "step 0.5", "tap Bar/Undo", $"see {id}/Selected", $"hold {id} 0.7", "gone PatternMenu/Delete");
        Check();

        // Counts regions over all pieces. A region without a pattern gives null, which doesn't
        // equal the id.
        int Count() => Editor.Export()!.Splits!.SelectMany(piece => piece.Regions!).Count(region => region.Style!.Pattern?.TextureId == id);
    });

    [Theory]
    [InlineData("wearable-editor", "see Style", "step 1", "tap Panel/Style", "see Regions", "tap Tabs/Pattern", "tap My Patterns",
        "tap New", "tap UploadPhoto/Ok", "see OwnPattern", "tap OwnPattern/Tabs/Color", "drag 207,760 300,760 0.3", "tap OwnPattern/Save")]
    [InlineData("designer", "tap Areas", "see surface-0001-cotton/Selected", "tap surface-0001-cotton", "tap Pages/Pattern", "step 0.5", "tap CreateNew",
        "tap Choose from library", "step 2", "tap Panel/Ok", "see PatternView", "step 1", "tap Hue", "drag 212,765 300,765 0.3", "tap Submit")]
    public void An_own_pattern_has_its_colors_also_in_its_cell(string editor, params string[] way) => stage.Run(() =>
    {
        using var driver = new Driver();
        Do(driver, ["gallery " + editor, "photo looks/backgrounds-0001-confetti_Picture.png", .. way, "step 1.5"]);
        var id = ServiceManager.Need<ICustomPatternService>().GetAllCustomPatternIdsAsync().Result.Single();
        var cell = ScreenReader.Find(id)!;
        // The two editors build their cells differently: where there is no RawImage with a texture
        // below the cell, the picture is taken from the sprite of its thumbnail.
        var picture = cell.GetBelow<RawImage>()?.Texture ?? cell.GetBelow<GenericItemPickerCellView>()!.thumbnail.Sprite!.Texture!;
        // The photo is pink, and green by now.
        Assert.True(picture.Pixels.Where((_, i) => i % 4 == 1).Average(value => value) > picture.Pixels.Where((_, i) => i % 4 == 0).Average(value => value));
    });

    [Fact]
    public void Kept_styles_open_as_often_as_one_likes_also_when_a_photo_arrives_meanwhile() => stage.Run(() =>
    {
        using var driver = new Driver();
        Do(driver, "gallery wearable-editor", "photo looks/backgrounds-0001-confetti_Picture.png", "see Style", "step 1");
        // The very first visit to the kept styles asks another question than later ones, so it is
        // got over with here and the loop below meets only the later question.
        Do(driver, "tap Panel/Style", "see Regions", "tap Bar/Styles", "tap FirstStyleQuestion/Ok", "see KeptStyles", "step 0.5", "key Escape", "see Regions");
        Do(driver, "tap Tabs/Pattern", "tap My Patterns", "tap New", "tap UploadPhoto/Ok", "see OwnPattern", "tap OwnPattern/Save", "step 0.5");
        var id = Editor.StyleEditor.Export()!.Pattern!.TextureId!;
        for (var i = 0; i < 2; i++)
        {
            Do(driver, "tap Bar/Styles", "see StylesQuestion/Panel", "step 0.5");
            // Opens the pattern editor from outside while the question is up, as an arriving photo
            // would. Cancelling must still lead on to the kept styles, and Escape back to the
            // regions, the second time as well.
            Editor.CustomPatternEditor.ShowCustomPatternEditor(id);
            Do(driver, "step 0.5", "tap StylesQuestion/Cancel", "see KeptStyles", "step 0.5", "key Escape", "see Regions", "step 0.5");
        }
        Assert.Equal(id, Editor.StyleEditor.Export()!.Pattern!.TextureId);
        Check();
    });

    [Fact]
    public void A_pattern_that_takes_its_time_is_waited_for_and_one_that_cannot_be_had_holds_nobody() => stage.Run(() =>
    {
        using var driver = new Driver();
        Do(driver, "gallery wearable-editor", "photo looks/backgrounds-0001-confetti_Picture.png", "see Style", "step 1");
        var slow = new SlowPatterns(ServiceManager.Need<ICustomPatternService>());
        // Put in place before the style panel is opened, so that the loads which follow from there
        // go through it and take their time.
        ServiceManager.RegisterSelf<ICustomPatternService>(slow);
        // Keeps one own pattern in the list without wearing it. The last step is longer than the
        // delay of 1, so no load is left over from this part.
        Do(driver, "tap Panel/Style", "see Regions", "tap Tabs/Pattern", "tap My Patterns", "tap New", "tap UploadPhoto/Ok",
            "see OwnPattern", "tap OwnPattern/Cancel", "tap DiscardPattern/Ok", "see Regions", "step 5");
        var id = slow.GetAllCustomPatternIdsAsync().Result.Single();

        // Another press on a pattern of the app opens its panel, which closes whatever became of the other one.
        slow.IsMissing = true;
        Do(driver, "tap Graphic", "tap pattern-0006-stars", "step 0.5", "tap My Patterns", $"tap {id}", "see PassingNotice/Toasts/Toast",
            "tap Graphic", "tap pattern-0006-stars", "see Pattern/Decisions/Done", "step 0.5");
        // The notice may have gone by itself, and then there is nothing to tap away.
        if (ScreenReader.Find("PassingNotice/Toasts/Toast") != null) Do(driver, "tap PassingNotice/Toasts/Toast", "step 2");
        Do(driver, "tap Pattern/Decisions/Done", "see Regions");

        // Whoever presses "Done" at once stays to hear that it can't be had. The next press leads on.
        Do(driver, "tap My Patterns", $"tap {id}", "tap Bar/Save", "see PassingNotice/Toasts/Toast", "see Regions");
        slow.IsMissing = false;

        // However often it is pressed meanwhile.
        slow.Delay = 30;
        Do(driver, "step 5", $"tap {id}", "tap Bar/Save", "step 1", "tap Bar/Save", "see PassingNotice/Toasts/Toast", "step 1", "see Regions");
        slow.Delay = 1;
        // Turns to the next region before the second of delay is over. The picture belongs to the
        // region that was left, and must not land on the one that is current when it arrives.
        Do(driver, $"tap {id}", "tap 207,584", "step 2");
        Assert.NotEqual(id, Editor.StyleEditor.Export()!.Pattern!.TextureId);
        Do(driver, $"tap {id}", "tap Bar/Save", "gone Regions");
        // One region was left while its picture loaded, the other was saved right after the tap;
        // both have to wear the pattern.
        Assert.Equal(2, Editor.Export()!.Splits![0].Regions!.Count(region => region.Style!.Pattern?.TextureId == id));
    });

    [Fact]
    public void Each_of_ten_thousand_kept_styles_has_its_own_picture() => stage.Run(() =>
    {
        using var driver = new Driver();
        Do(driver, "gallery wearable-editor", "see Style", "step 1");
        // The made-up styles borrow a surface that a garment really uses, so that a picture can be
        // drawn of them.
        var surface = Editor.Export()!.Splits![0].Regions![0].Style!.SurfaceTextureId;
        // The largest color is 9999 * 1677 = 16,768,323, just below 2^24 = 16,777,216, so no two
        // of the ten thousand share one.
        Stage.Run(ServiceManager.Need<IDataRepository<Style>>()
            .BatchCreateAsync([.. Enumerable.Range(0, 10000).Select(i => new Style { Color = Color.FromRgb(i * 1677), SurfaceTextureId = surface })]));
        Do(driver, "tap Panel/Style", "see Regions", "tap Bar/Styles", "tap StylesQuestion/Cancel", "see KeptStyles", "drag 380,700 20,700 0.1", "step 3");
        StyleEntryView[] cells = [.. Scenes.Find("KeptStyles")!.GetAllBelow<StyleEntryView>()];
        // The loop would pass without looking at anything if no cell were there.
        Assert.NotEmpty(cells);
        foreach (var cell in cells)
        {
            // Asking again has to give the very object that the cell shows, not just an equal
            // picture. A cell that still held the picture of a style scrolled past would fail
            // here.
            var picture = ServiceManager.Need<StyleThumbnailRenderer>().RenderStyleThumbnailAsync(cell.Item);
            Assert.Same(picture.Result.Item, cell.icon.Texture);
        }
    });

    /// <summary>Their pictures come later, or not at all.</summary>
    private sealed class SlowPatterns(ICustomPatternService patterns) : ICustomPatternService
    {
        /// <summary>
        /// Looked at after the delay, so changing it also decides over loads that are already
        /// waiting.
        /// </summary>
        public bool IsMissing { get; set; }

        /// <summary>
        /// Seconds, read when a load begins. A change doesn't shorten or lengthen a load that is
        /// under way.
        /// </summary>
        public float Delay { get; set; } = 1;

        public async Task<Ref<Texture>> LoadCustomPatternTextureAsync(string customPatternId)
        {
            await Waits.Seconds(Delay);
            return IsMissing ? default : await patterns.LoadCustomPatternTextureAsync(customPatternId);
        }

        /// <summary>
        /// From here on calls go straight to the wrapped service, also those for the patterns of
        /// another user and for deleted ones, so neither the delay nor IsMissing touches them.
        /// </summary>
        public Task InitializeAsync() => patterns.InitializeAsync();

        public Task<bool> DoesCustomPatternExistAsync(string? patternId) => patterns.DoesCustomPatternExistAsync(patternId);

        public Task<string?> DoesCustomPatternFromOtherUser(string patternId) => patterns.DoesCustomPatternFromOtherUser(patternId);

        public Task<int> GetCustomPatternsCountAsync() => patterns.GetCustomPatternsCountAsync();

        public Task<List<string>> GetAllCustomPatternIdsAsync() => patterns.GetAllCustomPatternIdsAsync();

        public Task<Ref<Texture>> LoadCustomPatternTextureAsync(string userId, string customPatternId) =>
            patterns.LoadCustomPatternTextureAsync(userId, customPatternId);

        public Task<Ref<Texture>> LoadDeletedPatternTextureAsync(string customPatternId) => patterns.LoadDeletedPatternTextureAsync(customPatternId);

        public Task<Pattern?> LoadCustomPatternAsync(string customPatternId) => patterns.LoadCustomPatternAsync(customPatternId);

        public Task<string?> CreateOrUpdateCustomPatternAsync(Texture newPattern, Pattern? pattern, string? customPatternId) =>
            patterns.CreateOrUpdateCustomPatternAsync(newPattern, pattern, customPatternId);

        public Task<bool> DeletePatternAsync(string customPatternId) => patterns.DeletePatternAsync(customPatternId);

        public Task DeleteAllPatternsAsync() => patterns.DeleteAllPatternsAsync();
    }

    private static void Do(Driver driver, params string[] lines)
    {
        foreach (var line in lines) driver.Do(line, TextWriter.Null);
    }

    /// <summary>
    /// In half of the cases it looks for a deep button that can be pressed now, and picks one by
    /// chance. Where none is open it falls through to the rest: one in ten is a drag across the
    /// lower part of the screen, the others are taps anywhere but at the very edge.
    /// </summary>
    private string Gesture()
    {
        // Chance alone rarely finds the ways to the deepest panels.
        if (random.Next(2) == 0 && deepWays.Select(way => Press(way)).OfType<string>().ToArray() is { Length: > 0 } open) return open[random.Next(open.Length)];
        return random.Next(10) == 0
            ? $"drag {random.Next(414)},{random.Next(500, 800)} {random.Next(414)},{random.Next(500, 800)} 0.1"
            : $"tap {random.Next(8, 406)},{random.Next(40, 880)}";
    }

    /// <summary>
    /// Gives null for a button that is missing or can't be pressed. Pixels count from the bottom
    /// and script lines from the top: on a screen 1792 pixels high, the pixel 414,624 becomes "tap
    /// 207,584", as (1792 - 624) / 2 = 584.
    /// </summary>
    private static string? Press(string way) =>
        // Two pixels are one unit.
        ScreenReader.Find(way) is { } button && ScreenReader.WhyNotPressable(button, out var pixel) == null
            ? string.Create(CultureInfo.InvariantCulture, $"tap {pixel.X / 2:0},{(VirtualScreen.Height - pixel.Y) / 2:0}") : null;

    /// <summary>
    /// Goes from the outside in: first the cloth of each piece, then the chosen piece, and while a
    /// style is edited also its region and the controls of the panel. In other states it returns
    /// without a verdict.
    /// </summary>
    private void Check()
    {
        // Elsewhere, something is only tried on.
        if (Editor.State is not (UgcwEditorState.EditingSplit or UgcwEditorState.EditingStyle)) return;
        var design = Editor.Export()!;
        foreach (var piece in design.Splits!) CheckCloth(piece);
        var current = design.Splits.Single(piece => piece.ElementId == Editor.WearableEditor.CurrentSplit!.ElementId);
        Assert.Equal(current.ElementId, Editor.SplitEditor.CurrentSelectedElementId);
        // While a piece is chosen, it has to be the only one marked. While a style is edited no
        // mark is needed, which is why the id is added, but a mark on another piece still fails.
        Assert.Equal([current.ElementId], Marked<ElementIdView>().Concat(Editor.State == UgcwEditorState.EditingStyle ? [current.ElementId] : []).Distinct());
        if (Editor.State != UgcwEditorState.EditingStyle) return;

        // The marked region is recognised by the color of its outline, and there must be exactly
        // one. Region numbers begin at 1, the list of regions at 0.
        var region = Scenes.Find("Regions")!.GetAllBelow<RegionView>().Single(cell => cell.outline.BorderColor == cell.selectedOutlineColor).Item.RegionNumber;
        var (style, panel) = (current.Regions![region - 1].Style!, Scenes.Find("Styles")!.Get<StyleEditorView>()!);
        Assert.True(style.IsEquivalentTo(Editor.StyleEditor.Export()));
        // A style without a pattern and a list without a choice are brought to the same value, so
        // that they agree.
        Assert.Equal((style.SurfaceTextureId, style.Pattern?.TextureId ?? ""), (panel.materialsView.SelectedItem, panel.patternsView.SelectedItem ?? ""));
        Assert.Equal(style.Color.ToRgba32(), panel.colorPicker.Color.ToRgba32());
        // What is grey takes no presses.
        Assert.All([panel.undoButton, panel.redoButton], step => Assert.Equal(step.icon.Color == step.activeColor, step.button.Interactable));
    }

    private static IEnumerable<string> Marked<T>() where T : ThumbnailView<string> =>
        Scenes.Find("Shapes")!.GetAllBelow<T>().Where(cell => cell.selectedBackground.IsActive).Select(cell => cell.Item);

    private void CheckCloth(Split piece)
    {
        // The cloth of a piece is found by its name among the direct children of the garment, and
        // there must be just one.
        var cloth = scene.Garment!.Render.Root!.Children.Single(element => element.Name == "Element: " + piece.ElementId);
        Assert.True(cloth.IsActive);
        var material = cloth.GetBelow<MeshRenderer>()!.SharedMaterial!;
        foreach (var region in piece.Regions!)
        {
            // The material counts its regions from 0, so region 1 is found in slot 0.
            var (i, style) = (region.RegionNumber - 1, region.Style!);
            Assert.Equal(style.Color.ToRgba32(), material.GetColor(PluroShaderRegionProperty.Color, i).ToRgba32());
            // Holds in both directions: a pattern needs its texture, and a region that lost its
            // pattern must not keep the old one. The scale is compared only where there is a
            // pattern to be scaled.
            Assert.Equal(string.IsNullOrEmpty(style.Pattern?.TextureId), material.GetTexture(PluroShaderRegionProperty.PatternTexture, i) == null);
            if (!string.IsNullOrEmpty(style.Pattern?.TextureId))
                Assert.Equal(style.Pattern.Scale, material.GetFloat(PluroShaderRegionProperty.PatternScale, i));
        }
    }
}

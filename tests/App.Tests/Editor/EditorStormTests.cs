/*
 * Walks a graph of scripted steps with random presses and, at regular pauses, compares the editor
 * with what the graph says it should show. The constructor builds the graph and keeps its steps in
 * a list. The test then presses, lets a little time pass, and after each 40th press waits for
 * loads to end before it checks breadcrumbs, bar, undo buttons, picker and drawer. Presses, delays
 * and some answers draw from one seeded random source, so the order of draws decides the whole
 * run.
 */
using System.Numerics;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Stage;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;
using static Moxaris.Customization.Framework.Navigation.Contents;

namespace Moxaris.App.Tests.Editor;

/// <summary>Somebody presses everything, as fast as they can, while steps take their time.</summary>
public sealed class EditorStormTests : AppTest
{
    /// <summary>
    /// 2000 presses with a pause after each 40th make at most 50 checks, fewer if the editor
    /// happens to be closed at a pause.
    /// </summary>
    private const int Presses = 2000, Pause = 40;

    private readonly List<ScriptedStep> steps = [];
    /// <summary>
    /// One draw more or less, even for a delay, shifts all that come after it and gives another
    /// run.
    /// </summary>
    private readonly Random random = new(7);
    private readonly NavigationGraph graph;
    private EditorOnScreen editor = null!;

    public EditorStormTests()
    {
        var closed = Leaf("Closed", 112);
        // Leaf has just added its step as the last one, so this replaces the Accept that Make gave
        // it: the step takes its time and then answers false.
        steps[^1].Accept = async () =>
        {
            await Take();
            return false;
        };
        // Arguments are evaluated from left to right, which fixes the order in the list: Closed is
        // 0, the step of Design 1, Pen 2, Ink 3, Cut 4, then the step of the graph 5, Tops 6 and
        // so on up to Skin 10. Make goes by this order when it hands out an Answer.
        var drawing = Contents.Editor("Design", null, Make(), Place("Draw", null, Leaf("Pen", 128), Leaf("Ink", 264)), Leaf("Cut", 112));
        graph = Graph("Moxari", Make(),
            Place("Clothes", null, Leaf("Tops", 128).Leading(toEdit: drawing), Leaf("Shoes", 128), closed),
            Place("Face", null, Place("Eyes", null, Leaf("Colour", 112)), Leaf("Lips", 200)),
            Leaf("Skin", 112));

        // The heights given to it are 264 or less, which CheckDrawer relies on.
        NavigationNode Leaf(string name, float height) => Page(name, null, Make(new PickingStep(Take)), height);
    }

    private Customizer Customizer => editor.Customizer;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void At_rest_all_is_as_after_a_slow_walk(bool isFullScreen)
    {
        editor = new(isFullScreen);
        new Node("Input").Add<InputProvider>();
        ServiceManager.RegisterSelf(new PictureInPictureCameraProvider(LookStage.Make(Color.Black).VirtualCameraService.CameraController.OutputCamera));
        var stageWindow = new Area(Canvas.Make("Over").Node, StyleSheet.Light).StageWindow("Window");
        for (var i = 1; i <= Presses; i++)
        {
            PressSomething();
            Step(random.Next(0, 24));
            if (i % Pause != 0) continue;
            // The longest load, a way there and a way back.
            Step(600);
            // A press may have closed the editor, and then there is no place to compare; the next
            // press opens it again. The full screen view has no drawer, so no window is passed for
            // it.
            if (Customizer.IsEditing) CheckPlace(isFullScreen ? null : stageWindow);
        }
        // The last presses may have left a load or a command under way. Stopping has to end the
        // steps even then, without a problem being noted.
        Run(Customizer.StopCustomization());
        Step(300);
        Assert.All(steps, step => Assert.True(step.IsOver));
        Assert.Empty(Problems);
    }

    /// <summary>
    /// Works out the expected state from the graph and the current node, then compares the view
    /// with it. Call it at rest, since the two may differ during a load.
    /// </summary>
    private void CheckPlace(PictureInPictureController? stageWindow)
    {
        var way = new List<INavigationNode>();
        // Climbs from the current node towards the root and puts each stackable node in front, so
        // the list runs from the top down. The climb also ends where ParentOf finds nothing.
        for (var node = Customizer.CurrentNode; node != null; node = node.IsRootNode ? null : ParentOf(node))
            if (node.IsStackable) way.Insert(0, node);
        Assert.Equal(way.Select(node => node.Config!.BreadcrumbName), Customizer.GetBreadCrumbs());
        // The bar shows the children of the deepest stackable node, with brackets round the
        // current node if it is one of them.
        Assert.Equal(string.Join(" ", way[^1].Children.Select(node => node == Customizer.CurrentNode ? $"[{NameOf(node)}]" : NameOf(node))), editor.Bar);
        Assert.Equal((Customizer.HasUndo(), Customizer.HasRedo()), editor.History);
        // Null where the place has no controller or one of the plain steps from Make(); the picker
        // must then have no source.
        var step = Customizer.CurrentNode!.Config!.CustomizationController as PickingStep;
        Assert.Equal(step, Customizer.View.PrimaryItemPicker.Source);
        Assert.Equal(step is { Selected: >= 0 } ? [step.Selected] : [],
            editor.Cells.Where(cell => cell._selectedView.IsActive).Select(cell => cell.Index).Distinct());
        if (stageWindow != null) CheckDrawer(step, stageWindow);
        Assert.True(Customizer._inputGroup.IsInteractable);
        // The steps whose Visits end in 's' must be just the one that controls the current place,
        // or none if its controller isn't in the list.
        Assert.Equal(steps.Where(step => step.Visits.EndsWith('s')), steps.Where(step => step == Customizer.CurrentNode!.Config!.CustomizationController));
    }

    private void CheckDrawer(PickingStep? step, PictureInPictureController stageWindow)
    {
        var drawer = (CustomizerDrawerView)Customizer.View;
        // Colour with 112 gives 230 and Ink with 264 gives 382. As that stays below 384, a size
        // above this height can only be 384 or 768, and at those two the gallery must have the
        // step as its source.
        var height = 118 + Customizer.CurrentNode!.Config!.CustomizerViewConfig.customizationEditorHeight;
        Assert.Contains(drawer._panel.Size, step == null ? [height] : new[] { 60, height, 384, 768 });
        Assert.Equal(drawer._panel.Size > height ? step : null, drawer._galleryItemPicker.Source);
        Assert.Equal(drawer._panel.Size == 768, stageWindow.IsEnabled);
    }

    private static string NameOf(INavigationNode node) => node.Config!.CustomizerViewConfig.navBarButtonName;

    /// <summary>
    /// Searches the graph for the first node that has the child among its children; null if there
    /// is none.
    /// </summary>
    private INavigationNode? ParentOf(INavigationNode child) =>
        graph.nodes.OfType<INavigationNode>().FirstOrDefault(node => node.Children.Contains(child));

    /// <summary>
    /// Waits for nothing that it starts, so the next press may come in the middle of a load.
    /// </summary>
    private void PressSomething()
    {
        if (!Customizer.IsEditing)
        {
            Customizer.StartCustomization(graph).Forget();
            return;
        }
        // The first case that fits a draw wins, and where its guard fails the draw falls to a
        // later one: 10 goes back if there are neither buttons nor an editing node, and 75 without
        // cells pulls the drawer.
        switch (random.Next(100))
        {
            case < 40 when editor.Buttons is { Count: > 0 } buttons: buttons[random.Next(buttons.Count)].onClick.Invoke(); break;
            case < 60 when Customizer.HasEditingNode: Customizer.GoToEditItemNode(); break;
            case < 70: Customizer.GoBack(random.Next(3)); break;
            case < 72: Customizer.RegisterCommand(new SlowChange(), onMainStack: random.Next(2) == 0); break;
            case < 78 when editor.Cells is { Count: > 0 } cells: cells[random.Next(cells.Count)]._button.onClick.Invoke(); break;
            case < 80: editor.Pull(random.Next(1, 5)); break;
            case < 85: editor.Press(bar => bar._undoButton); break;
            case < 90: editor.Press(bar => bar._redoButton); break;
            case < 92: editor.Press(bar => bar._saveButton); break;
            case < 95: editor.Press(bar => bar._submitButton); break;
            case < 98: editor.Press(bar => bar._exitButton); break;
            case 99: Customizer.StopCustomization().Forget(); break;
        }
    }

    private ScriptedStep Make(ScriptedStep? step = null)
    {
        step ??= new();
        step.Accept = async () =>
        {
            await Take();
            return true;
        };
        // The count is read before the step is added, so steps 0, 3, 6 and 9 (Closed, Ink, Tops
        // and Lips) get an Answer, which is true three times out of four.
        if (steps.Count % 3 == 0)
        {
            step.Answer = async () =>
            {
                await Take();
                return random.Next(4) > 0;
            };
        }
        steps.Add(step);
        return step;
    }

    /// <summary>
    /// About a third of the waits are over at once, so that what follows an await also runs without
    /// a break; the others last up to just under 2 seconds.
    /// </summary>
    private Task Take() => random.Next(3) == 0 ? Task.CompletedTask : Waits.Seconds(2 * random.NextSingle());

    /// <summary>
    /// Changes nothing, but keeps undo and redo busy for 0.3 seconds, so that other presses fall
    /// into that time.
    /// </summary>
    private sealed class SlowChange : ICommand
    {
        public Task ExecuteAsync(CancellationToken cancellationToken) => Waits.Seconds(0.3f);

        public Task UndoAsync(CancellationToken cancellationToken) => Waits.Seconds(0.3f);
    }

    /// <summary>Offers things, and takes its time for everything.</summary>
    private sealed class PickingStep(Func<Task> take) : ScriptedStep, IItemPickerDataSource
    {
        /// <summary>
        /// -1 means that nothing is selected. After that only Pick sets it, so each change can be
        /// undone.
        /// </summary>
        public int Selected { get; private set; } = -1;

        public override void StartCustomization()
        {
            base.StartCustomization();
            Customizer!.View.PrimaryItemPicker.Show(this);
        }

        public override void StopCustomization()
        {
            base.StopCustomization();
            Customizer!.View.PrimaryItemPicker.Hide();
        }

        /// <summary>
        /// Undoing a Pick changes Selected alone, so the picker has to be told to read it again.
        /// </summary>
        public override void OnUndoRedo() => Customizer!.View.PrimaryItemPicker.RefreshSelection();

        public async Task<int> InitializeAndGetCountAsync()
        {
            await take();
            return 30;
        }

        public async Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken)
        {
            await take();
            // A press that was cancelled during the wait leaves neither a selection nor a command
            // behind.
            if (cancellationToken.IsCancellationRequested) return false;
            // Selected is read after the wait, so undo returns to what was selected just before
            // this change and not to what was selected at the press.
            var change = new Pick(this, Selected, index);
            await change.ExecuteAsync(default);
            Customizer!.RegisterCommand(change, onMainStack: false);
            return true;
        }

        public async Task<bool> InitializeCellViewAsync(ItemPickerCellView view, int index, bool isSelected, CancellationToken cancellationToken)
        {
            // Set before the wait, so that a cell still loading can already be told by its index.
            view.Index = index;
            await take();
            return true;
        }

        public void DisposeCellViewAsync(ItemPickerCellView view, int index) => view.Dispose();

        public int GetCurrentSelectedIndex() => Selected;

        public ItemPickerCellView GetCellTemplate(int index) => ItemPickerTemplates.PictureCell.Root.Get<ItemPickerCellView>()!;

        public Vector2 GetCellSize(int index) => new(88, 96);

        public ItemPickerCtaConfig? GetCtaConfig() => null;

        public ItemPickerLayoutConfig? GetLayoutConfig() => null;

        private sealed class Pick(PickingStep step, int before, int after) : ICommand
        {
            public Task ExecuteAsync(CancellationToken cancellationToken) => Set(after);

            public Task UndoAsync(CancellationToken cancellationToken) => Set(before);

            private Task Set(int selected)
            {
                step.Selected = selected;
                return Task.CompletedTask;
            }
        }
    }
}

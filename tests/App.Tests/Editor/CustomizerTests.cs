/*
 * Tests how the customizer walks through a graph of places, pages and a nested editor when people
 * tap fast, go back, or meet steps that wait, refuse or fail. The constructor builds the graph
 * with a ScriptedStep behind most nodes, and a test replaces what a step answers, often with a
 * gate it opens later. Open starts the editor, Go walks and checks the way, and Rest lets all that
 * can finish do so. The checks read the breadcrumbs, the bar, the undo and redo state, and the
 * letters each step collects in Visits.
 */
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;
using static Moxaris.Customization.Framework.Navigation.Contents;

namespace Moxaris.App.Tests.Editor;

public sealed class CustomizerTests : AppTest
{
    private readonly EditorOnScreen editor;
    /// <summary>
    /// Visits tells what became of a step: "ias" is open, "iastd" was open and has been left, and
    /// "iad" was asked but never opened.
    /// </summary>
    private readonly ScriptedStep start = new(), tops = new(), shoes = new(), skin = new(), design = new(), draw = new();
    private readonly NavigationNode topsPage, shoesPage, clothes, skinPage, designer, drawing;
    private readonly NavigationGraph graph;

    /// <summary>
    /// Clothes holds Tops and Shoes and lies beside Skin below the start. Design is an editor of
    /// its own, with Draw inside it, and is reached from Tops as the node for editing.
    /// </summary>
    public CustomizerTests()
    {
        topsPage = Page("Tops", null, tops);
        shoesPage = Page("Shoes", null, shoes);
        clothes = Place("Clothes", null, topsPage, shoesPage);
        skinPage = Page("Skin", null, skin);
        drawing = Place("Draw", null);
        // Place is given no step here, so the one for Draw is set on its config by hand.
        drawing.customizationConfig!._customizationController = draw;
        designer = Contents.Editor("Design", null, design, drawing);
        topsPage.Leading(toEdit: designer);
        graph = Graph("Moxari", start, clothes, skinPage);
        editor = new();
        Step();
    }

    private Customizer Customizer => editor.Customizer;

    [Fact]
    public void Walking_keeps_the_way_and_opens_each_place_at_its_last_page()
    {
        Open();
        // A place that is entered without a page of its own being open shows its name twice.
        Go(clothes, "Moxari > Clothes > Clothes");
        Go(topsPage, "Moxari > Clothes > Tops");
        Assert.Equal("ias", tops.Visits);
        Go(shoesPage, "Moxari > Clothes > Shoes");
        Assert.Equal("iastd", tops.Visits);
        // Tops and Shoes are pages of one place, so going from one to the other adds no step to go
        // back. One step back leaves Clothes altogether.
        Customizer.GoBack(1);
        Rest();
        Assert.Equal("Moxari > Moxari", editor.Way);
        Go(skinPage, "Moxari > Skin");
        Go(clothes, "Moxari > Clothes > Clothes");
        Customizer.GoBack(1);
        Rest();
        // Back from Clothes leads to the start as it was left, which is at Skin. The brackets in
        // the bar mark the page that is open.
        Assert.Equal("Moxari > Skin", editor.Way);
        Assert.Equal("Clothes [Skin]", editor.Bar);
        Assert.Empty(Problems);
    }

    [Fact]
    public void Of_three_quick_taps_the_last_one_counts()
    {
        Open();
        var gate = new Completion();
        // Holds the first move open, so that the next two taps come while it is still undecided.
        tops.Accept = () => Answer(gate);
        Customizer.GoToNode(topsPage, isGoingBack: false);
        Customizer.GoToNode(shoesPage, isGoingBack: false);
        Customizer.GoToNode(skinPage, isGoingBack: false);
        Rest();
        Assert.Equal("Moxari > Skin", editor.Way);
        gate.TrySetResult();
        Rest();
        // Tops was asked but never opened, even though its answer came in the end. Shoes was
        // opened and left again on the way to Skin.
        Assert.Equal(("iad", "iastd", "ias"), (tops.Visits, shoes.Visits, skin.Visits));
        Assert.Empty(Problems);
    }

    [Fact]
    public void Who_taps_twice_waits_once_and_who_comes_back_in_time_still_gets_in()
    {
        Open();
        var gate = new Completion();
        design.Accept = () => Answer(gate);
        // The designer is asked, given up for Skin, and wanted again twice before it has answered.
        // The one answer has to serve all these taps.
        Customizer.GoToNode(designer, isGoingBack: false);
        Customizer.GoToNode(skinPage, isGoingBack: false);
        Customizer.GoToNode(designer, isGoingBack: false);
        Customizer.GoToNode(designer, isGoingBack: false);
        gate.TrySetResult();
        Rest();
        Assert.Equal("Design > Design", editor.Way);
        // A single visit: neither the return nor the double tap may begin the step a second time.
        Assert.Equal("ias", design.Visits);
        editor.Press(bar => bar._submitButton);
        Rest();
        // The tap on Skin in between has counted, too, since that is where leaving the designer
        // leads.
        Assert.Equal("Moxari > Skin", editor.Way);
    }

    [Fact]
    public void Whoever_goes_back_takes_along_what_the_step_is_still_at()
    {
        Open();
        Go(designer, "Design > Design");
        Go(drawing, "Design > Draw > Draw");
        var gate = new Completion();
        draw.Answer = () => Answer(gate);
        Customizer.GoBack(1);
        Rest();
        // Going back waits for the answer of the step being left. As long as the gate is closed,
        // the way stays the same.
        Assert.Equal("Design > Draw > Draw", editor.Way);
        gate.TrySetResult();
        Rest();
        Assert.Equal("Design > Design", editor.Way);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_step_that_refuses_or_fails_leaves_everything_as_it_was(bool fails)
    {
        Open();
        Go(skinPage, "Moxari > Skin");
        design.Accept = () => fails ? throw new IOException("broken") : Task.FromResult(false);
        Go(designer, "Moxari > Skin");
        Assert.Equal(fails ? ["exception broken"] : [], Problems);
        // Skin was neither stopped nor begun anew, because the designer is asked before the
        // current step is left.
        Assert.Equal("ias", skin.Visits);
        Customizer.RegisterCommand(new Change(), onMainStack: false);
        // History is the pair of undo and redo. A refused move must leave the history of the page
        // in use, so that a command registered now can be undone.
        Assert.Equal((true, false), editor.History);
    }

    [Fact]
    public void A_step_may_lead_on_as_soon_as_it_starts()
    {
        // The step moves on from within its own start, while the move that opened it isn't over.
        // It must still be ended properly, which "iastd" shows.
        design.Started = () => design.Customizer!.GoToNode(drawing, isGoingBack: false);
        Open();
        Go(designer, "Design > Draw > Draw");
        Assert.Equal("iastd", design.Visits);
        Assert.Empty(Problems);
    }

    [Fact]
    public void A_page_that_another_node_stands_for_is_remembered_and_marked()
    {
        // The clothes list this node, but walking to it opens the page it evaluates to. Way and
        // bar have to show that page.
        var chosen = new Chosen { Node = Page("Bags", null, new ScriptedStep()) };
        clothes.Connect(nameof(clothes.childNodes), chosen);
        Open();
        Go(clothes, "Moxari > Clothes > Clothes");
        Customizer.GoToNode(chosen, isGoingBack: false);
        Rest();
        Assert.Equal(("Moxari > Clothes > Bags", "Tops Shoes [Bags]"), (editor.Way, editor.Bar));
        Go(designer, "Design > Design");
        editor.Press(bar => bar._exitButton);
        Rest();
        // The return from the editor has to find the page again, although the graph lists Chosen
        // and not the page itself.
        Assert.Equal(("Moxari > Clothes > Bags", "Tops Shoes [Bags]"), (editor.Way, editor.Bar));
        Assert.Empty(Problems);
    }

    [Fact]
    public void A_step_that_fails_while_it_is_asked_for_its_buttons_holds_up_nobody()
    {
        tops.Options = () => throw new IOException("no buttons");
        Open();
        Go(topsPage, "Moxari > Tops");
        Go(skinPage, "Moxari > Skin");
        Assert.Equal(("iastd", "ias"), (tops.Visits, skin.Visits));
        // How often the step is asked for its buttons is left open, but no other problem may be
        // reported.
        Assert.All(Problems, problem => Assert.Equal("exception no buttons", problem));
    }

    [Fact]
    public void Back_in_the_middle_of_a_transition_the_step_begins_anew()
    {
        Open();
        Go(skinPage, "Moxari > Skin");
        Customizer.GoToNode(clothes, isGoingBack: false);
        // Few enough steps to be in the middle of the transition, when Skin has been left but
        // Clothes hasn't settled.
        Step(3);
        Customizer.GoBack(1);
        Step(3);
        Assert.Equal("Moxari > Skin", editor.Way);
        Rest();
        // Skin had already ended, so it can't just go on: the first visit is complete and a second
        // one begins.
        Assert.Equal("iastdias", skin.Visits);
        Assert.Empty(Problems);
    }

    [Fact]
    public void An_editor_within_the_editor_has_its_own_history_and_is_left_as_a_whole()
    {
        Open();
        Go(clothes, "Moxari > Clothes > Clothes");
        Go(topsPage, "Moxari > Clothes > Tops");
        // Registered before the designer opens, so it belongs to the outer history and must be out
        // of reach inside.
        Customizer.RegisterCommand(new Change(), onMainStack: false);
        Customizer.GoToEditItemNode();
        Rest();
        Assert.Equal("Design > Design", editor.Way);
        Assert.False(Customizer.HasUndo());
        // This one goes past the designer's history to the main one, so the buttons inside stay
        // off.
        Customizer.RegisterCommand(new Change(), onMainStack: true);
        Assert.Equal((false, false), editor.History);
        Go(drawing, "Design > Draw > Draw");
        // Exit is pressed in Draw, two levels deep, and leaves the whole designer at once. Going
        // back would lead to Design first.
        editor.Press(bar => bar._exitButton);
        Rest();
        Assert.Equal("Moxari > Clothes > Tops", editor.Way);
        // Two undos are possible here: the change made before the designer opened, and the one
        // sent to the main history from inside it.
        editor.Press(bar => bar._undoButton);
        Step();
        editor.Press(bar => bar._undoButton);
        Step();
        Assert.Equal((false, true), editor.History);
        Customizer.ClearUndoRedo();
        Assert.Equal((false, false), editor.History);
    }

    [Fact]
    public void Two_taps_on_an_action_act_once()
    {
        var (gate, created) = (new Completion(), 0);
        design.Answer = () => Answer(gate);
        Customizer.CreateRequested += () => created++;
        Open();
        Go(clothes, "Moxari > Clothes > Clothes");
        Go(designer, "Design > Design");
        editor.Press(bar => bar._createButton);
        Step(6);
        // The second press comes while the step still answers, the third just after it has.
        // Neither may act, either on the designer or on the editor below it.
        editor.Press(bar => bar._createButton);
        gate.TrySetResult();
        Step(6);
        editor.Press(bar => bar._createButton);
        Rest();
        // In the designer the action ends with its own step: it was asked once, the designer
        // closed, and the event of the customizer wasn't raised.
        Assert.Equal(("Moxari > Clothes > Clothes", 1, 0), (editor.Way, design.Asked, created));

        editor.Press(bar => bar._createButton);
        Step(6);
        editor.Press(bar => bar._createButton);
        Rest();
        // Outside the designer the same button raises the event, once for two presses, and leads
        // back to the start.
        Assert.Equal(("Moxari > Moxari", 1), (editor.Way, created));
    }

    [Fact]
    public void Nobody_gets_lost_who_taps_on_while_a_finished_editor_closes()
    {
        Open();
        Go(skinPage, "Moxari > Skin");
        Go(designer, "Design > Design");
        var gate = new Completion();
        // Set after Skin was first entered, so it holds up the return from the designer and not
        // the way there.
        skin.Accept = () => Answer(gate);
        editor.Press(bar => bar._saveButton);
        Customizer.GoToNode(drawing, isGoingBack: false);
        gate.TrySetResult();
        Rest();
        Assert.Equal("Moxari > Skin", editor.Way);
        // The tap aims into the designer that is being closed. It must be dropped, or the user
        // would end up in a part of an editor that is gone.
        Assert.Empty(draw.Visits);
    }

    [Fact]
    public void A_refused_action_keeps_the_user_where_they_are()
    {
        var told = 0;
        // Clothes has no step of its own, so the step of the start answers for it. When that
        // fails, there is no event and no move.
        start.Answer = () => throw new IOException("no connection");
        Customizer.SaveRequested += () => told++;
        Open();
        Go(clothes, "Moxari > Clothes > Clothes");
        editor.Press(bar => bar._saveButton);
        Rest();
        Assert.Equal(("Moxari > Clothes > Clothes", 0), (editor.Way, told));
        Assert.Equal(["exception no connection"], Problems);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_could_not_be_served_stands_where_they_were_and_can_still_undo(bool hasClosed)
    {
        Open();
        Go(clothes, "Moxari > Clothes > Clothes");
        Go(shoesPage, "Moxari > Clothes > Shoes");
        Customizer.RegisterCommand(new Change(), onMainStack: false);
        editor.Press(bar => bar._saveButton);
        Rest();
        Assert.Equal("Moxari > Moxari", editor.Way);
        // Read before the editor may be stopped. It keeps enough to return to the page and its
        // history, even after closing.
        var way = Customizer.MainWay!;
        if (hasClosed) Run(Customizer.StopCustomization());
        Run(Customizer.GoOnAsync(way));
        Rest();
        Assert.Equal(("Moxari > Clothes > Shoes", (true, false)), (editor.Way, editor.History));
    }

    [Fact]
    public void A_command_that_fails_gives_the_touches_back()
    {
        Open();
        Customizer.RegisterCommand(new Change { Undo = () => throw new IOException("broken") }, onMainStack: false);
        editor.Press(bar => bar._undoButton);
        Step(2);
        // The touches are locked while a command runs and must be given back when it throws.
        Assert.True(Customizer._inputGroup.IsInteractable);
        // The failed command still moves over to redo, and can be run again from there.
        Assert.Equal((false, true), editor.History);
        editor.Press(bar => bar._redoButton);
        Step(2);
        Assert.Equal((true, false), editor.History);
    }

    [Fact]
    public void Stopping_ends_what_waits_and_the_last_wish_decides_whether_the_editor_is_open()
    {
        Open();
        Go(skinPage, "Moxari > Skin");
        var gate = new Completion();
        tops.Accept = () => Answer(gate);
        Customizer.GoToNode(topsPage, isGoingBack: false);
        var (first, second) = (Customizer.StopCustomization(), Customizer.StopCustomization());
        // A second stop while the first is running gives the same task and doesn't begin another
        // one.
        Assert.Same(first, second);
        var again = Customizer.StartCustomization(graph);
        // The step at Tops still waits here. Stopping must not depend on its answer, or this would
        // never end.
        Run(first);
        gate.TrySetResult();
        Run(again);
        Rest();
        Assert.Equal("Moxari > Moxari", editor.Way);
        Assert.Equal(("iad", "iastd"), (tops.Visits, skin.Visits));

        var stopped = Customizer.StopCustomization();
        // A start between two stops. The last wish is to stop, so the editor must stay closed and
        // leave no buttons behind.
        Customizer.StartCustomization(graph).Forget();
        Customizer.StopCustomization().Forget();
        Run(stopped);
        Rest();
        Assert.False(Customizer.IsEditing);
        Assert.Empty(editor.Buttons);
        Assert.Empty(Problems);
    }

    [Fact]
    public void Without_a_graph_nothing_opens()
    {
        Run(Customizer.StartCustomization(null));
        Assert.False(Customizer.IsEditing);
        Assert.Contains("Log No nav graph assigned to the customizer", Reports);
    }

    /// <summary>
    /// Stands for a step that takes its time: it agrees once the gate is completed and throws if
    /// the gate fails.
    /// </summary>
    private static async Task<bool> Answer(Completion gate)
    {
        await gate;
        return true;
    }

    private void Open()
    {
        Run(Customizer.StartCustomization(graph));
        Rest();
    }

    private void Go(INavigationNode node, string way)
    {
        Customizer.GoToNode(node, isGoingBack: false);
        Rest();
        Assert.Equal(way, editor.Way);
    }

    /// <summary>
    /// A fixed number of steps, not a wait for some state, so it also returns while a gate holds a
    /// move up.
    /// </summary>
    private static void Rest() => Step(60);

    /// <summary>
    /// A node that stands for another one. Node is set directly, so there is nothing to link.
    /// </summary>
    private sealed class Chosen : NavigationEvaluationNode
    {
        public required INavigationNode Node { get; init; }

        public override INavigationNode EvaluateAndGetNext() => Node;

        public override void Link() { }
    }

    private sealed class Change : ICommand
    {
        /// <summary>
        /// Undoing does nothing unless a test gives it something that fails.
        /// </summary>
        public Func<Task> Undo { get; init; } = () => Task.CompletedTask;

        public Task ExecuteAsync(CancellationToken cancellationToken) => Task.CompletedTask;

        public Task UndoAsync(CancellationToken cancellationToken) => Undo();
    }
}

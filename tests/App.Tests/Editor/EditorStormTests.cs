using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;
using static Moxaris.Customization.Framework.Navigation.Contents;

namespace Moxaris.App.Tests.Editor;

/// <summary>Somebody presses everything, as fast as they can, while steps take their time.</summary>
public sealed class EditorStormTests : AppTest
{
    private const int Presses = 2000, Pause = 40;

    private readonly ScriptedEditor editor = new();
    private readonly List<ScriptedStep> steps = [];
    private readonly Random random = new(7);
    private readonly NavigationGraph graph;

    public EditorStormTests()
    {
        var drawing = Contents.Editor("Design", null, Make(), Place("Draw", null, Page("Pen", null, Make()), Page("Ink", null, Make())), Page("Cut", null, Make()));
        var refused = Page("Closed", null, Make());
        steps[^1].Accept = async () =>
        {
            await Take();
            return false;
        };
        graph = Graph("Moxari", Make(),
            Place("Clothes", null, Page("Tops", null, Make()).Leading(toEdit: drawing), Page("Shoes", null, Make()), refused),
            Place("Face", null, Place("Eyes", null, Page("Colour", null, Make())), Page("Lips", null, Make())),
            Page("Skin", null, Make()));
    }

    private Customizer Customizer => editor.Customizer;

    [Fact]
    public void At_rest_all_is_as_after_a_slow_walk()
    {
        for (var i = 1; i <= Presses; i++)
        {
            PressSomething();
            Step(random.Next(0, 24));
            if (i % Pause != 0) continue;
            // The longest load, a way there and a way back.
            Step(600);
            if (Customizer.IsEditing) CheckPlace();
        }
        Run(Customizer.StopCustomization());
        Step(300);
        Assert.All(steps, step => Assert.True(step.IsOver && step.Visits.Length > 0));
        Assert.Empty(Problems);
    }

    private void CheckPlace()
    {
        var way = new List<INavigationNode>();
        for (var node = Customizer.CurrentNode; node != null; node = node.IsRootNode ? null : ParentOf(node))
            if (node.IsStackable) way.Insert(0, node);
        Assert.Equal(way.Select(node => node.Config!.BreadcrumbName), Customizer.GetBreadCrumbs());
        Assert.Equal(Customizer.CurrentNode, editor.View.Resolved);
        Assert.Contains(editor.View.Requested, new[] { way[^1], Customizer.CurrentNode });
        Assert.Equal((Customizer.HasUndo(), Customizer.HasRedo()), editor.View.History);
        Assert.True(Customizer._inputGroup.IsInteractable);
        Assert.Equal(steps.Where(step => step.Visits.EndsWith('s')), steps.Where(step => step == Customizer.CurrentNode!.Config!.CustomizationController));
    }

    private INavigationNode? ParentOf(INavigationNode child) =>
        graph.nodes.OfType<INavigationNode>().FirstOrDefault(node => node.Children.Contains(child));

    private void PressSomething()
    {
        if (!Customizer.IsEditing)
        {
            Customizer.StartCustomization(graph).Forget();
            return;
        }
        switch (random.Next(100))
        {
            case < 40 when Buttons() is { Count: > 0 } buttons: Customizer.GoToNode(buttons[random.Next(buttons.Count)], isGoingBack: false); break;
            case < 60 when Customizer.HasEditingNode: Customizer.GoToEditItemNode(); break;
            case < 70: Customizer.GoBack(random.Next(3)); break;
            case < 80: Customizer.RegisterCommand(new SlowChange(), onMainStack: random.Next(2) == 0); break;
            case < 85: editor.Press(bar => bar._undoButton); break;
            case < 90: editor.Press(bar => bar._redoButton); break;
            case < 92: editor.Press(bar => bar._saveButton); break;
            case < 95: editor.Press(bar => bar._submitButton); break;
            case < 98: editor.Press(bar => bar._exitButton); break;
            case 99: Customizer.StopCustomization().Forget(); break;
        }
    }

    /// <summary>What the navigation bar offers: a page keeps showing its neighbours.</summary>
    private List<INavigationNode> Buttons() =>
        editor.View.Requested is not { } shown ? [] : shown.IsStackable ? shown.Children : ParentOf(shown)?.Children ?? [];

    private ScriptedStep Make()
    {
        var step = new ScriptedStep
        {
            Accept = async () =>
            {
                await Take();
                return true;
            },
        };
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

    private Task Take() => random.Next(3) == 0 ? Task.CompletedTask : Waits.Seconds(2 * random.NextSingle());

    private sealed class SlowChange : ICommand
    {
        public Task ExecuteAsync(CancellationToken cancellationToken) => Waits.Seconds(0.3f);

        public Task UndoAsync(CancellationToken cancellationToken) => Waits.Seconds(0.3f);
    }
}

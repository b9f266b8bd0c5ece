/*
 * Checks what the view of the drawer editor does around the steps: it keeps their views by key and
 * layer, shows the buttons that a place offers, and moves the colour buttons along with a cell.
 * The constructor makes a new editor for each test. Open then starts it on a graph with a single
 * place and stays at the root, so tests that need the place itself press the first button of the
 * bar.
 */
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;
using static Moxaris.Customization.Framework.Navigation.Contents;

namespace Moxaris.App.Tests.Editor;

public sealed class EditorViewTests : AppTest
{
    private readonly EditorOnScreen editor;
    private readonly CustomizerViewBase view;

    public EditorViewTests()
    {
        editor = new();
        view = editor.Customizer.View;
    }

    [Fact]
    public void Steps_find_their_views_again_until_the_editor_closes()
    {
        Open(Place("Face", null));
        var template = new Template("Slider", root => root.Add<Slider>());
        var slider = view.GetOrCreateViewInLayer<Slider>("size", CustomizerViewLayer.CustomizationEditor, template)!;
        // The key finds the view again only within its layer: the same key in another layer gives
        // a second slider. Asked for as a Toggle, the key that holds a Slider gives null.
        Assert.Same(slider, view.GetOrCreateViewInLayer<Slider>("size", CustomizerViewLayer.CustomizationEditor, template));
        Assert.NotSame(slider, view.GetOrCreateViewInLayer<Slider>("size", CustomizerViewLayer.PopupsAndOverlays, template));
        Assert.Null(view.GetOrCreateViewInLayer<Toggle>("size", CustomizerViewLayer.CustomizationEditor, template));
        // A view that was destroyed from outside must be replaced by a new one and not handed out
        // again.
        slider.Node.DestroyImmediate();
        Assert.True(view.GetOrCreateViewInLayer<Slider>("size", CustomizerViewLayer.CustomizationEditor, template) is { IsDestroyed: false } again
            && again != slider);
        Run(editor.Customizer.StopCustomization());
        Step();
        Assert.Empty(view.Node.GetAllBelow<Slider>(includeInactive: true));
    }

    [Fact]
    public void A_place_without_places_leads_back_and_offers_what_the_view_allows()
    {
        // Set before the place opens. Share is offered but disallowed, Submit is offered and
        // allowed, Save isn't offered, so only Submit shows.
        view._disallowedFlags = ActionBarFlags.Share;
        Open(Place("Face", null).Offering(ActionBarFlags.Share | ActionBarFlags.Submit));
        editor.Buttons[0].onClick.Invoke();
        Step(60);
        Assert.True(view.NavBar._continueButton.Node.IsActiveInHierarchy);
        Assert.Equal((false, true, false),
            (view.ActionBar._shareButton.Node.IsActive, view.ActionBar._submitButton.Node.IsActive, view.ActionBar._saveButton.Node.IsActive));
        view.NavBar._continueButton.Clicked.Invoke();
        Step(60);
        // The name comes twice because Way adds the current place to the breadcrumbs, and at the
        // root both are the same node.
        Assert.Equal("Moxari > Moxari", editor.Way);
        Assert.False(view.NavBar._continueButton.Node.IsActive);
    }

    [Fact]
    public void A_step_may_offer_places_of_its_own()
    {
        var (chosen, pieces) = (0, new ScriptedStep());
        pieces.Options = () => [new() { displayName = "Piece 1" }, new() { displayName = "Piece 2", isSelected = true, clickCommand = () => chosen = 2 }];
        Open(Page("Pieces", null, pieces));
        editor.Buttons[0].onClick.Invoke();
        Step(60);
        // The second piece is in brackets because its option says isSelected, before anything was
        // pressed.
        Assert.Equal("Piece 1 [Piece 2]", editor.Bar);
        editor.Buttons[1].onClick.Invoke();
        Assert.Equal(2, chosen);
    }

    [Fact]
    public void The_buttons_of_a_colour_go_with_its_cell()
    {
        var (buttons, cell) = (view.EditOrDeleteController, new Node("Cell", view.Node));
        cell.Add<RectTransform>();
        // Not awaited, so that the cell can move and the buttons can be put away while they are
        // still opening.
        var opening = buttons.Enable(cell);
        cell.Position = new(100, 50, 0);
        Step();
        Assert.Equal(cell.Position, buttons.Node.Position);
        // Put away on the way, they don't come back by themselves.
        buttons.DeactivateButtonsImmediately();
        // Lets the interrupted opening run to its end, which must not activate the buttons again.
        Run(opening);
        Assert.False(buttons.IsActive || buttons.editButton.Node.IsActive);
        Run(buttons.Enable(cell));
        Assert.True(buttons.IsActive && buttons.deleteButton.Node.IsActive);
        Run(buttons.DisableAndDeactivateButtons());
        Assert.False(buttons.IsActive || buttons.deleteButton.Node.IsActive);
    }

    private void Open(BaseNavigationNode place)
    {
        Run(editor.Customizer.StartCustomization(Graph("Moxari", null, place)));
        Step(60);
    }
}

/*
 * Walks through the designer at random and has a Walk follow the design through its serialized
 * form. A seed decides the garment and the moves, so that a walk can be repeated by its number.
 * GoOn looks at the place the editor shows and hands over to ThrowDice, Try or Choose, which make
 * their moves through the Walk. CheckPlace, also given to the Walk, compares the bar with the
 * indexes in the design.
 */
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework;
using Moxaris.CustomWearables.Model;
using Moxaris.UI.Widgets;
using Newtonsoft.Json;

namespace Moxaris.App.Tests.Editor;

/// <summary>Somebody designs a garment. WALKS=100 ./test DesignWalk does it so often, SEED=17 begins with that one.</summary>
public sealed class DesignWalkTests : DesignerTest
{
    private const int Steps = 60;

    private Customizer Customizer => Editor.Customizer;

    [Fact]
    public void Whatever_changed_the_design_can_be_undone_and_the_lists_mark_what_it_has()
    {
        var first = Setting.Read("SEED", 1);
        // SEED=17 with WALKS=3 walks 17, 18 and 19: jacket, shirt, jacket.
        for (var seed = first; seed < first + Setting.Read("WALKS", 3); seed++)
        {
            Begin(seed % 2 == 0 ? "shirt-0001" : "jacket-0001");
            GoOn(new(seed, Editor, () => JsonConvert.SerializeObject(Design.Wearable), Until, CheckPlace));
            Run(Customizer.StopCustomization());
            // Begin needs the page of shirts, so the designer is opened again for the next seed.
            Open();
        }
        Assert.Equal([], Problems);
    }

    private void GoOn(Walk walk)
    {
        for (var i = 0; i < Steps; i++)
        {
            // Trying colors or patterns is one move together with going back, so Undo and Redo are
            // not drawn while such a place is open.
            if (Editor.Place == "Dice") ThrowDice(walk);
            else if (Editor.Place is "Color" or "Pattern") walk.Do("try and go back", () => Try(walk.Random));
            else Choose(walk);
        }
        walk.End();
    }

    private void Choose(Walk walk)
    {
        // A case whose condition fails leaves its number to the cases below. A 57 ends the chapter
        // in Pieces, goes back elsewhere if that is possible, and otherwise undoes. An 88 without
        // pages tries the filters; 97 and 98 do nothing.
        switch (walk.Random.Next(100))
        {
            case < 15:
                var buttons = Editor.Buttons.Where(button => button._text.Content != "Place Image").ToArray();
                var next = buttons[walk.Random.Next(buttons.Length)];
                walk.Do($"choose {next._text.Content}", () => next.onClick.Invoke());
                break;
            case < 50: walk.PressSomething(); break;
            case < 53: walk.PressNone(); break;
            case < 57: walk.PullDrawer(); break;
            case < 60 when Editor.Place == "Pieces": walk.EndChapter("back", GoBack); break;
            case < 60 when Customizer.CanGoBack(): walk.Do("back", GoBack); break;
            case < 75: walk.Undo(); break;
            case < 85: walk.Redo(); break;
            case < 92 when Customizer.Node.GetBelow<ToggleWithAnimation>() is { } pages:
                walk.Do("other page", () => pages.SelectOption(walk.Random.Next(2), notifyOptionSelected: true, animatedTransition: false));
                break;
            case < 97 when Customizer.Node.GetBelow<FilterController>() is { } filters:
                // The popup may be closed, so inactive nodes are searched too, and then those
                // filters are kept whose own node is switched on.
                var all = filters._filterPopup._filterPopupBody.GetAllBelow<Filter>(includeInactive: true).Where(filter => filter.Node.IsActive).ToArray();
                var one = all[walk.Random.Next(all.Length)];
                walk.Do($"filter {one.FilterId}", () => one.onClick.Invoke());
                break;
            case 99: walk.BeginAnew("reopen", Reopen); break;
        }
    }

    private void ThrowDice(Walk walk)
    {
        var dice = Customizer.Node.GetBelow<DiceButtons>()!;
        if (walk.Random.Next(2) == 0) walk.BeginChapter("edit", () => GoOnFrom(dice.Edit.onClick.Invoke));
        else walk.Do("throw", () =>
        {
            // A throw may still be under way from the move before.
            Until(() => dice.Randomize.Interactable);
            dice.Randomize.onClick.Invoke();
        });
    }

    private void Try(Random random)
    {
        // Draws 0, 1 or 2 values. With 0 the place is left without a change.
        for (var i = random.Next(3); i > 0; i--)
        {
            if (Editor.Place == "Color") Customizer.Node.GetBelow<HsvColorSpectrumPicker>()!.Color = Color.FromRgb(random.Next(1 << 24));
            else Customizer.Node.GetBelow<PatternCustomizationView>()!.scaleSlider.Node.GetBelow<Slider>(includeInactive: true)!.Value = random.NextSingle();
            Step(3);
        }
        GoBack();
    }

    private void GoBack() => GoOnFrom(() => Customizer.GoBack(1));

    /// <summary>
    /// Remembers the node first and waits until another one is current, so the action has to lead
    /// somewhere else or the wait can't end well.
    /// </summary>
    private void GoOnFrom(Action action)
    {
        var place = Customizer.CurrentNode;
        action();
        Until(() => Customizer.CurrentNode != place);
    }

    private void Reopen()
    {
        // Taken before the designer is stopped, because stopping closes the design.
        var stored = JsonConvert.SerializeObject(Design.Wearable);
        Run(Customizer.StopCustomization());
        Open();
        Assert.True(Run(Design.OpenAsync("stored", JsonConvert.DeserializeObject<Wearable>(stored)!)));
        Customizer.GoToEditItemNode();
        Until(() => Editor.Place is "Areas" or "Dice");
    }

    /// <summary>People see which area, and which piece, they are about to change.</summary>
    private void CheckPlace()
    {
        // Indexes begin at 0 and the bar at 1: region 0 has to be shown as [Area 1], where the
        // brackets mark the chosen one.
        if (Editor.Place is "Areas" or "Style") Assert.Contains($"[Area {Design.CurrentRegionIndex + 1}]", Editor.Bar);
        if (Editor.Place == "Pieces") Assert.Contains($"[Piece {Design.CurrentSplitIndex + 1}]", Editor.Bar);
    }
}

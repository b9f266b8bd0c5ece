/*
 * Checks dialogs, sliding panels, outline buttons and stacked popups by what they answer, how
 * often they act and what lies on top. The constructor makes one light-styled screen on which each
 * test builds its own widgets. Time passes through Run and Step, since openings, slides and clicks
 * take a while. Tap goes through the pointer and so hits what lies on top, while Press calls a
 * button's click directly.
 */
using Moxaris.Engine.Input;
using Moxaris.UI.Themes;
using Moxaris.UI.Widgets;
using static Moxaris.UI.Widgets.OkCancelPopupWidget;

namespace Moxaris.App.Tests.Ui;

public class DialogTests : AppTest
{
    private readonly Area screen;

    public DialogTests() => screen = new(Canvas.Make("canvas").Node, StyleSheet.Light);

    /// <summary>
    /// Ok and Cancel are names of nodes below the dialog; the other words are handled one by one.
    /// Whatever ends the dialog without a button counts as Close.
    /// </summary>
    [Theory]
    [InlineData("Ok", ExitResult.Ok)]
    [InlineData("Cancel", ExitResult.Cancel)]
    [InlineData("beside", ExitResult.Close)]
    [InlineData("hide", ExitResult.Close)]
    [InlineData("leave", ExitResult.Close)]
    public void Whatever_ends_a_question_answers_it_once(string end, ExitResult expected)
    {
        var dialog = screen.Question("Question", "Sure?", "", "Yes");
        var answer = dialog.ShowAndWaitInputAsync();
        Run(Waits.Seconds(0.3f));
        // The point (20, 20) lies beside the dialog's panel.
        if (end == "beside") Run(PointerScript.Tap(new(20, 20)));
        else if (end == "hide") dialog.Hide();
        else if (end == "leave") dialog.Node.IsActive = false;
        else Tap(dialog.Node.Find(end)!);
        Assert.Equal(expected, Run(answer));

        // The next question waits for an answer of its own.
        var next = dialog.ShowAndWaitInputAsync();
        Run(Waits.Seconds(0.5f));
        // Half a second without input: had the first answer carried over, this question would be
        // complete by now.
        Assert.False(next.IsCompleted);
        Tap(dialog.Node.Find("Cancel")!);
        Assert.Equal(ExitResult.Cancel, Run(next));
    }

    [Fact]
    public void A_second_press_does_not_do_the_work_twice_and_a_new_question_is_not_answered_by_the_old_one()
    {
        var dialog = screen.Question("Question", "Delete?", "", "Yes");
        var deletions = 0;
        dialog.OnOkButtonClicked.Add(() => deletions++);
        var first = dialog.ShowAndWaitInputAsync();
        Run(Waits.Seconds(0.3f));
        // Both clicks come without a frame between them, so the dialog has no time to vanish
        // before the second. The action must still run once.
        dialog.OkButton!.onClick.Invoke();
        dialog.OkButton.onClick.Invoke();
        // Asked before the first answer has been collected. The first task must still give Ok, and
        // that Ok must not complete the second.
        var second = dialog.ShowAndWaitInputAsync();
        Assert.Equal(ExitResult.Ok, Run(first));
        Run(Waits.Seconds(0.5f));
        Assert.Equal((1, false), (deletions, second.IsCompleted));
    }

    [Fact]
    public void A_panel_that_is_put_away_while_it_slides_in_can_be_opened_and_closed_again()
    {
        var panel = screen.SlidingPanel<UI.Widgets.SlidingPopupWidget>("Panel", 200, (_, _) => { });
        panel.Open();
        Run(Waits.Seconds(0.1f));
        // Comes after 0.1 s, during the slide. If the slide ran on, it would carry the panel away
        // from HiddenY within the following half second.
        panel.HideImmediate();
        Run(Waits.Seconds(0.5f));
        Assert.Equal(panel.HiddenY, panel.RectTransform.AnchoredPosition.Y);
        panel.Open();
        Run(Waits.Seconds(0.5f));
        Assert.Equal(panel.ShownY, panel.RectTransform.AnchoredPosition.Y);
        panel.Close();
        Run(Waits.Seconds(0.5f));
        Assert.False(panel.Node.IsActive);
    }

    [Fact]
    public void What_is_asked_last_lies_on_top()
    {
        // Upper is built last but shown first, so the order of building must not decide. Both
        // dialogs have the same layout, so their Ok buttons share a spot, and the tap reaches
        // Lower just if it lies on top.
        var (lower, upper) = (screen.Question("Lower", "Leave?", "", "Yes"), screen.Question("Upper", "Delete?", "", "Yes"));
        upper.Show();
        var answer = lower.ShowAndWaitInputAsync();
        Run(Waits.Seconds(0.3f));
        Tap(lower.Node.Find("Ok")!);
        Run(Waits.Seconds(0.5f));
        Assert.True(answer.IsCompleted);
    }

    [Fact]
    public void An_outline_button_clicks_after_its_animation_and_survives_being_taken_away()
    {
        var button = screen.MainButton("Go", "Go");
        var clicks = 0;
        button.onClick.Add(() => clicks++);
        Step();
        button.PressButton();
        FrameLoop.Step(0.1f);
        // The first press is still being animated after 0.1 s, so this second one must add
        // nothing: no click yet, and one in the end.
        button.PressButton();
        Assert.Equal((0, StyleSheet.Light.AccentPressed), (clicks, button.ButtonImage.Color));
        // Another 0.36 s, in which the animation ends, the click comes and the colour goes back.
        for (var i = 0; i < 4; i++) FrameLoop.Step(0.09f);
        Assert.Equal((1, StyleSheet.Light.Accent), (clicks, button.ButtonImage.Color));

        // Switching the node off and on breaks this press off. Together with the next one it must
        // add a single click, and the button must not stay stuck as pressed.
        button.PressButton();
        (button.Node.IsActive, button.Node.IsActive) = (false, true);
        button.PressButton();
        Run(Waits.Seconds(0.3f));
        Assert.Equal(2, clicks);
        button.SetButtonEnabled(false);
        button.PressButton();
        Run(Waits.Seconds(0.3f));
        Assert.Equal((2, button.DisabledState.ButtonColor), (clicks, button.ButtonImage.Color));
    }

    /// <summary>
    /// Holds the finger for a short and a long while. In both, nothing may be clicked before the
    /// finger is lifted, and lifting it over Cancel clicks nothing on Ok.
    /// </summary>
    [Theory]
    [InlineData(0.06f, "Ok", 1)]
    [InlineData(0.06f, "Cancel", 0)]
    [InlineData(0.6f, "Ok", 1)]
    [InlineData(0.6f, "Cancel", 0)]
    public void An_outline_button_is_clicked_only_where_the_finger_is_lifted_on_it(float held, string liftedOn, int expected)
    {
        var dialog = screen.Question("Question", "Delete?", "", "Yes");
        var clicks = 0;
        dialog.OkButton!.onClick.Add(() => clicks++);
        dialog.Show();
        Run(Waits.Seconds(0.3f));
        InputQueue.Move(dialog.Node.Find("Ok")!.Position.Xy());
        InputQueue.Press();
        Run(Waits.Seconds(held));
        Assert.Equal(0, clicks);
        InputQueue.Move(dialog.Node.Find(liftedOn)!.Position.Xy());
        InputQueue.Release();
        Run(Waits.Seconds(0.3f));
        Assert.Equal(expected, clicks);
    }

    [Fact]
    public void Stacked_popups_show_one_blocker_and_close_themselves()
    {
        // Needed first, as PersistentConfigs and the popups below build on the registered
        // templates.
        PopupTemplates.Register();
        var popups = new PopupSystem(screen.Node, PopupTemplates.PersistentConfigs);
        var pressed = new List<string>();
        popups.Show(new PopupConfig(PopupLayout.DualButton, "Lower", "", null, ["Yes", "No"], true), [() => pressed.Add("yes")]);
        popups.Show(new PopupConfig(PopupLayout.Custom, "Upper", "", null, ["Fine", "More"], false));
        // The newest popup has the highest sorting order and alone shows its blocker, so the one
        // below has its own switched off.
        Assert.Equal([("PopupDualButton", 1, false), ("PopupCustom", 2, true)], Shown());
        // Counts the active buttons, since the search takes in inactive ones too: two labels, two
        // buttons.
        Assert.Equal(2, Buttons("PopupCustom").Count(button => button.Node.IsActive));

        // Nothing else leads out of it, so its buttons do.
        Press(Buttons("PopupCustom")[0]);
        Assert.Equal([("PopupDualButton", 1, true)], Shown());
        popups.Show(PopupType.Notification);
        // Destroys the top popup behind the system's back. HideLatest must then pass over it and
        // hide the dual-button popup below, or the list would not be empty.
        screen.Node.Child("PopupSingleButton")!.DestroyImmediate();
        popups.HideLatest();
        Step();
        Assert.Empty(Shown());

        // What a button opens stays open.
        popups.Show(new PopupConfig(PopupLayout.DualButton, "Lower", "", null, ["Yes", "No"], true), [() => popups.Show(PopupType.ConnectionLost)]);
        // The action shows a new popup while the pressed one is closing. Closing must take away
        // the pressed popup and not whichever is latest by then.
        Press(Buttons("PopupDualButton")[0]);
        Assert.Equal([("PopupSingleButton", 1, true)], Shown());
        popups.HideAll();
        Step();
        Assert.Empty(Shown());

        OutlineButton[] Buttons(string name) => [.. screen.Node.Child(name)!.GetAllBelow<OutlineButton>(includeInactive: true)];

        (string, int, bool)[] Shown() => [.. screen.Node.Children.Select(popup =>
            (popup.Name, popup.Get<Canvas>()!.SortingOrder, popup.Child("Blocker")!.IsActive))];
    }

    [Fact]
    public void Popups_over_dark_screens_are_dark()
    {
        PopupTemplates.Register();
        ThemeTemplates.AddThemes();
        // Set before the popup is shown, whose panel is then expected in the dark sheet's colour
        // although the screen itself was made with the light one.
        ThingSelectionThemeManager.Instance!.SetTheme(ThemeType.Dark);
        new PopupSystem(screen.Node, PopupTemplates.PersistentConfigs).Show(PopupType.Notification);
        Assert.Equal(StyleSheet.Dark.Floating, screen.Node.Find("Panel")!.Get<Panel>()!.Color);
    }

    private static void Press(OutlineButton button)
    {
        button.onClick.Invoke();
        // Gives a closing popup the frame in which it leaves the screen.
        Step();
    }

    private static void Tap(Node node) => Run(PointerScript.Tap(node.Position.Xy()));
}

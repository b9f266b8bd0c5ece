/*
 * Checks how short notices take presses, wait, and disappear, together with two text helpers. The
 * toast test stacks a toast over a button and taps the same spot during and after the message. The
 * notice tests look for the scene named after PassingNotice, which exists only as long as
 * something is told.
 */
using Moxaris.Engine.Input;
using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Ui;

public class ToastTests : AppTest
{
    [Theory]
    [InlineData(true, 0, 1)]
    [InlineData(false, 1, 0)]
    public void A_toast_takes_presses_only_while_it_offers_something(bool hasAction, int pressedBelow, int acted)
    {
        var (below, actions) = (0, 0);
        var screen = new Area(Canvas.Make("Canvas").Node, StyleSheet.Light);
        var button = screen.TextButton("Below", "Below");
        button.Clicked.Add(() => below++);
        var area = screen.Free("Toast");
        area.Node.Add<Panel>();
        var (icon, label, action) = (area.Node.Add<Image>(), area.Label("Label", "", StyleSheet.Body), area.Label("Action", "", StyleSheet.Strong));
        // The icon can catch presses itself, so a toast without an action has to let them through
        // to the button below.
        icon.IsHitTarget = true;
        var toast = area.Node.Add<ToastMessageWithAction>(set => (set.icon, set.messageLabel, set.actionLabel) = (icon, label, action));
        // Toast and button get the same size, so one tap position serves for both.
        foreach (var rect in new[] { button.Node.Rect!, area.Rect }) rect.SizeDelta = new(200, 60);
        Step(2);
        toast.ShowMessageSuccess(0.1f, 0.5f, "Saved", hasAction ? new(() => actions++, "Undo") : default);
        Run(Waits.Seconds(0.2f));
        Tap();
        Assert.Equal((pressedBelow, acted), (below, actions));
        Run(Waits.Seconds(3));
        Tap();
        // Three seconds later the toast is gone, so in both cases this tap reaches the button, and
        // the action count stays as it was.
        Assert.Equal((pressedBelow + 1, acted), (below, actions));

        void Tap() => Run(PointerScript.Tap(new(area.Node.Position.X, area.Node.Position.Y)));
    }

    [Fact]
    public void What_is_told_while_nobody_sees_the_window_waits_there()
    {
        Display.IsSeen = false;
        PassingNotice.ShowError("Not published");
        // Twenty unseen seconds are far more than the six after which a seen notice is gone, so
        // its time must not run while the window is hidden.
        Run(Waits.Seconds(20));
        Display.IsSeen = true;
        Run(Waits.Seconds(1));
        Assert.Equal(1, Scenes.Find(nameof(PassingNotice))!.Find("Toast")!.Get<CanvasGroup>()!.Alpha);
        Run(Waits.Seconds(5));
        Assert.Null(Scenes.Find(nameof(PassingNotice)));
    }

    [Fact]
    public void Whoever_tries_again_is_no_longer_told_how_the_try_before_ended()
    {
        var answer = new TaskCompletionSource<bool>();
        Assert.False(Run(PassingNotice.UnlessDone("No like", () => Task.FromResult(false))));
        // A success under another message leaves the "No like" notice standing; only a new try
        // with the same message takes it away.
        Run(PassingNotice.UnlessDone("No name", () => Task.FromResult<string?>("Ann")));
        Step();
        Assert.True(IsTold());

        var again = PassingNotice.UnlessDone("No like", () => answer.Task);
        Step();
        // The old notice goes as soon as the new try starts, while its answer is still open.
        Assert.False(IsTold());
        answer.SetResult(true);
        Assert.True(Run(again));
        Assert.False(IsTold());

        // What was lost before is still worth knowing while it is saved.
        var saving = new Area(Canvas.Make("Canvas").Node, StyleSheet.Light).SavingPanel("Saving");
        saving.TellFailure("Not saved");
        Run(saving.During("Saving...", () => Task.CompletedTask));
        Assert.False(IsTold());
        PassingNotice.ShowError("The shirt is lost");
        Run(saving.During("Saving...", () => Task.CompletedTask));
        Assert.True(IsTold());

        static bool IsTold() => Scenes.Find(nameof(PassingNotice)) != null;
    }

    /// <summary>
    /// The part after the @ needs a dot with something before it, and may hold letters beyond
    /// ASCII. Null and blank text give false and do not throw.
    /// </summary>
    [Theory]
    [InlineData("ann@example.com", true)]
    [InlineData("ann@bücher.example", true)]
    [InlineData("ann@example", false)]
    [InlineData("ann lee@example.com", false)]
    [InlineData("ann@@example.com", false)]
    [InlineData("ann@.com", false)]
    [InlineData(" ", false)]
    [InlineData(null, false)]
    public void Mail_addresses_are_checked(string? email, bool isValid) => Assert.Equal(isValid, Validators.IsValidEmail(email));

    /// <summary>
    /// A space goes between a small letter and the capital after it, so "aB" is split, while the T
    /// in "UGCTemplate" follows a capital and stays attached.
    /// </summary>
    [Theory]
    [InlineData("SkinColorPicker", "Skin Color Picker")]
    [InlineData("UGCTemplate", "UGCTemplate")]
    [InlineData("aB", "a B")]
    [InlineData("", "")]
    public void Identifiers_become_words(string text, string words) => Assert.Equal(words, TextUtils.SplitCamelText(text));
}

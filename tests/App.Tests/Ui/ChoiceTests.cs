/*
 * Tests small widgets with which somebody chooses or is told something: menu, chips, body switch,
 * like button, saving message, collapsing button and hint. Each test makes its widget on the
 * shared area of a fresh canvas, acts on it by taps, clicks or calls, and lets time pass with Run
 * or Step. Many checks concern what happens when actions overlap, fail or are cut short, so the
 * waits between the steps are part of the cases.
 */
using Moxaris.Engine.Input;
using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Ui;

public class ChoiceTests : AppTest
{
    private readonly Area screen;

    /// <summary>An avatar whose change can fail.</summary>
    private sealed class Body : IUserBody
    {
        public bool Fails { get; set; }

        public string CurrentVariation { get; private set; } = "female";

        public event Action? Updated;

        public Task SetBodyVariationAsync(string bodyVariation)
        {
            // The method isn't async, so the exception leaves the call itself and not a task. The
            // variation stays as it was and Updated isn't raised.
            if (Fails) throw new InvalidOperationException("No body.");
            CurrentVariation = bodyVariation;
            Updated?.Invoke();
            return Task.CompletedTask;
        }

        public Task RebuildMoxariAsync() => Task.CompletedTask;
    }

    public ChoiceTests() => screen = new(Canvas.Make("canvas").Node, StyleSheet.Light);

    [Fact]
    public void A_menu_tells_what_was_pressed_in_this_showing_or_that_it_was_left()
    {
        var told = new List<string>();
        // Two items share a caption, so only the index can tell which one was pressed.
        var menu = screen.Menu("Menu", new MenuItemData("Copy"), new MenuItemData("Copy"), new MenuItemData("Delete"));
        menu.MenuItemPressed += index => told.Add(index.ToString());
        menu.MenuDismissed += () => told.Add("left");
        Show();
        Run(PointerScript.Tap(menu.contentGroup!.Node.Children[1].Position.Xy()));
        End();
        Show();
        Run(PointerScript.Tap(new(5, 5)));
        End();
        Show();
        menu.Hide();
        End();
        // A press gives its index without a "left" after it, while a tap outside and a call of
        // Hide both count as leaving.
        Assert.Equal(["1", "left", "left"], told);

        void Show()
        {
            menu.Show();
            Run(Waits.Seconds(0.3f));
        }

        void End()
        {
            Run(Waits.Seconds(0.3f));
            Assert.False(menu.Node.IsActive);
        }
    }

    [Fact]
    public void A_row_of_chips_has_one_selected_and_finds_chips_by_name()
    {
        var row = screen.ChipRow("Chips", [new() { ToggleName = "tops", Label = "Tops" }, new() { ToggleName = "hats", Label = "Hats" }], hasCounts: true);
        row.Node.Rect!.SizeDelta = new(374, 44);
        Step(3);
        row.SetToggleCount("hats", 12);
        // Written unlike the ToggleName "hats" on purpose: the case of the letters must not
        // matter.
        row.SetToggleActive("HATS");
        Run(Waits.Seconds(0.6f));
        var (tops, hats) = (row._content.Node.Child("Tops")!.Get<Chip>()!, row._content.Node.Child("Hats")!.Get<Chip>()!);
        Assert.Equal((false, true, "12"), (tops.IsSelected, hats.IsSelected, hats._count.Content));
        Step();
        Assert.Equal((hats.Node.Position, hats.Node.Rect!.Size), (row._selector.Node.Position, row._selector.Size));
        Run(PointerScript.Tap(tops._label.Node.Position.Xy()));
        Assert.Same(tops, row._selectedChip);
    }

    [Fact]
    public void The_body_switch_works_again_after_a_change_that_failed()
    {
        var body = new Body();
        ServiceManager.RegisterSelf(body).As<IUserBody>();
        var toggle = screen.BodyTypeToggle("Body");
        Step();
        toggle.InitBodyDeform();
        body.Fails = true;
        toggle.button!.Clicked.Invoke();
        Run(Waits.Seconds(0.5f));
        Assert.Equal("female", body.CurrentVariation);
        body.Fails = false;
        toggle.InitBodyDeform();
        // The second click comes while the first change is under way and must be ignored; if both
        // counted, the body would be back at "female".
        toggle.button.Clicked.Invoke();
        toggle.button.Clicked.Invoke();
        Run(Waits.Seconds(0.5f));
        Assert.Equal("male", body.CurrentVariation);
        // The body outlives the toggle and raises Updated in the next call. A handler left behind
        // would run for a destroyed node, and its exception would come out there.
        toggle.Node.DestroyImmediate();
        Run(body.SetBodyVariationAsync("female"));
    }

    /// <summary>
    /// The unit is chosen before rounding, so 999,999 becomes 999.999K and then 1000K, not 1M.
    /// Thousands keep up to one decimal, millions two and billions three: 1.25K gives 1.3K and
    /// 1.234567890B gives 1.235B.
    /// </summary>
    [Theory]
    [InlineData(-5, "0")]
    [InlineData(999, "999")]
    [InlineData(1_250, "1.3K")]
    [InlineData(999_999, "1000K")]
    [InlineData(1_234_567, "1.23M")]
    [InlineData(1_234_567_890, "1.235B")]
    public void Likes_are_shown_in_few_digits(int count, string text)
    {
        var like = screen.LikeButton("Like");
        like.SetLikesCount(count);
        Assert.Equal(text, like._likesCountText.Content);
        like.ApplyClickAnimation();
        // The first click adds a like and the second takes it back. A negative count is stored as
        // 0 and not merely shown so: -5 goes to 1 and back to 0.
        Assert.Equal(Math.Max(count, 0) + 1, like.LikesCount);
        like.ApplyClickAnimation();
        Assert.Equal(Math.Max(count, 0), like.LikesCount);
    }

    [Fact]
    public void A_saving_message_stays_long_enough_and_is_not_closed_by_the_one_before()
    {
        var saving = screen.SavingPanel("Saving");
        Run(saving.Open("Saving..."));
        var closing = saving.Close();
        // Close was called right after opening, yet 0.6 seconds later the panel must still be in
        // its place.
        Run(Waits.Seconds(0.6f));
        Assert.Equal(0, saving.PanelRectTransform.AnchoredPosition.Y);
        Run(Waits.Seconds(0.25f));
        // Opens again while the earlier Close is unfinished. That Close then runs to its end first
        // and must not switch the panel off; null keeps the text that was there.
        var opening = saving.Open(null);
        Run(closing);
        Run(opening);
        Assert.Equal((true, "Saving..."), (saving.Node.IsActive, saving.DialogText.Content));
        Run(saving.Close());
        Assert.False(saving.Node.IsActive);

        // Whoever leaves meanwhile doesn't find it when they come back.
        Run(saving.Open("Saving..."));
        // Switching the parent off and on cuts the message short without a Close.
        screen.Node.IsActive = false;
        screen.Node.IsActive = true;
        Step();
        Assert.False(saving.Node.IsActive);
    }

    [Fact]
    public void A_collapsing_button_has_room_for_its_title_and_goes_down_to_its_icon()
    {
        var button = screen.CollapsibleButton("New", "Create something quite new", "add");
        var width = button.ButtonWidth;
        Assert.Equal(button._title.PreferredWidth, MathF.Ceiling(button._title.LaidOutWidth));
        button.Resize(0.75f);
        // With a width of 248, a quarter of the way to 48 takes 50 and leaves 198. The title fades
        // faster than the button shrinks: half of its opacity is already gone.
        Assert.Equal((width - (width - 48) / 4, 0.5f), (button.ButtonWidth, button._title.Node.Get<CanvasGroup>()!.Alpha));
        button.Collapse();
        Run(Waits.Seconds(0.3f));
        Assert.Equal((48f, true), (button.ButtonWidth, button.isCollapsed));
        button.Expand();
        Run(Waits.Seconds(0.3f));
        Assert.Equal(width, button.ButtonWidth);
    }

    [Fact]
    public void A_hint_opens_by_itself_can_be_read_and_folds_back()
    {
        var hint = screen.Hint("Hint", "Only you can see this look");
        Run(Waits.Seconds(1));
        Assert.Equal((1f, false), (hint.Text!.Alpha, hint.OpenWidgetButton.Interactable));
        Assert.Equal(hint.Text.Node.Rect!.Size.X + 36, hint.HintParent.Size.X);
        // Seven seconds in steps of 0.1, long enough for the hint to fold back to 35; then its
        // button can be pressed again.
        for (var i = 0; i < 70; i++) FrameLoop.Step(0.1f);
        Assert.Equal((0f, true, 35f), (hint.Text.Alpha, hint.OpenWidgetButton.Interactable, hint.HintParent.Size.X));
    }
}

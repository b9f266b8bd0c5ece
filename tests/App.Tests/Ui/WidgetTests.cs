/*
 * Drives popups, buttons, a scrolling list and an error window through simulated frames and
 * pointer gestures, then checks their state and the clicks and holds they raised. MakePopup and
 * MakeButton build the widget on a fresh canvas, and the gestures aim at the middle of the virtual
 * screen, where the widget is expected. Time passes only through Step, Run and FrameLoop.Step, so
 * the waits between gestures decide which animation is still under way.
 */
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Ui;

public class WidgetTests : AppTest
{
    private static readonly Vector2 middle = VirtualScreen.Size / 2;

    [Fact]
    public void A_popup_grows_stays_for_its_time_and_can_be_waited_for()
    {
        var popup = MakePopup();
        Step();
        Assert.False(popup.contentGroup!.Node.IsActive);
        popup.Show(seconds: 1);
        for (var i = 0; i < 3; i++) FrameLoop.Step(0.05f);
        // Three steps of 0.05 make 0.15 seconds. On the linear curve the alpha is then one half
        // and the scale 0.95; rounding removes float noise.
        Assert.Equal((0.95f, 0.5f), (MathF.Round(popup.Node.LocalScale.X, 3), MathF.Round(popup.contentGroup.Alpha, 3)));
        // Two more seconds cover the one second of stay and the hiding movement.
        for (var i = 0; i < 20; i++) FrameLoop.Step(0.1f);
        Assert.False(popup.contentGroup.Node.IsActive);

        // Shown without a time, the popup is still there after three seconds and waits to be
        // hidden.
        popup.Show();
        for (var i = 0; i < 30; i++) FrameLoop.Step(0.1f);
        Assert.True(popup.contentGroup.Node.IsActive);
        var hiding = popup.HideAsync();
        Step();
        Assert.False(hiding.IsCompleted);
        // Switching the node off in the middle of hiding must complete the task, or whoever awaits
        // it would wait forever.
        popup.Node.IsActive = false;
        Assert.True(hiding.IsCompletedSuccessfully);
    }

    [Fact]
    public void A_tap_beside_the_panel_hides_only_a_popup_that_is_fully_shown()
    {
        var popup = MakePopup();
        popup.AllowTapToDismiss = true;
        popup.Show();
        // This tap comes right after Show, while the popup is still growing, so it must have no
        // effect. The point (5, 5) lies beside the 200 wide panel.
        Run(PointerScript.Tap(new(5, 5)));
        Step(20);
        Assert.True(popup.contentGroup!.Node.IsActive);
        // A tap on the panel itself leaves the popup open even when it is fully shown.
        Run(PointerScript.Tap(middle));
        Step(20);
        Assert.True(popup.contentGroup.Node.IsActive);
        Run(PointerScript.Tap(new(5, 5)));
        Step(20);
        Assert.False(popup.contentGroup.Node.IsActive);
    }

    [Fact]
    public void A_button_raises_its_click_after_the_animation_and_takes_none_meanwhile()
    {
        var (button, clicks) = MakeButton();
        button.OnClickAnimation.IsOn = true;
        Run(PointerScript.Tap(middle));
        // The second tap falls into the animation of the first and must be dropped, not queued:
        // after 0.7 seconds there is one click, and the button takes input again.
        Run(PointerScript.Tap(middle));
        Assert.Equal(0, clicks());
        Run(Waits.Seconds(0.7f));
        Assert.Equal(1, clicks());
        Assert.True(button.Interactable);
    }

    [Fact]
    public void A_button_that_is_just_being_deselected_takes_clicks()
    {
        var (button, clicks) = MakeButton();
        button.FadesWhenDeselected();
        button.SetButtonSelected(true);
        Run(Waits.Seconds(0.5f));
        button.SetButtonSelected(false);
        // The tap comes directly after deselecting, with the fade still running, and its click has
        // to count without a wait.
        Run(PointerScript.Tap(middle));
        Assert.Equal(1, clicks());
    }

    [Fact]
    public void A_button_that_is_switched_off_stays_so_when_its_panel_was_away_and_after_its_movements()
    {
        var (button, clicks) = MakeButton();
        button.Interactable = false;
        button.Node.IsActive = false;
        Step();
        // Coming back with its panel must not switch the button on again.
        button.Node.IsActive = true;
        Run(PointerScript.Tap(middle));
        Assert.Equal(0, clicks());

        (button.Interactable, button.OnClickAnimation.IsOn, button.RushAnimateClickEvent) = (true, true, true);
        // The handler switches the button off during its own click. The end of the animation must
        // not restore the earlier state, so the second tap adds nothing.
        button.onClick.Add(() => button.Interactable = false);
        Run(PointerScript.Tap(middle));
        Run(Waits.Seconds(0.7f));
        Run(PointerScript.Tap(middle));
        Assert.Equal(1, clicks());
    }

    [Fact]
    public void Only_a_selected_button_is_held_long_and_its_release_is_no_click()
    {
        var (button, clicks) = MakeButton();
        button.enableLongPress = true;
        var holds = 0;
        button.onLongPress.Add(() => holds++);
        // The same gesture is made twice with different results: on the unselected button it
        // counts as a click, and after that click it counts as a long press without a click.
        Run(PointerScript.Hold(middle, 1.2f));
        Assert.Equal((0, 1), (holds, clicks()));
        Run(PointerScript.Hold(middle, 1.2f));
        Assert.Equal((1, 1), (holds, clicks()));
        // Released outside, a long press brings no click; the next one counts.
        Run(PointerScript.Drag(middle, middle, 1.2f));
        Run(PointerScript.Tap(middle));
        // The two clicks are those of the first hold and of this last tap.
        Assert.Equal(2, clicks());
    }

    [Fact]
    public void Dragging_the_list_around_a_button_neither_presses_nor_holds_it()
    {
        var list = Area.Page(Canvas.Make("Canvas").Node, StyleSheet.Light).Scroll("List");
        var (button, cell) = (list.MainButton("Follow", "Follow"), list.IconButton("Cell", "settings"));
        var (clicks, holds) = (0, 0);
        button.onClick.Add(() => clicks++);
        cell.onLongPress.Add(() => holds++);
        cell.enableLongPress = true;
        cell.SetButtonSelected(true);
        Step(2);
        // The cell is selected and the pointer stays down for 1.5 seconds, longer than the 1.2
        // that make a long press elsewhere, so only the movement keeps the hold from firing.
        Run(PointerScript.Drag(cell.Node.Position.Xy(), cell.Node.Position.Xy() + new Vector2(0, 30), 1.5f));
        Assert.Equal(0, holds);
        Run(Waits.Seconds(0.5f));
        // Read after the list has had half a second to settle, since the last tap relies on the
        // button being at this place again.
        var place = button.Node.Position.Xy();
        Run(PointerScript.Drag(place, place - new Vector2(0, 200), 0.1f));
        Run(Waits.Seconds(0.5f));
        Assert.Equal(0, clicks);
        Run(PointerScript.Tap(place));
        Run(Waits.Seconds(0.5f));
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void An_error_that_follows_another_at_once_is_seen()
    {
        var window = new Area(Canvas.Make("Canvas").Node, StyleSheet.Light).TopError("Error");
        Step();
        window.Show("No connection", 0);
        Run(Waits.Seconds(1));
        window.Hide();
        Run(Waits.Seconds(0.1f));
        // The second error arrives 0.1 seconds into hiding the first. The old movement must not go
        // on to switch the window off or leave it away from its end position.
        window.Show("No space", 0);
        Run(Waits.Seconds(1));
        Assert.Equal((true, window.EndPosition), (window.Node.IsActive, window.RectTransform.AnchoredPosition));
    }

    private static PopupWidget MakePopup()
    {
        var node = new Node("popup", Canvas.Make("canvas").Node);
        node.Add<RectTransform>();
        var panel = new Node("panel", node).Add<Image>();
        panel.Rect.SizeDelta = new(200);
        var content = panel.Node.Add<CanvasGroup>();
        return node.Add<PopupWidget>(popup =>
        {
            (popup.panelRectTransform, popup.contentGroup) = (panel.Rect, content);
            // Linear curves let a test work out scale and alpha from the time passed.
            popup.showCurve = popup.hideCurve = Curve.Linear;
        });
    }

    /// <summary>
    /// The count is returned as a function because it goes on changing after the return; a plain
    /// number would stay at zero.
    /// </summary>
    private static (MoxarisButton Button, Func<int> Clicks) MakeButton()
    {
        var image = new Node("button", Canvas.Make("canvas").Node).Add<Image>();
        var button = image.Node.Add<MoxarisButton>();
        var clicks = 0;
        button.onClick.Add(() => clicks++);
        Step();
        return (button, () => clicks);
    }
}

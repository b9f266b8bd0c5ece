/*
 * Drives the scrolling picker, and once the expandable gallery, with a data source whose answers
 * the test controls. Things holds back its list, loses items or leaves presses unanswered until
 * the test decides, and keeps in Bound which cell stands for which item. The constructor makes the
 * picker and writes its events down as words, so a test can compare both the cells and the order
 * of events. Time passes only when a test calls Step, Run or Until, which lets answers arrive in a
 * chosen order.
 */
using System.Net;
using System.Numerics;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Editor;

public class ItemPickerTests : AppTest
{
    private readonly ScrollingItemPicker picker;
    private readonly List<string> events = [];

    public ItemPickerTests()
    {
        var screen = new Area(Canvas.Make("Canvas").Node, StyleSheet.Light).Free("Screen");
        // Wide enough for the short lists here: four cells of 88 take 352 of the 414, before any
        // spacing.
        screen.Rect.SizeDelta = new(414, 128);
        picker = screen.ItemStrip("Items");
        picker.Hidden += () => events.Add("hidden");
        picker.OnItemSelected += () => events.Add("picked");
        picker.SelectionChanged += () => events.Add("changed");
        // A picker that lets go of its source tells null, which is noted as "source " without a
        // name.
        picker.SourceChanged += source => events.Add($"source {(source as Things)?.Name}");
    }

    [Fact]
    public void Of_two_sources_the_last_one_shows_with_its_own_items()
    {
        // Listing keeps the count of the slow source back until SetResult, long after the quick
        // one has taken its place.
        var (slow, quick) = (new Things("slow", 50) { Listing = new() }, new Things("quick", 3));
        picker.Show(slow);
        Step();
        picker.Show(quick);
        Step(3);
        slow.Listing.SetResult();
        Step(3);
        Assert.Equal(["quick 0", "quick 1", "quick 2"], Shown());
        // There is no "source slow", because a source is told only once its count is known, and by
        // then this one had been replaced. Its 50 items must not turn up either.
        Assert.Equal(["hidden", "source ", "source quick"], events);

        quick.Count = 2;
        Run(picker.RefreshData());
        Step();
        Assert.Equal(["quick 0", "quick 1"], Shown());
        picker.Hide();
        // Hiding has to dispose of the cells, not just make them invisible; Bound loses a cell
        // only in DisposeCellViewAsync.
        Assert.Empty(quick.Bound);
        Assert.False(picker.Node.IsActive);
    }

    [Fact]
    public void Items_that_come_later_stand_behind_those_that_are_seen()
    {
        var things = new Things("thing", 2);
        picker.Show(things);
        Step(3);
        // Remembers the cell itself, to show later that ShowMore kept it for item 0 instead of
        // making the list anew.
        var first = things.Bound.Single(cell => cell.Value == 0).Key;
        things.Count = 3;
        Run(picker.ShowMore());
        Step(2);
        Assert.Equal(["thing 0", "thing 1", "thing 2"], Shown());
        Assert.Equal(0, things.Bound[first]);
    }

    [Fact]
    public void A_list_that_can_t_be_had_is_asked_for_again_by_a_press()
    {
        var things = new Things("late", 3) { Listing = new() };
        picker.Show(things);
        Step();
        Assert.True(picker._notice!._placeholders.IsActiveInHierarchy);
        things.Listing.SetException(new IOException("No network."));
        Step();
        Assert.Contains(Log, problem => problem.Contains("No network."));
        Assert.False(picker.IsInitializingCount);
        // Without Listing the source answers at once, so the press on the retry button succeeds.
        things.Listing = null;
        picker._notice._retryButton.onClick.Invoke();
        Step(2);
        Assert.Equal(3, Shown().Length);
        Assert.False(picker._notice.Node.IsActive);
        // Neither the failed try nor the retry adds an event: the source is told once, when its
        // list is there.
        Assert.Equal(["source late"], events);
    }

    [Fact]
    public void Only_when_none_of_the_items_can_be_had_that_is_said_until_the_network_is_back()
    {
        var isBack = false;
        // The answer is chosen at each request, so setting isBack later changes what the same
        // object replies.
        using var web = new WebAnswers(_ => isBack ? WebAnswers.Text("") : WebAnswers.Refusal(HttpStatusCode.ServiceUnavailable));
        var things = new Things("lost", 3) { Lost = 3 };
        picker.Show(things);
        Step(4);
        // With all three items lost the notice offers a retry. Nobody presses it below: the picker
        // has to try again by itself once the network answers.
        Assert.True(picker._notice!._retryButton.Node.IsActiveInHierarchy);
        (things.Lost, isBack) = (1, true);
        Until(() => Shown() is ["lost 1", "lost 2"]);
        Assert.False(picker._notice.Node.IsActive);
        // The notice is gone as soon as some items show, but the missing one must still be asked
        // for again.
        things.Lost = 0;
        Until(() => Shown() is ["lost 0", "lost 1", "lost 2"]);
    }

    [Fact]
    public void Without_items_one_can_still_make_a_new_one()
    {
        var made = 0;
        picker.Show(new Things("none", 0) { Buttons = new(CTAButtonType.SingleCreateNewCTA, null, () => made++) });
        Step(2);
        Assert.True(picker._notice!._message.Node.IsActiveInHierarchy);
        picker._ctaControls!._singleCreateNewCTAConfig.CTAButton.onClick.Invoke();
        Assert.Equal(1, made);
    }

    /// <summary>Each line is what the user does and the source answers: "2" presses item 2, "+" and "-" answer the oldest press, "0" chooses none.</summary>
    [Theory]
    [InlineData("2 +", 2, "picked changed")]
    [InlineData("2 -", 1, "picked")]
    [InlineData("2 !", 1, "picked")] // it fails
    [InlineData("2 2 +", 2, "picked changed")] // the second press comes too early
    [InlineData("2 3 + +", 3, "picked picked changed")]
    [InlineData("2 3 + -", 1, "picked picked")]
    [InlineData("2 3 - +", 3, "picked picked changed")]
    [InlineData("2 0 +", 0, "picked changed")]
    [InlineData("0", 0, "changed")]
    [InlineData("1 +", 1, "picked")] // selected already
    public void The_last_choice_counts(string acts, int selected, string told)
    {
        // Index 0 is selected at the start, which is item 1 in the lines above, as those count
        // from 1 and use 0 for none.
        var things = new Things("things", 4) { Selected = 0 };
        // Set after the object is made because the button's action refers to it. The action
        // selects -1 and answers true.
        things.Buttons = new(CTAButtonType.SingleNoneCTA, _ => Task.FromResult((things.Selected = -1) < 0), null);
        picker.Show(things);
        Step(2);
        // Drops the event of showing the source, so that only those of the choices are compared.
        events.Clear();
        foreach (var act in acts.Split(' '))
        {
            // Takes "2 3 + -" as follows: presses on indices 1 and 2 wait in the queue, and the
            // second cancels the token of the first. "+" then accepts the first too late to select
            // it, "-" refuses the second, and item 1 stays selected without a "changed".
            if (act is "+" or "-") things.Answer(act == "+");
            else if (act == "!") things.Presses.Dequeue().Answer.SetException(new IOException("gone"));
            else if (act == "0") picker._ctaControls!._singleNoneCTAConfig.CTAButton.onClick.Invoke();
            else things.Bound.Single(cell => cell.Value == int.Parse(act) - 1).Key._button.onClick.Invoke();
            Step();
        }
        Step(60);
        // At most one cell may look selected, and none after the choice of none; the button for
        // none has to show the opposite.
        Assert.Equal(selected == 0 ? [] : [selected - 1], things.Bound.Where(cell => cell.Key._selectedView.IsActive).Select(cell => cell.Value));
        Assert.DoesNotContain(things.Bound.Keys, cell => cell._processingBadge.IsActive);
        Assert.Equal(selected == 0, picker._ctaControls!._singleNoneCTAConfig.SelectedView!.IsActive);
        Assert.Equal(told, string.Join(' ', events));
    }

    [Fact]
    public void A_gallery_that_is_closed_while_it_opens_lets_go_of_its_items()
    {
        var gallery = new Area(Canvas.Make("Over").Node, StyleSheet.Light).ExpandableItemGallery("Gallery");
        var things = new Things("things", 400);
        gallery.Show(things);
        // Only a few steps, so that Hide comes while the gallery is still opening; 90 let a
        // movement end.
        Step(3);
        Assert.NotEmpty(things.Bound);
        gallery.Hide();
        Step(90);
        Assert.Empty(things.Bound);
        Assert.Equal((false, 0f, false), (gallery.IsShowing, gallery.overlay.Color.A, gallery.overlay.IsHitTarget));
        gallery.Show(things);
        Step(90);
        Assert.Equal((448f, gallery.overlayAlphaIn), (gallery._panel.Size, gallery.overlay.Color.A));
        // Of 400 items only those near the visible part may have cells, so the number stays
        // between 16 and 80.
        Assert.InRange(things.Bound.Count, 16, 80);
    }

    private string[] Shown() => [.. ((Things)picker.Source!).Bound.OrderBy(cell => cell.Value).Select(cell => cell.Key.Node.Name)];

    private sealed class Things(string name, int count) : IItemPickerDataSource
    {
        public string Name => name;

        public int Count { get; set; } = count;

        /// <summary>So many of the first ones can't be had.</summary>
        public int Lost { get; set; }

        public int Selected { get; set; } = -1;

        public TaskCompletionSource? Listing { get; set; }

        public ItemPickerCtaConfig? Buttons { get; set; }

        /// <summary>
        /// The cells in use at present. Add throws if a cell is given a second item before it was
        /// disposed of.
        /// </summary>
        public Dictionary<ItemPickerCellView, int> Bound { get; } = [];

        public Queue<(int Index, CancellationToken Newer, TaskCompletionSource<bool> Answer)> Presses { get; } = [];

        /// <summary>
        /// Answers the oldest press. Selected changes only if no newer choice has cancelled the
        /// press, and it changes before SetResult, since the picker may go on within that call and
        /// read the selection.
        /// </summary>
        public void Answer(bool isAccepted)
        {
            var (index, newer, answer) = Presses.Dequeue();
            if (isAccepted && !newer.IsCancellationRequested) Selected = index;
            answer.SetResult(isAccepted);
        }

        public ItemPickerCtaConfig? GetCtaConfig() => Buttons;

        public ItemPickerLayoutConfig GetLayoutConfig() => new();

        public int GetCurrentSelectedIndex() => Selected;

        public async Task<int> InitializeAndGetCountAsync()
        {
            // Count is read after the wait, so a change made in the meantime still counts.
            if (Listing != null) await Listing.Task;
            return Count;
        }

        /// <summary>
        /// Index 0 has a template even in an empty list. Beyond the end it throws, so a picker that
        /// asks for items that don't exist fails the test.
        /// </summary>
        public ItemPickerCellView GetCellTemplate(int index) =>
            index == 0 || index < Count ? ItemPickerTemplates.PictureCell.Root.Get<ItemPickerCellView>()!
                : throw new ArgumentOutOfRangeException(nameof(index));

        public Vector2 GetCellSize(int index) => new(88, 96);

        public Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken)
        {
            // Stays open until the test answers it, which is what lets several presses overlap.
            var answer = new TaskCompletionSource<bool>();
            Presses.Enqueue((index, cancellationToken, answer));
            return answer.Task;
        }

        public Task<bool> InitializeCellViewAsync(ItemPickerCellView view, int index, bool isSelected, CancellationToken cancellationToken)
        {
            // A lost item answers false and never gets into Bound, so Shown leaves it out.
            if (index < Lost) return Task.FromResult(false);
            (view.Index, view.Node.Name) = (index, $"{name} {index}");
            Bound.Add(view, index);
            return Task.FromResult(true);
        }

        public void DisposeCellViewAsync(ItemPickerCellView view, int index)
        {
            Bound.Remove(view);
            view.Dispose();
        }
    }
}

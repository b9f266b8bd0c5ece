/*
 * Drives TappedSwitches, which tells switches apart by a key such as "like", with answers that the
 * tests hold back. Local variables play the server and the screen, and the tests release the
 * answers in a chosen order before they compare them.
 */
using Moxaris.SocialFeeds;

namespace Moxaris.App.Tests.Screens.Feed;

public class TappedSwitchesTests : AppTest
{
    /// <summary>A like that arrived without an answer would stay, though the user has taken it back.</summary>
    [Theory]
    [InlineData(true), InlineData(false)]
    public void What_was_tapped_last_counts_though_nobody_knows_whether_the_tap_before_arrived(bool isHeard)
    {
        var (isHeld, isShown, answer) = (false, false, new TaskCompletionSource());
        // If heard, the first tap changes the server but reports failure, so the second must still
        // be sent to take it back. If not, both fail, and the screen must end at false although
        // the second tap's undo alone would set it to true.
        var taps = Task.WhenAll(Tap(true), Tap(false));
        answer.SetResult();
        Run(taps);
        Assert.Equal((false, false), (isHeld, isShown));

        Task Tap(bool isOn)
        {
            isShown = isOn;
            return TappedSwitches.Tapped("like", isOn, "", async () =>
            {
                if (isHeard) isHeld = isOn;
                await answer.Task;
                return isHeard && !isOn;
            }, () => isShown = !isOn);
        }
    }

    /// <summary>Whoever came back to a profile and followed at once read "Follow" again a moment later.</summary>
    [Fact]
    public void An_answer_that_was_on_its_way_when_somebody_tapped_is_asked_for_anew()
    {
        var (isHeld, onItsWay) = (false, new TaskCompletionSource());
        var asked = TappedSwitches.Ask("follow 1", async () =>
        {
            // Read before the wait, so the first answer is false and outdated by the tap. Asked
            // again, it reads true.
            var held = isHeld;
            await onItsWay.Task;
            return held;
        });
        Run(TappedSwitches.Tapped("follow 1", true, "", () => Task.FromResult(isHeld = true), () => { }));
        onItsWay.SetResult();
        Run(asked);
        Assert.True(asked.Result);
    }

    [Fact]
    public void What_somebody_tapped_who_has_signed_out_holds_up_nobody()
    {
        var (answer, hasGoneBack, isLiked) = (new TaskCompletionSource<bool>(), false, false);
        var before = TappedSwitches.Tapped("like", true, "", () => answer.Task, () => hasGoneBack = true);
        // From here on the unanswered tap must not block its key, and its late refusal must not
        // call its undo.
        ServiceManager.Dispose();
        Run(TappedSwitches.Answered("like"));
        Run(TappedSwitches.Tapped("like", true, "", () => Task.FromResult(isLiked = true), () => { }));
        answer.SetResult(false);
        Run(before);
        Assert.Equal((true, false), (isLiked, hasGoneBack));
    }
}

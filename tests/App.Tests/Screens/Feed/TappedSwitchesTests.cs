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
}

/*
 * Taps a tag chip, collapses it one step later and expects its frame to return to the colour it
 * had before.
 */
using Moxaris.SocialFeeds;

namespace Moxaris.App.Tests.Screens.Feed;

public sealed class TagTests : AppTest
{
    [Fact]
    public void A_rating_that_goes_back_at_once_leaves_no_chosen_frame()
    {
        var chip = new Area(Canvas.Make("Canvas").Node, StyleSheet.Dark).TagChip("cozy");
        Step();
        var plain = chip._frame.BorderColor;

        chip._button.onClick.Invoke();
        Step();
        Assert.True(chip.IsTagged);
        chip.Collapse(immediate: true);
        // Leaves time for a colour change still under way to end.
        Run(Waits.Seconds(1));

        Assert.Equal(plain, chip._frame.BorderColor);
    }
}

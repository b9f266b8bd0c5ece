/*
 * Plays and fetches a video against WebAnswers, whose replies each test chooses and whose requests
 * it counts. The count tells whether something was fetched again, so the tests let time pass
 * before they compare it.
 */
using System.Net;
using Moxaris.SocialFeeds;

namespace Moxaris.App.Tests.Screens.Feed;

public class FeedVideoTests : AppTest
{
    [Fact]
    public void A_video_that_arrives_damaged_is_fetched_once_more_and_then_when_it_plays_again()
    {
        using var web = new WebAnswers(_ => WebAnswers.Bytes([1, 2, 3]));
        var video = Play();
        Until(() => web.Requests.Count == 2);
        Run(Waits.Seconds(5));
        Assert.Equal(2, web.Requests.Count);
        // Play is called with each check until a third request shows up. The five seconds before
        // have shown that none comes without it.
        Until(() =>
        {
            video.Play();
            return web.Requests.Count == 3;
        });
    }

    [Fact]
    public void Nobody_asks_for_a_video_whose_card_is_gone()
    {
        using var web = new WebAnswers(_ => WebAnswers.Refusal(HttpStatusCode.NotFound));
        var video = Play();
        Until(() => web.Requests.Count == 2);
        video.Node.Destroy();
        Run(Waits.Seconds(10));
        Assert.Equal(2, web.Requests.Count);
    }

    [Fact]
    public void A_video_that_went_with_an_account_is_fetched_anew()
    {
        using var web = new WebAnswers(_ => WebAnswers.Bytes([1, 2, 3]));
        string? Get() => Run(VideoFiles.Get("https://media.test/look.mp4"));
        // The first call fetches and the second must find the local copy, or the count at the end
        // would be three.
        Assert.Equal(Get(), Get());
        LocalCopies.Delete();
        Assert.True(File.Exists(Get()));
        Assert.Equal(2, web.Requests.Count);
    }

    private static VideoPlayerWidget Play()
    {
        var place = new Area(Canvas.Make("Canvas").Node, StyleSheet.Dark).Free("Video");
        var video = place.Node.Add<VideoPlayerWidget>(set => set.Url = "https://media.test/look.mp4");
        video.Initialize();
        video.Play();
        return video;
    }
}

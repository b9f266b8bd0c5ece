/*
 * Checks when feed requests go out and with which credentials. A request made before anybody has
 * signed in stays pending, goes on after the sign-in, and ends as cancelled when StartServices
 * runs without one.
 */
using Moxaris.App.Tests.Accounts;
using Moxaris.Services.Api;
using Moxaris.Social;

namespace Moxaris.App.Tests.Social;

public sealed class SocialApiTests : SignedInTest
{
    private static FeedApi Feed => new(ServiceManager.Get<SocialApiConfiguration>());

    [Fact]
    public void A_request_waits_for_the_sign_in_and_carries_the_tokens_of_its_moment()
    {
        var early = Feed.GetFeedsAsync("recent", 3);
        Step(3);
        Assert.False(early.IsCompleted);
        Run(SignIn("+14155550150"));
        Assert.NotNull(Run(early));

        var (feed, tokens) = (Feed, new List<string?>());
        using var answers = new WebAnswers(request =>
        {
            tokens.Add(request.Headers.Authorization?.Parameter);
            Assert.Equal([Account.ApiKey!], request.Headers.GetValues("x-api-key"));
            return WebAnswers.Text("{}");
        });
        // The token changes after the feed was made but before it is asked, so a token copied at
        // construction would land in the list instead of this one.
        Account.AuthClient!.AccessToken = "renewed";
        Run(feed.GetFeedsAsync("recent", 3));
        Assert.Equal(["renewed"], tokens);
    }

    [Fact]
    public void A_request_that_nobody_signs_in_for_ends_with_the_services()
    {
        var waiting = Feed.GetFeedsAsync("recent", 3);
        StartServices();
        Assert.ThrowsAny<OperationCanceledException>(() => Run(waiting));
    }
}

/*
 * Deletes a user's posts and looks while some requests are refused, to show that success is
 * claimed only when nothing is left. Refusing steps in between the app and the server until it is
 * disposed, so each failure lasts for one using block.
 */
using Moxaris.App.Tests.Accounts;
using Moxaris.Content;
using Moxaris.Developer;
using Moxaris.Looks;
using Moxaris.Services.Api;
using Moxaris.Social;

namespace Moxaris.App.Tests.Developer;

public sealed class AllLooksTests() : SignedInTest(ContentTree.Folder, "full")
{
    [Fact]
    public void What_the_server_refuses_is_counted_and_all_is_gone_only_when_it_is()
    {
        Run(SignIn("+17715558300"));
        ServiceManager.RegisterSelf<ILooksService>(new LooksService(Account, new Moxaris.Assets.MoxarisLocalS3Service(), isLocal: false));

        using (Refusing(request => request.Method == HttpMethod.Delete))
            Assert.Matches("^[1-9]\\d* looks could not", Assert.Throws<MenuException>(() => Run(AllLooks.Delete())).Message);
        // Lists that can't be had aren't empty ones.
        using (Refusing(request => request.RequestUri!.AbsolutePath.Contains("look", StringComparison.OrdinalIgnoreCase)))
            Assert.ThrowsAny<Exception>(() => Run(AllLooks.Delete()));
        var (posts, me) = (new FeedApi(new SocialApiConfiguration(Account)), Run(Account.GetUserId()));
        // Posts must remain after both failed attempts, or the empty list at the end would prove
        // nothing.
        Assert.NotEmpty(Run(posts.GetUserFeedsAsync(me, 25))!.Data!);
        Assert.Equal("All posts and looks are gone.", Run(AllLooks.Delete()));
        Assert.Empty(Run(posts.GetUserFeedsAsync(me, 25))!.Data!);
    }

    /// <summary>
    /// Chosen requests get a 403 and never reach send; others pass through.
    /// </summary>
    private static Interference Refusing(Func<HttpRequestMessage, bool> which) =>
        new((request, send) => which(request) ? WebAnswers.Refusal(System.Net.HttpStatusCode.Forbidden) : send());
}

using Moxaris.App.Tests.Accounts;
using Moxaris.Apps;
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
        var configuration = new SocialApiConfiguration(Account);
        MoxarisSceneContext.Context.RegisterFeedService(new FeedService(new FeedApiDataRepository(new FeedApi(configuration))));
        ServiceManager.RegisterSelf<ILooksService>(new LooksService(Account, new Moxaris.Assets.MoxarisLocalS3Service(), isLocal: false));

        using (Refusing(request => request.Method == HttpMethod.Delete)) Assert.Matches("^[1-9]\\d* posts and [1-9]\\d* looks could not", Refusal());
        // Lists that can't be had aren't empty ones, and the looks go although nobody knows the posts.
        using (Refusing(request => request.RequestUri!.AbsolutePath.Contains("look", StringComparison.OrdinalIgnoreCase)))
            Assert.ThrowsAny<Exception>(() => Run(AllLooks.Delete()));
        Assert.Equal("All posts and looks are gone.", Run(AllLooks.Delete()));
        using (Refusing(request => request.RequestUri!.AbsolutePath.Contains("feed", StringComparison.OrdinalIgnoreCase)))
            Assert.Contains("which posts", Refusal());
    }

    private static Interference Refusing(Func<HttpRequestMessage, bool> which) =>
        new((request, send) => which(request) ? WebAnswers.Refusal(System.Net.HttpStatusCode.Forbidden) : send());

    private static string Refusal() => Assert.Throws<MenuException>(() => Run(AllLooks.Delete())).Message;
}

using Moxaris.Api.Web;
using Moxaris.App.Tests.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.Services.Api;

namespace Moxaris.App.Tests.Avatar;

public sealed class UnreadAvatarTests : SignedInTest
{
    /// <summary>Fails a while when avatars are read, and carries everything else.</summary>
    private sealed class ShakyNetwork(HttpMessageHandler inner) : DelegatingHandler(inner)
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop) =>
            request.Method == HttpMethod.Get && request.RequestUri!.AbsolutePath.EndsWith("/avatar", StringComparison.Ordinal)
                ? throw new HttpRequestException("There is no network.") : base.SendAsync(request, stop);
    }

    [Fact]
    public void Who_cannot_be_asked_about_gets_no_second_avatar()
    {
        ServiceManager.RegisterSelf(new AvatarService(Account)).As<IAvatarService>();
        Run(SignIn("+14155550161"));
        Run(AvatarCreatorUtil.CreateDefaultAvatar());

        // The next start knows nothing of it yet.
        StartServices();
        Run(SignIn("+14155550161"));
        ServiceManager.RegisterSelf(new AvatarService(Account)).As<IAvatarService>();
        var network = Http.Handler;
        Http.Handler = new ShakyNetwork(network);
        Assert.Throws<HttpRequestException>(() => Run(AvatarCreatorUtil.CreateDefaultAvatar()));
        Http.Handler = network;

        Assert.Single(Run(new AvatarApi().GetAvatarsAsync(Run(Account.GetUserId())))!);
        Assert.NotNull(Run(ServiceManager.Get<IAvatarService>()!.GetAvatarDefinitionAsync()));
    }
}

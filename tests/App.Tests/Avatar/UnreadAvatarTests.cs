using Moxaris.Api.Web;
using Moxaris.App.Tests.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.Services.Api;
using Moxaris.Services.Client;

namespace Moxaris.App.Tests.Avatar;

public sealed class UnreadAvatarTests : SignedInTest
{
    private const string PhoneNumber = "+14155550161";

    /// <summary>Fails when avatars are read, or loses the answer after one was made, and carries everything else.</summary>
    private sealed class ShakyNetwork(HttpMethod failing) : DelegatingHandler(Http.Handler)
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            var fails = request.Method == failing && request.RequestUri!.AbsolutePath.EndsWith("/avatar", StringComparison.Ordinal);
            if (fails && failing == HttpMethod.Get) throw new HttpRequestException("There is no network.");
            var answer = await base.SendAsync(request, stop);
            return fails ? throw new HttpRequestException("The connection broke.") : answer;
        }
    }

    [Theory]
    [InlineData("GET")]
    [InlineData("POST")]
    public void Whatever_gets_lost_on_the_way_the_user_has_one_avatar_and_keeps_it(string lost)
    {
        Start();
        if (lost == "GET")
        {
            Run(AvatarCreatorUtil.CreateAvatar(People.All[2].SerializeDefinition()));
            // The next start knows nothing of it yet.
            StartServices();
            Start();
        }
        var network = Http.Handler;
        Http.Handler = new ShakyNetwork(new(lost));
        Assert.Throws<ApiException>(() => Run(AvatarCreatorUtil.CreateDefaultAvatar()));
        Http.Handler = network;

        Run(AvatarCreatorUtil.CreateDefaultAvatar());
        Assert.Single(Run(new AvatarApi().GetAvatarsAsync(Run(Account.GetUserId())))!);
        var expected = lost == "GET" ? People.All[2] : AvatarExtensions.DeserializeDefinition(AvatarCreatorUtil.DefaultAvatarDefinition);
        Assert.Equal(expected, Run(ServiceManager.Get<IAvatarService>()!.GetAvatarDefinitionAsync()));
    }

    private void Start()
    {
        Run(SignIn(PhoneNumber));
        ServiceManager.RegisterSelf(new AvatarService(Account)).As<IAvatarService>();
    }
}

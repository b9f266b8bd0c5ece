using Moxaris.Api.Web;
using Moxaris.App.Tests.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.Services.Api;

namespace Moxaris.App.Tests.Avatar;

public sealed class UserAvatarTests : SignedInTest
{
    /// <summary>Keeps the answer back when avatars are first read.</summary>
    private sealed class LateAnswer() : DelegatingHandler(Http.Handler)
    {
        public bool IsHeld { get; private set; }

        public TaskCompletionSource Release { get; } = new();

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            var answer = await base.SendAsync(request, stop);
            if (IsHeld || request.Method != HttpMethod.Get || !request.RequestUri!.AbsolutePath.EndsWith("/avatar", StringComparison.Ordinal)) return answer;
            IsHeld = true;
            await Release.Task;
            return answer;
        }
    }

    [Fact]
    public void Nobody_gets_the_avatars_of_who_was_signed_in_before()
    {
        Run(SignIn("+14155550161"));
        Assert.NotNull(Run(new UserAvatarService(Account).CreateAsync("", null, People.All[2].SerializeDefinition())));
        var network = Http.Handler;
        var late = new LateAnswer();
        Http.Handler = late;
        var avatars = new UserAvatarService(Account);
        Until(() => late.IsHeld);
        Account.SignOut();
        Run(SignIn("+14155550162"));
        late.Release.SetResult();
        Run(new AvatarApi().GetAvatarsAsync(Run(Account.GetUserId())));
        Http.Handler = network;

        var own = new List<UserAvatar>();
        Run(avatars.GetAllAsync(own));
        Assert.Empty(own);
    }
}

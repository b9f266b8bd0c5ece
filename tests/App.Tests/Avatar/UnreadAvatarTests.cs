/*
 * Checks that a lost request never leaves a user with two avatars or with the wrong one. The first
 * try to create the default avatar has to fail, the second has to settle on a single avatar, and
 * Start signs in the same user with a fresh service.
 */
using Moxaris.App.Tests.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.Services.Api;
using Moxaris.Services.Client;

namespace Moxaris.App.Tests.Avatar;

public sealed class UnreadAvatarTests : SignedInTest
{
    private const string PhoneNumber = "+14155550161";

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
        // A cut-off GET must stop the creation, since nobody knows whether an avatar exists. A
        // POST without an answer did create one, which the next try has to find.
        using (lost == "GET" ? Interference.CutOff(IsOfAvatars) : Interference.LoseAnswers(IsOfAvatars))
            Assert.Throws<ApiException>(() => Run(AvatarCreatorUtil.CreateDefaultAvatar()));

        Run(AvatarCreatorUtil.CreateDefaultAvatar());
        Assert.Single(Run(new AvatarApi().GetAvatarsAsync(Run(Account.GetUserId())))!);
        var expected = lost == "GET" ? People.All[2] : AvatarExtensions.DeserializeDefinition(AvatarCreatorUtil.DefaultAvatarDefinition);
        Assert.Equal(expected, Run(ServiceManager.Need<IAvatarService>().GetAvatarDefinitionAsync()));

        bool IsOfAvatars(HttpRequestMessage request) =>
            request.Method.Method == lost && request.RequestUri!.AbsolutePath.EndsWith("/avatar", StringComparison.Ordinal);
    }

    private void Start()
    {
        Run(SignIn(PhoneNumber));
        ServiceManager.RegisterSelf(new AvatarService(Account)).As<IAvatarService>();
    }
}

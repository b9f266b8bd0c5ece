/*
 * Checks the services that keep a user's avatars against the backend: who gets them, who hears of
 * them and what a failed save does. Interference steps between client and backend to hold or break
 * chosen requests, which makes rare orders of events repeatable. Where a test wants to know what
 * was really stored, it asks a newly made service, which can't answer from the memory of the one
 * before.
 */
using Moxaris.App.Tests.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.Services.Api;
using Moxaris.Services.Client;

namespace Moxaris.App.Tests.Avatar;

public sealed class UserAvatarTests : SignedInTest
{
    [Fact]
    public void Nobody_gets_the_avatars_of_who_was_signed_in_before()
    {
        Run(SignIn("+14155550161"));
        Assert.NotNull(Run(new UserAvatarService(Account).CreateAsync("", null, People.All[2].SerializeDefinition())));
        var (isHeld, release) = (false, new TaskCompletionSource());
        // Holds back the first answer about avatars, after the backend has already given it, until
        // the test releases it. Later requests pass, because isHeld is set by then.
        using var late = new Interference(async (request, send) =>
        {
            var answer = await send();
            if (isHeld || request.Method != HttpMethod.Get || !request.RequestUri!.AbsolutePath.EndsWith("/avatar", StringComparison.Ordinal)) return answer;
            isHeld = true;
            await release.Task;
            return answer;
        });
        // Making the service is enough to start the request, so the interference has to be in
        // place before this.
        var avatars = new UserAvatarService(Account);
        Until(() => isHeld);
        Account.SignOut();
        Run(SignIn("+14155550162"));
        release.SetResult();
        // A whole further request passes before the check, which leaves time for the late answer
        // to arrive and do its harm.
        Run(new AvatarApi().GetAvatarsAsync(Run(Account.GetUserId())));

        var own = new List<UserAvatar>();
        Run(avatars.GetAllAsync(own));
        Assert.Empty(own);
    }

    /// <summary>
    /// Three texts are heard: the created one, the updated one and the one that the second service
    /// loads. The empty first read and the last attempt to create add nothing.
    /// </summary>
    [Fact]
    public void Whoever_listens_gets_the_text_of_each_avatar_that_goes_or_comes_and_nobody_gets_a_second_one()
    {
        Run(SignIn("+14155550163"));
        var heard = new List<string>();
        EventBusSingleton.EventBus.Subscribe<string>(AvatarServiceEvents.SyncAvatarCloudDefinition, heard.Add);
        var first = new AvatarService(Account);
        Assert.Null(Run(first.GetAvatarDefinitionAsync()));
        Run(first.CreateAvatarAsync(People.All[1]));
        Run(first.UpdateAvatarAsync(People.All[2]));
        ServiceManager.RegisterSelf(new AvatarService(Account)).As<IAvatarService>();
        Assert.Equal(People.All[2], Run(ServiceManager.Need<AvatarService>().GetOrCreateAvatarAsync("female")));
        Run(AvatarCreatorUtil.CreateAvatar("no definition"));

        Assert.Equal([People.All[1], People.All[2], People.All[2]], heard.Select(AvatarExtensions.DeserializeDefinition));
        Assert.Equal(People.All[2],
            AvatarExtensions.DeserializeDefinition(Assert.Single(Run(new AvatarApi().GetAvatarsAsync(Run(Account.GetUserId())))!).Definition));
    }

    [Fact]
    public void A_changed_avatar_has_its_picture_and_is_the_users_own()
    {
        Run(SignIn("+14155550165"));
        var avatars = new UserAvatarService(Account);
        var made = Run(avatars.CreateAsync("", null, People.All[1].SerializeDefinition()))!.Value;
        var changed = made with { Definition = People.All[2].SerializeDefinition(), ThumbnailUrl = "https://quill.example/face.png" };
        Assert.True(Run(avatars.UpdateAsync(changed)));

        // The time of the last change is set back to the old one before comparing, because the
        // save may move it.
        Assert.Equal(changed, Run(new UserAvatarService(Account).GetAsync(made.Id))!.Value with { LastModified = made.LastModified });
        Assert.Equal(People.All[2], Run(new AvatarService(Account).GetAvatarDefinitionAsync()));
    }

    /// <summary>
    /// Two saves overlap and the first breaks. If its failure restored the older avatar, the second
    /// save would be lost from memory or from the backend, so both are checked.
    /// </summary>
    [Fact]
    public void A_save_that_fails_takes_nothing_from_the_one_after_it()
    {
        Run(SignIn("+14155550164"));
        var avatars = new AvatarService(Account);
        Run(avatars.CreateAvatarAsync(People.All[0]));
        // The second save is still on its way when the first one breaks, if both were sent at once.
        var saves = 0;
        using var web = new Interference(async (request, send) =>
        {
            // Other requests aren't counted, as the increment runs for PATCH alone. The first save
            // fails after 50 ms, when the second, which needs 200 ms, may still be under way.
            var isFirst = request.Method == HttpMethod.Patch && Interlocked.Increment(ref saves) == 1;
            if (request.Method == HttpMethod.Patch) await Task.Delay(isFirst ? 50 : 200);
            return isFirst ? throw new HttpRequestException("The connection broke.") : await send();
        });
        var (failing, next) = (avatars.UpdateAvatarAsync(People.All[1]), avatars.UpdateAvatarAsync(People.All[2]));
        Assert.Throws<ApiException>(() => Run(failing));
        Run(next);

        Assert.Equal(People.All[2], Run(avatars.GetAvatarDefinitionAsync()));
        Assert.Equal(People.All[2], Run(new AvatarService(Account).GetAvatarDefinitionAsync()));
    }
}

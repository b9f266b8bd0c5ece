/*
 * Checks that a look whose answer got lost is stored once, however often the same Deed is tried.
 */
using Moxaris.Api.Web;
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.LocalServices.Tests;

public sealed class RepeatTests : ServicesTest
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public async Task What_was_carried_out_without_an_answer_is_not_done_again(int lostAnswers)
    {
        var me = await SignIn("+17715558300");
        var looks = new LookApi(me.Social);
        using var shaky = new LosingHandler { Left = lostAnswers };
        var deed = new Deed();
        Task<Look?> Create() => deed.Try(() => looks.CreateLookAsync(new("a", "", "s", "d", "t.png", "v.mp4")));
        // The request is sent twice by itself; after that, whoever made it tries again.
        if (lostAnswers == 2) await Assert.ThrowsAsync<ApiException>(Create);

        var stored = (await Create())!.LookId;
        await looks.CreateLookAsync(new("a", "", "s", "d", "t.png", "v.mp4"));
        var held = (await looks.GetLooksByAsync(me.UserId))!.Looks!.ConvertAll(look => look.LookId);
        // Two looks, not three and not one: the repeated attempts share one, while the equal
        // request made outside the deed counts as a new look.
        Assert.Equal((2, true), (held.Count, held.Contains(stored)));
    }
}

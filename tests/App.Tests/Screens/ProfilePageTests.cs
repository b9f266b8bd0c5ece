using Moxaris.Components.Social.Model;
using Moxaris.Screens;

namespace Moxaris.App.Tests.Screens;

public class ProfilePageTests : AppTest
{
    [Fact]
    public void What_somebody_lacks_is_not_said_of_the_next()
    {
        var page = ProfilePage.Make(Canvas.Make("Profile").Node, _ => { }, _ => { }, isOwn: false);
        page.Clear();
        page.ShowZeroStates(hasLooks: false);
        Assert.True(page.OutfitsZeroState.Node.IsActive);

        page.TabGroup.SelectTab(ProfileTabGroup.ProfileTabType.Designs);
        page.Clear();
        Assert.False(page.OutfitsZeroState.Node.IsActive);
    }

    [Fact]
    public void Looks_whose_request_got_lost_are_asked_for_again()
    {
        var page = ProfilePage.Make(Canvas.Make("Profile").Node, _ => { }, _ => { }, isOwn: false);
        var post = new FeedData("post", 0, "", "", 0, false, new("{}"), [], [], []);
        var answers = new Queue<FeedData[]?>([null, [post], []]);
        page.Looks.Show([post], () => Task.FromResult<IReadOnlyList<FeedData>?>(answers.Dequeue()));
        Assert.Equal([false, true, false, false], Enumerable.Range(0, 4).Select(_ => Run(page.Looks.LoadMore())));
        Assert.Equal(2, page.Looks.Items.Count);
    }
}

/*
 * Checks the profile page's empty states and its list of looks, which is filled by pages and
 * renewed from the top. The tests give the list its own functions for loading, so the answers and
 * their order are fixed and no back end is asked.
 */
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

        // The empty state belongs to the outfits, so it has to go even when Clear comes while
        // another tab is open.
        page.TabGroup.SelectTab(ProfileTabGroup.ProfileTabType.Designs);
        page.Clear();
        Assert.False(page.OutfitsZeroState.Node.IsActive);
    }

    [Fact]
    public void Looks_whose_request_got_lost_are_asked_for_again()
    {
        var page = ProfilePage.Make(Canvas.Make("Profile").Node, _ => { }, _ => { }, isOwn: false);
        var post = Post("post");
        // Null stands for a lost request, which may be repeated; an empty page is the end. The
        // fourth call must not ask again, as the queue has no answer left and Dequeue would throw.
        var answers = new Queue<FeedData[]?>([null, [post], []]);
        page.Looks.Show([post], () => Task.FromResult<IReadOnlyList<FeedData>?>(answers.Dequeue()));
        Assert.Equal([false, true, false, false], Enumerable.Range(0, 4).Select(_ => Run(page.Looks.LoadMore())));
        Assert.Equal(2, page.Looks.Items.Count);
    }

    [Fact]
    public void Whoever_has_scrolled_far_keeps_all_looks_when_the_newest_are_asked_for_again()
    {
        var looks = ProfilePage.Make(Canvas.Make("Profile").Node, _ => { }, _ => { }, isOwn: true).Looks;
        looks.Renew([Post("d"), Post("c")], () => Task.FromResult<IReadOnlyList<FeedData>?>([Post("b"), Post("a")]));
        Run(looks.LoadMore());
        // One was published, then one deleted, then all but one.
        Renew("edc", "edcba");
        // The d is missing between e and b, so it was deleted; the a lies beyond the newest page
        // and stays.
        Renew("ecb", "ecba");
        // With no function for loading more, the given list is complete and replaces the rest.
        looks.Renew([Post("c")]);
        Assert.Equal("c", Assert.Single(looks.Items).FeedId);

        void Renew(string newest, string all)
        {
            looks.Renew([.. newest.Select(id => Post($"{id}"))], () => Task.FromResult<IReadOnlyList<FeedData>?>([]));
            Assert.Equal(all, string.Concat(looks.Items.Select(post => post.FeedId)));
        }
    }

    private static FeedData Post(string id) => new(id, 0, "", "", 0, false, new("{}"), [], [], []);
}

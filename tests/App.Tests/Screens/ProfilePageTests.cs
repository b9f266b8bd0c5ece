using Moxaris.Screens;

namespace Moxaris.App.Tests.Screens;

public class ProfilePageTests : AppTest
{
    [Fact]
    public void What_somebody_lacks_is_not_said_of_the_next()
    {
        var page = ProfilePage.Make(Canvas.Make("Profile").Node, _ => { }, _ => { }, "No looks yet.", "No designs yet.");
        page.Clear();
        page.ShowZeroStates(hasLooks: false);
        Assert.True(page.OutfitsZeroState.IsActive);

        page.TabGroup.SelectTab(ProfileTabGroup.ProfileTabType.Designs);
        page.Clear();
        Assert.False(page.OutfitsZeroState.IsActive);
    }
}

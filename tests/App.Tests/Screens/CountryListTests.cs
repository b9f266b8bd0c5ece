using Moxaris.Screens;

namespace Moxaris.App.Tests.Screens;

public class CountryListTests : AppTest
{
    [Fact]
    public void A_search_shows_what_it_finds_or_says_that_there_is_nothing()
    {
        var popup = CountryCodePopup.Make(new(Canvas.Make("canvas").Node, StyleSheet.Light), "Popup");
        Step(60);
        popup.searchController.Search("xq");
        Assert.Equal(["Nothing"], Shown());
        popup.searchController.Search("kingd");
        Assert.Equal(["United Kingdom"], Shown());

        string[] Shown() => [.. popup.List.Node.Children.Where(row => row.IsActive).Select(row => row.Name)];
    }
}

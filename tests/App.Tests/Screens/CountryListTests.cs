/*
 * Searches a country code popup and compares the texts left in its cells, which are either the
 * matching names and codes or one sentence saying that nothing fits.
 */
using Moxaris.Screens;

namespace Moxaris.App.Tests.Screens;

public class CountryListTests : AppTest
{
    [Fact]
    public void A_search_shows_what_it_finds_or_says_that_there_is_nothing()
    {
        var popup = CountryCodePopup.Make(new(Canvas.Make("canvas").Node, StyleSheet.Light), "Popup");
        popup.Node.Rect!.SizeDelta = new(374, 360);
        Step(2);
        popup.searchController.Search("xq");
        Assert.Equal(["No country begins like that."], Shown());
        popup.searchController.Search("kingd");
        Assert.Equal(["United Kingdom", "+44"], Shown());
        // The country chosen here has to outlast the next search: only its cell may then be
        // marked, and its code is returned without the plus.
        popup.Node.GetBelow<CountryCodeCell>()!._button.onClick.Invoke();
        popup.searchController.Search("united");
        Step();
        Assert.Equal(["United Kingdom"],
            popup.Node.GetAllBelow<CountryCodeCell>().Where(cell => cell._selectedView.IsActive).Select(cell => cell.countryName.Content));
        Assert.Equal("44", popup.GetCountryCode().CountryCode);

        string[] Shown() => [.. popup.countryCodeCellSource.Node.GetAllBelow<Engine.Text.Text>().Select(text => text.Content)];
    }
}

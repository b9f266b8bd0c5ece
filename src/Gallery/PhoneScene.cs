using Moxaris.Engine.Ui;
using Moxaris.Screens;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>A phone number that is incomplete, one that is right, and the search for a country.</summary>
public sealed class PhoneScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "Your number", StyleSheet.Headline);
        var (incomplete, complete, searched) = (PhoneInputWidget.Make(page, "Incomplete"),
            PhoneInputWidget.Make(page, "Complete"), PhoneInputWidget.Make(page, "Searched"));
        incomplete.PhoneEndEdit("41555");
        complete.PhoneEndEdit("4155550134");
        searched.ShowCountryCodeScreen(true);
        searched.countryCodePopup.searchController.searchType = SearchType.Fuzzy;
    }
}

/*
 * Lays out one page of selectable controls from top to bottom and feeds them fixed sample data:
 * two tab bars, profile tabs, filter chips, a tag, a radio column and a body toggle. Nothing is
 * loaded, so the page is complete when Build returns, except for the selected tabs. Those are set
 * by a local async function that Build starts and doesn't wait for. Toggle turns a name, a label
 * and a symbol into the configuration of one chip.
 */
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Ui;
using Moxaris.Screens;
using Moxaris.UI;
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>Everything that one chooses with: tabs, chips, a column of filters, the switch of the body.</summary>
public sealed class TabsScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "One of many", StyleSheet.Headline);

        page.Label("FeedLabel", "What the feed shows", StyleSheet.Small, StyleSheet.Light.SecondText);
        var feed = page.Row("Feed").Sized(-1, 44).FeedTabs("FeedTabs");
        var rankings = page.Row("Rankings").Sized(-1, 44).RankingTabs("RankingTabs");
        // Runs at once up to its first await, so both bars are shown before the controls below are
        // made; the rest follows while Build goes on.
        SelectWhenPlaced().Forget();

        page.Label("ProfileLabel", "Pages of a profile", StyleSheet.Small, StyleSheet.Light.SecondText);
        MyProfileTabButton.MakeRow(page, "Pages", "Saved", "Drafts", "My Moxari");

        page.Label("ChipLabel", "Filters", StyleSheet.Small, StyleSheet.Light.SecondText);
        var chips = page.ChipRow("Chips",
        [
            Toggle("tops", "Tops", "apparel"), Toggle("shoes", "Shoes", "steps"), Toggle("hats", "Hats", "child_hat"),
            Toggle("bags", "Bags", "personal_bag"), Toggle("glasses", "Glasses", "eyeglasses"),
        ], hasCounts: true);
        // Counts are addressed by the first argument of Toggle, not by the label, so renaming a
        // chip there means renaming it here too.
        chips.SetToggleCount("tops", 128);
        chips.SetToggleCount("shoes", 12);
        chips.SetWaitingFilterCount("hats");

        page.Label("TagLabel", "A kind of tag", StyleSheet.Small, StyleSheet.Light.SecondText);
        var tag = TagItemView.Make(page, "Tag");
        tag.SetTagData(new() { Type = "cozy", DisplayName = "Cozy" });
        tag.SetTagIcon(new(Landscape.Paint(24, 24, StyleSheet.Light.Pink, Color.White, StyleSheet.Light.Accent)));

        var row = page.Row("Bodies", 24).Sized(-1, 160);
        row.RadioColumn("Filter", ("All", "group"), ("Female", "female"), ("Male", "male"));
        row.BodyTypeToggle("Body").OnDnaChanged("female");

        async Task SelectWhenPlaced()
        {
            feed._scrollableToggleBar.Show();
            rankings._scrollableToggleBar.Show();
            // The tabs need a place before one can be marked as selected, hence the two frames
            // between Show and SetSelected.
            await Waits.Frames(2);
            feed.SetSelected(1);
            rankings.SetSelected(1);
        }
    }

    /// <summary>
    /// One symbol name gives both looks: "steps" is the icon at rest and "steps-fill" the one when
    /// selected, so a new chip needs both symbols.
    /// </summary>
    private static ToggleConfig Toggle(string name, string label, string symbol) =>
        new() { ToggleName = name, Label = label, Icon = Icon.ToSprite(symbol), SelectedIcon = Icon.ToSprite(symbol + "-fill") };
}

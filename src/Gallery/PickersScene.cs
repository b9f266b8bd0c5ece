/*
 * Builds one page with a breadcrumb trail of six names, a birthday picker and filters that allow
 * one choice at a time. Tapping a crumb writes its name in lower case into the label below the
 * trail, and the steps read that label to see that the tap arrived.
 */
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>A long way back, a date of birth, and filters.</summary>
public sealed class PickersScene : GalleryScene
{
    public override float PictureAfter => 1.2f;

    public override string Steps => """
        step 1
        see Place You are at the zipper.
        tap 50,123
        see Place Back to the closet.
        tap Open
        see Body/Chip (copy)
        step 0.5
        fingers
        tap 200,820
        gone Body/Chip (copy)
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 20);
        page.Label("Title", "Back to...", StyleSheet.Headline);
        var trail = page.Breadcrumbs("Trail");
        var place = page.Label("Place", "You are at the zipper.", StyleSheet.Body, StyleSheet.Light.SecondText);
        // Clearing leaves the rebuild out, since RebuildUI after the loop does it once all six
        // crumbs are set.
        trail.ClearBreadcrumbs(shouldRebuildUi: false);
        // Each callback captures its own name, so "Closet" gives "Back to the closet.", the text
        // that Steps waits for.
        foreach (var name in (string[])["Closet", "Tops", "Hoodie", "Front", "Pocket", "Zipper"])
            trail.SetBreadcrumb(new SimpleBreadcrumb(name, null, () => place.Content = $"Back to the {name.ToLowerInvariant()}."));
        trail.RebuildUI();
        page.Label("Born", "Born on", StyleSheet.Title);
        page.BirthdayPicker("Birthday");
        var filters = page.Filters("Filters");
        filters.Initialize(isMultipleSelectable: false, [new("All", "All"), new("Tops", "tops"), new("Shoes", "shoes"), new("Hats", "hats")]);
    }
}

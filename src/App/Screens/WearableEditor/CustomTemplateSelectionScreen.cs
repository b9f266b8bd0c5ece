/*
 * Lays out the gallery of garment templates: a top row with the switch between grid and carousel,
 * the filter chips, and the two lists that take turns in one area. Build makes the widgets and
 * puts them into the fields, through which CustomTemplateSelectionBehavior fills and moves them.
 * Once the screen is initialized, taps are passed on to that behaviour. The lists and the icons of
 * the switch must keep the same order, as the highlight finds its icon by the index of the list.
 */
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.View;
using Moxaris.Engine.Text;
using Moxaris.Models;
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>The garments that one can design something on, as a grid or one after the other.</summary>
public sealed class CustomTemplateSelectionScreen : TavrelScreen<CustomTemplateSelectionBehavior>, IScreenLayout<CustomTemplateSelectionScreen>
{
    private const int Gap = 12;
    /// <summary>
    /// Cell is the size of a garment in the grid, Large in the carousel. Build adds the gap to get
    /// from one item to the next: 196 + 12 = 208 for the grid's rows, 290 + 12 = 302 for the
    /// carousel.
    /// </summary>
    private const float CellWidth = 181, CellHeight = 196, LargeWidth = 290, LargeHeight = 380;

    /// <summary>Of the lists, in their order.</summary>
    [Authored] public Graphic[] toggleIcons = [];
    [Authored] public Graphic toggleHighlight = null!;
    [Authored] public MoxarisButton changeViewButton = null!;
    [Authored] public Pagination pagination = null!;
    /// <summary>
    /// The behaviour's view factory gets it, and serves both lists with cells made from it.
    /// </summary>
    [Authored] public UgcTemplateView ugcTemplateViewTemplate = null!;
    [Authored] public MultiCollectionView multiCollectionView = null!;
    [Authored] public CarouselLayout carouselLayout = null!;
    [Authored] public GridLayout gridLayout = null!;
    [Authored] public ToggleResponsive templateFilterBar = null!;
    [Authored] public Spinner spinner = null!;
    [Authored] public StandIn Notice = null!;
    [Authored] public MoxarisButton BackButton = null!;

    /// <summary>The kinds of garments, by the names that the templates have for them.</summary>
    public static IReadOnlyList<ToggleConfig> Filters { get; } =
        [.. TemplateFilter.Garments.Select(
            filter => new ToggleConfig { ToggleName = filter.filterText.ToLowerInvariant(), Label = filter.displayText, Icon = filter.icon })];

    /// <summary>The kind that is shown at first. Whoever opens the screen may say so.</summary>
    public string? FirstFilter { get; set; }

    /// <summary>
    /// Case is ignored because ToggleName is in lower case, while the kind's own name needn't be.
    /// </summary>
    public static bool HasFilter(WardrobeSubcategory kind) =>
        Filters.Any(filter => filter.ToggleName.Equals(kind.ToString(), StringComparison.OrdinalIgnoreCase));

    public static void Build(CustomTemplateSelectionScreen screen, Node root)
    {
        screen.ScreenOptions.IsNavBarVisible = true;
        var page = Area.Page(root, StyleSheet.Light, Gap);
        var top = page.Column("Top");
        var bar = top.TopRow("Bar");
        screen.BackButton = bar.IconButton("Back", "arrow_back");
        screen.BuildSwitch(bar.Push());
        // The switch has no air around it, as icons have.
        bar.Gap(2);
        top.Label("Title", "Design your own", StyleSheet.Headline);
        screen.templateFilterBar = page.ChipRow("Filters", Filters, hasCounts: true);

        var lists = page.Free("Lists").Stretched();
        var grid = lists.Collection<GridLayout>("Grid", CellHeight + Gap, set =>
            (set.Spacing, set.Padding, set.ChildAlignment, set.LoadedBufferOffset) =
                (new(Gap), new(0, 0, 0, BarTemplates.NavBarSpace), ChildAlignment.UpperLeft, 2));
        // The grid reaches past the lower edge of its area, and its padding of NavBarSpace lets
        // the last row scroll clear of the navigation bar. The carousel has no such padding, so it
        // ends above the bar instead.
        grid.RectTransform.Fill(0, 0, 0, -StyleSheet.BottomInset);
        var carousel = lists.Collection<CarouselLayout>("Carousel", LargeWidth + Gap,
            set => (set.Spacing, set.ChildSize) = (Gap, new(LargeWidth, LargeHeight)), scrolling => scrolling.SnappingEnabled = true);
        // The shared template cell measures 181 by 196, but the carousel shows garments at 290 by
        // 380, so ChildSize has to count here.
        carousel.UseTemplateSizeForLayout = false;
        carousel.RectTransform.Fill(0, 0, 0, BarTemplates.NavBarSpace);
        screen.pagination = lists.Pagination("Dots");
        var dots = screen.pagination.Node.Rect!;
        (dots.AnchorMin, dots.AnchorMax, dots.SizeDelta) = (new(0, 0), new(1, 0), new(0, StyleSheet.IconSize));
        // Lifts the dots from the lower edge, to which they are anchored over the full width, so
        // that the navigation bar doesn't cover them.
        dots.AnchoredPosition = new(0, BarTemplates.NavBarSpace);
        (screen.gridLayout, screen.carouselLayout) = (grid.Get<GridLayout>()!, carousel.Get<CarouselLayout>()!);
        // The same order as in toggleIcons. As there are just two views, the behaviour can reach
        // the other one by going to the next.
        screen.multiCollectionView = lists.Node.Add<MultiCollectionView>(set => (set.InitialViews, set.TransitionTime) = ([grid, carousel], StyleSheet.Slow));
        screen.ugcTemplateViewTemplate = lists.TemplateCell("Garment", CellWidth, CellHeight);

        screen.Notice = page.Nothing("Notice", "styler", "").InTheMiddle();
        screen.spinner = page.BusySpinner();
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        base.OnPreEnteringScreen(fromScreen);
        templateFilterBar.RebuildLayout();
    }

    public override void OnPostEnteringScreen(Screen? fromScreen)
    {
        base.OnPostEnteringScreen(fromScreen);
        AnalyticsReporter.LogEvent(AnalyticEvents.EnterTemplateGalleryEvent);
    }

    public void ShowLoading(bool isLoading) => spinner.SetShown(isLoading);

    protected override void OnScreenInitialized()
    {
        changeViewButton.Clicked.Add(() => Logic.OnChangeViewButtonClick());
        BackButton.Clicked.Add(() => Logic.Back().Forget());
        Notice.WayOn.Clicked.Add(() => Logic.TryAgain());
        templateFilterBar.OnButtonClicked.Add(chip => Logic.OnFilterButtonSelected(chip));
    }

    private void BuildSwitch(Area header)
    {
        const float Inset = 4, Place = StyleSheet.Touch;
        changeViewButton = header.AnimatedButton("Layout", 2 * Place, StyleSheet.Touch, area =>
        {
            area.Box("Ground", area.Colors.Raised, StyleSheet.Touch / 2).Rect.Fill();
            toggleHighlight = area.Box("Highlight", area.Colors.Background, (Place - 2 * Inset) / 2, area.Colors.Shadow);
            // A place less 4 on either side. The corner radius given above is half of this, which
            // makes the square a circle.
            toggleHighlight.Rect.SizeDelta = new(Place - 2 * Inset);
            toggleIcons = [area.Icon("Grid", "grid_view", size: 20), area.Icon("Carousel", "view_carousel", size: 20)];
            // Sets the pair around the middle: the first icon at -0.5 places, the second at +0.5.
            // The 0.5 holds for two icons only; a third would put them off centre.
            for (var i = 0; i < toggleIcons.Length; i++) toggleIcons[i].Rect.AnchoredPosition = new((i - 0.5f) * Place, 0);
            toggleHighlight.Rect.AnchoredPosition = toggleIcons[0].Rect.AnchoredPosition;
        });
    }
}

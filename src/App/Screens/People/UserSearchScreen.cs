/*
 * Lets the user look for people by name and lists recommended ones while the term is shorter than
 * three characters. The screen lays out the page and passes typing, retry and back to
 * UserSearchBehaviour, which picks the mode and drives the title, spinner and messages through the
 * screen's setters. Typing stores the cleaned term in midTypeSearchTerm and starts a Search; that
 * one compares its own term with the field after the typing wait and again after the answer, so an
 * outdated one drops out. What is left goes to the scroller, which makes the rows.
 */
using Moxaris.Apps;
using Moxaris.Engine.Text;
using Moxaris.Social;
using Moxaris.SocialFeeds.Scroller;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Finds people by a part of their name; until then it shows some that one may like.</summary>
public sealed class UserSearchScreen : TavrelScreen<UserSearchBehaviour>, IScreenLayout<UserSearchScreen>
{
    [Authored] public InputField _searchInput = null!;
    [Authored] public MoxarisButton _backButton = null!;
    [Authored] public Text _titleText = null!;
    [Authored] public Node _noResultsDisplay = null!;
    [Authored] public StandIn _failure = null!;
    [Authored] public FadingLoadingStar _loadingStar = null!;
    [Authored] public UserSearchScroller _userSearchScroller = null!;

    public static void Build(UserSearchScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        screen._backButton = page.BackButton("Back");
        screen._searchInput = page.Field("Search", "A name, or 3 letters of one");
        var line = page.Row("Line").Sized(-1, StyleSheet.Touch);
        screen._titleText = line.Label("Title", "Recommended", StyleSheet.Title);
        line.Push();
        screen._loadingStar = line.FadingStar("Loading", StyleSheet.IconSize);
        screen._userSearchScroller = UserSearchScroller.Make(page, "People");
        screen._noResultsDisplay = page.Nothing("NoResults", "search", "Nobody has a name like this.").InTheMiddle().Node;
        screen._failure = page.Failure("The search didn't get through.").InTheMiddle();
    }

    public void SetTitleText(string text) => _titleText.Content = text;

    public void ActivateNoResults(bool activate) => _noResultsDisplay.IsActive = activate;

    public void ShowFailure(bool hasFailed) => _failure.Node.IsActive = hasFailed;

    public void SetSpinnerActive(bool isActive)
    {
        if (isActive) _loadingStar.Show();
        else _loadingStar.Hide();
    }

    public void ResetScreen()
    {
        _searchInput.SetSilently("");
        ActivateNoResults(false);
        ShowFailure(false);
        SetSpinnerActive(false);
    }

    protected override void OnScreenInitialized()
    {
        ActivateNoResults(false);
        ShowFailure(false);
        // A retry takes the text that is in the field now and goes the same way as typing, so the
        // typing wait applies to it, too.
        _failure.WayOn.onClick.Add(() => Logic.OnSearchTermUpdated(_searchInput.Value));
        _backButton.onClick.Add(() => Logic.OnBackRequested());
        _searchInput.Changed.Add(text => Logic.OnSearchTermUpdated(text));
    }
}

/// <summary>
/// Without a search service the recommended people still come; a search for a name then ends in
/// Found's null and shows the failure.
/// </summary>
public sealed class UserSearchBehaviour(UserSearchScreen screen, IScreenService screens, IUserSearchService? search = null) : BehaviourBase(screen)
{
    private const string SearchModeTitle = "Search Results";
    private const string RecommendedModeTitle = "Recommended";
    private const string RecommendedConfigName = "recommended-followers";
    private const float TypingWait = 0.5f;
    private const int ShortestTerm = 3;

    private DisplayMode currentDisplayMode;
    /// <summary>
    /// The latest cleaned term. A running Search is outdated as soon as its own term differs from
    /// this.
    /// </summary>
    private string midTypeSearchTerm = "";
    private bool isBack;

    public enum DisplayMode { None = 0, Recommended = 1, UserSearch = 2 }

    /// <summary>Which people were listed.</summary>
    public override object? Place
    {
        get => currentDisplayMode;
        // The value itself isn't restored, as the mode stays in its field. Even None is boxed to
        // something that isn't null, so OnPreEnteringScreen has to check the mode besides this
        // flag.
        set => isBack = value != null;
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        // Whoever comes back from a profile goes on where they were.
        if (isBack && currentDisplayMode != DisplayMode.None)
        {
            screen._userSearchScroller.ShowFollowed().Forget();
            return;
        }
        screen.SetTitleText(RecommendedModeTitle);
        screen.ResetScreen();
        screen._userSearchScroller.ClearItemList();
        // This has to come before the empty term is set: Search stops early when the recommended
        // people are already the mode, and the list that was just cleared would stay empty.
        currentDisplayMode = DisplayMode.None;
        OnSearchTermUpdated("");
    }

    public override void OnPostEnteringScreen(Screen? fromScreen)
    {
        if (!isBack) screen.FocusField(screen._searchInput);
    }

    public void OnBackRequested() => screens.GoBack(TransitionType.SlideRight).Forget();

    /// <summary>Searches once nobody has typed for a while.</summary>
    public void OnSearchTermUpdated(string newTerm)
    {
        // Names are shown with an @, which isn't a part of them. Accents that come as characters of their own are none more.
        midTypeSearchTerm = newTerm.Trim().TrimStart('@').Normalize();
        // The term is stored before this starts, so that searches still waiting find another one
        // there and end.
        Search(midTypeSearchTerm).Forget();
    }

    private async Task Search(string term)
    {
        await Waits.Seconds(TypingWait);
        // When "a", "an" and "ann" are typed within half a second, three calls wake up here, and
        // the first two find "ann" in the field and stop.
        if (term != midTypeSearchTerm) return;
        var mode = term.Length < ShortestTerm ? DisplayMode.Recommended : DisplayMode.UserSearch;
        // From "a" to "ab" the recommended people stay as they are, with no new list and no
        // spinner.
        if (mode == DisplayMode.Recommended && currentDisplayMode == mode) return;
        currentDisplayMode = mode;
        screen.ActivateNoResults(false);
        screen.ShowFailure(false);
        screen.SetSpinnerActive(true);
        var people = mode == DisplayMode.Recommended ? Recommended() : await Found(term);
        // Of two searches only the last one counts.
        if (term != midTypeSearchTerm) return;
        screen.SetSpinnerActive(false);
        screen.SetTitleText(mode == DisplayMode.Recommended ? RecommendedModeTitle : SearchModeTitle);
        // An empty list means that nobody was found, null that there was no answer; null doesn't
        // match this pattern, so the two messages exclude each other.
        screen.ActivateNoResults(people is { Count: 0 });
        screen.ShowFailure(people == null);
        // After a failure an empty list is passed, so that the people of the term before don't
        // stay under the message.
        await screen._userSearchScroller.Setup(people ?? [], areRecommended: mode == DisplayMode.Recommended);
    }

    /// <summary>Null when there was no answer.</summary>
    private async Task<IReadOnlyList<IndividualHits>?> Found(string term) =>
        search != null && await search.SearchByUsername(term) is { } found ? found.Creators?.OverallHits?.IndividualHits ?? [] : null;

    /// <summary>
    /// The mapping gives a name as key and an id as value. The id goes into UserSub as well,
    /// because the scroller builds its UserInfo from that; FullName isn't set here.
    /// </summary>
    private static List<IndividualHits> Recommended() =>
    [
        .. DynamicConfigResolver.GetSocialCtaToLinkMapping(RecommendedConfigName)
            .Select(person =>
                new IndividualHits { Source = new() { Doc = new() { UserPrefUsername = person.Key, UserId = person.Value, UserSub = person.Value } } }),
    ];
}

/*
 * Lays out the home feed and passes its taps and page changes on to Logic, which in turn shows and
 * hides parts of it through methods such as ShowFeed, SelectTab, Invite and ShowNotice. Build
 * makes the widgets and fills the authored fields, and OnScreenInitialized needs them in place
 * when it connects their events. Features settle which tabs and cards there are, while
 * PageIndexChanged works out the buttons of the top bar anew whenever the pager reports another
 * place. The order of the feeds in tabs ties the selector's buttons to the feed types.
 */
using System.Numerics;
using Moxaris.Apps;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;
using Moxaris.Screens;
using Moxaris.Social;
using Moxaris.SocialFeeds;
using Moxaris.Thrifting;
using Moxaris.UI.Bars;
using Moxaris.UI.Behaviours;
using Moxaris.UI.Gestures;
using Moxaris.UI.Themes;
using Moxaris.UI.Widgets;

namespace Moxaris.UI.Screens;

/// <summary>The home of the app: what others wear, one look after the other. Each visit makes it anew.</summary>
public sealed class SocialFeedsScreen : TavrelScreen<SocialFeedsBehaviour>, IScreenLayout<SocialFeedsScreen>
{
    /// <summary>
    /// Shared by the growing and the fading, so that both end together.
    /// </summary>
    private const float HeartTime = 0.5f;

    /// <summary>
    /// This and the other authored fields are null until Build has run; AddNotice, which Build
    /// calls, fills the one for the notice.
    /// </summary>
    [Authored] public FeedScroller FeedScroller = null!;
    [Authored] public TheamedButtonWithRedDot NotificationsButton = null!;
    [Authored] public MoxarisButton BackToTop = null!;
    [Authored] public MoxarisButton SearchCTA = null!;
    [Authored] public FeedToggle _feedToggle = null!;
    [Authored] public FeedToggleRankings FeedToggleRankings = null!;
    [Authored] public LeaderboardWidget LeaderboardWidget = null!;
    [Authored] public GestureInAreaDetector SwipeToRankings = null!, SwipeToFeed = null!;
    [Authored] public SuggestedCreators SuggestedCreators = null!;
    [Authored] public ThriftingWidget ThriftingWidget = null!;
    [Authored] public TheamedButtonWithRedDot UnlockablesCTA = null!;
    [Authored] public Graphic _heart = null!;
    [Authored] public StandIn _notice = null!;
    [Authored] public OkCancelPopupWidget NotificationsPopup = null!;
    [Authored] public OkCancelPopupWidget _feedReportedPopup = null!;
    [Authored] public Node TopBar = null!;

    /// <summary>The tabs that there are, by feed.</summary>
    private readonly List<string> tabs = [];

    /// <summary>Somebody has just made their avatar, and sees it before the feed.</summary>
    public bool IsFirstVisit { get; set; }

    /// <summary>Only on the first visit.</summary>
    public FirstLookInvitation? Invitation { get; private set; }

    public static void Build(SocialFeedsScreen screen, Node root)
    {
        (screen.ScreenOptions.IsNavBarVisible, screen.ScreenOptions.Theme) = (true, ThemeType.Dark);
        var page = new Area(root, StyleSheet.Dark);
        screen.FeedScroller = page.FeedPager("Feed", "Home");
        screen.AddNotice(new(screen.FeedScroller.Node, StyleSheet.Dark));
        screen.SuggestedCreators = SuggestedCreators.Make(page, "SuggestedCreators");
        screen.LeaderboardWidget = LeaderboardWidget.Make(page, "Rankings");
        // Both start hidden: the suggestions wait for an empty Following feed, and the rankings
        // for somebody to open them.
        screen.SuggestedCreators.Node.IsActive = screen.LeaderboardWidget.Node.IsActive = false;
        screen.SwipeToRankings = AddSwipe(screen.FeedScroller, SupportedGestures.SwipeLeft);
        screen.SwipeToFeed = AddSwipe(screen.LeaderboardWidget, SupportedGestures.SwipeRight);

        var top = page.Free("Top");
        top.Rect.HangFromTop(StyleSheet.TopInset, StyleSheet.Touch, StyleSheet.Gap);
        screen.TopBar = top.Node;
        screen._feedToggle = top.FeedTabs("Tabs");
        screen.FeedToggleRankings = top.RankingTabs("RankingTabs");
        screen.BackToTop = top.IconButton("BackToTop", "arrow_upward");
        screen.SearchCTA = ToSide(top.IconButton("Search", "search"), 0);
        screen.NotificationsButton = ToSide(top.ActivityButton("Activity"), 1);

        // Pinned to the same spot as the activity button. When that one is shown, PageIndexChanged
        // moves this one by the height of a touch target, and back to 0 when it is not.
        screen.UnlockablesCTA = ToSide(top.ActivityButton("Rewards", symbol: "diamond"), 1);
        screen.ThriftingWidget = ThriftingWidget.Make(page, "Thrifting");

        screen._heart = page.Icon("Heart", "favorite-fill", page.Colors.Pink, 96);
        // Invisible until DispatchLikeParticles gives it a colour. Its anchors are at zero because
        // that method works out its position as a distance from the minimum corner of the screen's
        // rect.
        screen._heart.Color = Color.Clear;
        (screen._heart.Rect.AnchorMin, screen._heart.Rect.AnchorMax) = (Vector2.Zero, Vector2.Zero);
        screen._feedReportedPopup = page.Question("Reported", "Thanks for telling us.", "You won't see this look again.", "OK", cancel: null);
        screen.NotificationsPopup = page.Dialog<OkCancelPopupWidget>("Notifications", "Want to hear when somebody likes your look?", "", (panel, dialog) =>
            (dialog.OkButton, dialog.CancelButton) = (panel.MainButton("Allow", "Allow"), panel.TextButton("NotNow", "Not now", panel.Colors.SecondText)));
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        UnlockablesCTA.Node.IsActive = Logic.HasRewards;
        // Hidden until the pager first reports a place, as only then is it known which of them
        // belong there. This stands before the base call, so that a report set off by entering
        // isn't overwritten.
        _notice.Node.IsActive = BackToTop.Node.IsActive = SearchCTA.Node.IsActive = NotificationsButton.Node.IsActive = false;
        base.OnPreEnteringScreen(fromScreen);
    }

    /// <summary>
    /// Brings people to the rankings, and to those of one tag if the link names its type. Where
    /// looks aren't rated there are no rankings to open, and it returns at once.
    /// </summary>
    public override async Task<bool> OnProcessDeepLink(IReadOnlyDictionary<string, string> deepLinkParams)
    {
        if (!Logic.Rates) return true;
        // They would come behind the pieces of a look, and over the invitation.
        if (ThriftingWidget.Node.IsActive) ThriftingWidget.Hide();
        // Waits until the invitation has faded, so that the rankings open over a feed that is
        // shown. On later visits Invitation is null and the step is skipped.
        if (Invitation is { IsActiveAndEnabled: true }) await Logic.OnSeeFeedClick();
        FeedToggleRankings.SetSelected(FeedRankings.RankingsTab);
        Logic.OnFeedToggleLeaderboardClick();
        // Without a tagtype, or when no tag is found for it, the rankings stay as they were
        // opened.
        if (deepLinkParams.TryGetValue("tagtype", out var type) && await LeaderboardWidget.GetTagByType(type) is { } tag)
            await LeaderboardWidget.LoadLeaderboardForTag(tag);
        return true;
    }

    /// <summary>
    /// Hides the feed and the bars and makes the invitation, but leaves showing it to the caller. A
    /// yes leads to making a look; a no leads to OnSeeFeedClick, which brings back what is hidden
    /// here.
    /// </summary>
    public FirstLookInvitation Invite()
    {
        ShowFeed(false);
        Invitation = FirstLookInvitation.Make(Node, "FirstLook");
        Invitation.Question.OnOkButtonClicked.Add(() => Logic.OnMakeLookClick());
        Invitation.Question.OnCancelButtonClicked.Add(() => Logic.OnSeeFeedClick().Forget());
        return Invitation;
    }

    /// <summary>
    /// One value for all three, so that feed, top bar and navigation bar can't disagree. The last
    /// is only an option of the screen, which is why OnSeeFeedClick also calls the navigation bar
    /// itself.
    /// </summary>
    public void ShowFeed(bool isShown) => FeedScroller.Node.IsActive = TopBar.IsActive = ScreenOptions.IsNavBarVisible = isShown;

    /// <summary>
    /// Following gives 1. A type that isn't in the list gives -1, which is raised to 0, the tab of
    /// the recent posts.
    /// </summary>
    public void SelectTab(string feedType) => _feedToggle.SetSelected(Math.Max(tabs.IndexOf(feedType), 0));

    /// <summary>A heart grows out of where the finger is.</summary>
    public void DispatchLikeParticles()
    {
        // The fade runs on the graphic and the growth on its node, so both are stopped. Otherwise
        // a second like within half a second would start while the tweens of the first still pull
        // at the heart.
        _heart.KillTweens();
        _heart.Node.KillTweens();
        // From the screen's own coordinates to a distance from its corner: a place of (20, 50) in
        // a rect whose minimum is (-200, -400) gives (220, 450). If there is no local place, the
        // heart appears where it last was.
        if (Node.Rect!.ToLocal(Mouse.Position) is { } place) _heart.Rect.AnchoredPosition = place - Node.Rect.Rect.Min;
        (_heart.Color, _heart.Node.LocalScale) = (StyleSheet.Dark.Pink, new(0.3f));
        _heart.Node.TweenScale(1.2f, HeartTime);
        // The ease is slow at first: half way through the time only a quarter of the fade is done,
        // so the heart is well visible while it grows.
        _heart.TweenAlpha(0, HeartTime).With(Ease.InQuad);
    }

    /// <summary>In place of posts, with a way to try again.</summary>
    public void ShowNotice(string text)
    {
        // Only the failure text sets hasFailed; an empty feed gets the same notice without it.
        _notice.Say(text, hasFailed: text == SocialFeedsBehaviour.LoadFailure);
        // Somebody may have published one meanwhile.
        _notice.WayOn.Node.IsActive = true;
    }

    public void HideNotice() => _notice.Node.IsActive = false;

    /// <summary>Ends when the person has read it.</summary>
    public Task ShowFeedReportedPopup() => _feedReportedPopup.ShowAndWaitInputAsync();

    protected override void OnScreenInitialized()
    {
        SetUpTabs();
        FeedScroller.PageIndexChanged += PageIndexChanged;
        // An empty feed goes to Logic, which chooses between a notice and suggested creators. A
        // failed load needs no choice and gets the notice directly.
        FeedScroller.NoElementsShown += () => Logic.OnNoItemsShown();
        FeedScroller.LoadFailed += () => ShowNotice(SocialFeedsBehaviour.LoadFailure);
        BackToTop.onClick.Add(() => Logic.OnBackToTopClick().Forget());
        _notice.WayOn.onClick.Add(() => Logic.TryAgain().Forget());
        SearchCTA.onClick.Add(() => Logic.OnSearchCTAClick());
        UnlockablesCTA.onClick.Add(() => Logic.OnUnlockableCTAClick());
        NotificationsButton.onClick.Add(() => Logic.OnNotificationsButtonClick());
        NotificationsPopup.OnOkButtonClicked.Add(() => Logic.OnNotificationPopupAllowButtonClicked());
        NotificationsPopup.OnCancelButtonClicked.Add(() => Logic.OnNotificationPopupCancelButtonClicked());
        if (Logic.Rates) FeedScroller.SetProfilePictureService(MoxarisSceneContext.Context.HomeFeed.ProfilePictureService);
        // Cards with tags go together with the picture service above: both are given only where
        // looks are rated.
        FeedScroller.SetItemTemplate(Logic.Rates ? FeedCardTemplates.WithTags : FeedCardTemplates.Plain);
    }

    /// <summary>
    /// Each detector gets one gesture and the rect of its own area, which keeps the swipe left over
    /// the feed apart from the swipe right over the rankings.
    /// </summary>
    private static GestureInAreaDetector AddSwipe(Component area, SupportedGestures gesture) =>
        area.Node.Add<GestureInAreaDetector>(set => (set._rectTransform, set._trackedGesture) = (area.Node.Rect!, gesture));

    private static T ToSide<T>(T button, float side) where T : MoxarisButton
    {
        var rect = button.Node.Rect!;
        // The side is the horizontal part of the pin, 0 for one edge and 1 for the other; 0.5 puts
        // the button half way up the bar.
        rect.Pin(new(side, 0.5f));
        return button;
    }

    // Within the feed, which can be swiped on below it.
    private void AddNotice(Area page)
    {
        // Made without words, which ShowNotice supplies each time. The panel gives it the
        // background colour of the page, so that it covers what lies behind it.
        _notice = page.Nothing("Notice", "photo_camera", "").InTheMiddle();
        _notice.Node.Add<Panel>(set => set.Color = page.Colors.Background);
    }

    private void SetUpTabs()
    {
        var (trending, forYou) = (FeatureManager.IsOn(TavrelFeatureFlags.Trending), FeatureManager.IsOn(TavrelFeatureFlags.ForYou));
        // The order must be that of the selector's buttons: SelectTab takes the index from this
        // list, and the calls below enable 1 for Following and 2 for Trending. A feed put in
        // between would shift all of these.
        tabs.AddRange([FeedTypes.Recent, FeedTypes.Following, FeedTypes.Trending]);
        // With only the recent posts there is nothing to choose, so the selector needs one of the
        // two features. The rankings toggle needs both to be off, so the two selectors aren't
        // shown together.
        _feedToggle.Node.IsActive = trending || forYou;
        _feedToggle.EnableButton(1, forYou);
        _feedToggle.EnableButton(2, trending);
        FeedToggleRankings.Node.IsActive = Logic.Rates && !trending && !forYou;
        FeedToggleRankings.RateClick += () => Logic.OnFeedToggleRateClick().Forget();
        FeedToggleRankings.LeaderBoardClick += () => Logic.OnFeedToggleLeaderboardClick();
        SuggestedCreators.UpdateGesturePerformed += () => Logic.OnUpdateFollowingFeeds().Forget();
        _feedToggle.AllClick += () => Logic.SwitchFeedType(FeedTypes.Recent).Forget();
        _feedToggle.ForYouClick += () => Logic.SwitchFeedType(FeedTypes.Following).Forget();
        _feedToggle.TrendingClick += () => Logic.SwitchFeedType(FeedTypes.Trending).Forget();
    }

    private void PageIndexChanged(int index, int page)
    {
        HideNotice();
        // The index alone isn't enough: index 0 on page 0 is the newest post, but index 0 on page
        // 1 has a whole page before it. An index below 0 counts as the beginning too.
        var isFirst = index <= 0 && page == 0;
        // Offered only away from the beginning, and only where neither the tabs nor rating are in
        // use.
        BackToTop.Node.IsActive = !isFirst && !_feedToggle.Node.IsActive && !Logic.Rates;
        NotificationsButton.Node.IsActive = isFirst && !FeatureManager.IsOn(TavrelFeatureFlags.SocialM1Improvements);
        SearchCTA.Node.IsActive = isFirst && FeatureManager.IsOn(TavrelFeatureFlags.SocialM4);
        // Both stand at the same edge.
        UnlockablesCTA.Node.Rect!.AnchoredPosition = new(0, NotificationsButton.Node.IsActive ? -StyleSheet.Touch : 0);
        // Called even when no post is in view; OnFeedChanged returns early on null.
        Logic.OnFeedChanged(FeedScroller.CurrentFeedElement);
    }
}

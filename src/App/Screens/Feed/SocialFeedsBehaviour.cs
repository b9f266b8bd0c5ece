/*
 * Runs a visit to the home feed: it picks which feed to show, loads it, reopens rankings or pieces
 * of a look that were left open, and answers the taps that the screen hands on. Entering connects
 * the events and starts several tasks that nobody waits for, so these take the token Visit or ask
 * whether the screen is still alive. On a first visit, loading waits behind the invitation until
 * OnSeeFeedClick; otherwise OnPreEnteringScreen loads and OnPostEnteringScreen begins the visit.
 * Leaving clears the feed and has the screen destroyed, so what must last is kept in Place, in the
 * app states or in Context.HomeFeed.
 */
using Moxaris.Apps;
using Moxaris.Components.Social.Model;
using Moxaris.Engine.Motion;
using Moxaris.Looks;
using Moxaris.Notifications;
using Moxaris.Screens;
using Moxaris.Service.DeepLink;
using Moxaris.Social;
using Moxaris.Social.SocialUtils;
using Moxaris.SocialFeeds;
using Moxaris.Thrifting;
using Moxaris.UI.Screens;
using Moxaris.UI.Widgets;

namespace Moxaris.UI.Behaviours;

public sealed class SocialFeedsBehaviour(SocialFeedsScreen screen, IScreenService screens,
    MoxarisAppStateManager states, ISocialUserService activity, UnsavedLook unsavedLook)
    : BehaviourBase(screen)
{
    /// <summary>
    /// ShowNotice compares its text with this one to tell a failure from an empty feed, so a
    /// failure has to be reported with this very constant.
    /// </summary>
    public const string LoadFailure = "The looks could not be loaded.";

    private readonly PostActions actions = ServiceManager.Make<PostActions>();
    private readonly FeedRankings rankings = ServiceManager.Make<FeedRankings>(screen);

    /// <summary>Looks are rated with tags, and not liked.</summary>
    public bool Rates { get; } = FeatureManager.IsOn(TavrelFeatureFlags.LookRating);

    /// <summary>
    /// Either scope is enough for the button. Which one is on decides the screen that
    /// OnUnlockableCTAClick opens and the way WatchRewards works out the dot.
    /// </summary>
    public bool HasRewards { get; } = FeatureManager.IsOn(TavrelFeatureFlags.UnlockablesFullScope)
        || FeatureManager.IsOn(SharedFeatureFlags.UnlockablesMiniScope);

    /// <summary>Of the feed to which somebody comes back.</summary>
    private string? typeBefore;

    /// <summary>
    /// Null when no rankings are to be reopened. OnPreEnteringScreen also drops it when somebody
    /// comes from a new look and the feed is to be reset.
    /// </summary>
    private (TagData Tag, string? UserId)? rankingsBefore;
    private ThriftingWidget.Offer? piecesBefore;

    /// <summary>Whether something happened that the user hasn't looked at yet.</summary>
    private Task<bool> hasNews = Task.FromResult(false);

    private static MoxarisContext Context => MoxarisSceneContext.Context;

    private FeedScroller Feed => screen.FeedScroller;

    /// <summary>
    /// Which feed was shown, and which rankings or pieces of a look were open over it, whichever way people leave. The post in view is kept by
    /// the pager.
    /// </summary>
    public override object? Place
    {
        // The order and types of this tuple must match the cast in the setter, or the unboxing
        // throws.
        get => (Feed.FeedType, rankings.Shown, screen.ThriftingWidget.Offered);
        // A null value becomes an empty nullable and then three nulls, so without a kept place the
        // visit takes Context.HomeFeed.Type and opens nothing over it. It has to be set before
        // OnPreEnteringScreen, which reads all three.
        set => (typeBefore, rankingsBefore, piecesBefore) =
            (((string, (TagData, string?)?, ThriftingWidget.Offer?)?)value).GetValueOrDefault();
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        AnalyticsReporter.LogEvent(AnalyticEvents.EnterHomeScreenEvent);
        Context.HomeFeed.Follows.Forget();
        (Feed.FeedProvider, Feed.FeedType) = (Context.HomeFeed.Provider, typeBefore ?? Context.HomeFeed.Type);
        screen.SelectTab(Feed.FeedType);
        // The handlers put on the feed and the actions go with this screen. The event bus and
        // Context.HomeFeed outlive it, so OnPreLeavingScreen takes those two off again.
        actions.Connect(Feed, screen.ShowFeedReportedPopup);
        actions.Liked += screen.DispatchLikeParticles;
        Feed.OnFeedLikeButtonClick += _ => AnalyticsReporter.LogEvent(AnalyticEvents.FeedLikedEvent, ("feedType", Feed.FeedType));
        Feed.OnFeedSelected += HandleFeedSelected;
        Context.HomeFeed.PostsWithdrawn += ShowWhatIsLeft;
        if (FeatureManager.IsOn(TavrelFeatureFlags.ThriftingM1))
            EventBusSingleton.EventBus.Subscribe<FeedElement>(EventTypes.ThriftingCTAClick, OnThriftingCTAClick);
        // Only read here, as Load removes the state. The test must therefore stay ahead of the
        // call to Load.
        if (states.GetState<bool>(StateNames.ResetFeedScroller))
        {
            // The feed begins with another look than the one that they belong to.
            piecesBefore = null;
            // Whoever has just published a look comes to see it.
            if (fromScreen is NewLookScreen) rankingsBefore = null;
        }
        if (piecesBefore != null) screen.ThriftingWidget.Open(piecesBefore.Pieces, piecesBefore.TriedOn);
        // Asked once and kept as a task, so that ShowFreshActivity and BeginVisit wait for the
        // same answer. It must be set before either of them starts; until then the field holds a
        // finished task that says no.
        hasNews = activity.HasFreshMessage(IActivityData.ActivityItemType.None);
        if (!screen.IsFirstVisit) Load().Forget();
        ShowFreshActivity().Forget();
        if (HasRewards) WatchRewards(Visit).Forget();
        if (Rates) BeginRankings();
        // Last, as it hides the tabs: their selector finds its place only while they are shown.
        if (screen.IsFirstVisit) screen.Invite().Show(Visit).Forget();
    }

    public override void OnPostEnteringScreen(Screen? fromScreen)
    {
        // Passes only once, because the state is then stored as complete and fails this test on
        // the next return from the profile.
        if (fromScreen?.ScreenId == ScreenName.MyProfileScreen && states.GetState<OnboardState>(StateNames.MoxarisOnboarding) != OnboardState.Complete)
        {
            AnalyticsReporter.LogEvent(AnalyticEvents.OnViewedFeedAfterEditorExit);
            states.SetPermanentState(StateNames.MoxarisOnboarding, OnboardState.Complete);
        }
        // Comes on a first visit too, whereas BeginVisit is left to OnSeeFeedClick there.
        TellOfLookFromLastRun().Forget();
        if (!screen.IsFirstVisit) BeginVisit(Visit).Forget();
    }

    public override void OnPreLeavingScreen(Screen? toScreen)
    {
        // Taken off before the screen goes, so that a tap on pieces or a withdrawn post can't set
        // this behaviour to work on a feed that is being cleared.
        EventBusSingleton.EventBus.Unsubscribe<FeedElement>(EventTypes.ThriftingCTAClick, OnThriftingCTAClick);
        Context.HomeFeed.PostsWithdrawn -= ShowWhatIsLeft;
    }

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        screen.Invitation?.Hide();
        // The cache stays, so the next visit can go on from the posts already known. The screen is
        // destroyed last, since the steps before it still use its widgets.
        Feed.Clear(clearCache: false);
        screen.ThriftingWidget.HideImmediate();
        Context.HomeFeed.ProfilePictureService.Renew();
        screens.DestoryScreenAndResetState(screen.ScreenId);
    }

    public override void OnChosenAgain()
    {
        if (screen.ThriftingWidget.Node.IsActive) screen.ThriftingWidget.Hide();
        if (Rates) rankings.Choose(FeedRankings.RateTab);
    }

    public async Task SwitchFeedType(string newFeedType)
    {
        screen.SuggestedCreators.Node.IsActive = false;
        rankings.Close().Forget();
        // Context.HomeFeed gets the type as well, for later visits that have no kept place.
        // OnFeedToggleRateClick changes only the type of the pager.
        Context.HomeFeed.Type = Feed.FeedType = newFeedType;
        await OnBackToTopClick();
    }

    public Task OnBackToTopClick()
    {
        // The cache goes too, so the posts are asked for anew. SwitchFeedType relies on this after
        // it has changed the type, or posts of the former feed could come back.
        Feed.Clear(clearCache: true);
        screen.HideNotice();
        return Feed.PreloadFeeds(resetScroller: true, Visit);
    }

    /// <summary>What is there stays.</summary>
    public Task TryAgain()
    {
        screen.HideNotice();
        // With no post in view there is no place to lose, so it starts over with an empty cache.
        // Otherwise the feed isn't cleared and only pulls again.
        return Feed.CurrentFeedElement == null ? OnBackToTopClick() : Feed.PullAgain();
    }

    public void OnNoItemsShown()
    {
        // Creators are suggested only when the Following feed did load and is empty. If it failed,
        // people get the failure notice, as on the other feeds, because the emptiness then says
        // nothing about whom they follow.
        if (Feed.FeedType != FeedTypes.Following || Feed.FeedProvider!.HasFailed)
        {
            screen.ShowNotice(Feed.FeedProvider!.HasFailed ? LoadFailure : "No looks here yet.");
            return;
        }
        screen.SuggestedCreators.Node.IsActive = true;
        screen.SuggestedCreators.GetRecomendedUsers();
    }

    /// <summary>
    /// With a count of 0 the suggestions stay up. From 1 on, SwitchFeedType hides them and loads
    /// the Following feed.
    /// </summary>
    public Task OnUpdateFollowingFeeds() => screen.SuggestedCreators.FollowedUsersCount > 0 ? SwitchFeedType(FeedTypes.Following) : Task.CompletedTask;

    /// <summary>Leaves the rankings and shows the newest posts. The next visit begins with the trending ones again, if this one did.</summary>
    public async Task OnFeedToggleRateClick()
    {
        rankings.Close().Forget();
        Feed.FeedType = FeedTypes.Recent;
        await OnBackToTopClick();
    }

    public void OnFeedToggleLeaderboardClick() => rankings.Open().Forget();

    public void OnMakeLookClick() => screens.TransitionTo<NewLookScreen>().Forget();

    /// <summary>
    /// Ends after the fade and the hiding of the invitation, so OnProcessDeepLink can wait for it
    /// before it opens the rankings.
    /// </summary>
    public async Task OnSeeFeedClick()
    {
        // Held from the start, as the visit may end during the fade. In that case
        // OnPostLeavingScreen hides the invitation and this method leaves it alone.
        var left = Visit;
        screen.ShowFeed(true);
        Context.NavBarController?.ShowNavBar(screen, forceToDisplay: false);
        Load().Forget();
        BeginVisit(left).Forget();
        // The avatar stands there until the feed hides it.
        screen.CanvasGroup.Alpha = 0;
        await screen.CanvasGroup.TweenAlpha(1, StyleSheet.Slow);
        if (!left.IsCancellationRequested) screen.Invitation!.Hide();
    }

    public void OnNotificationsButtonClick() => screens.TransitionTo(ScreenName.ActivityScreen, TransitionType.SlideLeft).Forget();

    public void OnSearchCTAClick() => screens.TransitionTo(ScreenName.UserSearchScreen, TransitionType.SlideLeft).Forget();

    public void OnUnlockableCTAClick()
    {
        AnalyticsReporter.LogEvent(AnalyticEvents.UnlockableCtaEvent);
        screens.TransitionTo(FeatureManager.IsOn(TavrelFeatureFlags.UnlockablesFullScope) ? ScreenName.UnlockablesFullScopeScreen
            : ScreenName.UnlockablesMiniScopeScreen, TransitionType.SlideLeft).Forget();
    }

    public void OnNotificationPopupAllowButtonClicked() => OnPromptResponse(granted: true);

    public void OnNotificationPopupCancelButtonClicked() => AnswerNotifications(isGranted: false);

    public void OnPromptResponse(bool granted)
    {
        AnalyticsReporter.LogEvent(NotificationAnalyticEvents.EnableNotificationPopupViewed);
        AnswerNotifications(granted);
    }

    /// <summary>Another post is in view.</summary>
    public void OnFeedChanged(FeedElement? post)
    {
        // Nothing in view, or a post without an id, is not counted as seen.
        if (post?.Id == null) return;
        AnalyticsReporter.LogEvent(AnalyticEvents.ViewLookInFeed);
        AnalyticsReporter.LogEvent(AnalyticEvents.FeedSelected, ("FeedId", post.Id));
        if (Feed.FeedType != FeedTypes.Trending || !FeatureManager.IsOn(TavrelFeatureFlags.TrendingFiltering)) return;
        // Time of viewing to post id, and a post keeps its first time. Seeing A at 1000, B at 2000
        // and A again at 3000 leaves 1000 with A and 2000 with B.
        var views = states.GetState<Dictionary<long, string>>(StateNames.ViewedTrendingFeeds) ?? [];
        if (views.ContainsValue(post.Id)) return;
        views[DateTimeOffset.UtcNow.ToUnixTimeMilliseconds()] = post.Id;
        states.SetPermanentState(StateNames.ViewedTrendingFeeds, views);
    }

    private void BeginRankings()
    {
        rankings.Begin(Visit);
        // Rankings are wanted when a state asks for them or when they were open as people left.
        var comesForRankings = states.GetState<string>(StateNames.SocialFeedsScreenMode) == TagRankings.FeedMode || rankingsBefore != null;
        // An index below 0 means that no tab is chosen yet, and the rate tab is then the start. A
        // tab chosen earlier is left as it is unless rankings are wanted.
        if (comesForRankings || screen.FeedToggleRankings.LastSelectedIndex < 0)
            screen.FeedToggleRankings.SetSelected(comesForRankings ? FeedRankings.RankingsTab : FeedRankings.RateTab);
        if (!comesForRankings) return;
        // Used up here, so that the next visit doesn't open the rankings again for the same
        // request. If only the state asked, rankingsBefore is null and no particular tag is handed
        // on.
        states.RemoveState(StateNames.SocialFeedsScreenMode);
        rankings.OpenAtOnce(rankingsBefore);
    }

    private async Task TellOfLookFromLastRun()
    {
        // Read and removed before the wait, so a kept draft is told of once.
        var wasKept = states.GetState<bool>(StateNames.KeptDraft);
        states.RemovePermanentState(StateNames.KeptDraft);
        // KeepLeftOneAsync stands first because the right side of the test is skipped after a yes;
        // the other way round, a look left over would not be kept when wasKept is true.
        if (await unsavedLook.KeepLeftOneAsync() || wasKept) PassingNotice.ShowSuccess("The look that you were making is among your drafts.");
    }

    /// <summary>Whether people want to hear of it is asked once there is something to hear of.</summary>
    private async Task BeginVisit(CancellationToken left)
    {
        // The slow question comes last: whoever has the notification state already, or has
        // published a look, doesn't wait for hasNews.
        var isAsked = !states.HasState(NotificationStateNames.AreNotificationsEnabled) && (states.HasState(StateNames.HasPublishedLook) || await hasNews);
        if (left.IsCancellationRequested) return;
        // Either the question or HomeVisit, never both in one visit.
        if (isAsked) AskForNotifications();
        else await HomeVisit.Begin();
    }

    private async Task Load()
    {
        var isVisited = states.HasState(StateNames.SocialFeedsVisited);
        // A ResetFeedScroller state decides if there is one, even when it says false. Without it,
        // the feed is reset on the first load and keeps its place afterwards.
        var reset = states.HasState(StateNames.ResetFeedScroller) ? states.GetState<bool>(StateNames.ResetFeedScroller) : !isVisited;
        states.RemoveState(StateNames.ResetFeedScroller);
        if (!isVisited) Context.HomeFeed.BeginAnew();
        // Before the posts come: what changes meanwhile takes it back.
        states.SetState(StateNames.SocialFeedsVisited, true);
        await Feed.PreloadFeeds(reset, Visit);
        // A load that brought no post doesn't count as a visit, so the next one begins anew.
        if (Feed.CurrentFeedElement == null) states.RemoveState(StateNames.SocialFeedsVisited);
    }

    private void ShowWhatIsLeft()
    {
        // While the invitation hides the feed there is nothing to redraw; OnSeeFeedClick loads it
        // later.
        if (!Feed.Node.IsActive) return;
        Feed.Clear(clearCache: false);
        screen.HideNotice();
        Feed.PreloadFeeds(resetScroller: false, Visit).Forget();
        // The next visit has nothing left to drop, and finds the place again.
        states.SetState(StateNames.SocialFeedsVisited, true);
    }

    private void OnThriftingCTAClick(FeedElement post) => screen.ThriftingWidget.Open(post.ThriftableWearables);

    /// <summary>Marks the rewards while one waits to be seen.</summary>
    private async Task WatchRewards(CancellationToken left)
    {
        const float Pause = 5;
        // The first look comes first.
        await Waits.Frames(2);
        while (!left.IsCancellationRequested && screen.IsAlive())
        {
            // In the full scope a stored yes stops further questions to the service until
            // something resets that state. In the mini scope, having seen the rewards screen does
            // the same and keeps the dot off.
            if (FeatureManager.IsOn(TavrelFeatureFlags.UnlockablesFullScope))
            {
                if (!states.GetState<bool>(StateNames.GotNewUnlockable)
                    && await activity.HasFreshMessage(IActivityData.ActivityItemType.NewUnlockableTag, states.GetState<decimal>(StateNames.UnlockablesSeen)))
                    states.SetPermanentState(StateNames.GotNewUnlockable, true);
                ShowDot(states.GetState<bool>(StateNames.GotNewUnlockable));
            }
            else ShowDot(!states.HasState(StateNames.HasSeenUnlockablesScreen)
                && await activity.HasFreshMessage(IActivityData.ActivityItemType.NewUnlockableTag));
            await Waits.Seconds(Pause);
        }

        void ShowDot(bool isShown)
        {
            // Asked again here, because the screen may have gone while the answer was awaited.
            if (!screen.IsAlive()) return;
            if (isShown) screen.UnlockablesCTA.ShowRedDot();
            else screen.UnlockablesCTA.HideRedDot();
        }
    }

    private async Task ShowFreshActivity()
    {
        // The first look comes first.
        await Waits.NextFrame();
        if (await hasNews && screen.IsAlive()) screen.NotificationsButton.ShowRedDot();
    }

    private void AskForNotifications()
    {
        // The bars stay away until AnswerNotifications releases them, and both buttons of the
        // popup lead there.
        Context.HideTopHudAndNavBar(Visit);
        AnalyticsReporter.LogEvent(NotificationAnalyticEvents.EnableNotificationPopupViewed);
        screen.NotificationsPopup.Show();
    }

    private void AnswerNotifications(bool isGranted)
    {
        AnalyticsReporter.LogEvent(isGranted ? NotificationAnalyticEvents.NotificationsEnabled : NotificationAnalyticEvents.NotificationsDeclined);
        // Stored for a no as well as a yes, but only a yes goes on to PushPermission.
        NotificationChoice.Store(states, isGranted);
        if (isGranted) PushPermission.Current.Grant();
        Context.ReleaseBars(screen);
        // Whoever is new may have come by a link.
        if (LinkVisits.CanFollow) LinkVisits.Follow().Forget();
    }

    private void HandleFeedSelected(FeedElement post)
    {
        // Where looks are rated, a tap on a post opens nothing. Elsewhere the post is handed over
        // through CurrentFeed in the callback of the transition.
        if (!Rates) screens.TransitionTo<FeedViewScreen>(TransitionType.SlideLeft, _ => CurrentFeed.SetFeedElement(post)).Forget();
    }
}

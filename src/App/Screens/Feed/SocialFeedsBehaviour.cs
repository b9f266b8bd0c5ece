using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Components.Social.Model;
using Moxaris.Notifications;
using Moxaris.Social;
using Moxaris.Social.SocialUtils;
using Moxaris.SocialFeeds;
using Moxaris.UI.Screens;
using Moxaris.UI.Widgets;

namespace Moxaris.UI.Behaviours;

public sealed class SocialFeedsBehaviour(SocialFeedsScreen screen, IScreenService screens, IAccountService account, MoxarisAppStateManager states, ISocialUserService activity, ImageLoader images)
    : BehaviourBase(screen)
{
    public const string LoadFailure = "The looks could not be loaded.";

    private readonly TappedSwitches switches = new();
    private CancellationTokenSource visit = new();

    public ProfilePictureThumbService ProfilePictureService { get; } = new(images);

    /// <summary>Looks are rated with tags, and not liked.</summary>
    public bool Rates { get; } = IsOn(TavrelFeatureFlags.LookRating);

    private static MoxarisContext Context => MoxarisSceneContext.Context;

    private FeedScroller Feed => screen.FeedScroller;

    private FollowMarks Follows => Feed.Follows;

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        AnalyticsReporter.LogEvent("EnterHomeScreenEvent");
        visit = new();
        (Feed.FeedProvider, Feed.FeedType) = (Context.HomeFeed.Provider, Context.HomeFeed.Type);
        screen.SelectTab(Feed.FeedType);
        Feed.OnFeedReported += (post, done) => HandleFeedReport(post, done).Forget();
        Feed.OnFeedSelected += HandleFeedSelected;
        Feed.OnFeedLikeButtonClick += HandleFeedLikeButton;
        Feed.OnFeedFollowButtonClick += HandleFeedFollowButton;
        Load().Forget();
        ShowFreshActivity().Forget();
    }

    public override void OnPostEnteringScreen(Screen? fromScreen)
    {
        if (fromScreen?.ScreenId == ScreenName.MyProfileScreen && states.GetState<OnboardState>(StateNames.MoxarisOnboarding) != OnboardState.Complete)
        {
            AnalyticsReporter.LogEvent("OnViewedFeedAfterEditorExit");
            states.SetPermanentState(StateNames.MoxarisOnboarding, OnboardState.Complete);
        }
        if (states.HasState(NotificationStateNames.AreNotificationsEnabled)) HomeVisit.Begin().Forget();
        else AskForNotifications();
    }

    public override void OnPreLeavingScreen(Screen? toScreen)
    {
        visit.Cancel();
        // A push may lead away while the question is open.
        Context.NavBarController?.Unlock();
    }

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        Feed.Clear(clearCache: false);
        ProfilePictureService.Dispose();
    }

    public async Task SwitchFeedType(string newFeedType)
    {
        Context.HomeFeed.Type = Feed.FeedType = newFeedType;
        await OnBackToTopClick();
    }

    public Task OnBackToTopClick()
    {
        Feed.Clear(clearCache: true);
        screen.HideNotice();
        return Feed.PreloadFeeds(resetScroller: true, visit.Token);
    }

    /// <summary>What is there stays.</summary>
    public Task TryAgain()
    {
        screen.HideNotice();
        return Feed.CurrentFeedElement == null ? OnBackToTopClick() : Feed.LoadMore();
    }

    public void OnNoItemsShown() => screen.ShowNotice(Feed.FeedProvider!.HasFailed ? LoadFailure : "No looks here yet.");

    public void OnNotificationsButtonClick() => screens.TransitionTo(ScreenName.ActivityScreen, TransitionType.SlideLeft).Forget();

    public void OnSearchCTAClick() => screens.TransitionTo(ScreenName.UserSearchScreen, TransitionType.SlideLeft).Forget();

    public void OnNotificationPopupAllowButtonClicked()
    {
        AnalyticsReporter.LogEvent(NotificationAnalyticEvents.EnableNotificationPopupViewed);
        AnswerNotifications(isGranted: true);
    }

    public void OnNotificationPopupCancelButtonClicked() => AnswerNotifications(isGranted: false);

    /// <summary>Another post is in view.</summary>
    public void OnFeedChanged(FeedElement? post)
    {
        if (post?.Id == null) return;
        var properties = new AnalyticProperties();
        properties.AddProperty("FeedId", post.Id);
        AnalyticsReporter.LogEvent("FeedSelected", properties);
        if (Feed.FeedType != FeedTypes.Trending || !IsOn(TavrelFeatureFlags.TrendingFiltering)) return;
        var views = states.GetState<Dictionary<long, string>>(StateNames.ViewedTrendingFeeds) ?? [];
        if (views.ContainsValue(post.Id)) return;
        views[DateTimeOffset.UtcNow.ToUnixTimeMilliseconds()] = post.Id;
        states.SetPermanentState(StateNames.ViewedTrendingFeeds, views);
    }

    private static bool IsOn(string flag) => FeatureManager.Instance?.IsFeatureEnabled(flag) == true;

    private async Task Load()
    {
        var isVisited = states.HasState(StateNames.SocialFeedsVisited);
        var reset = states.HasState(StateNames.ResetFeedScroller) ? states.GetState<bool>(StateNames.ResetFeedScroller) : !isVisited;
        states.RemoveState(StateNames.ResetFeedScroller);
        if (!isVisited) Context.HomeFeed.BeginAnew();
        await Feed.PreloadFeeds(reset, visit.Token);
        if (Feed.CurrentFeedElement != null) states.SetState(StateNames.SocialFeedsVisited, true);
    }

    private async Task ShowFreshActivity()
    {
        if (await activity.HasFreshMessage(IActivityData.ActivityItemType.None) && screen.IsAlive()) screen.NotificationsButton.ShowRedDot();
    }

    private void AskForNotifications()
    {
        Context.NavBarController?.HideNavBar();
        Context.NavBarController?.Lock();
        AnalyticsReporter.LogEvent(NotificationAnalyticEvents.EnableNotificationPopupViewed);
        screen.NotificationsPopup.Show();
    }

    private void AnswerNotifications(bool isGranted)
    {
        AnalyticsReporter.LogEvent(isGranted ? NotificationAnalyticEvents.NotificationsEnabled : NotificationAnalyticEvents.NotificationsDeclined);
        states.SetPermanentState(NotificationStateNames.AreNotificationsEnabled, isGranted);
        ServiceManager.Get<IInAppNotificationService>()?.GetProcessor<BrazeInAppNotificationsProcessor>()?.TurnOnOffNotifications(isGranted);
        Context.NavBarController?.Unlock();
        Context.NavBarController?.ShowNavBar(screen, forceToDisplay: false);
    }

    private void HandleFeedSelected(FeedElement post)
    {
        CurrentFeed.SetFeedElement(post);
        if (!Rates && screens.GetScreen(ScreenName.FeedViewScreen) != null) screens.TransitionTo(ScreenName.FeedViewScreen, TransitionType.SlideLeft).Forget();
    }

    private void HandleFeedLikeButton(FeedElement post)
    {
        var isLiked = !post.IsLiked;
        Like(isLiked);
        if (isLiked) screen.DispatchLikeParticles();
        switches.Tapped("like " + post.Id, isLiked,
            async () => isLiked ? await Context.FeedService!.LikeFeedAsync(post.Id) != null : await Context.FeedService!.UnlikeFeedAsync(post.Id),
            () =>
            {
                Like(!isLiked);
                Feed.ShowAgain(post);
                PassingNotice.ShowError("Your like didn't arrive. Please try again.");
            }).Forget();

        void Like(bool value) => (post.IsLiked, post.LikesCount) = (value, post.LikesCount + (value ? 1 : -1));
    }

    private void HandleFeedFollowButton(FeedElement post)
    {
        if (post.UserId is not { } userId) return;
        var isFollowed = !post.IsFollowingCreator;
        Follows.Set(userId, isFollowed);
        switches.Tapped("follow " + userId, isFollowed,
            () => isFollowed ? Context.FollowService!.FollowUser(userId) : Context.FollowService!.UnFollowUser(userId),
            () =>
            {
                Follows.Set(userId, !isFollowed);
                PassingNotice.ShowError($"@{post.Username} could not be {(isFollowed ? "followed" : "unfollowed")}. Please try again.");
            }).Forget();
    }

    private async Task HandleFeedReport(FeedElement post, Action? cover)
    {
        try
        {
            await Context.HubspotService!.CreateFeedFlagTicketAsync(
                post.Id, post.Url, await account.GetUserId(), await account.GetUsername(), post.UserId, post.Username);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            Feed.ShowAgain(post);
            PassingNotice.ShowError("Your report didn't arrive. Please try again.");
            return;
        }
        var reported = states.GetState<HashSet<string>>(StateNames.BlockedFeeds) ?? [];
        reported.Add(post.Id!);
        states.SetPermanentState(StateNames.BlockedFeeds, reported);
        var properties = new AnalyticProperties();
        properties.AddProperty("feedId", post.Id!);
        properties.AddProperty("feedVideoUrl", post.Url!);
        AnalyticsReporter.LogEvent("ReportFeed", properties);
        if (!screen.IsAlive()) return;
        await screen.ShowFeedReportedPopup();
        cover?.Invoke();
    }
}

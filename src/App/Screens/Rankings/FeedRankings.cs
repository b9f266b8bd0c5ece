using System.Diagnostics;
using System.Globalization;
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Engine.Motion;
using Moxaris.Screens;
using Moxaris.Social;
using Moxaris.Social.SocialUtils;
using Moxaris.UI.Screens;

namespace Moxaris.SocialFeeds;

/// <summary>
/// The rankings over the home feed: they slide in from the right, and the feed rests meanwhile. Without tags nobody can open them.
/// </summary>
public sealed class FeedRankings(SocialFeedsScreen screen, MoxarisAppStateManager states, IAccountService account, ImageLoader images,
    ITagsService? tags = null, ILeaderboardService? leaderboards = null)
{
    public const int RateTab = 0, RankingsTab = 1;

    private const float SlidingTime = 0.3f;

    private readonly Stopwatch usage = new();
    private CancellationToken visit;
    private bool isOpen, isFilled;

    /// <summary>Which rankings were left, and for whose profile, if for one: whoever comes back finds them as they were.</summary>
    public (TagData Tag, string? UserId)? LeftAt { get; set; }

    private LeaderboardWidget Panel => screen.LeaderboardWidget;

    public void Begin(CancellationToken visit)
    {
        screen.SwipeToRankings.GesturePreformedWithinRect += () => Choose(RankingsTab);
        screen.SwipeToFeed.GesturePreformedWithinRect += () => Choose(RateTab);
        Panel.UserSelected += user => GoTo(user).Forget();
        this.visit = visit;
    }

    /// <summary>Otherwise than by a press on the tab, such as by a swipe.</summary>
    public void Choose(int tab)
    {
        if (visit.IsCancellationRequested) return;
        screen.FeedToggleRankings.SetSelected(tab);
        (tab == RankingsTab ? Open() : Close()).Forget();
    }

    public async Task Open()
    {
        if (isOpen) return;
        ShowPanel();
        Panel.RectTransform.AnchoredPosition = new(screen.Node.Rect!.Size.X, 0);
        await Panel.RectTransform.TweenAnchoredX(0, SlidingTime).With(Ease.OutSine);
    }

    /// <summary>Somebody comes for them, perhaps for one kind of tag.</summary>
    public void OpenAtOnce()
    {
        ShowPanel();
        Panel.RectTransform.AnchoredPosition = default;
        if (states.GetState<TagData>(StateNames.LeaderboardTagSelected) is { } tag) Panel.LoadLeaderboardForTag(tag).Forget();
        else if (LeftAt is { } before) Panel.LoadLeaderboardForTag(before.Tag, before.UserId).Forget();
        states.RemoveState(StateNames.LeaderboardTagSelected);
        LeftAt = null;
    }

    /// <summary>The feed goes on where it was.</summary>
    public async Task Close()
    {
        if (!isOpen) return;
        (isOpen, LeftAt) = (false, null);
        screen.FeedScroller.SetOnFocus(true);
        usage.Stop();
        AnalyticsReporter.LogEvent("LeaderboardUsageDuration", ("Duration", usage.Elapsed.TotalSeconds.ToString(CultureInfo.InvariantCulture)));
        Panel.RectTransform.KillTweens();
        await Panel.RectTransform.TweenAnchoredX(screen.Node.Rect!.Size.X, SlidingTime).With(Ease.InSine);
        if (!isOpen && Panel.IsAlive()) Panel.Node.IsActive = false;
    }

    /// <summary>Somebody goes on from here, if the rankings are open.</summary>
    public void Leave(string? userId = null) => LeftAt = isOpen && Panel.Current is { } tag ? (tag, userId) : null;

    private Task GoTo(string userId)
    {
        Leave(userId);
        return UserProfileTransitioner.GoToUserProfile(Panel.NameOf(userId), userId);
    }

    private void ShowPanel()
    {
        isOpen = true;
        usage.Restart();
        AnalyticsReporter.LogEvent("LeaderboardShown");
        screen.FeedScroller.SetOnFocus(false);
        Panel.Node.IsActive = true;
        Panel.RectTransform.KillTweens();
        if (isFilled) return;
        isFilled = true;
        Panel.Initialize(account, tags!, leaderboards!, new ProfilePictureThumbService(images), visit).Forget();
    }
}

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
    private string? chosenPerson;

    /// <summary>Which rankings are open, and whose profile people go to from there, if to one. Null while they are closed.</summary>
    public (TagData Tag, string? UserId)? Shown => isOpen && Panel.Current is { } tag ? (tag, chosenPerson) : null;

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

    /// <summary>Somebody comes for them, perhaps for one kind of tag, or back to those that were shown.</summary>
    public void OpenAtOnce((TagData Tag, string? UserId)? shown)
    {
        ShowPanel();
        Panel.RectTransform.AnchoredPosition = default;
        if (states.GetState<TagData>(StateNames.LeaderboardTagSelected) is { } tag) Panel.LoadLeaderboardForTag(tag).Forget();
        else if (shown is { } before) Panel.LoadLeaderboardForTag(before.Tag, before.UserId).Forget();
        states.RemoveState(StateNames.LeaderboardTagSelected);
    }

    /// <summary>The feed goes on where it was.</summary>
    public async Task Close()
    {
        if (!isOpen) return;
        isOpen = false;
        screen.FeedScroller.SetOnFocus(true);
        usage.Stop();
        AnalyticsReporter.LogEvent(AnalyticEvents.LeaderboardUsageDuration, ("Duration", usage.Elapsed.TotalSeconds.ToString(CultureInfo.InvariantCulture)));
        Panel.RectTransform.KillTweens();
        await Panel.RectTransform.TweenAnchoredX(screen.Node.Rect!.Size.X, SlidingTime).With(Ease.InSine);
        if (!isOpen && Panel.IsAlive()) Panel.Node.IsActive = false;
    }

    private Task GoTo(string userId)
    {
        chosenPerson = userId;
        return UserProfileTransitioner.GoToUserProfile(Panel.NameOf(userId), userId);
    }

    private void ShowPanel()
    {
        isOpen = true;
        usage.Restart();
        AnalyticsReporter.LogEvent(AnalyticEvents.LeaderboardShown);
        screen.FeedScroller.SetOnFocus(false);
        Panel.Node.IsActive = true;
        Panel.RectTransform.KillTweens();
        if (isFilled) return;
        isFilled = true;
        Panel.Initialize(account, tags!, leaderboards!, new ProfilePictureThumbService(images), visit).Forget();
    }
}

/*
 * Fetches recent social activity and shows it as rows for as long as the visit lasts. Entering
 * prepares the thumbnail service and the scroll position; then Refresh asks for items, drops those
 * that are switched off or come from blocked people, and hands the rest to the scroller. Pulling
 * the list down and choosing the screen again run through the same Refresh. An answer that comes
 * after the visit has ended is dropped, and a failed one leaves the listed rows standing.
 */
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Blocking;
using Moxaris.Components.Social.Model;
using Moxaris.Social;
using Moxaris.SocialFeeds.Activity.Service;
using Moxaris.UI.Screens;
using Moxaris.UI.Widgets;
using ActivityItemType = Moxaris.Components.Social.Model.IActivityData.ActivityItemType;

namespace Moxaris.UI.Behaviours;

public sealed class ActivityScreenBehaviour : BehaviourBase
{
    /// <summary>Nothing older is asked for.</summary>
    private const decimal StartTime = 1678305731;
    /// <summary>
    /// Counts items before they are filtered, so fewer rows may appear.
    /// </summary>
    private const int MostItems = 25;

    /// <summary>Rows that stay in view say so often how long ago it was.</summary>
    private const float Minute = 60;

    private readonly ActivityScreen screen;
    private readonly ISocialUserService activity;
    private readonly IAccountService account;
    /// <summary>
    /// Null before the first entry and after Clear. Refresh relies on OnPreEnteringScreen having
    /// made it.
    /// </summary>
    private IActivityThumbService? thumbnails;

    /// <summary>Whose activity is listed.</summary>
    private string? listedUser;

    /// <summary>As it came.</summary>
    private IReadOnlyList<ActivityData>? listed;

    /// <summary>Where the list goes on for somebody who comes back from what a row opened.</summary>
    private float place;

    public ActivityScreenBehaviour(ActivityScreen screen, IScreenService screens, ISocialUserService activity, IAccountService account) : base(screen)
    {
        (this.screen, this.activity, this.account) = (screen, activity, account);
        screen.CloseClicked += () => screens.GoBack(TransitionType.None, TransitionType.SlideLeft).Forget();
        screen.newLookButton.onClick.Add(() => screens.TransitionTo(ScreenName.NewLookScreen).Forget());
        screen.DismissClicked += Dismiss;
        screen.ActivityScroller.Opening += opening => ShowOpening(opening).Forget();
        screen.ActivityScroller.RefreshRequested += onComplete => Refreshed(onComplete).Forget();
    }

    private static decimal? Now => FormattingUtils.ConvertDateToDecimalEpoch(DateTime.UtcNow);

    public override object? Place
    {
        // A remembered place wins until Refresh has applied it and set it to 0. With 340
        // remembered, this gives 340 whatever the scroller says; afterwards the scroller is read.
        get => place > 0 ? place : screen.ActivityScroller.Place;
        set => place = value as float? ?? 0;
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        // Whoever came by the navigation bar leaves by it.
        screen.closeButton.Node.Parent!.IsActive = !FeatureManager.IsOn(TavrelFeatureFlags.SocialM1Improvements);
        // Whoever comes back finds it as it was, before any answer.
        if (!account.IsSelf(listedUser)) Clear();
        thumbnails ??= ServiceManager.Make<ActivityThumbService>();
        screen.ActivityScroller.Place = place;
    }

    public override void OnPostEnteringScreen(Screen? fromScreen)
    {
        // With rows kept from before, the refresh runs quietly: no spinner and no connection
        // check.
        Refresh(isAsked: screen.ActivityScroller.Items.Count == 0).Forget();
        FollowTime(Visit).Forget();
    }

    public override void OnChosenAgain() => Refresh().Forget();

    public override void OnPostLeavingScreen(Screen? toScreen) => Dismiss();

    /// <param name="isAsked">Somebody waits for it.</param>
    public async Task Refresh(bool isAsked = true)
    {
        // Taken before the waits, to tell below whether this visit has ended meanwhile.
        var visit = Visit;
        screen.SetSpinnerActive(isAsked);
        screen.SetFailureActive(false);
        try
        {
            var now = Now;
            // Not awaited, so the rows needn't wait for the posts their thumbnails are looked up
            // in.
            thumbnails!.Initialize().Forget();
            var items = await activity.GetAllUsersActivity(StartTime, now, MostItems);
            // What came a moment ago is given again without asking anybody.
            if (isAsked && items != null && items == listed && !await ConnectionChecker.CheckForInternetConnection()) items = null;
            if (visit.IsCancellationRequested) return;
            // What is listed stays.
            if (items == null && screen.ActivityScroller.Items.Count > 0) PassingNotice.ShowError(screen.failure.Words.Content);
            else screen.SetFailureActive(items == null);
            // What came a moment ago may tell of somebody who is blocked by now.
            var blocked = new BlockedPeople();
            var rows = items?.Where(item => IsShown(item) && !blocked.Include(item.SenderId, item.SenderUsername)).ToList();
            // Null rows mean a failed answer and don't match this pattern, so failure and zero
            // state never show together. If 3 items came and all 3 were filtered out, the count is
            // 0 and the zero state shows.
            screen.SetZeroStateActive(rows is { Count: 0 });
            if (rows == null) return;
            // Read before Setup, which throws the old rows away.
            var shown = screen.ActivityScroller.Items.Count > 0 ? screen.ActivityScroller.Place : place;
            screen.ActivityScroller.Setup(rows, thumbnails, now);
            // The unfiltered answer is kept, because the check above recognises a repeated one by
            // its reference.
            listed = items;
            screen.ActivityScroller.Place = shown;
            // The place is used up; from here on the scroller knows it.
            place = 0;
            // OnPreEnteringScreen compares this with the account, and clears the list when
            // somebody else has signed in.
            listedUser = await account.GetUserId();
            activity.VisualizeMessages().Forget();
        }
        finally
        {
            screen.SetSpinnerActive(false);
        }
    }

    private async Task FollowTime(CancellationToken left)
    {
        while (true)
        {
            // The loop has no other way out than this wait, which gets the token of the visit.
            await Waits.RealSeconds(Minute, left);
            foreach (var item in screen.ActivityScroller.Items) item.ShowTime(Now);
        }
    }

    private void Clear()
    {
        // The rows show sprites that go with the service.
        screen.ActivityScroller.Clear();
        thumbnails?.Dispose();
        // Makes the next entry create a new service instead of using the disposed one.
        thumbnails = null;
    }

    private void Dismiss()
    {
        foreach (var item in screen.ActivityScroller.Items) item.DismissActivity();
    }

    private static bool IsShown(ActivityData item)
    {
        // Types without a flag are shown in any case. A NewThrift item is dropped while
        // ThriftingM1 is off.
        var flag = item.ActivityType switch
        {
            ActivityItemType.NewUnlockableTag => SharedFeatureFlags.UnlockablesMiniScope,
            ActivityItemType.NewThrift or ActivityItemType.ThriftingFeed => TavrelFeatureFlags.ThriftingM1,
            _ => null,
        };
        return flag == null || FeatureManager.IsOn(flag);
    }

    private async Task ShowOpening(Task opening)
    {
        screen.SetSpinnerActive(true);
        await opening;
        // The screen may be gone by the time the opening has ended.
        screen.OrNull()?.SetSpinnerActive(false);
    }

    private async Task Refreshed(Action onComplete)
    {
        try
        {
            await Refresh();
        }
        finally
        {
            // Called after a failure too, or the scroller's RefreshEnabled would wait forever.
            onComplete();
        }
    }
}

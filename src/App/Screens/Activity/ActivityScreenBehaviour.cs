using Moxaris.Apps;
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
    private const int MostItems = 25;

    private readonly ActivityScreen screen;
    private readonly ISocialUserService activity;
    private IActivityThumbService? thumbnails;

    /// <summary>Where the list goes on for somebody who comes back from what a row opened.</summary>
    private float place;

    public ActivityScreenBehaviour(ActivityScreen screen, IScreenService screens, ISocialUserService activity) : base(screen)
    {
        (this.screen, this.activity) = (screen, activity);
        screen.CloseClicked += () => screens.GoBack(TransitionType.None, TransitionType.SlideLeft).Forget();
        screen.newLookButton.onClick.Add(() => screens.TransitionTo(ScreenName.NewLookScreen).Forget());
        screen.DismissClicked += () =>
        {
            foreach (var item in screen.ActivityScroller.Items) item.DismissActivity();
        };
        screen.ActivityScroller.Opening += opening => ShowOpening(opening).Forget();
        screen.ActivityScroller.RefreshRequested += onComplete => Refreshed(onComplete).Forget();
    }

    public override object? Place
    {
        get => place > 0 ? place : screen.ActivityScroller.Place;
        set => place = value as float? ?? 0;
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        // Whoever came by the navigation bar leaves by it.
        screen.closeButton.Node.Parent!.IsActive = !FeatureManager.IsOn(TavrelFeatureFlags.SocialM1Improvements);
        thumbnails ??= ServiceManager.Make<ActivityThumbService>();
    }

    public override void OnPostEnteringScreen(Screen? fromScreen) => Refresh().Forget();

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        // The rows show sprites that go with the service.
        screen.ActivityScroller.Clear();
        thumbnails?.Dispose();
        thumbnails = null;
    }

    public async Task Refresh()
    {
        screen.SetSpinnerActive(true);
        screen.SetFailureActive(false);
        try
        {
            var now = FormattingUtils.ConvertDateToDecimalEpoch(DateTime.UtcNow);
            var items = await activity.GetAllUsersActivity(StartTime, now, MostItems);
            if (thumbnails == null) return;
            // What is listed stays.
            if (items == null && screen.ActivityScroller.Items.Count > 0) PassingNotice.ShowError(screen.failure.Words.Content);
            else screen.SetFailureActive(items == null);
            screen.SetZeroStateActive(items is { Count: 0 });
            if (items == null) return;
            if (items.Count > 0) screen.ActivityScroller.Setup([.. items.Where(IsShown)], thumbnails, now);
            if (place > 0) screen.ActivityScroller.Place = place;
            place = 0;
            activity.VisualizeMessages().Forget();
        }
        finally
        {
            screen.SetSpinnerActive(false);
        }
    }

    private static bool IsShown(ActivityData item)
    {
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
            onComplete();
        }
    }
}

/*
 * Lays out the activity page and passes its buttons on. Build creates the widgets and stores them
 * in the fields, which OnScreenInitialized then needs to connect the clicks. Closing and
 * dismissing are told as events for the screen's owner to act on, while both ways to reload go
 * straight to the scroller. The owner also switches the spinner, the empty state and the failure.
 */
using Moxaris.Screens;
using Moxaris.SocialFeeds.Scroller;
using Moxaris.UI.Behaviours;
using Moxaris.UI.Widgets;

namespace Moxaris.UI.Screens;

/// <summary>What others did with the user's looks and designs, the newest first.</summary>
public sealed class ActivityScreen : TavrelScreen<ActivityScreenBehaviour>, IScreenLayout<ActivityScreen>
{
    [Authored] public Spinner spinner = null!;
    [Authored] public MoxarisButton closeButton = null!;
    [Authored] public MoxarisButton dismissButton = null!;
    [Authored] public MoxarisButton refreshButton = null!;
    [Authored] public ActivityScroller activityScroller = null!;
    [Authored] public Node noActivitiesState = null!;
    [Authored] public StandIn failure = null!;
    [Authored] public MoxarisButton newLookButton = null!;

    public event Action? CloseClicked;

    public event Action? DismissClicked;

    public ActivityScroller ActivityScroller => activityScroller;

    public static void Build(ActivityScreen screen, Node root)
    {
        screen.ScreenOptions.IsNavBarVisible = true;
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        screen.closeButton = page.BackButton("Close");
        var bar = page.TitleRow("Activity");
        screen.dismissButton = bar.IconButton("Dismiss", "task_alt");
        screen.refreshButton = bar.IconButton("Refresh", "restart_alt");
        screen.activityScroller = ActivityScroller.Make(page, "Activities");
        // Returns both the notice and its button; the next statement takes them apart into two
        // fields.
        var nothing = page.Nothing("Nothing", "notifications", "Nothing new yet. Here you hear what others think of your looks.", ("NewLook", "Make a look"));
        (screen.noActivitiesState, screen.newLookButton) = (nothing.InTheMiddle().Node, nothing.WayOn);
        screen.failure = page.Failure("Your activity could not be loaded.").InTheMiddle();
        screen.spinner = page.BusySpinner();
    }

    public void SetSpinnerActive(bool isActive) => spinner.SetShown(isActive);

    /// <summary>
    /// Doesn't touch the failure, which also stands in the middle. Whoever shows one has to hide
    /// the other.
    /// </summary>
    public void SetZeroStateActive(bool isActive) => noActivitiesState.IsActive = isActive;

    public void SetFailureActive(bool isActive) => failure.Node.IsActive = isActive;

    protected override void OnScreenInitialized()
    {
        // Nothing has been loaded yet, so neither "nothing new" nor a failure may be claimed.
        SetZeroStateActive(false);
        SetFailureActive(false);
        // The event is read at the click, so those who subscribe later are heard too, and without
        // any nothing happens.
        closeButton.onClick.Add(() => CloseClicked?.Invoke());
        dismissButton.onClick.Add(() => DismissClicked?.Invoke());
        refreshButton.onClick.Add(() => activityScroller.RefreshEnabled());
        // Trying again after a failure is the same call as the refresh button's.
        failure.WayOn.onClick.Add(() => activityScroller.RefreshEnabled());
    }
}

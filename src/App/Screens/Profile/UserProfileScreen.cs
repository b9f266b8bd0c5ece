/*
 * Shows another person's profile and lets the user follow, report, block or unblock them. The
 * screen builds the layout and passes taps to the behaviour, which holds the person and the state
 * and calls back into the screen to show it. Entering leads to Open, which ends the previous
 * visit, asks whether the person is blocked and only then has a new ProfileVisit fill the page.
 * Since the person can change during any wait, code that resumes compares the visit or the person
 * with the current one before it touches the screen.
 */
using Moxaris.Api.Helpdesk;
using System.Diagnostics;
using System.Globalization;
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Blocking;
using Moxaris.Components.Social.Model;
using Moxaris.Engine.Text;
using Moxaris.Social;
using Moxaris.Social.SocialUtils;
using Moxaris.SocialFeeds;
using Moxaris.Thrifting;
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>What somebody else shows: looks to see, designs to try on and to take. They can be followed, reported and blocked.</summary>
public sealed class UserProfileScreen : TavrelScreen<UserProfileBehavior>, IScreenLayout<UserProfileScreen>
{
    /// <summary>
    /// Positions in the regular menu; they must match the order in which Build lists its items.
    /// </summary>
    private const int Report = 0, Block = 1;

    [Authored] public ProfilePage Page = null!;
    [Authored] public MoxarisButton _backButton = null!, _optionsButton = null!;
    [Authored] public OutlineButton notFollowBtnLook = null!, followingBtnLook = null!;
    [Authored] public Node _blockedUserOverlay = null!;
    [Authored] public Text BlockedName = null!;
    [Authored] public Spinner Spinner = null!;
    [Authored] public PopupMenu _regularPopupMenu = null!, _blockedPopupMenu = null!;
    [Authored] public OkCancelPopupWidget _postReportPopupWidget = null!, _blockPopupWidget = null!, _unblockPopupWidget = null!;
    [Authored] public ToastMessageWithAction _toastMessageWithAction = null!;

    /// <summary>
    /// Whom the open question is about. Ask sets it, and Answer compares it with the person shown
    /// by then.
    /// </summary>
    private UserInfo asked;

    public static void Build(UserProfileScreen screen, Node root)
    {
        screen.ScreenOptions.IsNavBarVisible = true;
        var colors = StyleSheet.Light;
        var page = new Area(root, colors).Free("Profile");
        page.Rect.Fill();
        screen.Page = ProfilePage.Make(page.Node, top =>
        {
            screen._backButton = top.IconButton("Back", "arrow_back");
            top.Push();
            screen._optionsButton = top.IconButton("Options", "more_horiz");
        }, below => (screen.notFollowBtnLook, screen.followingBtnLook) = (below.MainButton("Follow", "Follow"), below.SecondButton("Unfollow", "Following")),
            isOwn: false);

        var blocked = new Area(root, colors).Column("Blocked", StyleSheet.Gap, new(0, 0, 0, BarTemplates.NavBarSpace));
        // Starts below the top bar, so that Back and the options menu, the way to unblock, stay
        // within reach.
        blocked.Rect.Fill(0, StyleSheet.TopInset + StyleSheet.Touch, 0, 0);
        blocked.Node.Add<Image>(set => set.Color = colors.Background);
        (screen.BlockedName, _) = blocked.Announcement("block", "", "You don't see each other's looks any more. The menu above takes that back.");
        (screen.BlockedName.Node.Name, screen.BlockedName.MaxLines) = ("Name", 1);
        screen._blockedUserOverlay = blocked.Node;

        var over = new Area(root, colors);
        screen.Spinner = over.BusySpinner();
        screen._regularPopupMenu = Menu("Menu", new("Report", Icon.ToSprite("error")), new("Block", Icon.ToSprite("block")));
        screen._blockedPopupMenu = Menu("BlockedMenu", new MenuItemData("Unblock", Icon.ToSprite("undo")));
        // The single spaces here and in the two questions below are placeholders; Ask writes the
        // sentence with the username over them before it shows the question.
        screen._postReportPopupWidget = over.Question("Reported", "Thank you.", " ", "Block", "Not now", ButtonTone.Bad);
        screen._blockPopupWidget = over.Question("BlockQuestion", " ", "You won't see each other's looks any more.", "Block", tone: ButtonTone.Bad);
        screen._unblockPopupWidget = over.Question("UnblockQuestion", " ", "You will see each other's looks again.", "Unblock");
        screen._toastMessageWithAction = over.AboveTheBar("Toasts").ActionToast("Toast");

        PopupMenu Menu(string name, params MenuItemData[] items)
        {
            var menu = over.Menu(name, items);
            (menu.Node.Rect!.AnchorMin, menu.Node.Rect.AnchorMax) = (new(1), new(1));
            // Each item moves the menu down by half a StyleSheet.Touch: one item by half, two by a
            // whole one.
            menu.Node.Rect.AnchoredPosition = new(-StyleSheet.Margin - 100, -StyleSheet.TopInset - StyleSheet.Touch - 20 - items.Length * StyleSheet.Touch / 2);
            return menu;
        }
    }

    /// <summary>
    /// False shows Follow, true shows Following, and null hides both, for when the answer isn't
    /// known.
    /// </summary>
    public void ShowFollowState(bool? isFollowing) =>
        (notFollowBtnLook.Node.IsActive, followingBtnLook.Node.IsActive) = (isFollowing == false, isFollowing == true);

    /// <summary>
    /// Takes the name from Logic.User, so the person has to be set before this is called, as Open
    /// does.
    /// </summary>
    public void SetBlockedOverlay(bool visible)
    {
        _blockedUserOverlay.IsActive = visible;
        // It would shine through while the screen fades.
        Page.Looks.Node.Parent!.GetOrAdd<CanvasGroup>().Alpha = visible ? 0 : 1;
        BlockedName.Content = "@" + Logic.User.Username;
    }

    /// <summary>At once: nobody reads any more whom they are about.</summary>
    public void CloseQuestions()
    {
        // A new menu or question has to be added to this list, or it stays open when the person
        // changes.
        foreach (var question in (PopupWidget[])[_regularPopupMenu, _blockedPopupMenu, _postReportPopupWidget, _blockPopupWidget, _unblockPopupWidget])
            question.Node.IsActive = false;
    }

    public void AskToBlockReported() => Ask(_postReportPopupWidget, "Text", "Do you want to block @{0} too?");

    /// <summary>
    /// The handlers are wired once and read Logic.User when they run, so the same wiring serves
    /// whoever is shown.
    /// </summary>
    protected override void OnScreenInitialized()
    {
        _backButton.onClick.Add(() => Logic.GoBack().Forget());
        _optionsButton.onClick.Add(() => (Logic.UserBlocked ? _blockedPopupMenu : _regularPopupMenu).Show());
        _regularPopupMenu.MenuItemPressed += item =>
        {
            // The block state is checked again at the choice, because the answer to Open's check
            // can arrive while the menu is open.
            if (item == Report) Logic.ReportUser().Forget();
            else if (item == Block && !Logic.UserBlocked) Ask(_blockPopupWidget, "Title", BlockedUsersScreen.BlockCopy);
        };
        _blockedPopupMenu.MenuItemPressed += _ =>
        {
            if (Logic.UserBlocked) Ask(_unblockPopupWidget, "Title", BlockedUsersScreen.UnblockCopy);
        };
        _postReportPopupWidget.OnOkButtonClicked.Add(() => Answer(Logic.BlockUser));
        _blockPopupWidget.OnOkButtonClicked.Add(() => Answer(Logic.BlockUser));
        _unblockPopupWidget.OnOkButtonClicked.Add(() => Answer(Logic.UnblockUser));
        notFollowBtnLook.onClick.Add(() => Logic.ToggleFollow(true));
        followingBtnLook.onClick.Add(() => Logic.ToggleFollow(false));
        Page.InstagramButton.onClick.Add(() => Logic.OnInstagramClicked());
        // Trying again is a full Open of the same person, with a new visit.
        Page.Failure.WayOn.onClick.Add(() => Logic.Open(Logic.User).Forget());
        Page.TagClicked += type => TagRankings.Open(type).Forget();
        Page.Looks.ItemClicked += (post, _) => Logic.OpenPost(post);
        var marks = new ThriftMarks(Page.Designs, _toastMessageWithAction);
        Page.Designs.CheckmarkChanged += (design, isWanted) => marks.Change(design, isWanted, Logic.User.UserId);
    }

    /// <summary>
    /// Part is the name of the node under the question whose text is replaced; it has to exist
    /// there. The words carry {0} for the username.
    /// </summary>
    private void Ask(OkCancelPopupWidget question, string part, string words)
    {
        asked = Logic.User;
        question.Node.Find(part)!.Get<Text>()!.Content = string.Format(CultureInfo.InvariantCulture, words, Logic.User.Username);
        question.Show();
    }

    // The dialog goes away first, and somebody else may be shown by then.
    private void Answer(Func<Task> change)
    {
        if (asked == Logic.User) change().Forget();
    }
}

public sealed class UserProfileBehavior(
    UserProfileScreen screen, IScreenService screens, MoxarisAppStateManager states, IAccountService account,
    HubspotService helpdesk, IFollowService? follows = null) : BehaviourBase(screen)
{
    private readonly Stopwatch stopwatch = new();
    /// <summary>
    /// The visit that fills the page; null once it was ended by leaving or blocking. Open also uses
    /// it to tell whether it is still the latest call.
    /// </summary>
    private ProfileVisit? shown;
    /// <summary>
    /// The person whose report is on its way; a second report about them is ignored until it is
    /// done.
    /// </summary>
    private UserInfo? reporting;

    /// <summary>The answer for which the spinner turns.</summary>
    private Task? awaited;

    /// <summary>
    /// Set by Open when its check has answered and by BlockUser when the change has succeeded.
    /// UnblockUser leaves it to Open.
    /// </summary>
    public bool UserBlocked { get; private set; }

    /// <summary>Whose profile is shown. All that is done here is about them.</summary>
    public UserInfo User { get; private set; }

    /// <summary>The person.</summary>
    public override object? Subject
    {
        // Kept in UserProfileTransitioner, not here: whoever is chosen there before the screen is
        // entered is the one OnPreEnteringScreen opens.
        get => new UserInfo(UserProfileTransitioner.Username, UserProfileTransitioner.UserId);
        set => UserProfileTransitioner.Choose((UserInfo)value!);
    }

    public override object? Place { get => screen.Page.Place; set => screen.Page.Place = value; }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        stopwatch.Restart();
        AnalyticsReporter.LogEvent(AnalyticEvents.EnteredUsersProfileScreen);
        Open((UserInfo)Subject!).Forget();
    }

    /// <summary>
    /// Only the fitting room is left this early. The visit lasts until the screen has gone, so
    /// parts that still arrive go on filling the page.
    /// </summary>
    public override void OnPreLeavingScreen(Screen? toScreen) => screen.Page.FittingRoom.Leave();

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        EndShown();
        stopwatch.Stop();
        AnalyticsReporter.LogEvent(AnalyticEvents.LeaveUserProfileScreen,
            ("Duration", stopwatch.Elapsed.TotalSeconds.ToString(CultureInfo.InvariantCulture)), ("UserId", User.UserId));
    }

    /// <summary>
    /// The old visit ends first, so that its late answers are dropped and can't land on the new
    /// person's page. User is set before the overlay and the page are touched, since the overlay
    /// reads it.
    /// </summary>
    public async Task Open(UserInfo user)
    {
        EndShown();
        // What was chosen from the menu just now is still about the one before.
        screen.CloseQuestions();
        // It may still be turning for a change to the person before.
        screen.Spinner.HideImmediate();
        User = user;
        if (!screen.Page.Show(user))
        {
            screen.ShowFollowState(null);
            screen.SetBlockedOverlay(false);
        }
        // They may have been followed on one of their looks meanwhile.
        else if (MoxarisSceneContext.Context.HomeFeed.Follows.Known(user.UserId) is { } isFollowed) screen.ShowFollowState(isFollowed);
        screen.Page.SetLoading(true);
        var mine = shown = ServiceManager.Make<ProfileVisit>(screen.Page, user, false);
        var isBlocked = await Blocking.IsBlocked(user);
        // Another Open, a block or leaving has replaced or cleared the visit during the wait, so
        // this answer no longer counts.
        if (shown != mine) return;
        UserBlocked = isBlocked;
        screen.SetBlockedOverlay(isBlocked);
        // Nothing of a blocked person is loaded; UnblockUser calls Open again to do so.
        if (isBlocked) return;
        // Without a follow service the task is null; the visit then counts that part as done and
        // leaves the buttons alone.
        await mine.Load(follows == null ? null : Following.IsFollowingUser(user.UserId), isFollowed => screen.ShowFollowState(isFollowed));
    }

    public Task GoBack() => screens.GoBack(TransitionType.None, TransitionType.SlideLeft);

    public void OnInstagramClicked() => ApplicationUrlHandler.OpenInstagramProfile(screen.Page.InstagramUser);

    public void OpenPost(FeedData post)
    {
        if (string.IsNullOrEmpty(post.FeedId)) return;
        (FeatureManager.IsOn(TavrelFeatureFlags.LookRating)
            ? screens.TransitionTo<FeedViewScreenWithTags>(TransitionType.SlideLeft, Choose)
            : screens.TransitionTo<FeedViewScreen>(TransitionType.SlideLeft, Choose)).Forget();

        void Choose(Screen next) => (CurrentFeed.FeedElement, CurrentFeed.FeedData) = (null, post);
    }

    /// <summary>
    /// The person is captured, so an answer that arrives after a change of person, or after the
    /// screen is gone, doesn't alter the buttons.
    /// </summary>
    public void ToggleFollow(bool isWanted)
    {
        var user = User;
        Following.Set(user, isWanted, isFollowed =>
        {
            if (screen.IsAlive() && User == user) screen.ShowFollowState(isFollowed);
        });
    }

    /// <summary>
    /// The ticket is about the person captured at the start, even if another is shown before it is
    /// sent.
    /// </summary>
    public async Task ReportUser()
    {
        var user = User;
        if (reporting == user) return;
        reporting = user;
        var isSent = await WhileBusy("reported", () => CrashReporter.GuardAsync(async () =>
            await helpdesk.CreateReportUserTicketAsync(await account.GetUserId(), await account.GetUsername(), user.UserId, user.Username)));
        reporting = null;
        if (!isSent) return;
        AnalyticsReporter.LogEvent(AnalyticEvents.ReportAProfile);
        // The offer to block makes sense only while they are still shown and not blocked.
        // Otherwise a passing notice confirms the report.
        if (User == user && !UserBlocked && shown != null) screen.AskToBlockReported();
        else PassingNotice.ShowSuccess("Your report has arrived.");
    }

    /// <summary>
    /// Person and visit are captured before the wait, because both may be different afterwards. The
    /// feed reset comes before the check of the person: the block holds even if somebody else is
    /// shown by now, but only the page of the blocked one may change.
    /// </summary>
    public async Task BlockUser()
    {
        var (user, visit) = (User, Visit);
        if (!await WhileBusy("blocked", () => Blocking.Set(user, isBlocked: true))) return;
        // Whoever is back in the feed keeps their place there.
        if (!visit.IsCancellationRequested) states.SetState(StateNames.ResetFeedScroller, true);
        // By the time of the answer somebody else may be shown.
        if (User != user) return;
        // Whoever reported them, too, may just be asked about it.
        screen.CloseQuestions();
        UserBlocked = true;
        AnalyticsReporter.LogEvent(AnalyticEvents.BlockAProfile);
        // Ends the visit, so that parts still on their way don't fill the page under the overlay.
        EndShown();
        screen.SetBlockedOverlay(true);
    }

    public async Task UnblockUser()
    {
        var user = User;
        if (!await WhileBusy("unblocked", () => Blocking.Set(user, isBlocked: false)) || User != user) return;
        AnalyticsReporter.LogEvent(AnalyticEvents.UnblockAProfile);
        // The page has to be loaded anew, since a blocked person has no running visit that fills
        // it. Open also asks for the block state again.
        await Open(User);
    }

    private async Task<bool> WhileBusy(string wish, Func<Task<bool>> change)
    {
        var answer = PassingNotice.UnlessDone($"@{User.Username} could not be {wish}. Please try again.", change);
        awaited = answer;
        screen.Spinner.Show();
        await answer;
        // If a second change began meanwhile, awaited is now that one, and the spinner turns on
        // until it is done. The screen may also be gone by now, hence OrNull.
        if (awaited == answer) screen.Spinner.OrNull()?.Hide();
        return answer.Result;
    }

    /// <summary>
    /// Disposing cancels what the visit still waits for and leaves the fitting room. Clearing the
    /// field also stops an Open that is waiting for its block check. Without a visit it does
    /// nothing.
    /// </summary>
    private void EndShown()
    {
        shown?.Dispose();
        shown = null;
    }
}

/*
 * Lists the people whom the user has blocked and lets each be unblocked, or blocked again, after a
 * question. The behaviour loads the list on entering and hands it to the screen, which serves as
 * the cell source of its scroller and reuses the cells. A tap on a row stores the person in
 * selected and opens a popup; its OK button runs Change, which shows the new state at once and
 * sends it through the behaviour. People who were unblocked stay in the list until it is filled
 * again.
 */
using System.Numerics;
using Moxaris.Apps;
using Moxaris.Blocking;
using Moxaris.Engine.Text;
using Moxaris.Social;
using Moxaris.UI.Scroller;
using Moxaris.UI.Widgets;
using Moxaris.Utils;

namespace Moxaris.Screens;

/// <summary>Everybody whom the user has blocked, to let them back in.</summary>
public sealed class BlockedUsersScreen : TavrelScreen<BlockedUsersBehaviour>, IScreenLayout<BlockedUsersScreen>, IOptimizedScrollerCellSource
{
    internal const string BlockCopy = "Are You Sure You Want To Block @{0}?";
    internal const string UnblockCopy = "Are You Sure You Want To Unblock @{0}?";
    private const string UnblockToastCopy = "Unblocked";

    [Authored] public MoxarisButton _backButton = null!;
    [Authored] public OptimizedScroller _scroller = null!;
    [Authored] public Text _blockTitleText = null!, _unblockTitleText = null!;
    [Authored] public OkCancelPopupWidget _blockPopupWidget = null!, _unblockPopupWidget = null!;
    [Authored] public ToastMessage _toastMessage = null!;
    [Authored] public Spinner _spinner = null!;
    [Authored] public Node _nobody = null!;
    [Authored] public StandIn _failure = null!;

    /// <summary>
    /// Cells that the scroller gave back, kept for reuse. They have no parent, so this screen has
    /// to destroy them itself.
    /// </summary>
    private readonly Stack<Node> idle = [];
    /// <summary>
    /// Those of people who were unblocked since the list was filled. Rows are made anew while
    /// scrolling and read their state from here.
    /// </summary>
    private readonly HashSet<UserInfo> unblocked = [];
    private IReadOnlyList<UserInfo> people = [];
    /// <summary>
    /// Set right before a question is shown and read when its OK button is pressed.
    /// </summary>
    private UserInfo selected;

    public static void Build(BlockedUsersScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        screen._backButton = page.BackButton("Back");
        page.Label("Title", "Blocked people", StyleSheet.Headline);
        var list = page.Scroll("People", 0, new(0, 0, 0, StyleSheet.BottomInset));
        screen._scroller = list.Node.Parent!.Add<OptimizedScroller>(set => set._scrollRect = set.Get<ScrollView>()!);
        screen._nobody = page.Nothing("Nobody", "block", "You haven't blocked anybody.").InTheMiddle().Node;
        screen._failure = page.Failure("This list could not be loaded.").InTheMiddle();
        screen._spinner = page.BusySpinner();
        var top = new Area(root, StyleSheet.Light);
        (screen._blockPopupWidget, screen._blockTitleText) = Ask("BlockQuestion", "You won't see each other's looks any more.", "Block");
        (screen._unblockPopupWidget, screen._unblockTitleText) = Ask("UnblockQuestion", "You will see each other's looks again.", "Unblock");
        screen._toastMessage = top.FloatingToast();

        (OkCancelPopupWidget, Text) Ask(string name, string text, string ok)
        {
            var question = top.Question(name, " ", text, ok);
            // The title's text is kept because the username is written into it each time before
            // the popup shows.
            return (question, question.Node.Find("Title")!.Get<Text>()!);
        }
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        // Emptied before the base goes on, so nobody from the last visit is seen while the list
        // loads.
        Show([]);
        (_nobody.IsActive, _failure.Node.IsActive) = (false, false);
        base.OnPreEnteringScreen(fromScreen);
    }

    public void CreateListItems(IReadOnlyList<UserInfo> usernames)
    {
        Show(usernames);
        _nobody.IsActive = usernames.Count == 0;
    }

    public void ShowFailure(bool hasFailed) => _failure.Node.IsActive = hasFailed;

    public void SetLoading(bool isLoading) => _spinner.SetShown(isLoading);

    public void ShowBlockPopup(string? username)
    {
        _blockTitleText.Content = string.Format(BlockCopy, username);
        _blockPopupWidget.Show();
    }

    public void ShowUnblockPopup(string? username)
    {
        _unblockTitleText.Content = string.Format(UnblockCopy, username);
        _unblockPopupWidget.Show();
    }

    Node IOptimizedScrollerCellSource.GetCellInstance(int index)
    {
        // A reused cell comes back without a person; InitializeCell fills old and new ones alike.
        if (idle.TryPop(out var cell)) return cell;
        cell = new("Cell");
        cell.Add<RectTransform>();
        var item = UsernameListItemView.Make(new Area(cell, StyleSheet.Light), "Block", "Unblock");
        item.Node.Rect!.Fill();
        return cell;
    }

    void IOptimizedScrollerCellSource.ReturnCellInstance(int index, Node cellView)
    {
        // The row is disposed but its node lives on, as the same cell is initialized again for
        // somebody else. It must be off the scroller before it counts as idle.
        cellView.GetBelow<UsernameListItemView>()!.Dispose();
        cellView.SetParent(null, keepWorldPlacement: false);
        idle.Push(cellView);
    }

    Vector2 IOptimizedScrollerCellSource.GetCellSize(int index) => new(-1, UsernameListItemView.Height);

    void IOptimizedScrollerCellSource.InitializeCell(int index, Node cellView)
    {
        var item = cellView.GetBelow<UsernameListItemView>()!;
        item.Initialize(people[index], true);
        // Activated means blocked, which is the normal state in this list.
        item.SetActivated(!unblocked.Contains(people[index]));
        item.OnActivateButtonClick += HandleBlockButtonClick;
        item.OnDeactivateButtonClick += HandleUnblockButtonClick;
    }

    protected override void OnScreenInitialized()
    {
        _scroller.SetSource(this);
        _backButton.onClick.Add(() => Logic.OnBackButtonClick().Forget());
        _failure.WayOn.onClick.Add(() => Logic.LoadBlockedUsers().Forget());
        _blockPopupWidget.OnOkButtonClicked.Add(() => Change(selected, isBlocked: true));
        _unblockPopupWidget.OnOkButtonClicked.Add(() => Change(selected, isBlocked: false));
    }

    protected override void OnDestroyed()
    {
        foreach (var cell in idle) cell.Destroy();
        base.OnDestroyed();
    }

    private void Show(IReadOnlyList<UserInfo> list)
    {
        // Cells go back by the list that they came from.
        _scroller.FillCells(0);
        // No cell is out between the two fills, so the list and its changes can be swapped without
        // a row pointing at the wrong index.
        unblocked.Clear();
        people = list;
        _scroller.FillCells(people.Count);
    }

    private void HandleBlockButtonClick(UsernameListItemView row)
    {
        selected = row.UserInfo;
        ShowBlockPopup(selected.Username);
    }

    private void HandleUnblockButtonClick(UsernameListItemView row)
    {
        selected = row.UserInfo;
        ShowUnblockPopup(selected.Username);
    }

    /// <summary>It shows at once, and goes back when the answer is no.</summary>
    private void Change(UserInfo user, bool isBlocked)
    {
        ShowBlocked(user, isBlocked);
        // Blocking and unblocking one person share a key, which holds the user id. The functions
        // after the message send the change, undo it on screen, and confirm it; a toast follows
        // only for unblocking, and only while the screen exists.
        TappedSwitches.Tapped("block " + user.UserId, isBlocked, $"@{user.Username} could not be {(isBlocked ? "blocked" : "unblocked")}. Please try again.",
            () => isBlocked ? Logic.BlockUser(user) : Logic.UnblockUser(user), () => ShowBlocked(user, !isBlocked), () =>
        {
            // The list may have been read before.
            ShowBlocked(user, isBlocked);
            if (!isBlocked && this.IsAlive()) _toastMessage.ShowMessageSuccess(0.1f, 1.5f, UnblockToastCopy);
        }).Forget();
    }

    private void ShowBlocked(UserInfo user, bool isBlocked)
    {
        // Answers can come after the screen is gone or the list was loaded again without this
        // person; then there is nothing to show.
        if (!this.IsAlive() || !people.Contains(user)) return;
        if (isBlocked) unblocked.Remove(user);
        else unblocked.Add(user);
        // This reaches only the rows that exist now. Those scrolled in later get the same state
        // from unblocked.
        foreach (var row in _scroller.Node.GetAllBelow<UsernameListItemView>().Where(row => row.UserInfo == user)) row.SetActivated(isBlocked);
    }
}

public sealed class BlockedUsersBehaviour(BlockedUsersScreen screen, IScreenService screens, IBlockService blocking) : BehaviourBase(screen)
{
    public override void OnPreEnteringScreen(Screen? fromScreen) => LoadBlockedUsers().Forget();

    public Task OnBackButtonClick() => screens.GoBack(TransitionType.SlideRight);

    public async Task LoadBlockedUsers()
    {
        // Taken before the request, so that an answer arriving after the user has left is dropped
        // instead of touching the spinner or list of a later visit.
        var visit = Visit;
        screen.ShowFailure(false);
        screen.SetLoading(true);
        var people = await blocking.GetBlockedUsersAsync() ?? [];
        if (visit.IsCancellationRequested) return;
        screen.SetLoading(false);
        // An empty list alone can't tell "nobody blocked" from "not loaded", so IsListKnown
        // decides between the list and the failure view, whose button calls this method again.
        if (blocking.IsListKnown) screen.CreateListItems(people);
        else screen.ShowFailure(true);
    }

    public Task<bool> BlockUser(UserInfo user) => Change(user, isBlocked: true, AnalyticEvents.BlockAProfile);

    public Task<bool> UnblockUser(UserInfo user) => Change(user, isBlocked: false, AnalyticEvents.UnblockAProfile);

    private static Task<bool> Change(UserInfo user, bool isBlocked, string eventName)
    {
        // Logged before the answer, so the event counts attempts, including those that are
        // refused. The returned result tells Change on the screen whether to go back.
        AnalyticsReporter.LogEvent(eventName);
        return Blocking.Set(user, isBlocked);
    }
}

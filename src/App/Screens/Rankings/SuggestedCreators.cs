/*
 * Fills a list with a few people to follow. GetRecomendedUsers starts Load, which takes candidates
 * from the remote configuration or from Follows, leaves out the signed-in user and duplicates, and
 * makes a row for each person it keeps. The account that matches AlwaysFollowedUser comes first
 * and is followed straight away. Answers from Following.Set change FollowedUsersCount, which
 * switches the refresh button on or off; a press on that button only raises
 * UpdateGesturePerformed.
 */
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Screens;
using Moxaris.Social;
using Moxaris.Social.SocialUtils;
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;

namespace Moxaris.SocialFeeds;

/// <summary>People to follow, for those whose feed is empty because they follow nobody.</summary>
public sealed class SuggestedCreators : Widget
{
    /// <summary>
    /// One place is kept for the AlwaysFollowedUser account, so at most five others are shown.
    /// </summary>
    private const int CountOfUsersToShow = 6;
    private const string AlwaysFollowedUser = "quillforge";
    private const string ConfigName = "recommended-followers";

    [Authored] public Node _content = null!;
    [Authored] public OutlineButton _refreshFeeds = null!;
    [Authored] public Node _spinner = null!;
    [Authored] public StandIn _failure = null!;

    /// <summary>Takes the people from the remote configuration instead of the back end's recommendations.</summary>
    [Authored] public bool _useStatsig;

    private bool isLoading;

    public event Action? UpdateGesturePerformed;

    /// <summary>How many were followed here. Without any, there is no feed to show.</summary>
    public int FollowedUsersCount
    {
        get;
        private set
        {
            field = value;
            // An answer about a follow can come after the widget is gone, so the button is touched
            // only while the widget lives.
            if (this.IsAlive()) _refreshFeeds.SetButtonEnabledImmediate(value > 0);
        }
    }

    private static IFollowService? Follows => ServiceManager.TryGet<IFollowService>();

    public static SuggestedCreators Make(Area screen, string name)
    {
        var panel = screen.Column(name, StyleSheet.Gap,
            new(StyleSheet.Margin, StyleSheet.Margin, StyleSheet.TopInset + 2 * (int)StyleSheet.Touch, BarTemplates.NavBarSpace));
        panel.Rect.Fill();
        panel.Node.Add<Image>(set => set.Color = panel.Colors.Background);
        panel.Label("Title", "Follow people to see their looks here.", StyleSheet.Title);
        var list = panel.Column("People", 0);
        var spinner = panel.Row("Loading", alignment: ChildAlignment.MiddleCenter).Sized(-1, 80);
        spinner.Spinner("Spinner");
        var failure = panel.Failure("Nobody could be found right now.");
        panel.Push();
        var refresh = panel.MainButton("Refresh", "Show my feed");
        return panel.Node.Add<SuggestedCreators>(set =>
        {
            set._content = list.Node;
            set._refreshFeeds = refresh;
            set._spinner = spinner.Node;
            set._failure = failure;
        });
    }

    public override void OnWidgetInitialized()
    {
        _refreshFeeds.onClick.Add(() => CrashReporter.Guard(() => UpdateGesturePerformed?.Invoke()));
        _failure.WayOn.onClick.Add(GetRecomendedUsers);
        // Goes through the setter so that the button starts disabled.
        FollowedUsersCount = 0;
    }

    public void GetRecomendedUsers() => Load().Forget();

    private async Task Load()
    {
        if (isLoading) return;
        isLoading = true;
        Tell(isBusy: true, hasFailed: false);
        DeleteItems();
        try
        {
            var candidates = await Candidates();
            // Matches a part of the name and minds case: "quillforge_hq" would do, "Quillforge"
            // would not.
            var studio = candidates.Find(user => user.Username?.Contains(AlwaysFollowedUser, StringComparison.Ordinal) == true);
            var own = await ServiceManager.Need<IAccountService>().GetUserId();
            // Nobody stands there twice.
            var shown = candidates.Where(user => user.UserId != studio?.UserId && user.UserId != own)
                .DistinctBy(user => user.UserId).Take(CountOfUsersToShow - 1).ToList();
            if (studio != null) shown.Insert(0, studio);
            // They are asked about at once. WhenAll keeps the order of the list, which Zip below
            // relies on to pair each answer with its person.
            var followed = await Task.WhenAll(shown.Select(user => Following.IsFollowingUser(user.UserId)).ToArray());
            if (!this.IsAlive()) return;
            // An answer of null counts as not followed.
            foreach (var (user, isFollowed) in shown.Zip(followed)) Add(user, isFollowed == true);
            // The account was inserted at the front, so the first row below _content is its own.
            if (studio != null) Follow(_content.GetBelow<UsernameListItemView>()!, isWanted: true);
            // An empty list counts as a failure, so the button to try again appears.
            Tell(isBusy: false, hasFailed: shown.Count == 0);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            if (this.IsAlive()) Tell(isBusy: false, hasFailed: true);
        }
        finally
        {
            // Also runs on the early return above and after an exception; otherwise no later Load
            // could start.
            isLoading = false;
        }
    }

    private async Task<List<UserData>> Candidates()
    {
        if (_useStatsig) return [.. DynamicConfigResolver.GetSocialCtaToLinkMapping(ConfigName).Select(person => new UserData(person.Value, person.Key))];
        // Without a follow service, or with a null answer, the list is empty and Load shows the
        // failure.
        return Follows == null ? [] : await Follows.GetRecommendedFollows(null) ?? [];
    }

    private void Add(UserData user, bool isFollowed)
    {
        var row = UsernameListItemView.Make(new(_content, StyleSheet.Dark), "Follow", "Unfollow");
        row.Node.Name = "user-" + user.Username;
        row.Initialize(new(user.Username, user.UserId), showActionButtons: true);
        row.SetActivated(isFollowed);
        row.OnUsernameClick += chosen =>
        {
            if (chosen is { HasUserId: true, HasUsername: true }) UserProfileTransitioner.GoToUserProfile(chosen.Username, chosen.UserId).Forget();
        };
        row.OnActivateButtonClick += item => Follow(item, isWanted: true);
        row.OnDeactivateButtonClick += item => Follow(item, isWanted: false);
    }

    private void Follow(UsernameListItemView row, bool isWanted)
    {
        var user = row.UserInfo;
        Following.Set(user, isWanted, isFollowed =>
        {
            // Counts changes made here, not people who were already followed on arrival: to
            // unfollow one of those at count 0 would give -1, so it is held at 0.
            FollowedUsersCount = Math.Max(FollowedUsersCount + (isFollowed ? 1 : -1), 0);
            // A reload may have removed the row before the answer comes; the count above changes
            // all the same.
            if (row.IsAlive() && row.UserInfo == user) row.SetActivated(isFollowed);
        });
    }

    private void DeleteItems()
    {
        foreach (var row in _content.GetAllBelow<UsernameListItemView>(includeInactive: true)) row.Remove();
    }

    private void Tell(bool isBusy, bool hasFailed) => (_spinner.IsActive, _failure.Node.IsActive) = (isBusy, hasFailed);
}

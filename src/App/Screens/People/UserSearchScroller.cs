using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Blocking;
using Moxaris.Screens;
using Moxaris.Social;
using Moxaris.Social.SocialUtils;

namespace Moxaris.SocialFeeds.Scroller;

/// <summary>People who were found, to open their profiles and to follow them.</summary>
public sealed class UserSearchScroller : Component
{
    [Authored] public Node _content = null!;

    private readonly List<UsernameListItemView> items = [];

    /// <summary>Whom the user followed or unfollowed since it was asked who is followed.</summary>
    private readonly HashSet<UsernameListItemView> changed = [];
    private FollowMarks marks = null!;
    private string ourUserId = "";
    private bool areRecommended;
    private int lastSetup;

    public IReadOnlyList<UsernameListItemView> Items => items;

    private static IFollowService? Follows => ServiceManager.TryGet<IFollowService>();

    public static UserSearchScroller Make(Area page, string name)
    {
        var list = page.Scroll(name, 0, new(0, 0, 0, StyleSheet.BottomInset));
        return list.Node.Parent!.Add<UserSearchScroller>(set => set._content = list.Node);
    }

    /// <summary>Shows all at once; who is followed comes after. A newer list ends this.</summary>
    /// <param name="areRecommended">Then neither the user nor whoever is blocked is among them. People who are searched for are found all the same.</param>
    public async Task Setup(IReadOnlyList<IndividualHits> hits, bool areRecommended)
    {
        var setup = ++lastSetup;
        ourUserId = await ServiceManager.Need<IAccountService>().GetUserId();
        if (setup != lastSetup) return;
        ClearItemList();
        (lastSetup, this.areRecommended) = (setup, areRecommended);
        foreach (var doc in hits.Select(hit => hit.Source?.Doc).OfType<Doc>().Where(doc => !areRecommended || doc.UserSub != ourUserId))
            Add(new(doc.UserPrefUsername, doc.UserSub), doc.FullName ?? "");
        await ShowFollowed();
    }

    /// <summary>As it is now. Whoever is blocked can't be followed.</summary>
    public async Task ShowFollowed()
    {
        var (setup, blocked) = (lastSetup, new BlockedPeople());
        changed.Clear();
        await Task.WhenAll(items.Where(item => item.UserInfo.UserId != ourUserId).Select(async item =>
        {
            var isBlocked = blocked.Include(item.UserInfo.UserId, item.UserInfo.Username);
            item.Node.IsActive = !(isBlocked && areRecommended);
            if (isBlocked)
            {
                item.SetActivated(null);
                return;
            }
            bool? isFollowed = null;
            await AskAgain.UntilDone(async () => (isFollowed = await Following.IsFollowingUser(item.UserInfo.UserId)) != null || setup != lastSetup,
                item.Lifetime);
            if (setup == lastSetup && !changed.Contains(item)) item.SetActivated(isFollowed);
        }).ToArray());
    }

    public void ClearItemList()
    {
        lastSetup++;
        foreach (var item in items.Where(item => item.IsAlive())) item.Remove();
        items.Clear();
    }

    protected override void OnCreated() => (marks = MoxarisSceneContext.Context.HomeFeed.Follows).Changed += ShowChanged;

    protected override void OnDestroyed()
    {
        marks.Changed -= ShowChanged;
        ClearItemList();
    }

    private void Add(UserInfo user, string ownName)
    {
        var item = UsernameListItemView.Make(new Area(_content, StyleSheet.Light), "Follow", "Unfollow");
        item.Initialize(user, Follows != null && user.UserId != ourUserId);
        item.ShowOwnName(ownName);
        item.OnUsernameClick += OpenProfile;
        item.OnActivateButtonClick += row => Following.Set(row.UserInfo, isFollowed: true);
        item.OnDeactivateButtonClick += row => Following.Set(row.UserInfo, isFollowed: false);
        items.Add(item);
    }

    private void OpenProfile(UserInfo user)
    {
        if (user != UserInfo.Empty) UserProfileTransitioner.GoToUserProfile(user.Username, user.UserId).Forget();
    }

    /// <summary>Also what was tapped on a profile: whoever comes back from it finds it here.</summary>
    private void ShowChanged(string userId, bool isFollowed)
    {
        foreach (var item in items.Where(item => item.IsAlive() && item.UserInfo.UserId == userId))
        {
            changed.Add(item);
            item.SetActivated(isFollowed);
        }
    }
}

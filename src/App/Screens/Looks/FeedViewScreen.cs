/*
 * Shows somebody else's post on a page of its own, either with its likes or with its ratings. Both
 * screens share what Fill builds and SinglePostScreen wires; they differ in the card template, and
 * FeedViewScreen adds the drawer of likes. FeedViewBehaviour drives either: on entering it takes
 * the post from CurrentFeed, hands it to the card and, through OnPostShown, to the screen, and
 * then fetches the person's name. Visit ties this work to one stay, so a name that comes too late
 * is dropped. OnPostLeavingScreen ends the subscription and empties the card.
 */
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Blocking;
using Moxaris.Developer;
using Moxaris.Social;
using Moxaris.Social.SocialUtils;
using Moxaris.SocialFeeds;
using Moxaris.Thrifting;
using Moxaris.UI.Themes;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>One look of somebody else by itself, on the card that it has in the feed.</summary>
public abstract class SinglePostScreen : TavrelScreen<FeedViewBehaviour>
{
    [Authored] public FeedView FeedView = null!;
    [Authored] public MoxarisButton _backButton = null!;
    [Authored] public OkCancelPopupWidget _feedReportedPopup = null!;
    [Authored] public ThriftingWidget ThriftingWidget = null!;
    [Authored] public LookDevButtons DevButtons = null!;

    protected abstract Template CardTemplate { get; }

    /// <summary>The post is shown.</summary>
    public virtual void OnPostShown(FeedElement post) { }

    /// <summary>
    /// Called from the static Build of either screen, so it creates nodes and sets fields; the
    /// wiring that needs Logic waits for OnScreenInitialized.
    /// </summary>
    protected static void Fill(SinglePostScreen screen, Node root)
    {
        (screen.ScreenOptions.IsNavBarVisible, screen.ScreenOptions.Theme) = (true, ThemeType.Dark);
        var page = new Area(root, StyleSheet.Dark);
        screen.FeedView = FeedView.Make(page, "Post");
        var top = page.Row("Top", 0, new(StyleSheet.Margin - 10, StyleSheet.Margin - 10, 0, 0));
        top.Rect.HangFromTop(StyleSheet.TopInset, StyleSheet.Touch);
        screen._backButton = top.IconButton("Back", "arrow_back");
        screen.DevButtons = LookDevButtons.Make(page, canLoad: false);
        screen.ThriftingWidget = ThriftingWidget.Make(page, "Thrifting");
        screen._feedReportedPopup = page.Question("Reported", "Thanks for telling us.", "You won't see this look again.", "OK", cancel: null);
    }

    protected override void OnScreenInitialized()
    {
        FeedView.Card.SetItemTemplate(CardTemplate);
        FeedView.Card.SetProfilePictureService(Logic.ProfilePictures);
        _backButton.onClick.Add(() => Logic.HandleBackButton().Forget());
        // The post is looked up at the press and not here, where none may be set yet. Without a
        // definition, empty text is copied.
        DevButtons.CopyButton.onClick.Add(() => ClipboardService.SetText(CurrentFeed.FeedElement?.FeedData?.Look.AvatarDefinition ?? ""));
    }
}

/// <summary>The look with its likes, and who gave them.</summary>
public sealed class FeedViewScreen : SinglePostScreen, IScreenLayout<FeedViewScreen>
{
    [Authored] public FeedLikesView LikesView = null!;
    [Authored] public MoxarisButton LikesButton = null!;

    protected override Template CardTemplate => FeedCardTemplates.Plain;

    public static void Build(FeedViewScreen screen, Node root)
    {
        Fill(screen, root);
        var page = new Area(root, StyleSheet.Dark);
        // Goes into the row of the back button, so Fill has to have run before.
        screen.LikesButton = new Area(screen._backButton.Node.Parent!, StyleSheet.Dark).Push().IconButton("Likes", "group");
        screen.LikesView = FeedLikesView.Make(page, "LikesList");
    }

    /// <summary>
    /// The drawer learns of the post while it is shut; the likes are fetched when it opens.
    /// </summary>
    public override void OnPostShown(FeedElement post) => LikesView.Show(post.Id);

    protected override void OnScreenInitialized()
    {
        base.OnScreenInitialized();
        LikesButton.onClick.Add(LikesView.Open);
        LikesButton.onClick.Add(() => Logic.ShowNavBar(false));
        // Dismissed comes as the drawer begins to go, so the bar returns along with the closing
        // and not after it.
        LikesView.Dismissed += () => Logic.ShowNavBar(true);
        LikesView.OnUsernameClick += user => UserProfileTransitioner.GoToUserProfile(user.Username, user.UserId).Forget();
    }
}

/// <summary>The look with its ratings.</summary>
public sealed class FeedViewScreenWithTags : SinglePostScreen, IScreenLayout<FeedViewScreenWithTags>
{
    protected override Template CardTemplate => FeedCardTemplates.WithTags;

    public static void Build(FeedViewScreenWithTags screen, Node root) => Fill(screen, root);
}

public sealed class FeedViewBehaviour(
    SinglePostScreen screen, IScreenService screens, ImageLoader images, IConsumerGQLService profiles)
    : BehaviourBase(screen)
{
    private readonly PostActions actions = ServiceManager.Make<PostActions>();
    /// <summary>
    /// Set through Place, which has to happen before entering. Null means that no pieces were open,
    /// and the widget then stays shut.
    /// </summary>
    private ThriftingWidget.Offer? piecesBefore;

    public ProfilePictureThumbService ProfilePictures { get; } = new(images);

    public override void OnScreenReady() => actions.Connect(screen.FeedView.Card, screen._feedReportedPopup.ShowAndWaitInputAsync);

    /// <summary>The post.</summary>
    public override object? Subject
    {
        // When there is bare feed data and no element, one is made and stored, so later reads give
        // the same object. With neither it is null, and OnPreEnteringScreen shows nothing.
        get => CurrentFeed.FeedElement ??= CurrentFeed.FeedData is { } data ? new(data) : null;
        set => CurrentFeed.SetFeedElement((FeedElement?)value);
    }

    /// <summary>The pieces of the look that were open.</summary>
    public override object? Place
    {
        get => screen.ThriftingWidget.Offered;
        set => piecesBefore = (ThriftingWidget.Offer?)value;
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        if (Subject is not FeedElement post) return;
        // Asked before anything is subscribed or shown, so a blocked person's look doesn't appear
        // on the way back.
        if (new BlockedPeople().Include(post.UserId, post.Username))
        {
            // The way back from somebody who was just blocked leads past their look.
            screens.LeaveBy(() => screens.GoBack(TransitionType.None), Visit).Forget();
            return;
        }
        MoxarisSceneContext.Context.HomeFeed.Follows.Forget();
        EventBusSingleton.EventBus.Subscribe<FeedElement>(EventTypes.ThriftingCTAClick, OnThriftingCTAClick);
        screen.FeedView.SetData(post, Visit);
        screen.OnPostShown(post);
        ShowName(post).Forget();
        if (piecesBefore != null) screen.ThriftingWidget.Open(piecesBefore.Pieces, piecesBefore.TriedOn);
    }

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        // Otherwise the handler would stay on the bus and open pieces here for clicks made
        // elsewhere.
        EventBusSingleton.EventBus.Unsubscribe<FeedElement>(EventTypes.ThriftingCTAClick, OnThriftingCTAClick);
        screen.ThriftingWidget.HideImmediate();
        screen.FeedView.Clear();
    }

    /// <summary>It would lie over a drawer.</summary>
    public void ShowNavBar(bool isShown)
    {
        // Once people leave, the next screen decides.
        if (Visit.IsCancellationRequested || MoxarisSceneContext.Context.NavBarController is not { } bar) return;
        if (isShown) bar.ShowNavBar(screen, forceToDisplay: false);
        else bar.HideNavBar();
    }

    public Task HandleBackButton() => screens.GoBack(TransitionType.SlideRight);

    private async Task ShowName(FeedElement post)
    {
        // Taken before the wait, because Visit may belong to a later stay afterwards.
        var visit = Visit;
        var person = await profiles.GetUserProfile(post.Username, post.UserId);
        // Trim covers a missing name: "Ana" without a last name gives "Ana " and is shown as
        // "Ana". SetUser compares the username once more with the post on the card.
        if (person != null && !visit.IsCancellationRequested) screen.FeedView.SetUser(post.Username, $"{person.firstName} {person.lastName}".Trim());
    }

    private void OnThriftingCTAClick(FeedElement post) => screen.ThriftingWidget.Open(post.ThriftableWearables);
}

/*
 * Shows one of the user's own looks live on the stage, with buttons to copy, share and delete it.
 * OwnLookScreen builds and wires what its two screens share; one adds a like button, the other the
 * user's name and the ratings. SelectedFeedLookBehavior takes the post on entering and puts the
 * cover up, loads the avatar once the screen is in, and calls ShowPost on the screen. Work that
 * waits keeps the Visit it began with and checks it before touching the screen. SingleRealtimeLook
 * holds the feed data and the live avatar, which is turned off on leaving.
 */
using System.Numerics;
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Components.Social.Model;
using Moxaris.Developer;
using Moxaris.Engine.Text;
using Moxaris.Looks;
using Moxaris.Social;
using Moxaris.Social.SocialUtils;
using Moxaris.SocialFeeds;
using Moxaris.Stage;
using Moxaris.UI.Bars;
using Moxaris.UI.Themes;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>One of the user's own looks, alive on the stage. It can be made into a new one, shared, and deleted.</summary>
public abstract class OwnLookScreen : TavrelScreen<SelectedFeedLookBehavior>
{
    [Authored] public SelectedFeedLookView SelectedFeedLookView = null!;
    [Authored] public LookCover Cover = null!;
    /// <summary>
    /// Lies over the middle of the page while something loads or is being deleted.
    /// </summary>
    [Authored] public Node LoadingBlocker = null!;
    [Authored] public RectTransform MoxariInteractionRect = null!;
    [Authored] public StandIn Failure = null!;
    [Authored] public FilePopups Files = null!;
    [Authored] public LookDevButtons DevButtons = null!;

    public void ShowLoading(bool isLoading) => LoadingBlocker.IsActive = isLoading;

    public void ShowFailure(bool hasFailed) => Failure.Node.IsActive = hasFailed;

    /// <summary>What others think of the post.</summary>
    public abstract void ShowPost(FeedElement post);

    /// <param name="below">Adds what belongs above the buttons.</param>
    protected static void Fill(OwnLookScreen screen, Node root, Action<Area> below)
    {
        (screen.ScreenOptions.IsNavBarVisible, screen.ScreenOptions.Theme) = (true, ThemeType.Dark);
        var look = new Area(root, StyleSheet.Dark);
        screen.Cover = LookCover.Make(look);
        look.ShadeEdges();
        var page = Area.Overlay(root, StyleSheet.Dark, StyleSheet.Gap);
        var back = page.BackButton("Back");
        var view = page.Column("AvatarView", alignment: ChildAlignment.MiddleCenter).Stretched();
        screen.MoxariInteractionRect = view.Rect;
        // The picture fills the same rect that the cameras later get as their viewport, so it
        // stands where the avatar will.
        screen.Cover.AddPicture(view);
        screen.Failure = view.Failure("This look could not be loaded.");
        // Has to run before the buttons are made: it places its content above them, and the search
        // for the like button further down finds what it added.
        below(page);
        var buttons = page.Row("Buttons", StyleSheet.GroupGap, alignment: ChildAlignment.MiddleCenter).Sized(-1, StyleSheet.Touch);
        var (copy, share, delete) =
            (buttons.IconButton("Copy", "content_copy"), buttons.IconButton("Share", "share"), buttons.IconButton("Delete", "delete"));
        screen.SelectedFeedLookView = buttons.Node.Add<SelectedFeedLookView>(view =>
        {
            view.BackButton = back;
            view.CopyButton = copy;
            view.ShareButton = share;
            view.DeleteButton = delete;
            // Stays null on the screen with ratings, whose content has no such button;
            // SelectedFeedLookView then skips the calls for likes.
            view.LikeButton = page.Node.GetBelow<LikeButton>(includeInactive: true);
        });
        page.Gap(BarTemplates.NavBarSpace - StyleSheet.BottomInset);
        // White reads on the colours of any scene.
        var blocker = new Area(root, StyleSheet.Dark with { AccentText = StyleSheet.Dark.Text }).Free("Loading");
        // Leaves the strip with the back button and the space of the navigation bar free, so
        // people can still leave during a long load.
        blocker.Rect.Fill(0, StyleSheet.TopInset + StyleSheet.Touch, 0, BarTemplates.NavBarSpace);
        blocker.Node.Add<Image>(set => set.Color = Color.Clear);
        // Beside the way back, where it doesn't lie on the look's picture.
        var spinner = blocker.Spinner("Spinner").Rect;
        (spinner.AnchorMin, spinner.AnchorMax) = (Vector2.One, Vector2.One);
        // Counted from the upper right corner of the blocker, which begins one Touch below the top
        // inset. Half a Touch upwards is therefore the middle of the back button's row.
        spinner.AnchoredPosition = new(-StyleSheet.Margin - StyleSheet.IconSize / 2, StyleSheet.Touch / 2);
        screen.LoadingBlocker = blocker.Node;
        screen.DevButtons = LookDevButtons.Make(new(root, StyleSheet.Dark), canLoad: false);
        screen.Files = FilePopups.Make(new(root, StyleSheet.Dark), "Files");
    }

    protected override void OnScreenInitialized()
    {
        ShowFailure(false);
        SelectedFeedLookView.BackButton.onClick.Add(() => Logic.Back().Forget());
        // The way on from a failure is the same load again; LoadAvatar hides the message itself.
        Failure.WayOn.onClick.Add(() => Logic.LoadAvatar().Forget());
        SelectedFeedLookView.CopyButton.onClick.Add(() => Logic.Copy().Forget());
        SelectedFeedLookView.ShareButton.onClick.Add(() => Logic.Share().Forget());
        SelectedFeedLookView.DeleteButton.onClick.Add(Logic.AskToDelete);
        DevButtons.CopyButton.onClick.Add(() => SingleRealtimeLook.CopyAvatarDefinitionToClipboard().Forget());
    }
}

/// <summary>The own look with how many liked it.</summary>
public sealed class SelectedFeedLookScreen : OwnLookScreen, IScreenLayout<SelectedFeedLookScreen>
{
    public static void Build(SelectedFeedLookScreen screen, Node root) => Fill(screen, root, below => below.LikeButton("Like"));

    /// <summary>
    /// Runs at each load and again after a like is toggled, so it has to set both the count and the
    /// state.
    /// </summary>
    public override void ShowPost(FeedElement post)
    {
        SelectedFeedLookView.SetLikesCount(post.LikesCount);
        SelectedFeedLookView.SetLikedState(post.IsLiked);
    }

    protected override void OnScreenInitialized()
    {
        base.OnScreenInitialized();
        // Not null here, because Build adds a like button to this screen.
        SelectedFeedLookView.LikeButton!.onClick.Add(() => Logic.ToggleLike());
    }
}

/// <summary>The own look with how others rated it.</summary>
public sealed class SelectedFeedLookWithTagsScreen : OwnLookScreen, IScreenLayout<SelectedFeedLookWithTagsScreen>
{
    /// <summary>
    /// Half of it is the corner radius, so the square of 40 with corners of 20 becomes a circle.
    /// </summary>
    private const float PictureSize = 40;

    [Authored] public FeedTagsView TagsView = null!;
    [Authored] public Image _profileIcon = null!;
    [Authored] public Sprite _defaultProfileIcon = null!;
    [Authored] public Text _usernameText = null!;

    /// <summary>
    /// The picture that this screen holds and has to give back; empty while the default icon is
    /// shown.
    /// </summary>
    private Ref<Sprite> iconRef;

    public static void Build(SelectedFeedLookWithTagsScreen screen, Node root) => Fill(screen, root, below =>
    {
        var person = below.Row("Person").Sized(-1, StyleSheet.Touch);
        screen._defaultProfileIcon = Icon.ToSprite("account_circle-fill");
        screen._profileIcon = person.Free("Face", PictureSize, PictureSize).Node
            .Add<Image>(set => (set.Sprite, set.CornerRadius, set.IsHitTarget) = (screen._defaultProfileIcon, PictureSize / 2, false));
        screen._usernameText = person.Label("Name", "", StyleSheet.Strong);
        screen.TagsView = FeedTagsView.Make(below, "Tags");
        // Nobody rates a look of their own.
        screen.TagsView.Node.Add<CanvasGroup>(set => set.BlocksHits = false);
    });

    public override void ShowPost(FeedElement post)
    {
        ShowTags(post).Forget();
        ShowPerson().Forget();
    }

    /// <summary>Whoever holds a picture keeps the next one from being fetched.</summary>
    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        base.OnPostLeavingScreen(toScreen);
        ForgetPicture();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ForgetPicture();
    }

    /// <summary>
    /// Called on leaving and again on destruction. The default makes the second call find nothing
    /// of the first picture.
    /// </summary>
    private void ForgetPicture()
    {
        iconRef.Dispose();
        iconRef = default;
    }

    private async Task ShowPerson()
    {
        var (account, visit) = (ServiceManager.Need<IAccountService>(), Logic.Visit);
        // Until the answer comes, the picture still held is shown, or else the default icon.
        _profileIcon.Sprite = iconRef.Item ?? _defaultProfileIcon;
        _usernameText.Content = "@" + await account.GetUsername();
        var picture = await ServiceManager.Need<ImageLoader>().LoadWhenAnsweredAsync(await account.GetMyProfileIconURL(), visit);
        // ForgetPicture may have run during the wait, so a picture kept now would be held after
        // leaving. It is given back at once.
        if (visit.IsCancellationRequested)
        {
            picture.Dispose();
            return;
        }
        _profileIcon.Sprite = picture.Item ?? _defaultProfileIcon;
        // The icon already has the new sprite, so the old reference can go without taking away a
        // picture on show.
        iconRef.Dispose();
        iconRef = picture;
    }

    private async Task ShowTags(FeedElement post)
    {
        // Without a catalogue no ratings are filled in, while the person is still shown.
        if (MoxarisSceneContext.Context.HomeFeed.Tags is not { } catalogue) return;
        var visit = Logic.Visit;
        var known = await catalogue.Load();
        if (!visit.IsCancellationRequested) TagsView.SetTagsFromFeed(post, known);
    }
}

/// <summary>
/// Serves both kinds of own-look screen and knows them as OwnLookScreen, so whatever depends on
/// likes or ratings goes through ShowPost.
/// </summary>
public sealed class SelectedFeedLookBehavior(
    OwnLookScreen screen, IScreenService screens, MoxarisAppStateManager states,
    VirtualCameraController<MoxarisVirtualCameraCatalog> cameras, ILooksService looks, IPopupSystem popups) : BehaviourBase(screen)
{
    /// <summary>The ids of the posts whose deletion waits for its answer.</summary>
    private readonly HashSet<string?> deleting = [];

    /// <summary>Those of posts that were deleted.</summary>
    private readonly HashSet<string?> deleted = [];
    /// <summary>
    /// Made anew from the feed data at each entering and kept for the stay. Null when there is
    /// none, and loading, liking, sharing and deleting then do nothing.
    /// </summary>
    private FeedElement? post;
    /// <summary>
    /// True from the press until the share screen is reached or the attempt ends. It stops a second
    /// share and the question about deletion.
    /// </summary>
    private bool isSharing;

    /// <summary>The post.</summary>
    public override object? Subject
    {
        get => SingleRealtimeLook.GetFeedData();
        set => SingleRealtimeLook.SetFeedData((FeedData?)value);
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        // Its buttons can be pressed while it still comes in.
        post = SingleRealtimeLook.GetFeedData() is { } data ? new(data) : null;
        screen.ShowLoading(true);
        // Not awaited: picture and avatar load side by side, and the cover drops its picture if
        // the avatar is there first.
        screen.Cover.Show(post?.FeedData?.Look.ThumbnailUrl, Visit).Forget();
    }

    /// <summary>Whoever was led away while it was deleted comes back to what was before it.</summary>
    public override void OnPostEnteringScreen(Screen? fromScreen) => (deleted.Contains(post?.Id) ? screens.LeaveBy(Back, Visit) : LoadAvatar()).Forget();

    public override void OnPreLeavingScreen(Screen? toScreen)
    {
        // The cameras would otherwise keep the viewport of a rect on a screen that is going.
        cameras.SetViewportInAnimatedCameras(null);
        // Also one that is still on its way.
        SingleRealtimeLook.IsEnabled(false);
        if (SingleRealtimeLook.IsValid()) SingleRealtimeLook.SetToDefaultAnimation();
    }

    /// <summary>
    /// Runs after entering and again from the failure message. The avatar's outcome goes into
    /// isShown, so success and failure share the clean-up below, and what needs a live avatar
    /// follows behind the check.
    /// </summary>
    public async Task LoadAvatar()
    {
        if (post is not { FeedData: { } data }) return;
        var visit = Visit;
        screen.ShowLoading(true);
        screen.ShowFailure(false);
        screen.ShowPost(post);
        var isShown = false;
        try
        {
            // A cancellation isn't caught below and ends the method here, without a failure
            // message. Other exceptions are logged and leave isShown false.
            await SingleRealtimeLook.CreateAndEnable(data.Look);
            isShown = true;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            CrashReporter.LogHandledException(exception);
        }
        // After leaving, the blocker and the cover may already serve another stay, so they aren't
        // touched.
        if (visit.IsCancellationRequested) return;
        screen.ShowLoading(false);
        screen.ShowFailure(!isShown);
        // Also after a failure, so the message doesn't stand on the look's picture.
        screen.Cover.Hide();
        if (!isShown) return;
        SingleRealtimeLook.RealtimeLookView!.TellWhatIsMissing();
        cameras.SetViewportInAnimatedCameras(screen.MoxariInteractionRect);
        screen.Files.ShowFileStatePopup(screen);
        // The focus is set for an avatar in its default animation; otherwise the cameras keep the
        // viewport and nothing more is done.
        if (!SingleRealtimeLook.IsDefaultAnimationApplied()) return;
        cameras.UpdateViewportInFocusCameras(screen.MoxariInteractionRect);
        SingleRealtimeLook.FocusOnAvatar(cameras);
    }

    public void ToggleLike()
    {
        if (post is { } shown) Liking.Toggle(shown, () =>
        {
            // The answer may come when another post is on the screen, whose count must not be
            // overwritten.
            if (post == shown) screen.ShowPost(shown);
        });
    }

    public Task Copy()
    {
        AnalyticsReporter.LogEvent(AnalyticEvents.DuplicateLookEvent);
        // Pressed twice, it would be there for the next new look, too.
        return screens.TransitionTo<NewLookScreen>(prepare: _ => states.SetState(StateNames.CopyFeed, true));
    }

    public async Task Share()
    {
        if (post?.FeedData is not { } data || isSharing) return;
        isSharing = true;
        var visit = Visit;
        try
        {
            // The share screen is opened after the definition is set, so the order matters. If
            // people leave during this wait, they aren't pulled there.
            await SingleRealtimeLook.SetDefinition(data.Look);
            if (visit.IsCancellationRequested) return;
            AnalyticsReporter.LogEvent(AnalyticEvents.SelectShareMoxari);
            await screens.TransitionTo(ScreenName.ShareMoxariScreen, TransitionType.SlideUp, TransitionType.Fade, ScreenLayer.PopUpScreen);
        }
        finally
        {
            // In finally, because a failure or an early return would otherwise leave sharing and
            // deleting blocked for good.
            isSharing = false;
        }
    }

    public void AskToDelete()
    {
        // The question would stand over the next screen.
        if (isSharing || screens.IsInTransition) return;
        // The one action belongs to "Yes"; "Cancel" has none and just closes. Visit is handed over
        // so that the question is bound to this stay.
        popups.Show(
            new PopupConfig(PopupLayout.DualButton, "Are you sure?", "Your look will be deleted", null, ["Yes", "Cancel"], HasCloseButton: true),
            [() => Delete().Forget()], Visit);
    }

    public Task Back() => screens.GoBack(TransitionType.None, TransitionType.Fade);

    /// <summary>
    /// Deletes the look and then clears its traces: visited state, home feed, video and listeners.
    /// The post is held in shown, because the field may change during the wait.
    /// </summary>
    private async Task Delete()
    {
        if (post is not { FeedData.Look.Id: { } lookId } shown) return;
        screen.ShowLoading(true);
        // Add gives false when this post is already being deleted. Whoever came back and asks
        // again gets the blocker, and the first request goes on alone.
        if (!deleting.Add(shown.Id)) return;
        // Its post goes with it.
        var isDone = await PassingNotice.UnlessDone("Your look is still there. Please try again.", () => looks.DeleteLookAsync(lookId));
        deleting.Remove(shown.Id);
        if (!isDone)
        {
            CrashReporter.LogError("Failed to delete look " + lookId);
            // The blocker is lifted if the same post is still here; for another one it belongs to
            // that one's loading.
            if (post?.Id == shown.Id) screen.ShowLoading(false);
            return;
        }
        // Remembered for people who went elsewhere during the wait: when they return to this post,
        // OnPostEnteringScreen leads them back instead of loading it.
        deleted.Add(shown.Id);
        AnalyticsReporter.LogEvent(AnalyticEvents.DeleteLookEvent);
        // The feed still has it.
        states.RemoveState(StateNames.SocialFeedsVisited);
        MoxarisSceneContext.Context.HomeFeed.Withdraw(held => held.Id == shown.Id);
        VideoHandler.DeleteVideoInLibrary(lookId);
        EventBusSingleton.EventBus.Fire(EventTypes.OwnPostDeleted, shown.Id);
        // If "p1" was deleted while "p2" is on the screen by now, the ids differ and the screen
        // stays.
        if (post?.Id == shown.Id) await screens.LeaveBy(Back, Visit);
    }
}

/*
 * Shows the user's own profile, or in its place the avatar editor as long as onboarding isn't
 * complete. MyProfileBehaviour decides between them on entering: Edit opens and starts the editor,
 * while Load makes a ProfileVisit that fills the page. That visit is kept in shown, which links,
 * picture changes and deletions look at, and it is disposed on leaving or before another takes its
 * place. Much here waits for answers, so the Visit token is taken before the wait and checked
 * after it. The onboarding state is shared with other screens and is written on leaving and when a
 * place is restored.
 */
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Components.Social.Model;
using Moxaris.Looks;
using Moxaris.Service.DeepLink;
using Moxaris.Social;
using Moxaris.Social.SocialUtils;
using Moxaris.UI.Bars;
using Moxaris.UI.Screens;
using Moxaris.UI.Widgets;
using static Moxaris.Api.Graph.ConsumerTypes;

namespace Moxaris.Screens;

/// <summary>The user's own place: their words, their looks and their designs. Whoever is new shapes their avatar here first.</summary>
public sealed class MyProfileScreen : TavrelScreen<MyProfileBehaviour>, IScreenLayout<MyProfileScreen>
{
    private const string FeedIdParam = "feedid";

    [Authored] public ProfilePage Page = null!;
    [Authored] public MoxarisButton EditProfileButton = null!;
    [Authored] public TheamedButtonWithRedDot NotificationsButton = null!;
    [Authored] public Node InputBlocker = null!;

    /// <summary>Null for all whose onboarding was over before they came here.</summary>
    public OwnAvatarEditor? Editor { get; private set; }

    /// <summary>Until the first avatar has come.</summary>
    public MoxarisButton? LeaveButton { get; private set; }

    public static void Build(MyProfileScreen screen, Node root)
    {
        screen.ScreenOptions.IsNavBarVisible = true;
        var colors = StyleSheet.Light;
        var page = new Area(root, colors).Free("Profile");
        page.Rect.Fill();
        screen.Page = ProfilePage.Make(page.Node,
            top => screen.NotificationsButton = top.ActivityButton("Notifications"),
            below => screen.EditProfileButton = below.TextButton("EditProfile", "Edit profile"),
            isOwn: true);
        // A clear box over the full area, added after the page; its being active is what
        // BlockScreenInput and UnblockScreenInput switch.
        var blocker = new Area(root, colors).Box("InputBlocker", Color.Clear);
        blocker.Rect.Fill();
        screen.InputBlocker = blocker.Node;
    }

    public void BlockScreenInput() => InputBlocker.IsActive = true;

    public void UnblockScreenInput() => InputBlocker.IsActive = false;

    /// <summary>
    /// False when the link names no post or the post couldn't be opened.
    /// </summary>
    public override async Task<bool> OnProcessDeepLink(IReadOnlyDictionary<string, string> deepLinkParams) =>
        deepLinkParams.TryGetValue(FeedIdParam, out var feedId) && await Logic.OpenPost(feedId);

    /// <summary>The editor in place of the profile.</summary>
    public OwnAvatarEditor OpenEditor()
    {
        // Built on the first call and used again later, so that Finished and the leave button are
        // hooked up once.
        if (Editor == null)
        {
            var place = new Area(Node, StyleSheet.Light).Free("FirstAvatar");
            place.Rect.Fill();
            Editor = OwnAvatarEditor.Make(place.Node, StyleSheet.TopInset + StyleSheet.Touch, BarTemplates.NavBarSpace + StyleSheet.Gap);
            Editor.Finished += Logic.OnEditorClosed;
            LeaveButton = place.WayOut();
            LeaveButton.onClick.Add(() => Logic.OnLeaveClick());
        }
        // Edit hides this button when the avatar has come, so it has to be shown again for an
        // editor that is used once more.
        LeaveButton!.Node.IsActive = true;
        Show(isEditing: true);
        return Editor;
    }

    /// <summary>
    /// The page and the navigation bar are visible together, and the editor takes turns with them.
    /// Where no editor was ever opened, there is none to hide.
    /// </summary>
    public void Show(bool isEditing)
    {
        // Whoever comes out of the editor goes on to the feed at once.
        Page.Node.IsActive = ScreenOptions.IsNavBarVisible = !isEditing;
        Editor?.Node.IsActive = isEditing;
    }

    protected override void OnScreenInitialized()
    {
        UnblockScreenInput();
        NotificationsButton.onClick.Add(() => Logic.OnNotificationsButtonClick());
        EditProfileButton.onClick.Add(() => Logic.OnEditProfileClick());
        Page.PictureButton.Add<Button>().Clicked.Add(() => Logic.OnPictureClick());
        Page.InstagramButton.onClick.Add(() => Logic.OnInstagramClicked());
        Page.Failure.WayOn.onClick.Add(() => Logic.Reload());
        Page.TagClicked += type => Logic.OnTagClicked(type);
        Page.OutfitsZeroState.WayOn.onClick.Add(() => Logic.OnNewLookClick());
        Page.DesignsZeroState.WayOn.onClick.Add(() => Logic.OnNewDesignClick());
        Page.Looks.ItemClicked += (post, _) => Logic.Open(post).Forget();
    }
}

public sealed class MyProfileBehaviour(MyProfileScreen screen, IScreenService screens,
    AccountService account, MoxarisAppStateManager states, ISocialUserService activity)
    : BehaviourBase(screen)
{
    /// <summary>
    /// The visit that fills the page. Null while the user's name and id are awaited, while a new
    /// user has the editor, and after leaving; OpenPost waits for it to be set.
    /// </summary>
    private ProfileVisit? shown;

    private bool IsNew => states.GetState<OnboardState>(StateNames.MoxarisOnboarding) != OnboardState.Complete;

    /// <summary>Whoever was led away from their first avatar comes back to it.</summary>
    public override object? Place
    {
        // The type of the value tells the setter which of the two cases it has: an OnboardState
        // stands for the editor, anything else is a place on the page.
        get => IsNew ? OnboardState.AvatarEditor : screen.Page.Place;
        set
        {
            // Leaving may have stored Complete. Putting the unfinished state back makes IsNew true
            // again, so OnPreEnteringScreen opens the editor and not the profile.
            if (value is OnboardState unfinished) states.SetPermanentState(StateNames.MoxarisOnboarding, unfinished);
            else screen.Page.Place = value;
        }
    }

    public override void OnScreenReady()
    {
        // These last as long as the screen and not just for a visit, so changes that are saved or
        // deleted on other screens arrive here, too. Each needs its counterpart below with the
        // same method, or it would go on calling into a screen that is gone.
        var events = EventBusSingleton.EventBus;
        events.Subscribe<string?>(EventTypes.OwnPostDeleted, OnPostDeleted);
        events.Subscribe<UserProfile>(EventTypes.OwnProfileSaved, screen.Page.ShowOwn);
        events.Subscribe(EventTypes.OwnPictureSaved, OnPictureSaved);
        screen.Lifetime.Register(() =>
        {
            events.Unsubscribe<string?>(EventTypes.OwnPostDeleted, OnPostDeleted);
            events.Unsubscribe<UserProfile>(EventTypes.OwnProfileSaved, screen.Page.ShowOwn);
            events.Unsubscribe(EventTypes.OwnPictureSaved, OnPictureSaved);
        });
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        AnalyticsReporter.LogEvent(AnalyticEvents.OnViewMyProfile);
        screen.UnblockScreenInput();
        AnalyticsReporter.LogEvent(AnalyticEvents.UserSelectsAvatarEditor);
        // With the flag on the button is hidden, and ShowFreshActivity, which looks at that,
        // doesn't ask for messages either.
        screen.NotificationsButton.Node.IsActive = !FeatureManager.IsOn(TavrelFeatureFlags.SocialM1Improvements);
        screen.EditProfileButton.Node.IsActive = !FeatureManager.IsOn(TavrelFeatureFlags.LookRating);
        // The first avatar has the whole screen.
        screen.ScreenOptions.IsMoxarisTopHudVisible = !IsNew;
        // The option above has to be set by now, as the screen is handed over with it.
        MoxarisSceneContext.Context.MoxarisTopHudController?.ShowTopHud(screen);
        if (IsNew)
        {
            // No profile is loaded for a new user, so shown stays null during this visit.
            Edit().Forget();
            return;
        }
        screen.Show(isEditing: false);
        Reload();
        ShowFreshActivity().Forget();
    }

    public override void OnPreLeavingScreen(Screen? toScreen) => screen.Page.FittingRoom.Leave();

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        EndShown();
        screen.Editor?.Leave();
        // The feed sees by itself who comes from here for the first time. Others were led away, and keep what they picked.
        if (IsNew && toScreen != null && toScreen.ScreenId != ScreenName.SocialFeedsScreen)
            states.SetPermanentState(StateNames.MoxarisOnboarding, OnboardState.Complete);
    }

    /// <summary>
    /// Without an editor there is nothing to ask about, and leaving is allowed.
    /// </summary>
    protected internal override Task<bool> MayLeave(bool appEnds) => screen.Editor?.MayLeave(appEnds) ?? Task.FromResult(true);

    public void Reload() => Load().Forget();

    /// <summary>Opens the post that a link names.</summary>
    public async Task<bool> OpenPost(string feedId)
    {
        if (IsNew) return false;
        // Taken before the wait, so that it stands for the visit in which the link came and not
        // for a later one.
        var visit = Visit;
        // A link can come before Load has made its visit to the profile. Leaving ends the wait as
        // well, and then shown may be null, which the next line turns into false.
        await Waits.Until(() => shown != null || visit.IsCancellationRequested, screen.Lifetime);
        if (shown is not { } looked) return false;
        if (await looked.FindPost(feedId) is { } post) return await screens.LeaveBy(() => Open(post), visit);
        // Whoever left didn't wait for it.
        if (looked == shown) CrashReporter.LogError("Can't process feed " + feedId);
        return false;
    }

    /// <summary>
    /// Input is blocked from the tap until the transition is over, and the finally lifts that even
    /// if the transition throws. Otherwise the user would come back to a page that doesn't react.
    /// </summary>
    public async Task<bool> Open(FeedData post)
    {
        var isRated = FeatureManager.IsOn(TavrelFeatureFlags.LookRating);
        screen.BlockScreenInput();
        try
        {
            await (isRated
                ? screens.TransitionTo<SelectedFeedLookWithTagsScreen>(TransitionType.None, Choose, TransitionType.Fade)
                : screens.TransitionTo<SelectedFeedLookScreen>(TransitionType.None, Choose, TransitionType.Fade));
        }
        finally
        {
            screen.UnblockScreenInput();
        }
        return true;

        // The post is handed over through SingleRealtimeLook and not to the screen itself, so the
        // same step serves both kinds of screen.
        void Choose(Screen next) => SingleRealtimeLook.SetFeedData(post);
    }

    public void OnNotificationsButtonClick() => screens.TransitionTo<ActivityScreen>(TransitionType.SlideLeft).Forget();

    public void OnEditProfileClick() => screens.TransitionTo<AccountScreen>(TransitionType.SlideLeft).Forget();

    public void OnPictureClick() => screens.TransitionTo<OutfitScreen>().Forget();

    public void OnInstagramClicked() => ApplicationUrlHandler.OpenInstagramProfile(screen.Page.InstagramUser);

    public void OnTagClicked(string tagType) => TagRankings.Open(tagType).Forget();

    public void OnNewLookClick() => screens.TransitionTo<NewLookScreen>().Forget();

    public void OnNewDesignClick() => screens.TransitionTo<CustomTemplateSelectionScreen>().Forget();

    /// <summary>There is no avatar to be proud of yet.</summary>
    public void OnLeaveClick() => screens.TransitionTo<SocialFeedsScreen>().Forget();

    /// <summary>Whoever has shaped their avatar sees it alive, and then what others make. A link that waited comes first.</summary>
    public void OnEditorClosed() => screens.TransitionTo<SocialFeedsScreen>(prepare: feed => feed.IsFirstVisit = !LinkVisits.AreWaiting).Forget();

    // People may be back before the answer.
    private void OnPostDeleted(string? id)
    {
        // The look leaves the grid at once, whether or not a visit is shown. The reload then
        // brings the rest up to date; without a visit it can be left out, since entering the
        // profile loads it anyway.
        screen.Page.Looks.Remove(id);
        if (shown != null) Reload();
    }

    /// <summary>
    /// With nothing shown this does nothing, as the next Load makes a new visit.
    /// </summary>
    private void OnPictureSaved() => shown?.ShowPicture().Forget();

    private async Task Edit()
    {
        var (editor, visit) = (screen.OpenEditor(), Visit);
        // The person comes a frame later than the editor.
        await Waits.NextFrame(visit);
        // The button to leave stays until this is over, so a new user can get away while the
        // avatar is still loading. Editing starts only after it.
        await editor.Enter(visit);
        screen.LeaveButton!.Node.IsActive = false;
        editor.Edit(isFirst: true);
    }

    private async Task ShowFreshActivity()
    {
        // The button is checked first, which spares the request when it is hidden. It may be gone
        // by the time of the answer, hence the second look at it.
        if (screen.NotificationsButton.Node.IsActive && await activity.HasFreshMessage(IActivityData.ActivityItemType.None))
            screen.NotificationsButton.OrNull()?.ShowRedDot();
    }

    private async Task Load()
    {
        // Ended before the waits below, so that the old visit doesn't go on filling the page and
        // OpenPost waits for the new one.
        EndShown();
        // Whoever was signed in before.
        if (!account.IsSelf(screen.Page.Person?.UserId)) screen.Page.Clear();
        var visit = Visit;
        var user = new UserInfo(await account.GetUsername(), await account.GetUserId());
        // Whoever left during the two waits must not get a visit that nobody would end.
        if (visit.IsCancellationRequested) return;
        // Needed a second time: if Reload runs twice in a row, both calls pass the first EndShown
        // and wait. The one that comes back first sets shown, and the other has to dispose that
        // before it puts its own there.
        EndShown();
        screen.Page.Show(user);
        // Set before its Load is awaited, so that EndShown can dispose it while it is loading and
        // OpenPost can already search it.
        shown = ServiceManager.Make<ProfileVisit>(screen.Page, user, true);
        await shown.Load();
    }

    /// <summary>
    /// May be called with nothing shown, as on leaving the editor or twice within Load.
    /// </summary>
    private void EndShown()
    {
        shown?.Dispose();
        shown = null;
    }
}

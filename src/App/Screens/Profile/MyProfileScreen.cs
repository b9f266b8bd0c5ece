using Moxaris.Accounts;
using Moxaris.Components.Social.Model;
using Moxaris.Engine.Text;
using Moxaris.Social;
using Moxaris.Social.SocialUtils;
using Moxaris.UI.Bars;
using Moxaris.UI.Screens;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>The user's own place: their words, their looks and their designs. Whoever is new meets their avatar here first.</summary>
public sealed class MyProfileScreen : TavrelScreen<MyProfileBehaviour>, IScreenLayout<MyProfileScreen>
{
    private const string FeedIdParam = "feedid";

    /// <summary>What lies above and below the avatar of somebody new.</summary>
    private const float ViewTop = 150, ViewBottom = BarTemplates.NavBarSpace + 90;

    [Authored] public ProfilePage Page = null!;
    [Authored] public MoxarisButton SettingsButton = null!, NotificationsButton = null!, EditProfileButton = null!;
    [Authored] public Node InputBlocker = null!;
    [Authored] public Node Welcome = null!;
    [Authored] public Text WelcomeName = null!;
    [Authored] public OwnAvatarView Avatar = null!;
    [Authored] public OutlineButton StartButton = null!;

    public static void Build(MyProfileScreen screen, Node root)
    {
        screen.ScreenOptions.IsNavBarVisible = true;
        var colors = StyleSheet.Light;
        var page = new Area(root, colors).Free("Profile");
        page.Rect.Fill();
        screen.Page = ProfilePage.Make(page.Node, top =>
        {
            screen.NotificationsButton = top.IconButton("Notifications", "notifications");
            top.Push();
            screen.SettingsButton = top.IconButton("Settings", "settings");
        }, below => screen.EditProfileButton = below.TextButton("EditProfile", "Edit profile"),
            "You haven't shown a look yet.", "You haven't designed anything yet.");
        var blocker = new Area(root, colors).Box("InputBlocker", Color.Clear);
        blocker.Rect.Fill();
        screen.InputBlocker = blocker.Node;

        var welcome = new Area(root, colors).Free("Welcome");
        welcome.Rect.Fill();
        screen.Avatar = OwnAvatarView.Make(welcome.Node, ViewTop, ViewBottom);
        var words = Area.Overlay(welcome.Node, colors, StyleSheet.Gap);
        words.Gap(StyleSheet.GroupGap);
        screen.WelcomeName = words.Label("Username", "", StyleSheet.Headline, align: HorizontalAlign.Center);
        words.Label("Text", "This is you, for now.", StyleSheet.Body, colors.SecondText, HorizontalAlign.Center);
        words.Push();
        screen.StartButton = words.MainButton("Start", "Make it yours");
        words.Gap(BarTemplates.NavBarSpace - StyleSheet.BottomInset);
        (screen.Welcome, welcome.Node.IsActive) = (welcome.Node, false);
    }

    public void BlockScreenInput() => InputBlocker.IsActive = true;

    public void UnblockScreenInput() => InputBlocker.IsActive = false;

    public override async Task<bool> OnProcessDeepLink(IReadOnlyDictionary<string, string> deepLinkParams) =>
        deepLinkParams.TryGetValue(FeedIdParam, out var feedId) && await Logic.OpenPost(feedId);

    /// <summary>On one line, a long name in smaller letters.</summary>
    public void ShowWelcome(string name)
    {
        (WelcomeName.Content, WelcomeName.Size) = (name, StyleSheet.Headline.Size);
        // It may not have its place yet.
        if (WelcomeName.PreferredWidth > VirtualScreen.ReferenceResolution.X - 2 * StyleSheet.Margin) WelcomeName.Size = StyleSheet.Title.Size;
    }

    protected override void OnScreenInitialized()
    {
        UnblockScreenInput();
        SettingsButton.onClick.Add(() => Logic.OnSettingsButtonClick());
        NotificationsButton.onClick.Add(() => Logic.OnNotificationsButtonClick());
        EditProfileButton.onClick.Add(() => Logic.OnEditProfileClick());
        StartButton.onClick.Add(() => Logic.OnStarted());
        Page.PictureButton.Add<Button>().Clicked.Add(() => Logic.OnPictureClick());
        Page.InstagramButton.onClick.Add(() => Logic.OnInstagramClicked());
        Page.AgainButton.onClick.Add(() => Logic.Reload());
        Page.TagClicked += type => Logic.OnTagClicked(type);
        Page.Looks.ItemClicked += (post, _) => Logic.Open(post).Forget();
    }
}

public sealed class MyProfileBehaviour(MyProfileScreen screen, IScreenService screens, AccountService account, MoxarisAppStateManager states) : BehaviourBase(screen)
{
    private ProfileVisit? visit;

    private bool IsNew => states.GetState<OnboardState>(StateNames.MoxarisOnboarding) != OnboardState.Complete;

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        AnalyticsReporter.LogEvent("OnViewMyProfile");
        screen.UnblockScreenInput();
        (screen.Welcome.IsActive, screen.Page.Node.IsActive) = (IsNew, !IsNew);
        screen.NotificationsButton.Node.IsActive = FeatureManager.Instance?.IsFeatureEnabled(TavrelFeatureFlags.SocialM1Improvements) != true;
        screen.EditProfileButton.Node.IsActive = FeatureManager.Instance?.IsFeatureEnabled(TavrelFeatureFlags.LookRating) != true;
        if (fromScreen is not OwnLookScreen) screen.Page.ForgetPlace();
        if (IsNew) Welcome().Forget();
        else Reload();
    }

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        EndVisit();
        screen.Avatar.Hide();
    }

    public void Reload() => Load().Forget();

    /// <summary>Opens the post that a link names.</summary>
    public async Task<bool> OpenPost(string feedId)
    {
        if (IsNew) return false;
        await Waits.Until(() => visit != null, screen.Lifetime);
        var looked = visit!;
        if (await looked.FindPost(feedId) is { } post) return await Open(post);
        // Whoever left didn't wait for it.
        if (looked == visit) CrashReporter.Log("Can't process feed " + feedId, LogSeverity.Error);
        return false;
    }

    public async Task<bool> Open(FeedData post)
    {
        var isRated = FeatureManager.Instance?.IsFeatureEnabled(TavrelFeatureFlags.LookRating) == true;
        screen.BlockScreenInput();
        try
        {
            screen.Page.KeepPlace();
            CurrentFeed.SetFeedElement(null);
            CurrentFeed.SetFeedData(post);
            await screens.TransitionTo(isRated ? ScreenName.SelectedFeedLookWithTagsScreen : ScreenName.SelectedFeedLookScreen, TransitionType.None, TransitionType.Fade);
        }
        finally
        {
            screen.UnblockScreenInput();
        }
        return true;
    }

    public void OnSettingsButtonClick() => screens.TransitionTo<SettingsScreen>(TransitionType.SlideLeft).Forget();

    public void OnNotificationsButtonClick() => screens.TransitionTo<ActivityScreen>(TransitionType.SlideRight).Forget();

    public void OnEditProfileClick() => screens.TransitionTo<AccountScreen>(TransitionType.SlideLeft).Forget();

    public void OnPictureClick() => screens.TransitionTo<OutfitScreen>().Forget();

    public void OnInstagramClicked() => ApplicationUrlHandler.OpenInstagramProfile(visit?.InstagramUser ?? "");

    public void OnTagClicked(string tagType) => TagRankings.Open(tagType).Forget();

    /// <summary>Whoever has met their avatar shapes it next.</summary>
    public void OnStarted() => screens.TransitionTo(ScreenName.SetUpMyMoxariScreen).Forget();

    private async Task Welcome()
    {
        screen.Avatar.Show();
        screen.ShowWelcome(await account.GetUsername() ?? "");
    }

    private async Task Load()
    {
        EndVisit();
        screen.Page.Clear();
        screen.Page.SetName("", await account.GetUsername() ?? "");
        var own = visit = new(screen.Page, new(await account.GetUsername(), await account.GetUserId()), isOwn: true);
        await own.Load();
    }

    private void EndVisit()
    {
        visit?.Dispose();
        visit = null;
    }
}

/// <summary>Leads from a tag to those who are best at it.</summary>
public static class TagRankings
{
    private const string LeaderboardMode = "Leaderboard";

    public static async Task Open(string tagType)
    {
        if (ServiceManager.Get<ITagsService>() is not { } tags || (await tags.FetchAllTags()).Find(tag => tag.Type == tagType) is not { } chosen) return;
        var states = ServiceManager.Get<MoxarisAppStateManager>()!;
        states.SetState(StateNames.SocialFeedsScreenMode, LeaderboardMode);
        states.SetState(StateNames.LeaderboardTagSelected, chosen);
        await ServiceManager.Get<IScreenService>()!.TransitionTo(ScreenName.SocialFeedsScreen, TransitionType.SlideRight);
    }
}

/*
 * Tests toggle bars, the navigation bar with the top bar, and the ranking tabs through taps,
 * selections and screen changes. The tests of a lone bar start from MakeBar. Those of the main
 * bars call AddScreens, register further services, add the ground and the bars to the canvas, and
 * run a frame before the first transition. Motions need frames, so the tests run Step or a wait
 * before they read where something came to rest.
 */
using Moxaris.Apps;
using Moxaris.Components.Social.Model;
using Moxaris.Engine.Input;
using Moxaris.Engine.Resources;
using Moxaris.Engine.Text;
using Moxaris.Social;
using Moxaris.UI.Bars;
using Moxaris.UI.Components.Widgets;
using Moxaris.UI.Themes;
using Moxaris.UI.Widgets;
using Tag = Moxaris.Components.Social.Model.Tag;

namespace Moxaris.App.Tests.Ui;

public class BarTests : AppTest
{
    private readonly Canvas canvas;

    private sealed class Page : TavrelScreen
    {
        protected override void CreateScreenBehaviour() => Behaviour = new PageBehaviour(this);
    }

    private sealed class PageBehaviour(Screen screen) : BehaviourBase(screen);

    /// <summary>
    /// Answers only the question for fresh messages, with yes, so the navigation bar has a reason
    /// to show its dot. The other calls throw.
    /// </summary>
    private sealed class Activity : ISocialUserService
    {
        public Task<bool> HasFreshMessage(IActivityData.ActivityItemType type, decimal since = 0) => Task.FromResult(true);

        public Task<IReadOnlyList<ActivityData>?> GetAllUsersActivity(decimal? startTime, decimal? endTime, int limit) => throw new NotSupportedException();

        public Task<IReadOnlyList<Tag>> GetAllUsersTopTags(string? userId) => throw new NotSupportedException();

        public Task VisualizeMessages() => throw new NotSupportedException();

        public bool IsFreshMessage(ActivityData data) => throw new NotSupportedException();

        public Task<List<Services.Model.Reward>?> GetAllRewardStatusAsync() => throw new NotSupportedException();

        public Task<decimal> GetUserStatsCount(string? userId, string statType) => throw new NotSupportedException();
    }

    private sealed class Face : IAvatarIconSource
    {
        public event Action? AvatarIconReady;

        public Sprite? LastAvatarIcon { get; private set; }

        /// <summary>
        /// The icon is made at the first call and kept, while the event is raised at each call,
        /// after the icon is set, so a listener finds it in place.
        /// </summary>
        public Task RenderAvatarIcon()
        {
            LastAvatarIcon ??= new(new Texture(2, 2, "Face"));
            AvatarIconReady?.Invoke();
            return Task.CompletedTask;
        }

        public void Take(string definition, Texture face) => throw new NotSupportedException();
    }

    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so no two cases share a canvas.
    /// </summary>
    public BarTests() => canvas = Canvas.Make("canvas");

    /// <summary>
    /// Five tabs of 100 are already wider than the bar of 300, yet scrolling is expected from six
    /// on, so the switch lies between these counts and not at the width.
    /// </summary>
    [Theory]
    [InlineData(5, false)]
    [InlineData(6, true)]
    public void A_bar_of_many_buttons_scrolls_and_keeps_the_selected_one_in_the_middle(int count, bool scrolls)
    {
        var bar = MakeBar(count);
        bar.Show();
        Step(2);
        Assert.Equal(scrolls, bar._scrollRect.Enabled);
        bar.SetSelected(0);
        // The first selection needs no way.
        Assert.Equal(bar.Buttons[0].Node.Position.X, bar._selector.Node.Position.X, 0.5f);
        bar.SetSelected(2);
        // A later selection travels: right after the call the selector is still at button 0, and
        // 0.3 seconds later it has arrived at button 2.
        Assert.Equal(bar.Buttons[0].Node.Position.X, bar._selector.Node.Position.X, 0.5f);
        Run(Waits.Seconds(0.3f));
        Assert.Equal(bar.Buttons[2].Node.Position.X, bar._selector.Node.Position.X, 0.5f);
        // The origin of the bar's transform, taken to the world, is the middle that the selected
        // tab must have been scrolled to.
        if (scrolls) Assert.Equal(bar._barTransform.Node.ToWorldPoint(default).X, bar.Buttons[2].Node.Position.X, 0.5f);
    }

    [Fact]
    public void Buttons_that_left_the_bar_or_moved_in_it_select_what_they_are_now()
    {
        var bar = MakeBar(3);
        bar.Show();
        var (first, second, third) = (bar._buttons[0], bar._buttons[1], bar._buttons[2]);
        // Now third is at 0, first is at 1 and second is out, so a click on second must leave the
        // index at -1, the value for no selection.
        Run(bar.SetButtons([third, first]));
        second.onClick.Invoke();
        Assert.Equal(-1, bar.LastSelectedIndex);
        // Its index was 2 before the change; a click that still used the old number would point
        // behind the end of two buttons.
        third.onClick.Invoke();
        Assert.Equal(0, bar.LastSelectedIndex);
        bar.BlockInput = true;
        Assert.False(first.Interactable);
    }

    [Fact]
    public void The_navigation_bar_follows_the_screens()
    {
        // The services are registered before the bars are added, and the controller is read after
        // the first frame.
        var service = AddScreens();
        ServiceManager.RegisterSelf(new FeatureManager());
        FeatureManager.SetFeatureFlagOverride(TavrelFeatureFlags.SocialM1Improvements, () => true);
        var states = new MoxarisAppStateManager();
        states.SetState(StateNames.MoxarisOnboarding, OnboardState.Complete);
        ServiceManager.RegisterSelf(states);
        ServiceManager.RegisterSelf(new Activity()).As<ISocialUserService>();
        MainBars.AddGround(canvas);
        MainBars.AddBars(canvas);
        Step();
        var controller = MoxarisSceneContext.Context.NavBarController!;

        Go(ScreenName.MyClosetScreen);
        var bar = controller.navbar!._toggleBar;
        Assert.Equal(["Avatar", "MyMoxari", "BrowseLooks", "NewLookSocialCTA", "MyProfile", "MyCloset", "Activity"],
            bar.Buttons.Select(button => button.Node.Name));
        Assert.Equal((true, "MyCloset"), (bar.IsShown, bar.Buttons[bar.LastSelectedIndex].Node.Name));
        Assert.True(bar.Node.Find("Dot")!.IsActiveInHierarchy);

        Run(PointerScript.Tap(bar.Node.Find("MyProfile")!.Position.Xy()));
        Run(Waits.Seconds(0.6f));
        Assert.Equal(ScreenName.MyProfileScreen, service.CurrentScreenId);

        // Somebody presses while the screens change.
        Run(PointerScript.Tap(bar.Node.Find("MyCloset")!.Position.Xy()));
        // After 0.2 seconds the change is still running, as the next line makes sure. The tap on
        // MyProfile must count nevertheless and decide where the user ends up.
        Run(Waits.Seconds(0.2f));
        Assert.True(service.IsInTransition);
        Run(PointerScript.Tap(bar.Node.Find("MyProfile")!.Position.Xy()));
        Run(Waits.Seconds(1));
        Assert.Equal(ScreenName.MyProfileScreen, service.CurrentScreenId);

        // What somebody has hidden is there again on the next screen, whichever way they leave.
        MoxarisSceneContext.Context.HideTopHudAndNavBar(service.Visit);
        Assert.False(bar.IsShown);
        Go(ScreenName.MyClosetScreen);
        Assert.True(bar.IsShown);

        // AddScreens makes this the one screen whose options hide the navigation bar.
        Go(ScreenName.SettingsScreen);
        Assert.False(bar.IsShown);
        // Under the lock, going to a screen that has the bar doesn't bring it back, but the call
        // with forceToDisplay does.
        controller.Lock();
        Go(ScreenName.MyClosetScreen);
        Assert.False(bar.IsShown);
        controller.ShowNavBar(service.GetScreen(ScreenName.MyClosetScreen) as Screen, forceToDisplay: true);
        Assert.True(bar.IsShown);

        // Waits half a second beyond the transition, so that the bar can finish its own motion
        // before it is checked.
        void Go(string id)
        {
            Run(service.TransitionTo(id));
            Run(Waits.Seconds(0.5f));
        }
    }

    [Fact]
    public void The_settings_button_shows_the_avatar_where_the_bar_has_one()
    {
        var service = AddScreens();
        ServiceManager.RegisterSelf(new FeatureManager());
        ServiceManager.RegisterSelf(new Face()).As<IAvatarIconSource>();
        MainBars.AddGround(canvas);
        MainBars.AddBars(canvas);
        BuiltInResources.Add("NavBarConfiguration",
            () => new NavBarConfiguration { configurations = [new() { Name = "Social M1", SettingsScreen = true, MyProfileScreen = true }] });
        Step();
        // The cast gives the collection expression the type that foreach needs. The profile comes
        // last because the configuration turns the settings button on for that screen.
        foreach (var id in (string[])[ScreenName.MyClosetScreen, ScreenName.MyProfileScreen])
        {
            Run(service.TransitionTo(id));
            Run(Waits.Seconds(0.5f));
        }
        var button = canvas.Node.GetBelow<SettingsButton>()!;
        // The name comes from the texture that Face made, which proves where the icon is from; the
        // symbol must have made room for it.
        Assert.Equal(("Face", false), (button.AvatarIcon!.Sprite!.Name, button.Symbol!.IsActive));
    }

    [Fact]
    public void The_bars_turn_dark_while_a_dark_screen_enters()
    {
        var service = AddScreens();
        ServiceManager.RegisterSelf(new FeatureManager());
        MainBars.AddGround(canvas);
        MainBars.AddBars(canvas);
        Step();
        Run(service.TransitionTo(ScreenName.MyClosetScreen));
        var (bar, button) = (canvas.Node.Find("Back")!.Get<Panel>()!, canvas.Node.Find("TopHud")!.Find("Icon")!.Get<Icon>()!);
        Assert.Equal((StyleSheet.Light.Floating, StyleSheet.Light.Text), (bar.Color, button.Color));
        // The task is kept and not run to its end yet, so that the colours can be read on the way.
        var change = service.TransitionTo(ScreenName.MyProfileScreen);
        Step(6);
        // After six frames the red must be at least 0.1 above its dark value and no more than 0.9,
        // so the bar neither jumps to the new colour nor waits for the end of the transition.
        Assert.InRange(bar.Color.R, StyleSheet.Dark.Floating.R + 0.1f, 0.9f);
        Run(change);
        Assert.Equal((StyleSheet.Dark.Floating, StyleSheet.Dark.Text), (bar.Color, button.Color));
    }

    /// <summary>
    /// Makes a bar of 300 x 64 with tabs of 100 x 44 named Tab0, Tab1 and so on. The caller still
    /// has to show it.
    /// </summary>
    private ScrollableToggleBar MakeBar(int count)
    {
        var area = new Area(canvas.Node, StyleSheet.Light).Free("Bar", 300, 64);
        return area.ToggleBar(area.Node, content =>
            [.. Enumerable.Range(0, count).Select(i => content.AnimatedButton("Tab" + i, 100, 44, group => group.Label("Label", "Tab", StyleSheet.Body)))]);
    }

    /// <summary>
    /// Registers a screen service with three screens, of which the profile is dark and the settings
    /// have no navigation bar. The templates are added before the service is initialized, and the
    /// service is registered once it is ready.
    /// </summary>
    private IScreenService AddScreens()
    {
        string[] ids = [ScreenName.MyClosetScreen, ScreenName.MyProfileScreen, ScreenName.SettingsScreen];
        foreach (var id in ids)
        {
            // This name has to match the path in the ScreenConfig below without "Resources/" and
            // ".screen", or the service has no template for the screen.
            BuiltInResources.Add("Bars/" + id, new Template(id, root =>
            {
                root.Add<RectTransform>().Fill();
                root.Add<CanvasGroup>();
                root.Add<CanvasRaycaster>();
                root.Add<Page>(page =>
                {
                    (page.screenName, page.ScreenOptions.IsNavBarVisible) = (id, id != ScreenName.SettingsScreen);
                    page.ScreenOptions.Theme = id == ScreenName.MyProfileScreen ? ThemeType.Dark : ThemeType.Light;
                });
            }));
        }
        var screens = new ScreenService(new(new() { Configs = [.. ids.Select(id => new ScreenConfig(id, $"Resources/Bars/{id}.screen"))] }, canvas, null));
        screens.InitializeScreenService();
        ServiceManager.RegisterSelf(screens).As<IScreenService>();
        return screens;
    }

    [Fact]
    public void The_selector_of_the_rankings_is_as_wide_as_its_tab()
    {
        var tabs = new Area(canvas.Node, StyleSheet.Dark).RankingTabs("Tabs");
        var told = 0;
        tabs.LeaderBoardClick += () => told++;
        // Added behind the counting handler, so told reaches 1 before this one throws. The
        // exception must end up in Reports and leave the selection as made.
        tabs.LeaderBoardClick += () => throw new InvalidOperationException("No rankings.");
        tabs._scrollableToggleBar.Show();
        Step(2);
        var (rate, rankings) = (tabs._scrollableToggleBar.Buttons[0], tabs._scrollableToggleBar.Buttons[1]);
        Run(PointerScript.Tap(rankings.Node.Position.Xy()));
        Run(Waits.Seconds(0.3f));
        // The selector takes its width from the tab, less 32: a tab of 132 would give 100.
        Assert.Equal(rankings.Node.Rect!.Size.X - 32, tabs._centerSelectorImageRT.Size.X);
        Assert.Equal((0.6f, 1f), (rate.Node.GetBelow<Text>()!.Color.A, rankings.Node.GetBelow<Text>()!.Color.A));
        Assert.Equal((1, 1), (told, tabs.LastSelectedIndex));
        Assert.Contains(Reports, report => report.Contains("No rankings."));
    }
}

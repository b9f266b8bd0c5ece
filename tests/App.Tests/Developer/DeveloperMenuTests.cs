/*
 * Drives the developer menu both through its state service and through the screen that shows it.
 * Settings travel as JSON in a permanent state: loading turns that text into State.Menu, Save and
 * the switches write it back, and CleanUp followed by another load plays a restart. The
 * constructor registers the state and feature managers first, so that the tests and the menu work
 * on the same ones. Tests that need rows call Open, which sets up haptics, screens and clothes
 * before it shows the menu.
 */
using Moxaris.Apps;
using Moxaris.Developer;
using Moxaris.Screens;
using Moxaris.WardrobeAssets;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Moxaris.App.Tests.Developer;

public class DeveloperMenuTests : AppTest
{
    private readonly MoxarisAppStateManager states;
    private readonly FeatureManager features = new();

    public DeveloperMenuTests()
    {
        // Not earlier: the data folder of the test must be there.
        states = new();
        ServiceManager.RegisterSelf(states);
        ServiceManager.RegisterSelf(features);
    }

    private static DevToolsStateService State => MoxarisSceneContext.Context.DevToolsStateService;

    [Fact]
    public void Chosen_flags_hold_after_a_restart_and_other_settings_stay()
    {
        State.LoadOrCreateDeveloperMenu();
        State.Menu!.EnableLooksDevtools = true;
        // Earlier menus stored flags by the names of their constants.
        State.Menu.FeatureFlagsSubmenu.FeatureFlags = new() { [TavrelFeatureFlags.SocialM2] = true, [nameof(SharedFeatureFlags.ForceUpgrade)] = true };
        State.Save();
        states.SetPermanentState(StateNames.FeatureFlagsHaveOverrides, true);
        State.CleanUp();

        State.LoadOrCreateDeveloperMenu();

        Assert.True(State.Menu!.EnableLooksDevtools);
        Assert.Equal((true, true, false), (features.IsFeatureEnabled(TavrelFeatureFlags.SocialM2),
            features.IsFeatureEnabled(SharedFeatureFlags.ForceUpgrade), features.IsFeatureEnabled(SharedFeatureFlags.Dolls)));
        State.RemoveOverrides();
        Assert.False(features.IsFeatureEnabled(SharedFeatureFlags.ForceUpgrade));
    }

    [Fact]
    public void A_damaged_menu_keeps_what_can_be_read()
    {
        using var network = new WebAnswers(_ => WebAnswers.Text("ok"));
        var menu = new DeveloperMenu { EnableFeedSaving = true, AssetLabels = true };
        menu.AppStateSubmenu.AppStates = new() { ["state"] = true };
        menu.FeatureFlagsSubmenu.FeatureFlags["no_such_flag"] = true;
        var whole = JsonConvert.SerializeObject(menu);
        // Every beginning of the text, from the empty one to all but the last character, and then
        // three valid JSON texts that aren't an object.
        var texts = Enumerable.Range(0, whole.Length).Select(end => whole[..end]).Append("null").Append("[]").Append("7").ToList();
        // Then each property's value, at any depth, is replaced by five others in turn, on a fresh
        // parse, since Replace changes the tree.
        foreach (var path in JObject.Parse(whole).Descendants().Where(token => token.Parent is JProperty).Select(token => token.Path))
        {
            foreach (var other in new JToken[] { JValue.CreateNull(), "text", new JArray(), new JObject(), 77 })
            {
                var damaged = JObject.Parse(whole);
                damaged.SelectToken(path)!.Replace(other);
                texts.Add(damaged.ToString());
            }
        }
        foreach (var text in texts)
        {
            states.SetPermanentState(StateNames.DeveloperMenuSettings, text);
            states.SetPermanentState(StateNames.FeatureFlagsHaveOverrides, true);
            State.CleanUp();
            State.LoadOrCreateDeveloperMenu();
            State.ResetValuesInAppStatesDictionary();
            Assert.Equal(4, State.Menu!.CloudSaveFeaturesSubmenu.CloudSaveFeatures.Count);
            // A label switch that is still legible must be read, whatever is broken elsewhere.
            // Texts with a swapped value are indented and have a space after the colon, cut ones
            // don't; in these the comma is asked for too, because a text may end right after
            // "true".
            Assert.True(State.Menu.AssetLabels || !text.Contains("\"AssetLabels\": true") && !text.Contains("\"AssetLabels\":true,"), text);
        }
        // Flags that couldn't be read come from the server.
        Run(State.SetFeatureFlagsFromStatsig());
        Step(3);
    }

    [Fact]
    public void Every_row_is_there_in_order_and_switches_wait_for_their_confirmation()
    {
        var screen = Open();
        Assert.Equal(
            ["ReloadApp", "ResetLocalSaveData", "ToggleFPSDisplay", "CopyUserIDToClipboard", "AssetLabels", "AssetToastMessage", "UgcwQaToolEnabled",
                "IsUgcNftFilteringDisabled", "CopyAvatarDefToClipboard", "LoadAvatarDefFromClipboard", "WardrobeSource", "Environment", "OverrideContent",
                "StartTheAvatarOnboarding", "EmptyCache", "ViewPerformanceStats", "HapticsTypes", "DeleteAccount", "FeatureFlagsSubmenu", "AppStateSubmenu",
                "CloudSaveFeaturesSubmenu", "LooksApiSource", "DeleteAllLooks", "EnableLooksDevtools", "EnableFeedSaving"],
            screen.MenuBuilder._content.Children.Select(row => row.Name));

        var flag = Row(screen, SharedFeatureFlags.Dolls);
        flag.IsOn = true;
        // This switch works at once and stores the menu, which shows that the flag flipped before
        // it hasn't reached the stored text.
        Row(screen, nameof(DeveloperMenu.AssetLabels)).IsOn = true;

        var stored = JsonConvert.DeserializeObject<DeveloperMenu>(states.GetState<string>(StateNames.DeveloperMenuSettings)!)!;
        Assert.True(stored.AssetLabels && AssetLabelDebugging.Enabled);
        Assert.False(stored.FeatureFlagsSubmenu.FeatureFlags[SharedFeatureFlags.Dolls]);
        screen.Close();
        Assert.NotNull(State.Menu);
        Assert.Empty(Problems);
    }

    [Fact]
    public void What_could_not_be_deleted_must_be_chosen_again()
    {
        var screen = Open();
        var styles = Row(screen, "UgcStyles");
        styles.IsOn = true;
        // Nobody is there who could.
        styles.Node.Parent!.Find("Apply")!.Get<ButtonMenuItem>()!.Button.onClick.Invoke();
        Assert.False(styles.IsOn);
        Assert.NotEmpty(Problems);
    }

    [Fact]
    public void However_often_a_button_is_pressed_it_works_once_and_never_blocks_the_page_for_long()
    {
        var screen = Open();
        // The task of answer stays open until the test ends it, so the first press keeps working;
        // begun counts how often the action was really started.
        var (answer, begun) = (new TaskCompletionSource(), 0);
        for (var press = 0; press < 10; press++)
        {
            Press();
            Step(12);
        }
        Assert.Equal((1, true), (begun, screen.LoadingInteractionBlocker!.IsActive));
        // After 120 steps the page was still blocked. Now, 540 steps after the first press, it
        // must be free although the work still runs, and yet the next press may not start it
        // again.
        Step(7 * 60);
        Assert.False(screen.LoadingInteractionBlocker.IsActive);

        Press();
        Assert.Equal(1, begun);
        // The failure ends the first work, and one step later the button works again. The second
        // start gets the same failed task, so it's over at once and leaves no blocker.
        answer.SetException(new MenuException("Not now."));
        Step();
        Press();
        Assert.Equal(2, begun);
        Assert.False(screen.LoadingInteractionBlocker.IsActive);

        void Press() => screen.MenuBuilder.Operate("Button", () =>
        {
            begun++;
            return answer.Task;
        });
    }

    /// <summary>
    /// An address is only replaced for QA, or for Specify with a build number, which is added to
    /// the path: "1234" becomes its last part. No mode, an empty number and the undefined value 7
    /// keep the fallback.
    /// </summary>
    [Theory]
    [InlineData(null, "", "fallback")]
    [InlineData(OverrideContentMode.None, "", "fallback")]
    [InlineData(OverrideContentMode.QA, "", "https://cdn.moxaris.test")]
    [InlineData(OverrideContentMode.Specify, "", "fallback")]
    [InlineData(OverrideContentMode.Specify, "1234", "https://cdn.moxaris.test/1234")]
    [InlineData((OverrideContentMode)7, "1234", "fallback")]
    public void Content_comes_from_where_it_was_chosen(OverrideContentMode? mode, string build, string address)
    {
        (DevTools.OverrideMode, DevTools.BuildNumber) = (mode, build);
        var context = MoxarisSceneContext.Context;
        context.RegisterContentOverrideService(new DevToolsContentOverrideService());
        Assert.Equal(address, context.ContentOverride!.GetOverrideUrl("fallback"));
    }

    [Fact]
    public void Chosen_states_are_forgotten()
    {
        states.SetState("short", 1);
        states.SetPermanentState("long", 1);
        states.SetPermanentState("kept", 1);
        // Both kinds of state go, "kept" stays because it is false, and a key that no state has
        // does no harm.
        DevToolsStateService.ClearAppStatesFromDictionary(
            new Dictionary<string, bool> { ["short"] = true, ["long"] = true, ["kept"] = false, ["unknown"] = true });
        Assert.Equal([false, false, true], new[] { "short", "long", "kept" }.Select(states.HasState));
    }

    [Fact]
    public void Closed_while_a_build_number_is_typed_the_menu_begins_the_app_anew()
    {
        var screen = Open();
        var row = screen.Node.GetBelow<OverrideContentMenuItem>(includeInactive: true)!;
        row.SetSelectedItemIndex((int)OverrideContentMode.Specify);
        Step();
        row.Input.Activate();
        Step();
        screen.Close();
        // The state manager is no longer registered, which is how the test sees that the app was
        // taken down. Closing with nothing being typed leaves State.Menu in place, as an earlier
        // test checks.
        Assert.Null(ServiceManager.TryGet<MoxarisAppStateManager>());
    }

    /// <summary>
    /// Rows are named after the setting or flag they switch, and inactive ones are searched too.
    /// First throws if there's no such row.
    /// </summary>
    private static CheckboxMenuItem Row(DynamicDevToolsScreen screen, string name) =>
        screen.Node.GetAllBelow<CheckboxMenuItem>(includeInactive: true).First(row => row.Node.Name == name);

    private DynamicDevToolsScreen Open()
    {
        new Node("Haptics").Add<HapticsController>();
        var canvas = Canvas.Make("Screens");
        var screens = new ScreenService(new(new() { Configs = [AppScreens.Add<DynamicDevToolsScreen>(ScreenName.DevToolsScreen)] }, canvas, null));
        screens.InitializeScreenService();
        ServiceManager.RegisterSelf(screens).As<IScreenService>();
        // Nothing here changes where clothes come from.
        ServiceManager.RegisterSelf(new Lazy<WardrobeAssetManager>());
        var screen = DynamicDevToolsScreen.Instance!;
        screen.Node.SetParent(canvas.Node);
        screen.Open();
        Step();
        return screen;
    }
}

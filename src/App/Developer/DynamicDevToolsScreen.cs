/*
 * Shows the developer menu over the app and carries its changes into the running program. The
 * screen builds the nodes and row templates once; on opening, its behaviour loads the stored menu,
 * lets DynamicMenuBuilder make the rows and listens to the menu and its submenus. Each change
 * comes back through OnMenuStateChanged, which applies the whole menu and saves it, while buttons
 * go through Operate, which blocks the page during slow work. Closing undoes the opening in a
 * fixed order: hide, stop listening, remove the rows, load what was saved.
 */
using Moxaris.Apps;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;
using Moxaris.Screens;
using Moxaris.UI.Screens;
using Moxaris.UI.Widgets;
using Moxaris.WardrobeAssets;

namespace Moxaris.Developer;

/// <summary>
/// The page with the developer menu. It lies over whatever the app shows and leaves it as it is: it never takes part in
/// changes of screens.
/// </summary>
public sealed class DynamicDevToolsScreen : TavrelScreen<DynamicDevToolsBehaviour>, IScreenLayout<DynamicDevToolsScreen>
{
    /// <summary>One for each value of the menu.</summary>
    [Authored] public HapticsProfile[] HapticsProfiles = [];
    [Authored] public Text infoLabel = null!;
    [Authored] public DynamicMenuBuilder MenuBuilder = null!;
    [Authored] public MoxarisButton CloseButton = null!;
    [Authored] public Node? LoadingInteractionBlocker;

    /// <summary>Null while the screens don't know it.</summary>
    public static DynamicDevToolsScreen? Instance => ServiceManager.TryGet<IScreenService>()?.GetScreen(ScreenName.DevToolsScreen) as DynamicDevToolsScreen;

    /// <summary>
    /// Also false while a node above this one is inactive, unlike the node's own flag that
    /// OnCloseClicked checks.
    /// </summary>
    public bool IsOpen => Node.IsActiveInHierarchy;

    public static void Build(DynamicDevToolsScreen screen, Node root)
    {
        var whole = new Area(root, StyleSheet.Light);
        whole.Box("Ground", whole.Colors.Background).Rect.Fill();
        var menu = whole.Free("Menu");
        menu.Rect.Fill();
        var main = menu.Free("Main");
        main.Rect.Fill();
        var page = Area.Page(main.Node, StyleSheet.Light, StyleSheet.Gap);
        screen.CloseButton = page.BackButton("Close", "close");
        page.Label("Title", "Developer menu", StyleSheet.Headline);
        screen.infoLabel = page.Label("Info", "", StyleSheet.Caption, page.Colors.SecondText);
        var rows = page.Scroll("Rows", 0, new(0, 0, 0, StyleSheet.BottomInset));

        // Stands beside the menu node, not in it: DynamicMenuBuilder.Cleanup destroys each child
        // of its own node except the main page, and would take the templates along.
        var templates = whole.Free("Templates");
        templates.Node.IsActive = false;
        screen.MenuBuilder = menu.Node.Add<DynamicMenuBuilder>(set =>
        {
            (set._root, set._content) = (main.Node, rows.Node);
            (set._header, set._button, set._checkbox) = (templates.MenuHeader(), templates.MenuButton(), templates.MenuCheckbox());
            (set._dropdown, set._overrideContentItem, set._submenu) = (templates.MenuDropdown(), templates.MenuOverrideContent(), templates.MenuPage());
        });

        var blocker = whole.Column("Blocker", alignment: ChildAlignment.MiddleCenter);
        blocker.Rect.Fill();
        blocker.Node.Add<Image>(set => set.Color = whole.Colors.Background.WithAlpha(0.7f));
        blocker.Node.Add<CanvasGroup>();
        blocker.Row("Middle", alignment: ChildAlignment.MiddleCenter).Spinner("Spinner", 40);
        blocker.Node.IsActive = false;
        screen.LoadingInteractionBlocker = blocker.Node;
        // The position is the enum's number: Default is 0 and Disabled is 1. A new HapticsProfile
        // value needs its entry at the same place.
        screen.HapticsProfiles = [new() { Name = "Default" }, new() { Name = "Disabled", HapticsEnabled = false }];
    }

    public void Open()
    {
        ShowInfo();
        Node.IsActive = true;
        Logic.Open();
    }

    public void Close() => Logic.OnCloseClicked();

    public void SetLoadingInteractionBlockerEnabled(bool isOn)
    {
        // Asking for the state that already holds does nothing, so a second call can't begin the
        // fade again.
        if (LoadingInteractionBlocker is not { } blocker || blocker.IsActive == isOn) return;
        blocker.IsActive = isOn;
        if (!isOn) return;
        // What is done at once doesn't flicker.
        var group = blocker.Get<CanvasGroup>()!;
        group.Alpha = 0;
        group.TweenAlpha(1, StyleSheet.Slow);
    }

    protected override void OnScreenInitialized()
    {
        CloseButton.onClick.Add(Close);
        DevTools.LabelUpdated += ShowInfo;
        base.OnScreenInitialized();
    }

    protected override void OnDestroyed()
    {
        // The event would otherwise keep the destroyed page and go on writing to its label.
        DevTools.LabelUpdated -= ShowInfo;
        base.OnDestroyed();
    }

    private void ShowInfo() => infoLabel.Content = DevTools.DevToolsLabelText;
}

/// <summary>Brings what is changed in the menu into the running app, and keeps it.</summary>
public sealed class DynamicDevToolsBehaviour(DynamicDevToolsScreen screen, IScreenService screens, MoxarisAppStateManager states,
    Lazy<WardrobeAssetManager> wardrobe, HapticsController haptics) : BehaviourBase(screen)
{
    /// <summary>After that the page can be used again, whatever is still to come.</summary>
    private const float Patience = 8;

    /// <summary>
    /// Names of operations that haven't ended. A name stays here after the page is released, for as
    /// long as its work lasts.
    /// </summary>
    private readonly HashSet<string> running = [];
    private bool isBlocked;
    private WardrobeAssetSource prevWardrobeSource;
    private bool prevFilterState;

    private static DevToolsStateService State => MoxarisSceneContext.Context.DevToolsStateService;

    /// <summary>
    /// A change is announced by the menu object that holds the field, so each submenu needs its own
    /// listener. One that isn't listed here is shown, but its changes are neither applied nor
    /// saved.
    /// </summary>
    private static IEnumerable<MenuBase> Menus =>
        State.Menu is { } menu ? [menu, menu.FeatureFlagsSubmenu, menu.AppStateSubmenu, menu.CloudSaveFeaturesSubmenu] : [];

    public void Open()
    {
        State.LoadOrCreateDeveloperMenu();
        screen.MenuBuilder.Operate = (name, operation) => Operate(name, operation).Forget();
        screen.MenuBuilder.Build(State.Menu!);
        foreach (var menu in Menus) menu.StateChanged += OnMenuStateChanged;
        (prevWardrobeSource, prevFilterState) = (State.Menu!.WardrobeSource, State.Menu.IsUgcNftFilteringDisabled);
    }

    public void OnCloseClicked()
    {
        // ApplyWardrobe closes the page after its loading, when the user may have closed it
        // already; the second call must not clean up again.
        if (!screen.Node.IsActive) return;
        screen.Node.IsActive = false;
        // That ends what was being typed, and a new build number begins the app anew.
        if (ServiceManager.TryGet<MoxarisAppStateManager>() != states) return;
        // Taken off the same objects that Open listened to, so it must come before the menu is
        // loaded anew below.
        foreach (var menu in Menus) menu.StateChanged -= OnMenuStateChanged;
        screen.MenuBuilder.Cleanup();
        // What was saved is what counts from now on.
        State.CleanUp();
        State.LoadOrCreateDeveloperMenu();
    }

    /// <summary>
    /// The name is that of the changed field. It selects the work that only this field needs; after
    /// the switch the other settings are applied from the menu whichever field it was, so applying
    /// them must be harmless when nothing changed.
    /// </summary>
    public void OnMenuStateChanged(MenuBase changed, string elementName)
    {
        var menu = State.Menu!;
        switch (elementName)
        {
            case nameof(FeatureFlagsSubmenu.FeatureFlags):
                State.ApplyFeatureFlagOverrides();
                states.SetPermanentState(StateNames.FeatureFlagsHaveOverrides, true);
                break;
            case nameof(AppStateSubmenu.AppStates):
                // The dictionary says what to clear, so its values are reset only afterwards. The
                // builder then reads them back into the rows.
                DevToolsStateService.ClearAppStatesFromDictionary(menu.AppStateSubmenu.AppStates);
                State.ResetValuesInAppStatesDictionary();
                break;
            case nameof(AppStateSubmenu.PermanentStates):
                DevToolsStateService.ClearAppStatesFromDictionary(menu.AppStateSubmenu.PermanentStates);
                State.ResetValuesInPermanentStatesDictionary();
                break;
            case nameof(CloudSaveFeaturesSubmenu.CloudSaveFeatures):
                // Begun anew at once, the app would leave half of it undeleted.
                changed.RequiresRestart = false;
                // The reload waits for the clearing. If that throws, Finish shows the error and
                // the app isn't reloaded.
                Operate(elementName, async () =>
                {
                    await State.ClearCloudSaveFeatures(menu.CloudSaveFeaturesSubmenu.CloudSaveFeatures);
                    MoxarisAppManager.ReloadApp();
                }).Forget();
                break;
            case nameof(DeveloperMenu.Environment): MoxarisAppManager.EndSignIn(); break;
        }
        var switches = MoxarisSceneContext.Context.DevTools;
        AssetLabelDebugging.Enabled = menu.AssetLabels;
        (switches.UgcwQAToolsEnabled, switches.AssetToastMessageEnabled) = (menu.UgcwQaToolEnabled, menu.AssetToastMessage);
        ApplyWardrobe(menu);
        SetHapticsProfileValue();
        (DevTools.DevToolsBackedEnvironment, DevTools.LooksApiSource) = (menu.Environment, menu.LooksApiSource);
        // Comes last so that values reset above are stored as reset.
        State.Save();
    }

    public void SetHapticsProfileValue()
    {
        var profile = (int)State.Menu!.HapticsTypes;
        // A stored number without a profile, such as 2 or -1, leaves the current one in use.
        if (profile >= 0 && profile < screen.HapticsProfiles.Length)
            haptics.Profile = screen.HapticsProfiles[profile];
    }

    private void ApplyWardrobe(DeveloperMenu menu)
    {
        // Every change of the menu comes through here; without this comparison a mere checkbox
        // would load the wardrobe and leave the page.
        if (menu.WardrobeSource == prevWardrobeSource && menu.IsUgcNftFilteringDisabled == prevFilterState) return;
        (prevWardrobeSource, prevFilterState) = (menu.WardrobeSource, menu.IsUgcNftFilteringDisabled);
        MoxarisSceneContext.Context.DevTools.UgcNftFilterDisabled = prevFilterState;
        WardrobeAssetSourceUtils.SetWardrobeSource(prevWardrobeSource);
        Operate(nameof(DeveloperMenu.WardrobeSource), async () =>
        {
            await wardrobe.Value.LoadWardrobeAsync();
            screen.Close();
            await screens.TransitionTo<AvatarScreen>(TransitionType.None, leaving: TransitionType.SlideUp);
        }).Forget();
    }

    /// <summary>
    /// Without the cast the call would choose this same overload and never end. The returned Task
    /// passes as a plain object, which Finish recognises again.
    /// </summary>
    private Task Operate(string name, Func<Task> operation) => Operate(name, (Func<object?>)operation);

    /// <summary>
    /// Runs what a button stands for, and says what came of it unless one sees it. The page waits, but not for ever, and
    /// nothing runs twice at a time.
    /// </summary>
    private async Task Operate(string name, Func<object?> operation)
    {
        if (isBlocked) return;
        if (!running.Add(name))
        {
            PassingNotice.ShowError("This still goes on.");
            return;
        }
        // Runs at once up to the first await that has to wait. A quick button is therefore
        // complete on the next line and the blocker never appears.
        var work = Finish(name, operation);
        if (work.IsCompleted) return;
        isBlocked = true;
        screen.SetLoadingInteractionBlockerEnabled(true);
        // Ends the waiting, not the work. With work of 20 seconds the page is free after 8, and
        // pressing the same button in the remaining 12 only brings the notice that it still goes
        // on.
        await work.EndsWithin(Patience);
        isBlocked = false;
        if (!screen.IsAlive()) return;
        screen.SetLoadingInteractionBlockerEnabled(false);
        if (!work.IsCompleted) PassingNotice.ShowError("This takes longer than usual. It goes on meanwhile.");
    }

    /// <summary>
    /// Catches what the operation throws, before or after its first await, so the callers may
    /// forget the task.
    /// </summary>
    private async Task Finish(string name, Func<object?> operation)
    {
        try
        {
            var work = operation();
            if (work is Task task) await task;
            // The task has been awaited, so Result doesn't block. A void method gives null and a
            // plain Task no text: both stay silent.
            if (work is Task<string> { Result: var told } && screen.IsAlive()) PassingNotice.ShowSuccess(told, DevTools.DevToastKey);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            if (screen.IsAlive()) PassingNotice.ShowError(exception is MenuException ? exception.Message : "That didn't work. Please try again.");
        }
        finally
        {
            running.Remove(name);
        }
    }
}

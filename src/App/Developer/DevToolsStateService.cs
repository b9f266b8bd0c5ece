/*
 * Loads the developer menu from the permanent app state or makes a new one, and carries its
 * choices to DevTools, FeatureManager and the user's stored data. LoadOrCreateDeveloperMenu comes
 * first: until then Menu is null, and ApplyFeatureFlagOverrides needs it. SynchronizeWithAppState
 * goes the other way, from the running app into the menu. Loading applies saved overrides only
 * while the FeatureFlagsHaveOverrides state exists, which RemoveOverrides deletes. CleanUp drops
 * the menu in memory, so the next load starts from the saved text.
 */
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Components.Avatars;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Components.Avatars.Context;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.Developer.Tools;
using Moxaris.Services.Configs;
using Moxaris.Services.Model;
using Moxaris.WardrobeAssets;
using Newtonsoft.Json;

namespace Moxaris.Developer;

/// <summary>
/// Holds the one developer menu of the process, keeps it over restarts, and does what it says: flags answer what a
/// developer chose until the choice is taken back.
/// </summary>
public sealed class DevToolsStateService
{
    // What can't be read is left out, the rest counts. A stored null would take the place of a whole page.
    private static readonly JsonSerializerSettings reading = new()
    {
        NullValueHandling = NullValueHandling.Ignore,
        Error = (_, problem) => problem.ErrorContext.Handled = true,
    };

    /// <summary>Hears of each flag that is set by the menu.</summary>
    public static Action<string, bool>? OnFeatureFlagApplied { get; set; }

    /// <summary>
    /// The latest restoring of flags after unreadable settings; while it runs, another failed read
    /// doesn't start a second.
    /// </summary>
    private Task restoring = Task.CompletedTask;

    public DeveloperMenu? Menu { get; private set; }

    public ToggleFPSDisplay? FPSDisplay { get; set; }

    private static MoxarisAppStateManager States => ServiceManager.Need<MoxarisAppStateManager>();

    private static DevTools Switches => MoxarisSceneContext.Context.DevTools;

    public void LoadOrCreateDeveloperMenu()
    {
        if (Menu != null) return;
        if (States.HasState(StateNames.DeveloperMenuSettings))
        {
            Menu = DeserializeMenu();
            // DevTools holds these only in statics, so the saved choices are put back at each
            // load.
            DevTools.DevToolsBackedEnvironment = Menu.Environment;
            (DevTools.OverrideMode, DevTools.BuildNumber) = (Menu.OverrideContent.mode, Menu.OverrideContent.buildNumber);
            // With overrides the menu decides over the flags; without them the flags decide, and
            // the saved flag values in the menu are overwritten.
            if (States.HasState(StateNames.FeatureFlagsHaveOverrides)) ApplyFeatureFlagOverrides();
            else SetFeatureFlagsInMenu(Menu);
        }
        else
        {
            Menu = new();
            Save();
        }
        // Once, however often menus are loaded.
        AssetLabelDebugging.AssetLabelClicked -= OnDebuggingAssetLabelClicked;
        // The handler is static, so the removal above also finds one that another instance of this
        // service added.
        AssetLabelDebugging.AssetLabelClicked += OnDebuggingAssetLabelClicked;
    }

    /// <summary>Shows in the menu what the app does now.</summary>
    public void SynchronizeWithAppState()
    {
        if (Menu == null) return;
        // Without an account service the menu keeps the environment that it has.
        if (ServiceManager.TryGet<IAccountService>() is { } account) Menu.Environment = account.Environment;
        Menu.WardrobeSource = WardrobeAssetSourceUtils.AssetSource;
        (Menu.UgcwQaToolEnabled, Menu.AssetToastMessage) = (Switches.UgcwQAToolsEnabled, Switches.AssetToastMessageEnabled);
        Menu.AssetLabels = AssetLabelDebugging.Enabled;
        Menu.LooksApiSource = LooksApiSource.Backend;
        SetFeatureFlagsInMenu(Menu);
        Save();
    }

    /// <summary>
    /// While Menu is null this writes the text "null", which DeserializeMenu answers with a new
    /// menu.
    /// </summary>
    public void Save() => States.SetPermanentState(StateNames.DeveloperMenuSettings, JsonConvert.SerializeObject(Menu));

    /// <summary>From now on each flag answers what the menu says.</summary>
    public void ApplyFeatureFlagOverrides()
    {
        var flags = Menu!.FeatureFlagsSubmenu.FeatureFlags;
        // Renaming comes first, since the loop looks flags up by their values and would miss
        // entries under old names.
        RenameFlags(flags);
        foreach (var flag in FeatureFlagsHelper.AllFlagValues.Distinct())
        {
            if (!flags.TryGetValue(flag, out var isOn)) continue;
            OnFeatureFlagApplied?.Invoke(flag, isOn);
            // Each round has its own isOn, so the override keeps the value of this moment; a later
            // change in the menu counts only when this method runs again.
            FeatureManager.SetFeatureFlagOverride(flag, () => isOn);
        }
    }

    public void SetFeatureFlagsInMenu(DeveloperMenu menu)
    {
        foreach (var flag in FeatureFlagsHelper.AllFlagValues)
            menu.FeatureFlagsSubmenu.FeatureFlags[flag] = FeatureManager.IsOn(flag);
    }

    /// <summary>Lets the flags answer again what the server says. Without a network nothing changes, and it gives false.</summary>
    public async Task<bool> SetFeatureFlagsFromStatsig()
    {
        if (!await ConnectionChecker.CheckForInternetConnection())
        {
            CrashReporter.LogError("Unable to restore statsig feature flag values! No internet connection!");
            return false;
        }
        // This comes before the menu is filled, or the menu would copy the overrides instead of
        // the server's answers.
        RemoveOverrides();
        // DeserializeMenu can lead here before its menu is assigned to Menu; there is nothing to
        // fill or save then.
        if (Menu == null) return true;
        SetFeatureFlagsInMenu(Menu);
        Save();
        return true;
    }

    public void RemoveOverrides()
    {
        States.RemovePermanentState(StateNames.FeatureFlagsHaveOverrides);
        foreach (var flag in FeatureFlagsHelper.AllFlagValues) FeatureManager.RemoveFeatureFlagOverride(flag);
    }

    /// <summary>Forgets the states that were chosen.</summary>
    public static void ClearAppStatesFromDictionary<TKey>(Dictionary<TKey, bool>? chosen) where TKey : notnull
    {
        foreach (var state in chosen?.Where(state => state.Value).Select(state => state.Key.ToString()!) ?? [])
        {
            States.RemoveState(state);
            if (States.IsPermanent(state)) States.RemovePermanentState(state);
        }
    }

    public void ResetValuesInAppStatesDictionary() => Reset(Menu?.AppStateSubmenu.AppStates);

    public void ResetValuesInPermanentStatesDictionary() => Reset(Menu?.AppStateSubmenu.PermanentStates);

    /// <summary>Deletes the chosen things of the user everywhere.</summary>
    /// <exception cref="MenuException">Some are still there.</exception>
    public async Task ClearCloudSaveFeatures(Dictionary<GameFeature.GameFeatureTypeEnum, bool> features)
    {
        // The array fixes the choice before the next line sets each feature to false; a lazy query
        // would find nothing. With only UgcStyles true, chosen holds that one, and its switch is
        // off afterwards even if deleting fails.
        var chosen = features.Where(feature => feature.Value).Select(feature => feature.Key).ToArray();
        foreach (var feature in Enum.GetValues<GameFeature.GameFeatureTypeEnum>()) features[feature] = false;
        // The deletions run side by side and are all awaited, so one that gives false doesn't stop
        // the others.
        if ((await Task.WhenAll(chosen.Select(Delete))).Contains(false)) throw new MenuException("Not everything could be deleted.");

        static async Task<bool> Delete(GameFeature.GameFeatureTypeEnum feature)
        {
            switch (feature)
            {
                case GameFeature.GameFeatureTypeEnum.UgcStyles:
                    Engine.Log.Info("Deleting Styles");
                    return await ServiceManager.Need<IDataRepository<Style>>().DeleteAllAsync();
                case GameFeature.GameFeatureTypeEnum.UgcCustomHair:
                    Engine.Log.Info("Deleting hair");
                    return await ServiceManager.Need<HairColorService>().DeleteAllCustomAsync();
                case GameFeature.GameFeatureTypeEnum.UgcCustomSkin:
                    Engine.Log.Info("Deleting skins");
                    return await ServiceManager.Need<SkinColorService>().DeleteAllCustomAsync();
                case GameFeature.GameFeatureTypeEnum.UgcCustomPatterns:
                    Engine.Log.Info("Deleting Patterns");
                    var patterns = ServiceManager.Need<ICustomPatternService>();
                    await patterns.DeleteAllPatternsAsync();
                    // The call above gives no answer that is used here; success means that no
                    // pattern is counted afterwards.
                    return await patterns.GetCustomPatternsCountAsync() == 0;
                default: throw new ArgumentOutOfRangeException(nameof(feature), feature, null);
            }
        }
    }

    /// <summary>The next opening of the menu reads what was saved.</summary>
    public void CleanUp() => Menu = null;

    private static void OnDebuggingAssetLabelClicked(string label) => ClipboardService.SetText(label);

    private static void Reset(Dictionary<string, bool>? states)
    {
        // The keys are copied first, since the loop writes to the dictionary that they come from.
        foreach (var state in states?.Keys.ToArray() ?? []) states![state] = false;
    }

    private DeveloperMenu DeserializeMenu()
    {
        // Filling a new menu lets settings that the text lacks keep their defaults.
        var menu = new DeveloperMenu();
        try
        {
            var text = States.GetState<string>(StateNames.DeveloperMenuSettings);
            if (text == "null") CrashReporter.LogWarning("Deserialized dev menu is null, creating a new menu.");
            else JsonConvert.PopulateObject(text!, menu, reading);
        }
        catch (Exception exception)
        {
            CrashReporter.LogError("Unable to read developer menu json!");
            CrashReporter.LogHandledException(exception);
            // With the saved choices unreadable, the overrides are taken back, if there is a
            // network; the menu is returned without waiting for that.
            if (restoring is not { IsCompleted: false }) (restoring = SetFeatureFlagsFromStatsig()).Forget();
        }
        return menu;
    }

    // Earlier menus knew flags by the names of their constants.
    private void RenameFlags(Dictionary<string, bool> flags)
    {
        // An array, since the loop changes the dictionary. A flag saved as Foo with true, whose
        // value is foo, ends as foo with true; an entry already under foo is overwritten.
        var old = flags.Keys.Where(name => FeatureFlagsHelper.GetFlagValue(name) != null).ToArray();
        foreach (var name in old)
        {
            flags[FeatureFlagsHelper.GetFlagValue(name)!] = flags[name];
            flags.Remove(name);
        }
        if (old.Length > 0) Save();
    }
}

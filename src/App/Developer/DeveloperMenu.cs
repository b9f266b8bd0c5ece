using Moxaris.Services.Configs;
using Moxaris.WardrobeAssets;

namespace Moxaris.Developer;

/// <summary>
/// What developers and testers can change in the running app. It is stored as a document, so members are neither
/// renamed nor moved without thought: rows of the same order keep the order in which they stand here.
/// </summary>
public sealed partial class DeveloperMenu : MenuBase
{
    [Checkbox("Asset Labels", 2)]
    public bool AssetLabels;

    [Checkbox("Asset Toast Message", 3)]
    public bool AssetToastMessage;

    [Checkbox("UGCW QA Tool", 4)]
    public bool UgcwQaToolEnabled;

    [Checkbox("Disable UGC NFT Filter", 5)]
    public bool IsUgcNftFilteringDisabled;

    [Dropdown("Wardrobe Source", 8)]
    public WardrobeAssetSource WardrobeSource;

    [Dropdown("Environment", 9, ReloadSceneWhenChanged: true)]
    public BackendEnvironment Environment = BackendEnvironment.Dev;

    [OverrideContent("Override Content", 9, ReloadSceneWhenChanged: true)]
    public OverrideContentData OverrideContent = new();

    [Dropdown("Haptics Profile", 13)]
    public HapticsProfile HapticsTypes;

    [Submenu("Feature Flag Toggles", 15)]
    public FeatureFlagsSubmenu FeatureFlagsSubmenu = new();

    [Submenu("App State Toggles", 16)]
    public AppStateSubmenu AppStateSubmenu = new();

    [Submenu("Cloud Save", 17)]
    public CloudSaveFeaturesSubmenu CloudSaveFeaturesSubmenu = new();

    [Dropdown("Looks Api Source", 18, ReloadSceneWhenChanged: true)]
    public LooksApiSource LooksApiSource;

    /// <summary>Screens with looks offer to copy and load their avatars.</summary>
    [Checkbox("Looks Dev Tools", 20, ReloadSceneWhenChanged: true)]
    public bool EnableLooksDevtools;

    [Checkbox("Enable Feed Saving", 21, ReloadSceneWhenChanged: true)]
    public bool EnableFeedSaving;

    public enum HapticsProfile { Default, Disabled }
}

public sealed partial class FeatureFlagsSubmenu : Submenu
{
    /// <summary>Whether each flag is on, by its text.</summary>
    [StringToggleGroup("FEATURE TOGGLES", typeof(FeatureFlagsHelper), nameof(FeatureFlagsHelper.AllFlagValues), nameof(FeatureFlagsHelper.AllFlagKeys), 2,
        hasConfirmationButton: true, confirmationButtonRestartsTheApp: true, buttonSetText: "Reset",
        buttonResetText: "Apply", valuesToIgnore: SharedFeatureFlags.NONE)]
    public Dictionary<string, bool> FeatureFlags =
        FeatureFlagsHelper.AllFlagValues.Distinct().ToDictionary(flag => flag, flag => FeatureManager.IsOn(flag));
}

/// <summary>Nothing fills these by itself: a stored menu may bring them.</summary>
public sealed class AppStateSubmenu : Submenu
{
    [AppStateToggleGroup("APP STATE TOGGLES", 1, HasConfirmationButton: true,
        ConfirmationButtonRestartsTheApp: true, ButtonSetText: "Reset", ButtonResetText: "Apply")]
    public Dictionary<string, bool>? AppStates;

    [AppStateToggleGroup("PERMANENT STATE TOGGLES", 2, HasConfirmationButton: true,
        ConfirmationButtonRestartsTheApp: true, ButtonSetText: "Reset", ButtonResetText: "Apply")]
    public Dictionary<string, bool>? PermanentStates;
}

/*
 * Tells people that their version is too old and gives them one button, which opens the store
 * address from AppSettings in the browser.
 */
using Moxaris.Apps;
using Moxaris.Engine.Device;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>This version is too old to go on with.</summary>
public sealed class ForceUpgradeScreen : TavrelScreen<ForceUpgradeBehavior>, IScreenLayout<ForceUpgradeScreen>
{
    [Authored] public OutlineButton linkButton = null!;

    public static void Build(ForceUpgradeScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        page.Announcement("rocket_launch-fill", "Time for an update",
            "This version of Moxaris is too old to go on. The new one brings everything back, and more.");
        screen.linkButton = page.MainButton("Update", "Get the update");
    }

    /// <summary>
    /// The behaviour hooks its handler to the button in linkButton, so Build has to have set that
    /// field by now.
    /// </summary>
    protected override void OnScreenInitialized() => Logic.Initialize();
}

public sealed class ForceUpgradeBehavior(ForceUpgradeScreen screen) : BehaviourBase(screen)
{
    public void Initialize() => screen.linkButton.onClick.Add(GoToStore);

    public static void GoToStore() => Browser.Open(AppSettings.Store);
}

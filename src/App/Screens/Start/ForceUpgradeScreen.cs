using Moxaris.Apps;
using Moxaris.Engine.Device;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>This version is too old to go on with.</summary>
public sealed class ForceUpgradeScreen : TavrelScreen<ForceUpgradeBehavior>, IScreenLayout<ForceUpgradeScreen>
{
    [Authored] public OutlineButton linkButton = null!;

    public static void Build(ForceUpgradeScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        page.Push();
        page.Icon("Icon", "rocket_launch-fill", StyleSheet.Light.Accent, 72);
        page.Gap(StyleSheet.GroupGap);
        page.Label("Title", "Time for an update", StyleSheet.Headline, align: HorizontalAlign.Center);
        page.Label("Text", "This version of Moxaris is too old to go on. The new one brings everything back, and more.",
            StyleSheet.Body, StyleSheet.Light.SecondText, HorizontalAlign.Center);
        page.Push();
        screen.linkButton = page.MainButton("Update", "Get the update");
    }

    protected override void OnScreenInitialized() => Logic.Initialize();
}

public sealed class ForceUpgradeBehavior(ForceUpgradeScreen screen) : BehaviourBase(screen)
{
    public void Initialize() => screen.linkButton.onClick.Add(GoToStore);

    public static void GoToStore() => Browser.Open(AppSettings.Store);
}

/*
 * Tells the user why saving pictures failed and offers the way to the settings where that can
 * help. Build lays out the page with an empty reason, and the behaviour fills it in before each
 * entry from the permission as it is then. The screen itself only connects its two buttons.
 */
using Moxaris.Engine.Device;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Says why nothing could be saved to the user's pictures, and what helps.</summary>
public sealed class GrantPermissionsScreen : TavrelScreen<GrantPermissionsBehavior>, IScreenLayout<GrantPermissionsScreen>
{
    [Authored] public Text Reason = null!;
    [Authored] public OutlineButton SettingsButton = null!;
    [Authored] public OutlineButton BackButton = null!;

    public static void Build(GrantPermissionsScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        (_, screen.Reason) = page.Announcement("photo_library-fill", "Your pictures were not saved", "");
        screen.SettingsButton = page.MainButton("Settings", "Settings");
        screen.BackButton = page.SecondButton("Back", "Back");
    }

    protected override void OnScreenInitialized()
    {
        SettingsButton.onClick.Add(MobileGalleryManager.OpenSettings);
        BackButton.onClick.Add(() => Logic.OnBackClick().Forget());
    }
}

public sealed class GrantPermissionsBehavior(GrantPermissionsScreen screen, IScreenService screens) : BehaviourBase(screen)
{
    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        // Asked anew at each entry, since the user may have changed it in the settings meanwhile.
        var isAllowed = MobileGalleryManager.CheckPermissions();
        screen.Reason.Content = isAllowed ? "There may be no space left, or Moxaris may not write to your pictures. Please check that and try again."
            : "Moxaris may not write to your pictures. Allow it in the settings, and try again.";
        // Hidden when writing is allowed, as the settings can't help with missing space, and also
        // where the gallery has no settings to open.
        screen.SettingsButton.Node.IsActive = !isAllowed && PhotoGallery.Current.HasSettings;
    }

    public Task OnBackClick() => screens.GoBack(TransitionType.None, TransitionType.SlideDown);
}

/*
 * Lays out the dark screen from which the live look is exported, and shows whether there is
 * something to export. Build creates the nodes and fills the fields; OnScreenInitialized reads
 * them, so it must come later, and passes retry, follow and exit presses to Logic. ShowFailure
 * switches between the preview with its three export buttons and the failure message.
 */
using Moxaris.UI.Themes;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Takes the live look out of the app: as a video, as pictures of the outfit, and as pictures for profiles.</summary>
public sealed class ShareMoxariScreen : TavrelScreen<MyLookShareMoxariBehaviour>, IScreenLayout<ShareMoxariScreen>
{
    [Authored] public OutlineButton VideoPreviewExportButton = null!, FullBodyRendersExportButton = null!, ProfileRendersExportButton = null!;
    [Authored] public MoxarisButton FollowUsButton = null!, ExitButton = null!;
    [Authored] public RenderPreview lookPreview = null!;
    [Authored] public StandIn Failure = null!;
    [Authored] public ExportPopupWidget VideoPreviewPopupWidget = null!, OutfitPicsRendersPopupWidget = null!, ProfilePicsRendersPopupWidget = null!;
    /// <summary>
    /// Build passes this object on to VideoPanel, so it has to exist before that. 405 by 720 is
    /// upright 9:16, since 405 × 16 / 9 = 720.
    /// </summary>
    [Authored] public VideoTextureRendererComponents videoTextureRendererComponents = new() { videoWidth = 405, videoHeight = 720 };

    public static void Build(ShareMoxariScreen screen, Node root)
    {
        screen.ScreenOptions.Theme = ThemeType.Dark;
        var page = Area.Page(root, StyleSheet.Dark, StyleSheet.Gap);
        screen.ExitButton = page.BackButton("Exit", "close");
        var look = page.Free("Look").Stretched();
        screen.lookPreview = look.Preview("Preview", 310, 465);
        screen.Failure = look.Failure("").InTheMiddle();
        page.Gap(StyleSheet.Gap);
        screen.VideoPreviewExportButton = page.MainButton("Video", "Video");
        screen.FullBodyRendersExportButton = page.SecondButton("OutfitPictures", "Outfit pictures");
        screen.ProfileRendersExportButton = page.SecondButton("ProfilePictures", "Profile pictures");
        screen.FollowUsButton = page.TextButton("FollowUs", "Follow us");
        screen.VideoPreviewPopupWidget = page.VideoPanel("VideoPanel", "Your video", screen.videoTextureRendererComponents);
        screen.OutfitPicsRendersPopupWidget = page.PicturesPanel("OutfitPanel", "Your outfit", 160);
        screen.ProfilePicsRendersPopupWidget = page.PicturesPanel("ProfilePanel", "Your profile pictures", 180);
    }

    /// <summary>Without its subject the screen has nothing to share. Without words, all is well.</summary>
    public void ShowFailure(string words)
    {
        // The text alone decides: "" brings the preview and the exports back, while words such as
        // "Your look could not be loaded." take them away.
        var hasFailed = words.Length > 0;
        Failure.Say(words, hasFailed);
        lookPreview.Node.IsActive = !hasFailed;
        // Follow us and Exit are left out, so there is still a way off the screen after a failure.
        foreach (var button in (OutlineButton[])[VideoPreviewExportButton, FullBodyRendersExportButton, ProfileRendersExportButton])
            button.isEnabled = !hasFailed;
    }

    protected override void OnScreenInitialized()
    {
        Failure.WayOn.onClick.Add(() => Logic.Load());
        FollowUsButton.onClick.Add(() => Logic.OnFollowUsClick());
        ExitButton.onClick.Add(() => Logic.OnExitClick().Forget());
    }
}

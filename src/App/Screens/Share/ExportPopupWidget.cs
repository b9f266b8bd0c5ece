/*
 * Builds and drives the bottom panel that offers something for saving or sharing, either as two
 * pictures or as a video. ExportPanels makes the controls and puts them into an ExportPopupWidget,
 * which from then on only changes how they look. The code that opens it connects the three
 * buttons, calls Open, and then either SetPreviews and SetButtonsEnabled(true), or ShowFailure.
 * SetBusy locks the panel while a choice is being carried out, and Close or SetHidden takes it
 * away.
 */
using Moxaris.Engine.Text;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Shows something that can leave the app, and asks whether it is to be saved or shared.</summary>
public sealed class ExportPopupWidget : BottomPanelWidget
{
    [Authored] public OutlineButton DownloadButton = null!, ShareButton = null!;
    [Authored] public MoxarisButton CancelButton = null!;
    [Authored] public Text Message = null!;

    /// <summary>Null in the panel that shows a video.</summary>
    [Authored] public RenderPreview? Preview, TransparentPreview;

    public Listeners OnDownloadButtonClick => DownloadButton.onClick;

    public Listeners OnShareButtonClick => ShareButton.onClick;

    public Listeners OnCancelButtonClick => CancelButton.onClick;

    /// <summary>Nothing is there to be saved yet.</summary>
    public async Task Open()
    {
        // The components are switched on first and all texts are reset before the layout is
        // rebuilt, so the panel slides in with the measures of its new content and nothing left of
        // the last opening. Cancel stays usable while the other two buttons wait.
        SetComponentsActive(true);
        Preview?.SetStateRendering();
        TransparentPreview?.SetStateRendering();
        Message.Content = "";
        SetButtonsEnabled(false);
        CancelButton.Interactable = true;
        Layout.Rebuild(PanelRectTransform);
        SetHiddenState();
        await SlideIn();
    }

    public Task Close() => SlideOut();

    /// <summary>At once.</summary>
    public void SetHidden()
    {
        SetHiddenState();
        SetComponentsActive(false);
    }

    /// <summary>
    /// Turns on no buttons: the caller does that with SetButtonsEnabled(true).
    /// </summary>
    public void SetPreviews(ShareMoxariExport pictures)
    {
        Preview?.SetStateRendered(pictures.Export);
        TransparentPreview?.SetStateRendered(pictures.TransparentExport);
    }

    /// <summary>Nothing comes any more that could be saved.</summary>
    public void ShowFailure(string message)
    {
        Preview?.SetStateEmpty();
        TransparentPreview?.SetStateEmpty();
        Message.Content = message;
        // Takes "Loading..." off the buttons but leaves them disabled as Open left them, so Cancel
        // is the way out.
        NameButtons();
    }

    public void SetButtonsEnabled(bool isOn)
    {
        if (isOn) NameButtons();
        else (DownloadButton.ButtonText.Content, ShareButton.ButtonText.Content) = ("Loading...", "Loading...");
        // Turning off happens at once, so that no press slips in while work begins.
        foreach (var button in (OutlineButton[])[DownloadButton, ShareButton])
            if (isOn) button.SetButtonEnabled(true);
            else button.SetButtonEnabledImmediate(false);
    }

    /// <summary>What is on its way out needs what the panel shows, so it can't be cancelled.</summary>
    public void SetBusy(bool isBusy)
    {
        SetButtonsEnabled(!isBusy);
        CancelButton.Interactable = !isBusy;
    }

    private void NameButtons() => (DownloadButton.ButtonText.Content, ShareButton.ButtonText.Content) = ("Save to Camera Roll", "Share");
}

/// <summary>Adds such panels to screens.</summary>
public static class ExportPanels
{
    private const float Height = 240, Cell = 12;

    /// <param name="width">Of each of the two pictures.</param>
    public static ExportPopupWidget PicturesPanel(this Area area, string name, string title, float width) => area.ExportPanel(name, title, (panel, popup) =>
    {
        var row = panel.Row("Previews", 12, alignment: ChildAlignment.MiddleCenter).Sized(-1, Height);
        popup.Preview = row.Preview("Picture", width, Height);
        popup.TransparentPreview = row.Preview("Transparent", width, Height);
        // One texel makes one cell: a width of 180 gives 180 / 12 = 15 columns and 240 / 12 = 20
        // rows, and a remainder is cut off by the cast. It takes no hits.
        var ground = new Node("Chequers", popup.TransparentPreview.RenderedGroupRectTransform.Node).Add<RawImage>(set =>
            (set.Texture, set.CornerRadius, set.IsHitTarget) = (Chequers((int)(width / Cell), (int)(Height / Cell)), StyleSheet.CardCorner, false));
        ground.Rect.Fill();
        // First among its siblings, so that it is drawn behind the transparent picture.
        ground.Node.MoveFirst();
    });

    public static ExportPopupWidget VideoPanel(this Area area, string name, string title, VideoTextureRendererComponents video) =>
        area.ExportPanel(name, title, (panel, _) =>
        {
            const float Tall = 380;
            var preview = panel.Free("Preview", -1, Tall);
            var frame = preview.Free("Video");
            // Keeps the shape of the video at a fixed height: 1080 by 1920 gives 380 * 1080 / 1920
            // = 213.75 wide. Tall is a float and comes first, so nothing is rounded to whole
            // numbers.
            frame.Rect.SizeDelta = new(Tall * video.VideoWidth / video.VideoHeight, Tall);
            var picture = frame.Node.Add<RawImage>(set => (set.CornerRadius, set.IsHitTarget, set.Enabled) = (StyleSheet.CardCorner, false, false));
            (video.targetImage, video.previewGroup, video.videoGroup) = (picture, preview.Rect, frame.Rect);
        });

    /// <summary>
    /// Calls show between title and message, so the previews stand between them. Both main buttons
    /// start without a text, which SetButtonsEnabled gives them.
    /// </summary>
    private static ExportPopupWidget ExportPanel(this Area area, string name, string title, Action<Area, ExportPopupWidget> show) =>
        area.BottomPanel<ExportPopupWidget>(name, (panel, popup) =>
        {
            panel.Label("Title", title, StyleSheet.Title, align: HorizontalAlign.Center);
            show(panel, popup);
            popup.Message = panel.Label("Message", "", StyleSheet.Small, panel.Colors.SecondText, HorizontalAlign.Center);
            popup.DownloadButton = panel.MainButton("Download", "");
            popup.ShareButton = panel.SecondButton("Share", "");
            popup.CancelButton = panel.TextButton("Cancel", "Cancel", panel.Colors.SecondText);
        });

    /// <summary>The ground on which one sees that a picture is clear around somebody.</summary>
    private static Texture Chequers(int columns, int rows)
    {
        var picture = new Texture(columns, rows, "Chequers") { Filter = FilterMode.Point };
        // Neighbours differ because the sum of column and row changes by one: (0, 0) is even and
        // gets Background, (1, 0) and (0, 1) are odd and get Line.
        for (var y = 0; y < rows; y++)
            for (var x = 0; x < columns; x++) picture.SetPixel(x, y, (x + y) % 2 == 0 ? StyleSheet.Light.Background : StyleSheet.Light.Line);
        picture.Apply();
        return picture;
    }
}

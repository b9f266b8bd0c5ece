namespace Moxaris.UI.Widgets;

/// <summary>Shows the two pictures of the avatar that can be downloaded while they are made.</summary>
public sealed class ProfileRendersPopupWidget : BottomPanelWidget
{
    [Authored] public OutlineButton DownloadButton = null!;
    [Authored] public MoxarisButton CancelButton = null!;
    [Authored] public RenderPreview ProfilePreview = null!;
    [Authored] public RenderPreview FullbodyPreview = null!;

    public Listeners OnDownloadButtonClick => DownloadButton.onClick;

    public Listeners OnCancelButtonClick => CancelButton.onClick;

    public async Task Open()
    {
        SetComponentsActive(true);
        SetHidden();
        SetProfileRendering();
        SetFullbodyRendering();
        SetDownloadButtonDisabled();
        await SlideIn();
    }

    public Task Close() => SlideOut();

    public void SetHidden() => SetHiddenState();

    public void SetProfileRendering() => ProfilePreview.SetStateRendering();

    public void SetFullbodyRendering() => FullbodyPreview.SetStateRendering();

    public void SetProfilePreview(Texture profile) => ProfilePreview.SetStateRendered(profile);

    public void SetFullbodyPreview(Texture fullbody) => FullbodyPreview.SetStateRendered(fullbody);

    public void SetDownloadButtonDisabled()
    {
        DownloadButton.ButtonText.Content = "Loading...";
        DownloadButton.SetButtonEnabledImmediate(false);
    }

    public void SetDownloadButtonEnabled()
    {
        DownloadButton.ButtonText.Content = "Save to Camera Roll";
        DownloadButton.SetButtonEnabled(true);
    }
}

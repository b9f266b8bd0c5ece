using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.UI.Scroller;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>
/// A sheet with the kept styles. Whoever opens it shows the chosen one on the cloth, and puts back what was there before when it
/// closes without a choice.
/// </summary>
public sealed class StylesGallery : Component
{
    /// <summary>How high the sheet has to be to show some.</summary>
    private const float OneRow = 224;

    [Authored] public ExpandableGalleryItemPicker _galleryItemPicker = null!;
    [Authored] public UgcStylesGalleryDataSource _ugcStylesGalleryDataSource = null!;
    [Authored] public OkCancelPopupWidget deleteConfirmationPopup = null!;
    [Authored] public Spinner busy = null!;
    [Authored] public MoxarisButton _closeButton = null!;
    [Authored] public MoxarisButton _deleteButton = null!;
    [Authored] public MoxarisButton _submitButton = null!;

    private Style? currentSelected;
    private bool isOpen, styleWasSubmitted;

    public event Action<Style>? StyleSelected;

    public event Action<Style?>? CloseAndDiscardRequested;

    public event Action<Style>? DeleteSelectedRequested;

    public event Action<Style?>? CloseAndSubmitRequested;

    private static IDataRepository<Style> Styles => ServiceManager.Need<IDataRepository<Style>>();

    /// <param name="seen">Where the cloth is seen. It stays so until somebody pulls the sheet up.</param>
    public void Show(RectTransform seen)
    {
        if (isOpen) return;
        (isOpen, styleWasSubmitted) = (true, false);
        Choose(null);
        // It may still be on its way out.
        _galleryItemPicker.Hidden -= OnHidden;
        _galleryItemPicker.Hidden += OnHidden;
        _ugcStylesGalleryDataSource.StyleSelected += OnStyleSelected;
        _closeButton.onClick.Add(Hide);
        _deleteButton.onClick.Add(OnDeleteRequested);
        _submitButton.onClick.Add(OnSubmitRequested);
        _ugcStylesGalleryDataSource.Initialize(Styles, ServiceManager.Need<StyleThumbnailRenderer>());
        _galleryItemPicker.Show(_ugcStylesGalleryDataSource);
        var (panel, screen) = (_galleryItemPicker._panel, Node.Rect!);
        panel.SetStateSize((int)GalleryItemPickerPanelState.QuarterSize,
            Math.Max(OneRow, seen.TransformBoundsTo(screen).Min.Y - screen.Rect.Min.Y));
        panel.SetState((int)GalleryItemPickerPanelState.QuarterSize);
    }

    public void Hide()
    {
        Close();
        _galleryItemPicker.Hide();
    }

    // It was closed by a button before, or has just been pulled down. Until now the pictures were to be seen.
    private void OnHidden()
    {
        Close();
        _galleryItemPicker.Hidden -= OnHidden;
        _ugcStylesGalleryDataSource.Dispose();
    }

    private void Close()
    {
        if (!isOpen) return;
        isOpen = false;
        _ugcStylesGalleryDataSource.StyleSelected -= OnStyleSelected;
        _closeButton.onClick.Remove(Hide);
        _deleteButton.onClick.Remove(OnDeleteRequested);
        _submitButton.onClick.Remove(OnSubmitRequested);
        if (!styleWasSubmitted) CloseAndDiscardRequested?.Invoke(currentSelected);
    }

    private void OnStyleSelected(Style newStyle)
    {
        Choose(newStyle);
        StyleSelected?.Invoke(newStyle);
    }

    private void Choose(Style? style)
    {
        currentSelected = style;
        _deleteButton.Interactable = style != null;
    }

    private void OnSubmitRequested()
    {
        styleWasSubmitted = true;
        CloseAndSubmitRequested?.Invoke(currentSelected);
        Hide();
    }

    private void OnDeleteRequested() => DeleteAsync().Forget();

    private async Task DeleteAsync()
    {
        if (currentSelected is not { } style || !await deleteConfirmationPopup.AskAsync()) return;
        if (!await PassingNotice.UnlessDone("The style wasn't deleted. Please try again.", () => busy.ShowWhile(() => Styles.DeleteAsync(style.Id)))) return;
        DeleteSelectedRequested?.Invoke(style);
        if (currentSelected == style) Choose(null);
        if (isOpen) await _galleryItemPicker.RefreshData();
    }
}

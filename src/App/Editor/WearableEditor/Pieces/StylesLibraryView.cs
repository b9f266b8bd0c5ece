/*
 * Lists the kept styles beside buttons to confirm and discard, and turns clicks into events.
 * StylesLibraryView also offers two steps to await: the question before a deletion, and a spinner
 * while the deletion runs. Each StyleEntryView waits in a queue to render the thumbnail of its
 * style, and shows a delete icon while selected.
 */
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Utils;
using Moxaris.UI.Widgets;
using Moxaris.Utils;

namespace Moxaris.CustomWearables.View;

/// <summary>The styles that the user kept, to try and to choose.</summary>
public sealed class StylesLibraryView : Component, IStylesLibraryView
{
    [Authored] public Button discardButton = null!, confirmButton = null!;
    [Authored] public CanvasGroup confirmButtonCanvasGroup = null!;
    [Authored] public OkCancelPopupWidget deleteConfirmationPopup = null!;
    [Authored] public UgcwCategorizedStyleEntries stylesView = null!;
    [Authored] public Spinner busy = null!;
    [Authored] public float confirmButtonDisabledAlpha = 0.4f;

    /// <summary>Says how to get the first one.</summary>
    [Authored] public Node nothingYet = null!;

    private readonly SingleCategoryItems<Style> categorizedStyles = new();

    public event Action? DiscardClicked;

    public event Action? ConfirmedClicked;

    public event Action<Style>? StyleClicked;

    public void SetStyles(IEnumerable<Style> styleEntries)
    {
        categorizedStyles.SetItems(styleEntries);
        stylesView.SetItems(categorizedStyles);
        // Counted in the filled collection, so styleEntries needn't be run through again here. It
        // has to follow SetItems.
        nothingYet.IsActive = categorizedStyles.GetItemCount(null) == 0;
    }

    public void SetStyleSelected(Style? entry) => stylesView.SetSelectedItem(entry, doFocus: false);

    /// <summary>
    /// Clickability and look change together: with the default alpha, a disabled button is drawn at
    /// 0.4 and an enabled one at 1.
    /// </summary>
    public void SetConfirmEnabled(bool enabled) =>
        (confirmButton.Interactable, confirmButtonCanvasGroup.Alpha) = (enabled, enabled ? 1 : confirmButtonDisabledAlpha);

    public Task<bool> AskForDeleteConfirmationAsync() => deleteConfirmationPopup.AskAsync();

    /// <summary>
    /// Takes a function rather than a running task, so the deletion starts under the spinner's
    /// control; its result is handed back.
    /// </summary>
    public Task<bool> ShowWhile(Func<Task<bool>> deletion) => busy.ShowWhile(deletion);

    protected override void OnCreated()
    {
        stylesView.ItemClicked += style =>
        {
            if (style != null) StyleClicked?.Invoke(style);
        };
        discardButton.Clicked.Add(() => DiscardClicked?.Invoke());
        confirmButton.Clicked.Add(() => ConfirmedClicked?.Invoke());
    }
}

/// <summary>A ball of cloth in the style. Chosen, it can be deleted by another tap.</summary>
public sealed class StyleEntryView : ThumbnailView<Style>
{
    [Authored] public Node deleteIcon = null!;

    protected override async Task<Ref<Texture>> LoadThumbnailAsync(Style item)
    {
        // Taken before the wait, so it stands for this binding. Asked for afterwards, it could
        // belong to another style that the entry has been given since.
        var binding = GetBindingCancellationToken();
        // Those that are flung past need no picture, and the others come one by one.
        await OperationQueue.EnqueueAsync(OperationCost.High);
        return binding.IsCancellationRequested ? default : await ServiceManager.Need<StyleThumbnailRenderer>(this).RenderStyleThumbnailAsync(item);
    }

    /// <summary>
    /// Goes by id, so a style that was loaded anew still counts as the one already shown.
    /// </summary>
    protected override bool IsSame(Style item, Style? other) => item.Id == other?.Id;

    protected override void ShowSelected(bool isSelected)
    {
        base.ShowSelected(isSelected);
        // The icon is only a hint; the deletion is started by a click on the selected entry
        // itself.
        deleteIcon.IsActive = isSelected;
    }
}

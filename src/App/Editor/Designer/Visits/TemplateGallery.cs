/*
 * Runs one visit to the template gallery, from opening it to a yes or no. ChooseAsync wires the
 * gallery and its data source together, then waits on a completion that Accept sets to true and
 * Close to false. Meanwhile a press on an item disables the accept button, the data source reports
 * the outcome, and ShowAsync enables the button again once the avatar is up to date. The finally
 * block undoes the wiring however the wait ends.
 */
using Moxaris.Customization.Framework;
using Moxaris.Customization.PluroEditor;
using Moxaris.Stage;

namespace Moxaris.Customization.Designer;

/// <summary>Asks what somebody wants to design. What they pick is on the avatar at once, which stands in the small window.</summary>
/// <param name="show">Ends when the avatar wears what is picked.</param>
internal sealed class TemplateGallery(Customizer editor, Func<Task> show)
{
    private readonly UgcTemplatesItemPickerDataSource templates = ServiceManager.Make<UgcTemplatesItemPickerDataSource>();
    private readonly FilteredGallery gallery = editor.View.Overlay<FilteredGallery>("Ugc-Template-Gallery", VisitTemplates.TemplateGallery);
    private readonly Completion<bool> answer = new();
    /// <summary>
    /// Counts presses on items, so that a showing that ends late can tell whether another press
    /// came after it began.
    /// </summary>
    private int picks;

    private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    /// <summary>False when they leave without anything.</summary>
    public async Task<bool> ChooseAsync()
    {
        var asked = Design.CurrentCategory;
        templates.Initialize(asked);
        // Kinds that can't be designed have no chip.
        var selected = Math.Max(0, templates.FilterOptions.FindLastIndex(option => option.filterId == asked));
        // Initialize took the category that was asked for, which may have no chip. FindLastIndex
        // then gives -1, Max makes it 0, and the list follows the first chip, so chip and list
        // agree.
        templates.UpdateCategory(templates.FilterOptions[selected].filterId);
        gallery.SetFilterOptions(templates.FilterOptions, selected);
        gallery.FilterSelected += Filter;
        gallery.CloseGalleryRequested += Close;
        gallery.AcceptButtonSelected += Accept;
        gallery.OnItemSelected += Wait;
        templates.TemplateSelected += Show;
        // A missing template goes the same way as a found one, because Wait has disabled the
        // button and the former design may still be taken.
        templates.TemplateMissing += Show;
        PictureInPictureUtils.EnableAvatarPreview().Forget();
        try
        {
            gallery.Show(templates);
            gallery.AcceptButton.SetButtonEnabledImmediate(false);
            CountAsync().Forget();
            return await answer;
        }
        finally
        {
            PictureInPictureUtils.DisableAvatarPreview();
            // The handlers go before Hide, which can lead back to Close by way of the picker's
            // Hidden event.
            gallery.FilterSelected -= Filter;
            gallery.CloseGalleryRequested -= Close;
            gallery.AcceptButtonSelected -= Accept;
            gallery.OnItemSelected -= Wait;
            templates.TemplateSelected -= Show;
            templates.TemplateMissing -= Show;
            if (gallery.IsAlive()) gallery.Hide();
            templates.Dispose();
        }
    }

    public void Close() => answer.TrySetResult(false);

    private void Accept()
    {
        if (Design.Template != null) answer.TrySetResult(true);
    }

    private void Filter(int index, string filterId)
    {
        Design.CurrentSelectedTemplateCategory = filterId;
        templates.UpdateCategory(filterId);
        gallery.RefreshData().Forget();
    }

    private async Task CountAsync()
    {
        for (var i = 0; i < templates.FilterOptions.Count; i++)
        {
            var filter = templates.FilterOptions[i].filterId;
            var count = (await templates.Provider.GetAllIdsAsync(filter.Length > 0 ? filter : null))?.Count ?? 0;
            // Counting runs beside the visit, so the gallery is left alone once there is an
            // answer.
            if (answer.IsCompleted) return;
            gallery.SetFilterCount(i, count);
        }
    }

    private void Wait()
    {
        picks++;
        gallery.AcceptButton.SetButtonEnabled(false);
    }

    private void Show() => ShowAsync().Forget();

    // Only the newest one can be taken.
    private async Task ShowAsync()
    {
        // Say the first press is being shown with mine at 1 and a second press raises picks to 2:
        // when the first showing ends, 1 is not 2 and the button stays disabled.
        var mine = picks;
        await show();
        if (mine == picks && !answer.IsCompleted && Design.Template != null) gallery.AcceptButton.SetButtonEnabled(true);
    }
}

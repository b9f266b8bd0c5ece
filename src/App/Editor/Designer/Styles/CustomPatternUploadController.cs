/*
 * Runs one pattern import at a time, from the options popup to the finished pattern.
 * ImportPatternAsync opens the popup and waits on a completion, which ChooseAsync fills with the
 * pattern or Cancel with null, whichever comes first. The steps in between check that completion
 * after long waits, so a cancelled import ends without a pattern. Initialize has to come before
 * everything else, and Dispose takes off the handlers it added.
 */
using Moxaris.Components.Avatars.Context;
using Moxaris.Core;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Actions;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>Makes a pattern of a photo that the user chooses.</summary>
public sealed class CustomPatternUploadController
{
    private const string Added = "New pattern added", Failed = "Failed to add new pattern";
    private const float FadeTime = 0.5f, MessageTime = 3;

    private OkCancelPopupWidget uploadPhotoWidget = null!, incorrectPhotoWidget = null!, grantPermission = null!;
    private MultiOptionPopupWidget optionsPopup = null!;
    private ToastMessage toast = null!;
    private RectTransform loadingInteractionBlocker = null!;
    /// <summary>
    /// Not null only while an import is under way; the callers, the popup's option and Cancel meet
    /// here.
    /// </summary>
    private Completion<Pattern?>? import;

    /// <summary>
    /// The blocker is inactive outside an import, so the search has to include inactive nodes.
    /// </summary>
    private MoxarisButton StopWaiting => loadingInteractionBlocker.Node.GetBelow<MoxarisButton>(includeInactive: true)!;

    private static MoxarisAppStateManager StateManager => ServiceManager.Need<MoxarisAppStateManager>();

    public void Initialize(OkCancelPopupWidget uploadPhotoWidget, OkCancelPopupWidget incorrectPhotoWidget, OkCancelPopupWidget grantPermission,
        MultiOptionPopupWidget optionsPopup, ToastMessage toast, RectTransform loadingInteractionBlocker)
    {
        (this.uploadPhotoWidget, this.incorrectPhotoWidget, this.grantPermission) = (uploadPhotoWidget, incorrectPhotoWidget, grantPermission);
        (this.optionsPopup, this.toast, this.loadingInteractionBlocker) = (optionsPopup, toast, loadingInteractionBlocker);
        optionsPopup.CloseButtonClicked += Cancel;
        StopWaiting.onClick.Add(Cancel);
        grantPermission.OnOkButtonClicked.Add(MobileGalleryManager.OpenSettings);
    }

    public void Dispose()
    {
        optionsPopup.CloseButtonClicked -= Cancel;
        StopWaiting.onClick.Remove(Cancel);
        grantPermission.OnOkButtonClicked.Remove(MobileGalleryManager.OpenSettings);
    }

    /// <returns>Null when the user left it, or when it didn't work, which they are told.</returns>
    public async Task<Pattern?> ImportPatternAsync()
    {
        // A second caller joins the running import and gets the same result, instead of opening
        // the popup again.
        if (import != null) return await import;
        import = new();
        Refresh();
        optionsPopup.Show();
        try
        {
            return await import;
        }
        finally
        {
            import = null;
            // Runs after a cancel too, so the blocker goes away at once, even if the photo is
            // still being worked on.
            loadingInteractionBlocker.Node.IsActive = false;
        }
    }

    /// <summary>Whoever waits for a pattern gets none.</summary>
    public void Cancel() => import?.TrySetResult(null);

    private void Refresh()
    {
        optionsPopup.SetHeader("Select an image", "to create a new pattern.");
        optionsPopup.SetOptions([new ActionDrawerOption { displayName = "Choose from library", onClick = () => ChooseAsync().Forget() }]);
    }

    private async Task ChooseAsync()
    {
        // Held in a local, because the field is cleared on cancel and may belong to a later import
        // by the time this one ends.
        if (import is not { } asked) return;
        Pattern? pattern = null;
        try
        {
            if (await IsExplainedAsync()) pattern = await ImportNewPatternFlow(asked);
        }
        finally
        {
            // Also reached when a step throws, so the waiting caller gets null instead of hanging.
            // After a cancel the completion already has its result, and this does nothing.
            asked.TrySetResult(pattern);
        }
    }

    /// <summary>The first time, people hear what becomes of their photo.</summary>
    private async Task<bool> IsExplainedAsync()
    {
        if (StateManager.HasState(StateNames.HasViewedUploadPhotoWidget)) return true;
        // Noted before the answer is known: whoever declines isn't asked again, and the next try
        // goes straight to the photo.
        StateManager.SetPermanentState(StateNames.HasViewedUploadPhotoWidget, true);
        return await uploadPhotoWidget.AskAsync();
    }

    /// <summary>Whoever goes on meanwhile would leave the photo behind, so that takes a press on "Cancel".</summary>
    private async Task<Pattern?> ImportNewPatternFlow(Completion<Pattern?> asked)
    {
        loadingInteractionBlocker.Node.IsActive = true;
        var photo = await ServiceManager.Need<IImageImportingService>().ChoosePatternPhotoAsync(incorrectPhotoWidget, grantPermission);
        // The user may have cancelled while choosing, and then nothing is uploaded.
        return photo == null || asked.IsCompleted ? null : await CreateAsync(photo, asked);
    }

    private async Task<Pattern?> CreateAsync(Texture photo, Completion<Pattern?> asked)
    {
        var usual = ServiceManager.Need<ICustomWearableService>().Validator.CreateDefaultPattern();
        var patterns = ServiceManager.Need<ICustomPatternService>();
        var pattern = await patterns.AddAsync(photo, usual);
        if (asked.IsCompleted)
        {
            // The cancel came while the pattern was being added, so it already exists and has to
            // be deleted, or it would stay behind though the caller got null. No message is shown
            // in this case.
            if (pattern != null) await patterns.DeletePatternAsync(pattern.TextureId!);
            return null;
        }
        if (pattern != null) toast.ShowMessageSuccess(FadeTime, MessageTime, Added);
        else toast.ShowMessageError(FadeTime, MessageTime, Failed);
        return pattern;
    }
}

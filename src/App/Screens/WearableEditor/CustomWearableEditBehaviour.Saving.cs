using Moxaris.CustomWearables.Model;
using Moxaris.Models;
using Moxaris.Services.Client;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>
/// Keeps the design in the closet. Until it is there, a failure leads back into the editor with everything as it was. From
/// then on it is safe, and whatever else fails is only told.
/// </summary>
public partial class CustomWearableEditBehaviour
{
    /// <summary>Of the design that was saved last. Null when it couldn't be saved.</summary>
    protected string? _lastEditedWearableId;

    /// <summary>Something new gets it at the first try to save it, and keeps it, so that it never becomes two.</summary>
    private string? wearableId;
    private bool isSaving;

    /// <summary>Ends when the next screen is there, and the avatar wears the design where that was asked for.</summary>
    public async Task SaveWearableAsync(bool equipAfter)
    {
        if (isSaving || editor == null || garment == null) return;
        isSaving = true;
        editorView!.Node.IsActive = false;
        _Screen.loadingIcon.Show();
        var (isStored, problem) = (false, "Failed to save wearable!");
        try
        {
            isStored = await StoreAsync();
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            if (ApiException.ReasonIn(exception) is { } reason) problem += $" {reason}.";
        }
        isSaving = false;
        _Screen.loadingIcon.Hide();
        if (!isStored)
        {
            CrashReporter.LogError("Failed to save wearable " + wearableId);
            if (editor == null) return;
            GoOnEditing();
            _Screen.errorPopup.Show(problem, "Keep editing", tryAgain: () => SaveWearableAsync(equipAfter).Forget());
            return;
        }
        kept = editor?.Export();
        OnStored(_lastEditedWearableId!, wearable!);
        await TransitionScreenAfterSaving(_lastEditedWearableId!, equipAfter);
    }

    /// <summary>The design is safe, and the screen doesn't change yet.</summary>
    protected virtual void OnStored(string id, Wearable design) { }

    private async Task<bool> StoreAsync()
    {
        editor!.Export(ref wearable);
        wearable!.TemplateId = UgcTemplate.AddressOf(wearable.TemplateId);
        garment!.Rest();
        await garment.Render.ApplyWearableAsync(wearable);
        var picture = icons.RenderSkinIcon(wearable.TemplateId, garment.Render);
        if (picture == null) return false;
        byte[] icon;
        try
        {
            icon = await ImageCodec.EncodePngAsync(picture);
        }
        finally
        {
            picture.Destroy();
        }
        var isThriftable = FeatureManager.IsOn(TavrelFeatureFlags.ThriftingM1);
        _lastEditedWearableId = await wearables.CreateWearableAsync(wearable, icon, wearableId ??= Guid.NewGuid().ToString(), isThriftable);
        return !string.IsNullOrEmpty(_lastEditedWearableId);
    }

    private async Task TransitionScreenAfterSaving(string id, bool equipAfter)
    {
        var isFromAvatar = isForAvatar;
        var next = isFromAvatar ? ScreenName.AvatarScreen : equipAfter ? ScreenName.SceneCreatorScreen : ScreenName.CustomTemplateSelectionScreen;
        // At home it is worn as soon as people see themselves; the wheel first has to know what they wore before.
        var dressing = equipAfter && !isFromAvatar ? PutOnAsync(id, keepsAvatar: true) : Task.CompletedTask;
        await screens.TransitionTo(next);
        await (isFromAvatar ? PutOnAsync(id, keepsAvatar: false) : dressing);
    }

    private async Task PutOnAsync(string id, bool keepsAvatar)
    {
        var isWorn = await CrashReporter.GuardAsync(async () =>
        {
            await avatar.LoadAsync(filterNonPersistentAttributes: false);
            await avatar.Controller!.WearNewestAsync(id);
            if (keepsAvatar) await avatar.SaveChangesAsync();
        });
        if (isWorn) return;
        var isPutOn = avatar.Controller?.Outfit?.IsAssetEquipped(id) == true;
        PassingNotice.ShowError(isPutOn ? "It's put on, but your avatar could not be saved." : "It's in your closet, but not put on.",
            () => PutOnAsync(id, keepsAvatar));
    }
}

using Moxaris.Accounts;
using Moxaris.Closet;
using Moxaris.Customization.Framework;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.Services.Client;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>
/// Where a visit of the designer begins and ends. It has nothing to edit itself: who comes with a design, or picks something in the gallery,
/// is led on to the first step. However the visit ends, the design is stored, or the avatar stands there as before.
/// </summary>
public abstract class DesignerRoot(IWearableService wearables, IAccountService? account, Lazy<DesignSupplies>? supplies) : CustomizationControllerBase
{
    private Customizer editor = null!;
    private DesignVisit? visit;
    private TemplateGallery? gallery;
    private GarmentCamera? camera;
    private Wearable? opened;
    private bool isStarted, isIdDecided, isCopy;
    private Task<bool> finishing = Task.FromResult(true);

    public enum PopupAction { SaveToCloset = 0, SaveAndWear = 1, Discard = 2, Cancel = 3 }

    private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    public override async Task<bool> TryToInitialize(Customizer customizer)
    {
        await CustomizationContext.Picks.SettleAsync();
        if (CustomizationContext.CurrentCustomizableAvatar is not { } avatar) return false;
        (editor, isStarted, isIdDecided, isCopy) = (customizer, false, false, false);
        // What was chosen for the design before isn't on this one.
        (CustomizationContext.CurrentUgcRegionEditState, CustomizationContext.CurrentSelectedImagePlacementAssetId) = (UgcRegionEditState.Regions, null);
        CustomizationContext.HasImagePlacementBeenApplied = false;
        var mine = visit = new(avatar);
        editor.Stopping += LeaveAsync;
        supplies?.Value.GatherAsync().Forget();
        if (Design.Template != null)
        {
            mine.ShowAsync().Forget();
            return true;
        }
        gallery = new(editor, mine.ShowAsync);
        var isChosen = await gallery.ChooseAsync();
        gallery = null;
        if (isChosen) return true;
        await EndVisitAsync();
        editor.FinishingEdit(isKept: false);
        return false;
    }

    public override void StartCustomization()
    {
        if (!isStarted) opened = Design.Wearable?.DeepCopy();
        isStarted = true;
        AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.UgcRootCustomizationStarted);
        editor.GivesUp = GivesUpAsync;
        CustomizationContext.CurrentVirtualCameraController?.ActivateVirtualCamera(WearableCameras.Of(Design.CurrentSubcategory));
        camera = GarmentCamera.Make(editor.View);
        editor.GoToEditItemNode();
    }

    public override void StopCustomization() => AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.UgcRootCustomizationStopped);

    /// <summary>The visit goes on in the other steps, unless something else was asked for before it began.</summary>
    public override void Dispose()
    {
        if (!isStarted) EndVisitAsync().Forget();
    }

    public override bool HasCreateAction() => true;

    public override bool HasDiscardAction() => true;

    public override async Task<bool> OnDiscardAsync() => await OnFinishEditingAsync(await GivesUpAsync() ? PopupAction.Discard : PopupAction.Cancel);

    /// <returns>Whether the visit is over.</returns>
    protected Task<bool> OnFinishEditingAsync(PopupAction action) => finishing = FinishAsync(action);

    protected Task<bool> AskAsync(string id, Template question) => editor.View.Overlay<OkCancelPopupWidget>(id, question).AskAsync();

    private async Task<bool> FinishAsync(PopupAction action)
    {
        if (action == PopupAction.Cancel || visit is not { IsOver: false } mine) return false;
        var (id, templateId) = (Design.WearableId, Design.Wearable?.TemplateId);
        if (action == PopupAction.Discard) Report(CustomizationAnalyticsEvents.UgcRootDiscardEvent, id, templateId);
        else if (!await SaveAsync(mine, isWorn: action == PopupAction.SaveAndWear)) return false;
        // Who was called away may design something else by now.
        if (visit != mine) return true;
        await EndVisitAsync();
        editor.FinishingEdit(isKept: action != PopupAction.Discard);
        CustomizationContext.CurrentVirtualCameraController?.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera);
        return true;
    }

    // Until it is stored and, if wanted, worn, everything stays as it is.
    private async Task<bool> SaveAsync(DesignVisit mine, bool isWorn)
    {
        var (panel, templateId) = (editor.View.Overlay<SaveRestoreWidget>("save-screen-widget", VisitTemplates.Saving), Design.Wearable?.TemplateId);
        var (problem, isSaved) = ("Your design could not be saved. Please try again.", false);
        await panel.Open("Saving your design...");
        try
        {
            var id = await SaveWearable(mine);
            Report(CustomizationAnalyticsEvents.UgcRootSaveEvent, id, templateId);
            isSaved = id.Length > 0;
            if (!isSaved) return false;
            if (!isWorn)
            {
                problem = "";
                AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.SaveToClosetWearableCreationEvent);
                return true;
            }
            if (mine.IsOver) return true;
            problem = "Your design is in your closet, but it can't be put on right now. Please try again.";
            if (await mine.EquipWearable(id) is not { } change) return false;
            problem = "";
            editor.RegisterCommand(change, onMainStack: true);
            Report(CustomizationAnalyticsEvents.UgcRootEquipWearableEvent, id, templateId, ("action", "EquipItem"));
            return true;
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            if (ApiException.ReasonIn(exception) is { } reason) problem = $"Your design could not be saved. {reason}.";
            return false;
        }
        finally
        {
            if (panel.IsAlive()) await panel.Close();
            if (problem.Length > 0 && !mine.IsOver) panel.TellFailure(problem);
            else if (isSaved && isCopy) PassingNotice.ShowSuccess("Saved as a new design. The one before stays in your closet.");
        }
    }

    /// <summary>
    /// What others may have taken stays as it is for them: a change of it is something new. That is decided once, so that a visit leaves one design,
    /// however often saving it is tried.
    /// </summary>
    private async Task<string> SaveWearable(DesignVisit mine)
    {
        await Design.Settled;
        if (mine.IsOver) return "";
        if (!isIdDecided && Design.WearableId is { Length: > 0 } id)
        {
            if (Design.Wearable?.IsEquivalentTo(opened) == true) return id;
            var stored = await wearables.GetWearableByIdAsync(id);
            isCopy = stored?.Thriftable == true && account != null && stored.CreatedBy == await account.GetUserId();
            if (stored == null || mine.IsOver) return "";
            if (isCopy) Design.WearableId = null;
        }
        isIdDecided = true;
        return await Design.SaveWearableAsync();
    }

    /// <summary>Nobody is asked for a design that is as it was when it was opened.</summary>
    private async Task<bool> GivesUpAsync()
    {
        if (!finishing.IsCompleted) await finishing;
        return visit is not { IsOver: false } || (Design.IsWhole && Design.Wearable?.IsEquivalentTo(opened) != false)
            || await AskAsync("Ugc-SaveOrDiscard", VisitTemplates.DiscardQuestion);
    }

    private Task LeaveAsync()
    {
        gallery?.Close();
        return EndVisitAsync();
    }

    private Task EndVisitAsync()
    {
        editor.Stopping -= LeaveAsync;
        editor.GivesUp = null;
        if (camera.IsAlive()) camera.Node.Destroy();
        return visit!.EndAsync();
    }

    private static void Report(string name, string? wearableId, string? templateId, params (string Name, string? Value)[] more) =>
        AnalyticsReporter.LogEvent(name, [("WearableId", wearableId), ("TemplateId", templateId), .. more]);
}

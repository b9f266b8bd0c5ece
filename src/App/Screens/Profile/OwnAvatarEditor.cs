using Moxaris.Apps;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.PluroEditor;
using Moxaris.OwnAvatar;
using Moxaris.Stage;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>
/// The user's avatar, and the editor below it. While that is open, it has the whole screen. Whoever is led away in the middle,
/// by a message or a link, keeps what they picked.
/// </summary>
public sealed class OwnAvatarEditor : Component
{
    [Authored] public OwnAvatarView Avatar = null!;
    [Authored] public Customizer Customizer = null!;
    [Authored] public SaveRestoreWidget SaveRestoreWidget = null!;
    [Authored] public OkCancelPopupWidget DiscardQuestion = null!;

    private CancellationToken visit;
    private bool isSavingOrDiscarding, isFirst;

    /// <summary>The changes are saved or taken back, and the editor has closed.</summary>
    public event Action? Finished;

    private static IUserUnifiedMoxari Own => ServiceManager.Need<IUserUnifiedMoxari>();

    private static VirtualCameraController<MoxarisVirtualCameraCatalog> Cameras => ServiceManager.Need<VirtualCameraController<MoxarisVirtualCameraCatalog>>();

    /// <inheritdoc cref="OwnAvatarView.Make"/>
    public static OwnAvatarEditor Make(Node root, float top, float bottom)
    {
        var avatar = OwnAvatarView.Make(root, top, bottom);
        var whole = new Area(root, StyleSheet.Light);
        var (editor, saving, question) = (whole.DrawerEditor("Editor"), whole.SavingPanel("Saving"), whole.DiscardAvatarQuestion("Discard"));
        return root.Add<OwnAvatarEditor>(
            set => (set.Avatar, set.Customizer, set.SaveRestoreWidget, set.DiscardQuestion) = (avatar, editor, saving, question));
    }

    /// <summary>Ends once the avatar is there, which may need a second try, or is cancelled by leaving.</summary>
    public Task Enter(CancellationToken visit)
    {
        this.visit = visit;
        Avatar.Show();
        return Waits.Until(() => Own.IsLoaded, visit);
    }

    /// <summary>What was picked is kept as soon as people have left, or now, when they end the app.</summary>
    public async Task<bool> MayLeave(bool appEnds)
    {
        if (!await Customizer.MayLeaveAsync()) return false;
        if (!appEnds) return true;
        if (isSavingOrDiscarding) return await MayEnd(DiscardQuestion, CustomizationContext.Picks.ArriveAsync());
        var wasEditing = Customizer.IsEditing;
        if (await MayEnd(DiscardQuestion, Customizer.StopCustomization())) return true;
        if (wasEditing) Edit(isFirst);
        return false;
    }

    public void Leave()
    {
        if (Customizer.IsEditing) StopEditing();
        Avatar.Hide();
        if (!isSavingOrDiscarding) KeepPicksAfter(Customizer.StopCustomization()).Forget();
    }

    /// <param name="isFirst">Whose avatar is still the one that everybody has.</param>
    public void Edit(bool isFirst = false)
    {
        if (Own.Controller is not { } controller) return;
        this.isFirst = isFirst;
        MoxarisSceneContext.Context.HideTopHudAndNavBar(visit);
        Cameras.UpdateViewportInFocusCameras(Customizer.View.MoxariEditingRect);
        CustomizationContext.SetVirtualCameraController(Cameras);
        CustomizationContext.SetCustomizableAvatar(controller, Own.Focusable);
        CustomizationContext.SetAnimationController(ServiceManager.TryGet<IAnimationController>());
        var saved = AvatarExtensions.DeserializeDefinition(Own.SavedDefinition);
        (CustomizationContext.EquippedUnifiedMoxariSkinColorId, CustomizationContext.EquippedUnifiedMoxariHairColorId) =
            (saved.SkinMaterial, saved.HairMaterial);
        CustomizationContext.UpdateEquippedColorIds().Forget();
        ListClothesAnew().Forget();
        Open(isFirst).Forget();
        SkinBakingRehearsal.RunOnceAsync().Forget();
    }

    protected override void OnCreated()
    {
        Customizer.SaveRequested += () => Finish("Saving Your Moxari...", Save, "Your avatar could not be saved. Please try again.").Forget();
        Customizer.ExitRequested += () => GiveUp().Forget();
    }

    private async Task Open(bool isFirst)
    {
        await Customizer.StartCustomization(LookEditor.MakeAvatarGraph(isFirst));
        // To the figures, where people find the body that is theirs.
        if (isFirst) await Customizer.GoToNodeAsync(Customizer.CurrentNode?.Children[0], isGoingBack: false);
    }

    /// <summary>Pieces are also bought outside the app. The frame in which the editor comes has no time for it.</summary>
    private static async Task ListClothesAnew()
    {
        await Waits.NextFrame();
        await ServiceManager.Need<IUserOutfitUiDataProvider>().ListAnewAsync();
    }

    /// <summary>For those who were led away. What they only tried, such as an unsaved design, goes from the avatar first.</summary>
    public static async Task<bool> KeepPicksAfter(Task stopping)
    {
        var own = Own;
        await stopping;
        if (!own.IsDirty || await CrashReporter.GuardAsync(Save)) return true;
        PassingNotice.ShowError("Your avatar could not be saved.", () => KeepPicksAfter(Task.CompletedTask));
        return false;
    }

    /// <summary>The program is to end: the picks are kept, or people say that they can do without them.</summary>
    public static async Task<bool> MayEnd(OkCancelPopupWidget question, Task stopping)
    {
        if (!await question.AskUnlessKeptAsync(KeepPicksAfter(stopping))) return false;
        Own.GiveUpSaving();
        return true;
    }

    private static async Task Save()
    {
        await CustomizationContext.Picks.ArriveAsync();
        await Own.SaveChangesAsync();
    }

    private static async Task Restore()
    {
        await CustomizationContext.WithdrawPicks();
        await Own.DiscardChangesAsync();
    }

    private async Task GiveUp()
    {
        await CustomizationContext.WithdrawPicks();
        if (!Own.IsDirty || await DiscardQuestion.AskAsync())
            await Finish("Restoring Your Moxari...", Restore, "Your avatar could not be restored. Please try again.");
        else if (!visit.IsCancellationRequested) await Customizer.GoOnAsync(Customizer.MainWay!);
    }

    /// <summary>After a failure the editor stays open, with all changes.</summary>
    private async Task Finish(string message, Func<Task> work, string problem)
    {
        if (isSavingOrDiscarding) return;
        isSavingOrDiscarding = true;
        var (left, way) = (visit, Customizer.MainWay!);
        try
        {
            var isDone = await SaveRestoreWidget.During(message, work);
            if (left.IsCancellationRequested)
            {
                if (isDone || work != Save) return;
                if (Own.IsDirty) KeepPicksAfter(Task.CompletedTask).Forget();
                else SaveRestoreWidget.TellFailure(problem);
                return;
            }
            if (!isDone)
            {
                SaveRestoreWidget.TellFailure(problem);
                await Customizer.GoOnAsync(way);
                return;
            }
            StopEditing();
            Finished?.Invoke();
        }
        finally
        {
            isSavingOrDiscarding = false;
        }
    }

    private void StopEditing()
    {
        CustomizationContext.ForgetAvatarAfter(Customizer.StopCustomization()).Forget();
        if (visit.IsCancellationRequested) return;
        MoxarisSceneContext.Context.ReleaseBars(Node.GetAbove<TavrelScreen>()!);
        Cameras.UpdateViewportInFocusCameras(Avatar.AvatarViewport);
        ServiceManager.TryGet<MoxariInteractionController>()?.SmoothReset();
    }
}

internal static class OwnAvatarTemplates
{
    public static OkCancelPopupWidget DiscardAvatarQuestion(this Area area, string name) => area.Question(name, "Leave it as it was?",
        "What you changed on your avatar isn't saved yet.", "Discard changes", "Keep editing", ButtonTone.Bad);
}

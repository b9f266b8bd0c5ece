using Moxaris.Components.Avatars;
using Moxaris.Customization.PluroEditor;
using Moxaris.Looks;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Whoever is led away from a look that isn't saved finds it among the drafts, and here again.</summary>
public sealed partial class NewLookBehaviour
{
    /// <summary>Seconds that people who leave wait for the picture, which may need a pose that isn't on this device yet.</summary>
    private const float PicturePatience = 3;

    /// <summary>Seconds of work that a program loses at most when it is killed.</summary>
    private const float NotePause = 1;

    protected internal override async Task<bool> MayLeave(bool appEnds)
    {
        if (!await screen.Customizer.MayLeaveAsync()) return false;
        // What is being given up doesn't come back as a draft.
        if (appEnds && screen.UpdateOrDiscardLookPopup is var question && question.Chosen == question.onDiscardClicked)
        {
            isEditing = false;
            unsaved.End(SingleRealtimeLook.RealtimeLookView?.Id);
        }
        if (!IsMakingLook) return true;
        var look = await TakeLookAsItIs();
        var isUnsaved = unsaved.Follow(look);
        // So is what was only opened or copied, or is kept already.
        if (isUnsaved || unsaved.Stored.IsCopy || unsaved.Stored.AsStored(look).Id != "") unsaved.Interrupted = look;
        if (isUnsaved) await KeepFromStage(look, appEnds);
        // What a bad network holds up is noted on this device, and becomes a draft at the next start.
        if (appEnds) await unsaved.Stored.Answered.EndsWithin(PicturePatience);
        return true;
    }

    /// <summary>Whoever opens a draft finds the look that they were making beside it.</summary>
    private async Task<Task?> KeepBeforeAnother(LookData look) => unsaved.IsUnsaved(look) ? await KeepFromStage(look) : null;

    /// <returns>Once the stage isn't needed for it any more, what ends when it is kept.</returns>
    private async Task<Task> KeepFromStage(LookData look, bool appEnds = false)
    {
        // The look is kept first: a system that ends the program may not wait for its picture.
        var picture = TakeSmallPicture();
        var keeping = Keep(unsaved.Stored, look, picture, appEnds);
        if (await picture.EndsWithin(PicturePatience) && appEnds && await picture is { } taken) unsaved.NotePicture(taken);
        return keeping;
    }

    private async Task NoteChanges(CancellationToken left)
    {
        while (true)
        {
            await Waits.RealSeconds(NotePause, left);
            var look = await SingleRealtimeLook.GetDefinition();
            // While something is open within the editor, the avatar wears a design or a colour that is stored nowhere.
            var isTrying = screen.Customizer.GivesUp != null || CustomizationContext.OutfitBeforeDesign != null;
            if (!left.IsCancellationRequested && IsMakingLook && !isTrying) unsaved.Follow(look);
        }
    }

    /// <summary>Without what was only tried.</summary>
    private static async Task<LookData> TakeLookAsItIs()
    {
        await CustomizationContext.WithdrawPicks();
        var look = await SingleRealtimeLook.GetDefinition();
        if (CustomizationContext.OutfitBeforeDesign is not { } outfit) return look;
        var avatar = AvatarExtensions.DeserializeDefinition(look.AvatarDefinition);
        avatar.Outfits = [[.. outfit]];
        return look with { AvatarDefinition = avatar.SerializeDefinition() };
    }

    /// <summary>Drafts are found by it. A design that was only tried is on nobody's picture.</summary>
    private static async Task<byte[]?> TakeSmallPicture()
    {
        if (CustomizationContext.OutfitBeforeDesign != null) return null;
        byte[]? bytes = null;
        await CrashReporter.GuardAsync(async () =>
        {
            using var picture = await SingleRealtimeLook.RenderFullBodyThumbnailTexture();
            if (picture.Item != null) bytes = await ImageCodec.EncodePngAsync(picture.Item);
        });
        return bytes;
    }

    /// <param name="appEnds">The next start tells where the look is.</param>
    private async Task Keep(StoredLook stored, LookData look, Task<byte[]?> picture, bool appEnds)
    {
        var keeping = CrashReporter.GuardAsync(() =>
        {
            unsaved.Note(stored.AsStored(look));
            return stored.InTurn(async () =>
            {
                await stored.CreateNewLookDefinition(look with { Status = Services.Model.Look.StatusEnum.Draft });
                unsaved.Note(stored.AsStored(look));
                if (appEnds) states.SetPermanentState(StateNames.KeptDraft, true);
                await stored.UpdateLookWithMedia(await picture.EndsWithin(PicturePatience) ? await picture : null, null);
                // Whoever takes back some of it has changed it again.
                SingleRealtimeLook.MarkUnchanged(stored.AsStored(look));
                unsaved.Forget(stored.Data.Id);
                return true;
            });
        });
        if (appEnds) return;
        CustomizationContext.UpdateEquippedColorIdsAfter(keeping).Forget();
        if (await keeping) PassingNotice.ShowSuccess("Your look is among your drafts.");
        else PassingNotice.ShowError("Your look could not be kept as a draft.", () => Keep(stored, look, picture, appEnds));
    }
}

using Moxaris.Services.Model;
using Newtonsoft.Json;

namespace Moxaris.Looks;

/// <summary>
/// The look that somebody is making, and whether anything of it is unsaved. That is noted on this device until it is saved or given up:
/// what a program leaves there that had no time to end becomes a draft in the next one.
/// </summary>
public sealed class UnsavedLook(MoxarisAppStateManager states, ILooksService looks)
{
    // Of an earlier run.
    private readonly StoredLook draft = new(looks);
    private bool isOfThisRun, isKeeping;

    // What people were led away from. Coming back to it changes nothing of that.
    private bool isInterruptedUnsaved;

    /// <summary>However often people are led away from it and come back.</summary>
    public StoredLook Stored { get; private set; } = new(looks);

    /// <summary>As it was when people were led away. They go on with it unless they begin another.</summary>
    public LookData? Interrupted
    {
        get => field is { } look && Stored.AsStored(look) is { Id: not "" } stored ? stored : field;
        set => (field, isInterruptedUnsaved) = (value, value is { } left && IsUnsaved(left));
    }

    private string? Noted => states.GetState<string>(StateNames.UnsavedLook);

    private byte[]? Picture => states.GetState<string>(StateNames.UnsavedLookPicture) is { } text ? Convert.FromBase64String(text) : null;

    /// <param name="copiedId">Of the look that it begins with.</param>
    public void Begin(string? copiedId) => (Stored, Interrupted) = (new(looks, copiedId), null);

    /// <summary>Nothing is while it is as it began, or as it was opened or kept last, unless people came back to what could not be kept.</summary>
    public bool IsUnsaved(LookData look) => isInterruptedUnsaved
        || !(SingleRealtimeLook.CurrentLookEquals(look) || SingleRealtimeLook.CurrentLookEquals(Stored.AsStored(look)));

    /// <summary>Notes how it is now, if that is unsaved.</summary>
    /// <returns>Whether it is.</returns>
    public bool Follow(LookData look)
    {
        var isUnsaved = IsUnsaved(look);
        if (isUnsaved) Note(Stored.AsStored(look));
        // How it was before Undo may still be on its way to be kept.
        else if (Stored.Answered.IsCompleted) Forget(look.Id);
        return isUnsaved;
    }

    /// <param name="look">With the id that it is stored under, if it is.</param>
    public void Note(LookData look)
    {
        isOfThisRun = true;
        var text = JsonConvert.SerializeObject(look);
        if (text == Noted) return;
        if (Picture != null && !look.LooksLike(Read(Noted!))) states.RemovePermanentState(StateNames.UnsavedLookPicture);
        states.SetPermanentState(StateNames.UnsavedLook, text);
    }

    /// <summary>Drafts are found by it.</summary>
    public void NotePicture(byte[] picture)
    {
        if (isOfThisRun && Noted != null) states.SetPermanentState(StateNames.UnsavedLookPicture, Convert.ToBase64String(picture));
    }

    /// <summary>It is saved or given up, and people begin another.</summary>
    /// <inheritdoc cref="Forget"/>
    public void End(string? id)
    {
        Forget(id);
        Interrupted = null;
    }

    /// <summary>Nothing of it is unsaved. What an earlier run left stays until it is a draft.</summary>
    /// <param name="id">Another look that could not be kept stays noted.</param>
    public void Forget(string? id)
    {
        isInterruptedUnsaved = false;
        if (isOfThisRun && Noted is { } text && Read(text).Id == Stored.IdOf(id)) RemoveNote();
    }

    /// <summary>After a failure, the next call tries again.</summary>
    /// <returns>Whether an earlier run left a look, which is a draft now. One that it had just published isn't.</returns>
    public async Task<bool> KeepLeftOneAsync()
    {
        if (isOfThisRun || isKeeping || Noted is not { } text) return false;
        (isKeeping, var isDraft) = (true, false);
        var isKept = await CrashReporter.GuardAsync(async () =>
            isDraft = await Keep(await Find(Read(text) with { Status = Look.StatusEnum.Draft }), Picture));
        isKeeping = false;
        if (isKept && !isOfThisRun) RemoveNote();
        return isDraft;
    }

    private static LookData Read(string text) => JsonConvert.DeserializeObject<LookData>(text);

    private void RemoveNote()
    {
        foreach (var state in (string[])[StateNames.UnsavedLook, StateNames.UnsavedLookPicture]) states.RemovePermanentState(state);
    }

    /// <summary>The program may have ended before it heard that the look is stored.</summary>
    private async Task<LookData> Find(LookData look) =>
        string.IsNullOrEmpty(look.Id) && await looks.FindDraftAsync(look) is { Id: { } id } ? look with { Id = id } : look;

    /// <returns>Whether it is a draft.</returns>
    private async Task<bool> Keep(LookData look, byte[]? picture)
    {
        if (await draft.CreateNewLookDefinition(look))
        {
            if (picture == null) return true;
        }
        else
        {
            var known = await looks.GetLookForIdAsync(draft.Data.Id!);
            if (known.Id == null) throw new LookServiceException("Nobody says how the look is stored.");
            if (known.Status == Look.StatusEnum.Published) return false;
            if (look.LooksLike(known) && (picture == null || !string.IsNullOrEmpty(known.ThumbnailUrl))) return true;
        }
        // A draft that was changed loses its former picture and its video, which show another look.
        await draft.UpdateLookWithMedia(picture, null);
        draft.CompleteLater(ServiceManager.Ended).Forget();
        return true;
    }
}

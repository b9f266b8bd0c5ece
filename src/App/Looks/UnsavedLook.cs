using Moxaris.Services.Model;
using Newtonsoft.Json;

namespace Moxaris.Looks;

/// <summary>
/// The look that somebody is making, noted on this device until it is saved or given up. What a program leaves there that had
/// no time to end becomes a draft in the next one.
/// </summary>
public sealed class UnsavedLook(MoxarisAppStateManager states, ILooksService looks)
{
    private readonly StoredLook draft = new(looks);
    private bool isOfThisRun, isKeeping;

    /// <summary>In this run.</summary>
    public bool IsNoted => isOfThisRun && Noted != null;

    private string? Noted => states.GetState<string>(StateNames.UnsavedLook);

    /// <param name="look">With the id that it is stored under, if it is.</param>
    public void Note(LookData look)
    {
        isOfThisRun = true;
        var text = JsonConvert.SerializeObject(look);
        if (text != Noted) states.SetPermanentState(StateNames.UnsavedLook, text);
    }

    /// <summary>What an earlier run left stays until it is a draft.</summary>
    public void Forget()
    {
        if (isOfThisRun) states.RemovePermanentState(StateNames.UnsavedLook);
    }

    /// <summary>After a failure, the next call tries again.</summary>
    /// <returns>Whether an earlier run left a look, which is a draft now. One that it had just published isn't.</returns>
    public async Task<bool> KeepLeftOneAsync()
    {
        if (isOfThisRun || isKeeping || Noted is not { } text) return false;
        (isKeeping, var isDraft) = (true, false);
        var isKept = await CrashReporter.GuardAsync(async () =>
            isDraft = await Keep(JsonConvert.DeserializeObject<LookData>(text) with { Status = Look.StatusEnum.Draft }));
        isKeeping = false;
        if (isKept && !isOfThisRun) states.RemovePermanentState(StateNames.UnsavedLook);
        return isDraft;
    }

    /// <returns>Whether it is a draft.</returns>
    private async Task<bool> Keep(LookData look)
    {
        if (await draft.CreateNewLookDefinition(look)) return true;
        var known = await looks.GetLookForIdAsync(draft.Data.Id!);
        if (known.Id == null) throw new LookServiceException("Nobody says how the look is stored.");
        if (known.Status == Look.StatusEnum.Published) return false;
        // A draft that was changed loses its picture and its video, which show another look.
        if (!look.LooksLike(known)) await draft.UpdateLookWithMedia(null, null);
        return true;
    }
}

using Moxaris.Utils;

namespace Moxaris.Looks;

/// <summary>
/// The look that somebody makes, as it is stored. However often they save it, there is one: only a clear answer that it isn't
/// there makes it anew.
/// </summary>
/// <param name="copiedId">The look that is copied. It stays as it is.</param>
public sealed class StoredLook(ILooksService looks, string? copiedId = null)
{
    // By the id that the look had before. The live look doesn't learn its new one.
    private readonly Dictionary<string, string> newIds = [];

    // As they were sent when nobody said that they were made. They may be there all the same.
    private readonly Dictionary<string, LookData> unanswered = [];

    private readonly ChangesInOrder saves = new();

    private (byte[]? Thumbnail, byte[]? Video) media;

    /// <summary>What the look shows, whatever becomes of its media.</summary>
    private bool isStored;

    /// <summary>As the services last returned it.</summary>
    public LookData Data { get; private set; }

    public bool IsCopy => copiedId != null;

    /// <summary>Ends when nothing of it is being saved.</summary>
    public Task Answered => saves.Answered;

    public static bool ValidateLookData(LookData look) =>
        !string.IsNullOrEmpty(look.ThumbnailUrl) && !string.IsNullOrEmpty(look.VideoUrl) && !string.IsNullOrEmpty(look.AvatarDefinition);

    /// <summary>With the id that it is stored under; empty when saving would make a new one.</summary>
    public LookData AsStored(LookData look) => look with { Id = IdOf(look.Id) };

    /// <inheritdoc cref="AsStored"/>
    public string IdOf(string? liveId) => newIds.GetValueOrDefault(liveId ?? "", liveId == copiedId ? "" : liveId ?? "");

    /// <summary>
    /// Whoever saves while an earlier try still waits for its answer makes no second look, and no media get into another one. So each save is
    /// done as a whole.
    /// </summary>
    public Task<T> InTurn<T>(Func<Task<T>> save) => saves.Run("", save);

    /// <returns>Whether it was created now. What is there already changes with its media.</returns>
    /// <exception cref="Exception">Nobody says whether it is there, or it could not be made.</exception>
    public async Task<bool> CreateNewLookDefinition(LookData definition)
    {
        var former = definition.Id ?? "";
        var id = AsStored(definition).Id!;
        if (id != "" && await looks.IsLookStoredAsync(id))
        {
            (Data, isStored) = (definition with { Id = id }, false);
            return false;
        }
        var created = await FindUnanswered(former) ?? await Create(former, definition);
        // An earlier try may have made it as it was then.
        isStored = created.LooksLike(definition);
        (Data, newIds[former]) = (definition with { Id = created.Id, ThumbnailUrl = "", VideoUrl = "", LastModified = created.LastModified }, created.Id!);
        return true;
    }

    private async Task<LookData?> FindUnanswered(string former) =>
        unanswered.TryGetValue(former, out var sent) && await looks.FindDraftAsync(sent) is { Id: not null } draft
            && draft.Id != copiedId && string.IsNullOrEmpty(draft.ThumbnailUrl) ? draft : null;

    private async Task<LookData> Create(string former, LookData definition)
    {
        unanswered[former] = definition;
        var created = await looks.CreateLookAsync(definition with { Id = "" }, (byte[]?)null, null);
        return !string.IsNullOrEmpty(created.Id) ? created
            : await FindUnanswered(former) ?? throw new LookServiceException("The look could not be made.", looks.Refusal);
    }

    /// <summary>A medium without an address afterwards isn't stored.</summary>
    /// <exception cref="LookServiceException">The changes of a look that was there before aren't stored.</exception>
    public async Task UpdateLookWithMedia(byte[]? thumbnail, byte[]? video)
    {
        media = (thumbnail, video);
        var updated = await looks.UpdateLookAsync(Data, thumbnail, video);
        if (!string.IsNullOrEmpty(updated.Id)) (Data, isStored) = (updated, true);
        else if (!isStored) throw new LookServiceException("The look could not be changed.", looks.Refusal);
    }

    /// <summary>Stores the media once more unless they are.</summary>
    /// <returns>Whether the look has all that others see of it.</returns>
    public async Task<bool> Complete()
    {
        if (!ValidateLookData(Data)) await UpdateLookWithMedia(media.Thumbnail, media.Video);
        return ValidateLookData(Data);
    }

    /// <summary>
    /// A look that was stored while the network went gets its picture and video as soon as there is one again, unless somebody changes it first.
    /// </summary>
    /// <param name="left">Nobody is there any more who could store them.</param>
    public async Task CompleteLater(CancellationToken left)
    {
        if (!LacksMedium()) return;
        await AskAgain.After(Clock.RealTime + AskAgain.FirstPause, left);
        await AskAgain.UntilDone(() => Reported.OrDefault(() => InTurn(async () =>
        {
            // Another try, or whoever has opened it, may have stored it meanwhile.
            if (!LacksMedium() || !await looks.IsLookStoredAsync(Data.Id!)) return true;
            var known = await looks.GetLookForIdAsync(Data.Id!);
            if (known.Id == null) return false;
            if (!known.LooksLike(Data) || known.LastModified != Data.LastModified) return true;
            await Complete();
            return !LacksMedium();
        })), left);

        bool LacksMedium() =>
            (media.Thumbnail != null && string.IsNullOrEmpty(Data.ThumbnailUrl)) || (media.Video != null && string.IsNullOrEmpty(Data.VideoUrl));
    }
}

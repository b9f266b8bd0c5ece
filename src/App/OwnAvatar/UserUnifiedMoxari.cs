using Moxaris.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.MakeupPresets;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.OwnAvatar;

/// <inheritdoc cref="IUserUnifiedMoxari"/>
public sealed class UserUnifiedMoxari : IUserUnifiedMoxari, IUserBody, IDisposable
{
    private readonly IAvatarService avatars;
    private readonly SceneTemplateController place;
    private readonly IAccountService? account;
    private readonly UnsavedAvatar unsaved;
    private AvatarController? avatar;
    private Task? loading;
    private Task completing = Task.CompletedTask, lastTurn = Task.CompletedTask, expected = Task.CompletedTask;
    private int users;
    private bool isDisposed;

    /// <summary>What was sent to be saved, without a word that it is. It may be stored or not, so even the avatar as it was counts as a change.</summary>
    private string? unconfirmed;

    /// <param name="place">On the stage.</param>
    /// <param name="account">Tells when another user signs in. Without accounts, nobody ever does.</param>
    public UserUnifiedMoxari(IAvatarService avatars, SceneTemplateController place, IAccountService? account = null, MoxarisAppStateManager? states = null)
    {
        (this.avatars, this.place, this.account, unsaved) = (avatars, place, account, new(avatars, states));
        if (account != null) account.UserChanged += Forget;
    }

    public event Action? Updated;

    public IAvatarController? Avatar => avatar;

    public bool IsVisible => place.IsAlive() && place.IsActiveAndEnabled;

    public bool IsDirty => avatar != null && (avatar.IsDirty || unconfirmed != null || !expected.IsCompleted);

    public string? SavedDefinition { get; private set; }

    public string? CurrentSelectedTattooSlot { get; set; }

    public MakeupPresetCategory CurrentSelectedMakeupCategory { get; set; }

    string IUserBody.CurrentVariation => avatar?.Controller.BodyVariation?.CurrentVariation ?? "";

    public Task LoadAsync(bool filterNonPersistentAttributes)
    {
        if (avatar != null)
        {
            // What couldn't be had when it was made may be there by now, and what it wears may have been changed. Nobody waits for it.
            if (completing.IsCompleted) (completing = avatar.Controller.RefreshAsync()).Forget();
            return Task.CompletedTask;
        }
        // One that has ended has failed.
        if (loading is not { IsCompleted: false }) loading = Load(filterNonPersistentAttributes);
        return loading;
    }

    public async Task WaitUntilLoadedAsync()
    {
        if (avatar == null) await Waits.Until(() => avatar != null || loading is { IsCompleted: false }, ServiceManager.Ended);
        if (avatar == null) await loading!;
    }

    public void SetVisible(bool visible)
    {
        if (place.IsAlive()) place.Node.IsActive = visible;
    }

    public Task Expect(Task change)
    {
        expected = Task.WhenAll(expected, End());
        return change;

        async Task End() => await change.Settled();
    }

    // What is on its way may be all there is to save.
    public Task SaveChangesAsync() => InTurn(async () =>
    {
        await expected;
        if (IsDirty) await Save(avatar!);
    });

    public Task DiscardChangesAsync() => InTurn(() =>
    {
        GiveUpSaving();
        return IsDirty ? ShowSaved(avatar!, SavedDefinition) : Task.CompletedTask;
    });

    // If only the answer got lost, the next program takes it back.
    public void GiveUpSaving()
    {
        if (unconfirmed != null) unsaved.Note(unconfirmed, SavedDefinition!);
    }

    public async Task TakeStoredAsync()
    {
        unsaved.Forget();
        // One that is still on its way may be the former.
        if (loading is { } running) await running.Settled();
        if (avatar is not { } shown) return;
        if (!IsVisible)
        {
            Unload();
            return;
        }
        var stored = (await avatars.GetAvatarDefinitionAsync())!.SerializeDefinition();
        await InTurn(() => shown == avatar ? ShowSaved(shown, stored) : Task.CompletedTask);
    }

    public AvatarDefinition? GetAvatarDefinition() => avatar == null ? null : AvatarExtensions.DeserializeDefinition(avatar.GetDefinition());

    public async Task<string> GetAvatarDefinitionJsonAsync()
    {
        if (avatar == null) await Waits.Until(() => avatar != null, ServiceManager.Ended);
        return avatar!.GetDefinition();
    }

    public void Unload()
    {
        avatar?.Dispose();
        (avatar, SavedDefinition, CurrentSelectedTattooSlot, expected) = (null, null, null, Task.CompletedTask);
        unconfirmed = null;
        // The services may be gone by now.
        if (!place.IsAlive()) return;
        place.Node.IsActive = false;
        place.Body = null;
    }

    public void Dispose()
    {
        if (account != null) account.UserChanged -= Forget;
        // The place goes with the app, which can't be asked for it any more.
        users++;
        isDisposed = true;
        avatar?.Dispose();
        avatar = null;
    }

    Task IUserBody.SetBodyVariationAsync(string bodyVariation) =>
        Expect(avatar?.Controller.BodyVariation?.SetBodyVariationAsync(bodyVariation) ?? Task.CompletedTask);

    Task IUserBody.RebuildMoxariAsync() => avatar?.Controller.RebuildMoxariAsync() ?? Task.CompletedTask;

    private void Forget()
    {
        users++;
        loading = null;
        Unload();
    }

    private async Task Load(bool filterNonPersistentAttributes)
    {
        // It would stand where the reloaded app has its own.
        ObjectDisposedException.ThrowIf(isDisposed, this);
        var user = users;
        var definition = await avatars.GetAvatarDefinitionAsync() ?? AvatarExtensions.DeserializeDefinition(AvatarCreatorUtil.DefaultAvatarDefinition);
        if (user == users) definition = await unsaved.CatchUp(definition);
        if (filterNonPersistentAttributes) definition = AvatarDefinitionFilter.FilterNonPersistentAttributes(definition);
        var saved = definition.SerializeDefinition();
        AvatarController? made = null;
        try
        {
            made = (AvatarController)await AvatarControllerFactory.CreateUnifiedMoxari(saved, null);
        }
        catch (Exception) when (user != users)
        {
            // So may be the scene that it was made in.
        }
        if (made == null || user != users)
        {
            made?.Dispose();
            throw new OperationCanceledException("The user of this avatar is gone.");
        }
        if (made.Controller.MissingIds.Count > 0 && !await ConnectionChecker.CheckForInternetConnection())
        {
            // In underwear and with somebody else's hair, nobody would know themselves.
            made.Dispose();
            throw new IOException("The network went away before all of the avatar had come.");
        }
        made.Node.SetParent(place.Node);
        made.Controller.Updated += () => Updated?.Invoke();
        (place.Body, avatar, SavedDefinition) = (made, made, saved);
        Updated?.Invoke();
        CompleteSoon(made).Forget();
    }

    /// <summary>Without its clothes or its colours, people would take it for somebody else.</summary>
    private Task CompleteSoon(AvatarController made)
    {
        return AskAgain.UntilDone(async () =>
        {
            if (IsOver()) return true;
            await LoadAsync(false);
            await completing.Settled();
            return IsOver();
        }, ServiceManager.Ended);

        bool IsOver() => made != avatar || made.Controller.MissingIds.Count == 0;
    }

    /// <summary>One after the other: an avatar that is just being restored is half of what it was, and nothing to save.</summary>
    private async Task InTurn(Func<Task> work)
    {
        while (!lastTurn.IsCompleted) await lastTurn.Settled();
        await (lastTurn = work());
    }

    private async Task ShowSaved(AvatarController avatar, string? definition)
    {
        (SavedDefinition, unconfirmed, expected) = (definition, null, Task.CompletedTask);
        await avatar.SetDefinition(definition);
        avatar.MarkSaved();
    }

    private async Task Save(AvatarController avatar)
    {
        var definition = unconfirmed = avatar.GetDefinition();
        unsaved.Note(SavedDefinition, definition);
        await avatars.UpdateAvatarAsync(AvatarExtensions.DeserializeDefinition(definition));
        // Somebody may have unloaded it, or changed it further.
        if (avatar != this.avatar) return;
        unsaved.Forget();
        (SavedDefinition, unconfirmed) = (definition, null);
        avatar.MarkSaved(definition);
    }
}

using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.Looks;

/// <summary>Shows a look.</summary>
public interface ILookView
{
    string? Id { get; }

    Task SetDefinition(LookData look);

    /// <summary>The look as it shows now, or once all of it does.</summary>
    Task<LookData> GetDefinition();

    Task PreDownload();

    Task<Texture> GetThumbnail();

    Task<bool> IsReadyToShowAsync();

    void Clean();
}

/// <summary>A look on the stage, alive.</summary>
public interface IRealtimeLookView : ILookView
{
    IAnimationController AnimationController { get; }

    IAvatarController AvatarController { get; }

    SceneController SceneController { get; }

    Node LooksViewObject { get; }

    /// <summary>Not so while clothes, colours, its scene or its movement couldn't be had. Its definition names them all the same.</summary>
    bool IsWhole { get; }

    Task Initialize(LookData look, LooksDependencies dependencies);

    /// <summary>While it is locked, the avatar does nothing in particular, whatever the look says. Its movement begins afterwards.</summary>
    void ToggleAnimationPlayBackLock(bool value);

    void ToggleAvatarInteraction(bool status) => AvatarController.ToggleInteraction(status);

    /// <summary>Tries once more for what is missing.</summary>
    async Task Complete()
    {
        if (!IsWhole) await SetDefinition(await GetDefinition());
    }

    /// <summary>For whoever is shown a look that may have come only in part.</summary>
    void TellWhatIsMissing()
    {
        // Another try would change nothing.
        if (AvatarController.Controller.IsDamaged) PassingNotice.ShowError("The avatar of this look is damaged and can't be shown.");
        if (IsWhole) return;
        PassingNotice.ShowError("Parts of this look can't be loaded right now.", async () =>
        {
            await CrashReporter.GuardAsync(Complete);
            if (IsShown()) TellWhatIsMissing();
        }, () => IsShown() && !IsWhole);

        bool IsShown() => SceneController.IsAlive() && LooksViewObject.IsActive;
    }
}

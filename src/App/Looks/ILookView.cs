using Moxaris.Stage;

namespace Moxaris.Looks;

/// <summary>Shows a look.</summary>
public interface ILookView
{
    string? Id { get; }

    Task SetDefinition(LookData look);

    /// <summary>The look as it shows now.</summary>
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

    Task Initialize(LookData look, LooksDependencies dependencies);

    /// <summary>While it is locked, the avatar does nothing in particular, whatever the look says. It counts from the next look on.</summary>
    void ToggleAnimationPlayBackLock(bool value);

    void ToggleAvatarInteraction(bool status) => AvatarController.ToggleInteraction(status);
}

using Moxaris.OwnAvatar;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>The user's avatar alive on its stage, or why it isn't there.</summary>
public sealed class OwnAvatarView : Component
{
    [Authored] public RectTransform AvatarViewport = null!;
    [Authored] public AvatarNotice Notice = null!;

    // There is one avatar, and the next screen shows it before the last one has gone.
    private static OwnAvatarView? current;

    static OwnAvatarView() => ProcessStatics.OnReset(() => current = null);

    /// <summary>What the avatar is shown in is on its way until this ends.</summary>
    public Task Scene { get; private set; } = Task.CompletedTask;

    private static IUserUnifiedMoxari Avatar => ServiceManager.Need<IUserUnifiedMoxari>();

    /// <param name="top">What lies above the avatar, as <paramref name="bottom"/> does below it.</param>
    public static OwnAvatarView Make(Node root, float top, float bottom)
    {
        var view = new Area(root, StyleSheet.Light).Free("AvatarView");
        view.Rect.Fill(0, top, 0, bottom);
        var notice = AvatarNotice.Make(view);
        return view.Node.Add<OwnAvatarView>(set => (set.AvatarViewport, set.Notice) = (view.Rect, notice));
    }

    /// <param name="bringScene">People see nothing of the avatar before that has ended.</param>
    public void Show(Func<Task>? bringScene = null)
    {
        (current, Node.IsActive) = (this, true);
        ServiceManager.TryGet<VirtualCameraController<MoxarisVirtualCameraCatalog>>()?.UpdateViewportInFocusCameras(AvatarViewport);
        ServiceManager.TryGet<SceneTemplateController>()?.SetToDefaultValues();
        Avatar.SetVisible(true);
        Scene = bringScene?.Invoke() ?? Task.CompletedTask;
        Load().Forget();
    }

    public void Hide()
    {
        Node.IsActive = false;
        if (current != this) return;
        current = null;
        Avatar.SetVisible(false);
    }

    protected override void OnCreated() => Notice.AgainButton.onClick.Add(() => Load().Forget());

    private async Task Load()
    {
        var awaited = Scene;
        if (Avatar.IsLoaded && awaited.IsCompleted) Notice.Hide();
        else Notice.ShowLoading();
        try
        {
            // As it is stored: without its clothes, the next saving would take them away.
            await Avatar.LoadAsync(filterNonPersistentAttributes: false);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            CrashReporter.LogHandledException(exception);
        }
        if (!this.IsAlive()) return;
        // The screen may have been left meanwhile.
        if (Avatar.IsVisible) Avatar.Avatar?.ToggleInteraction(true);
        if (!Avatar.IsLoaded)
        {
            Notice.ShowFailure();
            return;
        }
        await CrashReporter.GuardAsync(() => awaited);
        if (this.IsAlive() && Scene == awaited) Notice.Hide();
    }
}

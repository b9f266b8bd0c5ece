using Moxaris.OwnAvatar;
using Moxaris.Stage;

namespace Moxaris.Screens;

/// <summary>
/// Takes pictures of the user's avatar to be laid over those of scenes, one at a time. They stay until somebody says that the
/// avatar may look different now.
/// </summary>
public sealed class AvatarOverlaysController
{
    private readonly Dictionary<SceneTemplate, Task<Ref<Texture>>> overlays = [];
    private CancellationTokenSource asked = new();
    private Task last = Task.CompletedTask;

    /// <summary>Null when there is none, or when it was forgotten meanwhile.</summary>
    public async Task<Texture?> RenderThumbnailOverlayAsync(SceneTemplate scene)
    {
        if (!overlays.TryGetValue(scene, out var overlay)) last = overlays[scene] = overlay = Render(last, scene, asked.Token);
        return (await overlay).Item.OrNull();
    }

    public void Forget()
    {
        asked.Cancel();
        asked = new();
        foreach (var overlay in overlays.Values)
            if (overlay.IsCompleted) overlay.Result.Dispose();
        overlays.Clear();
    }

    /// <summary>Never fails: those behind it go on.</summary>
    private static async Task<Ref<Texture>> Render(Task before, SceneTemplate scene, CancellationToken forgotten)
    {
        await before;
        try
        {
            if (forgotten.IsCancellationRequested) return default;
            var avatar = ServiceManager.Need<IUserUnifiedMoxari>();
            await avatar.WaitUntilLoadedAsync();
            if (forgotten.IsCancellationRequested) return default;
            var overlay = await ServiceManager.Need<ProfileExportManager>().RenderAvatarSceneItemOverlay(avatar.Avatar!, scene.ThumbnailAnimationId!);
            if (!forgotten.IsCancellationRequested) return overlay;
            overlay.Dispose();
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
        }
        return default;
    }
}

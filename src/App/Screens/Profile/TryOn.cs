using Moxaris.Looks;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>
/// Shows designs on the user's own avatar, one at a time over what it wears. Of several that are tapped quickly the last
/// one counts.
/// </summary>
/// <param name="mirror">Where the avatar stands all the while. Without it, a small window opens for each design.</param>
public sealed class TryOn(StageView? mirror = null) : IDisposable
{
    private readonly LastWish wishes = new();
    private string[]? worn;
    private bool hasEnded;

    private static IAvatarController Avatar => SingleRealtimeLook.RealtimeLookView!.AvatarController;

    /// <summary>Makes the avatar ready, so that the first design shows at once.</summary>
    public Task GetReady() => wishes.Ask(Dress);

    public Task Wear(string? wearableId) => wishes.Ask(async () =>
    {
        await Dress();
        if (hasEnded) return;
        var outfit = Avatar.Controller.Outfit!;
        await outfit.LoadAndSetEquippedAssetsAsync(worn!);
        await outfit.LoadAndEquipAssetAsync(wearableId);
        await Avatar.Controller.RebuildMoxariAsync();
        if (!hasEnded && mirror == null) await PictureInPictureUtils.EnableAvatarPreview();
    });

    /// <summary>The avatar wears its own clothes again.</summary>
    public void Close()
    {
        if (mirror == null) PictureInPictureUtils.DisableAvatarPreview();
        else wishes.Ask(async () =>
        {
            if (worn == null || hasEnded) return;
            await Avatar.Controller.Outfit!.LoadAndSetEquippedAssetsAsync(worn);
            await Avatar.Controller.RebuildMoxariAsync();
        }).Forget();
    }

    /// <summary>Nothing of it stays on the stage.</summary>
    public void Dispose()
    {
        hasEnded = true;
        mirror?.Hide();
        if (mirror == null) Close();
        SingleRealtimeLook.IsEnabled(false);
    }

    private async Task Dress()
    {
        if (worn != null || hasEnded) return;
        mirror?.ShowLoading();
        try
        {
            await SingleRealtimeLook.CreateAndEnable(await SingleRealtimeLook.GetDefaultLookWithPersistentDefinition());
        }
        catch when (!hasEnded)
        {
            mirror?.ShowFailure();
            throw;
        }
        if (hasEnded) return;
        worn = [.. Avatar.Controller.Outfit!.EquippedAssetIds];
        if (ServiceManager.Get<VirtualCameraController<MoxarisVirtualCameraCatalog>>() is { } cameras) SingleRealtimeLook.FocusOnAvatar(cameras);
        SingleRealtimeLook.ToggleAvatarInteraction(true);
        mirror?.Show();
    }
}

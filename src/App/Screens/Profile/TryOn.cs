using Moxaris.Looks;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>
/// Shows designs on the user's own avatar, one at a time over what it wears. Of several that are tapped quickly the last
/// one counts, and while there is none, the avatar waits unseen.
/// </summary>
/// <param name="mirror">Where the avatar stands all the while. Without it, a small window opens for each design.</param>
public sealed class TryOn(StageView? mirror = null) : IDisposable
{
    private readonly LastWish wishes = new();
    private string[]? worn;
    private bool isWanted, isWindowOpen, hasEnded;

    private static IAvatarController Avatar => SingleRealtimeLook.RealtimeLookView!.AvatarController;

    /// <summary>Makes the avatar ready, so that the first design shows at once.</summary>
    public Task GetReady() => wishes.Ask(Dress);

    /// <summary>Fails when the design can't be had: the avatar's own clothes would pass for it.</summary>
    public Task Wear(string? wearableId)
    {
        isWanted = true;
        return wishes.Ask(async () =>
        {
            await Dress();
            if (hasEnded) return;
            var outfit = Avatar.Controller.Outfit!;
            await outfit.LoadAndSetEquippedAssetsAsync(worn!);
            await outfit.LoadAndEquipAssetAsync(wearableId);
            if (hasEnded) return;
            // Not below a jacket.
            await Avatar.Controller.RevealAsync(wearableId);
            await Avatar.Controller.RebuildMoxariAsync();
            if (hasEnded) return;
            if (!outfit.IsAssetEquipped(wearableId)) throw new InvalidDataException($"{wearableId} can't be put on.");
            if (mirror == null && isWanted && !isWindowOpen) await OpenWindow();
        });
    }

    /// <summary>The avatar wears its own clothes again.</summary>
    public void Close()
    {
        isWanted = false;
        if (mirror == null) CloseWindow();
        else wishes.Ask(async () =>
        {
            if (worn == null || hasEnded) return;
            await Avatar.Controller.Outfit!.LoadAndSetEquippedAssetsAsync(worn);
            await Avatar.Controller.RevealAsync(null);
            await Avatar.Controller.RebuildMoxariAsync();
        }).Forget();
    }

    /// <summary>Nothing of it stays on the stage.</summary>
    public void Dispose()
    {
        hasEnded = true;
        SingleRealtimeLook.RealtimeLookView?.AvatarController.Controller.RevealAsync(null).Forget();
        mirror?.Hide();
        if (mirror == null) CloseWindow();
        else SingleRealtimeLook.IsEnabled(false);
    }

    private Task OpenWindow()
    {
        isWindowOpen = true;
        SingleRealtimeLook.IsEnabled(true);
        LookAtAvatar();
        return PictureInPictureUtils.EnableAvatarPreview();
    }

    private void CloseWindow()
    {
        isWindowOpen = false;
        PictureInPictureUtils.DisableAvatarPreview();
        SingleRealtimeLook.IsEnabled(false);
    }

    private static void LookAtAvatar()
    {
        if (ServiceManager.TryGet<VirtualCameraController<MoxarisVirtualCameraCatalog>>() is { } cameras) SingleRealtimeLook.FocusOnAvatar(cameras);
        SingleRealtimeLook.ToggleAvatarInteraction(true);
    }

    private async Task Dress()
    {
        if (worn != null || hasEnded) return;
        mirror?.Notice.ShowLoading();
        try
        {
            await SingleRealtimeLook.CreateAndEnable(await SingleRealtimeLook.GetDefaultLookWithPersistentDefinition());
        }
        catch when (!hasEnded)
        {
            mirror?.Notice.ShowFailure();
            throw;
        }
        if (hasEnded) return;
        worn = [.. Avatar.Controller.Outfit!.EquippedAssetIds];
        if (mirror == null)
        {
            SingleRealtimeLook.IsEnabled(false);
            return;
        }
        LookAtAvatar();
        mirror.Show();
    }
}

using Moxaris.Looks;
using Moxaris.OwnAvatar;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>
/// Shows designs on the user's own avatar in the small window, one at a time over what it wears. Of several that are tapped
/// quickly the last one counts.
/// </summary>
public sealed class TryOn : IDisposable
{
    private readonly LastWish wishes = new();
    private string[]? worn;
    private bool hasEnded;

    /// <summary>Makes the avatar ready, so that the first design shows at once.</summary>
    public Task GetReady() => wishes.Ask(Dress);

    public Task Wear(string? wearableId) => wishes.Ask(async () =>
    {
        await Dress();
        if (hasEnded) return;
        var avatar = SingleRealtimeLook.RealtimeLookView!.AvatarController.Controller;
        await avatar.Outfit!.LoadAndSetEquippedAssetsAsync(worn!);
        await avatar.Outfit!.LoadAndEquipAssetAsync(wearableId);
        await avatar.RebuildMoxariAsync();
        if (!hasEnded) await PictureInPictureUtils.EnableAvatarPreview();
    });

    public void Close() => PictureInPictureUtils.DisableAvatarPreview();

    /// <summary>Nothing of it stays on the stage.</summary>
    public void Dispose()
    {
        hasEnded = true;
        Close();
        SingleRealtimeLook.IsEnabled(false);
    }

    private async Task Dress()
    {
        if (worn != null || hasEnded) return;
        var own = ServiceManager.Get<IUserUnifiedMoxari>()!;
        await own.LoadAsync(filterNonPersistentAttributes: false);
        if (hasEnded) return;
        await SingleRealtimeLook.CreateAndEnable(SingleRealtimeLook.DefaultLook with { AvatarDefinition = own.SavedDefinition });
        if (hasEnded) return;
        worn = [.. SingleRealtimeLook.RealtimeLookView!.AvatarController.Controller.Outfit!.EquippedAssetIds];
        if (ServiceManager.Get<VirtualCameraController<MoxarisVirtualCameraCatalog>>() is { } cameras) SingleRealtimeLook.FocusOnAvatar(cameras);
    }
}

using Moxaris.Components.Avatars;
using Moxaris.Models;

namespace Moxaris.Customization.PluroEditor;

/// <summary>Has pictures of faces and hair seen in the colours of an avatar, also while these change.</summary>
internal sealed class PictureTint : IDisposable
{
    private readonly UnifiedMoxariController avatar;
    private readonly string slot;

    /// <param name="slot">Whose colour it is, one of <see cref="UnifiedMaterialSlot"/>.</param>
    public PictureTint(UnifiedMoxariController avatar, string slot)
    {
        (this.avatar, this.slot) = (avatar, slot);
        var drawn = slot == UnifiedMaterialSlot.Skin ? PictureColors.Skin : PictureColors.Hair;
        Material.SetColor("_Drawn", drawn);
        Material.SetColor("_Own", drawn);
        Refresh();
        avatar.Updated += Refresh;
    }

    public Material Material { get; } = new(Shader.Get("Custom/OwnColor"));

    public void Dispose()
    {
        avatar.Updated -= Refresh;
        Material.Destroy();
    }

    private void Refresh()
    {
        if (slot == UnifiedMaterialSlot.Skin)
        {
            if (avatar.Skin?.CurrentColor is { } skin) Material.SetColor("_Own", skin.Color);
        }
        else if (avatar.Materials is { } materials && materials.TryGetEquippedAsset(slot, out _, out var worn))
            using (worn)
                if (worn.Item?.Material is { } hair)
                    // Of black hair only the light on it tells the style.
                    Material.SetColor("_Own", Color.Lerp(hair.GetColor("_AlbedoMidtoneColor"), hair.GetColor("_AlbedoHighlightColor"), 0.4f));
    }
}

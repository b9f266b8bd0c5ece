using Moxaris.Components.Avatars;
using Moxaris.Models;

namespace Moxaris.Customization.PluroEditor;

/// <summary>Has pictures of faces and hair seen in the colours of an avatar, also while these change.</summary>
internal sealed class PictureTint : IDisposable
{
    private const float LeastLight = 0.48f, MostLight = 1;

    /// <summary>How much brighter people are on the stage than in these pictures.</summary>
    private const float Stage = 1.15f;

    private readonly UnifiedMoxariController avatar;
    private readonly string slot;

    /// <param name="slot">Whose colour it is, one of <see cref="UnifiedMaterialSlot"/>.</param>
    /// <param name="hasMakeup">That keeps its own colours.</param>
    public PictureTint(UnifiedMoxariController avatar, string slot, bool hasMakeup)
    {
        (this.avatar, this.slot) = (avatar, slot);
        var drawn = slot == UnifiedMaterialSlot.Skin ? PictureColors.Skin : PictureColors.Hair;
        Material.SetColor("_Drawn", drawn);
        Material.SetColor("_Own", drawn);
        if (hasMakeup) Material.SetFloat("_Makeup", PictureColors.Makeup);
        Refresh();
        avatar.Updated += Refresh;
    }

    public Material Material { get; } = new(Shader.Get("Custom/OwnColor"));

    public void Dispose()
    {
        avatar.Updated -= Refresh;
        Material.Destroy();
    }

    /// <summary>As photographers do it: so small, the features of a dark face would be lost in its shade, and pale things on a fair one.</summary>
    private static Color WellLit(Color skin)
    {
        var own = Math.Max(Math.Max(skin.R, skin.G), Math.Max(skin.B, 0.01f));
        var light = Math.Min(Math.Clamp(own * Stage, LeastLight, MostLight) / own, 2);
        return new(skin.R * light, skin.G * light, skin.B * light);
    }

    private void Refresh()
    {
        if (slot == UnifiedMaterialSlot.Skin)
        {
            if (avatar.Skin?.CurrentColor is { } skin) Material.SetColor("_Own", WellLit(skin.Color));
        }
        else if (avatar.Materials is { } materials && materials.TryGetEquippedAsset(slot, out _, out var worn))
            using (worn)
                if (worn.Item?.Material is { } hair)
                    // Of black hair only the light on it tells the style.
                    Material.SetColor("_Own", Color.Lerp(hair.GetColor("_AlbedoMidtoneColor"), hair.GetColor("_AlbedoHighlightColor"), 0.4f));
    }
}

using Moxaris.MakeupPresets;
using Moxaris.Models;

namespace Moxaris.Components.Avatars;

public static class UnifiedMoxariControllerExtensions
{
    /// <summary>Where a flag allows it, draws all that is on the skin into one picture: the avatar is quicker to show then.</summary>
    public static async Task BakeSkinAsync(this UnifiedMoxariController controller)
    {
        if (!FeatureManager.IsOn(SharedFeatureFlags.SkinBaking)) return;
        // Mostly a page of the editor is left in this frame, which has enough to do.
        await Waits.NextFrame();
        if (controller.Moxari.IsDisposed) return;
        await controller.OptimizeSkinAsync();
        if (controller.Moxari.IsDisposed) return;
        await controller.RebuildMoxariAsync();
    }

    /// <summary>Whether make-up of that kind has these colours now, under whatever name.</summary>
    public static bool IsMakeupColorEquipped(this UnifiedMoxariController controller, MaterialDataMakeupColor materialData)
    {
        var category = materialData.MakeupPresetCategory;
        if (category == MakeupPresetCategory.Stickers
            || controller.MakeupColors?.TryGetEquippedAsset(category.ToString(), out var _, out var reference) != true) return false;
        using var held = reference;
        return held.Item is { } worn && worn.Color1.ToHex() == materialData.IconColor.ToHex() && (category == MakeupPresetCategory.Freckles
            || (worn.Color2.ToHex() == materialData.IconColor2.ToHex() && worn.Color3.ToHex() == materialData.IconColor3.ToHex()));
    }
}

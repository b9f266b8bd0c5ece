using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.PluroEditor;
using Moxaris.Looks.Customization.Commands;

namespace Moxaris.Customization.Designer;

/// <summary>
/// Somebody designs something on an avatar, which wears it at once. At the end it wears what it wore before, or the stored design.
/// </summary>
internal sealed class DesignVisit
{
    private readonly CustomizableUgcWearable design = CustomizationContext.CurrentCustomizableWearable;
    private readonly UnifiedMoxariController avatar;
    private readonly string[] before;

    // They stay loaded, so that they can come back without the network.
    private readonly List<Ref<OutfitAsset>> clothes = [];
    private Task? starting, ending;

    public DesignVisit(UnifiedMoxariController avatar)
    {
        this.avatar = avatar;
        CustomizationContext.OutfitBeforeDesign = before = Worn;
        foreach (var id in avatar.Outfit!.EquippedAssetIds)
            if (avatar.Outfit.TryGetEquippedAsset(id, out var asset)) clothes.Add(asset);
        design.PatternCache.ClearCache();
        design.WearableUpdated += Show;
    }

    public bool IsOver => ending != null;

    private string[] Worn => [.. avatar.Outfit!.WantedAssetIds];

    /// <summary>Ends when the avatar wears the design as it is now, or a newer one.</summary>
    public async Task ShowAsync()
    {
        if (IsOver || design.Wearable?.Splits == null) return;
        await (starting ??= CustomizationContext.StartPreviewWearableRender(avatar, avatar.Outfit!));
        if (!IsOver) await CustomizationContext.PreviewWearableRender!.ApplyWearableAsync(design.Wearable);
    }

    /// <summary>The stored design takes the place of the one that is worked on, which ends the visit.</summary>
    /// <returns>What can be undone in the editor around; null when the avatar can't wear it now, and the visit goes on.</returns>
    public async Task<ICommand?> EquipWearable(string wearableId)
    {
        if (IsOver || avatar.Outfit is not { } outfit) return null;
        await outfit.LoadAndEquipAssetAsync(wearableId);
        if (IsOver || !outfit.IsAssetEquipped(wearableId)) return null;
        var change = new DressCommand(avatar, before, Worn);
        await avatar.RebuildMoxariAsync();
        if (IsOver) return null;
        await (ending = EndAsync(isKept: true));
        return change;
    }

    /// <summary>Ends when the avatar wears what it wore before.</summary>
    public Task EndAsync() => ending ??= EndAsync(isKept: false);

    private void Show() => ShowAsync().Forget();

    private async Task EndAsync(bool isKept)
    {
        design.WearableUpdated -= Show;
        CustomizationContext.OutfitBeforeDesign = null;
        design.Dispose();
        try
        {
            await CustomizationContext.FinishPreviewWearableRender();
            if (isKept || avatar.Moxari.IsDisposed || Worn.ToHashSet().SetEquals(before)) return;
            await avatar.Outfit!.LoadAndSetEquippedAssetsAsync(before);
            await avatar.RebuildMoxariAsync();
        }
        finally
        {
            foreach (var asset in clothes) asset.Dispose();
        }
    }

    /// <summary>Wearing a new design. Whatever else it took off comes back with an undo.</summary>
    private sealed class DressCommand(UnifiedMoxariController avatar, string[] before, string[] after) : UnifiedMoxariModificationCommand(avatar)
    {
        protected override Task ExecuteModificationAsync(UnifiedMoxariController controller) => controller.Outfit!.LoadAndSetEquippedAssetsAsync(after);

        protected override Task UndoModificationAsync(UnifiedMoxariController controller) => controller.Outfit!.LoadAndSetEquippedAssetsAsync(before);
    }
}

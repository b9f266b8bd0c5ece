namespace Moxaris.Components.Avatars;

/// <summary>What an avatar wears. The rules of its species say what goes together.</summary>
public sealed class OutfitController : AssetsController<OutfitAsset>
{
    private readonly IEditableMoxari moxari;
    private readonly IOutfitAssetLoader outfitAssetLoader;
    private readonly IOutfitAssetMetadataService outfitAssetMetadataService;

    public OutfitController(IEditableMoxari moxari, IOutfitAssetLoader outfitAssetLoader, IOutfitAssetMetadataService outfitAssetMetadataService)
    {
        (this.moxari, this.outfitAssetLoader, this.outfitAssetMetadataService) = (moxari, outfitAssetLoader, outfitAssetMetadataService);
        // What was taken off shows until the avatar is built anew.
        ReleaseUnequippedAssetsAutomatically = false;
        this.moxari.Rebuilt += OnRebuilt;
    }

    public new List<IAssetsAdjustmentRule<OutfitAsset>> EquippingAdjustmentRules => base.EquippingAdjustmentRules;

    public new List<IAssetsAdjustmentRule<OutfitAsset>> UnequippedAdjustmentRules => base.UnequippedAdjustmentRules;

    public new List<IAssetsValidationRule<OutfitAsset>> ValidationRules => base.ValidationRules;

    public new List<IAssetsValidationRule<OutfitAsset>> ResolutionRules => base.ResolutionRules;

    public new Task ValidateAndResolveAssetsAsync() => base.ValidateAndResolveAssetsAsync();

    /// <summary>Puts on what may have changed since it was put on last.</summary>
    public async Task LoadAndReplaceAssetAsync(string assetId)
    {
        var newest = await LoadAssetAsync(assetId);
        if (!newest.IsAlive) throw new InvalidOperationException($"{assetId} could not be loaded.");
        await EquipAssetAsync(newest);
    }

    /// <summary>The same for all that is worn. What can't be loaded now stays as it is, and so does what somebody works on.</summary>
    public Task LoadNewestAsync() =>
        RenewAssetsAsync(Task.WhenAll(EquippedAssetIds.Where(id => !IsBeingDesigned(id)).Select(LoadAssetAsync).ToArray()));

    public override void Dispose()
    {
        base.Dispose();
        moxari.Rebuilt -= OnRebuilt;
    }

    protected override async Task<Ref<OutfitAsset>> LoadAssetAsync(string assetId)
    {
        var metadata = await outfitAssetMetadataService.FetchAsync(assetId);
        return metadata.IsValid ? await outfitAssetLoader.LoadAsync(metadata, moxari.Lod) : default;
    }

    // People change their designs. All who wear one as it is now share it.
    protected override bool IsSame(OutfitAsset before, OutfitAsset now) => before == now;

    // Of hair, rules look at the meshes, too.
    protected override bool IsAlike(OutfitAsset before, OutfitAsset now) =>
        before.Metadata.Slot == now.Metadata.Slot && now.Metadata.Slot != UnifiedOutfitSlot.Hair
        && before.Metadata.Subcategory == now.Metadata.Subcategory && before.Metadata.CollisionData == now.Metadata.CollisionData;

    protected override Task OnAssetEquippedAsync(OutfitAsset asset) => moxari.AddOutfitAssetAsync(asset);

    protected override Task OnAssetUnequippedAsync(OutfitAsset asset) => moxari.RemoveOutfitAssetAsync(asset);

    private bool IsBeingDesigned(string id)
    {
        TryGetEquippedAsset(id, out var worn);
        using (worn) return worn.Item?.IsBeingDesigned == true;
    }

    private void OnRebuilt()
    {
        // What is taken off during a build is still in it, and goes with the next one.
        if (!moxari.IsDirty && !IsAdjusting) ReleaseUnequippedAssets();
    }
}

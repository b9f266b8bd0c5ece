using Moxaris.Refs;

namespace Moxaris.Components.Avatars;

/// <summary>What an avatar wears. The rules of its species say what goes together.</summary>
public sealed class OutfitController : AssetsController<OutfitAsset>
{
    private readonly IEditableMoxari _moxari;
    private readonly IOutfitAssetLoader _outfitAssetLoader;
    private readonly IOutfitAssetMetadataService _outfitAssetMetadataService;

    public OutfitController(IEditableMoxari moxari, IOutfitAssetLoader outfitAssetLoader, IOutfitAssetMetadataService outfitAssetMetadataService)
    {
        (_moxari, _outfitAssetLoader, _outfitAssetMetadataService) = (moxari, outfitAssetLoader, outfitAssetMetadataService);
        // What was taken off shows until the avatar is built anew.
        ReleaseUnequippedAssetsAutomatically = false;
        _moxari.Rebuilt += ReleaseUnequippedAssets;
    }

    public new List<IAssetsAdjustmentRule<OutfitAsset>> EquippingAdjustmentRules => base.EquippingAdjustmentRules;

    public new List<IAssetsAdjustmentRule<OutfitAsset>> UnequippedAdjustmentRules => base.UnequippedAdjustmentRules;

    public new List<IAssetsValidationRule<OutfitAsset>> ValidationRules => base.ValidationRules;

    public new List<IAssetsValidationRule<OutfitAsset>> ResolutionRules => base.ResolutionRules;

    public new Task ValidateAndResolveAssetsAsync() => base.ValidateAndResolveAssetsAsync();

    public override void Dispose()
    {
        base.Dispose();
        _moxari.Rebuilt -= ReleaseUnequippedAssets;
    }

    protected override async Task<Ref<OutfitAsset>> LoadAssetAsync(string assetId)
    {
        var metadata = await _outfitAssetMetadataService.FetchAsync(assetId);
        return metadata.IsValid ? await _outfitAssetLoader.LoadAsync(metadata, _moxari.Lod) : default;
    }

    protected override Task OnAssetEquippedAsync(OutfitAsset asset) => _moxari.AddOutfitAssetAsync(asset);

    protected override Task OnAssetUnequippedAsync(OutfitAsset asset) => _moxari.RemoveOutfitAssetAsync(asset);
}

using Moxaris.Engine.Graphics;
using Moxaris.Engine.Resources;

namespace Moxaris.Components.Avatars;

/// <summary>The features of an avatar of the unified species. All editing of such avatars goes through it.</summary>
public sealed partial class UnifiedMoxariController : ISpeciesMoxariController
{
    private const string MxSkelModDataPath = "MxSkelModifierData/body_childJointRegionalized_mxSkelModifierData";

    private readonly MxSkelModifierData? _mxSkelModData = BuiltInResources.Load<MxSkelModifierData>(MxSkelModDataPath);
    private readonly IAssetLoader<BlendShapePresetAsset> _blendShapePresetLoader;
    private readonly IAssetLoader<MakeupColorAsset> _makeupColorLoader;
    private readonly PluroSkinMoxariMaterial _skinMaterial;
    private readonly BodyVariationController _bodyVariationController;
    private readonly BlendShapeController _blendShapeController;
    private readonly MaterialController _materialController;
    private readonly SkinColorController _skinColorController;
    private readonly TattooPresetController _tattooController;
    private readonly MakeupController _makeupController;
    private readonly MakeupColorController _makeupColorController;
    private readonly OutfitController _outfitController;
    private readonly EquipUnderwearIfNaked _equipUnderwearIfNakedRule;
    private readonly ResolveHairHatConflicts _resolveHairHatConflictsRule;
    private readonly RemoveSuppressingSlots _removeSuppressingSlotsRule = new(UnifiedOutfitSlotsData.Instance);
    private bool _disposed;

    /// <summary>Takes the avatar over, also when it refuses it. Await <see cref="InitializeAsync"/> before anything else.</summary>
    /// <exception cref="ArgumentException">The avatar is of another species, or the context doesn't know this one.</exception>
    public UnifiedMoxariController(IEditableMoxari moxari, AvatarsContext? context = null)
    {
        context ??= DefaultAvatarsContext.Instance;
        IOutfitAssetMetadataService? metadataService = null;
        if (moxari.Species != MoxariSpecies.Unified || context?.OutfitMetadataServicesBySpecies.TryGetValue(MoxariSpecies.Unified, out metadataService) != true)
        {
            moxari.Dispose();
            throw new ArgumentException($"There is no way to dress an avatar of the species {moxari.Species}.", nameof(moxari));
        }
        Moxari = moxari;
        Moxari.Disposed += Dispose;
        (_blendShapePresetLoader, _makeupColorLoader) = (context.BlendShapePresetLoader, context.MakeupColorLoader);
        _skinMaterial = new(UnifiedMaterialSlot.Skin, moxari.Lod, null);
        _bodyVariationController = new(moxari, context.RefittingService, UnifiedBodyVariation.All, _mxSkelModData);
        _blendShapeController = new(moxari, context.BlendShapeLoader, context.BlendShapePresetLoader);
        _materialController = new(moxari, context.MaterialLoader, new HairMaterialSlotController(UnifiedMaterialSlot.Hair),
            new HairMaterialSlotController(UnifiedMaterialSlot.FacialHair), new MaterialSlotController(UnifiedMaterialSlot.Eyes), new MaterialSlotController(UnifiedMaterialSlot.Eyebrows));
        _skinColorController = new(_skinMaterial, context.SkinColorLoader);
        _tattooController = new(_skinMaterial, context.TattooLoader, UnifiedTattooSlot.TattooTransformPresets);
        _makeupController = new(_skinMaterial, context.MakeupLoader);
        _makeupColorController = new(_skinMaterial, context.MakeupColorLoader);
        _outfitController = new(moxari, context.OutfitAssetLoader, metadataService!);
        moxari.AddMaterial(_skinMaterial);
        _equipUnderwearIfNakedRule = new(context.OutfitAssetLoader, metadataService!);
        _resolveHairHatConflictsRule = new(moxari, context.OutfitAssetLoader, metadataService!);

        _bodyVariationController.Updated += OnAnyControllerUpdated;
        _blendShapeController.Updated += OnAnyControllerUpdated;
        _materialController.Updated += OnAnyControllerUpdated;
        _skinColorController.Updated += OnAnyControllerUpdated;
        _tattooController.Updated += OnAnyControllerUpdated;
        _makeupController.Updated += OnAnyControllerUpdated;
        _makeupColorController.Updated += OnAnyControllerUpdated;
        _outfitController.Updated += OnAnyControllerUpdated;
    }

    public event Action? Updated;

    public IEditableMoxari Moxari { get; }

    // Nobody gets at the features of an avatar that is gone.

    public IBodyVariationController? BodyVariation => IfAlive(_bodyVariationController);

    public IBlendShapeController? BlendShapes => IfAlive(_blendShapeController);

    /// <summary>Colours of hair, beard, eyes and brows, see <see cref="UnifiedMaterialSlot"/>.</summary>
    public IAssetSlotsController<MaterialAsset>? Materials => IfAlive(_materialController);

    public ISkinColorController? Skin => IfAlive(_skinColorController);

    public IAssetSlotsController<Texture2DAsset>? Tattoos => IfAlive(_tattooController);

    public IAssetSlotsController<Texture2DAsset>? Makeup => IfAlive(_makeupController);

    public IAssetSlotsController<MakeupColorAsset>? MakeupColors => IfAlive(_makeupColorController);

    public IAssetsController<OutfitAsset>? Outfit => IfAlive(_outfitController);

    /// <summary>Whether what is put on takes off what would hide it.</summary>
    public bool UnequipSuppressingOutfitAssets
    {
        get;
        set
        {
            field = value;
            _outfitController.EquippingAdjustmentRules.Remove(_removeSuppressingSlotsRule);
            if (value) _outfitController.EquippingAdjustmentRules.Add(_removeSuppressingSlotsRule);
        }
    }

    /// <summary>Gives the avatar all that the species starts with.</summary>
    public Task InitializeAsync() => Task.WhenAll(
        _bodyVariationController.SetBodyVariationAsync(UnifiedDefaults.DefaultBodyVariation),
        SetDefaultFaceAsync(),
        _materialController.LoadAndSetEquippedAssetsAsync(
        [
            (UnifiedDefaults.DefaultHairColor, UnifiedMaterialSlot.Hair), (UnifiedDefaults.DefaultFacialHairColor, UnifiedMaterialSlot.FacialHair),
            (UnifiedDefaults.DefaultEyesColor, UnifiedMaterialSlot.Eyes), (UnifiedDefaults.DefaultEyebrowsColor, UnifiedMaterialSlot.Eyebrows),
        ]),
        _skinColorController.LoadAndSetSkinColorAsync(UnifiedDefaults.DefaultSkinColor),
        SetDefaultMakeupColorsAsync(),
        InitializeOutfitAsync());

    public Task RebuildMoxariAsync() => Moxari.RebuildAsync();

    /// <summary>Makes the skin quick to draw until it changes again.</summary>
    public void OptimizeSkin() => _skinMaterial.Bake();

    public bool TryGetSharedMaterial(string? slotId, out Material? material) => Moxari.TryGetSharedMaterial(slotId, out material);

    public void Dispose()
    {
        if (_disposed) return;
        _disposed = true;
        Updated = null;
        _bodyVariationController.Dispose();
        _materialController.Dispose();
        _skinColorController.Dispose();
        _tattooController.Dispose();
        _makeupController.Dispose();
        _makeupColorController.Dispose();
        _blendShapeController.Dispose();
        _outfitController.Dispose();
        Moxari.RemoveMaterial(_skinMaterial);
        _skinMaterial.Dispose();
        _equipUnderwearIfNakedRule.Dispose();
        _resolveHairHatConflictsRule.Dispose();
        Moxari.Dispose();
    }

    private async Task SetDefaultFaceAsync()
    {
        using var preset = await _blendShapePresetLoader.LoadAsync(UnifiedDefaults.DefaultFacePresetId, AssetLod.Mid);
        if (preset.Item == null) throw new InvalidOperationException("There is no face preset " + UnifiedDefaults.DefaultFacePresetId);
        await _blendShapeController.SetDefaultBlendShapesAsync(preset.Item.BlendShapeAssets);
    }

    private Task SetDefaultMakeupColorsAsync() =>
        _makeupColorController.LoadAndSetEquippedAssetsAsync(UnifiedDefaults.DefaultMakeupColors.Select(color => ((string?)color.AssetId, (string?)color.SlotId)));

    private async Task InitializeOutfitAsync()
    {
        await Task.WhenAll(_equipUnderwearIfNakedRule.InitializeAsync(), _resolveHairHatConflictsRule.InitializeAsync());
        _outfitController.EquippingAdjustmentRules.Insert(0, new RemoveIncompatibleAssets(UnifiedOutfitSlotsData.Instance));
        _outfitController.ValidationRules.AddRange([new RemoveAnyAssetsFromSubcategory(UnifiedOutfitSubcategory.Eyebrows), new EnsureAllAssetsAreCompatible(UnifiedOutfitSlotsData.Instance)]);
        // Last, as the rules before it may put something under other things.
        _outfitController.ResolutionRules.AddRange([_equipUnderwearIfNakedRule, _resolveHairHatConflictsRule, new ResolveDeprecatedHairs(),
            new ResolvePantsShoesConflicts(Moxari), new LayHairOnCollars(Moxari), new DrawInBelowOuterwear(Moxari), new LayBagsOnTops(Moxari),
            new RemoveSuppressedSlots(UnifiedOutfitSlotsData.Instance)]);
        await _outfitController.ValidateAndResolveAssetsAsync();
    }

    private T? IfAlive<T>(T controller) where T : class => Moxari.IsDisposed ? null : controller;

    private void OnAnyControllerUpdated() => Updated?.Invoke();
}

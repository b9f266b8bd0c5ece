using Moxaris.Characters;
using Moxaris.Engine.Resources;

namespace Moxaris.Components.Avatars;

/// <summary>The features of an avatar of the unified species. All editing of such avatars goes through it.</summary>
public sealed partial class UnifiedMoxariController : ISpeciesMoxariController
{
    private const string MxSkelModDataPath = "MxSkelModifierData/body_childJointRegionalized_mxSkelModifierData";

    private readonly MxSkelModifierData? mxSkelModData = BuiltInResources.Load<MxSkelModifierData>(MxSkelModDataPath);
    private readonly IAssetLoader<BlendShapePresetAsset> blendShapePresetLoader;
    private readonly IAssetLoader<MakeupColorAsset> makeupColorLoader;
    private readonly PluroSkinMoxariMaterial skinMaterial;
    private readonly BodyVariationController bodyVariationController;
    private readonly BlendShapeController blendShapeController;
    private readonly MaterialController materialController;
    private readonly SkinColorController skinColorController;
    private readonly TattooPresetController tattooController;
    private readonly MakeupController makeupController;
    private readonly MakeupColorController makeupColorController;
    private readonly OutfitController outfitController;
    private readonly RevealSubject revealSubjectRule = new(UnifiedOutfitSlotsData.Instance);
    private readonly EquipUnderwearIfNaked equipUnderwearIfNakedRule;
    private readonly ResolveHairHatConflicts resolveHairHatConflictsRule;
    private readonly RemoveSuppressingSlots removeSuppressingSlotsRule = new(UnifiedOutfitSlotsData.Instance);
    private Task revealing = Task.CompletedTask;
    private bool disposed;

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
        (blendShapePresetLoader, makeupColorLoader) = (context.BlendShapePresetLoader, context.MakeupColorLoader);
        skinMaterial = new(UnifiedMaterialSlot.Skin, moxari.Lod, null);
        bodyVariationController = new(moxari, context.RefittingService, UnifiedBodyVariation.All, mxSkelModData,
            () => outfitController!.ValidateAndResolveAssetsAsync());
        blendShapeController = new(moxari, context.BlendShapeLoader, context.BlendShapePresetLoader);
        materialController = new(moxari, context.MaterialLoader, new HairMaterialSlotController(UnifiedMaterialSlot.Hair),
            new HairMaterialSlotController(UnifiedMaterialSlot.FacialHair), new MaterialSlotController(UnifiedMaterialSlot.Eyes),
            new MaterialSlotController(UnifiedMaterialSlot.Eyebrows));
        skinColorController = new(skinMaterial, context.SkinColorLoader);
        tattooController = new(skinMaterial, context.TattooLoader, UnifiedTattooSlot.TattooTransformPresets);
        makeupController = new(skinMaterial, context.MakeupLoader);
        makeupColorController = new(skinMaterial, context.MakeupColorLoader);
        outfitController = new(moxari, context.OutfitAssetLoader, metadataService!);
        moxari.AddMaterial(skinMaterial);
        equipUnderwearIfNakedRule = new(context.OutfitAssetLoader, metadataService!, revealSubjectRule,
            () => bodyVariationController.CurrentVariation == UnifiedBodyVariation.Male);
        resolveHairHatConflictsRule = new(moxari, context.OutfitAssetLoader, metadataService!);

        bodyVariationController.Updated += OnAnyControllerUpdated;
        blendShapeController.Updated += () => Moxari.Animator?.SetFloat(Manners.Parameter, AvatarExtensions.MannerOf(blendShapeController.WantedAssetIds));
        blendShapeController.Updated += OnAnyControllerUpdated;
        materialController.Updated += OnAnyControllerUpdated;
        skinColorController.Updated += OnAnyControllerUpdated;
        tattooController.Updated += OnAnyControllerUpdated;
        makeupController.Updated += OnAnyControllerUpdated;
        makeupColorController.Updated += OnAnyControllerUpdated;
        outfitController.Updated += OnAnyControllerUpdated;
    }

    public event Action? Updated;

    public IEditableMoxari Moxari { get; }

    // Nobody gets at the features of an avatar that is gone.

    public IBodyVariationController? BodyVariation => IfAlive(bodyVariationController);

    public IBlendShapeController? BlendShapes => IfAlive(blendShapeController);

    /// <summary>Colours of hair, beard, eyes and brows, see <see cref="UnifiedMaterialSlot"/>.</summary>
    public IAssetSlotsController<MaterialAsset>? Materials => IfAlive(materialController);

    public ISkinColorController? Skin => IfAlive(skinColorController);

    public IAssetSlotsController<Texture2DAsset>? Tattoos => IfAlive(tattooController);

    public IAssetSlotsController<Texture2DAsset>? Makeup => IfAlive(makeupController);

    public IAssetSlotsController<MakeupColorAsset>? MakeupColors => IfAlive(makeupColorController);

    public IAssetsController<OutfitAsset>? Outfit => IfAlive(outfitController);

    /// <summary>Whether what is put on takes off what would hide it.</summary>
    public bool UnequipSuppressingOutfitAssets
    {
        get;
        set
        {
            field = value;
            outfitController.EquippingAdjustmentRules.Remove(removeSuppressingSlotsRule);
            if (value) outfitController.EquippingAdjustmentRules.Add(removeSuppressingSlotsRule);
        }
    }

    /// <summary>Somebody looks at a part of it, and may have taken off what covers that.</summary>
    public bool IsRevealing => revealSubjectRule.Subject != null;

    /// <summary>Gives the avatar all that the species starts with.</summary>
    public Task InitializeAsync() => Task.WhenAll(((Func<Task>[])
    [
        () => bodyVariationController.SetBodyVariationAsync(UnifiedDefaults.DefaultBodyVariation),
        SetDefaultFaceAsync,
        () => materialController.LoadAndSetEquippedAssetsAsync(UnifiedDefaults.Materials),
        () => skinColorController.LoadAndSetSkinColorAsync(UnifiedDefaults.DefaultSkinColor),
        SetDefaultMakeupColorsAsync,
        InitializeOutfitAsync,
    ]).Select(WhenThereIsTime));

    public Task RebuildMoxariAsync() => Moxari.RebuildAsync();

    /// <summary>A cap below a mask isn't worn: whoever puts it on once more takes off the mask.</summary>
    public bool Wears(string? wearableId) => IfAlive(outfitController)?.IsAssetOnTop(wearableId) == true;

    /// <summary>Wears a design as it is stored now, maybe in place of an older version.</summary>
    public async Task WearNewestAsync(string wearableId)
    {
        await outfitController.LoadAndReplaceAssetAsync(wearableId);
        await RebuildMoxariAsync();
    }

    /// <summary>Takes off what covers that, until the next call. The definition keeps all of it.</summary>
    /// <param name="subject">See <see cref="RevealSubject.Subject"/>.</param>
    public Task RevealAsync(string? subject)
    {
        if (revealSubjectRule.Subject != subject) revealing = RevealAnewAsync(revealSubjectRule.Subject = subject);
        return revealing;
    }

    /// <summary>Before clothes step aside. Without a network the usual underwear has to do.</summary>
    public Task PrepareToWearLessAsync() => CrashReporter.GuardAsync(equipUnderwearIfNakedRule.LoadLessAsync).EndsWithin(1);

    /// <summary>Makes the skin quick to draw until it changes again.</summary>
    public void OptimizeSkin() => skinMaterial.Bake();

    /// <summary>The same, spread over frames.</summary>
    public Task OptimizeSkinAsync() => skinMaterial.BakeAsync();

    public bool TryGetSharedMaterial(string? slotId, out Material? material) => Moxari.TryGetSharedMaterial(slotId, out material);

    public void Dispose()
    {
        if (disposed) return;
        disposed = true;
        Updated = null;
        bodyVariationController.Dispose();
        materialController.Dispose();
        skinColorController.Dispose();
        tattooController.Dispose();
        makeupController.Dispose();
        makeupColorController.Dispose();
        blendShapeController.Dispose();
        outfitController.Dispose();
        Moxari.RemoveMaterial(skinMaterial);
        skinMaterial.Dispose();
        equipUnderwearIfNakedRule.Dispose();
        resolveHairHatConflictsRule.Dispose();
        Moxari.Dispose();
    }

    private async Task RevealAnewAsync(string? subject)
    {
        if (UnifiedTattooSlot.All.Contains(subject)) await PrepareToWearLessAsync();
        // Whoever goes from one thing to the next leaves the first one before.
        await Waits.NextFrame();
        if (disposed || revealSubjectRule.Subject != subject) return;
        await outfitController.ValidateAndResolveAssetsAsync();
        await RebuildMoxariAsync();
    }

    private async Task SetDefaultFaceAsync()
    {
        using var preset = await blendShapePresetLoader.LoadAsync(UnifiedDefaults.DefaultFacePresetId, AssetLod.Mid);
        if (preset.Item == null) throw new InvalidOperationException("There is no face preset " + UnifiedDefaults.DefaultFacePresetId);
        await blendShapeController.SetDefaultBlendShapesAsync(preset.Item.BlendShapeAssets);
    }

    private Task SetDefaultMakeupColorsAsync() =>
        makeupColorController.LoadAndSetEquippedAssetsAsync(
            UnifiedDefaults.DefaultMakeupColors.Select(color => ((string?)color.AssetId, (string?)color.SlotId)));

    private async Task InitializeOutfitAsync()
    {
        await Task.WhenAll(equipUnderwearIfNakedRule.InitializeAsync(), resolveHairHatConflictsRule.InitializeAsync());
        outfitController.EquippingAdjustmentRules.Insert(0, new RemoveIncompatibleAssets(UnifiedOutfitSlotsData.Instance));
        outfitController.ValidationRules.AddRange([new RemoveAnyAssetsFromSubcategory(UnifiedOutfitSubcategory.Eyebrows),
            new EnsureAllAssetsAreCompatible(UnifiedOutfitSlotsData.Instance)]);
        // Last, as the rules before it may put something under other things.
        outfitController.ResolutionRules.AddRange([revealSubjectRule, equipUnderwearIfNakedRule,
            resolveHairHatConflictsRule, new ResolveDeprecatedHairs(), new ResolvePantsShoesConflicts(Moxari), new LayHairOnCollars(Moxari),
            new DrawInBelowOuterwear(Moxari), new LayBagsOnTops(Moxari), new RemoveSuppressedSlots(UnifiedOutfitSlotsData.Instance)]);
        await outfitController.ValidateAndResolveAssetsAsync();
    }

    private T? IfAlive<T>(T controller) where T : class => Moxari.IsDisposed ? null : controller;
}

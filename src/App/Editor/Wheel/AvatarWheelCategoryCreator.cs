/*
 * Turns the authored categories into what the wheel can show. Each subcategory's type picks a
 * loader, a pool of cells and sometimes a callback for its selection, and Make binds them
 * together, along with the subcategory's colours. The loaders are only handed over here and fetch
 * items when they are called. Selection callbacks and loaders share state through the user: the
 * chosen makeup kind decides which makeup colours are loaded, and the chosen tattoo slot decides
 * which tattoo counts as worn.
 */
using System.Diagnostics.CodeAnalysis;
using Moxaris.ColorPresetManager;
using Moxaris.ColorPresets;
using Moxaris.Components.Avatars;
using Moxaris.FacePresets;
using Moxaris.MakeupPresets;
using Moxaris.Models;
using Moxaris.OwnAvatar;
using Moxaris.TattooPresets;
using Moxaris.UI.ViewableCollections;
using Moxaris.WardrobeAssets;
using Kind = Moxaris.UI.WheelPanelComponents.Subcategory.Type;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>Says for each kind of subcategory where its items come from and in which cells they are shown.</summary>
public sealed class AvatarWheelCategoryCreator : Component
{
    [Authored] public WardrobeAssetView WardrobeAssetTemplate = null!;
    [Authored] public ColorPresetView ColorPresetTemplate = null!;
    [Authored] public BlendShapeView BlendShapeTemplate = null!;
    [Authored] public FacePresetView FacePresetTemplate = null!;
    [Authored] public MakeupPresetView MakeupPresetTemplate = null!;
    [Authored] public TattooPresetView TattooPresetTemplate = null!;

    /// <summary>
    /// One pool for each type of item, shared by its subcategories: eye, hair, skin and makeup
    /// colours all draw their cells from colorPresets.
    /// </summary>
    private PooledItemViewFactory<WardrobeAsset> wardrobeAssets = null!;
    private PooledItemViewFactory<MaterialDataContainer> colorPresets = null!;
    private PooledItemViewFactory<BlendShapeDataContainer> blendShapes = null!;
    private PooledItemViewFactory<BlendshapeDataFacePresetContainer> facePresets = null!;
    private PooledItemViewFactory<MakeupTemplate> makeupPresets = null!;
    private PooledItemViewFactory<TattooTemplate> tattooPresets = null!;

    /// <summary>
    /// Worked out anew at each read, so it follows the avatar's present definition.
    /// </summary>
    private BlendShapeTag FaceTag => IdentifyBlendshapesTag(User.GetAvatarDefinition());

    private IUserUnifiedMoxari User => ServiceManager.Need<IUserUnifiedMoxari>(this);

    /// <summary>False when it has nothing that can be shown.</summary>
    public bool TryCreateWheelCategory(Category category, [NotNullWhen(true)] out WheelCategory? wheelCategory)
    {
        var subcategories = new List<IWheelSubcategory>();
        foreach (var subcategory in category.Subcategories)
        {
            // Only an invalid subcategory is logged. One whose type has no case below is left out
            // silently.
            if (!subcategory.IsValid())
                CrashReporter.LogError("[AssetsWheelPanel] the given subcategory is not valid, it will not appear on the panel: " + subcategory.Name);
            else if (TryCreateWheelSubcategory(subcategory, out var made)) subcategories.Add(made);
        }
        wheelCategory = subcategories.Count > 0 ? new(category, subcategories) : null;
        return wheelCategory != null;
    }

    /// <summary>
    /// Null is allowed and gives false, which lets Make pass on a missing ColorSubcategory
    /// unchecked.
    /// </summary>
    public bool TryCreateWheelSubcategory(Subcategory? subcategory, [NotNullWhen(true)] out IWheelSubcategory? wheelSubcategory)
    {
        // The ranges rest on the numbers of the enum: 8 to 13 are makeup, 15 to 22 tattoos, and
        // MakeupColor has 14 to itself between them. A new type numbered inside a range is treated
        // like its neighbours. Invalid, at 23, falls through to null.
        wheelSubcategory = subcategory?.SubcategoryType switch
        {
            Kind.WardrobeAsset => Make(subcategory, wardrobeAssets, LoadWardrobeAssetsAsync),
            Kind.FaceElement => Make(subcategory, blendShapes, LoadBlendShapesAsync, loadedFor: () => FaceTag),
            Kind.FacePreset => Make(subcategory, facePresets, async _ => await Service<IFaceBlendShapesProvider>().LoadFacePresetsAsync()),
            Kind.EyeColor => MakeColors(subcategory, ColorPresetCategory.EyeColor),
            Kind.HairColor => MakeColors(subcategory, ColorPresetCategory.HairColor),
            Kind.SkinColor => MakeColors(subcategory, ColorPresetCategory.SkinColorIcon),
            Kind.FacialHairColor => MakeColors(subcategory, ColorPresetCategory.FacialHairColor),
            Kind.EyebrowColor => MakeColors(subcategory, ColorPresetCategory.EyeBrowColor),
            >= Kind.Stickers and <= Kind.Blush => Make(subcategory, makeupPresets,
                async kind => await Service<IMakeupPresetsProvider>().LoadTemplatesAsync(GetMakeupPresetCategory(kind.SubcategoryType)),
                OnMakeupSubcategorySelected),
            Kind.MakeupColor => Make(subcategory, colorPresets, LoadMakeupColorsAsync),
            >= Kind.LeftTopForearmTattoos and <= Kind.LowerStomachTattoos => Make(subcategory, tattooPresets,
                async _ => await Service<ITattooPresetsProvider>().LoadContainersAsync(), OnTattooSubcategorySelected),
            _ => null,
        };
        return wheelSubcategory != null;
    }

    /// <summary>
    /// Lipstick to Blush are matched by name, so MakeupPresetCategory needs members spelled the
    /// same, or Enum.Parse throws. Any other type, even one that isn't makeup, gives Stickers.
    /// </summary>
    public static MakeupPresetCategory GetMakeupPresetCategory(Kind type) =>
        type is >= Kind.Lipstick and <= Kind.Blush ? Enum.Parse<MakeupPresetCategory>(type.ToString()) : MakeupPresetCategory.Stickers;

    /// <summary>Places of tattoos are called like their types.</summary>
    public static string GetTattooSlot(Kind type) => type is >= Kind.LeftTopForearmTattoos and <= Kind.LowerStomachTattoos ? type.ToString() : "";

    /// <summary>Each generation of avatars has face shapes of its own.</summary>
    public static BlendShapeTag IdentifyBlendshapesTag(AvatarDefinition? definition) =>
        definition.FaceVarBlendShapesFromDna().Any(shape => shape.Contains(nameof(BlendShapeTag.Quill), StringComparison.Ordinal))
            ? BlendShapeTag.Quill : BlendShapeTag.Gen4;

    /// <summary>
    /// Subcategories can be made only after this, since their collections are given these pools.
    /// </summary>
    protected override void OnCreated()
    {
        (wardrobeAssets, colorPresets, blendShapes) = (new(WardrobeAssetTemplate), new(ColorPresetTemplate), new(BlendShapeTemplate));
        (facePresets, makeupPresets, tattooPresets) = (new(FacePresetTemplate), new(MakeupPresetTemplate), new(TattooPresetTemplate));
    }

    protected override void OnDestroyed()
    {
        foreach (var factory in (IDisposable[])[wardrobeAssets, colorPresets, blendShapes, facePresets, makeupPresets, tattooPresets]) factory.Dispose();
    }

    private T Service<T>() where T : class => ServiceManager.Need<T>(this);

    private AssetsWheelSubcategory<T> Make<T>(Subcategory subcategory, PooledItemViewFactory<T> cells,
        AssetsWheelSubcategory<T>.SubcategoryAssetsAsyncLoader load, AssetsWheelSubcategory<T>.SubcategoryAssetsAsyncSelected? selected = null,
        Func<object>? loadedFor = null)
    {
        // Calls back into the method that called Make, to build the colours first. The result may
        // be ignored, as colors is simply null when there are none. IsValid turns down colours
        // that have colours, so for subcategories checked by it this goes one level deep.
        TryCreateWheelSubcategory(subcategory.ColorSubcategory, out var colors);
        return new(subcategory, new ViewableCollection<T>(cells), load, IndexOfWorn, colors, selected) { LoadedFor = loadedFor };
    }

    private AssetsWheelSubcategory<MaterialDataContainer> MakeColors(Subcategory subcategory, ColorPresetCategory colors) =>
        Make(subcategory, colorPresets, async _ => await Service<IColorPresetProvider>().LoadContainersAsync(colors));

    /// <summary>
    /// Gives the view index of the first item the avatar wears. It is also 0 when nothing is worn,
    /// the list is empty or there is no avatar, so 0 doesn't prove that the first item is worn.
    /// </summary>
    private int IndexOfWorn<T>(IViewableCollection<T> assets)
    {
        var (avatar, slot) = (User.Controller, User.CurrentSelectedTattooSlot);
        for (var i = 0; avatar != null && i < assets.Count; i++)
            if (assets.GetItemAtViewIndex(i) is { } item && avatar.Wears(item, slot)) return i;
        return 0;
    }

    private async Task<IEnumerable<WardrobeAsset>> LoadWardrobeAssetsAsync(Subcategory subcategory)
    {
        var (wardrobe, kind) = (Service<WardrobeAssetManager>(), subcategory.WardrobeSubcategory);
        return (kind == WardrobeSubcategory.all ? await wardrobe.GetAllWardrobeAssets() : await wardrobe.GetWardrobeAssetsForSubcategory(kind)) ?? [];
    }

    private async Task<IEnumerable<BlendShapeDataContainer>> LoadBlendShapesAsync(Subcategory subcategory)
    {
        // The subcategory's name doubles as the key here: "eyes" finds BlendShapeType.Eyes,
        // whatever the capitals. A name that matches no type leaves the list empty without an
        // error.
        if (!Enum.TryParse<BlendShapeType>(subcategory.Name, ignoreCase: true, out var area)) return [];
        var shapes = await Service<IFaceBlendShapesProvider>().LoadBlendShapeContainersForTypeAsync(area);
        // Read after the wait, so the shapes are filtered for the avatar as it is once they have
        // arrived.
        var tag = FaceTag;
        return shapes.Where(shape => shape.Tag == tag).OrderBy(shape => shape.Order);
    }

    private async Task<IEnumerable<MaterialDataContainer>> LoadMakeupColorsAsync(Subcategory subcategory)
    {
        // The user may go on to another kind meanwhile.
        var kind = User.CurrentSelectedMakeupCategory;
        var colors = await Service<IColorPresetProvider>().LoadContainersAsync(ColorPresetCategory.MakeupColor);
        // The provider is asked for makeup colours of all kinds at once, so those of other kinds
        // are dropped here.
        return colors.Where(color => color is MaterialDataMakeupColor makeup && makeup.MakeupPresetCategory == kind);
    }

    /// <summary>
    /// Has to run before LoadMakeupColorsAsync, which filters by this value: after Blush is
    /// selected, only colours for Blush are kept.
    /// </summary>
    private void OnMakeupSubcategorySelected(Subcategory subcategory) =>
        User.CurrentSelectedMakeupCategory = GetMakeupPresetCategory(subcategory.SubcategoryType);

    /// <summary>
    /// All tattoo subcategories load the same templates. The slot tells them apart, and IndexOfWorn
    /// passes it on to ask what is worn in that place.
    /// </summary>
    private void OnTattooSubcategorySelected(Subcategory subcategory) => User.CurrentSelectedTattooSlot = GetTattooSlot(subcategory.SubcategoryType);
}

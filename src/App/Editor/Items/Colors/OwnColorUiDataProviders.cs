/*
 * Supplies the hair and skin colours of a picker and paints their swatches. A provider asks its
 * colour service for the ids of both groups, then builds one item per requested id from what the
 * service returns for it. It also runs LoadAnew when the service raises Changed. The item holds
 * the loaded reference, and SwatchUiData.GetMaterial calls back into ColorShader and SetupMaterial
 * when an icon is wanted.
 */
using Moxaris.Components.Avatars;
using Moxaris.UiDataProviders.Base;
using Moxaris.UiDataProviders.ColorPresets;

namespace Moxaris.UiDataProviders.UgcColors;

/// <summary>Who mixed a colour. The names are the categories.</summary>
public enum UiColorGroupType { None = 0, Preset = 1, Ugc = 2 }

/// <summary>A colour of hair. The user's own can be changed and deleted.</summary>
/// <param name="customHairData">Null for one that comes with the app.</param>
public sealed class HairColorUiData(string displayName, string assetId, bool isNftAsset,
    bool isEditable, CustomHairColorData? customHairData, Ref<Material> hairMaterial)
    : SwatchUiData<Material>(displayName, assetId, isNftAsset, isEditable, hairMaterial)
{
    public CustomHairColorData? CustomHairData => customHairData;

    /// <summary>What the avatar's hair gets.</summary>
    public Material? HairMaterial => Asset;

    protected override Shader ColorShader => Swatch.Hair;

    public Material GetIconMaterial() => GetMaterial();

    protected override void SetupMaterial(Material material, Material? data)
    {
        // A missing material is only reported. SetHair still runs and falls back to default
        // colours, so the icon can be drawn.
        if (data == null) CrashReporter.LogHandledException(new InvalidMaterialDataContainer("Invalid Hair Material"));
        Swatch.SetHair(material, data);
    }
}

/// <summary>A colour of skin. The user's own can be changed and deleted.</summary>
public sealed class SkinColorUiData(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<SkinColorData> skinColorData)
    : SwatchUiData<SkinColorData>(displayName, assetId, isNftAsset, isEditable, skinColorData)
{
    public SkinColorData? ColorData => Asset;

    protected override Shader ColorShader => Swatch.Rings;

    protected override void SetupMaterial(Material material, SkinColorData? data)
    {
        // Without data the base colour is null, which Opaque turns into black, so the swatch is
        // still painted after the report.
        if (data == null) CrashReporter.LogHandledException(new InvalidMaterialDataContainer("Invalid Skin Colors: " + AssetId));
        Swatch.SetSkin(material, Swatch.Opaque(data?.BaseColor));
    }
}

/// <summary>The user's own colours, then those that come with the app, by the names of <see cref="UiColorGroupType"/>.</summary>
public abstract class OwnColorUiDataProvider<TData>(Func<Task<List<string>>> listOwn, Func<Task<List<string>>> listPresets)
    : AssetUiDataProviderBase<TData> where TData : class, IAssetUiData
{
    protected override async Task<OrderedDictionary<string, List<string>>> GetAllIdsCategorizedAsync()
    {
        // Both calls start before either is awaited, so the two lists load side by side.
        var (own, presets) = (listOwn(), listPresets());
        // When either list fails, this throws, and no half-filled dictionary is returned.
        // Afterwards both tasks are complete, so Result doesn't block.
        await Task.WhenAll(own, presets);
        // The order of the entries counts, not the enum's numbers: "Ugc" (2) stands before
        // "Preset" (1).
        return new() { [nameof(UiColorGroupType.Ugc)] = own.Result, [nameof(UiColorGroupType.Preset)] = presets.Result };
    }
}

public sealed class HairColorUiDataProvider : OwnColorUiDataProvider<HairColorUiData>
{
    private readonly HairColorService service;

    /// <summary>
    /// The base gets its methods from the parameter, because the field is assigned only after the
    /// base constructor has run.
    /// </summary>
    public HairColorUiDataProvider(HairColorService service) : base(service.GetAllCustomHairIdsAsync, service.GetAllPresetHairIdsAsync)
    {
        this.service = service;
        service.Changed += LoadAnew;
    }

    protected override async Task<HairColorUiData?> LoadDataAsync(string id)
    {
        // One answer decides both whether the colour is editable and whether its custom data is
        // fetched, so the two can't disagree. The material is awaited last, so a failure in the
        // earlier calls leaves no reference to release.
        var isOwn = await service.CheckIsCustomAsync(id);
        return new(id, id, isNftAsset: false, isEditable: isOwn, isOwn ? await service.CustomColorDataAsync(id) : null,
            await service.GetHairMaterialForIdAsync(id));
    }
}

public sealed class SkinColorUiDataProvider : OwnColorUiDataProvider<SkinColorUiData>
{
    private readonly SkinColorService service;

    public SkinColorUiDataProvider(SkinColorService service) : base(service.GetAllCustomSkinIdsAsync, service.GetAllPresetSkinIdsAsync)
    {
        this.service = service;
        service.Changed += LoadAnew;
    }

    /// <summary>
    /// Arguments are evaluated from left to right: the colour's reference is fetched only after the
    /// custom check has succeeded.
    /// </summary>
    protected override async Task<SkinColorUiData?> LoadDataAsync(string id) =>
        new(id, id, isNftAsset: false, isEditable: await service.CheckIsCustomAsync(id), await service.GetSkinColorForIdAsync(id));
}

/*
 * Draws the swatches of ready-made colours, with one class for each kind of colour. Factory picks
 * the class for a category and returns a delegate, which ColorPresetUiDataProvider calls once the
 * colour data is loaded. Each class then writes its colours to the swatch material in
 * SetupMaterial, for the shader that ColorShader names. Data of the wrong type is reported through
 * Expect and the swatch is still set up, with null or default colours.
 */
using Moxaris.ColorPresetManager;
using Moxaris.Components.Avatars;
using Moxaris.Models;

namespace Moxaris.UiDataProviders.ColorPresets;

/// <summary>A colour that has no swatch. It is only reported.</summary>
public sealed class InvalidMaterialDataContainer(string message) : Exception(message);

/// <summary>A ready-made colour. Its swatch looks like what the avatar then has.</summary>
public abstract class ColorPresetUiData(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<MaterialDataContainer> materialDataRef)
    : SwatchUiData<MaterialDataContainer>(displayName, assetId, isNftAsset, isEditable, materialDataRef)
{
    /// <summary>
    /// Shader and SetupMaterial belong together: a class that fills the properties of another
    /// shader has to override this too, as those for eyebrows and hair do.
    /// </summary>
    protected override Shader ColorShader => Swatch.Rings;

    /// <summary>
    /// The delegates take the id before the name, the constructors the name before the id. Both are
    /// strings, so a swap would compile unnoticed. The provider calls this for each value of the
    /// enum, so a value without an arm here makes the listing of all colours fail.
    /// </summary>
    public static CreateMaterialColorUiData Factory(ColorPresetCategory category) => category switch
    {
        ColorPresetCategory.EyeColor => (id, name, isNft, color) => new EyeColorPresetUiData(name, id, isNft, false, color),
        ColorPresetCategory.EyeBrowColor => (id, name, isNft, color) => new EyeBrowColorPresetUiData(name, id, isNft, false, color),
        ColorPresetCategory.FacialHairColor => (id, name, isNft, color) => new FacialHairColorPresetUiData(name, id, isNft, false, color),
        ColorPresetCategory.SkinColorIcon or ColorPresetCategory.SkinColor =>
            (id, name, isNft, color) => new SkinColorPresetUiData(name, id, isNft, false, color),
        ColorPresetCategory.HairColor => (id, name, isNft, color) => new HairColorPresetUiData(name, id, isNft, false, color),
        ColorPresetCategory.MakeupColor => (id, name, isNft, color) => new MakeupColorPresetUiData(name, id, isNft, false, color),
        _ => throw new ArgumentOutOfRangeException(nameof(category)),
    };

    /// <summary>Null after a report when it is something else.</summary>
    protected static T? Expect<T>(MaterialDataContainer? data) where T : MaterialDataContainer
    {
        // The exception is created only to be logged, not thrown, so one bad colour doesn't stop
        // the others. Missing data counts as a mismatch and is reported as nothing.
        if (data is not T) CrashReporter.LogHandledException(
            new InvalidMaterialDataContainer($"Expected {typeof(T).FullName} but got {data?.GetType().FullName ?? "nothing"}"));
        return data as T;
    }
}

/// <summary>
/// Shows the inner and the outer eye colour, with white as the third colour.
/// </summary>
public sealed class EyeColorPresetUiData(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<MaterialDataContainer> materialDataRef)
    : ColorPresetUiData(displayName, assetId, isNftAsset, isEditable, materialDataRef)
{
    protected override void SetupMaterial(Material material, MaterialDataContainer? data)
    {
        var eye = Expect<MaterialDataEyeContainer>(data);
        Swatch.SetTwoRings(material, Swatch.Opaque(eye?.InnerIconColor), Swatch.Opaque(eye?.OuterIconColor), Color.White);
    }
}

public sealed class EyeBrowColorPresetUiData(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<MaterialDataContainer> materialDataRef)
    : ColorPresetUiData(displayName, assetId, isNftAsset, isEditable, materialDataRef)
{
    protected override Shader ColorShader => Swatch.FourColors;

    protected override void SetupMaterial(Material material, MaterialDataContainer? data)
    {
        // Eyebrows have a single icon colour, so all the hair properties get the same one and the
        // swatch shows one tone.
        var color = Expect<MaterialDataEyeBrowContainer>(data)?.IconColor ?? default;
        foreach (var property in Swatch.HairColors) material.SetColor(property, color);
    }
}

public sealed class FacialHairColorPresetUiData(string displayName, string assetId,
    bool isNftAsset, bool isEditable, Ref<MaterialDataContainer> materialDataRef)
    : ColorPresetUiData(displayName, assetId, isNftAsset, isEditable, materialDataRef)
{
    /// <summary>
    /// Takes the colours from the target material, not from an icon colour, and keeps the ring
    /// shader, unlike hair on the head.
    /// </summary>
    protected override void SetupMaterial(Material material, MaterialDataContainer? data) =>
        Swatch.SetThreeRings(material, Expect<MaterialDataFacialHairContainer>(data)?.TargetMaterial);
}

public sealed class HairColorPresetUiData(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<MaterialDataContainer> materialDataRef)
    : ColorPresetUiData(displayName, assetId, isNftAsset, isEditable, materialDataRef)
{
    protected override Shader ColorShader => Swatch.Hair;

    /// <summary>
    /// SetHair goes with the hair shader chosen above; a mismatch passes null as the source
    /// material.
    /// </summary>
    protected override void SetupMaterial(Material material, MaterialDataContainer? data) =>
        Swatch.SetHair(material, Expect<MaterialDataHairContainer>(data)?.TargetMaterial);
}

/// <summary>Skin itself, or the swatch that stands for some skins.</summary>
public sealed class SkinColorPresetUiData(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<MaterialDataContainer> materialDataRef)
    : ColorPresetUiData(displayName, assetId, isNftAsset, isEditable, materialDataRef)
{
    /// <summary>
    /// The icon type is tested first because Factory uses this class for both SkinColorIcon and
    /// SkinColor. If Expect came first, each icon would be reported as a wrong type.
    /// </summary>
    protected override void SetupMaterial(Material material, MaterialDataContainer? data) =>
        Swatch.SetSkin(material, Swatch.Opaque(data is MaterialDataIconColor icon ? icon.IconColor : Expect<MaterialDataSkinContainer>(data)?.IconColor));
}

public sealed class MakeupColorPresetUiData(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<MaterialDataContainer> materialDataRef)
    : ColorPresetUiData(displayName, assetId, isNftAsset, isEditable, materialDataRef)
{
    /// <summary>
    /// False when the asset is missing or of another type. This is only a question, so it tests the
    /// type itself and leaves out the report that Expect would make.
    /// </summary>
    public bool IsWornBy(UnifiedMoxariController avatar) => Asset is MaterialDataMakeupColor colors && avatar.IsMakeupColorEquipped(colors);

    protected override void SetupMaterial(Material material, MaterialDataContainer? data)
    {
        // Each of the three icon colours falls back to the default colour when the data doesn't
        // fit.
        var makeup = Expect<MaterialDataMakeupColor>(data);
        Swatch.SetTwoRings(material, makeup?.IconColor ?? default, makeup?.IconColor2 ?? default, makeup?.IconColor3 ?? default);
    }
}

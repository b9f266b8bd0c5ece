/*
 * Lists whole faces and single areas of the face, and loads the one that is asked for. The
 * abstract provider does the shared work: it fetches the records of one asset type, filters them
 * by their tags and derives id and category from each. The two sealed providers differ in the
 * type, in what they cut from the address and in what they load. The shortened id names the item,
 * while the record's full address loads the asset.
 */
using Moxaris.Assets;
using Moxaris.Content;
using Moxaris.MetadataProviders.Base;
using Moxaris.Models;
using Moxaris.Components.Avatars;
using Moxaris.UiDataProviders.Base;

namespace Moxaris.UiDataProviders.BlendShapes;

/// <summary>The shape of one area of the face.</summary>
public sealed class BlendShapeUiData(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<BlendShapeDataContainer> shape)
    : LoadedUiData<BlendShapeDataContainer>(displayName, assetId, isNftAsset, isEditable, shape)
{
    public Texture? Thumbnail => Asset?.UnifiedIcon;
}

/// <summary>A whole face.</summary>
public sealed class FacePresetUiData(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<BlendshapeDataFacePresetContainer> face)
    : LoadedUiData<BlendshapeDataFacePresetContainer>(displayName, assetId, isNftAsset, isEditable, face)
{
    public Texture? Thumbnail => Asset?.UnifiedIcon;
}

/// <summary>Faces and their shapes, by the names of <see cref="AvatarDnaAssetSubcategory"/>.</summary>
/// <param name="idOf">Avatars know it by an id that is shorter than the asset's address.</param>
public abstract class FaceUiDataProvider<TData>(IAvatarDnaAssetMetadataProvider features, AvatarDnaAssetType type, Func<string, string> idOf)
    : RecordUiDataProvider<AvatarDnaAssetMetadata, TData> where TData : class, IAssetUiData
{
    /// <summary>
    /// A record with this tag is left out even when it has the right race label, too.
    /// </summary>
    private const string FormerGeneration = "gen4";

    /// <summary>
    /// A record without tags fails the first test, since null isn't true. That is why the second
    /// test can use Tags without a check of its own.
    /// </summary>
    protected override async Task<List<AvatarDnaAssetMetadata>> ListAsync() => (await features.GetDnaAssetsForTypeAsync(type))
        .FindAll(feature => feature.Tags?.Contains(RaceLabelResolver.GetRaceLabel()) == true && !feature.Tags.Contains(FormerGeneration));

    /// <summary>
    /// A record without an address gets no id. Both LoadAsync methods count on this where they
    /// write AssetAddress! and don't check for null.
    /// </summary>
    protected override string? IdOf(AvatarDnaAssetMetadata feature) => feature.AssetAddress is { } address ? idOf(address) : null;

    /// <summary>
    /// The category is the name of the enum member, so renaming a member changes the key that
    /// callers ask for.
    /// </summary>
    protected override string CategoryOf(AvatarDnaAssetMetadata feature) => feature.Subcategory.ToString();
}

public sealed class BlendShapeUiDataProvider(IAssetsService assets, IAvatarDnaAssetMetadataProvider features)
    : FaceUiDataProvider<BlendShapeUiData>(features, AvatarDnaAssetType.FaceBlendShape, GetBlendShapeIdentifierFromAddress)
{
    /// <summary>
    /// "BlendShapeContainer_lips3" becomes "lips3". An address without that text comes back
    /// unchanged, and case matters.
    /// </summary>
    public static string GetBlendShapeIdentifierFromAddress(string address) => address.Replace("BlendShapeContainer_", "", StringComparison.Ordinal);

    /// <summary>
    /// Loading goes by the record's address, because the id has lost its beginning and no longer
    /// finds the asset.
    /// </summary>
    protected override async Task<BlendShapeUiData?> LoadAsync(string id, AvatarDnaAssetMetadata shape) => new(
        shape.DisplayName ?? "", id, isNftAsset: false, isEditable: shape.Subcategory is AvatarDnaAssetSubcategory.Lips or AvatarDnaAssetSubcategory.Eyes,
        await assets.LoadAssetAsync<BlendShapeDataContainer>(shape.AssetAddress!));
}

public sealed class FacePresetUiDataProvider(IAssetsService assets, IAvatarDnaAssetMetadataProvider features)
    : FaceUiDataProvider<FacePresetUiData>(features, AvatarDnaAssetType.FacePreset, GetFacePresetIdentifierFromAddress)
{
    /// <summary>
    /// "FacePreset07" becomes "07", but "FacePreset_07" becomes "_07": the underscore stays here,
    /// unlike with the shapes.
    /// </summary>
    public static string GetFacePresetIdentifierFromAddress(string address) => address.Replace("FacePreset", "", StringComparison.Ordinal);

    protected override async Task<FacePresetUiData?> LoadAsync(string id, AvatarDnaAssetMetadata face) =>
        new(face.DisplayName ?? "", id, isNftAsset: false, isEditable: false,
            await assets.LoadAssetAsync<BlendshapeDataFacePresetContainer>(face.AssetAddress!));
}

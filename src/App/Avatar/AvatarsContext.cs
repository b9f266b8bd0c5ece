/*
 * Gathers the loaders and services that avatar operations draw on, and keeps one such set as the
 * default. The properties hold null until they are set, although their types don't admit it, so
 * whoever makes a context has to fill them, as AvatarsContextFactory does.
 */
namespace Moxaris.Components.Avatars;

/// <summary>The loaders and services that making and changing avatars needs.</summary>
public sealed class AvatarsContext
{
    public IAssetLoader<SpeciesAsset> SpeciesLoader { get; set; } = null!;

    public IAssetLoader<BlendShapeAsset> BlendShapeLoader { get; set; } = null!;

    public IAssetLoader<BlendShapePresetAsset> BlendShapePresetLoader { get; set; } = null!;

    public ISlottedAssetLoader<MaterialAsset> MaterialLoader { get; set; } = null!;

    public IAssetLoader<ColorAsset> SkinColorLoader { get; set; } = null!;

    public IAssetLoader<Texture2DAsset> TattooLoader { get; set; } = null!;

    public IAssetLoader<Texture2DAsset> MakeupLoader { get; set; } = null!;

    public IAssetLoader<MakeupColorAsset> MakeupColorLoader { get; set; } = null!;

    public IOutfitAssetLoader OutfitAssetLoader { get; set; } = null!;

    public IRefittingService RefittingService { get; set; } = null!;

    public IReadOnlyDictionary<string, IOutfitAssetMetadataService> OutfitMetadataServicesBySpecies { get; set; } = null!;

    /// <summary>
    /// The copy shares the loaders and services themselves, but a property replaced on it stays
    /// unchanged here.
    /// </summary>
    public AvatarsContext ShallowCopy() => (AvatarsContext)MemberwiseClone();
}

/// <summary>What every avatar operation uses that is given no context of its own.</summary>
public static class DefaultAvatarsContext
{
    /// <summary>
    /// Null until AvatarServicesInstaller sets it as the last step of Initialize, after waiting for
    /// frames twice.
    /// </summary>
    public static AvatarsContext? Instance { get; set; }
}

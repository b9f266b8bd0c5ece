/*
 * Loads the face blend shapes and face presets whose content tags include the current race label.
 * One HeldPresets looks after each kind, and both get their locations from FindAsync, which asks
 * for the metadata of an asset type, filters it by tag and turns the addresses into resource
 * locations. The public methods pass on fixed asset types, so the two kinds are loaded and
 * released independently of each other.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Content;
using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.FacePresets;

/// <summary>All faces and the shapes of their areas. They stay loaded until they are let go.</summary>
public interface IFaceBlendShapesProvider
{
    /// <summary>Finds all of them. The loads do so by themselves when nobody did.</summary>
    Task InitializeAsync();

    Task<List<BlendShapeDataContainer>> LoadBlendShapeContainersForTypeAsync(BlendShapeType type);

    Task<List<BlendShapeDataContainer>> LoadBlendShapeContainersAsync();

    Task<List<BlendshapeDataFacePresetContainer>> LoadFacePresetsAsync();

    void UnloadAllBlendShapesExcept(params string[] excludedList);

    void UnloadAllFacePresetsExcept(params string[] excludedList);
}

/// <inheritdoc cref="IFaceBlendShapesProvider"/>
public sealed class FaceBlendshapesAddressableFromCmsProvider(IAssetsService assets, IAvatarDnaAssetMetadataProvider features)
    : IFaceBlendShapesProvider, IDisposable
{
    /// <summary>
    /// FindAsync is static because a field initializer can't call an instance method; the services
    /// come from the constructor's parameters instead.
    /// </summary>
    private readonly HeldPresets<AvatarDnaAssetType, BlendShapeDataContainer> shapes = new(assets,
        type => FindAsync<BlendShapeDataContainer>(assets, features, type));
    private readonly HeldPresets<AvatarDnaAssetType, BlendshapeDataFacePresetContainer> faces = new(assets,
        type => FindAsync<BlendshapeDataFacePresetContainer>(assets, features, type));

    public Task InitializeAsync() => Task.WhenAll(shapes.FindAsync([AvatarDnaAssetType.FaceBlendShape]), faces.FindAsync([AvatarDnaAssetType.FacePreset]));

    /// <summary>
    /// Asks for the shapes of all areas and filters afterwards, so asking for one area loads the
    /// others too. The list is empty when no shape has the type.
    /// </summary>
    public async Task<List<BlendShapeDataContainer>> LoadBlendShapeContainersForTypeAsync(BlendShapeType type) =>
        (await LoadBlendShapeContainersAsync()).FindAll(shape => shape.Type == type);

    public Task<List<BlendShapeDataContainer>> LoadBlendShapeContainersAsync() => shapes.LoadAsync([AvatarDnaAssetType.FaceBlendShape]);

    public Task<List<BlendshapeDataFacePresetContainer>> LoadFacePresetsAsync() => faces.LoadAsync([AvatarDnaAssetType.FacePreset]);

    public void UnloadAllBlendShapesExcept(params string[] excludedList) => shapes.ReleaseAllExcept(excludedList);

    public void UnloadAllFacePresetsExcept(params string[] excludedList) => faces.ReleaseAllExcept(excludedList);

    public void Dispose()
    {
        // With no names to exclude, nothing is spared.
        UnloadAllBlendShapesExcept();
        UnloadAllFacePresetsExcept();
    }

    /// <summary>
    /// Metadata without tags compares as null, not true, and is left out; OfType drops missing
    /// addresses. Union accepts a location that matches any one address, where an intersection
    /// would demand that it match all of them.
    /// </summary>
    private static async Task<IReadOnlyList<IResourceLocation>> FindAsync<T>(IAssetsService assets,
        IAvatarDnaAssetMetadataProvider features, AvatarDnaAssetType type) where T : class =>
        await assets.LoadResourceLocationsAsync<T>(
            (await features.GetDnaAssetsForTypeAsync(type)).Where(feature => feature.Tags?.Contains(RaceLabelResolver.GetRaceLabel()) == true)
                .Select(feature => feature.AssetAddress).OfType<string>(),
            MergingMode.Union);
}

/*
 * Finds, loads and releases the ready-made colours by category. The state is in one HeldPresets,
 * which is given a function that finds the asset locations of a category, and the public methods
 * pass their calls on to it. Loading goes by category or by key, releasing by the container's
 * name.
 */
using System.Diagnostics.CodeAnalysis;
using Moxaris.Assets;
using Moxaris.ColorPresets;
using Moxaris.Components.Avatars;
using Moxaris.Content;
using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.ColorPresetManager;

/// <inheritdoc cref="IColorPresetProvider"/>
public sealed class AddressableColorPresetFromCmsProvider(IAssetsService assets, IAvatarDnaAssetMetadataProvider features) : IColorPresetProvider, IDisposable
{
    private const string MakeupColor = "makeupColorPreset";

    private readonly HeldPresets<ColorPresetCategory, MaterialDataContainer> colors = new(assets, async category =>
    {
        // This has to come first, because ToDnaAssetType throws for MakeupColor.
        if (category == ColorPresetCategory.MakeupColor)
            return await assets.LoadResourceLocationsAsync<MaterialDataMakeupColor>([MakeupColor], MergingMode.Intersection);
        var records = await features.GetDnaAssetsForTypeAsync(category.ToDnaAssetType());
        // Eyes of earlier avatars had other colours.
        if (category == ColorPresetCategory.EyeColor) records = records.FindAll(color => color.Tags?.Contains(RaceLabelResolver.GetRaceLabel()) == true);
        // Each address names a colour of its own, so the results are united. An intersection would
        // keep only what matches all addresses at once. OfType drops the records that have no
        // address.
        return await assets.LoadResourceLocationsAsync<MaterialDataContainer>(records.Select(color => color.AssetAddress).OfType<string>(), MergingMode.Union);
    });

    public Task InitializeAsync() => colors.FindAsync(Enum.GetValues<ColorPresetCategory>());

    public Task<List<MaterialDataContainer>> LoadContainersAsync(ColorPresetCategory presetCategory) => colors.LoadAsync([presetCategory]);

    public Task<MaterialDataContainer?> LoadContainerAsync(string key) => colors.LoadAsync(key);

    /// <summary>
    /// The name alone decides what is released, so it must still be the one the container was
    /// loaded with.
    /// </summary>
    public void UnloadContainer(MaterialDataContainer container) => colors.Release(container.Name);

    public void UnloadAllContainersExcept(params string[] excludedList) => colors.ReleaseAllExcept(excludedList);

    /// <summary>
    /// The out value is null exactly when the answer is false.
    /// </summary>
    public bool TryGetContainer(string containerName, [NotNullWhen(true)] out MaterialDataContainer? container) =>
        (container = colors.Get(containerName)) != null;

    /// <summary>
    /// With no names to spare, everything held is released.
    /// </summary>
    public void Dispose() => colors.ReleaseAllExcept();
}

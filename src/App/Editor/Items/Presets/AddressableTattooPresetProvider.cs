/*
 * Finds, loads and releases the tattoo templates through one HeldPresets, which keeps the state.
 * There are no categories, so a single label takes their place.
 */
using Moxaris.Assets;
using Moxaris.Engine.Assets;
using Moxaris.Models;
using Moxaris.TattooPresets;

namespace Moxaris.AddressableColorPresets;

/// <inheritdoc cref="ITattooPresetsProvider"/>
public sealed class AddressableTattooPresetProvider(IAssetsService assets) : ITattooPresetsProvider, IDisposable
{
    private const string TattoosPreset = "tattoo";

    /// <summary>
    /// The key is itself the label to search for, so finding and loading must pass the same text.
    /// </summary>
    private readonly HeldPresets<string, TattooTemplate> tattoos = new(assets,
        label => assets.LoadResourceLocationsAsync<TattooTemplate>([label], MergingMode.Intersection));

    public Task InitializeAsync() => tattoos.FindAsync([TattoosPreset]);

    public Task<List<TattooTemplate>> LoadContainersAsync() => tattoos.LoadAsync([TattoosPreset]);

    public void UnloadAllContainersExcept(params string[] excludedList) => tattoos.ReleaseAllExcept(excludedList);

    public void Dispose() => tattoos.ReleaseAllExcept();
}

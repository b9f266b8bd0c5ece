/*
 * Finds, loads and releases make-up templates by category. HeldPresets keeps the state, and the
 * methods only tell it which categories to find or load, or which names to spare.
 */
using Moxaris.Assets;
using Moxaris.Engine.Assets;
using Moxaris.MakeupPresets;
using Moxaris.Models;

namespace Moxaris.AddressableColorPresets;

/// <inheritdoc cref="IMakeupPresetsProvider"/>
public sealed class AddressableMakeupPresetProvider(IAssetsService assets) : IMakeupPresetsProvider, IDisposable
{
    /// <summary>
    /// Finding and loading everything share this list, so a new category joins both.
    /// </summary>
    private static readonly MakeupPresetCategory[] all = Enum.GetValues<MakeupPresetCategory>();

    /// <summary>
    /// The label comes from MakeupKind, not from the enum's name. With a single label, an
    /// intersection narrows nothing.
    /// </summary>
    private readonly HeldPresets<MakeupPresetCategory, MakeupTemplate> makeup =
        new(assets, category => assets.LoadResourceLocationsAsync<MakeupTemplate>([MakeupKind.Of(category).Name], MergingMode.Intersection));

    public Task InitializeAsync() => makeup.FindAsync(all);

    public Task<List<MakeupTemplate>> LoadTemplatesAsync(MakeupPresetCategory presetCategory) => makeup.LoadAsync([presetCategory]);

    public Task<List<MakeupTemplate>> LoadTemplatesAsync() => makeup.LoadAsync(all);

    public void UnloadAllTemplatesExcept(params string[] excludedList) => makeup.ReleaseAllExcept(excludedList);

    public void Dispose() => makeup.ReleaseAllExcept();
}

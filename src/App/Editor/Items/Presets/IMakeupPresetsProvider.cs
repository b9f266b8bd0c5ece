using Moxaris.Models;

namespace Moxaris.MakeupPresets;

/// <summary>All make-up of the catalogues. It stays loaded until it is let go.</summary>
public interface IMakeupPresetsProvider
{
    /// <summary>Finds all of it. The loads do so by themselves when nobody did.</summary>
    Task InitializeAsync();

    Task<List<MakeupTemplate>> LoadTemplatesAsync(MakeupPresetCategory presetCategory);

    Task<List<MakeupTemplate>> LoadTemplatesAsync();

    void UnloadAllTemplatesExcept(params string[] excludedList);
}

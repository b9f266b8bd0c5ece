using System.Diagnostics.CodeAnalysis;
using Moxaris.ColorPresetManager;
using Moxaris.Models;

namespace Moxaris.ColorPresets;

/// <summary>The ready-made colours. They stay loaded until they are let go.</summary>
public interface IColorPresetProvider
{
    /// <summary>Finds all colours. The loads do so by themselves when nobody did.</summary>
    Task InitializeAsync();

    Task<List<MaterialDataContainer>> LoadContainersAsync(ColorPresetCategory presetCategory);

    /// <summary>Null when there is none.</summary>
    Task<MaterialDataContainer?> LoadContainerAsync(string key);

    void UnloadContainer(MaterialDataContainer container);

    void UnloadAllContainersExcept(params string[] excludedList);

    /// <summary>Finds what is loaded.</summary>
    bool TryGetContainer(string containerName, [NotNullWhen(true)] out MaterialDataContainer? container);
}

using Moxaris.Models;

namespace Moxaris.TattooPresets;

/// <summary>All tattoos of the catalogues. They stay loaded until they are let go.</summary>
public interface ITattooPresetsProvider
{
    /// <summary>Finds all of them. The load does so by itself when nobody did.</summary>
    Task InitializeAsync();

    Task<List<TattooTemplate>> LoadContainersAsync();

    void UnloadAllContainersExcept(params string[] excludedList);
}

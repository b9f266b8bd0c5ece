using Moxaris.Assets;

namespace Moxaris.CustomWearables.Service;

/// <summary>The surfaces and patterns that clothes can be designed with.</summary>
public interface IStyleAssetsService
{
    /// <summary>Empty until it is loaded; then the same object has everything.</summary>
    ICategorizedItems<string> MaterialIds { get; }

    /// <inheritdoc cref="MaterialIds"/>
    ICategorizedItems<string> PatternIds { get; }

    IAssetsProvider<Texture> MaterialsProvider { get; }

    /// <summary>Also knows the patterns that users brought.</summary>
    IAssetsProvider<Texture> PatternsProvider { get; }

    /// <summary>Ends when both libraries are there, and fails when one of them can't be had. Then the next call tries again.</summary>
    Task RefreshAsync();

    /// <summary>The caller's reference; empty when there is no picture.</summary>
    Task<Ref<Texture>> LoadMaterialThumbnailAsync(string? id);

    /// <inheritdoc cref="LoadMaterialThumbnailAsync"/>
    Task<Ref<Texture>> LoadPatternThumbnailAsync(string? id);
}

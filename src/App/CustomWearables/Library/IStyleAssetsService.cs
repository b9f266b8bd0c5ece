using Moxaris.Assets;

namespace Moxaris.CustomWearables.Service;

/// <summary>The surfaces and patterns that clothes can be designed with.</summary>
public interface IStyleAssetsService
{
    ICategorizedItems<string> MaterialIds { get; }

    ICategorizedItems<string> PatternIds { get; }

    IAssetsProvider<Texture> MaterialsProvider { get; }

    /// <summary>Also knows the patterns that users brought.</summary>
    IAssetsProvider<Texture> PatternsProvider { get; }

    /// <summary>The caller's reference; empty when there is no picture.</summary>
    Task<Ref<Texture>> LoadMaterialThumbnailAsync(string? id);

    /// <inheritdoc cref="LoadMaterialThumbnailAsync"/>
    Task<Ref<Texture>> LoadPatternThumbnailAsync(string? id);
}

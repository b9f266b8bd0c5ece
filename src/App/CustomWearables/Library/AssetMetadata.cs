using Moxaris.Engine.Assets;

namespace Moxaris.AssetsService;

/// <summary>How people see an asset in a library, and where it lies.</summary>
public interface IAssetMetadata
{
    string DisplayName { get; }

    IResourceLocation? ThumbnailLocation { get; }

    IResourceLocation? AssetLocation { get; }
}

/// <summary>A shelf of such assets, with further shelves in it.</summary>
public interface IAssetGroupMetadata
{
    string DisplayName { get; }

    IResourceLocation? ThumbnailLocation { get; }

    IReadOnlyList<IAssetGroupMetadata> Children { get; }

    IReadOnlyList<IAssetMetadata> Assets { get; }
}

/// <inheritdoc cref="IAssetMetadata"/>
public sealed record AssetMetadata(string DisplayName, IResourceLocation? ThumbnailLocation, IResourceLocation? AssetLocation) : IAssetMetadata;

/// <inheritdoc cref="IAssetGroupMetadata"/>
public sealed record AssetGroupMetadata(
    string DisplayName, IResourceLocation? ThumbnailLocation, IReadOnlyList<IAssetGroupMetadata> Children, IReadOnlyList<IAssetMetadata> Assets)
    : IAssetGroupMetadata;

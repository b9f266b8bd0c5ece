using System.Globalization;
using Moxaris.Assets;
using Moxaris.CustomWearables.Model;
using Moxaris.Engine.Assets;

namespace Moxaris.Components.Avatars.Context;

/// <summary>Pictures that people put on a garment once, as they lie on its cloth.</summary>
public interface IProjectedTextureService
{
    /// <summary>Null when it isn't stored.</summary>
    Task<ProjectedTexture?> CreateProjectedTextureAsync(Texture? newProjection);

    /// <summary>The caller's reference; empty when there is no such picture.</summary>
    Task<Ref<Texture>> LoadProjectedTextureAsync(ProjectedTexture? projection);
}

/// <summary>Keeps them in object storage. Failures are reported and count as nothing stored or loaded.</summary>
public sealed class ProjectedTextureRemoteLoaderService(IMoxarisS3Service s3Service, ImageLoader imageLoader) : IProjectedTextureService
{
    /// <summary>Pixels along a side. At half of it, a picture on a chest is little more than 100 pixels wide.</summary>
    public const int Size = 2048;

    private const string ProjectedTextureKey = "projected-texture";

    public async Task<ProjectedTexture?> CreateProjectedTextureAsync(Texture? newProjection)
    {
        if (!newProjection.IsAlive()) return null;
        return await Reported.OrDefault<ProjectedTexture>(async () =>
        {
            var id = $"{ProjectedTextureKey}-{DateTime.UtcNow.ToString(CustomPatternNameFactory.Time, CultureInfo.InvariantCulture)}-{Guid.NewGuid()}";
            var address = await s3Service.UploadObject($"ProjectedTextures/{id}.png", await ImageCodec.EncodePngAsync(newProjection));
            return string.IsNullOrEmpty(address) ? null : new() { ProjectionId = id, ProjectionRemoteUrl = address };
        });
    }

    public async Task<Ref<Texture>> LoadProjectedTextureAsync(ProjectedTexture? projection)
    {
        // Ids come with other people's designs, and become names of files.
        if (projection is not { ProjectionRemoteUrl: { Length: > 0 } address, ProjectionId: { } id } || !PatternFiles.IsName(id)) return default;
        return await Reported.OrDefault(async () =>
        {
            var copy = await s3Service.DownloadObject(address, id + ".png");
            return copy.wasDownloaded ? await imageLoader.LoadPrintAsync(copy.downloadedFilePath!, Size) : default;
        });
    }

    /// <summary>Forgets the copy on this device. False when that fails.</summary>
    public Task<bool> DeleteProjectedTextureAsync(ProjectedTexture projection) => Reported.OrDefault(() =>
    {
        s3Service.DeleteObject(projection.ProjectionRemoteUrl ?? "");
        return Task.FromResult(true);
    });
}

/// <summary>Gives the picture of a <see cref="ProjectedTexture"/>. Nobody can list them.</summary>
public sealed class ProjectedTexturesProvider(IProjectedTextureService projectedTextureService) : IAssetsProvider<Texture>
{
    public IProjectedTextureService ProjectedTextureService => projectedTextureService;

    public bool IsCached => false;

    public Task<Ref<Texture>> LoadAssetAsync(object key) => projectedTextureService.LoadProjectedTextureAsync(key as ProjectedTexture);

    public Task<IResourceLocation?> LoadResourceLocationAsync(object key) => throw new NotSupportedException();

    public Task<IReadOnlyList<IResourceLocation>> LoadAllResourceLocationsAsync() => throw new NotSupportedException();

    public Task<Ref<IList<Texture>>> LoadAllAssetsAsync(Action<Texture>? callback = null) => throw new NotSupportedException();

    public Task<IReadOnlyList<Ref<Texture>>> LoadAllUnpackedAssetsAsync(Action<Texture>? callback = null) => throw new NotSupportedException();

    public Task CacheAllAssetsAsync() => throw new NotSupportedException();

    public Task ReleaseCacheAsync() => Task.CompletedTask;
}
